#pragma once

#include "client/common/ManagerArea.h"
#include "client/mech/MountedItem.h"

#include <vector>

class KrItemData;
class KrMechStructure;
class KrPlayerItemData;
class Value;

/// The mechs of every player slot: built from owned items, checked before they fight.
class PlayerMechs final : public ManagerArea {
public:
    void createPlayerData(uint32_t playerID);                     ///< from the slot's inventory and profile
    void updateMechStructure(uint32_t playerID, uint32_t mechID); ///< from the items that the mech carries
    void updateMechs(uint32_t playerID);                          ///< all of them, and what they weigh

    std::vector<MountedItem> createPlayerItemsArr() const;
    void equipSpecificItem(uint32_t playerItemID, uint32_t equipmentID); ///< on the first mech, and saves
    void syncPlayerItemsWithServerData(const Value& equipmentByMech);    ///< what the server says holds

    // Readiness. A mech needs a torso, legs and a weapon.
    static std::vector<std::string> mechMissingPartsForBattle(const KrMechStructure& mech); ///< "torso", "leg", "weapon"
    static bool isMechStructureReadyForBattle(const Ref<KrMechStructure>& mech);
    bool isMechReadyForBattle(uint32_t mechID, uint32_t playerID = 0) const; ///< slot 0 is the user's own
    int progressOfBuilding(uint32_t mechID) const;                           ///< 0: there is none yet; 1: it has begun; 2: it can fight
    std::vector<uint32_t> placesWithoutGap() const;                          ///< new ones of mechs 1 to 6, or nothing when there is none
    bool areMechsReadyForBattle(uint32_t count = 1) const;                   ///< the user's first ones
    uint32_t firstMechNotReady(uint32_t count) const;                        ///< of them; 0: all are

    // Overweight of the user's mechs.
    int32_t getOverloadHPPenaltyForWeight(uint32_t weight) const;
    int32_t getOverloadHPPenalty(const std::vector<Ref<KrPlayerItemData>>& items, bool countWeights) const;
    uint32_t mechIsOverWeight(const std::vector<uint32_t>& mechIDs) const; ///< the first that is, else 0
    bool doesMechHaveInvalidHPDueToOverload(uint32_t mechID) const;

    // What the user's mech can't carry together.
    bool isResistanceStacking(uint32_t mechID, const KrItemData& module, std::string_view slotName) const; ///< against one kind of damage
    bool wouldFireJumpWithoutJumping(uint32_t mechID, const KrItemData& added) const; ///< weapons that throw it back need legs that jump
    bool wouldNeverHaveTheEnergy(uint32_t mechID, const KrItemData& added) const;     ///< one use takes more than the mech can hold

    // Movement.
    bool isNoneMovableTorso(int32_t itemID) const;
    std::vector<uint32_t> getMechFireJumpWeaponPlayerItemIDs(uint32_t mechID) const; ///< of the user's mech
    std::vector<uint32_t> getStationaryMechsWithFireJumpWeapons(const std::vector<uint32_t>& mechIDs) const;
    static bool isWheels(const KrItemData& item);
    static bool isDeprecatedItemGrpThatSupportsDecals(std::string_view grp);

    int32_t getResistance(uint32_t playerID, uint32_t resistance) const; ///< 1, 2 or 3, of the slot's selected mech
};
