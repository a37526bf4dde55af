#pragma once

#include "client/link/RequestSender.h"

/// Requests about clans and clan wars.
class ClanRequests final : public FeatureRequests {
public:
    static constexpr int32_t JOINING_INVITE_ONLY = 0, JOINING_OPEN = 1;

    void clan_getClansAroundMyLadderProgress();
    void clan_getClanData(uint32_t clanID);
    void clan_create(std::string_view name);
    void clan_leave();
    void clan_kick(uint32_t playerID);
    void clan_requestToJoin(uint32_t clanID);
    void clan_acceptNewMember(uint32_t playerID);
    void clan_declineRequest(uint32_t playerID);
    void clan_searchClans(std::string_view searchString);
    void clan_sendInvitation(uint32_t playerID);
    void clan_acceptInvitation(uint32_t clanID);
    void clan_declineInvitation(uint32_t clanID);
    void clan_cancelInvitation();
    void clan_updateSettings(std::string_view flag, int32_t minRank, int32_t joiningStatus);
    void clan_collectClanBossCoins();
    void clanWar_join(); ///< with the teams of the selected mech build
    void clanWar_collectReward();

    /// For a wish that is shown as done at once: if its link ends before the answer, the player reads after the next login that it wasn't
    /// kept, unless the server has it all the same.
    void tellIfLost(std::string_view request, std::function<bool()> isKept);
    void forgetPlayer() override { _lostWishes.clear(); }
    void newPlayerData() override;

private:
    std::vector<std::function<bool()>> _lostWishes;
};
