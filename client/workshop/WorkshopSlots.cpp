/*
 * Shows the workshop's category tabs and, for the selected one, the mech's slots with their items.
 * Selecting a category refreshes the inventory and then each slot, which gets either a tile that
 * can be dragged off or an empty picture, locked or not. What hangs where is read from the mech
 * that is shown, by a slot name made from the type and the equipment number. The selected category
 * decides what a slot's place means, so the conversions between places and numbers hold only for
 * the current tab.
 */
#include "client/workshop/WorkshopSlots.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrScreenWorkshop.h"
#include "client/workshop/WorkshopDragging.h"
#include "client/workshop/WorkshopInventory.h"
#include "runtime/time/Tween.h"

namespace {
bool isMultiSlot(std::string_view type) { return maxEquipment(type) > 1; }
}

void WorkshopSlots::initialize() {
    for (int category = 0; category < int(CATEGORIES_DATA.size()); ++category) {
        KrBasicSelectable& button = getCategoryBtn(category);
        // The button carries its index as text, and categoryClicked turns it back into a number.
        button.id = std::to_string(category);
        button.setContent(externalAssetsM->getAsset("general", CATEGORIES_DATA[size_t(category)].catImage, 0, 0, true));
        button.on(HIT, &workshop, &KrScreenWorkshop::categoryClicked);
    }
}

KrBasicSelectable& WorkshopSlots::getCategoryBtn(int category) const { return workshop.child("btnCategory" + std::to_string(category)); }
KrBasicSelectable& WorkshopSlots::getSlotViewAt(int slot) const { return workshop.child("mcSlot" + std::to_string(slot)); }
// An empty slot holds a plain clip, for which the cast gives null.
KrInventoryTileListItem* WorkshopSlots::tileAt(int slot) const {
    return dynamic_cast<KrInventoryTileListItem*>(getSlotViewAt(slot).content());
}

// Kinds.

void WorkshopSlots::categoryClicked(const KrBasicSelectable& button) {
    // Disabling stops only the player's clicks; selectCategory still works when it is called
    // directly.
    if (_areCategoriesEnabled) selectCategory(std::stoi(button.id));
}

void WorkshopSlots::selectCategory(int category) {
    if (category == _category) return;
    // Before the first selection the category is -1, and there is no button to release.
    if (_category >= 0) getCategoryBtn(_category).setSelected(false);
    // This has to be set before the refreshes, which read the selected category.
    _category = category;
    getCategoryBtn(category).setSelected(true);
    workshop.inventory->refreshInventory();
    refreshCategorySlots();
}

int WorkshopSlots::getCategoryForType(std::string_view type) {
    const auto holds = [type](const KrWorkshopCategoryData& category) { return category.getEquipmentSlotForType(type) >= 0; };
    const auto found = std::ranges::find_if(CATEGORIES_DATA, holds);
    return found != CATEGORIES_DATA.end() ? int(found - CATEGORIES_DATA.begin()) : 0;
}

// Slots.

uint32_t WorkshopSlots::slotToEquipmentID(int slot) const {
    // Where the mech has several of the type, place 2 has number 3; for a single one the number is
    // 0.
    return isMultiSlot(selectedCatData().getEquipmentTypeAt(slot)) ? uint32_t(slot) + 1 : 0;
}
int WorkshopSlots::equipmentIDToSlot(uint32_t equipmentID, std::string_view type) const {
    const int first = selectedCatData().getEquipmentSlotForType(type);
    // The reverse of slotToEquipmentID: number 3 gives place 2, and 0 gives the place of the type.
    // It relies on slots of a type with several standing from the tab's first place on.
    return first < 0 || equipmentID == 0 ? first : int(equipmentID) - 1;
}
std::string WorkshopSlots::slotName(int slot) const {
    return KrMechStructure::getEquipmentSlotByTypeAndID(selectedCatData().getEquipmentTypeAt(slot), slotToEquipmentID(slot));
}
uint32_t WorkshopSlots::getPlayerItemIdInSlot(int slot) const { return mech().getSlot(slotName(slot)); }

// A type with an entry of its own is locked until the player has that level: with an entry for 5,
// level 4 is locked and 5 is open. For other types the level gives the highest open number: if
// that is 2, number 3 is locked.
bool WorkshopSlots::isEquipmentLocked(uint32_t equipmentID, std::string_view type) const {
    const auto level = uint32_t(std::max(0, dataM->myProfile()->level));
    const auto& unlocks = dataM->playerLevels->equipmentUnlockDB;
    if (const auto own = unlocks.find(type); own != unlocks.end()) return own->second.level > level;
    return equipmentID > dataM->playerLevels->getEquipmentUnlockByLevel(level, type);
}

uint32_t WorkshopSlots::getSlotUnlockLevel(int slot) const {
    // Without an entry the result is 0, which stands for no level to wait for.
    const auto& unlocks = dataM->playerLevels->equipmentUnlockDB;
    const auto found = unlocks.find(slotName(slot)); // for a single slot, that is its type
    return found != unlocks.end() ? found->second.level : 0;
}

void WorkshopSlots::refreshCategorySlots() {
    mech().updateEquipmentIndicators();
    for (int slot = 0; slot < MAX_SLOTS; ++slot) {
        KrBasicSelectable& view = getSlotViewAt(slot);
        view.setVisible(slot < selectedCatData().numOfSlots());
        // Places beyond the tab's last slot have no type, so nothing may be looked up for them.
        if (!view.isVisible()) continue;
        view.setChildrenTakeInput(true); // items are dragged off
        view.id = std::to_string(slot);
        refreshSlotView(slot);
    }
}

void WorkshopSlots::refreshSlotView(int slot) {
    const uint32_t playerItemID = getPlayerItemIdInSlot(slot);
    if (playerItemID == 0) return getSlotViewAt(slot).setContent(createEmptySlotMc(slot));
    const auto tile = createTile(playerItemID);
    getSlotViewAt(slot).setContent(tile);
    // The tile is a new one, so the mark on the selected item has to be set again.
    if (KrUpgradeManager::gi()->selectedPlayerItemID == playerItemID) workshop.highlight(tile);
}

void WorkshopSlots::snapIn(int slot) {
    constexpr double LIFTED = 1.35;
    KrInventoryTileListItem* tile = tileAt(slot);
    if (!tile) return;
    // Scaling grows a tile to the right and down, so it starts half of the excess further left and
    // up to keep its centre. For a size of 100 that is 100 * 0.35 / 2 = 17.5.
    const double x = tile->x(), y = tile->y(), margin = WorkshopInventory::INVENTORY_ITEM_SIZE * (LIFTED - 1) / 2;
    tween(*tile, tile)
        .seconds(0.2)
        .ease(Ease::backOut)
        .from(SCALE, LIFTED)
        .from(X, x - margin)
        .from(Y, y - margin)
        .to(SCALE, 1)
        .to(X, x)
        .to(Y, y);
}

/// With a warning where the mech has too few bullets or rockets for a single shot.
Ref<KrInventoryTileListItem> WorkshopSlots::createTile(uint32_t playerItemID) {
    constexpr double SIZE = WorkshopInventory::INVENTORY_ITEM_SIZE;
    const auto tile = dataM->itemTiles->createInventoryTileListItem2(
        playerItemID, {}, SIZE, {&workshop, [this](int32_t, int64_t id) { workshop.dragging->onSlotItemDown(id); }});
    const auto item = dataM->getItemByPlayerItemID(playerItemID);
    const auto warn = [&](std::string_view shortage) {
        const auto marker = externalAssetsM->getAsset("general", "mcWorkshopNotEnoughAmmo", 0, 0, true);
        // The marker lies over the tile and would otherwise catch the presses that begin a drag.
        marker->setTakesInput(false);
        marker->stopAt(shortage);
        tile->addChild(marker);
    };
    // An item that needs 3 bullets gets the marker when the mech has 2 in all, but not when it has
    // 3. Both markers may appear on one tile.
    if (item->bullets > mech().totalBullets) warn("notEnoughBullets");
    if (item->rockets > mech().totalRockets) warn("notEnoughRockets");
    return tile;
}

Ref<Clip> WorkshopSlots::createEmptySlotMc(int slot) {
    constexpr double MARGIN = 4; // the pictures are drawn for what it leaves
    const uint32_t unlockLevel = getSlotUnlockLevel(slot);
    // Both must hold: the player is below the level that is shown, and the equipment number is
    // locked.
    const bool isLocked = dataM->myProfile()->level < int32_t(unlockLevel) && isSlotLocked(slot); // not where something hung before
    const auto empty = makeClip(isLocked ? "workshopLockedSlot" : "workshopEmptySlot");
    const auto picture = externalAssetsM->getAsset("general", selectedCatData().getSlotEmptyImage(slot), 0, 0, true);
    picture->setPosition(MARGIN, MARGIN);
    // In a locked slot the picture goes beneath what the clip already holds, so the lock and the
    // level stay visible; in an open one it goes on top.
    isLocked ? empty->addChildAt(picture, 0) : empty->addChild(picture);
    if (!isLocked) return empty;
    constexpr double SMALLEST_SIZE = 10;
    TextField& level = empty->child("txtLevel");
    level.setText(TextChanges::replaceStringInText(getScreenText("slotLevel"), "%LEVEL%", std::to_string(unlockLevel)));
    TextUtils::shrinkToOneRow(level, SMALLEST_SIZE); // Arabic has a longer one
    return empty;
}
