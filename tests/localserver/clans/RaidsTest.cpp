/*
 * Plays raids through a client link and checks their pay, scores, days, maps and difficulty. A
 * raid is created as a mission, its squares are won one after another, and completing it returns
 * the loot with the new state of the raid. Operator commands set the day and the tier, and the
 * clock of the loop is moved on for what happens overnight or after weeks. In missionStatus, "x"
 * stands for a raid that can be begun, "c" for one under way and "v" for one that is won.
 */
#include "localserver/clans/Raids.h"
#include "localserver/ClientLink.h"
#include "localserver/battle/BattleItem.h"
#include "localserver/missions/Mission.h"
#include "runtime/base/Chance.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

namespace {
// Milliseconds, as the loop counts them: 24 * 60 * 60 * 1000.
constexpr double A_DAY = 86'400'000;

struct RaidsTest : ServerTest {
    RaidsTest() {
        // A fixed seed makes maps, enemies and rivals the same in each run, which the comparisons
        // of levels and scores below rely on.
        seedChance(1);
        server->command("raid week");
        server->command("raid rests");
        enter(game, "ranger");
    }
    ~RaidsTest() override { setChance({}); }

    Account& account() { return *server->accounts().named("ranger"); }
    Value data() {
        game.ask("KRV_RAID_GET_DATA");
        return game.answers.at(0)["raidData"];
    }
    // The result is a view of text in the stored answer, so use it before the next request
    // replaces the answers.
    std::string_view create() {
        game.ask("KRV_MISSION_CREATE", Value::object({{"isRaid", true}}));
        return game.answers.at(0)["cmd"].text();
    }
    /// How its battles are won is another story.
    Value win() {
        EXPECT_EQ(create(), "KRV_MISSION_CREATE");
        // Goes through the whole map once for each kind of square, so that all squares of one kind
        // are done before the first of the next, wherever they lie.
        for (const char kind : {'J', 'T', 'M', 'B', 'L'})
            for (int32_t position = 1; std::cmp_less_equal(position, account().mission["squares"].size()); ++position) {
                // Positions count from 1 and the list from 0: position 1 is squares[0].
                if (!account().mission["squares"][position - 1].text().starts_with(kind)) continue;
                // The victory has to be entered before progress is reported for the square, as no
                // battle is fought here.
                Mission(account()).battleWon(position);
                game.ask("KRV_MISSION_ADD_PROGRESS", Value::object({{"position", position}}));
            }
        game.ask("KRV_MISSION_COMPLETE");
        return game.answers.at(0);
    }
    // Turns the list of entries into an object by type, so that a test can ask for "gold"
    // directly. No loot gives an object of size 0.
    Value lootOf(const Value& message) {
        Value loot = Value::object();
        for (const Value& entry : message["lootData"].items()) loot.set(entry["type"].text(), entry["amount"]);
        return loot;
    }
    // Takes the highest level among the items of all enemy mechs. The tier is set to 6 each time,
    // so two results differ only by what the test changed in the player's equipment.
    int32_t levelOfEnemies() {
        server->command("raid tier ranger 6");
        const Value enemies = data()["enemies"];
        int32_t highest = 0;
        for (const Value& mech : enemies["ME"].items())
            for (const Value& item : mech.items()) highest = std::max(highest, BattleItem::find(item["itemID"].toInt())->level);
        return highest;
    }
    // The link is closed before time passes, so the days go by without the player. From then on
    // tests have to use next, since data(), create() and win() still speak through the closed one.
    void comeBackAfter(int days) {
        game.socket->close();
        loop.advance(days * A_DAY);
        next.emplace(loop, server->gamePort());
        enter(*next, "ranger");
    }

    Link game{loop, server->gamePort()};
    std::optional<Link> next;
};
}

TEST_F(RaidsTest, paysForTheFirstVictoryOfADayAndOpensTheNextTier) {
    EXPECT_EQ(data()["missionStatus"], "x");
    const Value first = win();
    EXPECT_EQ(lootOf(first)["gold"], 2000);
    EXPECT_EQ(first["raidData"]["missionStatus"], "v");
    const int32_t score = first["raidData"]["currentLevelHighestScore"].toInt();
    EXPECT_EQ(score, 2000) << "nobody was hurt";
    // A second victory on the same day is allowed but has no loot.
    EXPECT_EQ(lootOf(win()).size(), 0u);
    game.ask("KRV_RAID_GET_LEADERBOARD", Value::object({{"currentLeaderboard", true}}));
    EXPECT_EQ(game.answers.at(0)["data"][0]["score"], score) << "the day's best counts, not the sum";
    comeBackAfter(1);
    next->ask("KRV_RAID_GET_DATA");
    const Value raid = next->answers.at(0)["raidData"];
    EXPECT_EQ(raid["currentLevel"], 1);
    EXPECT_EQ(raid["currentLevelHighestScore"], 0);
    EXPECT_EQ(raid["attemptedLevel"], -1) << "the menu points at the new mission, whatever came of the last one";
}

TEST_F(RaidsTest, whoeverIsThereAtMidnightHearsOfTheNewMission) {
    win();
    // Discards what has come so far, so that the state found below can only be one that the server
    // sent unasked when the day changed.
    game.received();
    loop.advance(A_DAY);
    Value raid;
    for (const Value& message : game.received())
        if (message["cmd"] == "KRV_RAID_GET_DATA") raid = message["raidData"];
    EXPECT_EQ(raid["missionStatus"], "x");
    EXPECT_EQ(raid["currentLevel"], 1);
    EXPECT_EQ(raid["raidDay"], 1);
}

TEST_F(RaidsTest, isGivenUpWithoutLoss) {
    // Set before the raid is created, so that a raid which used up the bonus, at its start or at
    // its end, would be noticed.
    account().profile().set("nextMissionBonus", 1);
    create();
    EXPECT_EQ(data()["missionStatus"], "c");
    game.ask("KRV_MISSION_REVIVE");
    EXPECT_EQ(game.answers.at(0)["cmd"], "KRV_MISSION_GET_DATA") << "nobody gets up again in a raid";
    game.ask("KRV_MISSION_ABORT");
    EXPECT_EQ(game.answers.at(0)["raidData"]["missionStatus"], "x");
    EXPECT_EQ(account().profile()["nextMissionBonus"], 1) << "which is for a mission of the campaign";
    create();
    // Only one mission can be under way. The raid gives way to the new one and may be begun again,
    // so the attempt isn't lost.
    game.ask("KRV_MISSION_CREATE", Value::object({{"storyID", 0}, {"missionSlot", 0}, {"mode", 0}}));
    EXPECT_EQ(data()["missionStatus"], "x") << "a mission of the campaign took its place";
    // Days count from 0, so this is the seventh of the week.
    server->command("raid day 6");
    EXPECT_EQ(create(), "KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS") << "the day of rest";
}

TEST_F(RaidsTest, paysForTheWeekWheneverThePlayerComesBack) {
    win();
    // Three weeks later the raid he took part in is long over, but its rank and reward are still
    // kept for him.
    comeBackAfter(21);
    const int32_t gold = account().profile()["gold"].toInt();
    next->ask("KRV_RAID_GET_DATA");
    const Value raid = next->answers.at(0)["raidData"];
    EXPECT_EQ(raid["lastRaidRank"], 1);
    EXPECT_EQ(raid["lastRaidReward"]["gold"], 60'000);
    // The second claim must add nothing, which the exact sum below shows.
    for (int time = 0; time < 2; ++time) next->ask("KRV_RAID_CLAIM_REWARD");
    EXPECT_EQ(account().profile()["gold"], gold + 60'000);
    next->ask("KRV_RAID_GET_DATA");
    EXPECT_TRUE(next->answers.at(0)["raidData"]["lastRaidReward"].isNothing());
}

/// Most players have one good mech, and two that help it.
TEST_F(RaidsTest, measuresItsEnemiesByTheWholeTeam) {
    const int32_t ofEquals = levelOfEnemies();
    weakenFriendsOfFirstMech(account());
    // Multiplies first, as 2 / 3 alone would be 0 in whole numbers. From level 30 the bound is 20,
    // so 19 is the highest that passes.
    EXPECT_LT(levelOfEnemies(), ofEquals * 2 / 3);
}

/// Whoever finds a great weapon for a weak body had won a tier that he loses from then on.
TEST_F(RaidsTest, isNoHarderWithWeaponsThatAreFarBetterThanTheBody) {
    const int32_t ofEquals = levelOfEnemies();
    Value& inventory = account().state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i) {
        const BattleItem* item = BattleItem::find(inventory[i]["itemID"].toInt());
        // Puts the first item of the same chain in place of each torso. Weapons keep their level,
        // which makes the gap between them and the body.
        if (item->type == "torso") inventory.at(i).set("itemID", BattleItem::ofChain(item->chain, 1)->id);
    }
    EXPECT_LT(levelOfEnemies(), ofEquals / 2);
}

/// Newcomers have one mech, and come to the tiers for two within days. The second one is weak at first. Whoever leaves his others behind
/// has no advantage.
TEST_F(RaidsTest, isEasierForNewcomers) {
    // The multiplier is read from a mission under way, so one is created for the tier first.
    const auto difficulty = [this](std::string_view tier) {
        server->command("raid tier ranger " + std::string(tier));
        create();
        return Mission(account()).place().terms()["difficultyMultipliers"].toReal();
    };
    const double ofOne = difficulty("1"), ofTwo = difficulty("3");
    Value& inventory = account().state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i)
        if (inventory[i]["equipped"].toInt() > 1) inventory.at(i).set("equipped", 0);
    EXPECT_EQ(difficulty("3"), ofTwo);
    account().profile().set("level", 9);
    // The level alone changes from here on, and the results for tier 3 have to rise with it: least
    // at level 9, more at 12, most at the level the account had.
    const double atFirst = difficulty("3");
    EXPECT_LT(difficulty("1"), ofOne);
    account().profile().set("level", 12);
    EXPECT_GT(difficulty("3"), atFirst);
    EXPECT_LT(difficulty("3"), ofTwo);
}

TEST_F(RaidsTest, isAsHardForWhoBeginsAtTheEndOfAWeek) {
    const auto bossOn = [this](int day) {
        server->command("raid day " + std::to_string(day));
        server->command("raid tier ranger 1");
        return data()["enemies"]["BS"];
    };
    // The boss depends on the tier, not on the day: who begins on day 4 meets the one that others
    // met on day 0.
    EXPECT_EQ(bossOn(4), bossOn(0));
}

TEST_F(RaidsTest, hasAnotherMapThanYesterday) {
    std::map<int, Value> yesterday, today; // by tier
    for (int day = 0; day < 6; ++day, yesterday = today)
        for (int tier = 1; tier <= day + 1; ++tier) {
            server->command("raid day " + std::to_string(day));
            server->command("raid tier ranger " + std::to_string(tier));
            today[tier] = data()["mapLayout"]["layout"]["layout"];
            EXPECT_NE(today[tier], yesterday[tier]) << "whoever lost tier " << tier;
            EXPECT_NE(today[tier], yesterday[tier - 1]) << "whoever won tier " << tier - 1;
        }
}

TEST_F(RaidsTest, hasABoardOfWhatMadeUpPlayersHaveDone) {
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    server->command("raid day 3");
    Link watcher(loop, server->gamePort());
    enter(watcher, "ranger");
    watcher.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    loop.advance(120'000);
    watcher.ask("KRV_RAID_GET_LEADERBOARD", Value::object({{"currentLeaderboard", true}}));
    const Value board = watcher.answers.at(0)["data"];
    ASSERT_GT(board.size(), 10u);
    for (size_t place = 1; place < board.size(); ++place) EXPECT_LE(board[place]["score"].toInt(), board[place - 1]["score"].toInt());
    // At most one tier is won a day, so nobody can be beyond level 3 on day 3.
    EXPECT_LE(board[0]["level"].toInt(), 3);
    watcher.ask("KRV_RAID_GET_LEADERBOARD", Value::object({{"currentLeaderboard", false}}));
    EXPECT_GT(watcher.answers.at(0)["data"].size(), 10u) << "there was one before this world began, too";
    watcher.socket->close();
    // Moves on by a full week, so that the board asked for as the previous one is the week that
    // was watched above.
    loop.advance(7 * A_DAY);
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    next.ask("KRV_RAID_GET_LEADERBOARD", Value::object({{"currentLeaderboard", false}}));
    EXPECT_GT(next.answers.at(0)["data"][0]["level"].toInt(), 3) << "they have gone on while nobody was here";
}
