/*
 * Fights clan bosses through a client link to a server inside the test, and reads the clan, boss
 * and accounts directly to see what came of it. The usual path is start(), which asks for a
 * battle, then report(), which tells its result from the answer that start() left on the link, so
 * nothing may be asked on that link in between. Battles led by the server need no report, and
 * other tests skip the battle and hand damage to ClanBosses themselves. Time moves only when a
 * test moves it, and that brings on payment, escape and the next boss.
 */
#include "localserver/ClientLink.h"
#include "localserver/WorldClock.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

namespace {
// In milliseconds, as loop.advance() wants it; passWorldTime() is given seconds instead.
constexpr double A_DAY = 86'400'000;

/// A clan of ranger and rival, whose boss has come today and wants no tickets.
struct ClanBossTest : ServerTest {
    // The order matters: chance is seeded before anything is drawn from it, and the clan must
    // exist before its settings and boss can be changed. Joining is opened first, so that asking
    // makes rival a member at once instead of leaving a request. The last line takes the messages
    // that all this has caused.
    ClanBossTest() {
        seedChance(1);
        server->command("boss arrives");
        enter(ranger, "ranger");
        ranger.ask("KRV_CLAN_CREATE", Value::object({{"name", "Ash and Oak"}}));
        clanID = ranger.answers[0]["clanData"]["clanID"].toUint();
        clan().settings.joining = Clan::Joining::Open;
        server->act("join", [&] { server->area<Clans>().ask(account("rival").id, clanID); });
        clan().boss->ticketsRequired = 0;
        ranger.received();
    }
    // Seeded chance doesn't belong to the fixture object, so it has to be given back here or it
    // would reach into the next test.
    ~ClanBossTest() override { setChance({}); }

    // Looked up anew at each call, so it also works after a test has replaced the server.
    Clan& clan() { return server->area<Clans>().change(clanID); }
    void letMadeUpPlayersJoin() {
        server->act("join", [&] {
            for (const WorldPlayer& player : madeUpPlayers()) server->area<Clans>().ask(player.id, clanID); // until it is full
        });
    }
    int32_t damageOf(std::string_view name) { return clan().boss->member(account(name).id).damage; }

    // The text belongs to the last answer on the link, so compare it before asking anything else.
    std::string_view start(bool isOnServer = false) {
        ranger.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"isClanBoss", true}, {"isOnlineBattle", isOnServer}}));
        return ranger.answers.back()["cmd"].text();
    }
    /// As an honest client tells it, with that damage a shot and two shots in each turn.
    Value report(int32_t damage, int turns = 3) { return report(ranger, ranger.answers.back(), damage, turns); }
    // Takes the link and the start answer separately, so that a battle can be reported over
    // another link than the one it began on. The damage told is turns * 2 * damage: with 50 a shot
    // and three turns, 300.
    Value report(Link& link, const Value& started, int32_t damage, int turns = 3) {
        Value equipment = Value::list(), hits = Value::list();
        // The computer's equipment is repeated from the start answer, every item of its first mech
        // as equipped, so the report agrees with what the server has handed out.
        for (const Value& item : started["computerMechStructures"][0]["items"].items())
            equipment.add(Value::object({{"itemID", item["itemID"]}, {"equipped", 1}}));
        std::string replay;
        for (int turn = 0; turn < turns; ++turn) {
            // Turns are joined by "_" with none in front of the first. Each turn has two FW
            // entries, which must match the two hits added below.
            replay += std::string(turn > 0 ? "_" : "") + "1-FW-S1_1-FW-S2_2-SH";
            for (const int32_t weapon : {3, 4}) hits.add(Value::object({{"playerItemID", weapon}, {"damage", damage}}));
        }
        // The clock moves before the report is sent, so three turns have taken 15 seconds by the
        // time the server hears of them.
        loop.advance(turns * 5000);
        const Value told = Value::object({{"computerEquipment", equipment}, {"playerDamage", hits}, {"replay", replay}});
        link.ask("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER",
                 Value::object({{"computerBattleID", started["computerBattleID"]}, {"battleReport", told}}));
        return link.answers.back();
    }

    Link ranger{loop, server->gamePort()};
    uint32_t clanID = 0;
};
}

TEST_F(ClanBossTest, remembersWhatEverybodyHasDealt) {
    // Small enough to be used up in this test: the first report takes 300 and leaves 200 for the
    // next battles.
    clan().boss->hitPoints = 500;
    ASSERT_EQ(start(), "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
    const Value result = report(50);
    EXPECT_EQ(result["clanBossDamageDealt"], 300);
    EXPECT_EQ(result["clanData"]["bossHP"], 200);
    EXPECT_EQ(report(50)["clanBossDamageDealt"].toInt(), 0) << "a battle is told of once";

    start();
    // Such damage is refused as a whole, and none of it is in the sum of 500 below.
    EXPECT_FALSE(report(100'000)["isBattleLegal"].toBool());
    start();
    // Lowered after the start on purpose. The report tells of 300, the boss had 200 when the
    // battle began and has 10 now; the limit is the 200 from the beginning.
    clan().boss->hitPoints = 10; // others are faster, and take nothing away from the player
    EXPECT_EQ(report(50)["clanBossDamageDealt"], 200) << "more hit points there weren't";
    // 300 from the first battle and 200 from the last.
    EXPECT_EQ(damageOf("ranger"), 500);
    EXPECT_EQ(start(), "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
}

TEST_F(ClanBossTest, isNoReasonToWaitForWhoFightsIt) {
    // Asks the lobby anew each time, since the answer has to change with the start and the end of
    // the battle.
    const auto canBeInvited = [&] { return server->area<ArenaLobby>().canFight(account("ranger").id, 1); };
    EXPECT_TRUE(canBeInvited());
    start();
    EXPECT_FALSE(canBeInvited());
    report(50);
    EXPECT_TRUE(canBeInvited());
}

TEST_F(ClanBossTest, givesEverybodySomeBattlesADay) {
    // None of the three is finished, so it is the start that counts against the day's number.
    for (int battle = 0; battle < 3; ++battle) EXPECT_EQ(start(), "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
    EXPECT_EQ(start(), "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
    loop.advance(A_DAY);
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    EXPECT_THAT(next.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"isClanBoss", true}})),
                ElementsAre("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"));
}

TEST_F(ClanBossTest, countsWhatWasDealtInABattleThatTheServerLeads) {
    // Here the client sends single moves and never a report, so the damage can only come from what
    // the server itself has reckoned.
    ASSERT_EQ(start(true), "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
    for (int turn = 0; turn < 6; ++turn) {
        ranger.ask("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", "sideWeapon1"}}));
        ranger.ask("KRV_BATTLE_MOVE_MECH_TO_STEP", Value::object({{"targetStep", 4}, {"motionType", "walk"}}));
        ranger.ask("KRV_BATTLE_SHUTDOWN");
        loop.advance(5000);
    }
    // The maximum stands for the hit points before the battle, as nobody else has fought this
    // boss.
    const int32_t before = clan().boss->hitPointsMax;
    ranger.socket->close(); // whoever leaves has dealt it all the same
    // The server has to notice the closed socket before the damage can be read.
    loop.settle();
    EXPECT_GT(damageOf("ranger"), 0);
    EXPECT_EQ(clan().boss->hitPoints, before - damageOf("ranger"));
}

TEST_F(ClanBossTest, tellsWhoClosedTheGameOrLostTheLinkInABattleThatItIsOver) {
    const auto closeGame = [&] {
        // The old server must be gone before the new one opens the same folder, which a plain
        // assignment wouldn't ensure: it would build the new one first. Requests then have to
        // trust the new certificate.
        server = nullptr;
        server = make<LocalServer>(folder / "server");
        HttpRequest::trust(server->certificate());
    };
    // Returns a copy, read from whichever server is running at the moment.
    const auto news = [&] { return account("ranger").state["notificationsData"]; };
    start();
    report(100);
    closeGame();
    EXPECT_EQ(news().size(), 0u) << "it had ended";
    {
        // Two links of the same player: the second login finds the battle of the first still open
        // and gets the notice. Closing the game afterwards must not add another.
        Link game(loop, server->gamePort()), again(loop, server->gamePort());
        enter(game, "ranger");
        game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"isClanBoss", true}}));
        enter(again, "ranger");
        again.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        EXPECT_EQ(news().size(), 1u);
        closeGame();
    }
    EXPECT_EQ(news().size(), 1u) << "told once";
    account("ranger").state.set("notificationsData", Value::list());
    // Two battles have been started by now and the loop starts two more, which would be one above
    // the three of a day.
    account("ranger").state.set("clanBossBattlesToday", 0);
    for (const bool isOnServer : {false, true}) {
        Link game(loop, server->gamePort());
        enter(game, "ranger");
        game.ask("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", Value::object({{"isClanBoss", true}, {"isOnlineBattle", isOnServer}}));
        ASSERT_EQ(game.answers.back()["cmd"], "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
        closeGame();
        // The list isn't emptied between the rounds, so the battle told by the client leaves one
        // notice and the one led by the server makes it two.
        ASSERT_EQ(news().size(), isOnServer ? 2u : 1u);
        EXPECT_EQ(news()[0]["kind"], "titanFightEnded");
    }
}

/// Whoever closes the game in a battle tells of it at the next login, when the server that came with the game has started again.
TEST_F(ClanBossTest, hearsLaterOfABattleThatTheServerHasNotOutlived) {
    start();
    // Copied, because the battle is reported over a new link whose answers don't hold it.
    const Value started = ranger.answers.back();
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    HttpRequest::trust(server->certificate());
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    next.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    // The same report twice: 3 turns * 2 shots * 50 make 300 the first time, and the second adds
    // nothing.
    for (const int32_t damage : {300, 0}) EXPECT_EQ(report(next, started, 50)["clanBossDamageDealt"].toInt(), damage);
    EXPECT_EQ(damageOf("ranger"), 300);
}

TEST_F(ClanBossTest, paysOnceWhoeverHasFoughtAlsoWhoHasLeft) {
    server->act("battles", [&] {
        // A fight names its boss by the clan and the boss's start, so damage can be handed in
        // without a battle on a link.
        const ClanBosses::Fight fight{.clanID = clanID, .bossStart = clan().boss->start};
        server->area<ClanBosses>().hit(fight, account("ranger").id, 400);
        server->area<ClanBosses>().hit(fight, account("rival").id, 900);
        // Rival leaves only after his hit, so his 900 still take the first place before ranger's
        // 400.
        server->area<Clans>().leave(account("rival").id);
    });
    loop.advance(5 * A_DAY);
    EXPECT_EQ(account("rival").state["clanCoinsAvailableToCollect"], 48) << "the first place, where the boss has escaped";
    // Read before the login, because it is the login that pays somebody without a clan.
    const int32_t before = account("rival").profile()["gold"].toInt();
    Link left(loop, server->gamePort());
    enter(left, "rival");
    left.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    EXPECT_EQ(account("rival").state["notificationsData"].size(), 1u) << "which tells him of it";
    EXPECT_EQ(account("rival").state["clanCoinsAvailableToCollect"], 0) << "nobody would hand them over";
    // Ten gold go with each coin: 48 coins bring 480, and the 39 of the second place bring 390.
    EXPECT_EQ(account("rival").profile()["gold"], before + 480);
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    const int32_t coins = account("ranger").state["clanCoins"].toInt(), gold = account("ranger").profile()["gold"].toInt();
    // Both requests are answered alike, but only the first may change the account.
    for (int time = 0; time < 2; ++time)
        EXPECT_THAT(next.ask("KRV_CLAN_COLLECT_CLAN_BOSS_COINS"), ElementsAre("KRV_CLAN_COLLECT_CLAN_BOSS_COINS"));
    EXPECT_EQ(account("ranger").state["clanCoins"], coins + 39);
    EXPECT_EQ(account("ranger").profile()["gold"], gold + 390);
    loop.advance(20 * A_DAY);
    EXPECT_EQ(account("ranger").state["clanCoinsAvailableToCollect"].toInt(), 0) << "others have come, whom nobody has fought";
}

TEST_F(ClanBossTest, paysForABattleThatItsLastMidnightHasMet) {
    const auto coins = [&](std::string_view name) { return account(name).state["clanCoinsAvailableToCollect"].toInt(); };
    const ClanBosses::Fight fight{.clanID = clanID, .bossStart = clan().boss->start};
    const auto hit = [&](std::string_view name, int32_t damage) {
        server->act("battles", [&] { EXPECT_EQ(server->area<ClanBosses>().hit(fight, account(name).id, damage), damage); });
    };
    hit("rival", 400);
    loop.advance(5 * A_DAY);
    // Whoever has dealt nothing gets nothing, even though his clan's boss has been paid for.
    EXPECT_EQ(coins("ranger"), 0);
    // The boss is already paid when ranger's 900 arrive. They put him first, which brings 48.
    // Rival falls to second place, worth 39 elsewhere, but keeps his 48, and ranger's second hit
    // pays nothing more.
    for (int time = 0; time < 2; ++time) {
        hit("ranger", 900);
        EXPECT_EQ(coins("ranger"), 48) << "once";
        EXPECT_EQ(coins("rival"), 48) << "what was paid stays";
    }
}

TEST_F(ClanBossTest, isDescribedWithoutPayingAnything) {
    const auto coins = [&] { return account("ranger").state["clanCoinsAvailableToCollect"].toInt(); };
    server->area<ClanBosses>().hit({.clanID = clanID, .bossStart = clan().boss->start}, account("ranger").id, 400);
    // Moves the world's date without letting the loop run, so the boss is overdue while the daily
    // work is still to be done. Describing the clan in this state must not do that work;
    // beginDay() does it.
    passWorldTime(5 * SECONDS_OF_A_DAY); // its days are over, and nobody has looked after it yet
    const Value described = clanData(clan(), *server);
    EXPECT_TRUE(described["bossData"].isObject());
    EXPECT_EQ(coins(), 0);
    server->area<ClanBosses>().beginDay();
    EXPECT_GT(coins(), 0);
}

TEST(ClanBoss, isReadAsItWasKeptFromTheBeginning) {
    const Value kept = readJson(R"({"start": 20446, "titan": 7, "level": 3, "strength": 41, "hpMax": 9000, "hp": 1200, "ticketsRequired": 4,
        "tickets": 5, "openSince": 1766534400, "isPaid": true,
        "members": {"1001": {"tickets": 5, "battles": 0, "damage": 7800}, "17": {"tickets": 0, "battles": 2, "damage": 0}}})");
    // Reading and writing again must give back every field, so a field that only one of the two
    // knows fails here. The record is printed then.
    EXPECT_TRUE(ClanBoss::read(kept).record().isSame(kept)) << ClanBoss::read(kept).record();
}

TEST_F(ClanBossTest, paysForOneClanWhoeverFoundsManyOfThem) {
    const auto coins = [&] { return account("ranger").state["clanCoinsAvailableToCollect"].toInt(); };
    Clans& clans = server->area<Clans>();
    const uint32_t rangerID = account("ranger").id;
    for (int time = 0; time < 3; ++time)
        server->act("battles", [&] {
            if (time > 0) clans.found(account("ranger"), "Clan " + std::to_string(time));
            // The clan is looked up by its member each round, since ranger is in another one every
            // time.
            Clan& own = clans.change(clans.idOf(rangerID));
            server->area<ClanBosses>().welcome(account("ranger")); // who brings its boss
            server->area<ClanBosses>().hit({.clanID = own.id, .bossStart = own.boss->start}, rangerID, 1);
            // Only the first clan has a second member. With rival gone, ranger is the last to
            // leave each of the three. No time passes, and yet he is paid: 48 once, not 144.
            if (time == 0) clans.leave(account("rival").id);
            clans.leave(rangerID);
        });
    EXPECT_EQ(coins(), 48);
}

TEST_F(ClanBossTest, waitsForTicketsFromMissions) {
    clan().boss->ticketsRequired = 3;
    EXPECT_EQ(start(), "KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
    server->act("missions", [&] {
        EXPECT_EQ(server->area<ClanBosses>().foundTickets(account("ranger"), 2), 2);
        // With 2 of 3 tickets there, both new ones are still taken, which makes 4. Only a clan
        // that already has enough takes none.
        EXPECT_EQ(server->area<ClanBosses>().foundTickets(account("ranger"), 2), 2);
        EXPECT_EQ(server->area<ClanBosses>().foundTickets(account("ranger"), 2), 0) << "there are enough";
    });
    EXPECT_EQ(start(), "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER");
}

/// Some clans would lose for ever against the first level.
TEST_F(ClanBossTest, comesBackWeakerToAClanThatHasLost) {
    // The next boss would otherwise be measured for two members, and its hit points couldn't be
    // compared with the first.
    server->act("leaves", [&] { server->area<Clans>().leave(account("rival").id); }); // it came for ranger alone
    // Stays the measure for all three bosses, while the share left over is taken from the boss of
    // that week.
    const int32_t usual = clan().boss->hitPointsMax;
    const auto nextAfter = [&](double left) {
        clan().boss->hitPoints = int32_t(clan().boss->hitPointsMax * left);
        // After seven days the next boss has replaced this one, so the hit points read below are
        // already the new ones.
        loop.advance(7 * A_DAY);
        return double(clan().boss->hitPointsMax) / usual;
    };
    EXPECT_NEAR(nextAfter(0.25), 0.6, 0.02);
    EXPECT_NEAR(nextAfter(1), 0.5, 0.02) << "also where hardly anybody has fought";
    EXPECT_GT(nextAfter(0), 1);
}

TEST_F(ClanBossTest, isFoughtByMadeUpMembersToo) {
    letMadeUpPlayersJoin();
    // Both numbers are set, so that the sum at the end can be checked against the maximum.
    clan().boss->hitPoints = clan().boss->hitPointsMax = 1'000'000; // enough for everybody
    loop.advance(1.5 * A_DAY);
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    next.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    loop.advance(2'000); // whoever comes back looks at it soon
    int32_t dealt = 0, fighters = 0;
    for (const auto& [id, member] : clan().boss->members) {
        dealt += member.damage;
        fighters += member.damage > 0;
    }
    EXPECT_GT(fighters, int32_t(clan().members.size()) / 2);
    // Whatever the boss has lost must be found again as somebody's damage, neither more nor less.
    EXPECT_EQ(clan().boss->hitPoints, clan().boss->hitPointsMax - dealt);
}

TEST_F(ClanBossTest, hasBeenThereForDaysWhenTheFirstPlayerJoins) {
    // The boss is put three days back before scout joins, so the tickets expected can't be his own
    // doing.
    server->command("boss arrives 3");
    server->command("member scout asks The Rust Belt");
    EXPECT_GT(server->area<Clans>().of(account("scout").id)->boss->tickets, 0);
}

TEST_F(ClanBossTest, isFoughtToItsEndAlsoWhileNobodyIsThere) {
    letMadeUpPlayersJoin();
    const double start = clan().boss->start;
    loop.advance(5 * A_DAY);
    // Makes sure that the battles counted below belong to the boss of the beginning and not to a
    // successor.
    ASSERT_EQ(clan().boss->start, start);
    ASSERT_TRUE(clan().boss->isPaid);
    int32_t battles = 0;
    for (const auto& [id, member] : clan().boss->members) battles += member.battles;
    // Ranger and rival are members too, but don't fight here.
    const auto madeUpMembers = int32_t(clan().members.size()) - 2;
    // Five battles for each made-up member, so ten of them need 50, unless the boss was beaten
    // earlier and there was nothing left to fight.
    EXPECT_TRUE(battles >= madeUpMembers * 5 || clan().boss->hitPoints == 0) << battles;
}
