/*
 * Checks the clan within a player's profile: what it takes from the server's data, and what it
 * derives from settings and the clock. The fixture places the boss in a cycle of active and
 * inactive days, and the tests move the current day, the last quest reset or the time to see what
 * follows. Most tests begin with updateClanData, since without it there is neither a clan nor a
 * boss.
 */
#include "client/clans/PlayerClan.h"
#include "client/account/LoginData.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanMemberData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/ScreenNotes.h"
#include "runtime/value/Json.h"
#include "tests/client/game/TestProfile.h"

namespace {

struct PlayerClanTest : PlayerProfileTest {
    PlayerClanTest() {
        game.data.loginData->userID = 7;
        game.data.questsManager = make<KrQuestsManager>();
        game.data.questsManager->dailyQuestsLastResetTime = NOW - 86400; // the day ends now
        game.data.generalSettings.set("clanBossEnabled", 1);
        // Days 100 to 102 are active and 103 to 106 inactive.
        game.data.clanSettings->clanBossStartDay = 100;
        game.data.clanSettings->clanBossActiveDays = 3;
        game.data.clanSettings->clanBossInactiveDays = 4;
        game.data.clanSettings->clanBossCurrentDay = 100;
    }
    // Some values disagree on purpose: the leader's name differs from that of member 7, and the
    // boss has negative hit points.
    static Value clan() {
        return readJson(R"({"clanID": 4, "name": "Iron", "leaderID": 7, "leaderName": "Elsewhere", "rankedValue": 90, "bossTickets": 2,
            "bossHP": -5, "bossData": {"tickets": 5, "HP": 3000}, "onlineMembers": [8],
            "membersList": [{"playerID": 7, "name": "Ada"}, {"playerID": 8, "name": "Bo"}]})");
    }
};

TEST_F(PlayerClanTest, isTakenFromTheServer) {
    // Player 8 is on the member list that follows and 9 is not, so only the request of 9 may
    // remain.
    for (const uint32_t playerID : {8, 9}) {
        const auto asking = make<KrClanMemberData>();
        asking->playerID = playerID;
        profile.clan->clan_playersRequestedToJoin.push_back(asking);
    }
    profile.clan->updateClanData(clan());
    ASSERT_EQ(profile.clan->clan_playersRequestedToJoin.size(), 1u) << "who is let in asks no more";
    EXPECT_EQ(profile.clan->clan_playersRequestedToJoin[0]->playerID, 9u);
    EXPECT_EQ(profile.clan->clanName(), "Iron");
    EXPECT_EQ(profile.clan->leaderName(), "Ada") << "the member's name";
    EXPECT_TRUE(profile.isClanLeader());
    EXPECT_EQ(profile.clan->clan_arenaPoints, 90u);
    // The -5 that was sent becomes 0.
    EXPECT_EQ(profile.clan->clan_bossHP, 0u);
    EXPECT_FALSE(profile.clan->getClanMemberByPlayerID(7)->isOnline);
    EXPECT_TRUE(profile.clan->getClanMemberByPlayerID(8)->isOnline);

    // An ID of 0 alone means no clan; name and member count must then read as empty without
    // further clearing.
    profile.clan->clanID = 0; // left
    EXPECT_EQ(profile.clan->clanName(), "");
    EXPECT_EQ(profile.clan->clanMembers(), 0);
    game.data.loginData->userID = 0;
    EXPECT_FALSE(profile.isClanLeader());
}

TEST_F(PlayerClanTest, aBossComesAndGoes) {
    constexpr uint32_t DAY = 86400;
    profile.clan->updateClanData(clan());
    struct {
        uint32_t day;
        bool isActive, isLast;
        uint32_t fullDaysLeft, activeTimeLeft, inactiveTimeLeft;
    } const cases[] = {{100, true, false, 2, 2 * DAY, 0},
                       {102, true, true, 0, 0, 4 * DAY},
                       {103, false, false, 0, 0, 3 * DAY},
                       {106, false, false, 0, 0, 0}};
    for (const auto& expected : cases) {
        game.data.clanSettings->clanBossCurrentDay = expected.day;
        EXPECT_EQ(profile.clan->isClanBossActive(), expected.isActive) << expected.day;
        EXPECT_EQ(profile.clan->isClanBossLastActiveDay(), expected.isLast) << expected.day;
        EXPECT_EQ(profile.clan->clanBossActiveFullDaysLeft(), expected.fullDaysLeft) << expected.day;
        EXPECT_EQ(profile.clan->clanBossActiveTimeLeft(), expected.activeTimeLeft) << expected.day;
        EXPECT_EQ(profile.clan->clanBossInactiveTimeLeft(), expected.inactiveTimeLeft) << expected.day;
        EXPECT_EQ(profile.clan->clanBossDataEndDate(), NOW + expected.activeTimeLeft) << expected.day;
        EXPECT_EQ(profile.clan->hasClanBoss(), expected.activeTimeLeft > 0) << expected.day;
    }

    game.data.clanSettings->clanBossCurrentDay = 102;
    game.data.clanSettings->clanBossDayToldAt = NOW - 60;
    // Day 102 was told a minute before this reset, so it belongs to the day that has just ended.
    game.data.questsManager->dailyQuestsLastResetTime = NOW; // with the quests of a new day
    EXPECT_FALSE(profile.clan->hasClanBoss()) << "its last day is over, though nobody has told the next one";
}

TEST_F(PlayerClanTest, collectsTicketsForTheBoss) {
    EXPECT_FALSE(profile.clan->isClanBossCollectingTicketsPhase());
    // Without an active boss the question makes no sense and throws; day 103 below does the same.
    EXPECT_THROW(profile.clan->clanHasEnoughBossTickets(), std::logic_error);
    profile.clan->updateClanData(clan());
    EXPECT_TRUE(profile.clan->isClanBossCollectingTicketsPhase());
    // Five tickets are needed and two were sent, so this ends the collecting.
    profile.clan->clan_bossTickets = 5;
    EXPECT_FALSE(profile.clan->isClanBossCollectingTicketsPhase());
    game.data.clanSettings->clanBossBattlesMax = 3;
    // Four battles of at most three must give 0 left, not a negative number wrapped round.
    profile.clan->clan_bossBattlesDone.set(4);
    EXPECT_EQ(profile.clan->clan_bossBattlesLeft(), 0u);
    game.data.setCurrentTime(NOW + 86400);
    EXPECT_EQ(profile.clan->clan_bossBattlesLeft(), 3u) << "another day has begun, and nobody has told of it";

    game.data.clanSettings->clanBossCurrentDay = 103;
    EXPECT_THROW(profile.clan->clanHasEnoughBossTickets(), std::logic_error);
}

TEST_F(PlayerClanTest, tellsOfABossThatItHasBeatenAndNotOfAnothersClans) {
    const auto meet = [this](uint32_t clanID, int32_t HP) {
        Value sent = clan();
        sent.set("clanID", clanID);
        sent.set("bossHP", HP);
        profile.clan->updateClanData(sent);
        // Reads the note and clears it, so each call tells only of its own update.
        return std::exchange(game.data.screenNotes->mainMenu_clanDefeatedBoss, false);
    };
    EXPECT_FALSE(meet(4, 900));
    profile.clan->clanID = 0; // left
    // Going from 900 to 0 is no victory here, because the 900 belonged to clan 4. Only the last
    // two calls show the same clan before and after.
    EXPECT_FALSE(meet(5, 0)) << "beaten before the player came";
    EXPECT_FALSE(meet(5, 900));
    EXPECT_TRUE(meet(5, 0));
}

TEST_F(PlayerClanTest, aPlayerWithoutOneSeesAFreshBoss) {
    // The first argument, the clan's own boss, is empty; the second supplies the one for the
    // preview.
    profile.clan->initClanBossData({}, readJson(R"({"HP": 3000})"));
    game.data.generalSettings.set("clanBossOnboardingMinXPLevel", 10);
    profile.level = 9;
    EXPECT_FALSE(profile.hasClanBossPreview());
    profile.level = 10;
    EXPECT_TRUE(profile.hasClanBossPreview() && profile.clan->isClanBossAlive());
    EXPECT_EQ(profile.clan->clanBossHP(), 3000u);
    profile.clan->initClanBossData({});
    EXPECT_FALSE(profile.hasClanBossPreview());
}

TEST_F(PlayerClanTest, bossCoinsMayBringGold) {
    // 40 coins times 2.51 are 100.4, which is rounded up to 101. A multiplier of 0 brings no gold,
    // but the coins are still collected.
    for (const auto& [multiplier, gold] : {std::pair("2.51", 101), {"0", 0}}) {
        game.data.generalSettings.set("clanBossCoinsToGoldRewardMultiplier", multiplier);
        profile.clanCoins = 1;
        profile.gold = 0;
        profile.clan->clan_bossCoinsToCollect = 40;
        profile.clan_collectBossCoins();
        EXPECT_EQ(profile.clanCoins, 41u);
        EXPECT_EQ(profile.gold, gold);
        EXPECT_EQ(profile.clan->clan_bossCoinsToCollect, 0u);
    }
}

}
