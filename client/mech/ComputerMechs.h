#pragma once

#include "client/common/ManagerArea.h"

#include <vector>

class KrMechStructure;

/// Mechs that the client itself makes up: the guest's first, the computer's, and random ones.
class ComputerMechs final : public ManagerArea {
public:
    /// From the weakest to the strongest item that may be taken.
    struct PowerRatings {
        int32_t minimum = -1;
        int32_t maximum = -1;
    };

    // These fill a slot's inventory.
    void createPlayerInventoryLocally();                                                         ///< the guest's
    void createComputerOpponentInventoryLocally(uint32_t opponentPlayerID, uint32_t mechID = 1); ///< one mech after another
    /// Adds a mech of catalogue items, which may get the computer's colour; without one, a random mech.
    void createMechStructures_playerItemBased(uint32_t playerID, uint32_t mechID, Ref<KrMechStructure> mech, PowerRatings powerRatings);

    Ref<KrMechStructure> createSpecificMechStructure_ItemBased(PowerRatings powerRatings) const; ///< a random one
    std::vector<int32_t> getReleventItemIDsFromItemsDB(std::string_view equipmentType, PowerRatings powerRatings, bool swordsAllowed = true,
                                                       const std::vector<int32_t>& allowedDamageTypes = {1, 2, 3}) const;
    std::vector<int32_t> getEnemyAllowedDamageTypesInCampaign() const;
    static uint32_t getComputerColorID(double levelDifference); ///< how much stronger the computer is

private:
    void addTutorialOpponent(uint32_t opponentPlayerID);
};
