/*
 * Runs the screen on which items are mounted on mechs. It holds the shown mech, the selected item
 * and two layouts, the one the server knows and the last one in which the mechs were right, while
 * five subject objects handle slots, list, dragging, equipment and picture. Moves change the local
 * player data at once. On the way out updateMech checks the mechs, keepChanges hands a changed
 * layout to the transitions manager, and changesKept makes it the known one. New player data may
 * arrive in between, and newPlayerData then replays the unsaved moves on it.
 */
#include "client/workshop/KrScreenWorkshop.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/workshop/InventoryRequests.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "client/workshop/WorkshopDragging.h"
#include "client/workshop/WorkshopEquipment.h"
#include "client/workshop/WorkshopInventory.h"
#include "client/workshop/WorkshopMech.h"
#include "client/workshop/WorkshopSlots.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"

#include <numeric>

namespace {
const ScreenClass<KrScreenWorkshop> KR_SCREEN_WORKSHOP;
// Stands in selectedPlayerItemID while the mech's summary is shown instead of an item. mechChanged
// relies on it to know whether the summary has to follow.
constexpr int64_t NO_ITEM = -1;
}

// Members are initialized in the order of the header, so the subjects are built before the child
// references such as itemInfo: their constructors get the screen but can't use those yet.
// inventoryTileList copies from inventory and has to stay declared after it.
KrScreenWorkshop::KrScreenWorkshop()
    : slots(std::make_unique<WorkshopSlots>(*this)), inventory(std::make_unique<WorkshopInventory>(*this)),
      dragging(std::make_unique<WorkshopDragging>(*this)), equipment(std::make_unique<WorkshopEquipment>(*this)),
      mechPicture(std::make_unique<WorkshopMech>(*this)), inventoryTileList(inventory->inventoryTileList) {
    member("btnBack", btnBack);
    member("inventoryTileList", inventoryTileList);
    handler("backClicked", &KrScreenWorkshop::backClicked);
    handler("updateMech", &KrScreenWorkshop::updateMech, {Argument()});
    handler("goToUpgrades", &KrScreenWorkshop::goToUpgrades);
    handler("keepChanges", &KrScreenWorkshop::keepChanges);
    handler("changesKept", &KrScreenWorkshop::changesKept);
    handler("switchMech", &KrScreenWorkshop::switchMech);
    handler("onRedeemMechComplete", &KrScreenWorkshop::onRedeemMechComplete);
    handler("activateBackTutorialArrow", &KrScreenWorkshop::activateBackTutorialArrow);
    handler("activateNextMechArrow", &KrScreenWorkshop::activateNextMechArrow);
    handler("deactivateNextMechArrow", &KrScreenWorkshop::deactivateNextMechArrow);
    handler("disableInventory", &KrScreenWorkshop::disableInventory);
    handler("disableMech", &KrScreenWorkshop::disableMech);
    handler("disableCategories", &KrScreenWorkshop::disableCategories);
    // These run on a subject, not on the screen, so the subjects have to exist by now.
    operation("equipItem", *equipment, &WorkshopEquipment::equipItem);
    operation("onInventorySlotsBought", *inventory, &WorkshopInventory::onInventorySlotsBought);
    operation("tutorialTasksCompletedTaunt", *mechPicture, &WorkshopMech::activateGlow, {Argument()});
}
// Defined here because the header merely declares the subjects' classes, and unique_ptr needs the
// complete types to delete them.
KrScreenWorkshop::~KrScreenWorkshop() = default;

void KrScreenWorkshop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("workshop");
    updateTextAndFormat(txtTitle, getScreenText("title"));
    _playerData = dataM->myPlayerData();
    // The note is read once and overwritten with the first mech. Unless a way out writes it again,
    // the next visit begins with mech 1.
    const uint32_t leftAt = std::exchange(dataM->screenNotes->workshop_mechID, _mechID);
    // The note may name a mech that is no longer unlocked: with 4 noted and 3 unlocked, mech 3 is
    // shown.
    if (!screensM->screensDirector->hasTasks()) // they lead from the first mech to another
        _mechID = std::min(leftAt, KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked());
    // Comes before anything can be moved, and before noteRightMechs, which compares with the
    // layout that is fetched from the notes here.
    createUpdateMechLastData();
    noteRightMechs();
    inventory->initialize();
    slots->initialize();
    createControls();
    createArrows();
    initInventoryGracePeriodTimer();

    // The selection outlives this screen, so an item chosen before the upgrades is shown again. It
    // may be gone by now, hence the look into the player's items. Both 0 and NO_ITEM lead to the
    // mech's summary.
    const int64_t selected = KrUpgradeManager::gi()->selectedPlayerItemID;
    if (selected > 0 && dataM->getPlayerItemData(dataM->player1PlayerID, uint32_t(selected))) {
        selectItem(uint32_t(selected));
    } else {
        // selectItem opens the tab of its item by itself. Without an item a tab has to be chosen
        // here.
        slots->selectCategory(0);
        showCurrentMechData();
    }
    mechPicture->refreshMechView();
    KrOneTimeSpecialOffersManager::gi()->tryShowOfferInWorkshop();
}

void KrScreenWorkshop::createControls() {
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenWorkshop::backClicked}});
    btnBack->setVisible(!tutorialM->isTutorialActive());
    btnNextMech.on(HIT, this, &KrScreenWorkshop::nextMech);
    btnPrevMech.on(HIT, this, &KrScreenWorkshop::previousMech);
    refreshMechArrows();
    btnScrollUp.on(HIT, this, &KrScreenWorkshop::scrollUp);
    btnScrollDown.on(HIT, this, &KrScreenWorkshop::scrollDown);
    upgardeBtn.on(HIT, this, &KrScreenWorkshop::upgradeClicked);
    upgardeBtn.setText(getSpecificText("mainMenu_upgrade"));
    btnMechBuilds.on(HIT, this, &KrScreenWorkshop::mechBuildsClicked);
    btnMechBuilds.setText(getSpecificText("mechBuilds_title"));
    btnMechBuilds.setVisible(dataM->mechBuildsM->isEnabled());
    btnLibrary.on(HIT, this, &KrScreenWorkshop::libraryClicked);
    btnLibrary.setText(getSpecificText("contentPackLibrary_library"));
    btnLibrary.setVisible(dataM->contentPackResolver->contentPacksEnabled());
    redeemMechBtn.on(HIT, this, &KrScreenWorkshop::redeemMechClicked);
    redeemMechBtn.setText(getSpecificText("inventory_claim"));
    btnConvertLegacyItems.on(HIT, this, &KrScreenWorkshop::convertLegacyItemsClicked);
    btnConvertLegacyItems.setText(getSpecificText("legacyItems_converter"));
    refreshConvertLegacyItemsButton();

    for (Node* node : std::initializer_list<Node*>{&itemInfo.propertiesPanel, &itemInfo.txtItemName, &itemInfo.txtPowerLevel, &txtTitle})
        node->setTakesInput(false);
    itemInfo.propertiesPanel.setChildrenTakeInput(false); // its rows reach over the mech
    // A click on the mech or around it drops the selected item and brings back the summary.
    for (Node* node : std::initializer_list<Node*>{&mcShowMechInfoHitArea, &mechViewHolder})
        node->on(POINTER_CLICK, this, &KrScreenWorkshop::showCurrentMechData);
    // Both listen on the whole stage, since a drag can end far from the tile it began on. Lifting
    // the pointer drops the item; leaving the stage cancels the drag and changes nothing.
    screensM->screenLayers->stagePointer->on(POINTER_UP, this, &KrScreenWorkshop::pointerLifted);
    screensM->screenLayers->stagePointer->on(POINTER_LEFT_STAGE, this, &KrScreenWorkshop::pointerLeft);
}

/// It stands where the title was.
void KrScreenWorkshop::initInventoryGracePeriodTimer() {
    constexpr double ROOM = 150;
    mcInventoryGracePeriodTimer.activateTimer(true);
    // The timer can stay inactive after the call. The title then keeps its place.
    if (!mcInventoryGracePeriodTimer.isActive()) return;
    mcInventoryGracePeriodTimer.activateInfoButton({this, &KrScreenWorkshop::inventoryGracePeriodClicked});
    txtTitle.moveBy(-ROOM, 0);
}
void KrScreenWorkshop::inventoryGracePeriodClicked() { screensM->openRefreshed(SCR_INVENTORY_GRACE_PERIOD); }

void KrScreenWorkshop::createArrows() {
    find<Clip>("mcDraggingFinger")->setVisible(false);
    const auto create = [this](std::string_view name) {
        Clip& arrow = child(name);
        arrow.stopAt("animOn");
        return make<KrTutorialArrowController>(&arrow);
    };
    _backArrow = create("mcTutorialArrow");
    _nextMechArrow = create("mcNextMechArrow");
    _redeemArrow = create("mcMechStarterPackArrow");
    // Has to wait until _redeemArrow exists, because it switches that arrow off or on.
    refreshRedeemButton();
}

void KrScreenWorkshop::onEnterFrameTrigger() {
    const bool isShopOpen = screensM->isScreenOpened(SCR_GLOBAL_SHOP); // unclaimed boxes lead there
    // Catches the one frame in which the shop has just closed: the old value is true and the new
    // one false. The exchange stands first in the condition so that the state is stored in each
    // frame, also while the shop is open.
    if (std::exchange(_wasShopOpen, isShopOpen) && !isShopOpen) shopLeft();
    // Without a mech view neither the picture nor the comparison is updated in this frame.
    if (!mechPicture->view()) return;
    mechPicture->onEnterFrameTrigger();
    dragging->itemComparisonHandler();
}

/// Items and a mech may have come from it.
void KrScreenWorkshop::shopLeft() {
    refreshRedeemButton();
    inventory->refreshInventory(true);
}

/// Everything is as the server has it, except for what the player has moved and not saved yet.
void KrScreenWorkshop::newPlayerData() {
    // The same object means that nothing new has come, and the unsaved moves are in it already.
    if (dataM->myPlayerData() == _playerData) return;
    // Ends the drag while the tiles and data it refers to are still the old ones.
    dragging->stopDraggingItem();
    changesKept(); // the way out has them still, if the server hasn't
    const auto before = std::exchange(_playerData, dataM->myPlayerData());
    // From here on, saved is the layout the old moves are measured against, and
    // _updateMechLastData is the one in the new data. It has to be taken before anything local is
    // put back into that data.
    const auto saved = std::exchange(_updateMechLastData, dataM->playerMechs->createPlayerItemsArr());
    const auto hub = screensM->screenTransitionsManager();
    hub->keepUnheardMechs();
    // If the layout differs after keepUnheardMechs, the difference was sent but isn't in the new
    // data, so it counts as being saved. This is noted before carryOver, or moves that were never
    // sent would count as sent, too.
    if (const auto sent = dataM->playerMechs->createPlayerItemsArr(); sent != _updateMechLastData) _itemsToSave = sent;
    carryOver(*before, saved);
    _mechID = std::min(_mechID, KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked()); // the server may allow fewer by now
    refreshMechArrows();
    refreshAll();
    if (hub->isOnTheWay()) updateMech([hub] { hub->sendChanges(); }); // the server may not have heard what was sent on the way out
}

// Finds what the player moved since the last save by comparing the old items with the saved
// layout, then repeats those moves on the new data. Where a move and the new data want the same
// place, the move wins.
void KrScreenWorkshop::carryOver(const KrPlayerData& before, const std::vector<MountedItem>& saved) {
    struct Move {
        // The first is the item in the new data, the second the same item in the old data, which
        // tells where it should go.
        Ref<KrPlayerItemData> item, to;
    };
    std::vector<Move> moves;
    for (const auto& item : before.items) {
        const auto was = std::ranges::find(saved, item->playerItemID, &MountedItem::playerItemID);
        // A mounted item has moved if the saved layout lacks it or has it on another mech or in
        // another slot. An item that isn't mounted has moved if the saved layout still lists it.
        // For example, an item saved on mech 1 that is now on mech 2 is moved, and so is one that
        // now lies in the inventory.
        const bool isMoved = item->equipped ? was == saved.end() || was->equipped != item->equipped || was->slotName != item->getSlotName()
                                            : was != saved.end();
        // Items that the new data no longer contains are dropped here, and their moves with them.
        if (const auto now = isMoved ? _playerData->getPlayerItemBy(item->playerItemID) : nullptr) moves.push_back({now, item});
    }
    // Everything that moved is taken off before anything is put on. For items the player took off
    // this is the whole move; the next loop skips them.
    for (const Move& move : moves) move.item->resetEquippedData();
    for (const Move& move : moves) {
        if (!move.to->equipped) continue;
        for (const auto& other : _playerData->items) // has come to the same place meanwhile
            if (other->equipped == move.to->equipped && other->getSlotName() == move.to->getSlotName()) other->resetEquippedData();
        move.item->equipped = move.to->equipped;
        move.item->equipmentID = move.to->equipmentID;
    }
    // The loops above write to the items alone. The mechs have to be brought in line with them
    // before anything reads weight or slots.
    dataM->playerMechs->updateMechs(dataM->player1PlayerID);
}

void KrScreenWorkshop::notifyRemoved() {
    // The drag is undone first, while the tiles and slot views that it marked are still there.
    dragging->stopDraggingItem();
    mechPicture->removeMe();
    KrBaseScreen::notifyRemoved();
}

// Listeners.

void KrScreenWorkshop::categoryClicked(const Event& event) {
    // The cast to a reference throws if the listener sits on anything but a KrBasicSelectable.
    slots->categoryClicked(dynamic_cast<const KrBasicSelectable&>(*event.current));
}
void KrScreenWorkshop::pointerLifted() { dragging->release(); }
void KrScreenWorkshop::pointerLeft() { dragging->stopDraggingItem(); }
void KrScreenWorkshop::scrollUp() { inventory->scroll(-1); }
void KrScreenWorkshop::scrollDown() { inventory->scroll(1); }

// Mechs.

KrMechStructure& KrScreenWorkshop::currentMechStructure() const {
    // Mechs are numbered from 1, and _mechID has to stay within the unlocked ones.
    return *dataM->playersData[dataM->player1PlayerID]->mechStructures[_mechID];
}

bool KrScreenWorkshop::checkWhetherMechCanBeLeft() const {
    // The first check that finds something ends the row, and the later ones don't run.
    return !equipment->checkForInvalidHPDueToOverload() && !equipment->checkForOverweight() &&
           !equipment->checkForStationaryMechsWithFireJumpWeapons();
}

// Asks nothing, unlike the arrows, because updateMech uses it to bring up a mech that is too
// heavy.
void KrScreenWorkshop::switchMech(uint32_t mechID) {
    _mechID = mechID;
    refreshAfterMechChange();
}
void KrScreenWorkshop::nextMech() {
    if (!checkWhetherMechCanBeLeft()) return;
    // Goes round: with 4 mechs, 4 is followed by 1. The message below is published after the
    // switch and so carries the new number.
    switchMech(_mechID >= KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() ? 1 : _mechID + 1);
    KrPubSub::pub(MESSAGE_WORKSHOP_SWITCH_TO_MECH_X, Value::object({{"mechID", _mechID}}));
}
void KrScreenWorkshop::previousMech() {
    // Goes round the other way: with 4 mechs, 1 is followed by 4.
    if (checkWhetherMechCanBeLeft()) switchMech(_mechID <= 1 ? KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() : _mechID - 1);
}

void KrScreenWorkshop::refreshMechArrows() {
    // With a single mech the arrows would lead back to the same one.
    for (KrBasicButton* button : {&btnNextMech, &btnPrevMech})
        button->setVisible(KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() > 1);
}

void KrScreenWorkshop::refreshAfterMechChange() {
    slots->refreshCategorySlots();
    mechPicture->refreshMechView();
    // A selected item doesn't survive a change of mech; the summary takes its place.
    showCurrentMechData();
}

// Items.

void KrScreenWorkshop::selectItem(uint32_t playerItemID) {
    constexpr uint32_t FEW_PROPERTIES = 10, MANY_PROPERTIES = 12;
    constexpr double STEP = 20;
    KrUpgradeManager::gi()->selectedPlayerItemID = playerItemID;
    itemInfo.showItemInfo(*dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID));
    const uint32_t properties = itemInfo.propertiesPanel.propertiesCount();
    const int steps = properties > MANY_PROPERTIES ? 2 : properties > FEW_PROPERTIES ? 1 : 0;
    // A long list of properties pushes the button up: 10 leave it in place, 11 or 12 raise it by
    // 20, and 13 or more by 40. It is measured from the original height, so that repeated
    // selections don't add up.
    upgardeBtn.setY(_upgradeButtonY - steps * STEP);
    const auto item = dataM->getItemByPlayerItemID(playerItemID);
    upgardeBtn.setVisible(item->canBeUpgarded() && tutorialM->workshop_upgradeButtonVisible());
    slots->selectCategory(WorkshopSlots::getCategoryForType(item->type));
}

void KrScreenWorkshop::showCurrentMechData() {
    upgardeBtn.setVisible(false);
    itemInfo.showMech(currentMechStructure());
    KrUpgradeManager::gi()->selectedPlayerItemID = NO_ITEM;
    highlight({});
}

void KrScreenWorkshop::mechChanged() {
    // Each change may give a better layout to fall back on, so it is noted before the display is
    // updated.
    noteRightMechs();
    refreshConvertLegacyItemsButton();
    if (KrUpgradeManager::gi()->selectedPlayerItemID == NO_ITEM) itemInfo.showMech(currentMechStructure());
}

void KrScreenWorkshop::highlight(const Ref<KrTileListItem>& tile) {
    if (_highlightedTile) _highlightedTile->setSelected(false);
    // An empty reference or a tile of another class gives null, which leaves nothing highlighted.
    // Passing the tile that is lit already leaves it lit.
    _highlightedTile = dynamic_cast<KrInventoryTileListItem*>(tile.get());
    if (_highlightedTile) _highlightedTile->setSelected(true);
}

// The ways out.

/// The library leads back here with what couldn't be saved.
void KrScreenWorkshop::createUpdateMechLastData() {
    _rightMechs = std::exchange(dataM->screenNotes->workshop_rightMechs, {});
    auto& unsaved = dataM->screenNotes->workshop_updateMechLastData;
    // After a visit to the library the mechs still carry unsaved moves. Taking their present
    // layout as the known one would hide those moves from keepChanges, so the noted one is used,
    // once.
    _updateMechLastData = unsaved ? *std::exchange(unsaved, {}) : dataM->playerMechs->createPlayerItemsArr();
}

namespace {
std::vector<uint32_t> allMechs() {
    std::vector<uint32_t> mechIDs(KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked());
    // With 3 unlocked mechs this gives 1, 2, 3.
    std::iota(mechIDs.begin(), mechIDs.end(), 1);
    return mechIDs;
}
}

/// The server takes all mechs or none, and the library leads past the others.
void KrScreenWorkshop::updateMech(Answer<> then) {
    // Any unlocked mech can hold up the way out, not just the shown one. A heavy one is brought
    // into view, so that the player sees what has to be changed.
    if (const uint32_t heavy = dataM->playerMechs->mechIsOverWeight(allMechs()); heavy > 0 && heavy != _mechID) switchMech(heavy);
    // Here the way ends: nothing is handed over and the answer isn't called.
    if (equipment->checkForOverweight() || equipment->checkForStationaryMechsWithFireJumpWeapons()) return;
    // Comes before the answer, which may leave the screen or send what has been handed over. The
    // result doesn't matter, because the answer follows even when nothing has changed.
    keepChanges();
    then();
}

bool KrScreenWorkshop::areMechsRight() const {
    const PlayerMechs& mechs = *dataM->playerMechs;
    return mechs.mechIsOverWeight(allMechs()) == 0 && mechs.getStationaryMechsWithFireJumpWeapons(allMechs()).empty();
}

/// Between taking a torso off and putting on another, a mech is light, but nothing to go back to.
void KrScreenWorkshop::noteRightMechs() {
    const auto isOwned = [this](const MountedItem& item) { return _playerData->getPlayerItemBy(item.playerItemID) != nullptr; };
    // A noted layout with an item that is gone can't be restored. It is dropped together with its
    // number of fighters, so that the next right one is accepted, however few can fight.
    if (_rightMechs.items && !std::ranges::all_of(*_rightMechs.items, isOwned)) _rightMechs = {};
    const auto canFight = [this](uint32_t mechID) { return dataM->playerMechs->isMechReadyForBattle(mechID); };
    const auto fighters = std::ranges::count_if(allMechs(), canFight);
    // A layout with fewer mechs ready for battle doesn't replace a better one. With 3 ready,
    // taking off a torso leaves 2 and the old note stays; with the new torso there are 3 again,
    // and the layout is noted.
    if (areMechsRight() && fighters >= _rightMechs.fighters) _rightMechs = {dataM->playerMechs->createPlayerItemsArr(), fighters};
}

bool KrScreenWorkshop::keepChanges() {
    // While a mech is wrong, the last right layout is handed over instead. If there is none,
    // nothing is saved.
    const auto mechs = areMechsRight() ? dataM->playerMechs->createPlayerItemsArr() : _rightMechs.items;
    // Being equal to the known layout isn't enough to stop while another one is on its way. If A
    // is known, B is being saved and the player goes back to A, then A has to be handed over
    // again, or B would remain.
    if (!mechs || (*mechs == _updateMechLastData && !_itemsToSave)) return false;
    screensM->screenTransitionsManager()->mechItemsDataToSave = _itemsToSave = mechs;
    return true;
}

void KrScreenWorkshop::changesKept() {
    // May be called when nothing is being saved, as newPlayerData does; the known layout then
    // stays.
    if (!_itemsToSave) return;
    _updateMechLastData = *std::exchange(_itemsToSave, {});
}

void KrScreenWorkshop::backClicked() {
    // updateMech doesn't look at the overload, so that is asked here first.
    if (!equipment->checkForInvalidHPDueToOverload()) updateMech({this, &KrScreenWorkshop::goToMainMenu});
}

void KrScreenWorkshop::goToMainMenu() {
    dragging->removeItemComparison();
    // The next visit then begins with the mech and not with an item.
    KrUpgradeManager::gi()->selectedPlayerItemID = NO_ITEM;
    screensM->screenTransitionsManager()->closeGapBetweenMechs();
    screensM->screenTransitionsManager()->mainMenu();
}

void KrScreenWorkshop::upgradeClicked() {
    if (equipment->checkForInvalidHPDueToOverload()) return;
    // showCurrentMechData hides the button, so an item is selected when it is clicked.
    const auto item = dataM->getItemByPlayerItemID(uint32_t(KrUpgradeManager::gi()->selectedPlayerItemID));
    if (item->isDeprecated)
        return screensM->screenConfirmation()->displayCustomMessage(getSpecificText("migration_legacyItemCanNotBeUpgraded"));
    goToUpgrades();
}

void KrScreenWorkshop::goToUpgrades() {
    // The reference keeps the screen alive for as long as the answer is held.
    updateMech([self = Ref(this)] {
        constexpr int64_t ANY_ITEM = 0; // with none, the upgrades lead to the main menu
        int64_t& selected = KrUpgradeManager::gi()->selectedPlayerItemID;
        // NO_ITEM is raised to 0, while a real number such as 57 stays as it is.
        selected = std::max(selected, ANY_ITEM);
        self->dataM->screenNotes->workshop_mechID = self->_mechID;
        self->screensM->screenTransitionsManager()->upgrade();
    });
}

void KrScreenWorkshop::mechBuildsClicked() {
    updateMech([self = Ref(this)] {
        const auto hub = self->screensM->screenTransitionsManager();
        // Has to come before newSlotOf, since the mech may stand in another slot once the gap is
        // closed.
        hub->closeGapBetweenMechs(); // or the teams that are made there have it, too
        self->dataM->screenNotes->workshop_mechID = hub->newSlotOf(self->_mechID);
        hub->cameFromWorkshop = true;
        hub->mechBuildsClicked();
    });
}

/// What is right already is saved: the link may get lost there.
void KrScreenWorkshop::libraryClicked() {
    // Unlike the other ways out, this one is open with a mech that is too heavy. If something was
    // handed over just now, that is what the moves will be measured against on return; otherwise
    // the known layout stays.
    dataM->screenNotes->workshop_updateMechLastData = keepChanges() ? *_itemsToSave : _updateMechLastData;
    dataM->screenNotes->workshop_rightMechs = _rightMechs;
    dataM->screenNotes->workshop_mechID = _mechID;
    screensM->screenTransitionsManager()->cameFromWorkshop = true;
    screensM->screenTransitionsManager()->contentPackLibraryClicked();
}

void KrScreenWorkshop::refreshConvertLegacyItemsButton() {
    btnConvertLegacyItems.setVisible(!tutorialM->isTutorialActive() && dataM->getLegacyItemsAmountTotal() > 0);
}
void KrScreenWorkshop::convertLegacyItemsClicked() {
    updateMech([self = Ref(this)] {
        self->dataM->screenNotes->workshop_mechID = self->_mechID;
        self->screensM->screenTransitionsManager()->convertLegacyItems();
    });
}

// A mech that was bought as a whole.

/// A whole mech takes the place of the one that is shown, single parts only that of others.
void KrScreenWorkshop::redeemMechClicked() {
    // There may be no pack for the pending number, which then counts as single parts.
    const auto pack = dataM->shopSettings->starterPackData[dataM->myProfile()->starterPacks->pendingStarterPackMech];
    const bool isWhole = pack && pack->torso > 0 && pack->leg > 0;
    // The question is asked just when a whole mech would replace one that has something on it.
    if (!isWhole || dataM->myPlayerData()->mechStructures[_mechID]->isEmpty()) return redeemMech();
    // The mech's number goes into its name first, and the finished name then goes into the
    // question.
    const std::string mech = TextChanges::replaceStringInText(getSpecificText("hanger_mechID"), "%ID%", std::to_string(_mechID));
    const std::string question = TextChanges::replaceStringInText(getSpecificText("mechBuilds_cloneOverrideConfirmation"), "%NAME%", mech);
    screensM->screenConfirmation()->displayCustomYesNoQuestion(question, [self = Ref(this)](bool isWanted) {
        if (isWanted) self->redeemMech();
    });
}

void KrScreenWorkshop::redeemMech() {
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->inventory->lobby_redeemStarterPackMech(_mechID);
}

void KrScreenWorkshop::refreshRedeemButton() {
    redeemMechBtn.setVisible(dataM->myProfile()->starterPacks->pendingStarterPackMech > 0);
    // Switched off first in either case, so that no arrow is left pointing at a hidden button.
    _redeemArrow->deactivateTutorialArrow();
    // The arrow's tip is 2 left of the button at half its height: for a button at 100, 40 that is
    // 30 high, it is at 98, 55.
    if (redeemMechBtn.isVisible())
        _redeemArrow->activateTutorialArrowWithTimer(*this, {redeemMechBtn.x() - 2, redeemMechBtn.y() + redeemMechBtn.height() / 2}, 180);
}

void KrScreenWorkshop::onRedeemMechComplete(bool success) {
    // Nothing was put on, so the mechs stay and the button shows again whether a mech is pending.
    if (!success) return refreshRedeemButton();
    // The count of fighters is kept. refreshAll then notes the new layout, provided that the mechs
    // are right and no fewer of them can fight.
    _rightMechs.items.reset(); // they lack what the server has put on, or stand where they stood before
    refreshAll();
}

void KrScreenWorkshop::refreshAll() {
    // Comes first because it reads the data alone; what follows brings the display in line with
    // it.
    noteRightMechs();
    refreshRedeemButton();
    refreshAfterMechChange();
    refreshConvertLegacyItemsButton();
    inventory->refreshInventory(true);
}

// The tutorial.

void KrScreenWorkshop::activateBackTutorialArrow() {
    // The place is taken from the sizer and not from the button, at its right edge and half its
    // height.
    const Node& place = child("mcSizer_btnBack");
    _backArrow->activateTutorialArrowWithTimer(*this, {place.x() + place.width(), place.y() + place.height() / 2});
}
void KrScreenWorkshop::activateNextMechArrow() {
    _nextMechArrow->activateTutorialArrowWithTimer(*this, {btnNextMech.x(), btnNextMech.y() - 10}, 270);
}
void KrScreenWorkshop::deactivateNextMechArrow() { _nextMechArrow->deactivateTutorialArrow(); }
void KrScreenWorkshop::disableInventory() { dragging->disableInventory(); }
void KrScreenWorkshop::disableCategories() { slots->disableCategories(); }
