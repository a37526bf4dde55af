/*
 * Creates and destroys the ladder area with its ranking list, friendship and season reward types
 * included.
 */
#include "client/managers/data/LadderRanks.h"

#include "client/data/KrClanRankingListData.h"
#include "client/data/KrFriendshipData.h"
#include "client/data/KrPlayerRankingListData.h"
#include "client/managers/arena/KrLadderSeasonEndRewardData.h"

LadderRanks::LadderRanks() = default;
LadderRanks::~LadderRanks() = default;
