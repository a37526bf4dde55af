/*
 * Shows the items no mech carries as tiles, followed by free places up to the inventory's size,
 * one tile about that size, and blanks that fill the grid. refreshInventory builds all of it anew
 * when the wanted items differ from those shown, while itemEquipped and itemUnequipped change
 * single tiles. Both ways rely on _itemTiles, the number of item tiles at the front: tile IDs
 * below it are items, and the first free place, if there is one, has that very ID. initialize has
 * to run first, as it gives the list its grid.
 */
#include "client/workshop/WorkshopInventory.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/lists/KrScroller.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/workshop/KrScreenWorkshop.h"
#include "client/workshop/WorkshopDragging.h"
#include "client/workshop/WorkshopSlots.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Timer.h"

#include <ranges>

namespace {
using By = KrTileList::By;
// Three rows of five columns make the 15 tiles that fit without scrolling. With four columns a
// page holds 12.
constexpr int32_t ROWS = 3, FEW_COLUMNS = 4, MANY_COLUMNS = 5;
constexpr size_t MAX_ITEMS_FOR_UNIFIED_INVENTORY = 15, MAX_ITEMS_FOR_NO_SCROLL = 15, MAX_ITEMS_WITHOUT_NOTICE = 500;
}

WorkshopInventory::WorkshopInventory(KrScreenWorkshop& screen) : WorkshopSubject(screen) {}

void WorkshopInventory::initialize() {
    workshop.inventoryPlaceHolder.addChild(inventoryTileList);
    workshop.inventoryPlaceHolder.addListener(POINTER_WHEEL, Callback(&workshop, this, &WorkshopInventory::wheelTurned));
    setColumns(MANY_COLUMNS);
}

void WorkshopInventory::setColumns(int32_t columns) {
    // The list is set up again without tiles when the columns change, so rebuild calls this after
    // removing the old tiles and before adding the new.
    if (inventoryTileList->getColumns() == columns) return;
    inventoryTileList->initialize({}, ROWS, columns, INVENTORY_ITEM_SIZE, INVENTORY_ITEM_SIZE,
                                  {.scrollerSizeRatio = 0.4, .runAsMobile = false});
    inventoryTileList->scroller->setVisible(false); // there are buttons for it
}

int32_t WorkshopInventory::maxSize() const { return dataM->myProfile()->shop->inventorySizeState.maxSize; }

/// A small inventory is shown whole, whatever the tab.
std::vector<uint32_t> WorkshopInventory::getInventoryPlayerItemIds(const std::vector<std::string_view>& types) const {
    const auto& owned = dataM->playersData[dataM->player1PlayerID]->items;
    // Counts everything owned, including equipped items and kits that the loop leaves out.
    const bool showsAll = owned.size() <= MAX_ITEMS_FOR_UNIFIED_INVENTORY;
    std::vector<std::pair<std::array<int64_t, 4>, uint32_t>> listed;
    for (const auto& item : owned) {
        const auto data = dataM->itemsDB[item->itemID];
        if (!data || item->equipped > 0 || data->type == KrMechStructure::KIT) continue;
        if (!showsAll && std::ranges::find(types, data->type) == types.end()) continue;
        // The keys are compared from left to right and the greatest comes first: {1, 0, 5, 9}
        // stands before {1, 0, 4, 30}, and deprecated items, which begin with 0, come last. Items
        // with equal keys keep the order in which they are owned.
        listed.push_back(
            {{data->isDeprecated ? 0 : 1, data->specialStatusForDisplay(), data->displayLevel, data->chainID}, item->playerItemID});
    }
    std::ranges::stable_sort(listed, std::greater(), &decltype(listed)::value_type::first);
    std::vector<uint32_t> playerItemIDs;
    for (const auto& [order, playerItemID] : listed) playerItemIDs.push_back(playerItemID);
    return playerItemIDs;
}

bool WorkshopInventory::isShown(const std::vector<uint32_t>& playerItemIDs) const {
    const auto isAtItsPlace = [&](int32_t tileID) {
        return inventoryTileList->findTileListItemIDByTileID(tileID) == playerItemIDs[size_t(tileID)];
    };
    // The counts are compared before the places, which keeps the index within the vector. An empty
    // list never counts as shown, so an empty tab is built each time.
    return !playerItemIDs.empty() && _itemTiles == int32_t(playerItemIDs.size()) &&
           std::ranges::all_of(std::views::iota(0, _itemTiles), isAtItsPlace);
}

void WorkshopInventory::refreshInventory(bool force) {
    const auto playerItemIDs = getInventoryPlayerItemIds(workshop.slots->selectedCatData().equipmentTypesSlots);
    if (!force && isShown(playerItemIDs)) return;
    if (playerItemIDs.size() <= MAX_ITEMS_WITHOUT_NOTICE) return rebuild(playerItemIDs);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // The IDs are copied into the callback, since the local vector is gone when it runs. An item
    // may have gone too by then, which tileOf allows for.
    after(0.1, &workshop, [this, playerItemIDs] { // once the notice is to be seen
        rebuild(playerItemIDs);
        screensM->removeScreen(SCR_CONFIRMATION);
    });
}

void WorkshopInventory::rebuild(const std::vector<uint32_t>& playerItemIDs) {
    inventoryTileList->removeAllItems();
    // Set together with the tiles, as the methods that change single tiles count from it. When
    // there are more items than places, no free tiles are added.
    _itemTiles = int32_t(playerItemIDs.size());
    KrTileList::Items tiles;
    for (const uint32_t playerItemID : playerItemIDs) tiles.push_back(tileOf(playerItemID));
    while (int32_t(tiles.size()) < maxSize()) tiles.push_back(freeTile());
    tiles.push_back({-1, [this] { return dataM->itemTiles->createInventorySizeTile(INVENTORY_ITEM_SIZE); }});

    // Counts all tiles, not just items. With room for 14 and 6 items there are 14 + 1 = 15 tiles
    // and no scrolling; with room for 15 there are 16, so the list gets four columns and the
    // buttons.
    const bool scrolls = tiles.size() > MAX_ITEMS_FOR_NO_SCROLL;
    setColumns(scrolls ? FEW_COLUMNS : MANY_COLUMNS);
    for (KrBasicButton* button : {&workshop.btnScrollUp, &workshop.btnScrollDown}) button->setVisible(scrolls);
    inventoryTileList->addItems(0, tiles);
    fillPage();

    const int64_t selected = KrUpgradeManager::gi()->selectedPlayerItemID;
    // Free places and blanks have the ID -1, so the test for a selected ID above 0 keeps one of
    // them from passing for the selected item.
    if (const auto tile = inventoryTileList->findTileListItemByTileListItemID(selected); selected > 0 && tile) {
        workshop.highlight(tile);
        // The division rounds down to the first row of a page: row 7 gives 7 / 3 * 3 = 6.
        inventoryTileList->jumpToRow(inventoryTileList->getItemRow(tile->tileID) / ROWS * ROWS, false); // its page
    }
    refreshScrollButtons();
    workshop.mcInventoryGracePeriodTimer.activateStatus(); // there may be room now
    tutorialM->refreshWorkshopTutorial();
}

KrTileList::Item WorkshopInventory::tileOf(uint32_t playerItemID) {
    // Looks the item up when the tile is made, not when the entry is put together, so it captures
    // the ID alone.
    return {playerItemID, [this, playerItemID]() -> Ref<KrTileListItem> {
                if (!dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID)) // the server has taken it meanwhile
                    return dataM->itemTiles->createUnoccupiedTile(INVENTORY_ITEM_SIZE);
                return dataM->itemTiles->createInventoryTileListItem2(
                    playerItemID, {}, INVENTORY_ITEM_SIZE,
                    {&workshop, [this](int32_t tileID, int64_t id) { workshop.dragging->onInventoryItemDown(tileID, id); }});
            }};
}
KrTileList::Item WorkshopInventory::freeTile() {
    return {-1, [this] { return dataM->itemTiles->createUnoccupiedTile(INVENTORY_ITEM_SIZE); }};
}

void WorkshopInventory::fillPage() {
    inventoryTileList->fillEmptyGridCells({-1, [this] { return dataM->itemTiles->createEmptyInvntoryTileList2(INVENTORY_ITEM_SIZE); }},
                                          false);
}

void WorkshopInventory::onInventorySlotsBought() {
    // More room changes no item, so without force isShown would find everything in place and the
    // new free tiles would be missing.
    refreshInventory(true);
    inventoryTileList->scrollToID(inventoryTileList->highestTileID(), "bottom", By::TileID);
    refreshScrollButtons();
}

// Tile by tile.

void WorkshopInventory::itemEquipped(uint32_t playerItemID, uint32_t replacedPlayerItemID) {
    const int32_t place = inventoryTileList->findTileIDByTileListItemID(playerItemID);
    if (place < 0) return; // another tab is shown
    inventoryTileList->removeItems({place}, By::TileID);
    // A replaced item takes over the tile's place, so the number of items stays the same; its
    // place in the sorted order comes with the next rebuild. Otherwise a free tile follows the
    // last item: with 8 items and room for 20, tiles 0 to 6 remain items and the free one gets ID
    // 7. If there are still as many items as places, none is added.
    if (replacedPlayerItemID != 0)
        inventoryTileList->addItems(place, {tileOf(replacedPlayerItemID)});
    else if (--_itemTiles < maxSize())
        inventoryTileList->addItems(_itemTiles, {freeTile()});
    fillPage();
}

void WorkshopInventory::itemUnequipped(uint32_t playerItemID) {
    // One free tile goes for the item that comes, so the total stays the same. In a full inventory
    // there is none to remove, and the list grows by one.
    if (_itemTiles < maxSize()) inventoryTileList->removeItems({_itemTiles}, By::TileID); // the first that is free
    inventoryTileList->addItems(0, {tileOf(playerItemID)});
    ++_itemTiles;
    fillPage();
}

// Scrolling.

void WorkshopInventory::refreshScrollButtons() {
    const auto enable = [this](KrBasicButton& button, bool canScroll) {
        // During a tutorial both buttons are off, which stops the wheel as well, since wheelTurned
        // asks the buttons.
        canScroll && !tutorialM->isTutorialActive() ? button.enableMe() : button.disableMe();
    };
    enable(workshop.btnScrollUp, inventoryTileList->canScorllUp());
    enable(workshop.btnScrollDown, inventoryTileList->canScorllDown());
}

/// Moves it where the buttons do.
void WorkshopInventory::wheelTurned(const WheelEvent& wheel) {
    const KrBasicButton& button = wheel.rows > 0 ? workshop.btnScrollUp : workshop.btnScrollDown;
    if (!button.isVisible() || !button.isEnabled()) return;
    // Positive rows mean up, while scrollBy counts downwards, hence the minus.
    inventoryTileList->scrollBy(-wheel.rows);
    refreshScrollButtons();
}

void WorkshopInventory::scroll(int pages) {
    // Positive pages go down: 1 moves the list by three rows, -1 moves it back.
    inventoryTileList->scrollBy(pages * ROWS);
    refreshScrollButtons();
}
