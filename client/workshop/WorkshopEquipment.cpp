/*
 * Puts items on the current mech, takes them off and moves them between places of one type. A
 * change is written twice, into the mech's slot and into the player's record of the item (equipped
 * is the mech's ID, equipmentID the place), and the two must agree. refreshAfterEquip then brings
 * the weight, the picture, the slot views and the tutorial up to date. equipItem asks its
 * questions before it writes anything, so a refusal leaves mech and records as they were. The
 * checkFor methods judge the mech as it stands and show a message when they answer true.
 */
#include "client/workshop/WorkshopEquipment.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechEquipping.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/workshop/KrScreenWorkshop.h"
#include "client/workshop/WorkshopInventory.h"
#include "client/workshop/WorkshopMech.h"
#include "client/workshop/WorkshopSlots.h"

namespace {
using Slots = KrMechStructure;
std::string slotOf(std::string_view type, uint32_t equipmentID) { return Slots::getEquipmentSlotByTypeAndID(type, equipmentID); }
}

// What speaks against it.

bool WorkshopEquipment::isResistanceStacking(uint32_t playerItemID, uint32_t equipmentID) const {
    const KrItemData& item = *dataM->getItemByPlayerItemID(playerItemID);
    return dataM->playerMechs->isResistanceStacking(workshop.currentMechID(), item, slotOf(item.type, equipmentID));
}

// Asks about the mech as it would be with the item on it. When the answer is true the player has
// already been told, so the caller just stops.
bool WorkshopEquipment::isStationaryMechWithFireJumpWeapon(uint32_t playerItemID) const {
    const KrItemData& item = *dataM->getItemByPlayerItemID(playerItemID);
    const uint32_t mechID = workshop.currentMechID();
    if (!dataM->playerMechs->wouldFireJumpWithoutJumping(mechID, item)) return false;
    // Legs are not the weapon to be named: with them the conflict comes from a weapon the mech
    // already carries, and the first of those is shown. Otherwise the new item is itself the
    // weapon.
    displayStationaryMechsWithRetreatWeaponBlock(
        item.type == Slots::LEG ? dataM->playerMechs->getMechFireJumpWeaponPlayerItemIDs(mechID).front() : playerItemID);
    return true;
}

void WorkshopEquipment::displayStationaryMechsWithRetreatWeaponBlock(uint32_t playerItemID) const {
    const std::string weapon = coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, dataM->getItemByPlayerItemID(playerItemID)->fullName);
    screensM->screenConfirmation()->displayCustomMessage(
        coloured("FF3300", getScreenText("jumpingRequired")) + "<BR><BR>" +
        TextChanges::replaceStringInText(getScreenText("weaponRequiresJumping"), "%WEAPON%", weapon));
}

bool WorkshopEquipment::checkForInvalidHPDueToOverload() const {
    if (!dataM->playerMechs->doesMechHaveInvalidHPDueToOverload(workshop.currentMechID())) return false;
    screensM->screenConfirmation()->displayCustomMessage(getScreenText("invalidHP"));
    return true;
}

bool WorkshopEquipment::checkForOverweight() const {
    if (dataM->playerMechs->mechIsOverWeight({workshop.currentMechID()}) == 0) return false;
    screensM->screenConfirmation()->displayQuestionOrNotification("weightBlock", workshop.currentMechID(), -1);
    return true;
}

// Unlike isStationaryMechWithFireJumpWeapon this looks at no new item, so the weapon named is the
// first such one on the mech.
bool WorkshopEquipment::checkForStationaryMechsWithFireJumpWeapons() const {
    const uint32_t mechID = workshop.currentMechID();
    if (dataM->playerMechs->getStationaryMechsWithFireJumpWeapons({mechID}).empty()) return false;
    displayStationaryMechsWithRetreatWeaponBlock(dataM->playerMechs->getMechFireJumpWeaponPlayerItemIDs(mechID).front());
    return true;
}

// On and off.

void WorkshopEquipment::equipItem(uint32_t playerItemID, uint32_t equipmentID) {
    if (isResistanceStacking(playerItemID, equipmentID))
        return screensM->screenConfirmation()->displayQuestionOrNotification("resistanceModuleBlock");
    if (isStationaryMechWithFireJumpWeapon(playerItemID)) return;

    // The record is written through this pointer further down, so the player must own the item.
    const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
    const std::string type = dataM->itemsDB[owned->itemID]->type;
    // For the item the tutorial waits for, a place above 0 overrides the one asked for. This comes
    // before slotOf, so that slot, record and animation all use the same place.
    const int32_t forced = tutorialM->workshop_equipItemEquipmentID();
    if (owned->itemID == tutorialM->workshop_equipItemID() && forced > 0) equipmentID = uint32_t(forced);

    const std::string slot = slotOf(type, equipmentID);
    // Read before setSlot overwrites it. It is 0 for an empty slot, which also decides the kind of
    // refresh below.
    const uint32_t replaced = mech().getSlot(slot);
    // With equipped back at 0 the old item counts as inventory again, as getInventoryPlayerItemIds
    // passes over what has a mech.
    if (const auto old = dataM->getPlayerItemData(dataM->player1PlayerID, replaced)) old->equipped = old->equipmentID = 0;
    mech().setSlot(slot, playerItemID);
    owned->equipped = workshop.currentMechID();
    owned->equipmentID = equipmentID;
    owned->equipmentType = type;
    workshop.inventory->itemEquipped(playerItemID, replaced);
    refreshAfterEquip(replaced ? Kind::equippedFromInventoryOnEquippedItem : Kind::equippedFromInventoryOnEmptySlot, type, equipmentID, 0);
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "Workshop", "EquipItem", type, owned->itemID);
    soundM->createSound("itemEquipped");
}

// Neither item leaves the mech, so the inventory's tiles stay as they are.
void WorkshopEquipment::swapItemEquipmentPos(uint32_t entered, uint32_t left, const std::string& type) {
    if (entered == left) return;
    // Both IDs are read before the loop writes either slot. With item 50 at place 1 (left) and
    // item 70 at place 2 (entered), place 2 gets 50 and place 1 gets 70.
    const uint32_t moved = mech().getSlot(slotOf(type, left)), other = mech().getSlot(slotOf(type, entered));
    for (const auto& [playerItemID, equipmentID] : {std::pair(moved, entered), {other, left}}) {
        mech().setSlot(slotOf(type, equipmentID), playerItemID);
        const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
        // An empty entered slot makes the second item 0: the left slot is emptied, and there is no
        // record to change.
        if (!owned) continue;
        owned->equipped = workshop.currentMechID();
        owned->equipmentID = equipmentID;
        owned->equipmentType = type;
    }
    refreshAfterEquip(other ? Kind::itemsSwapped : Kind::changedEquipmentIDOnMech, type, entered, left);
    soundM->createSound("itemEquipped");
}

void WorkshopEquipment::unEquipItem(uint32_t playerItemID) {
    const auto owned = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
    const std::string type = dataM->itemsDB[owned->itemID]->type;
    // Copied before the record is cleared, because the name of the slot to empty is derived from
    // it.
    const auto equipmentID = uint32_t(owned->equipmentID);
    owned->equipped = owned->equipmentID = 0;
    mech().setSlot(slotOf(type, equipmentID), 0);
    workshop.inventory->itemUnequipped(playerItemID);
    refreshAfterEquip(Kind::unequippedFromMech, type, 0, equipmentID);
}

/// The picture still shows the mech as it was when items fly off it, and is built anew before others fly onto it.
void WorkshopEquipment::refreshAfterEquip(Kind kind, const std::string& type, uint32_t entered, uint32_t left) {
    workshop.inventory->refreshScrollButtons();
    // Comes before refreshMechView, which passes the mech's weight on to the display.
    dataM->playersData[dataM->player1PlayerID]->updateMechsWeight();
    mech().updateEquipmentIndicators();

    // The mech must have been shown before, or there is no view yet. refreshMechView keeps a view
    // it has once made, so this reference serves on both sides of the rebuild.
    MechEquipping& picture = *workshop.mechPicture->view()->equipping;
    // What flies off depends on the kind: both places for a swap, the entered one when an item is
    // replaced, the left one when an item moves or comes off. An empty slot gives up nothing.
    if (kind == Kind::itemsSwapped || kind == Kind::equippedFromInventoryOnEquippedItem) picture.activateUnequipAnimation(type, entered);
    if (kind == Kind::itemsSwapped || kind == Kind::changedEquipmentIDOnMech) picture.activateUnequipAnimation(type, left);
    if (kind == Kind::unequippedFromMech) picture.activateUnequipAnimation(type, left, type == Slots::TORSO);

    // Asked before the rebuild, so that it tells of the mech as it was shown, without the torso
    // that may just have been put on.
    const bool isFirstTorso = !workshop.mechPicture->hasTorso();
    workshop.mechPicture->refreshMechView();
    if (kind != Kind::unequippedFromMech)
        picture.activateEquipmentAnimation(type, entered,
                                           isFirstTorso && kind != Kind::itemsSwapped && kind != Kind::changedEquipmentIDOnMech);
    if (kind == Kind::itemsSwapped) picture.activateEquipmentAnimation(type, left, isFirstTorso);

    WorkshopSlots& slots = *workshop.slots;
    // A place that has no slot in the view gives a negative number and is passed over. Taking an
    // item off place 2, for example, comes here with entered 0 and left 2.
    for (const uint32_t equipmentID : {entered, left})
        if (const int slot = slots.equipmentIDToSlot(equipmentID, type); slot >= 0) slots.refreshSlotView(slot);
    if (const int slot = slots.equipmentIDToSlot(entered, type); slot >= 0 && kind != Kind::unequippedFromMech) slots.snapIn(slot);
    workshop.mechChanged();
    tutorialM->refreshWorkshopTutorial();
}
