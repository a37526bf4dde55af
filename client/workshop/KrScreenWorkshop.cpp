#include "client/workshop/KrScreenWorkshop.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/BuiltInTables.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/MechSettings.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechTeases.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/PlayerLevels.h"
#include "client/workshop/WorkshopCategories.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"

namespace {
using Slots = KrMechStructure;
const ScreenClass<KrScreenWorkshop> KR_SCREEN_WORKSHOP;

constexpr double INVENTORY_ITEM_SIZE = 67, MECH_SIZE = 0.58;
constexpr int MAX_SLOTS = 8, ROWS = 3, FEW_COLUMNS = 4;
constexpr size_t MAX_ITEMS_FOR_UNIFIED_INVENTORY = 15;
constexpr std::string_view FROM_INVENTORY = "inventory", FROM_MECH = "mech";

bool isNumbered(std::string_view type) { return BuiltInTables::maxEquipment(type) > 1; }
std::string slotOf(std::string_view type, uint32_t equipmentID) { return Slots::getEquipmentSlotByTypeAndID(type, equipmentID); }
bool areSame(const std::vector<MountedItem>& one, const std::vector<MountedItem>& other) {
    return std::ranges::equal(one, other, [](const MountedItem& a, const MountedItem& b) {
        return a.slotName == b.slotName && a.playerItemID == b.playerItemID && a.equipped == b.equipped;
    });
}
}

KrScreenWorkshop::KrScreenWorkshop() {
    member("btnBack", btnBack);
    member("inventoryTileList", inventoryTileList);
    handler("backClicked", &KrScreenWorkshop::backClicked);
    handler("updateMech", &KrScreenWorkshop::updateMech, {Argument()});
    handler("equipItem", &KrScreenWorkshop::equipItem);
    handler("onInventorySlotsBought", &KrScreenWorkshop::onInventorySlotsBought);
    handler("tutorialTasksCompletedTaunt", &KrScreenWorkshop::tutorialTasksCompletedTaunt, {Argument()});
    handler("activateBackTutorialArrow", &KrScreenWorkshop::activateBackTutorialArrow);
    handler("activateNextMechArrow", &KrScreenWorkshop::activateNextMechArrow);
    handler("deactivateNextMechArrow", &KrScreenWorkshop::deactivateNextMechArrow);
    handler("disableInventory", &KrScreenWorkshop::disableInventory);
    handler("disableMech", &KrScreenWorkshop::disableMech);
    handler("disableCategories", &KrScreenWorkshop::disableCategories);
}
KrScreenWorkshop::~KrScreenWorkshop() = default;

void KrScreenWorkshop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("workshop");
    updateTextAndFormat(txtTitle, getScreenText("title"));
    _playerData = dataM->myPlayerData();
    _savedItems = dataM->playerMechs->createPlayerItemsArr();

    screensM->buttonFactory->createButtonFromSizer(SCR_WORKSHOP, "btnBack", "pictureE");
    btnBack->initialize("", "", externalAssetsM->getAsset("general", "interface_back2"), {this, [this] { backClicked(); }}, false);
    btnBack->setVisible(!tutorialM->isTutorialActive());
    for (int number = 0; number < int(WORKSHOP_CATEGORIES.size()); ++number) {
        KrBasicSelectable& button = tab(number);
        button.id = std::to_string(number);
        button.setContent(externalAssetsM->getAsset(BuiltInTables::itemTypeSourceDB(WORKSHOP_CATEGORIES[size_t(number)].types.front()),
                                                    WORKSHOP_CATEGORIES[size_t(number)].picture));
        button.on(HIT, this, &KrScreenWorkshop::categoryClicked);
    }
    btnScrollUp.on(HIT, this, &KrScreenWorkshop::scrollUp);
    btnScrollDown.on(HIT, this, &KrScreenWorkshop::scrollDown);
    btnNextMech.on(HIT, this, &KrScreenWorkshop::nextMech);
    btnPrevMech.on(HIT, this, &KrScreenWorkshop::previousMech);
    const bool hasMore = KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() > 1;
    for (KrBasicButton* button : {&btnNextMech, &btnPrevMech}) button->setVisible(hasMore);
    mcDraggingFinger.setVisible(false);
    mcTutorialArrow.stopAt("animOn");
    _arrow = make<KrTutorialArrowController>(&mcTutorialArrow);
    screensM->screenLayers->stagePointer->on(POINTER_UP, this, &KrScreenWorkshop::released); // wherever the finger is lifted
    selectCategory(0);
    refreshMechView();
}

void KrScreenWorkshop::onEnterFrameTrigger() {
    if (!_mechView) return;
    _mechView->onEnterFrameTrigger();
    if (_glowTick >= 0) glow();
}

/// What has been changed but not saved outlives a lost link.
void KrScreenWorkshop::notifyClientDataReloaded() {
    dataM->playersData.set(dataM->player1PlayerID, _playerData);
    stopDraggingItem();
    refreshAfterEquip();
}

void KrScreenWorkshop::removeMe() {
    stopDraggingItem();
    if (const auto view = std::exchange(_mechView, nullptr)) view->removeMe();
    KrBaseScreen::removeMe();
}

const KrWorkshopCategoryData& KrScreenWorkshop::category() const { return WORKSHOP_CATEGORIES.at(size_t(std::max(0, _category))); }
KrMechStructure& KrScreenWorkshop::mech() const { return *dataM->playersData[dataM->player1PlayerID]->mechStructures[_mechID]; }

// Kinds of slots.

void KrScreenWorkshop::categoryClicked(const Event& event) {
    if (_areCategoriesEnabled) selectCategory(std::stoi(dynamic_cast<const KrBasicSelectable&>(*event.current).id));
}

void KrScreenWorkshop::selectCategory(int category) {
    if (category == _category) return;
    if (_category >= 0) tab(_category).setSelected(false);
    _category = category;
    tab(category).setSelected(true);
    refreshInventory();
    refreshSlots();
}

uint32_t KrScreenWorkshop::slotToEquipmentID(int slot) const {
    return isNumbered(category().getEquipmentTypeAt(slot)) ? uint32_t(slot) + 1 : 0;
}
std::string KrScreenWorkshop::slotName(int slot) const { return slotOf(category().getEquipmentTypeAt(slot), slotToEquipmentID(slot)); }

bool KrScreenWorkshop::isEquipmentLocked(uint32_t equipmentID, std::string_view type) const {
    const auto level = uint32_t(std::max(0, dataM->myProfile()->level));
    const auto& unlocks = dataM->playerLevels->equipmentUnlockDB;
    if (const auto own = unlocks.find(type); own != unlocks.end()) return own->second.level > level;
    return equipmentID > dataM->playerLevels->getEquipmentUnlockByLevel(level, type);
}

uint32_t KrScreenWorkshop::unlockLevel(int slot) const {
    const auto& unlocks = dataM->playerLevels->equipmentUnlockDB;
    const auto found = unlocks.find(slotName(slot));
    return found != unlocks.end() ? found->second.level : 0;
}

void KrScreenWorkshop::refreshSlots() {
    mech().updateEquipmentIndicators();
    for (int slot = 0; slot < MAX_SLOTS; ++slot) {
        KrBasicSelectable& view = slotView(slot);
        view.setVisible(slot < category().numOfSlots());
        if (!view.isVisible()) continue;
        view.setChildrenTakeInput(true); // items are dragged off
        view.setContent(slotContent(slot));
    }
}

Ref<Node> KrScreenWorkshop::slotContent(int slot) {
    if (const uint32_t playerItemID = mech().getSlot(slotName(slot)))
        return dataM->itemTiles->createInventoryTileListItem2(playerItemID, {}, INVENTORY_ITEM_SIZE,
                                                              {this, &KrScreenWorkshop::onSlotItemDown});
    const auto empty = makeClip("workshopEmptySlot");
    const bool isLocked = isEquipmentLocked(slotToEquipmentID(slot), category().getEquipmentTypeAt(slot));
    TextField& level = empty->child("txtLevel");
    level.setText(isLocked ? "lvl " + std::to_string(unlockLevel(slot)) : "");
    return empty;
}

// The inventory.

/// The best first. A small one is shown whole, whatever the tab.
std::vector<uint32_t> KrScreenWorkshop::getInventoryPlayerItemIds() const {
    const auto& owned = dataM->playersData[dataM->player1PlayerID]->items;
    std::vector<std::pair<std::array<int32_t, 4>, uint32_t>> listed;
    for (const auto& item : owned) {
        const auto data = dataM->itemsDB[item->itemID];
        if (!data || item->equipped > 0 || data->type == Slots::KIT) continue;
        if (owned.size() > MAX_ITEMS_FOR_UNIFIED_INVENTORY && category().getEquipmentSlotForType(data->type) < 0) continue;
        listed.push_back(
            {{data->isDeprecated ? 1 : 0, -data->specialStatus, -data->displayLevel, -int32_t(data->chainID)}, item->playerItemID});
    }
    std::ranges::stable_sort(listed, {}, &decltype(listed)::value_type::first);
    std::vector<uint32_t> playerItemIDs;
    for (const auto& [order, playerItemID] : listed) playerItemIDs.push_back(playerItemID);
    return playerItemIDs;
}

void KrScreenWorkshop::refreshInventory() {
    if (inventoryTileList) inventoryTileList->removeMe();
    inventoryPlaceHolder.removeChildren();
    KrTileList::Items tiles;
    for (const uint32_t playerItemID : getInventoryPlayerItemIds())
        tiles.push_back(dataM->itemTiles->createInventoryTileListItem2(playerItemID, {}, INVENTORY_ITEM_SIZE,
                                                                       {this, &KrScreenWorkshop::onInventoryItemDown}));
    tiles.push_back(dataM->itemTiles->createInventorySizeTile(INVENTORY_ITEM_SIZE));
    inventoryTileList = make<KrTileList>();
    inventoryTileList->initialize(tiles, ROWS, FEW_COLUMNS, INVENTORY_ITEM_SIZE, INVENTORY_ITEM_SIZE,
                                  {.useScroller = false, .runAsMobile = false});
    inventoryTileList->fillEmptyGridCells([this] { return dataM->itemTiles->createEmptyInvntoryTileList2(INVENTORY_ITEM_SIZE); }, false);
    inventoryPlaceHolder.addChild(inventoryTileList);
    refreshScrollButtons();
    tutorialM->refreshWorkshopTutorial();
}

void KrScreenWorkshop::refreshScrollButtons() {
    const bool isFree = !tutorialM->isTutorialActive();
    isFree && inventoryTileList->canScorllUp() ? btnScrollUp.enableMe() : btnScrollUp.disableMe();
    isFree && inventoryTileList->canScorllDown() ? btnScrollDown.enableMe() : btnScrollDown.disableMe();
}
void KrScreenWorkshop::scrollUp() {
    inventoryTileList->scrollBy(-ROWS);
    refreshScrollButtons();
}
void KrScreenWorkshop::scrollDown() {
    inventoryTileList->scrollBy(ROWS);
    refreshScrollButtons();
}
void KrScreenWorkshop::onInventorySlotsBought() { refreshInventory(); }

// Dragging. An item belongs to where the finger is lifted.

/// The server may have taken an item that is still shown.
bool KrScreenWorkshop::isOwned(int64_t playerItemID) const {
    return playerItemID > 0 && dataM->getPlayerItemData(dataM->player1PlayerID, uint32_t(playerItemID));
}

void KrScreenWorkshop::onInventoryItemDown(int32_t, int64_t playerItemID) {
    if (!_isInventoryEnabled || !isOwned(playerItemID)) return;
    const auto item = dataM->getItemByPlayerItemID(uint32_t(playerItemID));
    showItem(uint32_t(playerItemID));
    const int32_t wanted = tutorialM->workshop_equipItemID();
    if (wanted > -1 && item->itemID != wanted) return;
    for (int number = 0; number < int(WORKSHOP_CATEGORIES.size()); ++number)
        if (WORKSHOP_CATEGORIES[size_t(number)].getEquipmentSlotForType(item->type) >= 0 && number != _category) {
            const auto inventory = inventoryTileList; // the press comes from one of its tiles
            selectCategory(number);
        }
    dragItem(FROM_INVENTORY, uint32_t(playerItemID));
}

void KrScreenWorkshop::onSlotItemDown(int32_t, int64_t playerItemID) {
    if (tutorialM->isTutorialActive() || !isOwned(playerItemID)) return;
    showItem(uint32_t(playerItemID));
    dragItem(FROM_MECH, uint32_t(playerItemID));
}

void KrScreenWorkshop::dragItem(std::string_view origin, uint32_t playerItemID) {
    draggingM->activateDragging(dataM->itemPictures->createItem_basedOnPlayerItemID(dataM->player1PlayerID, playerItemID), false);
    draggingM->dragOrigin = origin;
    draggingM->dragEquipmentType = dataM->getItemByPlayerItemID(playerItemID)->type;
    showDropTargets(draggingM->dragEquipmentType);
}

void KrScreenWorkshop::showDropTargets(std::string_view type) {
    for (int slot = 0; slot < category().numOfSlots(); ++slot) {
        const std::string_view own = category().getEquipmentTypeAt(slot);
        slotView(slot).setSelected(own == type && !isEquipmentLocked(slotToEquipmentID(slot), own));
    }
}

void KrScreenWorkshop::stopDraggingItem() {
    if (!draggingM->item()) return;
    draggingM->deactivateDragging();
    showDropTargets("");
}

void KrScreenWorkshop::released() {
    const auto dragged = draggingM->item();
    if (!dragged) return;
    const auto playerItemID = uint32_t(dragged->ID());
    const int slot = slotUnderPointer();
    const bool accepts = slot >= 0 && slotView(slot).selected();
    const bool isOverMech = mcMechItemHitArea.isHitBy(screensM->screenLayers->stagePointer->pointer());
    const bool isFromMech = draggingM->dragOrigin == FROM_MECH;
    const std::string type = draggingM->dragEquipmentType;
    stopDraggingItem();
    if (!isOwned(playerItemID)) return;
    if (!isFromMech && accepts) return equipItem(playerItemID, slotToEquipmentID(slot));
    if (!isFromMech && isOverMech) return dropAtClosestEquipment(playerItemID, type);
    if (!isFromMech) return;
    const uint32_t left = uint32_t(dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID)->equipmentID);
    accepts ? swapItemEquipmentPos(slotToEquipmentID(slot), left, type) : unEquipItem(playerItemID);
}

int KrScreenWorkshop::slotUnderPointer() const {
    const Point at = screensM->screenLayers->stagePointer->pointer();
    for (int slot = 0; slot < category().numOfSlots(); ++slot)
        if (const_cast<KrScreenWorkshop*>(this)->slotView(slot).isHitBy(at)) return slot;
    return -1;
}

/// The first free one, or the first.
void KrScreenWorkshop::dropAtClosestEquipment(uint32_t playerItemID, const std::string& type) {
    uint32_t equipmentID = isNumbered(type) ? 1 : 0;
    for (uint32_t number = 1; isNumbered(type) && number <= BuiltInTables::maxEquipment(type); ++number)
        if (!mech().getSlot(slotOf(type, number)) && !isEquipmentLocked(number, type)) {
            equipmentID = number;
            break;
        }
    if (!isEquipmentLocked(equipmentID, type)) equipItem(playerItemID, equipmentID);
}

// What the mech carries.

bool KrScreenWorkshop::isResistanceStacking(uint32_t playerItemID, uint32_t equipmentID) const {
    const auto item = dataM->getItemByPlayerItemID(playerItemID);
    if (item->type != Slots::MODULE) return false;
    for (uint32_t number = 1; number <= BuiltInTables::maxEquipment(Slots::MODULE); ++number) {
        const uint32_t other = number == equipmentID ? 0 : mech().getSlot(slotOf(Slots::MODULE, number));
        const auto module = other ? dataM->getItemByPlayerItemID(other) : nullptr;
        if (module && ((item->resist1 > 0 && module->resist1 > 0) || (item->resist2 > 0 && module->resist2 > 0) ||
                       (item->resist3 > 0 && module->resist3 > 0)))
            return true;
    }
    return false;
}

/// Weapons that throw their mech back need legs that can jump.
bool KrScreenWorkshop::isRefused(uint32_t playerItemID, uint32_t equipmentID) const {
    if (isResistanceStacking(playerItemID, equipmentID)) {
        screensM->screenConfirmation()->displayQuestionOrNotification("resistanceModuleBlock");
        return true;
    }
    const auto item = dataM->getItemByPlayerItemID(playerItemID);
    const auto leg = mech().leg ? dataM->getItemByPlayerItemID(mech().leg) : nullptr;
    const auto weapons = dataM->playerMechs->getMechFireJumpWeaponPlayerItemIDs(_mechID);
    const bool isLegTooStiff = item->type == Slots::LEG && item->stepsPerJump == 0 && !weapons.empty();
    const bool isWeaponTooStrong = item->type != Slots::LEG && item->isFireJumpWeapon() && leg && leg->stepsPerJump == 0;
    if (!isLegTooStiff && !isWeaponTooStrong) return false;
    const auto weapon = isWeaponTooStrong ? item : dataM->getItemByPlayerItemID(weapons.front());
    std::string text = getScreenText("weaponRequiresJumping");
    if (const size_t place = text.find("%WEAPON%"); place != std::string::npos) text.replace(place, 8, weapon->fullName);
    screensM->screenConfirmation()->displayCustomMessage(getScreenText("jumpingRequired") + "<BR><BR>" + text);
    return true;
}

void KrScreenWorkshop::equipItem(uint32_t playerItemID, uint32_t equipmentID) {
    if (isRefused(playerItemID, equipmentID)) return;
    const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
    const std::string type = dataM->itemsDB[owned->itemID]->type;
    const int32_t forced = tutorialM->workshop_equipItemEquipmentID();
    if (owned->itemID == tutorialM->workshop_equipItemID() && forced > 0) equipmentID = uint32_t(forced);
    const std::string slot = slotOf(type, equipmentID);
    if (const auto old = dataM->getPlayerItemData(dataM->player1PlayerID, mech().getSlot(slot))) old->equipped = old->equipmentID = 0;
    const bool hadTorso = mech().torso > 0;
    _mechView->equipping->activateUnequipAnimation(type, equipmentID);
    mech().setSlot(slot, playerItemID);
    owned->equipped = _mechID;
    owned->equipmentID = equipmentID;
    owned->equipmentType = type;
    soundM->createSound("itemEquipped");
    refreshAfterEquip();
    _mechView->equipping->activateEquipmentAnimation(type, equipmentID, !hadTorso);
}

void KrScreenWorkshop::unEquipItem(uint32_t playerItemID) {
    const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
    const std::string& type = dataM->itemsDB[owned->itemID]->type;
    _mechView->equipping->activateUnequipAnimation(type, uint32_t(owned->equipmentID), true);
    mech().setSlot(slotOf(type, uint32_t(owned->equipmentID)), 0);
    owned->equipped = owned->equipmentID = 0;
    refreshAfterEquip();
}

void KrScreenWorkshop::swapItemEquipmentPos(uint32_t entered, uint32_t left, const std::string& type) {
    if (entered == left) return;
    const uint32_t moved = mech().getSlot(slotOf(type, left)), other = mech().getSlot(slotOf(type, entered));
    for (const uint32_t slot : {entered, left}) _mechView->equipping->activateUnequipAnimation(type, slot);
    for (const auto& [playerItemID, equipmentID] : {std::pair(moved, entered), {other, left}}) {
        mech().setSlot(slotOf(type, equipmentID), playerItemID);
        if (const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID)) owned->equipmentID = equipmentID;
    }
    soundM->createSound("itemEquipped");
    refreshAfterEquip();
    for (const uint32_t slot : {entered, left}) _mechView->equipping->activateEquipmentAnimation(type, slot);
}

void KrScreenWorkshop::refreshAfterEquip() {
    dataM->playersData[dataM->player1PlayerID]->updateMechsWeight();
    refreshSlots();
    refreshMechView();
    refreshInventory();
}

void KrScreenWorkshop::refreshMechView() {
    if (!_mechView) {
        _mechView = make<KrMechView>();
        _mechView->initialize(dataM->player1PlayerID, "hanger", Slots::ITEM_TYPE_PLAYER_ITEM_ID, MECH_SIZE * 1.7, true);
        mechViewHolder.addChild(_mechView);
    }
    _mechView->buildMech(mech(), [view = _mechView] { view->breathing->activateBreathing(); });
    showWeight();
}

void KrScreenWorkshop::showWeight() {
    const uint32_t weight = mech().mechWeight, most = dataM->mechSettings->weightMax;
    txtWeight.setText(std::to_string(weight) + " / " + std::to_string(most));
    txtWeight.setFormat({.colour = weight > most ? 0xFF5A3C : 0xFFF3D9});
}

void KrScreenWorkshop::showItem(uint32_t playerItemID) {
    const auto item = dataM->getItemByPlayerItemID(playerItemID);
    updateTextAndFormat(txtItemName, item->fullName);
    txtItemValues.setText(std::to_string(item->weight) + " kg");
}

void KrScreenWorkshop::switchMech(int direction) {
    if (!mayLeaveMech()) return;
    const int last = int(KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked());
    _mechID = uint32_t((int(_mechID) - 1 + direction + last) % last + 1);
    refreshSlots();
    refreshMechView();
}

// The way out.

bool KrScreenWorkshop::mayLeaveMech() const {
    if (dataM->playerMechs->doesMechHaveInvalidHPDueToOverload(_mechID)) {
        screensM->screenConfirmation()->displayCustomMessage(getScreenText("invalidHP"));
        return false;
    }
    if (dataM->playerMechs->mechIsOverWeight({_mechID}) == 0) return true;
    screensM->screenConfirmation()->displayQuestionOrNotification("weightBlock", _mechID);
    return false;
}

void KrScreenWorkshop::updateMech(Answer<> then) {
    if (!mayLeaveMech()) return;
    const auto items = dataM->playerMechs->createPlayerItemsArr();
    if (!areSame(items, _savedItems)) screensM->screenTransitionsManager()->mechItemsDataToSave = items;
    then();
}

void KrScreenWorkshop::backClicked() {
    updateMech([self = Ref(this)] { self->screensM->screenTransitionsManager()->mainMenu(); });
}

// Where to go.

void KrScreenWorkshop::activateBackTutorialArrow() {
    _arrow->activateTutorialArrowWithTimer(*this, {btnBack->x() + btnBack->width(), btnBack->y() + btnBack->height() / 2});
}
void KrScreenWorkshop::activateNextMechArrow() {
    _arrow->activateTutorialArrowWithTimer(*this, {btnNextMech.x(), btnNextMech.y() - 10}, 270);
}
void KrScreenWorkshop::deactivateNextMechArrow() { _arrow->deactivateTutorialArrow(); }

// The mech is glad.

void KrScreenWorkshop::tutorialTasksCompletedTaunt(Answer<> then) {
    _glowTick = 0;
    _afterGlow = std::move(then);
}

void KrScreenWorkshop::glow() {
    constexpr int32_t TEASE = 20, FIRST = 22, LAST = 55, EVERY = 6, END = 58;
    const int32_t tick = ++_glowTick;
    if (tick == TEASE) _mechView->teases->activateTease(2);
    if (tick >= FIRST && tick <= LAST && (tick - FIRST) % EVERY == 0)
        for (const std::string_view slot : {Slots::TORSO, Slots::LEG, Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2})
            _mechView->glows->addItemStaticGlow(slot, "lightGreen");
    if (tick >= FIRST && tick <= LAST && (tick - FIRST) % EVERY == EVERY / 2) _mechView->glows->removeAllItemsStaticGlow();
    if (tick < END) return;
    _glowTick = -1;
    _afterGlow();
}
