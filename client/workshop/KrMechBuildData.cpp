/*
 * Holds a team as slots filled with player item ids and turns it into lists and back.
 * buildMechStructuresFromArray always starts from an empty build and takes over only ids that pass
 * its checks, so cleaning a build means writing it out and reading it in again.
 * availablePlayerItemIDs mirrors the slots and has to be refreshed after slots are set from
 * elsewhere.
 */
#include "client/workshop/KrMechBuildData.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/value/Value.h"

using Mech = KrMechStructure;

namespace {
Ref<KrPlayerItemData> ownedItem(uint32_t playerItemID) {
    return KrDataManager::gi()->getPlayerItemData(KrDataManager::ONLINE_PLAYER_ID, playerItemID);
}
}

// This order is the format of the lists: place 0 is the torso, place 21 the perk. Moving an entry
// changes what existing lists mean, and adding one makes them fail the size check.
const std::array<std::string_view, 22> KrMechBuildData::arrayStructure{
    Mech::TORSO,        Mech::LEG,          Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4,
    Mech::TOP_WEAPON_1, Mech::TOP_WEAPON_2, Mech::MODULE_1,      Mech::MODULE_2,      Mech::MODULE_3,      Mech::MODULE_4,
    Mech::MODULE_5,     Mech::MODULE_6,     Mech::MODULE_7,      Mech::MODULE_8,      Mech::DRONE,         Mech::TELEPORT,
    Mech::CHARGE,       Mech::HARPOON,      Mech::SHIELD,        Mech::PERK};

KrMechBuildData::KrMechBuildData(std::string name, const Value& mechs) : buildName(std::move(name)) { buildMechStructuresFromArray(mechs); }

void KrMechBuildData::clear() {
    for (uint32_t i = 0; i < MECHS; ++i) {
        mechStructures[i] = make<KrMechStructure>(Mech::ITEM_TYPE_PLAYER_ITEM_ID);
        // Mech ids count from 1, places in the array from 0.
        mechStructures[i]->initialize(KrDataManager::ONLINE_PLAYER_ID, i + 1);
    }
    availablePlayerItemIDs.clear();
}

void KrMechBuildData::buildMechStructuresFromArray(const Value& mechs) {
    clear();
    const auto isWhole = [](const Value& mech) { return mech.items().size() == arrayStructure.size(); };
    // An empty list, which is how an empty build is exported, also ends here with the cleared
    // build.
    if (mechs.items().size() != MECHS || !std::ranges::all_of(mechs.items(), isWhole)) return;
    for (uint32_t i = 0; i < MECHS; ++i) {
        for (size_t slot = 0; slot < arrayStructure.size(); ++slot) {
            const uint32_t playerItemID = mechs[i][slot].toUint();
            // The insertion comes last, so only owned ids get into the set. It fails for an id
            // that is already there, which leaves a repeated item in its first slot only.
            if (playerItemID && ownedItem(playerItemID) && availablePlayerItemIDs.insert(playerItemID).second)
                mechStructures[i]->setSlot(arrayStructure[slot], playerItemID);
        }
    }
}

Value KrMechBuildData::getMechStructuresArray() const {
    Value mechs = Value::list();
    for (const auto& mech : mechStructures) {
        Value slots = Value::list();
        for (const std::string_view slot : arrayStructure) slots.add(mech->getSlot(slot));
        mechs.add(slots);
    }
    return mechs;
}

// The lists are complete before the call clears the mechs they were read from.
void KrMechBuildData::cleanBuildFromDeletedItems() { buildMechStructuresFromArray(getMechStructuresArray()); }

void KrMechBuildData::clearInvalidSlots() {
    for (const auto& mech : mechStructures) {
        for (const std::string_view slot : arrayStructure) {
            const uint32_t playerItemID = mech->getSlot(slot);
            if (!playerItemID) continue;
            const auto playerItem = ownedItem(playerItemID);
            const auto item = playerItem ? KrDataManager::gi()->itemsDB[playerItem->itemID] : nullptr;
            // Only the beginning of the slot's name is compared, so one type fits each of its
            // numbered slots.
            if (!item || !slot.starts_with(item->type)) mech->setSlot(slot, 0);
        }
    }
    updateAvailableItems();
}

void KrMechBuildData::updateAvailableItems() {
    availablePlayerItemIDs.clear();
    for (const auto& mech : mechStructures)
        for (const std::string_view slot : arrayStructure)
            if (const uint32_t playerItemID = mech->getSlot(slot)) availablePlayerItemIDs.insert(playerItemID);
}
