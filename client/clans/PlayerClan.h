#pragma once

#include "client/quests/DailyCount.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class KrClanBossData;
class KrClanData;
class KrClanMemberData;

/// The clan of a player, and the boss that it fights. Players without a clan see the boss, too.
class PlayerClan {
public:
    PlayerClan();
    ~PlayerClan();

    uint32_t clanID = 0; ///< 0 without a clan; the answers below are then empty
    Ref<KrClanData> clanData;
    uint32_t clan_tryingToJoinClanID = 0;
    uint32_t clan_winsRewardGold = 0;
    uint32_t clan_arenaPoints = 0;
    uint32_t clan_joinType = 0;
    uint32_t clan_requiredRankToJoin = 0;
    std::vector<Ref<KrClanMemberData>> clan_playersRequestedToJoin;
    void updateClanData(const Value& serverClan);
    bool isInClan() const { return clanID > 0; }
    std::string clanName() const;
    std::string clanFlag() const;
    std::string leaderName() const;
    uint32_t clanLeaderID() const;
    bool canInvite(uint32_t clanIDOfOther) const; ///< only the leader can, while there is room, and only who has no clan
    uint32_t clanLadderProgress() const;
    int32_t clanMembers() const;
    int32_t clanLadderBattles() const;
    int32_t clanLadderWins() const;
    Ref<KrClanMemberData> getClanMemberByPlayerID(uint32_t playerID) const;
    void updateMemberOnlineStatus(uint32_t playerID, bool online);

    // Clan boss.
    Ref<KrClanBossData> clanBossData;
    uint32_t clan_bossTickets = 0;
    uint32_t clan_bossHP = 0;
    DailyCount clan_bossBattlesDone;
    uint32_t clan_bossCoinsToCollect = 0;
    uint32_t clan_bossDamageDealtInLastBattle = 0;
    void initClanBossData(const Value& data, const Value& fallback = {});
    bool hasClanBoss() const;
    bool hasClanBossReward() const;
    bool isClanBossAlive() const;
    bool isClanBossActive() const;
    bool isClanBossLastActiveDay() const;
    bool isClanBossCollectingTicketsPhase() const;
    bool clanHasEnoughBossTickets() const;
    uint32_t clanBossTickets() const;
    uint32_t clanBossHP() const;
    uint32_t clan_bossBattlesLeft() const;
    uint32_t clanBossDataEndDate() const;
    uint32_t clanBossActiveTimeLeft() const; ///< seconds
    uint32_t clanBossActiveFullDaysLeft() const;
    uint32_t clanBossInactiveTimeLeft() const;
    uint32_t clanBossTimeLeft() const { return clanBossActiveTimeLeft(); }
};
