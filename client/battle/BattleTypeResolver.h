/*
 * Offers static questions about the running battle, and one about where a battle should run. The
 * class keeps no state, so an answer holds only until the game type or battle type changes.
 */
#pragma once

#include <cstdint>
#include <string_view>

/// Says what kind of battle is running, and where a battle against the computer is to run.
class BattleTypeResolver {
public:
    // Never instantiated; all members are static.
    BattleTypeResolver() = delete;

    static constexpr std::string_view ENV_CAMPAIGN = "campaign", ENV_RAID = "raid", ENV_CLAN_BOSS = "clanBoss", ENV_CLAN_WAR = "clanWar";

    static bool isTutorial();
    static bool isCampaignLocal();
    static bool isCampaignOnServer();
    static bool isCampaign();
    static bool isClanBossLocal();
    static bool isClanBossOnServer();
    static bool isClanBoss();
    static bool isRaidLocal();
    static bool isRaidOnServer();
    static bool isRaid();
    // Clan wars have no local variant, so isClanWar comes down to isClanWarOnServer.
    static bool isClanWarLocal() { return false; }
    static bool isClanWarOnServer();
    static bool isClanWar();
    static bool isLadderPvPOnServer();
    static bool isLadderPvPBot();
    static bool isLadderBattle();
    static bool isPvPPrivateBattle();
    static bool isReplay();
    static bool isPvE();
    static bool isSinglePlayer();
    static bool isPvEOnServer();
    static bool isBattleOnServer();

    // The raid level counts only for ENV_RAID; the other environments ignore it.
    static bool shouldPvEBattleBeOnServer(std::string_view environment, uint32_t raidLevel = 0);
};
