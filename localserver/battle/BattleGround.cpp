/*
 * Keeps which steps of a battle's field have a special floor, and works out what such a floor does
 * to the figures of whoever stands there. A field maps steps to entries of one constant table, so
 * it owns no floors and its copies share them. How much a floor is worth is looked up in the
 * general settings when a figure is asked for. Steps without a floor leave figures as they are.
 */
#include "localserver/battle/BattleGround.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Chance.h"

#include <cmath>

struct BattleGround::Floor {
    std::string_view code, kind;
    int32_t damageType;
    std::string_view setting; // how much it is worth, as clients know it
};

namespace {
// A damage type of 0 stands for kinds that have none. Both resistance floors share a setting, and
// resistance() gives it its sign. "IR" needs no setting, since it sets the figure to 0.
constexpr BattleGround::Floor FLOORS[]{{"D1", "damage", 1, "floorBuff_damageAddon"},
                                       {"D2", "damage", 2, "floorBuff_damageAddon"},
                                       {"D3", "damage", 3, "floorBuff_damageAddon"},
                                       {"DH", "damageHeat", 0, "floorBuff_heatDamageAddon"},
                                       {"DE", "damageEnergy", 0, "floorBuff_energyDamageAddon"},
                                       {"IR", "ignoreResistance", 0, ""},
                                       {"ER", "energyRegeneration", 0, "floorBuff_energyRegenerationAddon"},
                                       {"HC", "heatCooling", 0, "floorBuff_heatCoolingAddon"},
                                       {"RI", "resistanceIncrease", 0, "floorBuff_resistanceDelta"},
                                       {"RD", "resistanceDecrease", 0, "floorBuff_resistanceDelta"},
                                       {"RH", "regenHP", 0, "floorBuff_regenHP"}};

int32_t worthOf(const BattleGround::Floor& floor) { return LocalServer::general()[floor.setting].toInt(); }
}

const BattleGround::Floor* BattleGround::floor(std::string_view code) {
    const auto found = std::ranges::find(FLOORS, code, &Floor::code);
    return found == std::end(FLOORS) ? nullptr : &*found;
}

BattleGround BattleGround::withFloors(int32_t steps) {
    Floors floors;
    // None to two pairs. A step drawn twice gets the later floor, which leaves fewer pairs.
    for (int pairs = chance(3); pairs > 0; --pairs) {
        const int32_t step = chance(steps / 2);
        // Each floor is mirrored, so neither end has an advantage: of 10 steps, 3 goes with 6.
        // With an odd number the middle step stays plain, as 4 does of 9.
        floors[step] = floors[steps - 1 - step] = &FLOORS[chance(int(std::size(FLOORS)))];
    }
    return {steps, std::move(floors)};
}

const BattleGround::Floor* BattleGround::at(int32_t step) const {
    const auto found = _floors.find(step);
    return found == _floors.end() ? nullptr : found->second;
}

int32_t BattleGround::raise(std::string_view kind, int32_t step, int32_t value, int32_t damageType) const {
    const Floor* floor = at(step);
    // The type has to match too: a "D2" floor raises damage of type 2 only. Kinds without a type
    // match by the default of 0.
    if (!floor || floor->kind != kind || floor->damageType != damageType) return value;
    // Rounded up, so that small values gain as well: 33 with a worth of 10 is 36.3 and becomes 37.
    // Dividing by 100.0 keeps the fraction that an integer division would drop before the
    // rounding.
    return int32_t(std::ceil(value * (100 + worthOf(*floor)) / 100.0));
}

// Worth is added or taken as points, not per cent, and the result may fall below 0: 5 on a floor
// that takes 10 is -5.
int32_t BattleGround::resistance(int32_t step, int32_t value) const {
    const Floor* floor = at(step);
    if (!floor) return value;
    return floor->kind == "ignoreResistance"     ? 0
           : floor->kind == "resistanceIncrease" ? value + worthOf(*floor)
           : floor->kind == "resistanceDecrease" ? value - worthOf(*floor)
                                                 : value;
}

int32_t BattleGround::repair(int32_t step) const {
    const Floor* floor = at(step);
    return floor && floor->kind == "regenHP" ? worthOf(*floor) : 0;
}

Value BattleGround::floorBuffs() const {
    Value buffs = Value::list();
    for (const auto& [step, floor] : _floors)
        buffs.add(Value::object({{"step", step}, {"type", floor->kind}, {"subType", floor->damageType}}));
    return buffs;
}

std::string BattleGround::replayText(bool isMirrored) const {
    std::string text;
    // A floor "D1" on step 2 of 10 is written "2-D1", or "7-D1" when seen from the other end.
    // Entries are joined by "_" and keep the order of the unmirrored steps. A field without floors
    // gives an empty text.
    for (const auto& [step, floor] : _floors)
        text += (text.empty() ? "" : "_") + std::to_string(isMirrored ? _steps - 1 - step : step) + "-" + std::string(floor->code);
    return text;
}
