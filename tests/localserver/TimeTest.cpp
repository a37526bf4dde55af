/*
 * Moves a simulated clock by minutes, days or years and checks what a player finds on coming back:
 * fuel, harvests, streaks, quests, seasons and the look of the menu. A test closes the link,
 * advances the loop and logs in again, then reads the data of that login; some stay connected,
 * restart the server or replace the world's clock instead. The loop counts in milliseconds, the
 * tests in seconds.
 */
#include "localserver/FuelAndLevels.h"
#include "localserver/Rewards.h"
#include "localserver/players/Seasons.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

namespace {
constexpr double DAY = 86'400;

struct TimeTest : ServerTest {
    TimeTest() {
        account->profile().set("tutorialLevel", 14);
        comeBack();
    }
    Value comeBack() {
        game.emplace(loop, server->gamePort());
        enter(*game, "ranger");
        game->ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        return game->answers.back();
    }
    Value comeBackAfter(double seconds) {
        // The link is closed before the time passes, or the player would be present for the whole
        // span.
        game.reset();
        loop.advance(seconds * 1000);
        return comeBack();
    }

    const Ref<Account> account = server->accounts().named("ranger");
    std::optional<Link> game;
};
}

TEST_F(TimeTest, fuelComesBackAsFastAsTheClientShowsIt) {
    // Spends what is there, so counting starts at 0: 2,400 seconds at 1,200 each give 2, then
    // 1,800 at 900 give 2 more.
    payFuel(*account, account->profile()["battleCredits"].toInt());
    EXPECT_EQ(comeBackAfter(2 * 1200)["playerProfile"]["battleCredits"], 2);
    account->profile().set("tokensSpent", 1); // a supporter's comes sooner
    EXPECT_EQ(comeBackAfter(2 * 900)["playerProfile"]["battleCredits"], 4);
    EXPECT_EQ(comeBackAfter(365 * DAY)["playerProfile"]["battleCredits"], 8) << "and no more";
}

TEST_F(TimeTest, aMissionYieldsGoldAgainAfterEightHours) {
    const auto harvest = [&] {
        const auto answered = game->ask("KRV_HARVEST_MISSION", Value::object({{"missionSlot", 11}}));
        return answered.empty() ? "nothing" : answered.front();
    };
    EXPECT_EQ(harvest(), "KRV_HARVEST_MISSION");
    const double last = account->profile()["mission11LastHarvestDate"].toReal();
    EXPECT_EQ(harvest(), "KRV_HARVEST_MISSION_NOT_READY");
    // The refusal names the earlier harvest, so the failed try hasn't moved the date from which
    // the eight hours count.
    EXPECT_EQ(game->answers.front()["lastHarvestDate"], last);
    comeBackAfter(8 * 3600);
    EXPECT_EQ(harvest(), "KRV_HARVEST_MISSION");
}

TEST_F(TimeTest, aStreakGoesOnDayByDayAndBeginsAnewAfterAYear) {
    const auto streak = [](const Value& data) { return data["dailyLoginStreakBonus"]["dailyLoginStreak"].toInt(); };
    const int32_t before = streak(comeBackAfter(DAY));
    // The streak runs from 1 to 7 and round again: after 3 comes 3 % 7 + 1 = 4, after 7 comes 1.
    EXPECT_EQ(streak(comeBackAfter(DAY)), before % 7 + 1);
    const Value later = comeBackAfter(365 * DAY);
    EXPECT_EQ(streak(later), 1);
    EXPECT_TRUE(later["dailyLoginStreakBonus"]["reward"].isObject());
    EXPECT_FALSE(comeBackAfter(60)["dailyLoginStreakBonus"]["reward"].isObject()) << "once a day";
    // The link stays open for this day. Were it counted as missed, the streak would start at 1
    // again; 2 and not 3 shows that the day itself adds nothing.
    loop.advance(DAY * 1000);
    EXPECT_EQ(streak(comeBackAfter(DAY)), 2) << "the player was still there on the day between";
}

TEST_F(TimeTest, seasonsAndDaysEndWhileNobodyIsThere) {
    account->profile().set("currentSeasonHighestLadderProgress", 64);
    game->ask("KRV_ENTER_MULTIPLAYER_LOBBY");
    game->ask("KRV_QUEST_GET_DATA");
    const double reset = game->answers.at(0)["lastResetTime"].toReal();
    comeBackAfter(30 * DAY);
    game->ask("KRV_ENTER_MULTIPLAYER_LOBBY");
    EXPECT_TRUE(game->answers.at(0)["seasonResult"].isObject());
    game->ask("KRV_QUEST_GET_DATA");
    // Resets lie on a grid of whole days, so the difference is exactly 30 days, whatever the hour
    // of the login.
    EXPECT_EQ(game->answers.at(0)["lastResetTime"], reset + 30 * DAY);
}

TEST_F(TimeTest, aSeasonEndsWhileTheServerIsOff) {
    game.reset();
    // The old server has to be gone before the new one opens the same folder.
    server = nullptr;
    loop.advance(8 * DAY * 1000);
    server = make<LocalServer>(folder / "server");
    EXPECT_TRUE(comeBack()["playerProfile"].isObject());
}

TEST_F(TimeTest, whoPlaysAtMidnightGetsNewQuests) {
    // Ends one second after midnight: at 10:00, 86,400 - 36,000 + 1 = 50,401 seconds are left to
    // go.
    loop.advance((DAY - std::fmod(worldTime(), DAY) + 1) * 1000);
    const auto messages = game->received();
    const auto quests = std::ranges::find(messages, Value("KRV_QUEST_GET_DATA"), [](const Value& message) { return message["cmd"]; });
    ASSERT_NE(quests, messages.end());
    EXPECT_EQ((*quests)["lastResetTime"], worldDay() * DAY);
}

TEST_F(TimeTest, theWorldsClockNeverGoesBack) {
    const double today = worldTime();
    // Takes over a saved state whose latest time lies a day ahead. The world's time goes on from
    // there at the usual pace, instead of standing still until the machine has caught up.
    const WorldClock wasAhead(Value::object({{"latest", today + DAY}})); // when the machine was a day ahead
    EXPECT_EQ(worldTime(), today + DAY);
    loop.advance(10'000);
    EXPECT_EQ(worldTime(), today + DAY + 10);
}

TEST_F(TimeTest, theWorldsClockIsRightAgainWhenTheMachinesIs) {
    constexpr double HOUR = 3600, YEARS = 11 * 365 * DAY;
    const auto machine = [&] { return std::floor(loop.date() / 1000); };
    const auto set = [&](double seconds) { loop.skip(seconds * 1000); };
    game.reset();
    // Each round sets the machine back, lets ten minutes pass and puts it right in two steps. For
    // an hour that is -3,600, then +1,800 and +1,800; the world's time must end where the machine
    // is, without a jump.
    for (const double wrong : {HOUR, YEARS}) {
        const double before = worldTime();
        set(-wrong);
        EXPECT_NEAR(worldTime(), before, 1);
        loop.advance(600'000);
        EXPECT_NEAR(worldTime(), before + 600, 2) << "it goes on meanwhile";
        set(wrong - HOUR / 2); // and then the rest
        set(HOUR / 2);
        EXPECT_NEAR(worldTime(), machine(), 2);
        EXPECT_NEAR(worldTime(), before + 600, 2);

        set(-wrong);
        worldTime();
        // The saved state says that the world was ahead of the machine by this much. Once the
        // machine is right, that lead must go, or the world's time would be an hour or eleven
        // years too late.
        const WorldClock nextStart(Value::object({{"latest", before + 600}, {"ahead", wrong}}));
        set(wrong + 60); // while the game is closed
        EXPECT_NEAR(worldTime(), machine(), 2);
    }
}

TEST_F(TimeTest, everySaleHasItsQuest) {
    account->state.set("ownSale", 2);
    const Value quest = comeBack()["playerSaleQuestData"];
    EXPECT_EQ(quest["questID"], 6001);
    account->did("buyItemBoxes", 5);
    game->ask("KRV_TOKENS_REFRESH");
    EXPECT_TRUE(comeBack()["playerSaleQuestData"]["completed"].toBool());
    // A claim goes by the ID of the player's own quest, not by questID 6001. Repeating it must
    // fail, or the 30 tokens could be had twice.
    const Value claim = Value::object({{"playerQuestID", quest["playerQuestID"]}});
    game->ask("KRV_QUEST_CLAIM_REWARD", claim);
    EXPECT_EQ(game->answers.at(0)["reward"]["tokens"], 30);
    game->ask("KRV_QUEST_CLAIM_REWARD", claim);
    EXPECT_FALSE(game->answers.at(0)["status"].toBool());
}

TEST_F(TimeTest, aLevelBringsRoomForItems) {
    const int32_t before = comeBack()["playerInventorySizeState"]["maxSize"].toInt();
    const Value levelUp = giveReward(*account, Value::object({{"xp", 50'000}}))["levelUpData"];
    EXPECT_GT(levelUp["inventorySlots"].toInt(), before);
    EXPECT_EQ(comeBack()["playerInventorySizeState"]["maxSize"], levelUp["inventorySlots"]);
}

TEST_F(TimeTest, theMenuHasSnowInWinterAlsoAfterNewYearAndLeavesInAutumn) {
    // The setting is itself a text of JSON and has to be parsed once more.
    const auto effect = [](const Value& data) {
        const Value setting = data["general"]["generalSettings"]["snowFlakesData"];
        return setting.isNothing() ? "" : readJson(setting.text())["effect"].toText();
    };
    EXPECT_EQ(effect(comeBack()), "snow") << "on 1 January";
    EXPECT_EQ(effect(comeBackAfter(100 * DAY)), "");
    // 100 and 200 days after 1 January lead to day 301, which is 28 October in a year without a
    // leap day.
    const Value autumn = comeBackAfter(200 * DAY);
    EXPECT_EQ(effect(autumn), "leaves") << "on 28 October";
    EXPECT_THAT(autumn["general"]["generalSettings"]["specialEventImagesData"].toText(), testing::HasSubstr("eventLanterns"));
}

TEST_F(TimeTest, aNewLevelBringsFuelAsTheSettingsSay) {
    Account& apprentice = *server->accounts().named("apprentice");
    const auto fuelAfterLevel = [&] {
        // Starts from 1, so that filling up to 8 differs from adding half, 1 + 4 = 5.
        apprentice.profile().set("battleCredits", 1);
        gainExperience(apprentice, 1000);
        return apprentice.profile()["battleCredits"].toInt();
    };
    EXPECT_EQ(fuelAfterLevel(), 8);
    server->command("set giveHalfBattleCreditsOnLevelUp true");
    EXPECT_EQ(fuelAfterLevel(), 1 + 4);
    const Value before = apprentice.profile()["XP"];
    server->command("set maxXPAllowed " + before.toText());
    fuelAfterLevel();
    EXPECT_EQ(apprentice.profile()["XP"], before);
}
