#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/display/Geometry.h"
#include "runtime/value/Value.h"

#include <optional>
#include <vector>

class Clip;
class KrBaseScreen;
class KrLevelUpData;
class KrPlayerItemData;
class Node;

/// Leads a new player through the first steps, and says what may be touched meanwhile; reached as `tutorialM`.
class KrTutorialManager final : public Object, public Singleton<KrTutorialManager>, protected ManagerAccess {
public:
    static constexpr int32_t TUTORIAL_LEVEL_NOT_SET = 0, TUTORIAL_LEVEL_MECH1 = 1, TUTORIAL_LEVEL_LONE_BATTLE1 = 2,
                             TUTORIAL_LEVEL_MECH2 = 3, TUTORIAL_LEVEL_LONE_BATTLE2 = 4, TUTORIAL_LEVEL_MECH3 = 5,
                             TUTORIAL_LEVEL_MISSION1 = 6, TUTORIAL_LEVEL_SHOP1 = 7, TUTORIAL_LEVEL_MECH4 = 8, TUTORIAL_LEVEL_MISSION2 = 9,
                             TUTORIAL_LEVEL_MECH5 = 10, TUTORIAL_LEVEL_FUSION = 11, TUTORIAL_LEVEL_MISSION3 = 12,
                             TUTORIAL_LEVEL_CHOOSE_NAME = 13, TUTORIAL_LEVEL_COMPLETED = 14;
    static constexpr uint32_t TUTORIAL_DESTINATION_NONE = 0, TUTORIAL_DESTINATION_MECH = 1, TUTORIAL_DESTINATION_FUSION = 2,
                              TUTORIAL_DESTINATION_SHOP = 3, TUTORIAL_DESTINATION_LONE_BATTLE = 4, TUTORIAL_DESTINATION_MISSION = 5,
                              TUTORIAL_DESTINATION_BASE = 6;

    KrTutorialManager();
    ~KrTutorialManager() override;
    void initialize();

    bool isTutorialActive() const { return getTutorialDestination(true) != TUTORIAL_DESTINATION_NONE; }
    uint32_t getTutorialDestination(bool ignoreBase = false) const;
    void setTutorialLevel(int32_t level, std::string_view label = "", bool force = false); ///< only ever higher, unless forced
    void reviveTutorialLastState();
    Ref<KrLevelUpData> calcLevelUp(int32_t xpGain) const; ///< what a local reward brings during the tutorial
    void printTutorialState() const;                      ///< to the debug output, as the next
    void traceTutorialDestination() const;

    // What may be clicked.
    Ref<Node> onlyClickableClip; ///< it and what lies in it; everything when there is none
    Ref<Clip> invisibleClip;     ///< as the only clickable one it forbids all clicks
    bool isAllowedToClickOnClip(const Node* target) const;

    // The workshop's steps. -1 is free, 9999 nothing.
    void refreshWorkshopTutorial();
    int32_t workshop_equipItemID() const { return _workshop_equipItemID; }
    int32_t workshop_equipItemEquipmentID() const { return _workshop_equipItemEquipmentID; }
    bool workshop_upgradeButtonVisible() const;

    // The upgrade screen's step.
    void refreshUpgradeTutorial();
    void hangerUpgradeClicked();
    int32_t upgrade_forceTargetItemID() const { return _upgrade_forceTargetItemID; }
    const std::vector<int32_t>& upgrade_forceSourceItemIDs() const { return _upgrade_forceSourceItemIDs; }
    bool upgrade_canSelectTargetItem(int32_t itemID) const;
    bool upgrade_canSelectSourceItem(int32_t itemID, int32_t index) const;
    bool upgrade_isInventoryEnabled() const;

    // The name, and the account afterwards.
    void doChooseName();
    void completeLocalTutorialCheck();
    bool guestGenerateUserActive() const { return _guestGenerateUserActive; }
    void completeGeneratingGuestUser() { _guestGenerateUserActive = false; }
    bool addGuestDataToNextConnection() const { return _addGuestDataToNextConnection; }
    void setAddGuestDataToNextConnection(bool add); ///< false also clears the stored guest
    bool completingLocalTutorialForRegisteredUser() const { return _completingLocalTutorialForRegisteredUser; }
    void localTutorialForRegisteredUserCompleted();

private:
    struct WorkshopStep;
    void runWorkshopStep(const WorkshopStep& step);
    void completeWorkshopStep(const WorkshopStep& step);
    void workshop_goToBattle();
    void workshop_goToMainMenu();
    void leaveThroughBackButton();
    void displayTutorialMarker(std::string_view screen, uint32_t playerItemID, std::string_view arrow);
    void activateDraggingFinger(const KrPlayerItemData& item);
    void activateDraggingFingerSub();
    void draggingFingerMoveAnimationEnded();
    void draggingFingerAlphaOutAnimationEnded();
    void deactivateDraggingFinger();
    Clip* getCurrentDraggingFinger() const;

    void handleTutorialPlayerNameSelected();
    bool canCompleteLocalTutorialForRegisteredUser() const;
    bool canCreateServerGeneratedUser() const;
    void completeLocalTutorialForRegisteredUser();
    void askUserToRegisterAfterTutorial();
    void handleScreenClosedWhileWaitingForUserToRegisterAfterTutorial(const Value& data);
    void stopWaitingForUserToRegister();
    void createServerGeneratedUser();

    int32_t _workshop_equipItemID = -1, _workshop_equipItemEquipmentID = -1;
    Weak<KrBaseScreen> _celebratingWorkshop; // goes on by itself when the celebration has ended
    int32_t _upgrade_forceTargetItemID = 0;
    std::vector<int32_t> _upgrade_forceSourceItemIDs;
    Point _fingerOrigin, _fingerTarget;
    uint32_t _fingerRuns = 0;
    bool _fingerIsEndless = false;

    bool _guestGenerateUserActive = false;
    bool _addGuestDataToNextConnection = false;
    bool _completingLocalTutorialForRegisteredUser = false;
    std::optional<int32_t> _screenClosedToken; // while the player is offered to register
};
