/*
 * Holds three sets of flags, by rarity, element and item type, that say what a mass selection
 * takes. The add and remove calls go through private setters that notify the one registered
 * callback; writing to the public arrays directly notifies nobody. Until setDefault or a setter is
 * called, nothing is chosen.
 */
#pragma once

#include "client/common/Handler.h"

#include <array>
#include <string_view>

/// Which items a mass selection takes. Whoever applies it hears of every change.
class KrMassSelectionData final : public Object {
public:
    // The order fixes the slots of itemTypes, so both arrays must keep the same length and order.
    static constexpr std::array<std::string_view, 7> ITEM_TYPES{"torso", "leg", "sideWeapon", "topWeapon", "special", "module", "kit"};

    std::array<bool, 3> rarities{};    ///< common, rare, epic
    std::array<bool, 3> damageTypes{}; ///< 1 to 3
    std::array<bool, 7> itemTypes{};   ///< in the order of ITEM_TYPES

    // Replaces an earlier callback and does not run the new one.
    void setUpdateCallback(Handler<> changed) { _updateCallback = std::move(changed); }
    void setDefault(); ///< everything but epic items

    // A rarity out of range reads as false here, whereas setting it throws.
    bool getRarity(int32_t rarity) const { return rarity >= 0 && rarity < 3 && rarities[size_t(rarity)]; }
    void addRarity(int32_t rarity) { setRarity(rarity, true); }
    void removeRarity(int32_t rarity) { setRarity(rarity, false); }

    // Element 3 reads index 2; anything outside 1 to 3 reads as false.
    bool getDamageType(int32_t element) const { return element >= 1 && element <= 3 && damageTypes[size_t(element - 1)]; }
    bool areAllDamageTypesEnabled() const { return damageTypes == std::array<bool, 3>{true, true, true}; }
    void addDamageType(int32_t element) { setDamageType(element, true); }
    void removeDamageType(int32_t element) { setDamageType(element, false); }

    bool getItemTypeByTypeSlot(size_t slot) const { return itemTypes.at(slot); }
    bool getItemTypeByTypeName(std::string_view packType) const;
    void addItemType(size_t slot) { setItemType(slot, true); }
    void removeItemType(size_t slot) { setItemType(slot, false); }
    void selectAllItemTypes() { setAllItemTypes(true); }
    void deselectAllItemTypes() { setAllItemTypes(false); }

private:
    void setRarity(int32_t rarity, bool chosen);
    void setDamageType(int32_t element, bool chosen);
    void setItemType(size_t slot, bool chosen);
    void setAllItemTypes(bool chosen);
    void dataUpdated();

    Handler<> _updateCallback;
    bool _isUpdatePending = false;
};
