#pragma once

#include "client/workshop/WorkshopSubject.h"

#include <cstdint>
#include <string>

/// What a mech carries, and what may speak against it. Weight doesn't: a mech may become too heavy, but then it can't be left.
class WorkshopEquipment final : public WorkshopSubject {
public:
    explicit WorkshopEquipment(KrScreenWorkshop& screen) : WorkshopSubject(screen) {}

    void equipItem(uint32_t playerItemID, uint32_t equipmentID);
    void unEquipItem(uint32_t playerItemID);
    void swapItemEquipmentPos(uint32_t entered, uint32_t left, const std::string& type); ///< two slots of the type; one may be empty

    // Why a mech can't be left, told to the player. They answer whether it is so.
    bool checkForInvalidHPDueToOverload() const;
    bool checkForOverweight() const;
    bool checkForStationaryMechsWithFireJumpWeapons() const;

private:
    enum class Kind {
        itemsSwapped,
        equippedFromInventoryOnEmptySlot,
        equippedFromInventoryOnEquippedItem,
        changedEquipmentIDOnMech,
        unequippedFromMech
    };
    bool isResistanceStacking(uint32_t playerItemID, uint32_t equipmentID) const;
    bool isStationaryMechWithFireJumpWeapon(uint32_t playerItemID) const;
    void displayStationaryMechsWithRetreatWeaponBlock(uint32_t playerItemID) const;
    void refreshAfterEquip(Kind kind, const std::string& type, uint32_t entered, uint32_t left);
};
