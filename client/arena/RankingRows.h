/*
 * Declares the makers of ranking rows and the sizes they use. The data types are only named here,
 * so callers include their headers themselves.
 */
#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

class KrClanRankingListData;
class KrPlayerRankingListData;
class KrTileListItem;

// The rows of the rankings. They count from 1.

constexpr double RANKING_ROW_WIDTH = 767, PLAYER_ROW_HEIGHT = 32, CLAN_ROW_HEIGHT = 47;
Ref<KrTileListItem> makePlayerRow(const KrPlayerRankingListData& player, uint32_t count);
Ref<KrTileListItem> makeClanRow(const KrClanRankingListData& clan, uint32_t count);
