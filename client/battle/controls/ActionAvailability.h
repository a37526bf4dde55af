#pragma once

#include "client/battle/controls/ActionRow.h"

#include <optional>

class KrButtonBattle;
class KrItemData;

/// Whether an action can be done now, and everything that speaks against it.
struct ActionAvailability {
    using Reason = void (KrButtonBattle::*)(); ///< shows it on the button
    std::vector<Reason> against;
    bool isPossible = true; ///< else the mech has nothing for it
    int32_t uses = 0, usesMax = 0;
    std::optional<bool> isOn; ///< of what can be switched
};
ActionAvailability getActionAvailability(const Fight& fight, const BattleAction& action);

/// What a kit would fill that is full already: "HPFull", "energyFull", "noHeat", "bulletsFull" or "rocketsFull"; "" when it helps.
std::string getUselessnessOfKit(const Fight& fight, const KrItemData& kit);
