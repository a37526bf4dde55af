/*
 * Finds the colour for a slot of a mech's picture and takes over the colours of an existing
 * structure. Both methods go through one table, which ties a slot name to its own field and to the
 * field of its type.
 */
#include "client/mech/view/KrMechViewManualColors.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"

namespace {
using Colors = KrMechViewManualColors;
using Mech = KrMechStructure;

struct Slot {
    std::string_view name;
    int32_t Colors::*own;
    int32_t Colors::*ofType;
};
// Torso and leg have one field for both roles, while the numbered weapon slots share one per type.
constexpr std::array<Slot, 8> SLOTS{{
    {Mech::TORSO, &Colors::torso, &Colors::torso},
    {Mech::LEG, &Colors::leg, &Colors::leg},
    {Mech::SIDE_WEAPON_1, &Colors::sideWeapon1, &Colors::sideWeapon},
    {Mech::SIDE_WEAPON_2, &Colors::sideWeapon2, &Colors::sideWeapon},
    {Mech::SIDE_WEAPON_3, &Colors::sideWeapon3, &Colors::sideWeapon},
    {Mech::SIDE_WEAPON_4, &Colors::sideWeapon4, &Colors::sideWeapon},
    {Mech::TOP_WEAPON_1, &Colors::topWeapon1, &Colors::topWeapon},
    {Mech::TOP_WEAPON_2, &Colors::topWeapon2, &Colors::topWeapon},
}};
}

void Colors::setByMechStructure(const Mech& structure) {
    const auto dataM = KrDataManager::gi();
    for (const Slot& slot : SLOTS) {
        const uint32_t id = structure.getSlot(slot.name);
        // An empty slot keeps the colour set before.
        if (id == 0) continue;
        uint32_t colorID = structure.getColorID(slot.name);
        int32_t itemID = int32_t(id);
        if (structure.itemType() == Mech::ITEM_TYPE_PLAYER_ITEM_ID) {
            const auto playerItem = dataM->getPlayerItemData(structure.playerID, id);
            // The structure's colour comes first, then the player item's, then the one for the
            // item's power.
            if (colorID == 0) colorID = playerItem->colorID;
            itemID = playerItem->itemID;
        }
        this->*slot.own = int32_t(colorID ? colorID : dataM->getItemIDPowerColorID(itemID));
    }
}

uint32_t Colors::colorOf(std::string_view name) const {
    const auto slot = std::ranges::find(SLOTS, name, &Slot::name);
    if (slot == SLOTS.end()) return 0;
    // With 5 for the type and 3 for the slot the answer is 5; with -1 for the type it is 3. If
    // both are -1, the result is 0, as for an unknown slot.
    const int32_t colorID = this->*slot->ofType > -1 ? this->*slot->ofType : this->*slot->own;
    return uint32_t(std::max(colorID, 0));
}
