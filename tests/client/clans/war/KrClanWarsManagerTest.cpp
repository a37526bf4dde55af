#include "client/clans/war/KrClanWarsManager.h"

#include "client/account/LoginData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanOverview.h"
#include "client/clans/war/KrClanWarsLocalNotificationsHelper.h"
#include "client/clans/war/WarFloor.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/quests/KrQuestsManager.h"
#include "localserver/LocalServer.h"
#include "localserver/clans/ClanWars.h"
#include "runtime/value/Json.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

namespace {
constexpr uint32_t SELF = 7, FRIEND = 8, FOE = 501, OTHER_FOE = 502;

/// Everybody has a torso, rated 10 and weighing 100: a team is worth 10 for each mech.
struct ClanWarTest : testing::Test {
    ClanWarTest() {
        data.loginData->userID = SELF;
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
        data.playersData.at(data.player1PlayerID) = make<KrPlayerData>();
        data.myProfile()->level = 20;
        data.myProfile()->playerName = "P7";
        data.myProfile()->clan->updateClanData(readJson(R"({"clanID": 4, "name": "Iron", "membersList": []})"));
        addItem(5, "torso", 10, 100);
        set("clanWarsEnabled", 1);
        set("clanWarsData", R"({"daysToPhases": [0, 0, 0, 0, 1, 1, 2, 2], "rewards": {"scoreToClanCoinsRatio": 0.5},
                                "powerRatingToScoreMultiplier": 100})");
        set("currentClanWarID", 30);
        set("mechBuildsMinXPLevel", 15);
        data.myProfile()->tutorialLevel = 99;
    }
    void addItem(int32_t id, std::string_view type, int32_t displayLevel, int32_t weight) {
        const auto item = make<KrItemData>();
        item->itemID = id;
        item->type = type;
        item->displayLevel = displayLevel;
        item->weight = weight;
        data.itemsDB.set(id, item);
    }
    void set(std::string_view name, const Value& value) { data.generalSettings.set(name, value); }
    /// A day with so many seconds left of it.
    void beginDay(uint32_t day, int32_t secondsLeft = 3600) {
        set("currentClanWarDayOfWeek", day);
        data.questsManager->dailyQuestsLastResetTime = data.currentTime() + secondsLeft - 86'400;
        wars.newPlayerData();
    }

    static Value player(uint32_t id, std::string_view team = "5") {
        return Value::object({{"playerID", id}, {"name", "P" + std::to_string(id)}, {"teams", Value::list({team})}, {"maxAttacks", 3}});
    }
    /// Rounds: who has attacked whom for how much.
    void fight(std::string_view round1, std::string_view round2 = "{}", const Value& prizeTier = {}) {
        Value war = Value::object({{"joinedEra", 30},
                                   {"teams", Value::list({player(SELF), player(FRIEND)})},
                                   {"enemyTeams", Value::list({player(FOE, "5_5"), player(OTHER_FOE)})},
                                   {"enemyInfo", readJson(R"({"id": 9, "name": "Night", "flag": "1_1_1_1_1"})")},
                                   {"attacksData", Value::list({readJson(round1), readJson(round2)})}});
        if (!prizeTier.isAbsent()) war.set("prizeTier", prizeTier);
        wars.setClanWarData(war, {});
        wars.createClanPlayersData();
    }

    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    KrClanWarsManager& wars = *data.clanWarsM;
};
}

TEST_F(ClanWarTest, phasesEndWithTheLastOfTheirDays) {
    constexpr uint32_t DAY = 86'400, HOUR = 3600;
    const struct {
        uint32_t day, phase, left, untilNextWar;
    } cases[]{{1, 0, HOUR + 2 * DAY, HOUR + 6 * DAY},
              {3, 0, HOUR, HOUR + 4 * DAY},
              {4, 1, HOUR + DAY, HOUR + 3 * DAY},
              {5, 1, HOUR, HOUR + 2 * DAY},
              {7, 2, HOUR, HOUR}};
    for (const auto& [day, phase, left, untilNextWar] : cases) {
        beginDay(day);
        EXPECT_EQ(wars.currentPhase(), phase) << day;
        EXPECT_EQ(wars.getPhaseSecLeft(), left) << day;
        EXPECT_EQ(wars.getNextWarStartSecLeft(), untilNextWar) << day;
    }
}

TEST_F(ClanWarTest, aDayEndsAlsoWhenTheNextOneHasBegunElsewhere) {
    beginDay(3, 5);
    data.questsManager->dailyQuestsLastResetTime += 86'400; // the quests have heard of it
    EXPECT_EQ(wars.getPhaseSecLeft(), 5u);
}

TEST_F(ClanWarTest, theNextWarComesNearerAlsoWhileThePlayerStaysBeyondTheRound) {
    constexpr uint32_t DAY = 86'400;
    beginDay(5, 5);
    data.setCurrentTime(data.currentTime() + DAY);
    EXPECT_EQ(wars.getPhaseSecLeft(), 0u);
    EXPECT_EQ(wars.getNextWarStartSecLeft(), DAY + 5);
}

/// Round 1 is played by the settings of round 1, until a login brings the next ones.
TEST_F(ClanWarTest, newsOfAnotherDayWaitForItsSettings) {
    beginDay(5);
    fight("{}");
    const Value war = Value::object({{"joinedEra", 30}, {"teams", Value::list({player(SELF)})}});
    for (const uint32_t day : {6, 5}) {
        wars.gotNews(Value::object({{"warData", war}, {"currentClanWarID", 30}, {"currentClanWarDayOfWeek", day}}));
        EXPECT_EQ(wars.getClanPlayersData().size(), day == 5 ? 1u : 2u);
    }
}

TEST_F(ClanWarTest, strengthIsRoundedUpForEachMech) {
    addItem(11, "torso", 8, 50);
    addItem(12, "leg", 18, 30);
    addItem(13, "torso", 3, 7);
    set("itemPROffset", 2);
    beginDay(4);
    wars.setClanWarData(
        Value::object({{"enemyInfo", Value::object({{"id", 9}})},
                       {"enemyTeams", Value::list({Value::object({{"playerID", FOE}, {"teams", Value::list({"11_12", "13"})}})})}}),
        {});
    wars.createClanPlayersData();
    const ClanWarShare share{5, wars.myClanShare().maxScore};
    EXPECT_EQ(share.maxScore, 12u); // (500 + 600) / 100 and 35 / 100
    const ClanWarShare known{5, 14};
    EXPECT_EQ(known.precisePercent() + known.percent() + known.roundedPercent(), "35.8%36%35.7%");
    EXPECT_EQ((ClanWarShare{7, 100}.percent()), "7%");
    EXPECT_EQ((ClanWarShare{7, 0}.percent()), "0%");
}

TEST_F(ClanWarTest, theBestAttackOnEachDefenderCounts) {
    beginDay(4);
    fight(R"({"7": [2, {"501": 5}], "8": [1, {"501": 8, "502": 3}], "502": [3, {}]})");
    EXPECT_EQ(wars.myClanShare().score, 11u);
    EXPECT_EQ(wars.getBestAttackInfoAgainstPlayer(FOE)->attackerPlayerID, FRIEND);
    EXPECT_EQ(wars.getBestAttackInfoAgainstPlayer(FOE, SELF)->score, 5u);
    EXPECT_EQ(wars.attacksLeft(), 2u);
    EXPECT_EQ(wars.getPlayerData(FOE, "enemyClan")->attacksLeft, 3u) << "the server knows of no attack of his";
    EXPECT_TRUE(wars.didIFightPlayer(FOE) && !wars.didIFightPlayer(OTHER_FOE));
    EXPECT_EQ(wars.myPredictedLoseReward()->clanCoins, 2);
    EXPECT_EQ(wars.myPredictedWinReward()->clanCoins, 4);
    EXPECT_THAT(wars.myPredictedWinReward()->boxes, ElementsAre(901));
}

TEST_F(ClanWarTest, theLongestNamesAreShownWhole) {
    const std::string longest = "Maximum Warmonger McMammoth II";
    for (const std::string_view design : {"KrClanOverview", "warEnemyOverview"}) {
        const Ref<Clip> clan = makeClip(design);
        dynamic_cast<KrClanOverview&>(*clan).initialize("Mammoth Warmongers W", longest, "1_1_1_1_1", 0);
        const TextField& leader = clan->child("txtLeader");
        EXPECT_LE(leader.textWidth(), leader.width()) << design;
    }

    beginDay(4);
    fight(R"({"8": [1, {"501": 8}]})");
    data.itemsDB[5]->setGrp("torso1");
    wars.getPlayerData(FRIEND, "myClan")->playerName = longest;
    client.screens().addScreen(SCR_CLAN_WAR_INSPECT_PLAYER, true, "KrScreenClanWarInspectPlayerOffence");
    client.screens().tell(SCR_CLAN_WAR_INSPECT_PLAYER, "showPlayerInfo", wars.getPlayerData(FOE, "enemyClan"), std::string("enemyClan"));
    const TextField& attacker = *client.screens().getScreen(SCR_CLAN_WAR_INSPECT_PLAYER)->find<TextField>("txtInfo");
    EXPECT_THAT(attacker.text(), HasSubstr(longest));
    EXPECT_LE(attacker.textWidth(), attacker.width());
}

/// Clients foresee the reward by their own table, and the server pays it by its own.
TEST_F(ClanWarTest, theServerPaysWhatPlayersWerePromised) {
    const Value rules = LocalServer::data("clanWar.json");
    set("clanWarsData", writeJson(rules["settings"]["clanWarsData"]));
    beginDay(4);
    for (const Value& prize : rules["prizes"].items()) {
        fight(R"({"7": [2, {"501": 1235}]})", "{}", prize["tier"]);
        for (const bool isWon : {false, true}) {
            const auto promised = isWon ? wars.myPredictedWinReward() : wars.myPredictedLoseReward();
            const ClanWars::Reward paid = ClanWars::rewardFor(prize["fromLadderProgress"].toUint(), 1235, isWon);
            EXPECT_EQ(promised->clanCoins, paid.clanCoins) << prize["tier"].text() << isWon;
            EXPECT_THAT(promised->boxes, ElementsAre(paid.box.toUint())) << prize["tier"].text() << isWon;
        }
    }
}

TEST_F(ClanWarTest, whoeverHasComeFurtherWinsTheFirstRound) {
    beginDay(6);
    fight(R"({"7": [0, {"501": 4}], "8": [0, {"501": 6}], "501": [0, {"7": 4}]})", R"({"7": [3, {"502": 2}]})");
    EXPECT_EQ(wars.firstRoundWinner(), "enemyClan") << "6 of 30 are as much as 4 of 20: a tie";
    EXPECT_EQ(wars.myScore(), 6u) << "of both rounds";
    fight(R"({"7": [0, {"501": 7}], "501": [0, {"7": 4}]})");
    EXPECT_EQ(wars.firstRoundWinner(), "myClan");
}

TEST_F(ClanWarTest, anAttackIsCountedAndDescribed) {
    beginDay(5);
    fight("{}");
    EXPECT_THAT(wars.getAttackRecommendation(), ElementsAre(OTHER_FOE, FOE));
    wars.userStartedBattle(OTHER_FOE);
    EXPECT_EQ(wars.attacksLeft(), 2u);
    wars.battleNotStarted();
    EXPECT_EQ(wars.attacksLeft(), 3u);
    wars.userStartedBattle(OTHER_FOE);
    wars.userFinishedBattle(1700);
    EXPECT_THAT(wars.battleResultMessage(), ElementsAre(HasSubstr("My new best score: <"), HasSubstr(">1,700<"), HasSubstr(">P7<")));
    wars.userFinishedBattle(650);
    EXPECT_THAT(wars.battleResultMessage(), ElementsAre(HasSubstr(">650<"), HasSubstr(">1,700<"), HasSubstr(">P7<")));
    EXPECT_THAT(wars.getAttackRecommendation(), ElementsAre(FOE, OTHER_FOE));
}

TEST_F(ClanWarTest, anAttackEndsAlsoForWhoeverIsThrownOutMeanwhile) {
    beginDay(4);
    fight("{}");
    wars.userStartedBattle(FOE);
    wars.playerLeftClan();
    EXPECT_NO_THROW(wars.userFinishedBattle(5));
    EXPECT_NO_THROW(wars.battleNotStarted());
    EXPECT_FALSE(wars.isAtWar());
    EXPECT_EQ(wars.attacksWaiting(), 0u);
}

TEST_F(ClanWarTest, anAttackBringsSomethingWhereTheOwnOneAndTheWholeScoreAreMissing) {
    beginDay(4);
    fight(R"({"8": [2, {"501": 19, "502": 10}]})");
    EXPECT_TRUE(wars.canGainAgainst(FOE)) << "20 can be had";
    EXPECT_FALSE(wars.canGainAgainst(OTHER_FOE));
    fight(R"({"7": [2, {"501": 3}]})");
    EXPECT_FALSE(wars.canGainAgainst(FOE));
    EXPECT_TRUE(wars.canGainAgainst(OTHER_FOE));
}

/// Nobody attacks the same team twice in a round.
TEST_F(ClanWarTest, attacksWaitOnlyWhileThereIsSomebodyToAttack) {
    beginDay(4);
    fight(R"({"7": [2, {"501": 60}], "8": [2, {"502": 60}]})");
    EXPECT_EQ(wars.attacksWaiting(), 2u);
    fight(R"({"7": [1, {"501": 60, "502": 0}]})");
    EXPECT_EQ(wars.attacksWaiting(), 0u);
}

TEST_F(ClanWarTest, anUnknownItemKeepsNobodyElseOut) {
    beginDay(4);
    wars.setClanWarData(Value::object({{"teams", Value::list({player(SELF, "99"), player(FRIEND)})}}), {});
    wars.createClanPlayersData();
    ASSERT_EQ(wars.getClanPlayersData().size(), 1u);
    EXPECT_THROW(wars.attacksLeft(), std::logic_error);
}

TEST_F(ClanWarTest, theNextPlayerFindsNothingOfIt) {
    beginDay(4);
    fight("{}");
    wars.setPendingReward(readJson(R"({"clanCoins": 5, "boxes": [900]})"));
    EXPECT_TRUE(wars.didIJoin() && wars.hasPendingReward());
    wars.forgetPlayer();
    EXPECT_FALSE(wars.didIJoin() || wars.hasPendingReward() || wars.hasLastWarInfo());
    EXPECT_TRUE(wars.didMyClanFailToFindOpponent());
    EXPECT_THAT(wars.getClanPlayersData(), IsEmpty());
}

TEST_F(ClanWarTest, offensiveNamesAreMaskedAsElsewhere) {
    beginDay(5);
    Value foe = player(FOE);
    foe.set("name", "Bullshit");
    wars.setClanWarData(
        Value::object({{"joinedEra", 30},
                       {"teams", Value::list({player(SELF)})},
                       {"enemyTeams", Value::list({foe})},
                       {"enemyInfo", readJson(R"({"id": 9, "name": "Night", "leaderName": "Bullshit", "flag": "1_1_1_1_1"})")}}),
        {});
    wars.createClanPlayersData();
    EXPECT_EQ(wars.getPlayerData(FOE, KrClanWarsManager::ALIGNMENT_ENEMY_CLAN)->playerName, "###");
    EXPECT_EQ(wars.enemyClanData()->leaderName(), "###");
}

TEST_F(ClanWarTest, theLastWarIsReadFromTheOwnSide) {
    beginDay(1);
    const auto read = [&](const char* scores) {
        wars.setClanWarData({}, Value::object({{"clan1Info", readJson(R"({"id": 9, "name": "Night"})")},
                                               {"clan2Info", readJson(R"({"id": 4})")},
                                               {"scores", readJson(scores)},
                                               {"maxScores", Value::list({100, 200})}}));
        wars.createClanPlayersData();
        return wars.lastClanWarInfo();
    };
    const ClanWarLastWarInfo won = read("[[60, 60], [30, 31]]");
    EXPECT_EQ(won.enemyClanName, "Night");
    EXPECT_TRUE(won.myClanWon);
    EXPECT_EQ(won.myFinalShare().roundedPercent() + won.enemyFinalShare().roundedPercent(), "30.5%30%");
    EXPECT_FALSE(read("[[60, 60], [30, 30]]").myClanWon) << "as far as the others isn't enough";
}

TEST_F(ClanWarTest, playersAreCalledWhenThereIsSomethingToDo) {
    constexpr int32_t HOUR = 3600;
    const auto calls = [] {
        std::vector<std::pair<int32_t, int>> found;
        for (const auto& call : KrClanWarsLocalNotificationsHelper::plan())
            found.emplace_back(call->id, int(std::lround(call->intervalDays * 48)));
        return found; // in half hours
    };
    beginDay(2, 6 * HOUR);
    EXPECT_THAT(calls(), ElementsAre(Pair(3001, 12), Pair(3000, 60 + 192 + 1)));
    beginDay(3, 20 * HOUR);
    EXPECT_THAT(calls(), ElementsAre(Pair(3000, 40 + 192 + 1)));
    fight("{}");
    beginDay(3, 10 * HOUR);
    EXPECT_THAT(calls(), ElementsAre(Pair(3002, 20), Pair(3004, 116), Pair(3000, 213)));
    beginDay(4, 6 * HOUR);
    EXPECT_THAT(calls(), ElementsAre(Pair(3003, 36), Pair(3002, 60), Pair(3000, 157)));
    data.myProfile()->level = 14;
    EXPECT_THAT(calls(), IsEmpty());
}

TEST(WarFloor, hasUpToThreeRows) {
    const auto rows = [](size_t teams) {
        std::map<int, std::vector<int>> found;
        for (const Point place : warFloorPlaces(teams)) found[int(place.y)].push_back(int(place.x));
        return found;
    };
    EXPECT_THAT(rows(2), ElementsAre(Pair(0, ElementsAre(-42, 43))));
    EXPECT_THAT(rows(7), ElementsAre(Pair(-47, ElementsAre(-127, -42, 43, 128)), Pair(47, ElementsAre(-85, 0, 85))));
    EXPECT_THAT(rows(11), ElementsAre(Pair(-95, testing::SizeIs(4)), Pair(0, testing::SizeIs(4)), Pair(95, ElementsAre(-85, 0, 85))));
    EXPECT_THAT(rows(0), IsEmpty());
    const auto places = warFloorPlaces(2);
    EXPECT_EQ(warFloorPlaceAt(places, {-2, 0}), 0);
    EXPECT_EQ(warFloorPlaceAt(places, {-1, 0}), -1) << "41 away";
    EXPECT_EQ(warFloorPlaceAt(places, {43, 40}), 1);
}

TEST(WarFloor, hasRoomForBigClans) {
    constexpr double SQUARE = 74, BROAD = 600, HIGH = 285; // what the walls, the buttons and the lower end leave
    for (const size_t teams : {20U, 21U, 22U, 30U, 50U, 100U}) {
        const auto places = warFloorPlaces(teams);
        const double scale = warFloorScale(places);
        ASSERT_EQ(places.size(), teams);
        EXPECT_EQ(scale == 1, teams <= 21) << teams;
        for (const Point place : places) {
            EXPECT_LE((std::abs(place.x) + SQUARE / 2) * scale, BROAD / 2) << teams;
            EXPECT_LE((std::abs(place.y) + SQUARE / 2) * scale, HIGH / 2) << teams;
        }
    }
}
