#pragma once

#include "runtime/base/Object.h"

#include <map>
#include <string>
#include <vector>

class KrMechStructure;
class KrPlayerItemData;

/// The boss of a mission, and what it fights with.
class KrWorldMapBossData final : public Object {
public:
    static constexpr uint32_t COLOR_ID = 21; ///< of one without a name

    std::string name;
    std::map<std::string, int32_t, std::less<>> items; ///< by slot; a missing one is empty

    // What the battle takes instead of the items' sums, unless it is 0.
    uint32_t fixed_hp = 0, fixed_energyBase = 0, fixed_energyAddon = 0, fixed_heatBase = 0, fixed_heatAddon = 0, fixed_bullets = 0,
             fixed_rockets = 0, fixed_resist1 = 0, fixed_resist2 = 0, fixed_resist3 = 0;

    std::vector<Ref<KrPlayerItemData>> getPlayerItemsData() const; ///< for the computer's inventory
    Ref<KrMechStructure> getBossMechStructure() const;             ///< for its picture

private:
    uint32_t colorID() const;
};
