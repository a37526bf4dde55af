/*
 * Checks the result screen as the player sees it: the row of prizes, the buttons that appear,
 * where these lead, and the light behind a win. The screen itself is the real one, while the
 * mission base map and the battle are noting screens that record what it tells them. Tests prepare
 * the profile, sales, clans or raid first, because show() opens the screen, hands it the prizes
 * and has it drawn from that state. After a later change, refreshScreen has to be called again.
 */
#include "client/battle/results/KrScreenBattleResult.h"

#include "client/account/LoginData.h"
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Json.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Data = KrDataManager;

struct BattleResultScreenTest : testing::Test {
    BattleResultScreenTest() {
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 20);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        // A win is the default here; tests about defeat change it before they show the screen or
        // refresh it.
        data.myProfile()->battles->lastBattleResult = BattleState::BATTLE_RESULT_WIN;
    }
    // The prizes are handed over before refreshScreen, which builds the row from them. The class
    // name selects the variant of the screen, and the cast relies on no test replacing that class
    // with a noting one.
    KrScreenBattleResult& show(std::string_view className, int32_t gold, int32_t XP, const Ref<KrRewardData>& reward = {}) {
        client.screens().addScreen(SCR_BATTLE_RESULT, true, className);
        client.screens().tell(SCR_BATTLE_RESULT, "setPrizes", gold, XP, 0, 0, reward);
        client.screens().tell(SCR_BATTLE_RESULT, "refreshScreen");
        return static_cast<KrScreenBattleResult&>(client.screen(SCR_BATTLE_RESULT));
    }
    /// Amounts, with what a sale has added.
    std::vector<std::string> prizes() {
        std::vector<std::string> texts;
        const Container& row = client.screen(SCR_BATTLE_RESULT).child("mcPrizes");
        for (int i = 0; i < row.childCount(); ++i) {
            // The cast to a reference throws if a child of the row isn't a Clip, so a foreign
            // child fails the test instead of being skipped.
            const auto& prize = dynamic_cast<const Clip&>(*row.childAt(i));
            const TextField &amount = prize.child("txtAmount"), &bonus = prize.child("txtBonus");
            // Gold of 1000 in a sale reads "1,000 +50% BONUS"; without a bonus the amount stands
            // alone, with no space after it.
            texts.push_back(amount.text() + (bonus.text().empty() ? "" : " " + bonus.text()));
        }
        return texts;
    }
    bool isShown(std::string_view child) { return client.screen(SCR_BATTLE_RESULT).getMember(child)->isVisible(); }

    const ScreenClass<NotingScreen> baseMap{"KrScreenMissionBaseMap"}, battle{"KrScreenBattle"};
    TestClient client;
    Data& data = *Data::gi();
};

TEST_F(BattleResultScreenTest, theNextMissionIsOneTapAway) {
    // The buttons report to the base map, so it has to be open before they are tapped.
    client.screens().addScreen(SCR_MISSION_BASE_MAP);
    const auto reward = make<KrRewardData>();
    reward->tokens = 5;
    reward->levelUpData = make<KrLevelUpData>(make<KrRewardData>(), 8, 0, 21);
    const KrScreenBattleResult& result = show("KrScreenBattleResultNextMission", 1200, 40, reward);
    EXPECT_TRUE(result.isInNextMissionMode());
    EXPECT_THAT(prizes(), ElementsAre("1,200", "40", "5", "LEVEL UP!"));
    EXPECT_FALSE(isShown("btnContinue"));
    NotingScreen::takeNotes();
    // The base map must learn of the choice before it hears that the reward was taken. The way to
    // the world map reports the reward alone.
    result.getMember("btnNextMission")->dispatch(HIT);
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("MissionBaseMap.notifyUserSelectedNextMission", "MissionBaseMap.rewardTaken"));
    result.getMember("btnWorldMap")->dispatch(HIT);
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("MissionBaseMap.rewardTaken"));
}

TEST_F(BattleResultScreenTest, theArenaSpeaksOfPremiumAccounts) {
    // The third prize is the rank gained, 41 - 40 = 1.
    data.myProfile()->lastLadderProgress = 40;
    data.myProfile()->ladderProgress = 41;
    KrSalesManager::gi()->setSale(
        readJson(R"({"id": 1, "startDate": 0, "duration": 24, "saleType": 2, "saleEffect": 50, "saleStoreSection": 7})"), Value::list());
    // The time has to lie within the sale that starts at 0. It also lies before 500, which is why
    // the premium account set below counts as running.
    data.setCurrentTime(100);
    show("KrScreenBattleResultPremium", 1000, 100);
    EXPECT_THAT(prizes(), ElementsAre("1,000 +50% BONUS", "100", "1"));
    EXPECT_TRUE(isShown("btnPremium"));
    data.shopTables->premiumAccountTime = 500;
    client.screens().tell(SCR_BATTLE_RESULT, "refreshScreen");
    EXPECT_FALSE(isShown("btnPremium"));
    EXPECT_TRUE(isShown("mcPremium"));
}

TEST_F(BattleResultScreenTest, anOpponentCanBeTalkedToAndInvited) {
    // Sets the opponent's clan, 0 for none, and the leader of the user's own clan, then shows the
    // screen anew, as the buttons are decided when it is drawn. Gives back whether chat and
    // invitation are on offer, in that order.
    const auto keys = [&](uint32_t opponentsClan, uint32_t ownClansLeader) {
        data.playersProfile[Data::ONLINE_OPPONENT_ID]->clan->clanID = opponentsClan;
        data.myProfile()->clan->updateClanData(Value::object({{"clanID", 4}, {"leaderID", ownClansLeader}}));
        show("KrScreenBattleResultPremium", 1000, 100);
        return std::pair(isShown("btnChat"), isShown("btnInviteToClan"));
    };
    constexpr uint32_t USER = 1001;
    // Has to be the ID passed as leader, since the user counts as leader by comparison with it.
    data.loginData->userID = USER;
    data.createProfile(Data::ONLINE_OPPONENT_ID, "Bob", 20);
    data.playersProfile[Data::ONLINE_OPPONENT_ID]->userID = 1010;
    data.setGameTypeAndPlayers(Data::GAME_TYPE_PVP);
    EXPECT_EQ(keys(0, USER), std::pair(false, false)) << "a battle that ended before it began";
    client.screens().addScreen(SCR_BATTLE);
    EXPECT_EQ(keys(0, USER), std::pair(true, true));
    EXPECT_EQ(keys(0, 7), std::pair(true, false)) << "only leaders invite";
    EXPECT_EQ(keys(5, USER), std::pair(true, false)) << "has a clan";

    data.battleState->battle_inBattleInvitation = true; // or the ladder would come first
    client.screen(SCR_BATTLE_RESULT).getMember("btnChat")->dispatch(HIT);
    EXPECT_TRUE(data.battleState->battle_goToChatAfterBattle);
    // Other calls may have been noted since the battle screen opened, so the test asks just for
    // this one among them.
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("Battle.closeScreen"));
}

TEST_F(BattleResultScreenTest, isNotSeenAgainWhenTheLadderHasGone) {
    data.createProfile(Data::ONLINE_OPPONENT_ID, "Bob", 20);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_PVP);
    client.screens().addScreen(SCR_BATTLE);
    show("KrScreenBattleResultPremium", 1000, 100);
    // After a ladder battle, going on opens the ladder status and takes the result away at the
    // same time, so it can't reappear when the status closes.
    client.screen(SCR_BATTLE_RESULT).getMember("btnContinue")->dispatch(HIT);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_LADDER_STATUS));
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_BATTLE_RESULT));
}

TEST_F(BattleResultScreenTest, whoHasWonNothingSeesThat) {
    data.myProfile()->battles->lastBattleResult = BattleState::BATTLE_RESULT_LOSS;
    show("", 0, 0);
    // Gold and XP stay in the row as zeros, so it isn't empty after a defeat.
    EXPECT_THAT(prizes(), ElementsAre("0", "0"));
}

TEST_F(BattleResultScreenTest, lightTurnsBehindWhatWasWonAndSparksFlyOnce) {
    show("", 1200, 40);
    const Clip& ribbon = client.screen(SCR_BATTLE_RESULT).child("mcRibbon");
    const Clip &light = ribbon.child("mcLight"), &window = light.child("mcWindow"), &sparks = window.child("mcSparks");
    const Node& rays = window.child("mcRays");
    EXPECT_TRUE(sparks.isPlaying());
    // Long enough for the sparks to run out, while the rays go on turning.
    client.tick(100);
    EXPECT_FALSE(sparks.isPlaying());
    const double turned = rays.rotation();
    client.tick(35);
    // Measured from a reading taken just before, so the turning during the first 100 doesn't
    // count. About 5 degrees are expected, give or take 1.
    EXPECT_NEAR(rays.rotation() - turned, 5, 1);

    data.myProfile()->battles->lastBattleResult = BattleState::BATTLE_RESULT_LOSS;
    client.screens().tell(SCR_BATTLE_RESULT, "refreshScreen");
    // The light is taken off the ribbon, not just hidden, when a refresh finds a defeat.
    EXPECT_FALSE(light.parent()) << "defeat stays quiet";
}

TEST_F(BattleResultScreenTest, aRaidThatHasPaidShowsItsScore) {
    data.generalSettings.set("raidEnabled", 1);
    data.raidData->missionBegins();
    client.screens().addScreen(SCR_MISSION_BASE_MAP);
    show("", 500, 0);
    // In a raid mission an XP of 0 is left out of the row instead of being shown as a zero.
    EXPECT_THAT(prizes(), ElementsAre("500"));
    EXPECT_TRUE(isShown("txtReward"));

    constexpr bool APPLY_NOW = false;
    data.raidData->currentLevelHighestScore = 1200;
    // The update is passed with APPLY_NOW false while 1200 is the current score. The screen must
    // nevertheless show the new 1,635.
    data.raidData->updateRaidData(Value::object({{"currentLevelHighestScore", 1635}}), APPLY_NOW);
    const TextField& score = show("", 0, 0).child("txtAttack");
    // With neither gold nor XP the row is empty and its heading goes too, leaving the score.
    EXPECT_THAT(prizes(), ElementsAre());
    EXPECT_FALSE(isShown("txtReward"));
    EXPECT_THAT(score.text(), testing::HasSubstr("1,635"));
}

TEST_F(BattleResultScreenTest, boxesStandSideBySideInTheMiddle) {
    const auto reward = make<KrRewardData>();
    reward->boxes = {1, 3};
    show("", 1200, 40, reward);
    const Container& row = client.screen(SCR_BATTLE_RESULT).child("mcPrizes");
    // The boxes come after gold and XP, so the two of them are the last children of the row.
    const Node &left = *row.childAt(row.childCount() - 2), &right = *row.childAt(row.childCount() - 1);
    // The middle between the left edge of the first box and the right edge of the second has to be
    // within 5 of the middle of the stage.
    EXPECT_NEAR((left.x() + right.x() + right.width()) / 2, STAGE_WIDTH / 2.0, 5);
    EXPECT_LT(right.x() - left.x(), 90);
    EXPECT_LT(right.y() + right.height(), 335) << "clear of the panel's edge";
}
}
