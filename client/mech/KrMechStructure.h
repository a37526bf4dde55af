#pragma once

#include "runtime/base/Object.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Value;

/// A mech as 28 named slots that hold items. 0 is an empty slot, or an item in its own colours.
class KrMechStructure final : public Object {
public:
    // Types of items, and names of the slots that hold them.
    static constexpr std::string_view TORSO = "torso", LEG = "leg", SIDE_WEAPON = "sideWeapon", TOP_WEAPON = "topWeapon", MODULE = "module",
                                      KIT = "kit", DRONE = "drone", TELEPORT = "teleport", CHARGE = "charge", HARPOON = "harpoon",
                                      SHIELD = "shield", PERK = "perk";
    static constexpr std::string_view SPECIAL = "special";            ///< the group of the five special types
    static constexpr std::string_view ENHANCER = "enhancer";          ///< a type without a slot
    static constexpr std::string_view LEG_1 = "leg1", LEG_2 = "leg2"; ///< in a mech's picture only
    static constexpr std::string_view SIDE_WEAPON_1 = "sideWeapon1", SIDE_WEAPON_2 = "sideWeapon2", SIDE_WEAPON_3 = "sideWeapon3",
                                      SIDE_WEAPON_4 = "sideWeapon4", TOP_WEAPON_1 = "topWeapon1", TOP_WEAPON_2 = "topWeapon2",
                                      MODULE_1 = "module1", MODULE_2 = "module2", MODULE_3 = "module3", MODULE_4 = "module4",
                                      MODULE_5 = "module5", MODULE_6 = "module6", MODULE_7 = "module7", MODULE_8 = "module8";
    static const std::array<std::string_view, 28> ALL_ITEMS; ///< every slot, the leg first
    static const std::array<std::string_view, 21> ALL_PARTS; ///< the same without kits and perk: what a mech is built of
    static const std::array<std::string_view, 5> ALL_SPECIAL_ITEMS;

    /// What the slots hold: ids of the catalogue, or of the player's own copies.
    enum ItemType { ITEM_TYPE_ITEM_ID, ITEM_TYPE_PLAYER_ITEM_ID };

    explicit KrMechStructure(ItemType itemType) : _itemType(itemType) {}
    void initialize(uint32_t playerID, uint32_t mechID);

    uint32_t playerID = 0; ///< the player slot that owns the copies
    uint32_t mechID = 0;   ///< among the player's mechs, from 1; 0 for one that is none of them

    uint32_t leg = 0, torso = 0;
    uint32_t sideWeapon1 = 0, sideWeapon2 = 0, sideWeapon3 = 0, sideWeapon4 = 0, topWeapon1 = 0, topWeapon2 = 0;
    uint32_t drone = 0, shield = 0, teleport = 0, charge = 0, harpoon = 0;
    uint32_t module1 = 0, module2 = 0, module3 = 0, module4 = 0, module5 = 0, module6 = 0, module7 = 0, module8 = 0;
    uint32_t kit1 = 0, kit2 = 0, kit3 = 0, kit4 = 0, kit5 = 0, kit6 = 0;
    uint32_t perk = 0;
    uint32_t torso_colorID = 0, leg_colorID = 0, drone_colorID = 0;
    uint32_t sideWeapon1_colorID = 0, sideWeapon2_colorID = 0, sideWeapon3_colorID = 0, sideWeapon4_colorID = 0;
    uint32_t topWeapon1_colorID = 0, topWeapon2_colorID = 0;

    // The same by the slot's name. Unknown names, and slots without a colour, read as 0 and ignore what is written.
    uint32_t getSlot(std::string_view slotName) const;
    void setSlot(std::string_view slotName, uint32_t id);
    uint32_t getColorID(std::string_view slotName) const;
    void setColorID(std::string_view slotName, uint32_t colorID);

    // Kept by `updateEquipmentIndicators`.
    bool has_sideWeapons = false, has_topWeapons = false, has_kits = false, has_specials = false;
    int32_t totalBullets = 0, totalRockets = 0;
    // Kept by the player's data.
    uint32_t mechWeight = 0;
    uint32_t totalMythicalItems = 0;

    void resetStructure();
    void copyMechStructure(const KrMechStructure& other); ///< slots, colours, bullets and rockets
    void convertPlayerItemIDsIntoItemIDs();
    void updateEquipmentIndicators();

    ItemType itemType() const { return _itemType; }
    std::vector<int32_t> mechItemIDs() const; ///< of the catalogue, in the order of ALL_ITEMS
    bool isEmpty() const { return mechItemIDs().empty(); }
    bool hasAtLeastOneItem() const; ///< kits and perks don't count
    bool canBeDisplayed() const { return torso > 0 && leg > 0; }
    bool hasLegacyShield() const;
    bool hasRepairDrone() const;

    static std::string getEquipmentSlotByTypeAndID(std::string_view type, uint32_t equipmentID);
    static uint32_t extractEquipmentIDFromEquipmentSlot(std::string_view slotName);
    static Ref<KrMechStructure> parseMechStructureFromArray(const Value& items);
    static Ref<KrMechStructure> parseMechStructureFromObject(const Value& object);

private:
    ItemType _itemType;
};
