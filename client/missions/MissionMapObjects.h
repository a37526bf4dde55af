/*
 * Fixed tables that give meaning to the codes in a mission's layout, with lookups by code. One
 * table describes map objects, one pairs each upgrade with its pickup, and one lists the codes
 * that are placed even on a hidden map. Rows are filled by position, so a new field belongs at the
 * end of the struct, or every row must be adapted. The array sizes are written out: a row too many
 * doesn't compile, but one too few leaves an empty row at the end without a warning.
 */
#pragma once

#include "client/common/TableRow.h"

#include <array>
#include <optional>
#include <string_view>

/// What a code in the layout of a mission's base map stands for. An object has only the fields of its kind.
struct MissionMapObject {
    using Text = std::optional<std::string_view>;
    using Number = std::optional<int>;

    // The key of the table. It should be unique, since a lookup yields a single row.
    std::string_view code;
    // Not enough to tell objects apart: "structure" covers turrets, explosives and plain
    // buildings, which differ by `subType` and `explosive`.
    std::string_view type;
    // Set for turrets and enemies only.
    Text subType;
    // Several codes may share one: "GA1D", "GA2D" and "GA3D" are all "turretA1D" and differ in
    // damage, and the third in debris too.
    std::string_view grp; ///< the picture, to which the map adds a beginning and an end
    Number dirtSize;      ///< size of the debris; none leaves nothing behind
    // Only loot has it: 1 for "L1", 2 for "L2" and 3 for "L3".
    Number pickups;
    // Set for "SX1" to "SX4" only. Elsewhere it is empty, not false, so test that it has a value
    // before reading it.
    std::optional<bool> explosive;
    // True for "SX4" alone. The other three explosives say false, and the remaining rows say
    // nothing.
    std::optional<bool> megaExplosion;
    // Only turrets and the damage floor have one: 10, 20 or 30 for the turrets by their level, 12
    // for the floor.
    Number damage;
    // 0.4 for every turret, whatever its level. The floor has none, so its damage has no such
    // addition.
    std::optional<double> damageAddonPerMission;
    Text weaponAnimation;
    // Only turrets have one, and it agrees with the last letter of the code: "GA1L" is "left".
    Text direction;
    // For "FA1" this is 125, against 20 damage frames.
    Number cooldown;     ///< ticks between the bursts of a floor
    Number damageFrames; ///< ticks during which a burst hurts
    Text damageEffect;
    Text color;
};

/// A mission upgrade as the server names it, and its pickup on the map.
struct MissionUpgrade {
    // These codes are not in `missionMapObjects`, so missionMapObjectDB() doesn't find them.
    std::string_view code;
    std::string_view pickup;
};

// clang-format off
inline constexpr std::array<MissionMapObject, 68> missionMapObjects{{
    {"GA1D", "structure",      "turret", "turretA1D",     1,    {},   {},   {},    10, 0.4,  "laser1", "down"},
    {"GA1L", "structure",      "turret", "turretA1L",     1,    {},   {},   {},    10, 0.4,  "laser1", "left"},
    {"GA1R", "structure",      "turret", "turretA1R",     1,    {},   {},   {},    10, 0.4,  "laser1", "right"},
    {"GA2D", "structure",      "turret", "turretA1D",     1,    {},   {},   {},    20, 0.4,  "laser1", "down"},
    {"GA2L", "structure",      "turret", "turretA1L",     1,    {},   {},   {},    20, 0.4,  "laser1", "left"},
    {"GA2R", "structure",      "turret", "turretA1R",     1,    {},   {},   {},    20, 0.4,  "laser1", "right"},
    {"GA3D", "structure",      "turret", "turretA1D",     2,    {},   {},   {},    30, 0.4,  "laser1", "down"},
    {"GA3L", "structure",      "turret", "turretA1L",     2,    {},   {},   {},    30, 0.4,  "laser1", "left"},
    {"GA3R", "structure",      "turret", "turretA1R",     2,    {},   {},   {},    30, 0.4,  "laser1", "right"},
    {"JP",   "enemy",          "jeep",   "jeep",          1},
    {"J1",   "enemy",          "jeep",   "jeep_1",        1},
    {"J2",   "enemy",          "jeep",   "jeep_2",        1},
    {"J3",   "enemy",          "jeep",   "jeep_3",        1},
    {"TK",   "enemy",          "tank",   "tank",          2},
    {"T1",   "enemy",          "tank",   "tank_1",        2},
    {"T2",   "enemy",          "tank",   "tank_2",        2},
    {"T3",   "enemy",          "tank",   "tank_3",        2},
    {"ME",   "enemy",          "mech",   "mech",          2},
    {"M1",   "enemy",          "mech",   "mech_1",        2},
    {"M2",   "enemy",          "mech",   "mech_2",        2},
    {"M3",   "enemy",          "mech",   "mech_3",        2},
    {"BS",   "enemy",          "boss",   "boss",          3},
    {"B1",   "enemy",          "boss",   "boss_1",        3},
    {"B2",   "enemy",          "boss",   "boss_2",        3},
    {"B3",   "enemy",          "boss",   "boss_3",        3},
    {"B4",   "enemy",          "boss",   "specialBoss1",  3},
    {"L1",   "loot",           {},       "loot1",         {},   1},
    {"L2",   "loot",           {},       "loot2",         {},   2},
    {"L3",   "loot",           {},       "loot3",         {},   3},
    {"SA1",  "structure",      {},       "structureA1",   3},
    {"SB1",  "structure",      {},       "structureB1",   3},
    {"SC1",  "structure",      {},       "structureC1",   3},
    {"SD1",  "structure",      {},       "structureD1",   3},
    {"SE1",  "structure",      {},       "structureE1",   3},
    {"SF1",  "structure",      {},       "structureF1",   3},
    {"SG1",  "structure",      {},       "structureG1",   3},
    {"SH1",  "structure",      {},       "structureH1",   3},
    {"SI1",  "structure",      {},       "structureI1",   3},
    {"SI2",  "structure",      {},       "structureI2",   3},
    {"SJ1",  "structure",      {},       "structureJ1",   2},
    {"SX1",  "structure",      {},       "explosiveA1",   2,    {},   true, false},
    {"SX2",  "structure",      {},       "explosiveA2",   2,    {},   true, false},
    {"SX3",  "structure",      {},       "explosiveA3",   2,    {},   true, false},
    {"SX4",  "structure",      {},       "explosiveA4",   2,    {},   true, true},
    {"FA1",  "floor",          {},       "damageFloorA1", {},   {},   {},   {},    12, {},   {},       {},      125, 20, "flame", "red"},
    {"CA1",  "crate",          {},       "crateA1",       1},
    {"CA2",  "crate",          {},       "crateA2",       1},
    {"CA3",  "crate",          {},       "crateA3",       1},
    {"CB1",  "crate",          {},       "crateB1",       1},
    {"CB2",  "crate",          {},       "crateB2",       1},
    {"XX",   "invisibleBlock", {},       "",              {}},
    {"X1",   "regularBlock",   {},       "X1",            1},
    {"X2",   "regularBlock",   {},       "X2",            1},
    {"X3",   "regularBlock",   {},       "X3",            1},
    {"X4",   "regularBlock",   {},       "X4",            1},
    {"X5",   "regularBlock",   {},       "X5",            1},
    {"X6",   "regularBlock",   {},       "X6",            1},
    {"X7",   "regularBlock",   {},       "X7",            1},
    {"X8",   "regularBlock",   {},       "X8",            1},
    {"X9",   "regularBlock",   {},       "X9",            1},
    {"X10",  "regularBlock",   {},       "X10",           1},
    {"X11",  "regularBlock",   {},       "X11",           1},
    {"X12",  "regularBlock",   {},       "X12",           1},
    {"X13",  "regularBlock",   {},       "X13",           1},
    {"X14",  "regularBlock",   {},       "X14",           1},
    {"X15",  "regularBlock",   {},       "X15",           1},
    {"X16",  "regularBlock",   {},       "X16",           1},
    {"X17",  "regularBlock",   {},       "X17",           1},
}};
// clang-format on

inline constexpr std::array<MissionUpgrade, 5> missionUpgrades{{
    {"HP", "upgradeHP"},
    {"EN", "upgradeEnergy"},
    {"HT", "upgradeHeat"},
    {"BL", "upgradeBullets"},
    {"RK", "upgradeRockets"},
}};

/// What is placed even while base maps are hidden. "TR" belongs to no object.
inline constexpr std::array<std::string_view, 26> mandatoryMissionMapObjects{
    "TR", "JP", "J1", "J2", "J3", "TK",  "T1",  "T2",  "T3",  "ME",  "M1", "M2", "M3",
    "BS", "B1", "B2", "B3", "B4", "CA1", "CA2", "CA3", "CB1", "CB2", "XX", "X1", "X2",
};

// Null for a code without a row, such as "TR", so check the result before using it. The row
// belongs to the table and must not be deleted.
inline const MissionMapObject* missionMapObjectDB(std::string_view code) { return rowOf(missionMapObjects, &MissionMapObject::code, code); }

/// The pickup of an upgrade, and the upgrade of a pickup.
inline std::string_view missionUpgradesDB(std::string_view code) {
    // "HP" gives "upgradeHP". An unknown code gives an empty text, so callers test for that and
    // not for null.
    const MissionUpgrade* upgrade = rowOf(missionUpgrades, &MissionUpgrade::code, code);
    return upgrade ? upgrade->pickup : "";
}
inline std::string_view missionUpgradesReverseDB(std::string_view pickup) {
    // The same table searched by its other column: "upgradeRockets" gives "RK". The way back only
    // works while each pickup stands in one row.
    const MissionUpgrade* upgrade = rowOf(missionUpgrades, &MissionUpgrade::pickup, pickup);
    return upgrade ? upgrade->code : "";
}
