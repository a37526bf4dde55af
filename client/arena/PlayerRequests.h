#pragma once

#include "client/link/RequestSender.h"

/// Requests about players: who they are, their mechs, replays and rankings.
class PlayerRequests final : public FeatureRequests {
public:
    void lobby_searchForPlayer(uint32_t playerID, std::string_view playerName);
    void lobby_getPlayerGeneralData(uint32_t playerID);
    void lobby_getPlayerMechs(uint32_t playerID);
    void lobby_getPlayerStatistics(uint32_t playerID); ///< what achievements count

    void lobby_getPlayerReplays(uint32_t playerID);
    void lobby_getReplayByCode(std::string_view code);
    void lobby_replaySave(uint32_t replayID);
    void lobby_replayUnsave(uint32_t replayID);

    void lobby_rankingList();
    void lobby_usersStatistics();
};
