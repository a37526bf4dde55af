#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/display/Geometry.h"

#include <vector>

class Clip;
class KrBaseScreen;
class KrPlayerItemData;

/// What the tutorial has the player do in the workshop and in the upgrade screen, item by item.
class TutorialSteps : protected virtual ManagerAccess {
public:
    void giveItemsOfStep(); ///< those that the player lacks at this level

    // The item to be equipped in the workshop, and where. -1 is free, 9999 nothing.
    void refreshWorkshopTutorial();
    int32_t workshop_equipItemID() const { return _workshop_equipItemID; }
    int32_t workshop_equipItemEquipmentID() const { return _workshop_equipItemEquipmentID; }
    bool workshop_upgradeButtonVisible() const;

    // The item to be upgraded, and those that are used up.
    void refreshUpgradeTutorial();
    void hangerUpgradeClicked();
    int32_t upgrade_forceTargetItemID() const { return _upgrade_forceTargetItemID; }
    const std::vector<int32_t>& upgrade_forceSourceItemIDs() const { return _upgrade_forceSourceItemIDs; }
    bool upgrade_canSelectTargetItem(int32_t itemID) const;
    bool upgrade_canSelectSourceItem(int32_t itemID, int32_t index) const;
    bool upgrade_isInventoryEnabled() const;

private:
    struct WorkshopStep;
    void runWorkshopStep(const WorkshopStep& step);
    void completeWorkshopStep(const WorkshopStep& step);
    void workshop_goToBattle();
    void workshop_goToMainMenu();
    void leaveThroughBackButton();
    void displayTutorialMarker(std::string_view screen, uint32_t playerItemID, std::string_view arrow);

    // The finger that shows how an item is dragged.
    void activateDraggingFinger(const KrPlayerItemData& item);
    void activateDraggingFingerSub();
    void draggingFingerMoveAnimationEnded();
    void draggingFingerAlphaOutAnimationEnded();
    void deactivateDraggingFinger();
    Clip* getCurrentDraggingFinger() const;

    int32_t _workshop_equipItemID = -1, _workshop_equipItemEquipmentID = -1;
    Weak<KrBaseScreen> _celebratingWorkshop; // goes on by itself when the celebration has ended
    int32_t _upgrade_forceTargetItemID = 0;
    std::vector<int32_t> _upgrade_forceSourceItemIDs;
    Point _fingerOrigin, _fingerTarget;
    uint32_t _fingerRuns = 0;
    bool _fingerIsEndless = false;
};
