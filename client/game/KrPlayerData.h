#pragma once

#include "client/common/SparseList.h"
#include "runtime/base/Object.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

class KrItemData;
class KrMechStructure;
class KrPlayerItemData;

/// The items and mechs of a player slot, and what a battle counts for that player.
class KrPlayerData final : public Object {
public:
    KrPlayerData();
    ~KrPlayerData() override;

    uint32_t playerItemIDCounter = 0; ///< the next id for a copy that the client itself makes
    std::vector<Ref<KrPlayerItemData>> items;
    std::set<int32_t> existingItemsIDs;              ///< every `itemID` among the items
    SparseList<Ref<KrMechStructure>> mechStructures; ///< by mech number, from 1; they hold player item ids
    uint32_t selectedMechID = 1;

    uint32_t battlePlayerID = 0; ///< the side in the battle, 1 or 2
    uint32_t mechsDestroyed = 0;
    uint32_t switchMech1Uses = 0, switchMech2Uses = 0, switchMech3Uses = 0;
    int32_t AP = 0;
    int32_t APMax = 0;

    void updateExistingPlayerItemIDs();
    void updateMechsWeight(); ///< also counts the mythical items of every mech
    void resetSwitchMechUses();

    Ref<KrPlayerItemData> getPlayerItemBy(uint32_t playerItemID) const;
    Ref<KrItemData> getItemBy(uint32_t playerItemID) const;
    bool hasItemOfSpecificRarity(int32_t rarity) const;
    /// The confirmation to show instead of a battle that the first mechs may not enter, else "".
    std::string_view isBlockedFromPlayingInCompetitveBattles(uint32_t mechCount) const;

    double getMechStructurePowerRatingPrecise(const KrMechStructure& structure, bool ignoreOffset, bool slotsHoldPlayerItemIDs) const;
    double getMechPowerRatingPrecise(uint32_t mechID, bool ignoreOffset) const;
    double getMechPowerRating(uint32_t mechID, bool ignoreOffset, bool roundUp = true) const;
    uint32_t getMechDisplayPowerRating(uint32_t mechID) const;
    uint32_t getItemDisplayPowerRating(int32_t itemID) const;
};
