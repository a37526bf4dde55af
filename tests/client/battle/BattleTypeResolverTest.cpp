/*
 * Checks how a battle's kind is told from gameType, gameSubType and battleType, and when a fight
 * against the computer goes to the server. The resolver's questions take no arguments for the
 * first part: they read the shared KrDataManager, which the fixture fills before asking. The
 * second part goes by a JSON setting, the player's level and the raid level.
 */
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/BattleState.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using Resolver = BattleTypeResolver;
using testing::ElementsAre;

struct BattleTypes : testing::Test {
    void SetUp() override {
        // Dropped before gi() is called, so that dataM points to a fresh manager and not to one
        // that another test has filled.
        forgetSingletons();
        dataM = KrDataManager::gi();
        dataM->raidData = make<KrRaidData>();
    }
    ~BattleTypes() override { forgetSingletons(); }

    // Sets the three values, asks every question in the table and returns the names of those that
    // said yes. The names come in table order, which the ElementsAre lists below depend on.
    std::vector<std::string> answers(uint32_t gameType, uint32_t gameSubType, std::string battleType) {
        constexpr std::pair<const char*, bool (*)()> questions[] = {
            {"tutorial", Resolver::isTutorial},
            {"campaign", Resolver::isCampaign},
            {"campaign here", Resolver::isCampaignLocal},
            {"clan boss", Resolver::isClanBoss},
            {"clan boss here", Resolver::isClanBossLocal},
            {"clan war", Resolver::isClanWar},
            {"ladder", Resolver::isLadderBattle},
            {"bot", Resolver::isLadderPvPBot},
            {"private", Resolver::isPvPPrivateBattle},
            {"replay", Resolver::isReplay},
            {"PvE", Resolver::isPvE},
            {"single player", Resolver::isSinglePlayer},
            {"PvE on server", Resolver::isPvEOnServer},
            {"on server", Resolver::isBattleOnServer},
        };
        dataM->gameType = gameType;
        dataM->gameSubType = gameSubType;
        dataM->battleState->battleType = std::move(battleType);
        std::vector<std::string> yes;
        for (const auto& [name, question] : questions) {
            if (question()) yes.emplace_back(name);
        }
        return yes;
    }

    KrDataManager* dataM = nullptr;
};

TEST_F(BattleTypes, areToldApart) {
    for (uint32_t outside : {0, 1, 3}) EXPECT_THAT(answers(outside, 0, "mission"), ElementsAre()) << outside;
    EXPECT_THAT(answers(2, 0, "regular"), ElementsAre("tutorial", "single player"));
    EXPECT_THAT(answers(4, 5, "mission"), ElementsAre("replay"));
    // The same "mission" counts as a local campaign under game type 5 and as one on the server
    // under 7. A clan war is known only under 8: under 5 it gets no yes at all.
    EXPECT_THAT(answers(5, 0, "mission"), ElementsAre("campaign", "campaign here", "PvE", "single player"));
    EXPECT_THAT(answers(7, 0, "mission"), ElementsAre("campaign", "PvE", "single player", "PvE on server", "on server"));
    EXPECT_THAT(answers(5, 0, "clanBoss"), ElementsAre("clan boss", "clan boss here", "PvE", "single player"));
    EXPECT_THAT(answers(7, 0, "clanBoss"), ElementsAre("clan boss", "PvE", "single player", "PvE on server", "on server"));
    EXPECT_THAT(answers(8, 0, "clanWar"), ElementsAre("clan war", "PvE", "single player", "PvE on server", "on server"));
    EXPECT_THAT(answers(5, 0, "clanWar"), ElementsAre());
    // Under game type 6 the sub type decides: 0 and 1 are the ladder, 2 is a private battle, and 3
    // is a bot, which still counts as ladder but does not run on the server.
    for (uint32_t subType : {0, 1}) EXPECT_THAT(answers(6, subType, "none"), ElementsAre("ladder", "on server")) << subType;
    EXPECT_THAT(answers(6, 2, "none"), ElementsAre("private", "on server"));
    EXPECT_THAT(answers(6, 3, "regular"), ElementsAre("ladder", "bot"));
}

TEST_F(BattleTypes, theServerSaysWhatItRuns) {
    dataM->player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
    const auto profile = make<KrPlayerProfile>();
    // Level 10 meets a minimum of 10 and misses one of 11, so the limit itself is included.
    profile->level = 10;
    dataM->playersProfile.set(KrDataManager::ONLINE_PLAYER_ID, profile);

    // An empty object lets campaign and raid go to the server, but not a clan boss, which has to
    // be named. A minimum of 4.9 admits raid level 4, so its fraction is dropped. A list or
    // damaged JSON keeps the battle off the server, even at raid level 9.
    struct {
        const char *setting, *environment;
        uint32_t raidLevel;
        bool onServer;
    } const cases[] = {
        {"", "campaign", 0, false},
        {"{}", "campaign", 0, true},
        {"{}", "raid", 0, true},
        {"{}", "clanBoss", 0, false},
        {"{}", "regular", 0, false},
        {R"({"minXPLevelForCampaign": 10})", "campaign", 0, true},
        {R"({"minXPLevelForCampaign": 11})", "campaign", 0, false},
        {R"({"minRaidLevel": 4.9})", "raid", 4, true},
        {R"({"minRaidLevel": 5})", "raid", 4, false},
        {R"({"clanBoss": 1, "clanWar": ""})", "clanBoss", 0, true},
        {R"({"clanBoss": 1, "clanWar": ""})", "clanWar", 0, false},
        {"[1]", "campaign", 0, false},
        {"{damaged", "raid", 9, false},
    };
    for (const auto& [setting, environment, raidLevel, onServer] : cases) {
        dataM->generalSettings.set("pveOnServerRequirements", setting);
        EXPECT_EQ(Resolver::shouldPvEBattleBeOnServer(environment, raidLevel), onServer) << setting << " " << environment;
    }
}

}
