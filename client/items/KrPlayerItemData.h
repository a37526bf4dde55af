#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>

class Value;

/// An item in a slot, without an owner: what campaign opponents and additions to an inventory are built from.
struct KrPlayerItemDataTemplate {
    int32_t itemID = 0;
    std::string equipmentType; ///< the item's type
    uint32_t equipmentID = 0;  ///< number of the slot within the type; 0 for single slots and in the inventory
    uint32_t equipped = 0;     ///< number of the mech that carries it, 0 in the inventory
    double power = 0;
    uint32_t weight = 0;
    uint32_t colorID = 0; ///< 0 for the item's own colours
    uint32_t durability = 0;

    static KrPlayerItemDataTemplate parsePlayerItemData(const Value& object);
    std::string getSlotName() const; ///< "sideWeapon3", "drone"
    void setSlotName(std::string_view name);
    void resetEquippedData();
};

/// An item that a player owns.
class KrPlayerItemData final : public Object, public KrPlayerItemDataTemplate {
public:
    KrPlayerItemData() = default;
    explicit KrPlayerItemData(const KrPlayerItemDataTemplate& item, uint32_t playerItemID = 0)
        : KrPlayerItemDataTemplate(item), playerItemID(playerItemID) {}

    uint32_t playerItemID = 0; ///< unique within the owner's inventory
};
