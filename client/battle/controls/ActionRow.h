#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

class Fight;

/// What a button of the battle's lower bar does. Weapons, kits, mechs and finishing moves have a number; without a type it's an empty
/// place.
struct BattleAction {
    std::string type;
    uint32_t equipmentID = 0;
    bool operator==(const BattleAction&) const = default;
};

/// What the player has done in this battle that changes its rows.
struct ActionsDone {
    std::set<std::pair<uint32_t, uint32_t>> kits; ///< by mech and number
    bool walkedRight = false;
};

struct ActionRow {
    std::string interfaceType; ///< "menu" where there is nothing in the one that was asked for
    std::vector<BattleAction> actions;
    BattleAction next; ///< what the first battles point at
    bool isPointedAtFromTheSide = false;
};

/// All actions of the mech on the field, if they fit into one row; else its menu, or one kind of them: "movement", "weapons", "kits",
/// "specials" or "switchMech". Also "moveToStepSelection" and "finish".
ActionRow getActionRow(const Fight& fight, std::string_view interfaceType, const ActionsDone& done);
