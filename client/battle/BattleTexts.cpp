/*
 * Fills the three text stores of the battle from fixed tables of text keys, looking each key up
 * with getSpecificText. The tables decide which statistics, buttons and help topics have texts,
 * and the stores hold the finished strings. A store therefore stays empty until its create method
 * has run, and it has to be made again when the language changes.
 */
#include "client/battle/BattleTexts.h"

namespace {
// clang-format off
/// A statistic of the battle, and the texts that explain it.
constexpr struct { std::string_view name, title, text; } STATISTICS[]{
    {"HP",      "tooltip_HP",                       "battleInterfaceTop_HPInfo"},
    {"energy",  "tooltip_energy",                   "battleInterfaceTop_energyInfo"},
    {"heat",    "tooltip_heat",                     "battleInterfaceTop_heatInfo"},
    {"bullets", "tooltip_bullets",                  "battleInterfaceTop_bulletsInfo"},
    {"rockets", "tooltip_rockets",                  "battleInterfaceTop_rocketsInfo"},
    {"resist1", "tooltip_resist1",                  "battleInterfaceTop_resist1Info"},
    {"resist2", "tooltip_resist2",                  "battleInterfaceTop_resist2Info"},
    {"resist3", "tooltip_resist3",                  "battleInterfaceTop_resist3Info"},
    {"AP",      "battleInterfaceTop_actionPoints",  "battleInterfaceTop_actionPointsInfo"},
    {"level",   "general_matchMakingLevel",         "general_matchMakingLevel"},
};

// Each name is both the key in infoTextDB and the ending of a text key, so renaming one here needs
// a text of the matching name.
constexpr std::string_view BATTLE_ACTIONS[]{
    "walkLeft", "walkRight", "jumpLeft", "jumpRight", "shutDown", "droneActivate", "droneDeactivate", "shieldActivate",
    "shieldDeactivate", "charge", "harpoon", "teleport", "weapons", "movement", "specials", "kits", "back", "cancel", "switchMech",
    "selectMech"};

// The order here is the order of helpDB. Some names are shared with the statistics above, such as
// tooltip_heat and tooltip_resist1, so changing such a text alters both places.
constexpr struct { std::string_view type, name, tip; } HELP_TOPICS[]{
    {"costEnergy",      "help_energyWeaponsTitle", "help_energyWeapons"},
    {"costBullets",     "help_bulletWeaponsTitle", "help_bulletWeapons"},
    {"costRockets",     "help_rocketWeaponsTitle", "help_rocketWeapons"},
    {"costHeat",        "tooltip_heat",            "help_heatDamage"},
    {"range",           "tooltip_range",           "help_range"},
    {"shutdown",        "help_shutdownTitle",      "help_shutdown"},
    {"drone",           "help_droneTitle",         "help_drone"},
    {"shield",          "help_shieldTitle",        "help_shield"},
    {"charge",          "help_chargeTitle",        "help_charge"},
    {"teleport",        "help_teleportTitle",      "help_teleport"},
    {"harpoon",         "help_harpoonTitle",       "help_harpoon"},
    {"physicalDamage",  "tooltip_physicalDamage",  "help_physicalDamage"},
    {"explosiveDamage", "tooltip_explosiveDamage", "help_explosiveDamage"},
    {"electricDamage",  "tooltip_electricDamage",  "help_electricDamage"},
    {"resistPhysical",  "tooltip_resist1",         "help_resist1"},
    {"resistExplosive", "tooltip_resist2",         "help_resist2"},
    {"resistElectric",  "tooltip_resist3",         "help_resist3"},
};
// clang-format on
}

// Overwrites an entry that is already there, so a repeated call replaces the texts without
// clearing the map first. Tooltips look the entries up by the name in the first column.
void BattleTexts::createBattleInterfaceToolTipDB() {
    for (const auto& [name, title, text] : STATISTICS)
        battleInterfaceToolTipDB.insert_or_assign(std::string(name), StatisticText{getSpecificText(title), getSpecificText(text)});
}

void BattleTexts::createInfoTextDB() {
    // "walkLeft", for example, gets the text of "battleInterfaceBottom_walkLeft".
    for (const std::string_view action : BATTLE_ACTIONS)
        infoTextDB.insert_or_assign(std::string(action), getSpecificText("battleInterfaceBottom_" + std::string(action)));
}

void BattleTexts::createHelpData() {
    // The topics are appended to a vector, so without this a second call would list all 17 of them
    // twice. The two maps need no such step, since their keys are unique.
    helpDB.clear();
    for (const auto& [type, name, tip] : HELP_TOPICS) helpDB.push_back({std::string(type), getSpecificText(name), getSpecificText(tip)});
}
