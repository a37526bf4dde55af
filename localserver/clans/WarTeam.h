#pragma once

#include "localserver/battle/BattleMech.h"

#include <string>
#include <vector>

/// The mechs of somebody in a clan war, as clients read them: a text each, with an item for every slot, or 0. Items that can be painted
/// have "-" and their colour behind them.
using WarTeam = std::vector<std::string>;

constexpr uint32_t MECHS_OF_A_WAR_TEAM = 3;
const std::vector<std::string_view>& warTeamSlots();
std::string warMechText(const std::vector<Value>& mounted); ///< items as an inventory has them
BattleMech::Items itemsOfWarMech(std::string_view text);
bool isReadyForWar(std::string_view text);    ///< it can stand, and shoot
uint32_t warMechScore(std::string_view text); ///< that beating it is worth
uint32_t warTeamScore(const WarTeam& team);
uint32_t colourInWarMech(std::string_view text, std::string_view slot); ///< 0 without one
