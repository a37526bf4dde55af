/*
 * Feeds clan JSON and item lists to KrClanData and ClanWarPlayerData and checks the records they
 * build, including the log entries that missing members or an unknown item leave behind.
 */
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/war/ClanWarPlayerData.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::HasSubstr;

TEST(KrClanData, hasItsMembersInOrder) {
    const auto clan = make<KrClanData>();
    // The stronger member comes second and sends "100" as text against the number 9, so index 0 is
    // right only if progress is compared as a number.
    clan->SetData(readJson(R"({"clanID": 4, "name": "BOLLOCKS Ärger", "leaderID": 2, "leaderName": "", "flag": "1_2_3_4_5",
        "membersList": [{"playerID": 1, "ladderProgress": 9}, {"playerID": 2, "ladderProgress": "100", "name": "Ada", "lastDevice": 2}]})"));
    EXPECT_EQ(clan->name, "### Ärger");
    EXPECT_EQ(clan->members[0]->name, "Ada");
    EXPECT_EQ(clan->members[0]->lastDevice, "2");
    EXPECT_EQ(clan->getClanMemberByPlayerID(1), clan->members[1]);
    EXPECT_EQ(clan->leaderName(), "Ada");
    EXPECT_EQ(clan->flag, "1_2_3_4_5");

    // The object is filled a second time without membersList; the flag stays empty although it is
    // sent again.
    clan->SetData(readJson(R"({"clanID": 5, "flag": "1_2_3_4_5"})"));
    EXPECT_EQ(clan->flag, "");
    EXPECT_EQ(clan->leaderName(), "");
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("membersList data is null"));
}

TEST(ClanWarPlayerData, buildsTheTeamFromItemLists) {
    TestGame game;
    game.addItem(5, {{"type", "torso"}, {"displayLevel", 30}});
    game.addItem(6, {{"type", "module"}, {"displayLevel", 12}});
    const auto create = [](std::vector<ClanWarPlayerData::ItemList> teams) {
        return ClanWarPlayerData::create(70, "Ada", 9, teams, Value::list({3, 1}), 2, 1, {"12_340"}, false);
    };

    ClanWarPlayerData::ItemList full(22, "0");
    // "5-7" is item 5 in colour 7.
    full[0] = "5-7";
    full[8] = "6-7";
    full.insert(full.end(), {"5", "99"}); // no slot is left for them
    // Item 99 is unknown to the game, yet the surplus entries do no harm. The empty second team
    // keeps its place, so the third mech has ID 3, and the power is 30 + 12 + 30 = 72.
    const auto player = create({full, {}, {"5"}});
    ASSERT_EQ(player->mechStructures.size(), 3u);
    const KrMechStructure& mech = *player->mechStructures[0];
    EXPECT_THAT(mech.mechItemIDs(), testing::ElementsAre(5, 6));
    EXPECT_EQ(mech.torso_colorID, 7u);
    EXPECT_EQ(mech.module1, 6u);
    EXPECT_EQ(player->mechStructures[2]->mechID, 3u);
    EXPECT_EQ(player->mechStructures[2]->torso_colorID, 0u);
    EXPECT_EQ(player->teamPowerRating, 72u);
    EXPECT_THAT(player->skills, testing::ElementsAre(3, 1));
    EXPECT_EQ(player->attacks[0].attackerPlayerID, 70u);
    EXPECT_EQ(player->attacks[0].defenderPlayerID, 12u);
    EXPECT_EQ(player->attacks[0].score, 340u);

    // One unknown item in the second team voids the whole player.
    EXPECT_FALSE(create({{"5"}, {"98"}}));
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("item 98 does not exist"));
}
