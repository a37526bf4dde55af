#pragma once

#include "client/items/KrItemInfoPanel.h"
#include "client/items/inventory/KrInventoryGracePeriodTimer.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/mech/MountedItem.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Answer.h"

class KrButton;
class KrInventoryTileListItem;
class KrPlayerData;
class KrTileList;
class KrTileListItem;
class KrTutorialArrowController;
class WorkshopDragging;
class WorkshopEquipment;
class WorkshopInventory;
class WorkshopMech;
class WorkshopSlots;

/// Where owned items are put on the mechs: dragged from the inventory onto a slot or onto the mech, and off it again. What has changed is
/// saved on the way out.
///
/// The screen itself knows which mech and which item are selected, and the ways out. Each subject has a class of its own.
class KrScreenWorkshop final : public KrBaseScreen {
public:
    KrScreenWorkshop();
    ~KrScreenWorkshop() override;
    void initialize() override;
    void onEnterFrameTrigger() override;
    void backClicked() override;
    void newPlayerData() override;
    void notifyRemoved() override;

    const std::unique_ptr<WorkshopSlots> slots;         ///< the tabs, and the slots of the selected one
    const std::unique_ptr<WorkshopInventory> inventory; ///< the list of what no mech carries
    const std::unique_ptr<WorkshopDragging> dragging;   ///< from one to the other
    const std::unique_ptr<WorkshopEquipment> equipment; ///< what may be equipped, and what follows
    const std::unique_ptr<WorkshopMech> mechPicture;    ///< with its weight

    // The mech that is shown.
    uint32_t currentMechID() const { return _mechID; }
    KrMechStructure& currentMechStructure() const;
    void refreshAfterMechChange();

    // The item that is shown, or none. The upgrade screen begins with it.
    void selectItem(uint32_t playerItemID);
    void showCurrentMechData();
    void mechChanged();                              ///< its summary, while that is shown, and the way to the converter follow
    void highlight(const Ref<KrTileListItem>& tile); ///< one at a time

    void updateMech(Answer<> then = {}); ///< saves; nothing follows a mech that can't fight
    void goToUpgrades();                 ///< which lead back to the mech that is shown
    bool keepChanges();                  ///< without a word, or the last mechs that were right, if the server doesn't know them so
    void changesKept();                  ///< says the server
    void onRedeemMechComplete(bool success);
    void refreshConvertLegacyItemsButton();

    // The tutorial's, and the screens director's.
    void activateBackTutorialArrow();
    void activateNextMechArrow();
    void deactivateNextMechArrow();
    void disableInventory();
    void disableMech() {} ///< its summary can always be seen
    void disableCategories();

    void showText(TextField& field, std::string_view text) { updateTextAndFormat(field, text); }
    void categoryClicked(const Event& event); ///< for the tabs

    // What the subjects fill.
    KrItemInfoPanel& itemInfo = child("itemInfo");
    Container& mechViewHolder = child("mechViewHolder");
    Container& inventoryPlaceHolder = child("inventoryPlaceHolder");
    Container& mcItemComparisonHolder = child("mcItemComparisonHolder");
    KrBasicButton& upgardeBtn = child("upgardeBtn");
    Node &mcMechItemHitArea = child("mcMechItemHitArea"), &mcDragItemHitArea = child("mcDragItemHitArea"); ///< where items can be dropped
    Node& mcSlotTarget = child("mcSlotTarget"); ///< a light behind the slot that an item would fall into
    KrInventoryGracePeriodTimer& mcInventoryGracePeriodTimer = child("mcInventoryGracePeriodTimer");
    KrBasicButton &btnScrollUp = child("btnScrollUp"), &btnScrollDown = child("btnScrollDown");
    TextHolder& mechNumber = child("mechNumber");
    TextField& txtWeight = child("txtWeight");
    TextField& txtWeightOverloadTitle = child("txtWeightOverloadTitle");
    TextField& txtWeightOverloadPenalty = child("txtWeightOverloadPenalty");
    TextField& txtWeightOverweight = child("txtWeightOverweight");
    Clip &mcWeightIcon = child("mcWeightIcon"), &mcWeightBackground = child("mcWeightBackground");
    Node& mcWeightOverloadHPIcon = child("mcWeightOverloadHPIcon");

private:
    void createControls();
    void createArrows();
    void initInventoryGracePeriodTimer();
    void inventoryGracePeriodClicked();
    void pointerLifted();
    void pointerLeft();
    void scrollUp();
    void scrollDown();

    bool checkWhetherMechCanBeLeft() const;
    bool areMechsRight() const; ///< all of them
    void noteRightMechs();
    void switchMech(uint32_t mechID);
    void nextMech();
    void previousMech();
    void refreshMechArrows();

    void createUpdateMechLastData();
    void carryOver(const KrPlayerData& before, const std::vector<MountedItem>& saved);
    void goToMainMenu();
    void upgradeClicked();
    void mechBuildsClicked();
    void libraryClicked();
    void convertLegacyItemsClicked();
    void redeemMechClicked();
    void redeemMech();
    void refreshRedeemButton();
    void refreshAll();
    void shopLeft();

    TextField& txtTitle = child("txtTitle");
    Node& mcShowMechInfoHitArea = child("mcShowMechInfoHitArea");
    KrBasicButton &btnNextMech = child("btnNextMech"), &btnPrevMech = child("btnPrevMech");
    KrBasicButton &btnMechBuilds = child("btnMechBuilds"), &btnLibrary = child("btnLibrary");
    KrBasicButton &redeemMechBtn = child("redeemMechBtn"), &btnConvertLegacyItems = child("btnConvertLegacyItems");
    Ref<KrButton> btnBack;
    Ref<KrTileList> inventoryTileList;
    Ref<KrTutorialArrowController> _backArrow, _nextMechArrow, _redeemArrow;

    uint32_t _mechID = 1;
    bool _wasShopOpen = false;
    const double _upgradeButtonY = upgardeBtn.y();
    Ref<KrInventoryTileListItem> _highlightedTile;
    Ref<KrPlayerData> _playerData;                        // with all that isn't saved
    std::vector<MountedItem> _updateMechLastData;         // as the server knows it
    std::optional<std::vector<MountedItem>> _itemsToSave; // until it knows these
    RightMechs _rightMechs;                               // for who closes the game while one is too heavy
};
