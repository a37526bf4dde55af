/*
 * Lets the player carry an item from an inventory tile or a slot to another place, and decides on
 * release what that does. A press selects the item and calls dragItem, which stores the origin in
 * the dragging manager and marks the slots that accept the type. That mark, the slot view's
 * selected state, is what lightTarget and release go by. While the item is under way,
 * itemComparisonHandler compares it with what lies beneath. stopDraggingItem undoes all of this,
 * so release reads what it needs before calling it.
 */
#include "client/workshop/WorkshopDragging.h"

#include "client/KrClient.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/VectorMath.h"
#include "client/workshop/KrItemComparisonPanel.h"
#include "client/workshop/KrScreenWorkshop.h"
#include "client/workshop/WorkshopEquipment.h"
#include "client/workshop/WorkshopInventory.h"
#include "client/workshop/WorkshopSlots.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Tween.h"

namespace {
// Shared by the lift in dragItem and by flyHome, so that the picture flies back looking as it did
// when it was carried.
constexpr double AS_IN_TILE = 0.8, LIFTED = 1.25, TILT = -5;
}

WorkshopDragging::WorkshopDragging(KrScreenWorkshop& screen) : WorkshopSubject(screen) {}
WorkshopDragging::~WorkshopDragging() = default;

/// The server may have taken an item that is still shown.
bool WorkshopDragging::isOwned(int64_t playerItemID) const {
    // Numbers up to 0 are refused before the cast, which would turn -1 into a very large number.
    return playerItemID > 0 && dataM->getPlayerItemData(dataM->player1PlayerID, uint32_t(playerItemID));
}

// It begins with a press on a tile.

void WorkshopDragging::onInventoryItemDown(int32_t tileID, int64_t playerItemID) {
    if (!_isInventoryEnabled || !isOwned(playerItemID)) return;
    workshop.selectItem(uint32_t(playerItemID)); // which may show another tab, and the tile elsewhere
    auto& list = *workshop.inventory->inventoryTileList;
    // The tile is looked up again by its item. If the list doesn't have it, the number from the
    // press is kept.
    if (const int32_t place = list.findTileIDByTileListItemID(playerItemID); place >= 0) tileID = place;
    workshop.highlight(list.findTileListItemByTileID(tileID));
    const int32_t wanted = tutorialM->workshop_equipItemID();
    // While the tutorial waits for one item, others can be selected but not dragged. The
    // comparison is by the kind of item, so any copy of it will do; -1 sets no limit.
    if (wanted > -1 && dataM->getItemIDByPlayerItemID(uint32_t(playerItemID)) != wanted) return;
    dragItem(DRAG_TYPE_INVENTORY, uint32_t(playerItemID), tileID);
}

void WorkshopDragging::onSlotItemDown(int64_t playerItemID) {
    if (tutorialM->isTutorialActive() || !isOwned(playerItemID)) return;
    workshop.selectItem(uint32_t(playerItemID));
    const auto item = dataM->getPlayerItemData(dataM->player1PlayerID, uint32_t(playerItemID));
    // selectItem has opened the item's tab by now, which is why its slot can be looked up in the
    // selected one.
    const int slot = workshop.slots->equipmentIDToSlot(uint32_t(item->equipmentID), item->equipmentType);
    if (slot < 0) return;
    workshop.highlight(workshop.slots->tileAt(slot));
    dragItem(DRAG_TYPE_MECH, uint32_t(playerItemID), slot);
}

void WorkshopDragging::dragItem(std::string_view origin, uint32_t playerItemID, int32_t position) {
    // An earlier drag has to be undone before its origin and tile number are overwritten, or its
    // tile would stay dimmed.
    stopDraggingItem();
    const auto picture = createPicture(playerItemID);
    picture->setPosition(-200, -200); // until the next tick
    draggingM->activateDragging(picture, false);
    draggingM->dragOrigin = origin;
    // A tile number in the inventory for one origin, a slot number for the other. startingTile
    // tells them apart by dragOrigin, so the two have to be set together.
    draggingM->dragTileID = position;
    draggingM->dragEquipmentType = dataM->getItemByPlayerItemID(playerItemID)->type;
    draggingM->dragEquipmentID = -1;
    addDragItemHitAreas(draggingM->dragEquipmentType);
    if (const auto tile = startingTile()) tile->addDisabledEffect();

    picture->setScale(AS_IN_TILE);
    // Grows from 0.8 to 1.25 while it tilts by 5 degrees.
    tween(*picture, picture.get()).seconds(0.15).ease(Ease::backOut).to(SCALE, LIFTED).to(ROTATION, TILT);
}

Ref<KrItem> WorkshopDragging::createPicture(uint32_t playerItemID) const {
    const auto picture = dataM->itemPictures->createItem_basedOnPlayerItemID(dataM->player1PlayerID, playerItemID);
    picture->changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0xFFF3D9, 1, 5, 5, 8)}; });
    return picture;
}

KrInventoryTileListItem* WorkshopDragging::startingTile() const {
    if (draggingM->dragOrigin == DRAG_TYPE_MECH) return workshop.slots->tileAt(draggingM->dragTileID);
    const auto tile = workshop.inventory->inventoryTileList->findTileListItemByTileID(draggingM->dragTileID);
    return dynamic_cast<KrInventoryTileListItem*>(tile.get());
}

void WorkshopDragging::stopDraggingItem() {
    if (!draggingM->item()) return;
    // Has to come before the dragging is deactivated, because the tile is found through the origin
    // stored there.
    if (const auto tile = startingTile()) tile->removeDisabledEffect();
    draggingM->deactivateDragging();
    removeDragItemHitAreas();
    removeItemComparison();
}

// Where it fits.

void WorkshopDragging::addDragItemHitAreas(std::string_view type) {
    const WorkshopSlots& slots = *workshop.slots;
    // A slot accepts the item if it is of the same type and isn't locked. Nothing else remembers
    // this, so the marks have to last until the drag ends.
    for (int slot = 0; slot < slots.selectedCatData().numOfSlots(); ++slot)
        slots.getSlotViewAt(slot).setSelected(slots.selectedCatData().getEquipmentTypeAt(slot) == type && !slots.isSlotLocked(slot));
}

void WorkshopDragging::removeDragItemHitAreas() {
    // Goes through every slot view, not just those of the selected tab, so that no mark is left on
    // a hidden one.
    for (int slot = 0; slot < WorkshopSlots::MAX_SLOTS; ++slot) workshop.slots->getSlotViewAt(slot).setSelected(false);
    workshop.mcSlotTarget.setVisible(false);
}

int WorkshopDragging::slotUnderPointer() const {
    const Point at = screensM->screenLayers->stagePointer->pointer();
    for (int slot = 0; slot < workshop.slots->selectedCatData().numOfSlots(); ++slot)
        if (workshop.slots->getSlotViewAt(slot).isHitBy(at)) return slot;
    return -1;
}

bool WorkshopDragging::isOverInventoryItem() const {
    const Point at = workshop.inventoryPlaceHolder.fromGlobal(screensM->screenLayers->stagePointer->pointer());
    return workshop.inventory->inventoryTileList->getItemIDInCoords(at.x, at.y).tileListItemID > 0;
}

// It ends wherever the finger is lifted. Where nothing accepts the item, nothing changes.

void WorkshopDragging::release() {
    const auto dragged = draggingM->item();
    if (!dragged) return;
    const auto playerItemID = uint32_t(dragged->ID());
    // From here to the home tile everything is read while the drag is still on. stopDraggingItem
    // clears the marks on the slots, after which none would accept the item.
    const int slot = slotUnderPointer(), start = draggingM->dragTileID;
    const bool accepts = slot >= 0 && workshop.slots->getSlotViewAt(slot).selected();
    const Point at = screensM->screenLayers->stagePointer->pointer();
    const bool isOverMech = workshop.mcMechItemHitArea.isHitBy(at);
    // A tile under the pointer doesn't count as free inventory space, so an item dropped on
    // another one isn't taken off.
    const bool isOverInventory = workshop.mcDragItemHitArea.isHitBy(at) && !isOverInventoryItem();
    const bool isFromMech = draggingM->dragOrigin == DRAG_TYPE_MECH;
    const std::string type = draggingM->dragEquipmentType;
    const Ref<KrInventoryTileListItem> home = startingTile();
    stopDraggingItem();
    // Asked after the drag has been undone, so that the picture and the marks go away even if the
    // item is gone.
    if (!isOwned(playerItemID)) return;

    WorkshopEquipment& equipment = *workshop.equipment;
    const WorkshopSlots& slots = *workshop.slots;
    // An accepting slot comes first, even where it lies over the mech. From a slot the two places
    // are exchanged; from the inventory the item is put on. Failing that, a mounted item is taken
    // off over the mech or the free list, and one from the list goes to a suitable slot of the
    // mech. The rest flies home, unless it was let go over its own tile.
    if (accepts && _isInventoryEnabled)
        isFromMech ? equipment.swapItemEquipmentPos(slots.slotToEquipmentID(slot), slots.slotToEquipmentID(start), type)
                   : equipment.equipItem(playerItemID, slots.slotToEquipmentID(slot));
    else if (isFromMech && (isOverMech || isOverInventory))
        equipment.unEquipItem(playerItemID);
    else if (!isFromMech && isOverMech && type != KrMechStructure::ENHANCER)
        dropItemAtClosestEquipment(playerItemID, type);
    else if (home && !home->isHitBy(at))
        flyHome(playerItemID, at, *home);
}

void WorkshopDragging::flyHome(uint32_t playerItemID, Point from, const Node& home) {
    // The dragged picture went with the drag, so a new one makes the flight.
    const auto picture = createPicture(playerItemID);
    const Rect place = home.bounds(&workshop);
    picture->setPosition(workshop.fromGlobal(from));
    picture->setScale(LIFTED);
    picture->setRotation(TILT);
    // It lies on top for 0.16 seconds and mustn't catch presses that are meant for what is
    // beneath.
    picture->setTakesInput(false);
    picture->setChildrenTakeInput(false);
    workshop.addChild(picture);
    tween(*picture, picture.get())
        .seconds(0.16)
        .to(X, place.x + place.width / 2)
        .to(Y, place.y + place.height / 2)
        .to(SCALE, AS_IN_TILE)
        .to(ROTATION, 0)
        .then([picture = picture.get()] { picture->removeMe(); });
}

/// Into the first free slot, or else the first.
void WorkshopDragging::dropItemAtClosestEquipment(uint32_t playerItemID, const std::string& type) {
    const uint32_t count = maxEquipment(type);
    // A type with one place uses number 0, and the search is skipped. Types with several count
    // from 1: with 4 places, 1 and 2 taken and 3 locked, the item goes to 4. With all of them
    // taken it goes to 1.
    uint32_t equipmentID = count > 1 ? 1 : 0;
    for (uint32_t number = 1; count > 1 && number <= count; ++number) {
        if (mech().getSlot(KrMechStructure::getEquipmentSlotByTypeAndID(type, number))) continue;
        if (workshop.slots->isEquipmentLocked(number, type)) continue;
        equipmentID = number;
        break;
    }
    // The fallback wasn't tested in the search and may itself be locked; then nothing happens.
    if (!workshop.slots->isEquipmentLocked(equipmentID, type)) workshop.equipment->equipItem(playerItemID, equipmentID);
}

// On its way.

void WorkshopDragging::itemComparisonHandler() {
    const Point at = screensM->screenLayers->stagePointer->pointer();
    // Runs in each frame, but a pointer that rests has nothing new to compare.
    if (!draggingM->item() || at == _lastPointer) return;
    _lastPointer = at;
    lightTarget();

    constexpr double NEAR = 30;
    const WorkshopSlots& slots = *workshop.slots;
    for (int slot = 0; slot < slots.selectedCatData().numOfSlots(); ++slot) {
        const KrBasicSelectable& view = slots.getSlotViewAt(slot);
        const Point middle{view.x() + view.width() / 2, view.y() + view.height() / 2}, own = workshop.fromGlobal(at);
        const KrInventoryTileListItem* tile = slots.tileAt(slot);
        // The pointer has to be within 30 of the middle of a filled slot, which is stricter than
        // the test for dropping. Slots go before the list, and the first comparison that is shown
        // ends the search.
        if (tile && getVectorSize(own.x - middle.x, own.y - middle.y) <= NEAR && showItemComparison(tile->tileListItemID())) return;
    }
    const Point inList = workshop.inventoryPlaceHolder.fromGlobal(at);
    const int64_t other = workshop.inventory->inventoryTileList->getItemIDInCoords(inList.x, inList.y).tileListItemID;
    if (other <= 0 || !showItemComparison(other)) removeItemComparison();
}

/// The slot that the item would fall into.
void WorkshopDragging::lightTarget() {
    const int slot = slotUnderPointer();
    // The same test as in release, so the light shows where the item would really go.
    const bool accepts = slot >= 0 && workshop.slots->getSlotViewAt(slot).selected();
    workshop.mcSlotTarget.setVisible(accepts);
    if (!accepts) return;
    const KrBasicSelectable& view = workshop.slots->getSlotViewAt(slot);
    workshop.mcSlotTarget.setPosition(view.x() + view.width() / 2, view.y() + view.height() / 2);
}

// False tells the caller that nothing is shown, so that it can try another item or remove the
// panel.
bool WorkshopDragging::showItemComparison(int64_t leftPlayerItemID) {
    constexpr double HOLDER_X = 132;
    if (dataM->getGeneralSetting("useItemComparison", 0).toInt() == 0 || tutorialM->isTutorialActive()) return false;
    // Made at the first comparison and used again for later ones.
    if (!_comparison) {
        _comparison = make<KrItemComparisonPanel>();
        _comparison->setX(HOLDER_X);
    }
    const bool isShown =
        _comparison->refreshScreen(uint32_t(leftPlayerItemID), uint32_t(draggingM->item()->ID()),
                                   dataM->myProfile()->level < KrItemComparisonPanel::LEVEL_WITH_WEIGHT, &workshop.mcItemComparisonHolder);
    if (!isShown) return false;
    screensM->clientPointer->ignoreNextLongPress();
    workshop.itemInfo.setVisible(false); // it would look out from behind a small one
    // With the holder at 100, the panel at 10 in it and 300 high, the bottom is at 410 and covers
    // a button at 400. The button is made transparent and not invisible, because its visibility
    // tells whether the item can be upgraded and is set by selectItem.
    const double bottom = workshop.mcItemComparisonHolder.y() + _comparison->y() + _comparison->getScreenHeight();
    workshop.upgardeBtn.setAlpha(bottom > workshop.upgardeBtn.y() ? 0 : 1); // it would look out from behind a large one
    return true;
}

void WorkshopDragging::removeItemComparison() {
    // Can be called without a comparison; the item's data and the button are then simply left in
    // view.
    if (_comparison) _comparison->removeMe();
    workshop.itemInfo.setVisible(true);
    workshop.upgardeBtn.setAlpha(1);
}
