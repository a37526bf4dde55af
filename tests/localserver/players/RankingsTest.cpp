/*
 * Checks the text form of a replay against a battle played by hand, then asks a running server for
 * rankings, searches and stored replays. A replay is two kinds of text that belong together:
 * actions parted by '_' and, for each side, statuses parted by 'X', where the status at index n is
 * the state after action n. The server tests go through one link that has entered as ranger, and
 * some of them change ranger's account directly between two requests.
 */
#include "localserver/players/Rankings.h"
#include "localserver/battle/ArenaReplay.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

#include <ranges>

using testing::ElementsAre;
using testing::StartsWith;

namespace {
BattleItem item(std::string_view json) { return BattleItem(readJson(json)); }
const BattleItem TORSO = item(R"({"type": "torso", "HPBase": 40, "energyBase": 50, "energyAddon": 20, "heatBase": 50, "heatAddon": 20})");
const BattleItem CANNON = item(R"({"type": "sideWeapon", "damageBase": 30, "rangeAddon": 9})");

// All mechs of a side are copies of one, each with 40 hit points, so a cannon that does 30 needs
// two shots for each.
Battle::Side side(int32_t step, size_t mechs) {
    return {.mechs = std::vector(mechs, BattleMech({{"torso", &TORSO}, {"sideWeapon1", &CANNON}})), .step = step};
}
// A separator at the very end leaves an empty last part, so the number of parts shows whether
// something was written behind the last one. An empty text has no parts at all.
std::vector<std::string> partsOf(const Value& text, char end) {
    std::vector<std::string> parts;
    for (const auto part : text.text() | std::views::split(end)) parts.emplace_back(part.begin(), part.end());
    return parts;
}
}

TEST(ArenaReplay, showsWhoFallsBeforeTheNextOneComes) {
    Battle battle(10, side(7, 1), side(2, 2)); // the first one on the right, which replays turn round
    ArenaReplay replay;
    replay.begin(battle);
    const TurnAction fire{.kind = TurnAction::Kind::Fire, .slot = "sideWeapon1"};
    battle.act(0, fire);
    battle.act(1, {});
    battle.act(1, {});
    battle.act(0, fire);
    for (const auto& call : battle.takeCalls()) replay.add(call);
    replay.addQuit(1);
    const Value texts = replay.texts();
    // Sides count from 1 here, so addQuit(1) becomes "2-QU". The two empty actions are the "SH"
    // entries, and "1-OS-2" stands between the fatal shot and the quit though no action of the
    // test asks for it.
    EXPECT_EQ(texts["actions"], "1-FW-S-1_2-SH_2-SH_1-FW-S-1_1-OS-2_2-QU");
    const auto statuses = partsOf(texts["status2"], 'X');
    ASSERT_EQ(statuses.size(), 7u) << "one before the first action, one after each, and nothing behind the last";
    // The step is mirrored: side 1 stands on step 2 of 0 to 9, which is written as 9 - 2 = 7.
    EXPECT_THAT(statuses[0], StartsWith("2_40_0_50_0_0_7_0_0_"));
    EXPECT_THAT(statuses[1], StartsWith("2_10_"));
    // Hit points aren't cut off at zero: 40 - 30 = 10 after the first shot, 10 - 30 = -20 after
    // the second. Only the status after that shows the next mech with its 40.
    EXPECT_THAT(statuses[4], StartsWith("0_-20_"));
    EXPECT_THAT(statuses[5], StartsWith("0_40_"));
    EXPECT_EQ(partsOf(texts["status1"], 'X').size(), statuses.size());
}

struct RankingsTest : ServerTest {
    RankingsTest() : game(loop, server->gamePort()) { enter(game, "ranger"); }
    const Value& ask(const char* name, const Value& request = Value::object()) {
        game.ask(name, request);
        return game.answers.at(0);
    }
    Link game;
};

TEST_F(RankingsTest, everybodyHasAPlace) {
    const Value rankings = ask("KRV_LOBBY_RANKING_LIST");
    const Value players = rankings["rankings"]["rankedPlayers"], clans = rankings["clanRankings"]["rankedClans"];
    ASSERT_GT(players.size(), 30u);
    bool hasUser = false;
    for (size_t i = 0; i < players.size(); ++i) {
        EXPECT_EQ(players[i]["rank"], uint32_t(i + 1));
        // The first player is compared with himself, as i - 1 would wrap round at 0. Equal points
        // are allowed.
        EXPECT_LE(players[i]["rankedValue"].toUint(), players[i == 0 ? 0 : i - 1]["rankedValue"].toUint());
        hasUser |= players[i]["playerID"] == server->accounts().named("ranger")->id;
    }
    EXPECT_TRUE(hasUser);
    EXPECT_LT(rankings["onlineRankingList"].size(), players.size());
    EXPECT_GT(clans.size(), 3u);
    for (const Value& clan : clans.items()) EXPECT_GT(clan["members"].toUint(), 0u) << clan;
}

TEST_F(RankingsTest, everybodyDropsWhenASeasonBegins) {
    const auto points = [&](const char* list, const char* part) {
        return ask("KRV_LOBBY_RANKING_LIST")[list][part][0]["rankedValue"].toUint();
    };
    const auto ownPoints = [&] { return findPlayer(*server, server->accounts().named("ranger")->id)->arenaPoints(); };
    // Ranger visits the arena before the season is ended, so that he takes part in the one that
    // the command brings to its end.
    ask("KRV_ENTER_MULTIPLAYER_LOBBY");
    server->command("season 1");
    const uint32_t player = points("rankings", "rankedPlayers"), clan = points("clanRankings", "rankedClans"), own = ownPoints();
    loop.advance(2000);
    // Read before the next visit, because his points must drop with the passing of the season and
    // not only once he comes back.
    const uint32_t ownBeforeVisit = ownPoints();
    EXPECT_LT(ownBeforeVisit, own);
    ask("KRV_ENTER_MULTIPLAYER_LOBBY");
    EXPECT_NEAR(ownPoints(), ownBeforeVisit, 50) << "a step of the ladder";
    EXPECT_LT(points("rankings", "rankedPlayers"), player);
    EXPECT_LT(points("clanRankings", "rankedClans"), clan);
}

TEST_F(RankingsTest, findsPlayersByNameOrNumber) {
    // The space in front and the capitals must not matter, and a playerID of 0 leaves the search
    // to the name.
    const Value found = ask("KRV_LOBBY_SEARCH_FOR_PLAYER", Value::object({{"playerID", 0}, {"playerName", " IRON"}}));
    ASSERT_GT(found["playersData"].size(), 0u);
    const Value first = found["playersData"][0];
    EXPECT_THAT(first["name"].toText(), testing::HasSubstr("Iron"));
    EXPECT_EQ(ask("KRV_LOBBY_SEARCH_FOR_PLAYER", Value::object({{"playerID", first["playerID"]}}))["playersData"].size(), 1u);
    // Blank names have to fail by themselves, since an empty text is contained in every name and
    // would find everybody.
    for (const char* name : {"", "  ", "nobody at all", "ranger"}) // who asks is left out
        EXPECT_EQ(ask("KRV_LOBBY_SEARCH_FOR_PLAYER", Value::object({{"playerName", name}}))["cmd"], "KRV_LOBBY_SEARCH_FOR_PLAYER_FAILED");
}

TEST_F(RankingsTest, keepsReplaysOfWhatWasFought) {
    const auto replaysOf = [&](uint32_t id) { return ask("KRV_LOBBY_GET_PLAYER_REPLAYS", Value::object({{"playerID", id}}))["replays"]; };
    const Value replays = replaysOf(madeUpPlayers().back().id);
    ASSERT_EQ(replays.size(), 5u);
    for (const Value& replay : replays.items()) {
        const size_t actions = partsOf(replay["actions"], '_').size();
        EXPECT_EQ(partsOf(replay["status1"], 'X').size(), actions + 2);
        // The second field holds the hit points. The status at index actions is the one after the
        // last action; with 6 actions there are 8 parts, and the part at index 7 isn't read.
        const auto fell = [&](const char* status) { return std::stoi(partsOf(partsOf(replay[status], 'X').at(actions), '_').at(1)) <= 0; };
        EXPECT_NE(fell("status1"), fell("status2")) << "one of them has lost";
    }
    // Asking twice must give the same replays, not newly made ones.
    EXPECT_EQ(replaysOf(madeUpPlayers().back().id), replays);
    EXPECT_TRUE(replaysOf(12345).isAbsent());

    const Ref<Account> ranger = server->accounts().named("ranger");
    // The old progress is kept aside and put back below, because the last check needs the account
    // as it was.
    const Value progress = std::exchange(ranger->profile().at("ladderProgress"), Value(1));
    EXPECT_EQ(replaysOf(ranger->id).size(), 0u) << "has fought in clan wars only";
    ranger->profile().set("ladderProgress", progress);
    EXPECT_EQ(replaysOf(ranger->id).size(), 5u) << "from before the archive";

    const auto byCode = [&](const char* code) { return ask("KRV_LOBBY_GET_REPLAY_BY_CODE", Value::object({{"code", code}}))["replays"]; };
    // 0x186a0 is 100000. Small and capital letters are alike, and the letter o passes for a zero,
    // which it is easily mistaken for.
    for (const char* code : {"186a0", "186ao", "186AO"}) EXPECT_EQ(byCode(code)[0]["replayID"], 7100000) << code;
    EXPECT_TRUE(byCode("FFFFF").isAbsent());
}
