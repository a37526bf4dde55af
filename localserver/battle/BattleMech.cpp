/*
 * Adds up what is mounted on a mech into the figures it fights with, and answers what it can still
 * use or pay for. Sums come first, then the player's skills improve them, and the mech starts with
 * the improved maxima. Afterwards kits fill the current figures up again. The questions about uses
 * and costs change nothing themselves, so whoever asks has to do the counting and paying.
 */
#include "localserver/battle/BattleMech.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Chance.h"
#include "runtime/value/FieldNames.h"

namespace {
/// What a mech pays in hit points for what it carries too much.
int32_t overloadPenalty(int32_t weight) {
    const Value& general = LocalServer::general();
    // Only the excess counts: 3 over the limit at 15 each costs 45 hit points.
    return std::max(0, weight - general["weightMax"].toInt()) * general["weightOverloadHPPenalty"].toInt();
}
}

BattleMech::BattleMech(Items mounted, ArenaSkills playersSkills) : items(std::move(mounted)), skills(std::move(playersSkills)) {
    int32_t weight = 0;
    for (const auto& [slot, item] : items) {
        weight += item->weight;
        abilities += item->abilities;
        // Every item adds its weight and abilities, but only torso, modules and legs give hit
        // points and resistances, and legs stop there.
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
        bulletsMax += item->bullets;
        rocketsMax += item->rockets;
    }
    // The penalty comes off before skills improve the rest. However overloaded, a mech keeps at
    // least 1 hit point.
    hitPointsMax = std::max(1, skills.improve("hpAddon", hitPointsMax - overloadPenalty(weight)));
    energyMax = skills.improve("energyBase", energyMax);
    energyRegeneration = skills.improve("energyAddon", energyRegeneration);
    heatMax = skills.improve("heatBase", heatMax);
    heatCooling = skills.improve("heatAddon", heatCooling);
    for (size_t i = 0; i < resistances.size(); ++i) resistances[i] = skills.improve("resist" + std::to_string(i + 1), resistances[i]);
    hitPoints = hitPointsMax;
    energy = energyMax;
    bullets = bulletsMax;
    rockets = rocketsMax;
}

const BattleItem* BattleMech::item(std::string_view slot) const {
    const auto found = items.find(slot);
    return found == items.end() ? nullptr : found->second;
}

bool BattleMech::hasUsesLeft(std::string_view slot) const {
    const BattleItem* used = item(slot);
    const auto found = uses.find(slot);
    // A limit of 0 or less is none, and a slot that has not been counted yet is unused. An empty
    // slot has no uses.
    return used && (used->uses <= 0 || found == uses.end() || found->second < used->uses);
}

bool BattleMech::canPay(const BattleItem& item) const {
    // Energy and ammunition may go down to 0, but hit points may not: a cost of 30 is refused at
    // 30 and allowed at 31.
    return energy >= item.costEnergy && bullets >= item.bullets && rockets >= item.rockets && hitPoints > hitPointCost(item);
}

int32_t BattleMech::hitPointCost(const BattleItem& item) const {
    // The cost is stored as a negative number and improved as such, then turned positive. A
    // positive figure is a drone's repair and costs nothing.
    return item.hitPointsOfUse < 0 ? -skills.improve("hpCost", item.hitPointsOfUse) : 0;
}

void BattleMech::switchDroneOff() {
    isDroneOn = false;
    // Forgetting the count gives the drone all its uses again when it is next switched on.
    uses.erase("drone");
}

// The slot must hold a kit, since it is not checked here.
void BattleMech::useKit(std::string_view slot) {
    const BattleItem& kit = *item(slot);
    // Both ends are included: 50 and 20 give 50 to 70. Without a least amount nothing is drawn.
    const auto drawn = [](int32_t least, int32_t more) { return least > 0 ? least + chance(std::max(0, more) + 1) : 0; };
    // Fills up to the maximum and never lowers: 90 of 100 takes only 10 out of 25.
    const auto fill = [](int32_t& value, int32_t amount, int32_t most) { value += std::clamp(amount, 0, std::max(0, most - value)); };
    fill(hitPoints, drawn(kit.hitPoints, kit.hitPointsOfUse), hitPointsMax);
    fill(energy, drawn(kit.energy, kit.energyRegeneration), energyMax);
    heat -= std::min(heat, drawn(kit.heat, kit.heatCooling));
    fill(bullets, kit.bullets, bulletsMax);
    fill(rockets, kit.rockets, rocketsMax);
    // Resistances have no maximum to stop at, and negative ones of a kit are left out.
    for (size_t i = 0; i < resistances.size(); ++i) resistances[i] += std::max(0, kit.resistances[i]);
    // A kit serves once, and its slot is empty from then on.
    items.erase(items.find(slot));
}

/// Written after every action, so all of them share their names.
Value BattleMech::state() const {
    static const auto names = [] {
        auto all = std::make_shared<FieldNames>();
        for (const char* name :
             {"HP", "energy", "heat", "bullets", "rockets", "shieldActive", "droneActive", "droneFired", "resist1", "resist2", "resist3"})
            all->add(name);
        return all;
    }();
    // The values must stand in the order of the names above, since they are matched by position.
    return Value::object(names, {hitPoints, energy, heat, bullets, rockets, int(isShieldOn), int(isDroneOn), int(hasDroneFired),
                                 resistances[0], resistances[1], resistances[2]});
}
