/*
 * Runs a LocalServer on a folder of its own and asks it as a player's client would: web calls go
 * through call and login, requests to the game server and the daemon through a Link. Time is
 * virtual in these tests, except in the flood near the end, so loop.advance lets hours pass at
 * once. Many tests set the server to null and make another on the same folder, to see what the
 * file has kept. Before web calls to such a new server, its certificate goes to
 * HttpRequest::trust. DamagedPlayersTest needs no server and works on Records alone.
 */
#include "localserver/ClientLink.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Json.h"
#include "tests/localserver/ServerTest.h"

#include <csignal>
#include <fstream>
#include <iostream>
#include <netinet/in.h>
#include <sqlite3.h>
#include <sstream>
#include <sys/resource.h>
#include <sys/socket.h>

using testing::ElementsAre;

namespace {
using LocalServerTest = ServerTest;

/// Changes a server's file behind its back.
void change(const std::filesystem::path& file, const std::string& command) {
    sqlite3* database = nullptr;
    sqlite3_open(file.c_str(), &database);
    // The message is fetched before the database closes, because its text belongs to the open
    // connection.
    EXPECT_EQ(sqlite3_exec(database, command.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    sqlite3_close(database);
}

// Fills one page of 4096 bytes with 0x7F. Pages count from 0 here, so page 2 covers the bytes 8192
// to 12287.
void damagePage(const std::filesystem::path& file, size_t page) {
    // Brings what still lies in the write-ahead log into the file and empties the log. SQLite
    // would otherwise read a newer state of the page from there, and the damage beneath would go
    // unnoticed.
    change(file, "PRAGMA wal_checkpoint(TRUNCATE)");
    // Opened with in and out together, the file keeps its content and is overwritten in place.
    // With out alone it would be emptied first.
    std::fstream pages(file, std::ios::in | std::ios::out | std::ios::binary);
    pages.seekp(std::streamoff(page * 4096));
    pages << std::string(4096, '\x7F');
}

/// Files of this program can't grow any more, as on a full disk.
struct FullDisk {
    // The room is the size in bytes that a file may reach, not the space that is left. It holds
    // for all files this process writes while the object lives, so keep its scope small.
    explicit FullDisk(size_t room = 1) {
        // A write beyond the limit raises SIGXFSZ, which would end the program. When it is
        // ignored, the write fails with an error, as it does on a full disk.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        // Lowers the soft limit and leaves the hard one as it was. A process without special
        // rights could not raise that one again, and the destructor would fail to give the room
        // back.
        const rlimit full{room, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }
    rlimit before{};
};
}

TEST_F(LocalServerTest, sessionServiceKnowsWhoIsLoggedIn) {
    // Without a session the answer is a plain text, with one it is the user's data. That is why
    // the same call is compared with a text here and asked for its user_id below.
    EXPECT_EQ(call("authenticate"), "AMFPHP_AUTH_MISMATCH");
    EXPECT_EQ(login("ranger", "wrong"), "LOGIN_ERROR_PASSWORD");
    EXPECT_THAT(login("outlaw", "torvane").toText(), testing::StartsWith("You have been banned"));

    const Value user = login("Ranger", "torvane");
    EXPECT_EQ(user["username"], "ranger");
    EXPECT_EQ(call("authenticate")["user_id"], user["user_id"]);
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    HttpRequest::trust(server->certificate());
    EXPECT_EQ(call("authenticate")["user_id"], user["user_id"]) << "sessions outlive the server";
    call("logout");
    EXPECT_EQ(call("authenticate"), "AMFPHP_AUTH_MISMATCH");
}

TEST_F(LocalServerTest, playersRegisterAndLinkTheirLogins) {
    EXPECT_THAT(writeJson(call("register", Value::list({"ranger", "nobody", "abc"}))), testing::HasSubstr("taken"));
    // From here on the server answers in German, so the same refusal has another text. The country
    // code and the profile's geo further down come from this as well.
    language = "de";
    EXPECT_THAT(writeJson(call("register", Value::list({"ranger", "nobody", "abc"}))), testing::HasSubstr("vergeben"));
    const Value registered = call("register", Value::list({"newcomer", "new@localhost", "long enough"}));
    EXPECT_EQ(registered["user_email"], "new@localhost");
    EXPECT_EQ(registered["session"]["SERVER"]["GEOIP_COUNTRY_CODE"], "de") << "the chat begins in that language";
    EXPECT_EQ(server->accounts().named("newcomer")->profile()["geo"], "de");
    call("logout");
    // The name exists by now. With another password the request is refused, but an exact
    // repetition is answered with the account that the first one made, because a client that lost
    // the answer would ask again.
    EXPECT_THAT(writeJson(call("register", Value::list({"newcomer", "new@localhost", "another one"}))), testing::HasSubstr("vergeben"));
    const Value again = call("register", Value::list({"newcomer", "new@localhost", "long enough"}));
    EXPECT_EQ(again["user_id"], registered["user_id"]) << "the first answer may have been lost";
    call("logout");
    const Value accented = call("register", Value::list({"Álvaro Peña", "alvaro@localhost", "long enough"}));
    call("logout");
    EXPECT_EQ(login("ÁLVARO PEÑA", "long enough")["user_id"], accented["user_id"]) << "capitals don't count in any alphabet";
    call("logout");
    call("register", Value::list({"<b>Bold</b>", "bold@localhost", "long enough"}));
    EXPECT_EQ(server->accounts().named("<b>Bold</b>")->profile()["name"], "bBold/b") << "what others see is no markup";
    call("logout");

    const Value device = Value::list({"generated", "", "a-device"});
    const Value generated = call("externalLogin", device);
    EXPECT_EQ(generated["type"], "register");
    EXPECT_EQ(call("externalLogin", Value::list({"gplay", "g1", "token"}))["type"], "login") << "linked to the same account";
    // Besides the device, gplay is the one login linked so far, so unlinking it is refused with a
    // text. Once facebook is linked too, the same request succeeds and empties pf_gplay_userid.
    EXPECT_TRUE(call("externalLogout", Value::list({"gplay"})).isText()) << "the last login stays";
    EXPECT_EQ(call("externalLogin", Value::list({"facebook", "f1", "token"}))["type"], "login");
    EXPECT_EQ(call("externalLogout", Value::list({"gplay"}))["profile_fields"]["pf_gplay_userid"], "");

    EXPECT_THAT(call("externalLogin", Value::list({"phpbb", "outlaw", "torvane"})).toText(), testing::StartsWith("You have been banned"))
        << "not when the guest has given up his game for that one";
    // The session belongs to a guest, and the login he names leads to newcomer's game, so one of
    // the two has to be given up. The true at the end of mergeAccounts keeps the guest's game:
    // newcomer's name and password lead to the guest's user_id afterwards.
    const Value own = Value::list({"phpbb", "newcomer", "long enough"});
    const Value conflict = call("externalLogin", own);
    EXPECT_EQ(conflict["type"], "conflict");
    EXPECT_EQ(conflict["newPlayer"]["playerID"], registered["user_id"]);
    EXPECT_EQ(call("mergeAccounts", Value::list({"phpbb", "newcomer", "long enough", true}))["user_id"], generated["userData"]["user_id"]);
    call("logout");
    EXPECT_EQ(login("newcomer", "long enough")["user_id"], generated["userData"]["user_id"]);
}

TEST_F(LocalServerTest, playersLogInByTheirUserNameTheirAddressOrTheNameTakenSince) {
    const Value anna = call("register", Value::list({"anna", "anna@localhost", "long enough"}))["user_id"];
    call("logout");
    call("register", Value::list({"ben", "ben@localhost", "another one"}));
    call("logout");
    // The shown name changes, but the user name anna still works. From here on three names lead to
    // her: the user name, the shown name and the address, each without regard to capitals.
    server->accounts().named("anna")->setName("Iron Hand");
    for (const char* name : {"anna", "iron hand", "Anna@localhost"}) EXPECT_EQ(login(name, "long enough")["user_id"], anna) << name;
    EXPECT_EQ(login("Iron Hand", "another one"), "LOGIN_ERROR_PASSWORD");
    // Time passes between the two, so that Anna has had the name for longer than Ben when both are
    // called Iron Hand. Her password then still opens her account under it.
    passWorldTime(1);
    server->accounts().named("ben")->setName("Iron Hand");
    EXPECT_EQ(login("Iron Hand", "long enough")["user_id"], anna) << "whoever takes it, too";
    call("logout");
    EXPECT_EQ(call("register", Value::list({"iron hand", "carl@localhost", "a third one"}))[0], "This user name is taken");
    // Ben now shows Anna's address as his name, and after that her user name. Neither leads a
    // login with her password away from her.
    server->accounts().named("ben")->setName("anna@localhost");
    EXPECT_EQ(login("anna@localhost", "long enough")["user_id"], anna);
    server->accounts().named("ben")->setName("Anna");
    EXPECT_EQ(login("Anna", "long enough")["user_id"], anna) << "a user name comes first";
}

TEST_F(LocalServerTest, guestsKeepTheirGameWhenTheyRegister) {
    const Value guest = call("externalLogin", Value::list({"generated", "", "a-device"}))["userData"];
    // The first registration turns the guest's account into Anna's and keeps its user_id. The
    // second comes from the same session, which no longer belongs to a guest, and so opens an
    // account of its own.
    EXPECT_EQ(call("register", Value::list({"anna", "anna@localhost", "long enough"}))["user_id"], guest["user_id"]);
    EXPECT_NE(call("register", Value::list({"her brother", "ben@localhost", "long enough"}))["user_id"], guest["user_id"]);
    EXPECT_EQ(login("anna", "long enough")["user_id"], guest["user_id"]);
}

TEST_F(LocalServerTest, aDeviceLeadsToNobodysAccountThatHasAnotherLogin) {
    const Value device = Value::list({"generated", "", "a-device"});
    // Logs out and comes back with the device alone. The answer "register" shows that a new game
    // has begun, so each use also proves that the device has let go of the account before it.
    const auto newGuest = [&] {
        call("logout");
        const Value guest = call("externalLogin", device);
        EXPECT_EQ(guest["type"], "register") << "whoever begins anew there has a game of his own";
        return guest["userData"]["user_id"];
    };
    const Value registered = newGuest();
    call("register", Value::list({"anna", "anna@localhost", "long enough"}));
    EXPECT_EQ(call("externalLogin", device)["userData"]["user_id"], registered) << "the session counts";
    // The new guest shows that Anna's registration has freed the device. He links gplay in turn,
    // and the next newGuest checks the same for that kind of login.
    newGuest();
    call("externalLogin", Value::list({"gplay", "g1", "token"}));

    // One who gives his game up for another, although the first answer may have been lost.
    newGuest();
    const Value anna = Value::list({"phpbb", "anna", "long enough"});
    EXPECT_EQ(call("externalLogin", anna)["type"], "conflict");
    // With false at the end, the guest's game is given up and Anna's goes on. The choice is sent
    // twice, and the second time must bring the same account, although there is no guest left to
    // merge.
    const Value choice = Value::list({"phpbb", "anna", "long enough", false});
    EXPECT_EQ(call("mergeAccounts", choice)["user_id"], registered);
    EXPECT_EQ(call("mergeAccounts", choice)["user_id"], registered);
    // The guest before him was given up in the merge, so the device must begin anew here. This one
    // links nothing, and therefore finds the same game again after logging out.
    const Value guest = newGuest();
    call("logout");
    EXPECT_EQ(call("externalLogin", device)["userData"]["user_id"], guest) << "who has no other way keeps it";
}

TEST_F(LocalServerTest, daemonSendsPlayersOn) {
    const Value session = login("ranger", "torvane")["session"];
    Link daemon(loop, server->daemonPort());
    EXPECT_THAT(daemon.ask("HELLO", Value::object({{"sessionID", session["forum_sid"]}})), ElementsAre("GOODBYE"));
    // What follows the command's name in the order becomes the answer, so the daemon's next reply
    // carries this message until heal takes the order back.
    server->command(R"(refuse HELLO {"cmd": "MAINTENANCE", "message": "Back soon"})");
    daemon.ask("HELLO");
    EXPECT_EQ(daemon.answers.at(0)["message"], "Back soon");

    Link stranger(loop, server->daemonPort());
    server->command("heal");
    // A HELLO without a session gets no answer, and the link ends.
    EXPECT_THAT(stranger.ask("HELLO"), ElementsAre());
    EXPECT_FALSE(stranger.socket->isConnected());
}

TEST_F(LocalServerTest, gameServerSendsTheWholeGame) {
    Link game(loop, server->gamePort());
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA"), ElementsAre("KRV_ERROR_NOT_LOGGED_IN"));

    const Value session = Value::object({{"sessionID", login("ranger", "torvane")["session"]["sid"]}});
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA", session), ElementsAre("KRV_SETUP_PHASE_1_IS_DONE"));
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_2"), ElementsAre("KRV_SETUP_PHASE_2_IS_DONE"));
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_3"), ElementsAre("KRV_SETUP_PHASE_3_IS_DONE"));
    // The items travel in a message of their own, ahead of the rest. The data therefore is the
    // second answer, answers[1].
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"), ElementsAre("KRV_COMPACT_ITEM_DATA", "KRV_GET_INITIAL_DATA"));
    const Value data = game.answers[1];
    EXPECT_EQ(data["playerProfile"]["level"], 40);
    EXPECT_EQ(data["experience"].size(), 150u);
    EXPECT_EQ(data["general"]["equipmentUnlockDB"]["mech2"]["level"], 10);

    Link second(loop, server->gamePort());
    // The second client says which version of the items it has already. As it is the current one,
    // phase 4 brings the data without KRV_COMPACT_ITEM_DATA. Its login also tells the first link
    // that somebody else has come in with the account.
    Value known = session;
    known.set("itemsVersion", data["itemsVersion"]);
    second.ask("KRV_GET_INITIAL_DATA", known);
    EXPECT_EQ(game.received().at(0)["cmd"], "KRV_ERROR_ALREADY_LOGGED_IN");
    EXPECT_THAT(second.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"), ElementsAre("KRV_GET_INITIAL_DATA")) << "without the items";
}

TEST_F(LocalServerTest, answersGoWrongWhenTold) {
    login("ranger", "torvane");
    // Delays are given in seconds, while the loop counts milliseconds. The web call gives up
    // before the 5 seconds are over and returns an absent value; the delayed phase 2 below arrives
    // after advance(5000).
    server->command("delay authenticate 5");
    EXPECT_TRUE(call("authenticate").isAbsent());
    server->command("heal");
    server->command("refuse authenticate Go away");
    EXPECT_EQ(call("authenticate"), "Go away");
    server->command("heal");
    server->command("garble authenticate");
    EXPECT_THROW(call("authenticate"), std::runtime_error);
    server->command("heal");

    Link game(loop, server->gamePort());
    game.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", call("authenticate")["session"]["sid"]}}));
    server->command("delay KRV_GET_INITIAL_DATA_SETUP_PHASE_2 5");
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_2"), ElementsAre());
    loop.advance(5000);
    EXPECT_EQ(game.received().size(), 1u);
    server->command(R"(push KRV_SERVER_MESSAGE {"text": "Hello"})");
    EXPECT_EQ(game.received().at(0)["text"], "Hello");
    server->command("heal");
    // Orders a damaged answer and returns what arrives. The number picks the damage: the same
    // number must spoil the answer in the same way each time, so that a client's failure can be
    // repeated, and another number differently.
    const auto spoiled = [&](const std::string& variant) {
        server->command("spoil KRV_GET_INITIAL_DATA_SETUP_PHASE_4 " + variant);
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        return game.answers.at(0);
    };
    EXPECT_EQ(spoiled("1"), spoiled("1"));
    EXPECT_NE(spoiled("1"), spoiled("2"));
    server->command("drop");
    loop.settle();
    EXPECT_FALSE(game.socket->isConnected());
    // An unknown order throws instead of being ignored, so a misspelt one can't pass for done.
    EXPECT_THROW(server->command("dance KRV_SERVER_MESSAGE"), std::invalid_argument);
}

TEST_F(LocalServerTest, hasTheGamesWebPages) {
    const auto info = get("/api/server_info.php")->answer();
    EXPECT_EQ(readJson(std::string(info.begin(), info.end()))["ip"], "127.0.0.1");
    EXPECT_EQ(get("/tos/")->status(), 200);
    EXPECT_EQ(get("/resources/external/external.zip?version=1")->status(), 200);
    EXPECT_EQ(get("/Misc/flags/us.png")->status(), 200);
    EXPECT_EQ(get("/resources/general/generalLibraryExt.zip")->status(), 200);
    EXPECT_EQ(get("/../settings.json")->status(), 404);
}

TEST_F(LocalServerTest, keepsWhatPlayersChange) {
    // Looks the account up at each use, because the server is replaced further down and an account
    // held from before would show the old server's state.
    const auto account = [&] { return server->accounts().named("ranger"); };
    // Item numbers begin at 1 and the list at 0, so item 1 is inventory[0]. Items keep this place,
    // which lets the test find them by number.
    const auto mechOf = [&](uint32_t playerItemID) { return account()->state["inventory"][playerItemID - 1]["equipped"].toInt(); };
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    const auto first = account()->state["inventory"][0];
    ASSERT_EQ(first["slotName"], "torso");

    // Mechs 1 and 2 change places, so the torso that mech 1 wore now belongs to mech 2.
    game.ask("KRV_INVENTORY_CHANGE_MECHS_ORDER", Value::object({{"mech1NewSlot", 2}, {"mech2NewSlot", 1}, {"mech3NewSlot", 3}}));
    EXPECT_EQ(mechOf(1), 2);
    const Value torso = Value::object({{"playerItemID", 1}, {"equipped", 1}, {"slotName", "torso"}});
    EXPECT_THAT(game.ask("KRV_INVENTORY_UPDATE_MECHS", Value::object({{"updateMechs", true}, {"items", Value::list({torso})}})),
                ElementsAre("KRV_INVENTORY_UPDATE_MECHS"));
    EXPECT_EQ(mechOf(1), 1);
    EXPECT_EQ(mechOf(2), 0) << "what isn't listed comes off";
    game.ask("KRV_LOBBY_SET_SETTINGS", Value::object({{"settings", "10101000"}}));

    const Value gift = Value::object({{"playerID", account()->id}, {"boostID", 5}, {"amount", 2}, {"itemID", 1212}});
    EXPECT_THAT(game.ask("KRV_ADMIN_SEND_FREE_BOOSTS", gift), ElementsAre("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED")) << "no administrator";
    Link admin(loop, server->gamePort());
    enter(admin, "warden");
    EXPECT_THAT(admin.ask("KRV_ADMIN_SEND_FREE_BOOSTS", gift), ElementsAre("KRV_ADMIN_FREE_BOOSTS_SENT"));
    // The same gift with boost 10 is refused even from the administrator, so this refusal comes
    // from the boost and not from the sender.
    Value premium = gift;
    premium.set("boostID", 10);
    EXPECT_THAT(admin.ask("KRV_ADMIN_SEND_FREE_BOOSTS", premium), ElementsAre("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED")) << "no box";
    EXPECT_THAT(admin.ask("KRV_ADMIN_SEND_ITEM", gift), ElementsAre("KRV_ADMIN_ITEM_SENT"));
    EXPECT_THAT(heard(game), ElementsAre("KRV_CLAN_WIN_REWARD", "KRV_CLAN_WIN_REWARD", "KRV_NEW_ITEM_CREATED")) << "who is there gets them";
    EXPECT_EQ(game.answers.at(2)["itemID"], 1212);

    // From here on all is read from the file: the settings, the boosts and the item were changed
    // under the server that ends here.
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    EXPECT_EQ(account()->profile()["settings"], "10101000");
    EXPECT_EQ(account()->state["freeBoosts"], "5,9,5,5");
    EXPECT_EQ(account()->state["inventory"].items().back()["itemID"], 1212);
}

TEST_F(LocalServerTest, aRestartIsAnnouncedToAll) {
    // The display holds a point in world time, not a duration, so the time left is the difference
    // from now.
    const auto timeLeft = [&](const Value& data) { return data["serverRestartTimeDisplay"].toReal(0) - worldTime(); };
    Link game(loop, server->gamePort()), admin(loop, server->gamePort());
    enter(game, "ranger");
    enter(admin, "warden");
    admin.ask("KRV_ADMIN_ALERT_SERVER_RESTART", Value::object({{"restartTime", 300}}));
    ASSERT_THAT(heard(game), ElementsAre("SERVER_RESTART_TIME_UPDATE"));
    EXPECT_EQ(timeLeft(game.answers.at(0)), 300);
    // 100 of the 300 seconds pass. The world's data then says 200 to whoever enters late, without
    // a new announcement.
    loop.advance(100'000);
    EXPECT_EQ(timeLeft(server->world()["general"]), 200) << "for who comes later";

    // 200 seconds are left, so 201 reach just past the restart. It ends the player's link and
    // takes the time out of the world's data, or those who come back would see an announcement
    // that is over.
    EXPECT_THAT(heard(game, 201), ElementsAre("KRV_QUIT_MESSAGE"));
    EXPECT_FALSE(server->isOnline(account("ranger")));
    EXPECT_FALSE(server->world()["general"].has("serverRestartTimeDisplay"));
}

TEST_F(LocalServerTest, playersAreKnownSinceTheirFirstSession) {
    Link game(loop, server->gamePort());
    enter(game, "apprentice");
    game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    const double since = account("apprentice").profile()["firstSessionDate"].toReal();
    EXPECT_NEAR(since, worldTime(), 5);
    // An hour goes by before the progress is reset, so a date that was set anew would differ by
    // 3600 seconds.
    loop.advance(3'600'000);
    game.ask("KRV_RESET_PROGRESS");
    EXPECT_EQ(account("apprentice").profile()["firstSessionDate"], since);
    game.send(Value::object({{"cmd", "KRV_LOBBY_SET_RATE_STATUS"}, {"rateStatus", "D"}}));
    loop.settle();
    EXPECT_EQ(account("apprentice").profile()["rateStatus"], "D") << "asked again later";
    // Opens the file a second time while the server runs, so the check sees what has been written
    // and not what the server merely holds in memory.
    const Records kept(folder / "server" / "server.db");
    EXPECT_EQ(kept[account("apprentice").recordName()]["state"]["playerProfile"]["rateStatus"], "D") << "also without an answer";
}

TEST_F(LocalServerTest, aDamagedFileIsPutAside) {
    server = nullptr;
    const auto file = folder / "server" / "server.db";
    // Opening the stream empties the file, and the text that follows is nothing SQLite takes for a
    // database. The server has ended before that, so it can't write over it.
    std::ofstream(file) << "no database";
    const auto other = make<LocalServer>(folder / "other", LocalServer::Ports::Fixed);
    server = make<LocalServer>(folder / "server", LocalServer::Ports::Fixed);
    EXPECT_TRUE(server->accounts().named("ranger"));
    EXPECT_TRUE(std::filesystem::exists(file.string() + ".damaged"));
    EXPECT_EQ(server->records().putAside().size(), 1u) << "the player hears of it, also when another game has taken the ports";
}

TEST_F(LocalServerTest, onlyTheDamagedRecordIsPutAside) {
    const auto file = folder / "server" / "server.db";
    // Answers 0 when there is no such account, which makes the comparisons below fail instead of
    // reading through an empty reference.
    const auto idOf = [&](const char* name) {
        const Ref<Account> account = server->accounts().named(name);
        return account ? account->id : 0;
    };
    const uint32_t scout = idOf("scout"), rival = idOf("rival");
    const std::string record = "player" + std::to_string(scout);
    // A text that breaks off, a whole one without any content, and the first again. The repetition
    // shows that equal damage gets a file of its own: damaged, damaged2 and damaged3.
    for (const char* damage : {"'{\"userName\": '", "'{}'", "'{\"userName\": '"}) {
        server = nullptr;
        // Scout has a new number after the first round, while the damage goes to the old record
        // each time. INSERT OR REPLACE works whether that record is still there or not; an UPDATE
        // would change nothing if it were gone.
        change(file, "INSERT OR REPLACE INTO records VALUES('" + record + "', " + damage + ")");
        server = make<LocalServer>(folder / "server");
        EXPECT_EQ(idOf("rival"), rival);
        EXPECT_GT(idOf("scout"), rival) << "nobody gets the number of a lost account";
    }
    // The list tells of the latest start alone, so it names one file, although all three lie in
    // the folder.
    EXPECT_EQ(server->records().putAside(), std::vector{folder / "server" / (record + ".json.damaged3")});
    for (const char* number : {"", "2", "3"})
        EXPECT_TRUE(std::filesystem::exists(folder / "server" / (record + ".json.damaged" + number))) << number;

    server = nullptr;
    change(file, "DELETE FROM records WHERE name = '" + record + "' OR name = 'player1001'");
    server = make<LocalServer>(folder / "server");
    EXPECT_EQ(idOf("rival"), rival) << "a missing record doesn't end the reading";
}

/// Of a file with a damaged page, all others are read. Records lie in the middle; their index and the books begin on pages of their own.
TEST_F(LocalServerTest, whatADamagedFileStillTellsGoesOn) {
    const size_t players = server->accounts().all().size();
    const auto file = folder / "server" / "server.db";
    // Asks SQLite on which page a table or an index begins. SQLite counts pages from 1 and
    // damagePage from 0, so a root page of 5 becomes 4.
    const auto beginOf = [&](const char* part) {
        sqlite3* database = nullptr;
        sqlite3_open(file.c_str(), &database);
        uint32_t page = 0;
        // The comma stores the page and then returns 0. Any other result would tell sqlite3_exec
        // to stop with an error.
        const auto take = [](void* page, int, char** row, char**) { return *static_cast<uint32_t*>(page) = Value(row[0]).toUint(), 0; };
        sqlite3_exec(database, ("SELECT rootpage FROM sqlite_master WHERE name = '" + std::string(part) + "'").c_str(), take, &page,
                     nullptr);
        sqlite3_close(database);
        return page - 1;
    };
    size_t damages = 0;
    for (const char* part : {"", "sqlite_autoindex_records_1", "books"}) {
        server = nullptr;
        // The empty name stands for the middle of the file: 1,048,576 bytes would give page 128.
        // The places are looked up anew in each round, because the file has been written again
        // since the last damage.
        damagePage(file, *part ? beginOf(part) : std::filesystem::file_size(file) / 2 / 4096);
        server = make<LocalServer>(folder / "server");
        // The first file has no number and the later ones count from 2. In the second round
        // damages is 1 before the increment, so the condition holds, and 2 by the time it is
        // written.
        const std::string aside = "server.db.damaged" + (damages++ ? std::to_string(damages) : "");
        EXPECT_EQ(server->records().putAside(), std::vector{folder / "server" / aside}) << part;
        EXPECT_GE(server->accounts().all().size(), players) << part;
        EXPECT_EQ(server->accounts().named("ranger")->id, 1001u) << part;
    }
    HttpRequest::trust(server->certificate());
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    // A purchase goes through the books, whose page was the last to be damaged. It shows that they
    // can be written again and not merely opened.
    EXPECT_THAT(game.ask("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}})), ElementsAre("KRV_BUY_GOLD"));
}

/// All else hangs on the first two pages. What can still be read is newer than the copy, and goes before it.
TEST_F(LocalServerTest, whereNothingCanBeReadTheLastDaysCopyGoesOn) {
    const auto file = folder / "server" / "server.db", copy = folder / "server" / "server.db.copy";
    // Sets the copy's time two days back and lets an hour pass, in which the server finds it too
    // old and makes a new one. The error code keeps a copy that doesn't exist yet from throwing.
    const auto copyAgain = [&] {
        std::error_code isMissing;
        std::filesystem::last_write_time(copy, std::filesystem::file_time_type::clock::now() - std::chrono::days(2), isMissing);
        loop.advance(3'600'000);
    };
    const auto play = [&](int32_t gold) { account("ranger").profile().set("gold", gold), server->keep(); };
    play(1);
    copyAgain();
    // The copy holds 1 and the file 2 from now on, which tells below where an account was read
    // from. The hour that follows must not renew the copy, as it is of the same day.
    play(2);
    loop.advance(3'600'000); // on the same day
    {
        // The copy is due again, but there is no room for it. The old one must survive with its 1,
        // and no half-written .new may stay behind.
        const FullDisk disk;
        copyAgain();
    }
    EXPECT_FALSE(std::filesystem::exists(copy.string() + ".new"));
    const size_t middle = std::filesystem::file_size(copy) / 2 / 4096;
    // With a bad page in the middle, the player is still read from the damaged file and has 2.
    // With page 0 or 1 gone nothing can be found there, so the copy with its 1 takes over.
    for (const auto& [page, gold] : {std::pair{middle, 2}, {size_t(0), 1}, {size_t(1), 1}}) {
        server = nullptr;
        damagePage(file, page);
        server = make<LocalServer>(folder / "server");
        EXPECT_EQ(account("ranger").id, 1001u) << page;
        EXPECT_EQ(account("ranger").profile()["gold"], gold) << page;
    }
    copyAgain();
    EXPECT_EQ(Records(copy)["player1001"]["state"]["playerProfile"]["gold"], 1);
}

TEST_F(LocalServerTest, whoseRecordIsDamagedGoesOnAsInTheLastDaysCopy) {
    const auto file = folder / "server" / "server.db";
    // In the first round the copy is made with 1. In the second the file gets 2, but copyDaily
    // finds a copy of the same day and leaves it, so the copy stays one step behind.
    for (const int32_t gold : {1, 2}) {
        account("ranger").profile().set("gold", gold);
        server->keep();
        Records::copyDaily(file); // the second time, there is one
    }
    for (const char* damage : {"{\"userName\": ", "{}"}) {
        server = nullptr;
        change(file, "UPDATE records SET content = '" + std::string(damage) + "' WHERE name = 'player1001'");
        server = make<LocalServer>(folder / "server");
        EXPECT_EQ(account("ranger").id, 1001u) << damage;
        // Both the broken text and the empty object count as damage. The player is back with the
        // copy's 1 and his old number, instead of being made anew.
        EXPECT_EQ(account("ranger").profile()["gold"], 1) << damage;
        EXPECT_EQ(server->records().putAside().size(), 1u) << damage;
    }
}

/// A file of players that is damaged in any way.
struct DamagedPlayersTest : testing::Test {
    static constexpr size_t PLAYERS = 25;

    // Leaves a copy of day 1 with a clan and a file of day 2 without it. A player's day therefore
    // tells where he was read from. whole.db keeps the undamaged second day, from which each
    // damage begins.
    DamagedPlayersTest() {
        play(1, "a clan that ends on the next day");
        Records::copyDaily(file);
        play(2, {});
        std::filesystem::copy_file(file, folder / "whole.db");
    }
    void play(int32_t day, const Value& clan) const {
        Records records(file);
        // Each record carries 3000 characters, so two of them don't fit on one page of 4096 bytes.
        // The players spread over many pages, and one bad page hits few of them.
        for (size_t i = 0; i < PLAYERS; ++i)
            records.set("player" + std::to_string(1001 + i), Value::object({{"day", day}, {"more", std::string(3000, 'x')}}));
        records.set("clan5", clan);
        records.keep();
    }
    void damage(size_t page) const {
        // Begins from the whole file each time. Otherwise the damages of earlier rounds would add
        // up, and no result could be put down to a single page.
        std::filesystem::copy_file(folder / "whole.db", file, std::filesystem::copy_options::overwrite_existing);
        damagePage(file, page);
    }
    /// Answers how many are as they were last.
    size_t expectAll(const Records& records) const {
        // All 25 must be there, from whichever source. The result counts those of day 2, which
        // come from the file itself; the others were filled in from the copy.
        const auto players = records.namesWith("player");
        EXPECT_EQ(players.size(), PLAYERS);
        return size_t(std::ranges::count_if(players, [&](const std::string& player) { return records[player]["day"] == 2; }));
    }

    const TemporaryFolder folder;
    const std::filesystem::path file = folder / "players.db";
};

TEST_F(DamagedPlayersTest, everybodyComesBackWhicheverPageIsBad) {
    const size_t pages = std::filesystem::file_size(folder / "whole.db") / 4096;
    size_t asBefore = 0;
    for (size_t page = 0; page < pages; ++page) {
        // Names the page in each failure, also in those that come from expectAll.
        SCOPED_TRACE(page);
        damage(page);
        const Records records(file);
        const size_t newer = expectAll(records);
        // If anything was read from the newer file, the clan that ended on day 2 must not return
        // from the copy. It may be there when all players come from day 1, as the copy then stands
        // for the whole.
        EXPECT_TRUE(newer == 0 || records["clan5"].isAbsent());
        asBefore += newer;
    }
    // Over all pages, more than four of five players must have kept their latest state. For 60
    // pages that is more than 1200 of 1500, so falling back to the copy each time would fail here,
    // though nobody were missing.
    EXPECT_GT(asBefore, pages * PLAYERS * 4 / 5);
}

TEST_F(DamagedPlayersTest, whoIsDamagedWhileTheGameRunsStaysInTheCopy) {
    change(file, "UPDATE records SET content = '{' WHERE name = 'player1005'");
    // Makes the copy old enough to be renewed, or copyDaily would leave it alone and not come upon
    // the broken record.
    std::filesystem::last_write_time(file.string() + ".copy", std::filesystem::file_time_type::clock::now() - std::chrono::days(2));
    // The broken record stops the copying, and the old copy stays. It is the one place where
    // player1005 can still be found, so he comes back with day 1 and the other 24 with day 2.
    EXPECT_THROW(Records::copyDaily(file), std::runtime_error);
    EXPECT_EQ(expectAll(Records(file)), PLAYERS - 1);
}

TEST_F(DamagedPlayersTest, aDiskThatFillsUpMeanwhileCostsNobodyAnything) {
    // With 1 byte the first write fails; 100,000 bytes let the repair begin and fail on the way,
    // when part of it has been written.
    for (const size_t room : {1, 100'000}) {
        damage(15);
        {
            const FullDisk disk(room);
            // The braces matter: as a statement, Records(file) would declare a new variable called
            // file instead of opening the one on the disk.
            EXPECT_THROW(Records{file}, std::runtime_error);
        }
        // The limit has ended with the inner block. The next attempt must find the damaged file
        // still there and bring back all 25, more than 20 of them as they were last.
        EXPECT_GT(expectAll(Records(file)), PLAYERS - 5) << room;
    }
}

TEST_F(DamagedPlayersTest, anEmptyFileIsDamagedAndADeletedOneBeginsAnew) {
    // A file of no bytes is still a file, so it counts as damaged and all players come from the
    // copy with day 1. When the file itself is gone, the game begins anew, although a copy lies
    // beside it.
    std::ofstream(file).close();
    EXPECT_EQ(expectAll(Records(file)), 0u);
    std::filesystem::remove(file);
    // The first start finds no file, the second one without sense. By then the old copy must have
    // lost its claim, or the players of the deleted game would return.
    for (int start = 0; start < 2; ++start) {
        EXPECT_TRUE(Records(file).namesWith("player").empty()) << "nor do they come back when that one is damaged";
        std::ofstream(file) << "no database";
    }
}

TEST_F(LocalServerTest, aFullDiskIsToldOnceAndTriedAgainAfterAPause) {
    std::ostringstream log;
    // Catches the log in a string and gives the console its buffer back at the end of the test,
    // also when an exception leaves it. The log is declared first and so outlives its use.
    const std::unique_ptr<std::streambuf, void (*)(std::streambuf*)> console(std::clog.rdbuf(log.rdbuf()),
                                                                             [](std::streambuf* before) { std::clog.rdbuf(before); });
    const Value session = login("ranger", "torvane")["session"]["sid"];
    const int32_t gold = server->accounts().named("ranger")->profile()["gold"].toInt();
    {
        const FullDisk disk;
        // Each attempt needs a new link, since the server ends a link whose request it couldn't
        // write down. The session can be used again, so no web login is needed meanwhile. An
        // answer would promise gold that no file has kept.
        for (int attempt = 0; attempt < 5; ++attempt) {
            Link game(loop, server->gamePort());
            game.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", session}}));
            if (game.socket->isConnected()) game.ask("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}));
            EXPECT_THAT(game.answers, testing::IsEmpty());
            EXPECT_FALSE(game.socket->isConnected());
            loop.advance(20'000);
        }
    }
    // The five attempts took 100 seconds, and these 6 let the last pause run out. The log has
    // three lines by then, although every attempt failed.
    loop.advance(6'000);
    EXPECT_EQ(std::ranges::count(log.str(), '\n'), 3) << log.str() << "once for the day's copy, too";
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    EXPECT_THAT(game.ask("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}})), ElementsAre("KRV_BUY_GOLD"));
    EXPECT_GT(server->accounts().named("ranger")->profile()["gold"].toInt(), gold);
}

TEST_F(LocalServerTest, namesDifferInMoreThanBlanksAndFitOnTheScreen) {
    const auto answer = [&](const std::string& name) {
        return writeJson(call("register", Value::list({name, "a@localhost", "long enough"})));
    };
    for (const char* taken : {"RANGER ", " ranger", "ranger\t"}) EXPECT_THAT(answer(taken), testing::HasSubstr("taken")) << taken;
    // A name of blanks alone, one with a line break, and two that are too long, the shorter by 51
    // characters. The message cuts the name to 60, or a failure would print a million.
    for (const std::string& wrong : {std::string(" "), std::string("two\nlines"), std::string(51, 'x'), std::string(1'000'000, 'x')})
        EXPECT_THAT(answer(wrong), testing::HasSubstr("choose")) << wrong.substr(0, 60);
    // The blank at the end is taken off and the two in the middle are kept as typed. For the login
    // they count as one, and capitals don't count, so iron rose leads there.
    EXPECT_EQ(call("register", Value::list({"Iron  Rose ", "a@localhost", "long enough"}))["username"], "Iron  Rose");
    EXPECT_EQ(login("iron rose", "long enough")["username"], "Iron  Rose");
}

TEST_F(LocalServerTest, namesHoldNothingThatNobodySees) {
    // Pairs of what a player asks for and what the others see. Blanks of any width, tabs and line
    // breaks in a row become one blank, and those at the ends go. Marks without a shape vanish
    // without leaving a blank, so a filler between two words joins them to IronRose. Markup signs
    // go too, and the emoji loses its skin tone. A name of such marks alone becomes empty.
    const std::pair<const char*, const char*> cases[]{
        {"Iron   Rose", "Iron Rose"},           {" Iron\u00a0\u2003\tRose\n", "Iron Rose"},
        {"Ir\u200bon\u2060 Rose", "Iron Rose"}, {"\u202eesoR norI", "esoR norI"},
        {"Iron\u3164Rose", "IronRose"},         {"\a\u0085\u200d", ""},
        {"<b>Größe &大きさ", "bGröße 大きさ"},  {"Rose \U0001F44D\U0001F3FD", "Rose \U0001F44D"},
    };
    for (const auto& [wanted, shown] : cases) EXPECT_EQ(shownName(wanted), shown) << wanted;
}

TEST_F(LocalServerTest, silentLinksMakeRoom) {
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    std::vector<Ref<Socket>> silent;
    // The web server's port stands behind the colon of its domain: from localhost:8443 it would be
    // 8443. With i % 3, each of the three ports gets 150 of the 450 links.
    const int ports[]{server->gamePort(), server->daemonPort(), std::stoi(server->webDomain().substr(server->webDomain().find(':') + 1))};
    for (int i = 0; i < 450; ++i) {
        silent.push_back(make<Socket>());
        silent.back()->connect("127.0.0.1", ports[i % 3]);
        // Lets the server take the links in after every 50, so that they don't pile up before it
        // has run at all.
        if (i % 50 == 49) loop.settle();
    }
    const auto open = [&] { return std::ranges::count_if(silent, [](const auto& socket) { return socket->isConnected(); }); };
    EXPECT_LE(open(), 200);
    // A login over the web gets through although silent links still hold places. After 130 seconds
    // without a word they are all gone, while the game that has entered may be silent as long and
    // stays.
    EXPECT_TRUE(login("rival", "torvane").isObject());
    loop.advance(130'000);
    EXPECT_EQ(open(), 0);
    EXPECT_TRUE(game.socket->isConnected());
    EXPECT_FALSE(game.ask("KRV_TOKENS_REFRESH").empty());
}

TEST_F(LocalServerTest, keepsNothingThatItCouldNotReadAgain) {
    Value builds = Value::list();
    // The empty list is one level, and each turn wraps it in another. If MOST_LEVELS were 10, the
    // lists would be 9 deep and the request's object around them the tenth. An account's record
    // puts further levels around what it keeps.
    for (size_t level = 2; level < Value::MOST_LEVELS; ++level) builds = Value::list({builds});
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    game.ask("KRV_INVENTORY_UPDATE_MECH_BUILDS", Value::object({{"mechBuilds", builds}}));
    // The request ends the link instead of being kept. Otherwise the next start would find a
    // record too deep to read, and the player would lose it.
    EXPECT_FALSE(game.socket->isConnected());
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    EXPECT_TRUE(server->accounts().named("ranger"));
}

TEST_F(LocalServerTest, keepsWhatHasChangedAndWritesNothingWhereSomebodyHasOnlyLooked) {
    // Begins with everything written, so that a change reported below can come from nothing but
    // the looking.
    server->keep();
    account("ranger").profile()["gold"].toInt();
    // at gives access to a value that could be changed, deep within the state. Reaching for it
    // must not count as a change, or each look would cost a write.
    account("ranger").state.at("inventory").at(0).at("power");
    server->accounts().write();
    EXPECT_FALSE(server->records().hasChanged());

    account("ranger").profile().set("gold", 4321);
    account("rival").ban = "for a day";
    server->keep();
    // Changed after the last keep and deep inside a list, without any request. The server has to
    // notice it and write it when it ends.
    account("ranger").state.at("inventory").at(0).set("power", 99'999);
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    EXPECT_EQ(account("ranger").profile()["gold"], 4321);
    EXPECT_EQ(account("ranger").state["inventory"][0]["power"], 99'999);
    EXPECT_EQ(account("rival").ban, "for a day");
}

TEST_F(LocalServerTest, keepsWhatAScriptOrders) {
    server->command("campaign ranger 0 20 0");
    loop.settle();
    const Records kept(folder / "server" / "server.db");
    const Account& ranger = account("ranger");
    EXPECT_EQ(kept[ranger.recordName()]["state"]["playerProfile"]["mapProgress"], ranger.state["playerProfile"]["mapProgress"]);
}

TEST_F(LocalServerTest, aRequestThatFailsHasChangedNothingOfNobody) {
    // Does one of everything that a request can do before it fails: changes all players and the
    // world, orders the world to be kept, answers, sends to all and ends the links. The exception
    // comes last, so each of these has to be held back or undone.
    static const RequestArea failing({{"FAIL", [](ClientLink& client, const Value&) {
                                           for (const Ref<Account>& player : client.server.accounts().all())
                                               player->profile().set("gold", 0);
                                           client.server.world().set("season", 99);
                                           client.server.keepWorld();
                                           client.confirm("FAIL");
                                           client.server.push("KRV_SERVER_MESSAGE");
                                           client.server.dropLinks();
                                           throw std::runtime_error("in the middle");
                                       }}});
    // The error is expected here and is swallowed. The hook is taken back at the end, or the
    // errors of later tests would go unheard.
    setErrorHook([](std::exception_ptr) {});
    Link game(loop, server->gamePort()), other(loop, server->gamePort());
    enter(game, "ranger");
    enter(other, "rival");
    const auto possessions = [&] {
        return Value::list({possessionsOf(*server->accounts().named("ranger")), possessionsOf(*server->accounts().named("rival")),
                            server->world()["season"]});
    };
    const Value before = possessions();
    EXPECT_THAT(game.ask("FAIL"), ElementsAre());
    EXPECT_FALSE(game.socket->isConnected());
    // The other player heard nothing and is still there, so neither the message to all nor the
    // ending of the links went out. The one who asked loses his link without the confirmation.
    EXPECT_EQ(other.received().size(), 0u);
    EXPECT_TRUE(other.socket->isConnected());
    EXPECT_EQ(possessions(), before);
    // The same comparison with a new server shows that the order to keep the world didn't reach
    // the file either.
    server = nullptr;
    server = make<LocalServer>(folder / "server");
    EXPECT_EQ(possessions(), before);
    setErrorHook({});
}

namespace {
/// An area in which everything fails after a while, when it is told to.
class Broken final : public ServerArea {
public:
    using ServerArea::ServerArea;
    // Shared by all instances, because the server makes its areas itself and the test has no hold
    // of them. It is off at first, so that the area does nothing in other tests.
    static inline bool isBroken = false;
    void welcome(Account& account) override { fail(account); }
    void addInitialData(ClientLink& client, Value& message) override {
        // Wipes the message before failing, so the test sees that the client gets the data as it
        // was before this area touched it.
        if (isBroken) message = Value();
        fail(*client.account);
    }
    void greet(ClientLink& client) override { fail(*client.account); }
    void beginDay() override { fail(*_server.accounts().all().front()); }

private:
    // Takes the gold and sends a message before it throws. Both must be undone, which a mere catch
    // around the area would not do.
    void fail(Account& account) {
        if (!isBroken) return;
        account.profile().set("gold", 0);
        _server.push("KRV_SERVER_MESSAGE");
        throw std::runtime_error("in the middle");
    }
};
const ServerAreaClass<Broken> BROKEN;
}

TEST_F(LocalServerTest, anAreasErrorCostsThatAreaOnly) {
    int errors = 0;
    setErrorHook([&](std::exception_ptr) { ++errors; });
    Broken::isBroken = true;
    const Value before = possessionsOf(account("ranger"));
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    EXPECT_THAT(game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"), testing::Contains("KRV_GET_INITIAL_DATA"));
    for (const Value& answer : game.answers) {
        EXPECT_NE(answer["cmd"], "KRV_SERVER_MESSAGE");
        if (answer["cmd"] == "KRV_GET_INITIAL_DATA") {
            EXPECT_GT(answer["playerProfile"]["gold"].toInt(), 0);
        }
    }
    // One error each from welcome, addInitialData and greet while the player enters. The two days
    // that follow add one each from beginDay, which makes 5, and on both days the rest of the new
    // day's work must still reach the player.
    EXPECT_EQ(errors, 3);
    for (int day = 1; day <= 2; ++day)
        EXPECT_THAT(heard(game, SECONDS_OF_A_DAY), testing::Contains("KRV_SETTINGS_UPDATE_REQUIRED")) << "day " << day;
    EXPECT_EQ(errors, 5);
    EXPECT_EQ(possessionsOf(account("ranger"))["gold"], before["gold"]);
    // The flag outlives this test, so it must be off again before another one makes a server.
    Broken::isBroken = false;
    setErrorHook({});
}

TEST_F(LocalServerTest, whatWasSentBeforeALinkEndsStillCounts) {
    Link game(loop, server->gamePort());
    enter(game, "ranger");
    // Sends three requests without waiting for an answer and ends its side at once. The server
    // must work off all of them in order before it lets the player go, so the last setting, 3, is
    // the one that stays.
    for (const char* settings : {"1", "2", "3"}) game.send(Value::object({{"cmd", "KRV_LOBBY_SET_SETTINGS"}, {"settings", settings}}));
    game.socket->finish();
    loop.settle();
    EXPECT_EQ(server->accounts().named("ranger")->profile()["settings"], "3");
    EXPECT_FALSE(server->isOnline(*server->accounts().named("ranger")));
}

namespace {
/// A program on this machine that sends the same again and again, as fast as the other side takes it, and reads no answer.
class Flood {
public:
    Flood(int port, std::span<const uint8_t> request) : _file(socket(AF_INET, SOCK_STREAM, 0)) {
        while (_bytes.size() < 100'000) _bytes.insert(_bytes.end(), request.begin(), request.end());
        const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (connect(_file, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) throw std::runtime_error("no link");
    }
    ~Flood() { close(_file); }
    // A copy would close the same socket a second time.
    Flood(const Flood&) = delete;

    /// How much has gone since the beginning.
    size_t goOn() {
        while (true) {
            // Goes on where the last send stopped, also in the middle of a request: with 100,000
            // bytes in stock and 250,000 sent, it continues at 50,000.
            const size_t from = _sent % _bytes.size();
            // MSG_DONTWAIT makes send return when the other side takes no more, instead of
            // blocking the loop that runs the server in this same thread. MSG_NOSIGNAL keeps a
            // link that has ended from ending the program.
            const ssize_t count = send(_file, _bytes.data() + from, _bytes.size() - from, MSG_DONTWAIT | MSG_NOSIGNAL);
            if (count <= 0) return _sent;
            _sent += size_t(count);
        }
    }

private:
    int _file;
    Value::Bytes _bytes;
    size_t _sent = 0;
};
}

/// On the real clock: the virtual one has all requests answered before it looks for more.
TEST(LocalServerAtWork, holdsBackWhoSendsFasterThanItAnswers) {
    const TemporaryFolder folder;
    Loop loop;
    const auto server = make<LocalServer>(folder);
    Flood flood(server->gamePort(), frameOf(Value::object({{"cmd", "KRV_LOBBY_RANKING_LIST"}, {"text", std::string(20'000, 'x')}})));
    int taken = 0;
    // Refills at each arrival, so the server never runs out of waiting requests while it works.
    // After 200 of them, enough has been seen.
    server->onArrival = [&](std::string_view) {
        flood.goOn();
        if (++taken == 200) loop.quit();
    };
    flood.goOn();
    // Ends the loop if the 200 requests don't arrive, so that the test can't hang.
    after(20, server.get(), [&] { loop.quit(); }); // it ends silent links
    loop.run();
    // 200 requests of some 20,000 bytes are about 4 million. Up to 40 MiB leaves room for what the
    // system's own buffers hold; a server that read on without answering would let far more go.
    EXPECT_LT(flood.goOn(), 40u << 20) << "the rest waits on the other side";
}

TEST_F(LocalServerTest, endsTheWaitForWhatItCannotDoYet) {
    Link game(loop, server->gamePort());
    game.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", login("ranger", "torvane")["session"]["sid"]}}));
    // The client waits for an answer to this one, so it gets a failure rather than silence. A
    // request nobody has heard of gets no answer, but the link stays open for the next one.
    EXPECT_THAT(game.ask("KRV_MISSION_GET_DATA"), ElementsAre("KRV_MISSION_GET_DATA_FAILED"));
    EXPECT_THAT(game.ask("KRV_LOBBY_RANKING_LIST"), ElementsAre("KRV_LOBBY_RANKING_LIST"));
    EXPECT_THAT(game.ask("KRV_NEVER_HEARD_OF"), ElementsAre());
    // The letter b begins a frame as in frameOf, and the four bytes after it give its length:
    // 4,294,967,295. The server must end the link on reading that, instead of waiting for so many
    // bytes or making room for them.
    game.socket->write(Value::Bytes{'b', 255, 255, 255, 255, 0});
    loop.settle();
    EXPECT_FALSE(game.socket->isConnected()) << "a frame too large to be one";
}
