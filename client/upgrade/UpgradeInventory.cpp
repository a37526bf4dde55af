/*
 * Shows the player's items beside the upgrade panels and passes taps on to the screen. A change
 * leads from the selected type and the current panel to a list of IDs, from these to cells, and at
 * last to the markers of target and sources. Tiles are made by functions stored in the cells, so
 * whatever they need at that moment, such as _marks, has to be kept up to date. Holding an item
 * shows its details instead of choosing it, which takes the touch callbacks and step together.
 * initialize has to come before the list is used.
 */
#include "client/upgrade/UpgradeInventory.h"

#include "client/battle/KrMechSpecialAbilitiesResolver.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrScreenHangerUpgrade.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

namespace {
using Slots = KrMechStructure;

constexpr double MILLISECONDS_FOR_HINT = 300, INVENTORY_ITEM_SIZE_MOBILE = 74, EXTRA_ROW = 0.6;
constexpr int32_t INVENTORY_ROWS_MOBILE = 4, COLUMNS = 4;
// Above the first number the list is built after a short wait, behind a notice. From the second
// number on, the row for all items is no longer offered.
constexpr size_t MOST_AT_ONCE = 500, MOST_TOGETHER = 1000;
// The place of ENHANCERS in WITH_ENHANCERS, counted from 0; it must move along if rows are added
// or taken out before it. In REGULAR the same place belongs to the kits.
constexpr uint32_t ALL_TYPES = 0, DROPDOWN_LIST_ENHANCE_ID = 8;
// Negative, and so never equal to an item's ID, which is unsigned and has 32 bits. That is why
// cells carry 64-bit numbers.
constexpr int64_t SIZE_CELL = -1, FREE_CELL = -2; // what cells show that aren't items

/// A row of the list of types. Rows have the numbers of their places.
struct ItemTypeRow {
    std::string_view icon, text;
    std::vector<std::string_view> types;
};
// An empty set of types means no filter.
const ItemTypeRow ALL{"itemKind_all", "general_allItemsCaps", {}};
const ItemTypeRow TORSOS{"itemKind_torso", "general_torsosCaps", {Slots::TORSO}};
const ItemTypeRow LEGS{"itemKind_leg", "general_legsCaps", {Slots::LEG}};
const ItemTypeRow SIDE_WEAPONS{"itemKind_sideWeapon", "general_sideWeaponsCaps", {Slots::SIDE_WEAPON}};
const ItemTypeRow TOP_WEAPONS{"itemKind_topWeapon", "general_topWeaponsCaps", {Slots::TOP_WEAPON}};
const ItemTypeRow DRONES{"itemKind_drone", "general_dronesCaps", {Slots::DRONE}};
const ItemTypeRow SPECIALS{
    "itemKind_special", "general_specialItemsCaps", {Slots::CHARGE, Slots::SHIELD, Slots::HARPOON, Slots::TELEPORT, Slots::PERK}};
const ItemTypeRow SPECIALS_AND_DRONES{"itemKind_specialDrone",
                                      "general_specialItemsCaps",
                                      {Slots::DRONE, Slots::CHARGE, Slots::SHIELD, Slots::HARPOON, Slots::TELEPORT, Slots::PERK}};
const ItemTypeRow MODULES{"itemKind_module", "general_modulesCaps", {Slots::MODULE}};
const ItemTypeRow KITS{"itemKind_kit", "general_kitsCaps", {Slots::KIT}};
const ItemTypeRow ENHANCERS{"itemKind_enhancer", "", {Slots::ENHANCER}};

const std::vector<ItemTypeRow>& itemTypeRows() {
    // With enhancers, drones share a row with the specials, which keeps both lists at nine rows.
    static const std::vector<ItemTypeRow> REGULAR{ALL, TORSOS, LEGS, SIDE_WEAPONS, TOP_WEAPONS, DRONES, SPECIALS, MODULES, KITS},
        WITH_ENHANCERS{ALL, TORSOS, LEGS, SIDE_WEAPONS, TOP_WEAPONS, SPECIALS_AND_DRONES, MODULES, KITS, ENHANCERS};
    // Asked on each call. The IDs in the dropdown are places in the list returned here, so the
    // answer has to be the same when rows are created and when they are looked up.
    return KrMechSpecialAbilitiesResolver::enhancersEnabled() ? WITH_ENHANCERS : REGULAR;
}
}

UpgradeInventory::UpgradeInventory(KrScreenHangerUpgrade& screen)
    : ScreenSubject(screen, "upgrade"), upgrade(screen), mcTileListHolder(screen.child("mcTileListHolder")),
      mcInventoryTileListPosition(mcTileListHolder.child("mcInventoryTileListPosition")),
      mcFingerWheelingHitArea(screen.child("mcFingerWheelingHitArea")), itemTypesPlaceHolder(screen.child("itemTypesPlaceHolder")),
      itemInfo(screen.child("itemInfo")) {}

void UpgradeInventory::initialize() {
    itemInfo.setVisible(false);
    inventoryTileList = make<KrTileList>();
    inventoryTileList->activateExtendedMode(EXTRA_ROW, true);
    inventoryTileList->initialize({}, INVENTORY_ROWS_MOBILE, COLUMNS, INVENTORY_ITEM_SIZE_MOBILE, INVENTORY_ITEM_SIZE_MOBILE,
                                  {.scrollerContent = makeClip("Grp_scrollerContent"), .scrollerSizeRatio = 0.71});
    inventoryTileList->setPosition(mcInventoryTileListPosition.position());
    mcTileListHolder.addChild(inventoryTileList);
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize(inventoryTileList, &mcFingerWheelingHitArea,
                                {.click = onEach(*this, &UpgradeInventory::onInventoryItemClicked),
                                 .itemMouseDown = onEach(*this, &UpgradeInventory::onInventoryItemDown),
                                 .itemMouseUp = onEach(*this, &UpgradeInventory::hideItemHint)});
    createItemTypes();
}

void UpgradeInventory::remove() {
    // Either may still be null if initialize hasn't run.
    if (_fingerWheeling) _fingerWheeling->removeMouseListeners();
    if (_itemTypeDropdown) _itemTypeDropdown->removemMe();
}

// Types.

void UpgradeInventory::createItemTypes() {
    std::vector<KrDropdownListItemData> rows;
    for (const ItemTypeRow& row : itemTypeRows()) {
        // The place in the full list, not among the rows shown: if the first row is left out, the
        // torsos still have 1, and findEntries can look them up by it.
        const auto id = uint32_t(&row - itemTypeRows().data());
        if (id == ALL_TYPES && dataM->myPlayerData()->items.size() >= MOST_TOGETHER) continue;
        rows.push_back({id, std::string(row.icon), "general", row.text.empty() ? "ENHANCERS" : getSpecificText(row.text)});
    }
    _itemTypeDropdown = make<KrDropdownList>();
    itemTypesPlaceHolder.addChild(_itemTypeDropdown);
    _itemTypeDropdown->createItems(rows, {&upgrade, [this](uint32_t) { itemTypeChosen(); }});
}

// While mass selection hides the dropdown, its last choice must not go on filtering unseen.
uint32_t UpgradeInventory::selectedItemType() const {
    return itemTypesPlaceHolder.isVisible() ? _itemTypeDropdown->getSelectedItemID() : ALL_TYPES;
}

void UpgradeInventory::showItemTypes(bool shown) { itemTypesPlaceHolder.setVisible(shown); }
void UpgradeInventory::showList(bool shown) {
    mcTileListHolder.setVisible(shown);
    // The touch area is a child of the screen and not of the list's holder, so it has to be
    // switched separately.
    mcFingerWheelingHitArea.setVisible(shown);
}

/// Only enhancers enhance. The player's own choice comes back afterwards.
void UpgradeInventory::forceItemType() {
    if (upgrade.isEnhancing()) {
        // Saved only once, as this runs on each change of the inventory. A player who had chosen 2
        // gets 2 stored and 8 selected; the next call finds 2 and leaves it, where a second saving
        // would store 8. Once enhancing is over, 2 is selected again and -1 marks the store as
        // empty.
        if (_lastDropdownListItemID < 0) _lastDropdownListItemID = int32_t(_itemTypeDropdown->getSelectedItemID());
        _itemTypeDropdown->manuallySetItem(DROPDOWN_LIST_ENHANCE_ID, false);
    } else if (_lastDropdownListItemID >= 0)
        _itemTypeDropdown->manuallySetItem(uint32_t(std::exchange(_lastDropdownListItemID, -1)), false);
    upgrade.isEnhancing() || tutorialM->isTutorialActive() ? _itemTypeDropdown->disableMe() : _itemTypeDropdown->enableMe();
}

// What is listed.

void UpgradeInventory::itemTypeChosen() {
    // Both are needed: setInventoryList reads the current row off the list if that showed targets,
    // and otherwise relies on the stored one.
    inventoryTileList->jumpToRow(0, false);
    _rowOfTargets = 0;
    onInventoryChanged();
}

void UpgradeInventory::onInventoryChanged() {
    if (!_itemTypeDropdown) return;
    _itemTypeDropdown->close(); // it would lie over what is listed now
    // Has to precede findEntries, which filters by the selected type.
    forceItemType();
    _entries = findEntries();
    if (_entries.size() <= MOST_AT_ONCE) return setInventoryList();
    screensM->screenConfirmation()->displayCustomLoading(getGeneralText("pleaseWait"));
    // One timer is enough for several changes in a row, since it builds from the newest entries.
    // If a short list is set in the meantime, the flag is cleared and the timer does nothing.
    if (std::exchange(_isBuildPending, true)) return;
    after(0.1, &upgrade, [this] {
        if (_isBuildPending) setInventoryList();
    });
}

std::vector<uint32_t> UpgradeInventory::findEntries() {
    const KrUpgradeManager& items = *KrUpgradeManager::gi();
    const uint32_t target = upgrade.targetPlayerItemID();
    UpgradeMaterials::Types types;
    if (const auto type = selectedItemType(); type != ALL_TYPES) {
        const auto& chosen = itemTypeRows().at(type).types;
        types.emplace(chosen.begin(), chosen.end());
    }
    // Without a panel no target has been chosen yet, so the list offers the items that could
    // become one. The cases below may then count on a target.
    if (!upgrade.currentUpgradePanel()) return items.getPlayerItemIdsForTarget(types);
    if (upgrade.isTransforming()) return items.getPlayerItemIdsForTransform(target, types);
    if (upgrade.isEnhancing()) return items.getPlayerItemIdsForEnhance(target);
    // An item that can grow no further takes only colouring kits, and one that can't be coloured
    // loses those as well. If both apply, the list is empty.
    const auto item = dataM->getItemByPlayerItemID(target);
    auto entries = item->isMaxLevel() || item->isMaxEvolved() ? items.getPlayerItemIdsColoringKits(types)
                                                              : items.getPlayerItemIdsForBoost(target, types);
    if (!item->canBeColored()) std::erase_if(entries, [this](uint32_t id) { return dataM->getItemByPlayerItemID(id)->isColorKit(); });
    return entries;
}

void UpgradeInventory::setInventoryList() {
    _isBuildPending = false;
    // The flag still describes the list about to be replaced, so the row of the targets is noted
    // before the flag changes.
    if (_isForTarget) _rowOfTargets = inventoryTileList->getCurrentRow();
    _isForTarget = !upgrade.currentUpgradePanel();
    struct Stack {
        uint32_t playerItemID, count;
    };
    std::map<int32_t, Stack> ascensionKits; // by rarity
    KrTileList::Items cells;
    _marks.clear();
    for (const uint32_t id : _entries) {
        const auto item = dataM->getItemByPlayerItemID(id);
        if (item->isAscensionKit())
            ++ascensionKits.try_emplace(item->specialStatus, id, 0).first->second.count;
        else
            cells.push_back(cellOf(id, 0));
    }
    // Taken before the stacks of kits are added, so these don't use up space. With 10 other items,
    // 2 stacks and room for 20, there are still 10 free cells.
    const auto numOfItemsInTileList = int32_t(cells.size());
    for (const auto& [rarity, stack] : ascensionKits) cells.push_back(cellOf(stack.playerItemID, stack.count));
    // The furthest row worth jumping to, worked out before free cells lengthen the list. 30 cells
    // fill 8 rows, of which 4 are visible, so it is row 4; with 12 cells it is 0.
    const int32_t lastRow = std::max(0, (int32_t(cells.size()) + COLUMNS - 1) / COLUMNS - INVENTORY_ROWS_MOBILE);
    for (int32_t place = numOfItemsInTileList; place < dataM->myProfile()->shop->inventorySizeState.maxSize; ++place)
        cells.push_back({FREE_CELL, [this] { return dataM->itemTiles->createUnoccupiedTile(INVENTORY_ITEM_SIZE_MOBILE); }});
    cells.push_back({SIZE_CELL, [this] { return dataM->itemTiles->createInventorySizeTile(INVENTORY_ITEM_SIZE_MOBILE); }});
    inventoryTileList->removeAllItems();
    inventoryTileList->addItems(0, cells);
    inventoryTileList->fillEmptyGridCells(
        {FREE_CELL, [this] { return dataM->itemTiles->createEmptyInvntoryTileList2(INVENTORY_ITEM_SIZE_MOBILE); }}, false);
    _fingerWheeling->resetTileList(inventoryTileList);
    // A newcomer drags the item that he is to tap. All he has is on the first page, and must not leave it.
    _fingerWheeling->scrollingAllowed = !tutorialM->isTutorialActive();
    if (_isForTarget) // he may go from one item to the next, and many may have been used up
        inventoryTileList->jumpToRow(std::min(_rowOfTargets, lastRow), false);
    // Takes away the waiting notice that onInventoryChanged may have put up.
    screensM->removeScreen(SCR_CONFIRMATION);
    setInventoryMarkers();
    tutorialM->refreshUpgradeTutorial();
}

KrTileList::Item UpgradeInventory::cellOf(uint32_t playerItemID, uint32_t count) {
    const auto makeCell = [this, playerItemID, count]() -> Ref<KrTileListItem> {
        // The tile is made when the list asks for it, and by then the item may have been used up.
        if (!dataM->getPlayerItemData(0, playerItemID)) return dataM->itemTiles->createUnoccupiedTile(INVENTORY_ITEM_SIZE_MOBILE);
        const auto tile =
            dataM->itemTiles->createInventoryTileListItem2(playerItemID, {}, INVENTORY_ITEM_SIZE_MOBILE, {}, {}, false, true, count);
        // Marks set while the cell had no tile are caught up on here.
        if (const auto mark = _marks.find(playerItemID); mark != _marks.end()) tile->addMarker(createMarker(playerItemID, mark->second));
        return tile;
    };
    return {playerItemID, makeCell};
}

void UpgradeInventory::onInventorySlotsBought() {
    onInventoryChanged();
    inventoryTileList->scrollToID(inventoryTileList->highestTileID(), "bottom", KrTileList::By::TileID);
}

// Markers.

void UpgradeInventory::setInventoryMarkers() {
    unmarkAll();
    if (upgrade.isEnhancing()) return;
    // Outside a boost, retired items get the same mark as the target; createMarker tells the two
    // apart. The target is marked afterwards.
    if (!upgrade.isBoosting())
        for (const uint32_t id : _entries)
            if (dataM->getItemByPlayerItemID(id)->isDeprecated) setMark(id, TARGET);
    if (!upgrade.currentUpgradePanel()) return;
    setMark(upgrade.targetPlayerItemID(), TARGET);
    for (const uint32_t id : upgrade.currentUpgradePanel()->getSourcePlayerItemIDs()) mark(id);
}

void UpgradeInventory::setMark(uint32_t playerItemID, Mark mark) {
    // Takes off the old marker first, or the cell would carry two.
    unmark(playerItemID);
    _marks[playerItemID] = mark;
    // Only a cell that is shown has a tile to put the marker on. The others find theirs in _marks
    // when their tile is made.
    if (const auto cell = inventoryTileList->findShownItem(playerItemID)) cell->addMarker(createMarker(playerItemID, mark));
}

/// Retired items are locked, the target burns.
Ref<Clip> UpgradeInventory::createMarker(uint32_t playerItemID, Mark mark) const {
    const auto marker = makeClip("tileListItemCover");
    // The value of the mark is also the frame of the clip.
    marker->stopAt(int(mark));
    // The cover lies on the tile and must not catch the taps meant for it.
    marker->setTakesInput(false);
    marker->setChildrenTakeInput(false);
    const bool isTarget = playerItemID == upgrade.targetPlayerItemID();
    marker->find("mcFlame")->setVisible(mark == TARGET && isTarget);
    marker->find("mcLock")->setVisible(mark == TARGET && !isTarget);
    return marker;
}

void UpgradeInventory::unmark(uint32_t playerItemID) {
    _marks.erase(playerItemID);
    inventoryTileList->removeMarkers({playerItemID}, KrTileList::By::TileListItemID);
}

void UpgradeInventory::unmarkAll() {
    _marks.clear();
    inventoryTileList->removeAllMarkers();
}

// Taps.

void UpgradeInventory::onInventoryItemClicked(int32_t tileID, int64_t playerItemID) {
    if (tileID < 0 || playerItemID == FREE_CELL || !tutorialM->upgrade_isInventoryEnabled()) return;
    if (playerItemID == SIZE_CELL) return dataM->itemTiles->onInventorySizeTileClick(tileID, playerItemID);
    tooltip->hideToolTip();
    // Lifting the finger may already have hidden the details before the click arrives, so the flag
    // remembers that they were open. The tap that ends a hint then chooses nothing.
    const bool wasHint = itemInfo.isVisible() || _itemInfoVisibleLastFrame;
    hideItemHint();
    if (wasHint) return;
    upgrade.doInventoryItemClicked(uint32_t(playerItemID));
    screensM->touchDispatch->ignoreSecondTap(); // it would take the choice back, or choose what stands there now
}

// What an item is.

void UpgradeInventory::onInventoryItemDown(int32_t, int64_t playerItemID) {
    // Free cells and the size cell have negative numbers and no details to show.
    if (playerItemID <= 0) return;
    _mouseDownPlayerItemID = uint32_t(playerItemID);
    _mouseDownTime = Loop::current().now();
    tooltip->hideToolTip();
}

void UpgradeInventory::step() {
    const bool isHeld = _mouseDownPlayerItemID > 0 && Loop::current().now() - _mouseDownTime >= MILLISECONDS_FOR_HINT;
    // Emptying the held item makes the hint appear once per press, not on every step.
    if (isHeld && !tutorialM->isTutorialActive()) showItemHint(std::exchange(_mouseDownPlayerItemID, 0));
    // The flag lasts only until the next step, so that a later, separate tap counts as a choice
    // again.
    _itemInfoVisibleLastFrame = false;
}

void UpgradeInventory::showItemHint(uint32_t playerItemID) {
    const auto owned = dataM->getPlayerItemData(0, playerItemID);
    if (!owned) return;
    // The picture of the previous hint is still a child of itemInfo, which is only hidden between
    // hints.
    if (_hintPicture) _hintPicture->removeFromParent();
    const Node& sizer = *itemInfo.find("itemSizer");
    _hintPicture = dataM->itemTiles->createInventoryTileListItem2(playerItemID, {}, sizer.width());
    _hintPicture->setTakesInput(false);
    _hintPicture->setPosition(sizer.position());
    itemInfo.addChild(_hintPicture);
    itemInfo.showItemInfo(*owned);
    itemInfo.setVisible(true);
    // The panels give way to the details until hideItemHint brings them back.
    upgrade.showPanels(false);
}

/// The finger has been lifted, or has left the list.
void UpgradeInventory::hideItemHint() {
    // Also calls off a hint that is still waiting, so a short tap or a scroll doesn't open one
    // later.
    _mouseDownPlayerItemID = 0;
    if (itemInfo.isVisible()) _itemInfoVisibleLastFrame = true;
    itemInfo.setVisible(false);
    upgrade.showPanels(true);
}
