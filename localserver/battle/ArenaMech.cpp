/*
 * Adds up what a mech is from the items mounted on it, once at its creation, and answers what it
 * can still use or pay for while its hit points, energy, heat and ammunition change.
 */
#include "localserver/battle/ArenaMech.h"

namespace {
constexpr int32_t WEIGHT_MAX = 1000, HIT_POINTS_PER_OVERWEIGHT = 15;
}

ArenaMech::ArenaMech(Items mounted) : items(std::move(mounted)) {
    int32_t weight = 0;
    for (const auto& [slot, item] : items) {
        weight += item->weight;
        // Each item adds its weight, but only torso, modules and legs add hit points and
        // resistances, and legs add nothing beyond those.
        const bool isBody = item->type == "torso" || item->type == "module", isLeg = item->type == "leg";
        if (isBody || isLeg) {
            hitPointsMax += item->hitPoints;
            for (size_t i = 0; i < resistances.size(); ++i) resistances[i] += item->resistances[i];
        }
        if (!isBody) continue;
        energyMax += item->energy;
        energyRegeneration += item->energyRegeneration;
        heatMax += item->heat;
        heatCooling += item->heatCooling;
        bullets += item->bullets;
        rockets += item->rockets;
    }
    // Each unit of weight above 1000 costs 15 hit points: 900 hit points at a weight of 1004
    // become 840. At least 1 is left, so that an overloaded mech doesn't start out destroyed.
    hitPointsMax = std::max(1, hitPointsMax - std::max(0, weight - WEIGHT_MAX) * HIT_POINTS_PER_OVERWEIGHT);
    hitPoints = hitPointsMax;
    energy = energyMax;
}

const ArenaItem* ArenaMech::item(std::string_view slot) const {
    const auto found = items.find(slot);
    return found == items.end() ? nullptr : found->second;
}

bool ArenaMech::hasUsesLeft(std::string_view slot) const {
    const ArenaItem* used = item(slot);
    const auto found = uses.find(slot);
    // A limit of 0 or less means no limit, and a slot without an entry hasn't been used yet. An
    // empty slot has no uses.
    return used && (used->uses <= 0 || found == uses.end() || found->second < used->uses);
}

bool ArenaMech::canPay(const ArenaItem& item) const {
    // A negative hitPointsOfUse is a price, and the mech has to survive paying it: with -50 it
    // needs at least 51 hit points.
    return energy >= item.costEnergy && bullets >= item.bullets && rockets >= item.rockets && hitPoints > -item.hitPointsOfUse;
}

Value ArenaMech::state() const {
    return Value::object({{"HP", hitPoints},
                          {"energy", energy},
                          {"heat", heat},
                          {"bullets", bullets},
                          {"rockets", rockets},
                          {"shieldActive", int(isShieldOn)},
                          {"droneActive", int(isDroneOn)},
                          {"droneFired", int(hasDroneFired)},
                          {"resist1", resistances[0]},
                          {"resist2", resistances[1]},
                          {"resist3", resistances[2]}});
}
