/*
 * Runs the ladder lobby in a test client and checks what the player meets when a season ends, a
 * sale runs out, chat bubbles pile up or a rank changes the rules of a fight. The fixture seeds a
 * finished tutorial and a small rank table before a test opens the screen. News arrives either by
 * telling the open screen directly or by calling the handler registered for a server message. The
 * tests then press buttons with dispatched events, set the clock by hand and compare screens with
 * player data. The prediction test at the end opens no screen and works on the data object alone.
 */
#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/arena/lobby/LadderFight.h"
#include "client/arena/lobby/LobbyChatAlerts.h"
#include "client/battle/PlayerBattles.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/link/MessageHandlers.h"
#include "client/menu/KrLadderRankDisplay.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Json.h"
#include "tests/client/TestItems.h"

namespace {
struct Lobby : TestItems {
    Lobby() {
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        // The index is the ladder progress and the value its rank: progress 1 to 3 is rank 25, 4
        // to 7 rank 24, 8 to 10 rank 23, and 11 to 13 rank 1. Later expectations rest on these
        // steps, so a changed entry shifts them too.
        SparseList<uint32_t> ranks{0, 25, 25, 25, 24, 24, 24, 24, 23, 23, 23, 1, 1, 1};
        data.ladderRanks->rankPerLadderProgressList = ranks;
        data.ladderRanks->createLadderProgressData();
        data.myProfile()->ladderProgress = 10;
    }
    // The cast to a reference throws std::bad_cast if another kind of screen stands under this
    // name, so a wrong screen fails at once.
    KrScreenMultiPlayerLadder& open() { return dynamic_cast<KrScreenMultiPlayerLadder&>(client.open(SCR_MULTIPLAYER_LADDER)); }
    bool isOpened(std::string_view screen) { return client.screens().isScreenOpened(screen); }
    void tap(std::string_view screen, std::string_view button) {
        // The conversion is spelled out because C++ applies no user-defined conversion to the
        // object left of a dot. Settling the loop afterwards lets the press take effect before the
        // caller looks at the screens.
        client.screen(screen).child(button).operator Clip&().dispatch(HIT);
        client.loop.settle();
    }
};

TEST_F(Lobby, aSeasonsEndIsToldScreenByScreen) {
    KrScreenMultiPlayerLadder& lobby = open();
    // The two empty lists mean a season without prizes. Of the numbers, 10 is the progress reached
    // and 8 the one the player starts the new season with, which the profile must take over at
    // once, before any screen is confirmed.
    client.screens().tell(SCR_MULTIPLAYER_LADDER, "getLadderSeasonEndRewards", Value::list(), Value::list(), 10, 8);
    EXPECT_EQ(data.myProfile()->ladderProgress, 8);
    EXPECT_FALSE(lobby.btnSearchForBattle.isEnabled());
    const std::pair<std::string_view, std::string_view> steps[]{{SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS, "btnContinue"},
                                                                {SCR_LADDER_SEASON_END_REWARD, "btnClaim"}, // without a prize
                                                                {SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS, "btnContinue"}};
    // The order of the steps matters: a screen must be open before its button is pressed and gone
    // afterwards, and the next pass expects its successor. The search button stays disabled until
    // the last one is closed.
    for (const auto& [screen, button] : steps) {
        ASSERT_TRUE(isOpened(screen)) << screen;
        tap(screen, button);
        EXPECT_FALSE(isOpened(screen)) << screen;
    }
    EXPECT_TRUE(lobby.btnSearchForBattle.isEnabled());
    EXPECT_EQ(data.myProfile()->battles->currentSeasonHighestLadderProgress, 8u) << "the prize list shows him where he begins";
}

TEST_F(Lobby, aSeasonsPrizeNamesItsRankAlsoAfterALostLink) {
    open();
    client.screens().tell(SCR_MULTIPLAYER_LADDER, "getLadderSeasonEndRewards", readJson(R"([{"gold": 70}])"), readJson("[1]"), 10, 8);
    // Clearing the stored best progress here proves that the prize text uses the 10 sent with the
    // season's end. Progress 10 is rank 23, whereas 0 would lead to the table's entry 0.
    data.myProfile()->battles->currentSeasonHighestLadderProgress = 0; // the login tells of the new season
    tap(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS, "btnContinue");
    const TextField& prize = client.screen(SCR_LADDER_SEASON_END_REWARD).child("txtDesc");
    EXPECT_NE(prize.text().find("23"), std::string::npos) << prize.text();
}

// No lobby is opened here, so the prizes have to be booked by the message handler itself and not
// by a screen that shows them. The gold lands in the profile and box 5 among the shop's free
// packages.
TEST_F(Lobby, aSeasonsPrizesAreThereWhoeverSeesThem) {
    (*MessageHandlers::all().find("KRV_ENTER_MULTIPLAYER_LOBBY"))(
        readJson(R"({"seasonResult": {"rewards": [{"gold": 70}, {"boxes": [5]}], "gachaMachineIDs": [1, 5], "newLadderProgress": 8}})"));
    EXPECT_EQ(data.myProfile()->ladderProgress, 8);
    EXPECT_EQ(data.myProfile()->gold, 70);
    EXPECT_EQ(data.myProfile()->shop->getFreePackagesString(), "5");
}

TEST_F(Lobby, aSeasonThatThePlayerHasSeenEndIsntToldAgain) {
    KrScreenMultiPlayerLadder& lobby = open();
    const auto isTold = [&](const char* end) { // to whoever comes back by another link
        // The reset time is what tells one season's end from another. It is set inside the lambda,
        // just before the message, so forgetPlayer cannot wipe the value that the comparison
        // needs.
        data.ladderRanks->nextWeeklyReset = end;
        (*MessageHandlers::all().find("KRV_ENTER_MULTIPLAYER_LOBBY"))(
            readJson(R"({"seasonResult": {"rewards": [], "gachaMachineIDs": [], "newLadderProgress": 8, "isCounted": true}})"));
        return isOpened(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS);
    };
    EXPECT_TRUE(isTold("1000"));
    tap(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS, "btnContinue");
    tap(SCR_LADDER_SEASON_END_REWARD, "btnClaim");
    tap(SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS, "btnContinue");
    // Disabling the buttons first makes the later check meaningful: when the season was already
    // told, no screen follows that could enable them again, so the handler has to do it on its
    // own.
    lobby.disableAllButtons();
    data.ladderRanks->forgetPlayer(); // as a restart does
    EXPECT_FALSE(isTold("1000"));
    EXPECT_TRUE(lobby.btnSearchForBattle.isEnabled());
    EXPECT_TRUE(isTold("2000")) << "the next one";
}

// The level-up is already waiting when the player comes back, but its screen must not open over
// the kin store. It isn't lost either: the same message opens it once the store is closed.
TEST_F(Lobby, nothingLeadsAwayFromTheKinStore) {
    open();
    data.myProfile()->levelUpData = KrLevelUpData::create(readJson(R"({"newLevel": 21, "reward": {"gold": 70}})"));
    const auto comeBack = [&] { (*MessageHandlers::all().find("KRV_ENTER_MULTIPLAYER_LOBBY"))(Value::object()); };
    client.screens().addScreen(SCR_KIN_SHOP);
    comeBack();
    EXPECT_FALSE(isOpened(SCR_LEVEL_UP_NEW));
    client.screens().removeScreen(SCR_KIN_SHOP);
    comeBack();
    EXPECT_TRUE(isOpened(SCR_LEVEL_UP_NEW));
}

TEST_F(Lobby, aSaleThatEndsMakesWayForTheReplays) {
    constexpr double END = 1'800'000'000;
    data.setCurrentTime(END - 0.5); // a part of its last second is left
    // The duration counts in hours: the sale starts 3600 seconds before END and lasts 1, so it
    // ends exactly at END. Half a second earlier the offers must still be shown, and at END itself
    // the replays take their place.
    KrSalesManager::gi()->setSale(Value::object({{"id", 3}, {"startDate", END - 3600}, {"duration", 1}}), Value::list());
    KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
    open();
    client.tick(2);
    EXPECT_TRUE(isOpened(SCR_SPECIAL_OFFERS));
    EXPECT_FALSE(isOpened(SCR_TQTV));
    data.setCurrentTime(END);
    client.tick();
    EXPECT_FALSE(isOpened(SCR_SPECIAL_OFFERS));
    EXPECT_TRUE(isOpened(SCR_TQTV));
}

TEST_F(Lobby, aFifthBubblePushesTheFirstOut) {
    KrScreenMultiPlayerLadder& lobby = open();
    Node& chat = *lobby.find("btnChatRoom");
    const double designed = chat.x();
    for (uint32_t sender = 1; sender <= 5; ++sender)
        lobby.chatAlerts->addChatAlert(KrMultiplayerLadderChatAlert::MESSAGE_REGULAR, sender, "Marla", 0, "", 0);
    EXPECT_EQ(chat.x(), designed - 20);
    EXPECT_EQ(lobby.chatAlerts->chatAlerts().size(), 5u);
    // All five bubbles exist right after the fifth is added, because the first leaves with an
    // animation. Once that has run, the other four must rest exactly on the designed marks 1 to 4
    // at full size.
    client.tick(60);
    const auto alerts = lobby.chatAlerts->chatAlerts();
    ASSERT_EQ(alerts.size(), 4u);
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_DOUBLE_EQ(alerts[i]->y(), lobby.find("mcChatAlert" + std::to_string(i + 1) + "Position")->y());
        EXPECT_DOUBLE_EQ(alerts[i]->scaleX(), 1);
    }
    // Four bubbles remain and senders 7 and 8 bring one each, which makes six. The second
    // invitation from 7 must not raise the count.
    for (const uint32_t sender : {7, 7, 8}) // one of them invites again
        lobby.chatAlerts->addChatAlert(KrMultiplayerLadderChatAlert::BATTLE_INVITATION, sender, "Marla", 0, "", 2);
    EXPECT_EQ(lobby.chatAlerts->chatAlerts().size(), 6u) << "until the two oldest have left";
}

TEST_F(Lobby, theEmblemCoversNoStarOfItsRank) {
    KrLadderRankDisplay& rank = open().mcLadderRankDisplay;
    client.tick(30); // until the stars hang still
    const auto& stars = *rank.find<Container>("mcStarsWindow")->find<Container>("mcStarsStripe");
    ASSERT_GT(stars.childCount(), 0);
    // Both rectangles are measured in the coordinates of the rank display, as positions from
    // different parents could not be compared. With y growing downwards, the stars must begin at
    // or below the emblem's lower edge.
    const Rect emblem = rank.find("mcSizer_rank")->bounds(&rank), shown = stars.bounds(&rank);
    EXPECT_GE(shown.y, emblem.y + emblem.height);
    const Rect drawn = rank.find<Container>("mcRankIconHolder")->bounds(&rank);
    EXPECT_NEAR(drawn.x, emblem.x, 0.01) << "over the middle of the cloth";
}

TEST_F(Lobby, theRankMayDecideHowManyFight) {
    data.generalSettings.set("1v1to2v2transitionRank", 24);
    data.generalSettings.set("minLadderRankForTopRankBattles", 5);
    data.generalSettings.set("topRankBattlesMechsPerPlayer", 3);
    const struct {
        int32_t progress, mechs;
        // Progress 1 is rank 25, short of the transition rank 24, so one mech fights. Progress 4
        // is rank 24 and gives two, as does 10 with rank 23. Progress 11 is rank 1, within the
        // limit of 5, and gives the three of the top ranks.
        bool isTop;
    } cases[]{{1, 1, false}, {4, 2, false}, {10, 2, false}, {11, 3, true}};
    for (const auto& [progress, mechs, isTop] : cases) {
        data.myProfile()->ladderProgress = progress;
        KrScreenMultiPlayerLadder& lobby = open();
        EXPECT_EQ(lobby.fight->getNumberOfMechsPerPlayerInRank(), mechs) << progress;
        EXPECT_EQ(lobby.find("mcTopRanksInfoButton")->isVisible(), isTop) << progress;
        EXPECT_FALSE(lobby.btnSearchForBattle.isVisible());
        client.screens().removeScreen(SCR_MULTIPLAYER_LADDER);
    }
}

TEST_F(Lobby, aPredictionIsTakenWholeOrNotAtAll) {
    KrPVPWinningRewardPredictionData& prediction = *data.pvpWinningRewardPredictionData;
    const Value sent = readJson(R"({"reward": {"gold": 1200}, "highRewardsLeftToday": 3, "nextCycleStartTime": 5000})");
    prediction.updateData(sent);
    EXPECT_EQ(prediction.highRewardsLeftToday(), 0u) << "the feature is off";
    data.generalSettings.set("pvpWinningRewardPredictionEnabled", 1);
    prediction.updateData(sent);
    // This message lacks the count and the cycle time, so it must change nothing: the gold stays
    // 1200 and does not become 7.
    prediction.updateData(readJson(R"({"reward": {"gold": 7}})"));
    EXPECT_EQ(prediction.highRewardsLeftToday(), 3u);
    EXPECT_EQ(prediction.reward()->gold, 1200);
    data.setCurrentTime(4000);
    EXPECT_EQ(prediction.getSecondsUntilNextCycleStart(), 1000u);
    data.setCurrentTime(6000);
    // The cycle started at 5000, and the difference is unsigned, so it has to stop at 0 and not
    // wrap round to a huge number.
    EXPECT_EQ(prediction.getSecondsUntilNextCycleStart(), 0u);

    // A passed cycle start alone does not make a prediction outdated. What counts is whether
    // premium time or a sale has begun or ended since the last update, which is why updateData has
    // to be called again after such a change.
    EXPECT_FALSE(prediction.isOutdated());
    data.shopTables->premiumAccountTime = 7000;
    EXPECT_TRUE(prediction.isOutdated()) << "premium players win more";
    prediction.updateData(sent);
    EXPECT_FALSE(prediction.isOutdated());
    data.setCurrentTime(7000);
    EXPECT_TRUE(prediction.isOutdated());

    KrSalesManager::gi()->setSale(readJson(R"({"id": 1, "startDate": 6000, "duration": 1})"), {});
    prediction.updateData(sent);
    EXPECT_FALSE(prediction.isOutdated());
    // The sale runs one hour from 6000, so it was active at the update at 7000 and is over at
    // exactly 9600.
    data.setCurrentTime(6000 + 3600);
    EXPECT_TRUE(prediction.isOutdated()) << "the sale has ended";
}
}
