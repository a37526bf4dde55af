/*
 * Lets arena seasons end and checks what the next visit reports and pays, and also how wins and
 * quests are counted. A test sets progress in ranger's profile, ends the season with a server
 * command, moves the clock on by 2000 milliseconds and visits again. The visit's answer is then
 * compared with the account on the server, since both must tell the same.
 */
#include "localserver/players/WinRewards.h"
#include "tests/localserver/ServerTest.h"

namespace {
struct ArenaVisit : ServerTest {
    ArenaVisit() { enter(game, "ranger"); }
    // Goes through all answers, as others may come along with the one looked for. The result is
    // absent when no season has ended since the last visit.
    Value visit() {
        game.ask("KRV_ENTER_MULTIPLAYER_LOBBY");
        for (const Value& answer : game.answers)
            if (answer["cmd"] == "KRV_ENTER_MULTIPLAYER_LOBBY") return answer["seasonResult"];
        ADD_FAILURE() << "no answer";
        return {};
    }
    Ref<Account> account() const { return server->accounts().named("ranger"); }
    int32_t progressOf(std::string_view quest) { return account()->state["questBook"]["progress"][quest].toInt(); }

    Link game{loop, server->gamePort()};
};
}

TEST_F(ArenaVisit, aSeasonPaysOnceWhenItHasEnded) {
    EXPECT_TRUE(visit().isAbsent());
    account()->profile().set("currentSeasonHighestLadderProgress", 64);
    account()->profile().set("ladderProgress", 60);
    const size_t items = account()->state["inventory"].size();
    server->command("season 1");
    loop.advance(2000);

    const Value result = visit();
    EXPECT_EQ(result["highestLadderProgress"], 64);
    // Going on from the current 60, not from the highest 64, 45 is three quarters.
    EXPECT_EQ(result["newLadderProgress"], 45);
    EXPECT_EQ(result["gachaMachineIDs"].size(), 1u) << "rank 10";
    ASSERT_EQ(result["rewards"].size(), 1u);
    // The items named in the answer must be in the inventory already; the client has nothing to
    // claim.
    EXPECT_EQ(account()->state["inventory"].size(), items + result["rewards"][0]["items"].size());
    EXPECT_EQ(account()->profile()["ladderProgress"], 45);
    EXPECT_EQ(progressOf("4"), 1) << "a box is a box, wherever it comes from";
    EXPECT_TRUE(visit().isAbsent());
    game.ask("KRV_LOBBY_GET_PLAYER_STATISTICS", Value::object({{"playerID", account()->id}}));
    EXPECT_EQ(game.answers.at(0)["statistics"]["highestLadderProgress"], 64) << "an achievement isn't taken back";
}

TEST_F(ArenaVisit, eachOfASeasonsRegularBoxesHasAnExtraCardForAVideo) {
    visit();
    for (const char* progress : {"ladderProgress", "currentSeasonHighestLadderProgress"}) account()->profile().set(progress, 40);
    server->command("season 1");
    loop.advance(2000);
    const size_t boxes = visit()["rewards"].size();
    ASSERT_EQ(boxes, 3u) << "rank 15";
    // Goes one video further than there are boxes: with 3 boxes the fourth must be refused. A
    // minute passes before each.
    for (size_t watched = 1; watched <= boxes + 1; ++watched) {
        loop.skip(60'000);
        const auto answer = game.ask("KRV_REWARD_VIDEO_WATCHED", Value::object({{"placement", "Open_Box_Extra_Card"}}));
        EXPECT_EQ(answer.front() == "KRV_REWARD_VIDEO_WATCHED", watched <= boxes) << watched;
    }
}

TEST_F(ArenaVisit, whoFightsNoBattleInASeasonKeepsTheRankThatHeBeganItWith) {
    account()->profile().set("ladderProgress", 60);
    visit();
    // Without battles the progress a season starts with is also its highest. So the second season
    // reports the 45 left by the first, and the third 33, three quarters of 45 rounded down.
    for (const int32_t highest : {64, 45, 33}) {
        server->command("season 1");
        loop.advance(2000);
        EXPECT_EQ(visit()["highestLadderProgress"], highest);
    }
}

TEST_F(ArenaVisit, aSeasonIsToldAgainWhereTheAnswerMayHaveGotLost) {
    account()->profile().set("ladderProgress", 60);
    visit();
    server->command("season 1");
    loop.advance(2000);
    const Value result = visit();
    const size_t items = account()->state["inventory"].size();
    // The first new link stays 20 seconds, too short to count as having heard the result, so the
    // second is told again. That one stays 60 seconds, after which the result is dropped from the
    // account.
    for (const double seconds : {20, 60}) {
        game.socket->close();
        // Gives the server time to notice that the link is gone before the same player enters
        // again.
        loop.advance(1000);
        Link next{loop, server->gamePort()};
        enter(next, "ranger");
        next.ask("KRV_ENTER_MULTIPLAYER_LOBBY");
        EXPECT_EQ(next.answers.at(0)["seasonResult"]["rewards"], result["rewards"]) << seconds;
        EXPECT_EQ(next.answers.at(0)["seasonResult"]["isCounted"], true);
        loop.advance(seconds * 1000);
        EXPECT_EQ(account()->state.has("seasonResult"), seconds < 25) << "the server may end together with the game";
        next.socket->close();
        loop.advance(1000);
    }
    EXPECT_EQ(account()->state["inventory"].size(), items) << "and paid once";
    Link last{loop, server->gamePort()};
    enter(last, "ranger");
    last.ask("KRV_ENTER_MULTIPLAYER_LOBBY");
    EXPECT_TRUE(last.answers.at(0)["seasonResult"].isAbsent()) << "somebody has heard it";
}

TEST_F(ArenaVisit, theFirstWinsOfADayPayMore) {
    Account& player = *account();
    const int32_t before = player.state["arenaCoins"].toInt();
    EXPECT_EQ(predictWinReward(player)["highRewardsLeftToday"], 5);
    for (int win = 0; win < 6; ++win) payForBattle(player, true);
    // Five wins bring 20 coins each and the sixth only 5, which makes 105.
    EXPECT_EQ(player.state["arenaCoins"].toInt() - before, 5 * 20 + 5);
    EXPECT_EQ(predictWinReward(player)["highRewardsLeftToday"], 0);
    // With another day stored, the used-up count no longer holds and all five are back.
    player.state.at("highRewards").set("day", 0);
    EXPECT_EQ(predictWinReward(player)["highRewardsLeftToday"], 5);
}

TEST_F(ArenaVisit, questsCountWhatPlayersDo) {
    game.ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 2}, {"amount", 1}, {"clientCostTokens", 150}}));
    const int32_t boxes = progressOf("4"), tokens = progressOf("1049");
    EXPECT_EQ(boxes, 1);
    EXPECT_GT(tokens, 0);
    game.ask("KRV_LOBBY_FUSION_MULTIPLE_ITEMS", Value::object({{"targetPlayerItemID", 78}, {"sourcePlayerItemIDs", Value::list({89})}}));
    EXPECT_EQ(progressOf("3"), 1);
    // This quest keeps the level itself, so a single fusion may bring it above 1, unlike the count
    // of fusions just before.
    EXPECT_GT(progressOf("1060"), 1) << "the level that it has reached";
    EXPECT_GT(progressOf("1073"), 0) << "hit points of a mech";
}
