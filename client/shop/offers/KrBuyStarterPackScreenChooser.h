#pragma once

#include "runtime/base/Object.h"

#include <array>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

class KrMechStructure;

/// Whether the player's starter pack can be offered, on which screen, and what its mech is worth.
class KrBuyStarterPackScreenChooser {
public:
    KrBuyStarterPackScreenChooser() = delete;

    static bool isImproveYourMechStarterPackID(uint32_t packID); ///< packs that exchange items of the first mech
    static bool isStarterPackLegit();
    static bool showExtraValueBanner();
    static std::string_view getBuyStarterPackScreenName();
    static Ref<KrMechStructure> getStarterPackMechStructure();
    static Ref<KrMechStructure> getImprovedMech(); ///< the first one with what the server proposes, or with what the pack holds

    static std::vector<int32_t> getOfferedItemIDs(); ///< of the pack, or what the server proposes to exchange

    struct Stats {
        int32_t HP = 0, energy = 0, heat = 0, damage = 0;
    };
    static Stats getStatsForItems(std::span<const int32_t> itemIDs);
    static std::array<Stats, 2> getStatsForImproveYourMechStarterPack(); ///< of the first mech, now and then
};
