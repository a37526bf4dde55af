#pragma once

#include "client/common/ManagerAccess.h"

#include <vector>

class KrMechStructure;

/// Mechs that the client itself makes up: the guest's first, the computer's, and random ones.
class ComputerMechs : protected virtual ManagerAccess {
public:
    void createPlayerInventoryLocally();
    void createComputerOpponentInventoryLocally(uint32_t opponentPlayerID, uint32_t mechID = 1);
    /// Adds a mech to a slot's inventory; without a structure, a random one of a power rating in between.
    void createMechStructures_playerItemBased(uint32_t playerID, uint32_t mechID, const Ref<KrMechStructure>& structure,
                                              int32_t minimumPowerRating, int32_t maximumPowerRating);
    Ref<KrMechStructure> createSpecificMechStructure_ItemBased(int32_t minimumPowerRating, int32_t maximumPowerRating) const;
    std::vector<int32_t> getReleventItemIDsFromItemsDB(std::string_view equipmentType, int32_t minimumPowerRating,
                                                       int32_t maximumPowerRating, bool swordsAllowed = true,
                                                       const std::vector<int32_t>& allowedDamageTypes = {1, 2, 3}) const;
    std::vector<int32_t> getEnemyAllowedDamageTypesInCampaign() const;
    static uint32_t getComputerColorID(int32_t levelDifference);
};
