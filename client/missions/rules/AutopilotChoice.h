#pragma once

#include "client/missions/rules/MissionGrid.h"

#include <optional>

/// What the autopilot goes to next: what lies about before enemies, the near before the far, and a boss last.
/// A way is counted with the square that it begins on; 0 is none.
std::optional<MapSquare> chooseAutopilotTarget(const MissionGrid& grid, bool areMechsLikeOthers,
                                               const std::function<size_t(MapSquare)>& wayTo);
/// Whether to use an upgrade of that code now. Ammunition is never worth it.
bool isUpgradeWorthIt(std::string_view code, double hpRatio, uint32_t enemiesRemained);
