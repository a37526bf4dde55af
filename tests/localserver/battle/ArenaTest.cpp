/*
 * Plays the arena from the client's side: invitations, searches, battles against people, made-up
 * players and the computer, and what they bring or cost. Two links, ranger and rival, send
 * requests, while commands to the server make opponents accept, decline or leave at a given
 * moment. ask and heard leave the messages in answers, which the checks read next to the accounts'
 * state. Timeouts are reached by advancing or skipping the loop's clock, and some tests replace
 * the server to see what its folder has kept.
 */
#include "localserver/ClientLink.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/ReplayArchive.h"
#include "localserver/players/WinRewards.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "tests/localserver/ServerTest.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;

namespace {
const std::string INVITATION = "KRV_LOBBY_BATTLE_INVITATION_", REFUSAL = "KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_";
}

struct ArenaTest : ServerTest {
    ArenaTest() {
        // A fixed seed makes the draws of chance repeat from run to run.
        seedChance(1);
        enter(ranger, "ranger");
        ranger.ask("KRV_CHAT_ENTER");
    }
    // A test may have installed a function that refers to its own local variable, which is gone by
    // now; it must not stay behind for the next test.
    ~ArenaTest() override { setChance({}); }

    std::vector<std::string> invite(uint32_t playerID, uint32_t mechs = 1) {
        return ranger.ask(INVITATION + "CREATE", Value::object({{"playerID", playerID}, {"mechsPerPlayer", mechs}}));
    }
    const Value& profile(std::string_view name) { return account(name).profile(); }
    // Lets the computer take up the search at once by a command. The result is the last message
    // heard, so callers rely on the start of the battle being last.
    Value battleAfterSearch() {
        ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", Value::object({{"mechsPerPlayer", 1}}));
        server->command("player computer accepts");
        EXPECT_THAT(heard(ranger), Contains("KRV_STARTED_PVP_BOT_BATTLE"));
        return ranger.answers.back();
    }
    /// As an honest client tells it: one weapon was enough.
    Value victory(const Value& battle) {
        Value equipment = Value::list(), damage = Value::list(), weapon;
        for (const Value& item : battle["computerMechStructures"][0]["items"].items())
            equipment.add(Value::object({{"itemID", item["itemID"]}, {"equipped", 1}}));
        // equipped holds the number of the mech that wears the item. Of several side weapons the
        // last one is taken, as the loop goes on after a match.
        for (const Value& item : account("ranger").state["inventory"].items())
            if (item["equipped"] == 1 && BattleItem::find(item["itemID"].toInt())->type == "sideWeapon") weapon = item;
        constexpr int TURNS = 60;
        std::string replay;
        // Adds one piece of the replay and one entry of damage for each turn, so both tell of 60;
        // an underscore goes between two pieces and not before the first.
        for (int turn = 0; turn < TURNS; ++turn) {
            replay += std::string(turn > 0 ? "_" : "") + "1-FW-S1_2-SH";
            damage.add(
                Value::object({{"playerItemID", weapon["playerItemID"]}, {"damage", BattleItem::find(weapon["itemID"].toInt())->damage}}));
        }
        // One second passes for each turn before the report goes out, so it doesn't tell of 60
        // turns in no time.
        loop.advance(TURNS * 1000);
        return Value::object(
            {{"playerWon", true},
             {"computerBattleID", battle["computerBattleID"]},
             {"battleReport", Value::object({{"computerEquipment", equipment}, {"playerDamage", damage}, {"replay", replay}})}});
    }

    Link ranger{loop, server->gamePort()}, rival{loop, server->gamePort()};
};

TEST_F(ArenaTest, invitationsAreAnsweredCancelledOrLapse) {
    const uint32_t rivalID = account("rival").id;
    const Value fromRanger = Value::object({{"playerID", account("ranger").id}});
    // An unknown player gives the usual name with a false status; the other refusals have names of
    // their own.
    EXPECT_THAT(invite(12345), ElementsAre(INVITATION + "CREATE"));
    EXPECT_TRUE(ranger.answers[0]["status"].is(false));
    EXPECT_THAT(invite(rivalID), ElementsAre(REFUSAL + "OFFLINE"));
    enter(rival, "rival");
    EXPECT_THAT(invite(rivalID), ElementsAre(REFUSAL + "NOT_IN_CHAT"));
    rival.ask("KRV_CHAT_ENTER");
    heard(ranger);
    // Himself, no mech and four mechs are refused, so one to three are left.
    for (const auto& [playerID, mechs] : {std::pair(account("ranger").id, 1), std::pair(rivalID, 0), std::pair(rivalID, 4)})
        EXPECT_THAT(invite(playerID, uint32_t(mechs)), ElementsAre("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION"));

    invite(rivalID, 3);
    EXPECT_THAT(heard(rival), ElementsAre(INVITATION + "RECEIVED"));
    EXPECT_EQ(rival.answers[0]["mechsPerPlayer"], 3);
    EXPECT_THAT(ranger.ask(INVITATION + "CANCELED"), ElementsAre(INVITATION + "CANCELED"));
    EXPECT_THAT(heard(rival), ElementsAre(INVITATION + "CANCELED"));
    EXPECT_THAT(rival.ask(INVITATION + "ACCEPTED", fromRanger), ElementsAre(INVITATION + "CANCELED")) << "too late, and nobody waits";

    invite(rivalID);
    rival.ask(INVITATION + "DECLINED", fromRanger);
    EXPECT_THAT(heard(ranger), ElementsAre(INVITATION + "DECLINED"));
    invite(rivalID);
    heard(rival);
    // Nobody answers here: the invitation lapses within 70 seconds, which the one who invited
    // hears as a refusal and the other as a cancellation.
    EXPECT_THAT(heard(ranger, 70), Contains(INVITATION + "DECLINED"));
    EXPECT_THAT(heard(rival), Contains(INVITATION + "CANCELED"));
    invite(rivalID);
    rival.socket->close();
    // A closed link isn't taken for leaving at once: whoever comes back after a second, as in the
    // next test, keeps his invitation. Within 6 seconds the inviter is told.
    EXPECT_THAT(heard(ranger, 6), Contains(REFUSAL + "OFFLINE"));
}

TEST_F(ArenaTest, whoeverComesToTheLobbyWithANewLinkFindsTheInvitation) {
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    invite(account("rival").id, 2);
    rival.socket->close();
    heard(ranger, 1);
    Link later{loop, server->gamePort()};
    enter(later, "rival");
    EXPECT_THAT(later.ask("KRV_CHAT_ENTER"), Contains(INVITATION + "RECEIVED"));
    EXPECT_EQ(later.answers.back()["mechsPerPlayer"], 2);
    EXPECT_THAT(later.ask("KRV_CHAT_ENTER"), Not(Contains(INVITATION + "RECEIVED")));
    // 6 seconds were enough for the refusal when nobody came back, so its absence shows that the
    // new link has taken the place of the old.
    EXPECT_THAT(heard(ranger, 6), Not(Contains(REFUSAL + "OFFLINE")));
    later.ask(INVITATION + "ACCEPTED", Value::object({{"playerID", account("ranger").id}}));
    // With two mechs the battle begins with picking them; the battles with one mech in these tests
    // begin with KRV_BATTLE_STARTING_BATTLE.
    EXPECT_THAT(heard(ranger), Contains("KRV_BATTLE_START_PICK_MECHS"));
}

TEST_F(ArenaTest, twoWhoInviteEachOtherMeetInTheBattleThatBothWant) {
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    const auto inviteBack = [&](int mechs) {
        return rival.ask(INVITATION + "CREATE", Value::object({{"playerID", account("ranger").id}, {"mechsPerPlayer", mechs}}));
    };
    // Three mechs and one don't match, so the rival's wish replaces the ranger's. When the ranger
    // then asks for one as well, both want the same, and the battle starts in place of a further
    // invitation.
    invite(account("rival").id, 3);
    heard(rival);
    EXPECT_THAT(inviteBack(1), ElementsAre(INVITATION + "CANCELED", INVITATION + "CREATE")) << "another battle, which replaces the first";
    EXPECT_THAT(heard(ranger), ElementsAre(INVITATION + "DECLINED", INVITATION + "RECEIVED"));
    EXPECT_THAT(invite(account("rival").id, 1), Not(Contains(INVITATION + "CREATE")));
    EXPECT_THAT(heard(rival), Contains("KRV_BATTLE_STARTING_BATTLE"));
}

TEST_F(ArenaTest, whoeverInvitesAMadeUpPlayerGetsAnAnswer) {
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    const WorldPlayer& player = *std::ranges::find_if(madeUpPlayers(), [&](const WorldPlayer& each) { return isOnline(each, *server); });
    const Value invitation = Value::object({{"playerID", player.id}, {"mechsPerPlayer", 1}});
    double drawn = 0.999; // it thinks long, and declines
    setChance([&] { return drawn; });
    ranger.ask(INVITATION + "CREATE", invitation);
    // The low value holds just while the rival asks and makes for a short wait. It is high again
    // before the answer falls due, so this one is declined as well.
    drawn = 0; // the second one is answered first
    rival.ask(INVITATION + "CREATE", invitation);
    drawn = 0.999;
    EXPECT_THAT(heard(rival, 3), Contains(INVITATION + "DECLINED"));
    // The first question is still open and gets its answer later: the second must not push it out.
    EXPECT_THAT(heard(ranger, 5), Contains(INVITATION + "DECLINED"));
}

TEST_F(ArenaTest, nothingIsWonOrLostByInvitation) {
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    heard(ranger);
    // Whole profiles are compared, so gold, ladder and the number of battles are covered together.
    const Value before = profile("ranger"), rivalsBefore = profile("rival");
    invite(account("rival").id);
    heard(rival);
    rival.ask(INVITATION + "ACCEPTED", Value::object({{"playerID", account("ranger").id}}));
    EXPECT_THAT(heard(ranger), Contains("KRV_BATTLE_STARTING_BATTLE"));
    EXPECT_THAT(invite(madeUpPlayers()[0].id), Not(Contains(INVITATION + "CREATE"))) << "while they fight";
    rival.ask("KRV_BATTLE_SURRENDER");
    EXPECT_THAT(heard(ranger), IsSupersetOf({"KRV_BATTLE_OPPONENT_QUIT_BATTLE", "KRV_BATTLE_RESULT"}));
    EXPECT_EQ(profile("ranger"), before);
    EXPECT_EQ(profile("rival"), rivalsBefore);
}

TEST_F(ArenaTest, anErrorAtTheEndOfABattleLeavesItToTheOpponent) {
    // Ends the battle by surrender and then fails before the request is through. static keeps the
    // handler alive beyond the test, so it must not refer to anything local.
    static const RequestArea failing({{"FAIL_IN_BATTLE", [](ClientLink& client, const Value&) {
                                           client.battle->surrender(client);
                                           throw std::runtime_error("before it was kept");
                                       }}});
    // The error is meant to happen and is swallowed here; the hook is emptied at the end, so that
    // it doesn't swallow those of later tests.
    setErrorHook([](std::exception_ptr) {});
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    invite(account("rival").id);
    rival.ask(INVITATION + "ACCEPTED", Value::object({{"playerID", account("ranger").id}}));
    const std::vector<Value> begun = ranger.received();
    rival.ask("FAIL_IN_BATTLE");
    std::vector<std::string> names;
    uint32_t calls = 0;
    // Finds the highest number that the ranger has been sent. If that is 7, the two messages about
    // the end must carry 8 and 9, although the request that caused them failed.
    for (const Value& message : begun) calls = std::max(calls, message["totalCalls"].toUint());
    for (const Value& message : ranger.received()) {
        if (!message.has("totalCalls")) continue;
        names.push_back(message["cmd"].toText());
        EXPECT_EQ(message["totalCalls"], ++calls) << "clients wait for a number that is missing";
    }
    EXPECT_THAT(names, ElementsAre("KRV_BATTLE_OPPONENT_QUIT_BATTLE", "KRV_BATTLE_RESULT"));
    setErrorHook({});
}

/// Who has the turn sees a clock that began when the last one ended, however long that took to show.
TEST_F(ArenaTest, aTurnIsOverWhenItsClockIs) {
    enter(rival, "rival");
    rival.ask("KRV_CHAT_ENTER");
    invite(account("rival").id);
    rival.ask(INVITATION + "ACCEPTED", Value::object({{"playerID", account("ranger").id}}));
    // Who begins is found out by trying: a shutdown out of turn is answered with an error.
    // Afterwards the one who began has shut down, by the first request or the second, and next has
    // the turn.
    const bool isRangerFirst = !std::ranges::count(ranger.ask("KRV_BATTLE_SHUTDOWN"), "KRV_BATTLE_ERROR_NOT_YOUR_TURN");
    if (!isRangerFirst) rival.ask("KRV_BATTLE_SHUTDOWN");
    Link& next = isRangerFirst ? rival : ranger;
    // The notice comes between 31 and 33 seconds from here, which ties the beginning of the clock
    // to the end of the turn before.
    EXPECT_THAT(heard(next, 31), Not(Contains("KRV_BATTLE_TIMER_NOTICE")));
    EXPECT_THAT(heard(next, 2), Contains("KRV_BATTLE_TIMER_NOTICE"));
    heard(next, 3);
    // 36 seconds have been used. The jump of 40 ends this turn and runs on into the other one,
    // whose notice is therefore due at once and not after some 32 seconds.
    loop.skip(40'000);
    EXPECT_THAT(heard(isRangerFirst ? ranger : rival, 2), Contains("KRV_BATTLE_TIMER_NOTICE")) << "the machine has slept";
}

TEST_F(ArenaTest, madeUpPlayersInviteFightAndLeaveOnOrder) {
    const auto isThere = [&](const WorldPlayer& player) { return isOnline(player, *server); };
    const WorldPlayer& player = *std::ranges::find_if(madeUpPlayers(), isThere);
    const auto order = [&](const char* deed) { server->command("player " + player.name + " " + deed); };
    EXPECT_THROW(order("invites"), std::invalid_argument) << "in the campaign, nobody can accept";
    // Set on the account directly, as no client has announced here that it is in the arena.
    account("ranger").isInArena = true;
    order("invites");
    EXPECT_THAT(heard(ranger), Contains(INVITATION + "RECEIVED"));
    ranger.ask(INVITATION + "DECLINED", Value::object({{"playerID", player.id}}));
    invite(player.id);
    order("declines");
    EXPECT_THAT(heard(ranger), Contains(INVITATION + "DECLINED"));
    EXPECT_THROW(order("accepts"), std::invalid_argument) << "nobody has asked";

    order("invites");
    heard(ranger);
    EXPECT_THAT(ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", Value::object({{"mechsPerPlayer", 1}})), Contains(INVITATION + "CANCELED"))
        << "who has something else to do isn't waited for";
    order("accepts");
    EXPECT_THAT(heard(ranger), Contains("KRV_BATTLE_STARTING_BATTLE"));
    order("taunts");
    EXPECT_THAT(heard(ranger), Contains("KRV_BATTLE_TAUNT_NEW"));
    for (int actions = 0; actions < 2; ++actions) ranger.ask("KRV_BATTLE_SHUTDOWN");
    loop.skip(40'000);
    EXPECT_THAT(heard(ranger, 15), Not(Contains("KRV_BATTLE_TIMER_ENDED"))) << "it hasn't acted, since the machine has slept";
    order("waits");
    bool hasWaited = false;
    // Whose turn it is isn't known here, so up to four rounds are tried. Each listens for 15 + 25
    // = 40 seconds, longer than the 31 to 33 after which the notice comes.
    for (int turns = 0; turns < 4 && !hasWaited; ++turns) {
        ranger.ask("KRV_BATTLE_SHUTDOWN");
        for (const std::string& name : heard(ranger, 15)) hasWaited |= name == "KRV_BATTLE_TIMER_NOTICE";
        for (const std::string& name : heard(ranger, 25)) hasWaited |= name == "KRV_BATTLE_TIMER_NOTICE";
    }
    EXPECT_TRUE(hasWaited);
    const int32_t ladder = profile("ranger")["ladderProgress"].toInt();
    order("leaves");
    EXPECT_THAT(heard(ranger), Contains("KRV_BATTLE_RESULT"));
    EXPECT_EQ(profile("ranger")["ladderProgress"], ladder + 1);
}

TEST_F(ArenaTest, whoComesBackToTheChatRoomAfterALostLinkIsInvitedThere) {
    const auto isThere = [&](const WorldPlayer& player) { return isOnline(player, *server); };
    const std::string order = "player " + std::ranges::find_if(madeUpPlayers(), isThere)->name + " invites";
    const Value session = login("ranger", "torvane")["session"]["sid"];
    for (const bool isArena : {true, false}) {
        server->command("drop");
        Link daemon(loop, server->daemonPort()), next(loop, server->gamePort());
        // This greeting tells where the player is. The rest is the same in both rounds, so whether
        // he can be invited depends on multiPlayerServer alone.
        daemon.ask("HELLO", Value::object({{"sessionID", session}, {"multiPlayerServer", isArena}}));
        next.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", session}}));
        next.ask("KRV_CHAT_ENTER");
        if (!isArena) {
            EXPECT_THROW(server->command(order), std::invalid_argument) << "the campaign has a chat, too";
            continue;
        }
        server->command(order);
        EXPECT_THAT(heard(next), Contains(INVITATION + "RECEIVED"));
    }
}

TEST_F(ArenaTest, nobodyIsInvitedToABattleThatTheFirstMechsCannotFight) {
    Value& inventory = account("ranger").state.at("inventory");
    // Takes the equipment off the second mech, which leaves battles with one mech as the possible
    // ones.
    for (size_t i = 0; i < inventory.size(); ++i)
        if (inventory[i]["equipped"] == 2) inventory.at(i).set("equipped", 0);
    const auto isThere = [&](const WorldPlayer& player) { return isOnline(player, *server); };
    const WorldPlayer& player = *std::ranges::find_if(madeUpPlayers(), isThere);
    account("ranger").isInArena = true;
    // Asked eight times, since a single invitation could be for one mech by chance.
    for (int times = 0; times < 8; ++times) {
        server->command("player " + player.name + " invites");
        const auto messages = ranger.received();
        const auto invitation =
            std::ranges::find(messages, INVITATION + "RECEIVED", [](const Value& message) { return message["cmd"].toText(); });
        ASSERT_NE(invitation, messages.end());
        EXPECT_EQ((*invitation)["mechsPerPlayer"], 1);
    }
}

TEST_F(ArenaTest, matchesAgainstTheComputerCountOnce) {
    const auto ladder = [&] { return profile("ranger")["ladderProgress"].toInt(); };
    const auto report = [&](const Value& request) {
        heard(ranger); // what others do
        ranger.ask("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", request);
        return ranger.answers.at(0);
    };
    const int32_t before = ladder(), gold = profile("ranger")["gold"].toInt();
    const Value won = victory(battleAfterSearch());
    // A report for another battle must not count, nor end the one that is open: the true report
    // afterwards still wins.
    Value other = won;
    other.set("computerBattleID", 5);
    report(other);
    EXPECT_EQ(ladder(), before);
    const Value result = report(won);
    EXPECT_EQ(result["goldReward"], 2000);
    EXPECT_GT(result["rankingListPosition"].toInt(), 0);
    EXPECT_EQ(profile("ranger")["gold"], gold + 2000);
    // The same victory told twice counts once. From here the ladder goes from before + 1 down by
    // one each for the false report, the surrender and the cut link, to before - 2.
    report(won);
    EXPECT_EQ(ladder(), before + 1);

    Value lie = victory(battleAfterSearch());
    lie.set("battleReport", Value::object());
    EXPECT_TRUE(report(lie)["isBattleLegal"].is(false));
    EXPECT_EQ(ladder(), before) << "that was no victory";
    battleAfterSearch();
    EXPECT_THAT(ranger.ask("KRV_BATTLE_SURRENDER"), ElementsAre("KRV_BATTLE_SURRENDER"));
    EXPECT_EQ(ladder(), before - 1);
    EXPECT_EQ(account("ranger").state["notificationsData"].size(), 0u);
    battleAfterSearch();
    ranger.socket->close();
    loop.advance(1000);
    EXPECT_EQ(ladder(), before - 2) << "a cut link doesn't save anybody";
    EXPECT_EQ(account("ranger").state["notificationsData"][0]["kind"], "matchLost") << "nor does it cost anything silently";
}

TEST_F(ArenaTest, theStrongestShotCountsAsAnAchievementWhoeverIsHit) {
    constexpr const char* DAMAGE_OF_ONE_SHOT = "1072";
    const auto strongest = [&] { return account("ranger").state["questBook"]["progress"][DAMAGE_OF_ONE_SHOT].toInt(); };
    ASSERT_EQ(strongest(), 0);
    const Value won = victory(battleAfterSearch());
    ranger.ask("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", won);
    // The strongest single shot is kept, not the sum: sixty shots of the same weapon give the
    // damage of one.
    EXPECT_EQ(strongest(), won["battleReport"]["playerDamage"][0]["damage"].toInt());

    // Starts again from 0: this time the shots are fired by requests to the server instead of
    // being told in a report.
    account("ranger").state.at("questBook").at("progress").set(DAMAGE_OF_ONE_SHOT, 0);
    const auto isThere = [&](const WorldPlayer& player) { return isOnline(player, *server); };
    const std::string opponent = std::ranges::find_if(madeUpPlayers(), isThere)->name;
    ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", Value::object({{"mechsPerPlayer", 1}}));
    server->command("player " + opponent + " accepts");
    heard(ranger);
    for (int turn = 0; turn < 4; ++turn) {
        for (const char* slot : {"sideWeapon1", "topWeapon1", "leg"})
            ranger.ask("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", slot}}));
        ranger.ask("KRV_BATTLE_SHUTDOWN");
        heard(ranger, 15);
    }
    ranger.ask("KRV_BATTLE_SURRENDER"); // if it isn't over yet
    EXPECT_GT(strongest(), 0);
}

TEST_F(ArenaTest, whoComesBackBeforeADeadLinkHasEndedIsToldThatTheMatchIsLost) {
    const int32_t before = profile("ranger")["ladderProgress"].toInt();
    const int dead = socket(AF_INET, SOCK_STREAM, 0); // which never hears that it should close
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(server->gamePort())), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(dead, reinterpret_cast<const sockaddr*>(&address), sizeof(address)), 0);
    const Value session = login("ranger", "torvane")["session"]["sid"];
    // A bare socket has no client behind it, so the frames are made and sent by hand. Each is
    // dealt with before the next, as the search needs to know whose link this is.
    for (const Value& request : {Value::object({{"cmd", "KRV_GET_INITIAL_DATA"}, {"sessionID", session}}),
                                 Value::object({{"cmd", "KRV_LOBBY_SEARCH_FOR_BATTLE"}, {"mechsPerPlayer", 1}})}) {
        const Value::Bytes frame = frameOf(request);
        ASSERT_EQ(send(dead, frame.data(), frame.size(), MSG_NOSIGNAL), ssize_t(frame.size()));
        loop.settle();
    }
    server->command("player computer accepts");
    // The rival's link logs in as the ranger too, while the dead one still stands for him in the
    // battle.
    enter(rival, "ranger");
    for (const double later : {0, 10}) { // it counts once
        heard(rival, later);
        EXPECT_EQ(profile("ranger")["ladderProgress"], before - 1);
        ASSERT_EQ(account("ranger").state["notificationsData"].size(), 1u);
        EXPECT_EQ(account("ranger").state["notificationsData"][0]["kind"], "matchLost");
    }
    close(dead);
}

TEST_F(ArenaTest, aResultIsToldAgainUnlessTheClientHasHeardIt) {
    enter(rival, "rival");
    const Value search = Value::object({{"mechsPerPlayer", 1}});
    ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search);
    rival.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search);
    ranger.ask("KRV_BATTLE_SURRENDER");
    EXPECT_EQ(account("ranger").state["notificationsData"].size(), 0u) << "it was his own wish";
    ASSERT_THAT(heard(rival), Contains("KRV_BATTLE_RESULT"));
    // The victory stays noted although the result was sent, as sending doesn't prove that it was
    // heard. It goes once the client names the notificationID that came with the result.
    EXPECT_EQ(account("rival").state["notificationsData"][0]["kind"], "matchWon");
    const auto result = std::ranges::find(rival.answers, "KRV_BATTLE_RESULT", [](const Value& answer) { return answer["cmd"].text(); });
    rival.ask("KRV_LOBBY_DELETE_NOTIFICATION", Value::object({{"notificationID", (*result)["notificationID"]}}));
    EXPECT_EQ(account("rival").state["notificationsData"].size(), 0u);
}

TEST_F(ArenaTest, whoeverClosesTheGameThatBringsTheServerHasLostHisMatch) {
    const uint32_t rangerID = account("ranger").id;
    // Ends the server and starts another on the same folder. The old one goes first, as both use
    // that folder, and playerHere is set again, since it belongs to an area of the server that has
    // just ended.
    const auto bringServer = [&] {
        server = nullptr;
        server = make<LocalServer>(folder / "server");
        server->area<UnfinishedBattles>().playerHere = [=] { return rangerID; };
        HttpRequest::trust(server->certificate());
    };
    const auto ladder = [&](const char* name) { return profile(name)["ladderProgress"].toInt(); };
    const auto news = [&](const char* name) {
        std::vector<std::string> kinds;
        for (const Value& notification : account(name).state["notificationsData"].items()) kinds.push_back(notification["kind"].toText());
        return kinds;
    };
    const int32_t own = ladder("ranger"), rivals = ladder("rival"), battles = profile("ranger")["onlineBattles"].toInt();
    const Value search = Value::object({{"mechsPerPlayer", 1}});
    bringServer();
    {
        Link one(loop, server->gamePort()), other(loop, server->gamePort());
        enter(one, "ranger");
        enter(other, "rival");
        one.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search);
        EXPECT_THAT(other.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search), Contains("KRV_BATTLE_STARTING_BATTLE"));
        // Replaced while both links are open, so the battle is cut off by the end of the server
        // and not by a player leaving.
        bringServer();
    }
    // The second round follows another start and must find the same numbers and no further
    // notification. The ranger, whose game brought the server, has lost; for the rival the match
    // is called off and his ladder stays.
    for (int starts = 0; starts < 2; ++starts) { // it counts once
        EXPECT_EQ(ladder("ranger"), own - 1);
        EXPECT_EQ(profile("ranger")["onlineBattles"], battles + 1);
        EXPECT_EQ(ladder("rival"), rivals);
        EXPECT_THAT(news("ranger"), ElementsAre("matchLost"));
        EXPECT_THAT(news("rival"), ElementsAre("matchCalledOff"));
        bringServer();
    }

    Link one(loop, server->gamePort()), other(loop, server->gamePort());
    for (const auto& [link, name] : {std::pair(&one, "ranger"), {&other, "rival"}}) {
        enter(*link, name);
        link->ask("KRV_CHAT_ENTER");
        // Each of them has one notification so far; once it is deleted, the empty lists at the end
        // show that the battle by invitation has added none.
        link->ask("KRV_LOBBY_DELETE_NOTIFICATION", Value::object({{"notificationID", 1}}));
    }
    one.ask(INVITATION + "CREATE", Value::object({{"playerID", account("rival").id}, {"mechsPerPlayer", 1}}));
    other.ask(INVITATION + "ACCEPTED", Value::object({{"playerID", rangerID}}));
    EXPECT_THAT(heard(one), Contains("KRV_BATTLE_STARTING_BATTLE"));
    bringServer();
    EXPECT_EQ(ladder("ranger"), own - 1) << "a battle among friends";
    EXPECT_THAT(news("ranger"), ElementsAre());
    EXPECT_THAT(news("rival"), ElementsAre());
}

TEST_F(ArenaTest, nobodyIsMetWithoutMechs) {
    enter(rival, "rival");
    const Value search = Value::object({{"mechsPerPlayer", 1}});
    ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search);
    // Emptied after the search has begun, so the mechs must be looked at again when two are
    // brought together. The one who is ready goes on searching.
    account("ranger").state.set("inventory", Value::list());
    EXPECT_THAT(rival.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", search), ElementsAre("KRV_LOBBY_SEARCH_FOR_BATTLE")) << "it goes on";
    EXPECT_THAT(heard(ranger), Contains("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY"));
    account("rival").state.set("inventory", Value::list());
    EXPECT_THAT(heard(rival, 10), Contains("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY"));
}

TEST_F(ArenaTest, nobodyMeetsTheLastThreeOpponentsAgain) {
    const auto isFighting = [&](const WorldPlayer& player) { return server->area<ArenaLobby>().isBusy(player.id); };
    std::vector<const WorldPlayer*> met;
    for (int battle = 0; battle < 12; ++battle) {
        ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", Value::object({{"mechsPerPlayer", 1}}));
        EXPECT_THAT(heard(ranger, 6), Contains("KRV_BATTLE_STARTING_BATTLE"));
        const WorldPlayer& opponent = *std::ranges::find_if(madeUpPlayers(), isFighting);
        // In the first rounds fewer than three have been met, and last may not take more than the
        // span holds, hence the smaller number.
        EXPECT_THAT(std::span(met).last(std::min<size_t>(met.size(), 3)), Not(Contains(&opponent)));
        met.push_back(&opponent);
        ranger.ask("KRV_BATTLE_SURRENDER");
    }
}

TEST_F(ArenaTest, playersMeetOthersWhomTheyCanBeat) {
    const auto strengthOfOpponent = [this](uint32_t mechs) {
        const auto isFighting = [&](const WorldPlayer& player) { return server->area<ArenaLobby>().isBusy(player.id); };
        ranger.ask("KRV_LOBBY_SEARCH_FOR_BATTLE", Value::object({{"mechsPerPlayer", mechs}}));
        EXPECT_THAT(heard(ranger, 6), Contains("KRV_BATTLE_STARTING_BATTLE"));
        const int32_t strength = std::ranges::find_if(madeUpPlayers(), isFighting)->strength();
        ranger.ask("KRV_BATTLE_SURRENDER");
        return strength;
    };
    // The bounds below are a quarter above and a fifth under this strength. The factor comes
    // before the division, since 5 / 4 alone would be 1 in whole numbers.
    const int32_t atFirst = strengthOfOpponent(1);
    account("ranger").profile().set("winLossStreak", 9);
    EXPECT_LT(strengthOfOpponent(1), atFirst * 5 / 4) << "an achievement is for ten in a row";
    account("ranger").profile().set("winLossStreak", 15);
    EXPECT_GT(strengthOfOpponent(1), atFirst * 5 / 4);
    account("ranger").profile().set("winLossStreak", 0);
    weakenFriendsOfFirstMech(account("ranger"));
    EXPECT_LT(strengthOfOpponent(3), atFirst * 4 / 5);
    account("ranger").profile().set("winLossStreak", -5);
    EXPECT_LT(strengthOfOpponent(1), atFirst * 4 / 5);
}

TEST_F(ArenaTest, premiumPlayersEarnHalfAsMuchAgain) {
    // Premium is a point in time in seconds, while the loop's date is in milliseconds. It ends in
    // 60 seconds, so it is over after the 61 below.
    account("ranger").profile().set("dPremium", loop.date() / 1000 + 60);
    const Value reward = predictWinReward(account("ranger"))["reward"];
    // Half as much again: 2,000 gold becomes 3,000, 150 XP become 225 and 20 coins become 30. The
    // payment below must agree with the prediction.
    EXPECT_EQ(reward["gold"], 3000);
    EXPECT_EQ(reward["xp"], 225);
    EXPECT_EQ(reward["arenaCoins"], 30);
    EXPECT_EQ(payForBattle(account("ranger"), true)["gold"], 3000);
    loop.advance(61'000);
    EXPECT_EQ(predictWinReward(account("ranger"))["reward"]["gold"], 2000);
    constexpr int GOLD_SKILL = 15;
    account("ranger").state.at("skillsData").set(GOLD_SKILL, 5);
    EXPECT_EQ(predictWinReward(account("ranger"))["reward"]["gold"], 2200);
}

TEST_F(ArenaTest, everyTenthWinBringsANuke) {
    Account& player = account("ranger");
    // Read each row as wins, level, nukes owned, result and nukes given. 19 wins make the next one
    // the twentieth and bring a nuke; the 19th and 21st win, a defeat, level 9 or five nukes in
    // stock bring none.
    const struct {
        int32_t winsBefore, level, owned;
        bool isWon;
        int32_t given;
    } cases[]{{19, 10, 4, true, 1},  {18, 10, 0, true, 0}, {20, 10, 0, true, 0},
              {19, 10, 0, false, 0}, {19, 9, 0, true, 0},  {19, 10, 5, true, 0}};
    for (const auto& each : cases) {
        // Removed, so that each row is judged by its onlineWins and not by what the row before has
        // left.
        player.state.remove("winsSinceNuke");
        player.profile().set("onlineWins", each.winsBefore);
        player.profile().set("level", each.level);
        player.state.set("nukes", each.owned);
        if (each.isWon) {
            EXPECT_EQ(predictWinReward(player)["reward"]["nukes"], each.given);
        }
        EXPECT_EQ(payForBattle(player, each.isWon)["nukes"].toInt(), each.given) << each.winsBefore << " at level " << each.level;
        EXPECT_EQ(player.state["nukes"], each.owned + each.given);
    }

    player.state.remove("winsSinceNuke");
    player.profile().set("onlineWins", 28);
    player.profile().set("level", 10);
    player.state.set("nukes", 0);
    // Paying and counting are separate calls. 28 wins are counted up to 29, so the next is the
    // thirtieth and a nuke is promised; a win that is counted but not paid makes it 30, and the
    // promise must hold until a nuke is really paid.
    payForBattle(player, true);
    countBattle(player, true);
    ASSERT_EQ(predictWinReward(player)["reward"]["nukes"], 1);
    countBattle(player, true); // one in a clan war
    EXPECT_EQ(predictWinReward(player)["reward"]["nukes"], 1) << "still promised";
    EXPECT_EQ(payForBattle(player, true)["nukes"], 1);
    EXPECT_EQ(predictWinReward(player)["reward"]["nukes"], 0);
}

/// Whoever has seen a battle finds it again under its code: after a look at all pages, many more battles, and the next start.
TEST_F(ArenaTest, replaysStay) {
    const auto replaysOf = [&](const WorldPlayer& player) { return server->area<ReplayArchive>().of(player); };
    const Value seen = replaysOf(madeUpPlayers().front());
    ASSERT_EQ(seen.size(), 5u);
    EXPECT_EQ(replaysOf(madeUpPlayers().front()), seen);
    for (const WorldPlayer& player : madeUpPlayers()) replaysOf(player);
    // Twenty more battles of the same player, well over the five seen, must not push the earlier
    // ones out of reach of their codes.
    for (int battles = 0; battles < 20; ++battles) server->area<ReplayArchive>().fight(madeUpPlayers()[0], madeUpPlayers()[1]);
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    for (const Value& replay : seen.items()) {
        std::ostringstream code;
        // The code is the last six decimal digits of the ID, written in hexadecimal: 3,000,255
        // leaves 255 and gives ff. The space after it must not keep the replay from being found.
        code << std::hex << replay["replayID"].toUint() % 1'000'000 << ' '; // as keyboards that complete words write it
        EXPECT_EQ(server->area<ReplayArchive>().withCode(code.str()), Value::list({replay}));
    }
}
