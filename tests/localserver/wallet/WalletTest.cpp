/*
 * Drives a local server through a game link, as a player's client would, and checks what becomes
 * of a wallet's balance. The fixture enters as one player and ties the address of a fresh key pair
 * to the account, so that bonus, payments and bets concern the same wallet. A payment takes two
 * steps: it is signed and approved first, and the approved value is then handed to a purchase or
 * to a search for a battle, which takes the money. The balance is read over HTTP, apart from the
 * game link.
 */
#include "localserver/WorldClock.h"
#include "runtime/device/OnlineWallet.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

namespace {
struct ServerWalletTest : ServerTest {
    ServerWalletTest() {
        enter(game, "ranger");
        ask("KRV_ONBOARD_KIN_ACCOUNT", {{"publicAddress", wallet.address}});
    }
    // Gives back the first answer, or an empty value when none came. Later answers stay in
    // `game.answers` until the next request.
    Value ask(std::string_view name, std::initializer_list<std::pair<std::string_view, Value>> fields = {}) {
        game.ask(name, Value::object(fields));
        return game.answers.empty() ? Value() : game.answers[0];
    }
    bool claim() { return ask("KRV_COLLECT_BONUS_KIN", {{"publicAddress", wallet.address}})["status"].toBool(); }
    double balance() {
        const auto answer = get("/wallet/main/account?addr=" + wallet.address)->answer();
        return readNumber({answer.begin(), answer.end()});
    }
    // Reads what follows the first colon, up to where the number ends: {"amount":120} gives 120.
    // Without a colon `find` gives npos, which plus one is 0, so the whole text is read.
    static double readNumber(const std::string& text) { return std::atof(text.substr(text.find(':') + 1).c_str()); }
    /// The number of an approved payment, "" for none.
    Value approve(const Value& payment) {
        // The destination goes along twice, in the payment and beside it. Taking the second from
        // the first keeps them equal, so a refusal has another reason.
        return ask("KRV_WHITELIST_KIN_TRANSACTION",
                   {{"whitelistableTransaction", payment}, {"destinationPublicAddress", payment["destination"]}})["whitelistTransaction"];
    }
    // A refused payment comes back as "", which can be passed on like an approved one. Approval
    // itself leaves the balance alone.
    Value pay(const char* destination, uint32_t amount) { return approve(signPayment(wallet, {destination, amount, 0, "for a test"})); }
    Value buy(int entry, const Value& payment) { return ask("KRV_BUY_KIN_SHOP_PACKAGE", {{"itemID", entry}, {"transactionID", payment}}); }

    // Both members are ready before the constructor's body runs, which already needs the link to
    // enter and the address to register.
    Link game{loop, server->gamePort()};
    const KeyPair wallet = KeyPair::create();
};
}

TEST_F(ServerWalletTest, whatTheWalletPaysForComesOnceADay) {
    EXPECT_TRUE(claim());
    EXPECT_FALSE(claim());
    game.ask("KRV_RESET_PROGRESS");
    EXPECT_FALSE(claim()) << "nor by who begins anew";
    EXPECT_EQ(balance(), 120);
    EXPECT_EQ(pay("torvane-shop", 121), "") << "more than there is";
    EXPECT_EQ(pay("torvane-thief", 100), "");
    // Signed with a stranger's key, then labelled with the wallet's address. Amount and
    // destination would pass, so the refusal has to come from the signature not fitting the
    // source.
    Value forged = signPayment(KeyPair::create(), {"torvane-shop", 100, 0, ""});
    forged.set("source", wallet.address);
    EXPECT_EQ(approve(forged), "");

    // Noted before the first purchase, to show at the end that two requests with one payment bring
    // the gold once.
    const int32_t gold = server->accounts().named("ranger")->profile()["gold"].toInt();
    const Value payment = pay("torvane-shop", 100);
    EXPECT_EQ(balance(), 120) << "nothing has been bought yet";
    // The failed purchase must not use up the payment, as the next line buys another entry with
    // the same one.
    EXPECT_FALSE(buy(3, payment)["status"].toBool()) << "it costs more";
    EXPECT_EQ(buy(1, payment)["reward"]["gold"], 10'000);
    EXPECT_EQ(balance(), 20);
    // The repeated request succeeds without a reward: the client learns that its purchase went
    // through, yet gold rises by 10,000 and not by 20,000.
    const Value again = buy(1, payment); // by a client that never heard the answer
    EXPECT_TRUE(again["status"].toBool());
    EXPECT_TRUE(again["reward"].isNothing());
    EXPECT_EQ(server->accounts().named("ranger")->profile()["gold"].toInt(), gold + 10'000);

    // 20 are left and 500 come in, so money isn't what stops the next purchase. The balance of 520
    // shows that the refused one took nothing.
    server->command("wallets get 500");
    EXPECT_FALSE(buy(1, pay("torvane-shop", 100))["status"].toBool()) << "once a day";
    EXPECT_EQ(balance(), 520);
    loop.advance(SECONDS_OF_A_DAY * 1000);
    Link next(loop, server->gamePort());
    enter(next, "ranger");
    next.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    // Several messages may answer this request, so the one with the data is looked up by its
    // `cmd`.
    const auto data = std::ranges::find(next.answers, Value("KRV_GET_INITIAL_DATA"), [](const Value& answer) { return answer["cmd"]; });
    ASSERT_NE(data, next.answers.end());
    EXPECT_EQ((*data)["canCollectKin"], 1);
}

// The balance is followed through each outcome: a battle without a stake leaves it alone, a stake
// of 100 is gone once the battle has begun, a surrender loses it, and an opponent who leaves
// brings 250.
TEST_F(ServerWalletTest, aBetIsWonLostOrGivenBack) {
    const auto search = [&](const Value& bet) { ask("KRV_LOBBY_SEARCH_FOR_BATTLE", {{"mechsPerPlayer", 1}, {"kinTransactionID", bet}}); };
    // Lets the opponent accept and returns the flag of the battle's first message, or an empty
    // value when no battle began.
    const auto meet = [&] {
        server->command("player Nova accepts");
        for (const Value& message : game.received())
            if (message["cmd"] == "KRV_BATTLE_STARTING_BATTLE") return message["isKinChallengeAvailable"];
        return Value();
    };
    server->command("wallets get 500");
    // While bets are refused the battle takes place all the same, just without a stake: the flag
    // is 0 and the 500 remain, even after a surrender.
    server->command("bets refused");
    search(pay("torvane-challenge", 100));
    EXPECT_EQ(meet(), 0);
    ask("KRV_BATTLE_SURRENDER");
    EXPECT_EQ(balance(), 500);

    server->command("bets taken");
    search(""); // without one
    EXPECT_EQ(meet(), 0);
    ask("KRV_BATTLE_SURRENDER");
    search(pay("torvane-challenge", 100));
    EXPECT_EQ(meet(), 1);
    EXPECT_EQ(balance(), 400);
    ask("KRV_BATTLE_SURRENDER");
    EXPECT_EQ(balance(), 400);
    search(pay("torvane-challenge", 100));
    EXPECT_EQ(meet(), 1);
    // The opponent gives up this time, so the player wins: 400 less the stake of 100 plus 250
    // makes 550.
    server->command("player Nova leaves");
    game.received();
    EXPECT_EQ(balance(), 400 - 100 + 250);

    search(pay("torvane-challenge", 100));
    EXPECT_EQ(meet(), 1);
    EXPECT_EQ(balance(), 450);
    Link elsewhere(loop, server->gamePort());
    enter(elsewhere, "ranger");
    elsewhere.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    EXPECT_EQ(balance(), 450) << "the bet stands as long as its battle";
    // The old server goes before another is made on the same folder, which then has to find out
    // from the stored data what became of the bet.
    server = nullptr; // in the middle of it
    server = make<LocalServer>(folder / "server");
    // The balance is asked from the new server, so its certificate has to be trusted before the
    // next request.
    HttpRequest::trust(server->certificate());
    Link back(loop, server->gamePort());
    enter(back, "ranger");
    back.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
    const double now = balance();
    // 450 plus the returned stake makes 550, and 450 means that it was lost. Another sum would
    // mean that the stake was paid back twice or that a win was paid.
    EXPECT_TRUE(now == 550 || now == 450) << now << ": given back, or lost by who left";
}

TEST_F(ServerWalletTest, aRestartOfTheStaffCallsBattlesOff) {
    server->command("wallets get 500");
    server->command("bets taken");
    // Compared after the restart: a battle that is called off must not count for or against the
    // player.
    const Value before = account("ranger").profile()["ladderProgress"];
    Link admin(loop, server->gamePort());
    enter(admin, "warden");
    ask("KRV_LOBBY_SEARCH_FOR_BATTLE", {{"mechsPerPlayer", 1}, {"kinTransactionID", pay("torvane-challenge", 100)}});
    server->command("player Nova accepts");
    EXPECT_EQ(balance(), 400);
    admin.ask("KRV_ADMIN_ALERT_SERVER_RESTART", Value::object({{"restartTime", 5}}));
    // 6000 milliseconds go one second past the announced 5. By then the player is offline and the
    // 100 are back.
    loop.advance(6000);
    EXPECT_FALSE(server->isOnline(account("ranger")));
    EXPECT_EQ(balance(), 500);
    EXPECT_EQ(account("ranger").profile()["ladderProgress"], before);
    EXPECT_EQ(account("ranger").state["notificationsData"][0]["kind"], "matchCalledOff");
}

/// Nothing of it depends on what a client shows.
TEST_F(ServerWalletTest, onlyAdministratorsChangeAnything) {
    const Value before = server->world();
    // One object carries the fields of several requests. The administrator sends the same one
    // below with success, so what the player lacks is the right and not a field.
    const Value change = Value::object({{"boostID", 5}, {"costTokens", 60}, {"resetTimeAddon", 30}, {"restartTime", 9}});
    for (const char* request : {"KRV_ADMIN_UPDATE_BOOST_DATA", "KRV_ADMIN_SET_BOOSTS_RESET_TIME", "KRV_ADMIN_GET_GENERAL_INFO"}) {
        game.ask(request, change);
        EXPECT_TRUE(game.answers.at(0)["status"].is(false)) << request;
    }
    // These requests get no answer at all, unlike those above, which are answered with a false
    // status.
    for (const char* request : {"KRV_ADMIN_ALERT_SERVER_RESTART", "KRV_ADMIN_GIVE_SPECIAL_ITEMS", "KRV_ADMIN_UPDATE_ITEMS_TABLE"})
        EXPECT_THAT(game.ask(request, change), ElementsAre());
    EXPECT_EQ(server->world(), before);

    Link admin(loop, server->gamePort());
    enter(admin, "warden");
    EXPECT_THAT(admin.ask("KRV_ADMIN_UPDATE_BOOST_DATA", change), ElementsAre("KRV_ADMIN_UPDATE_BOOST_DATA"));
    // Empty when the world has no entry for boost 5, or when that entry names no price of its own.
    const auto price = [&] {
        for (const Value& package : server->world()["boosts"].items())
            if (package["boostID"] == 5) return package["costTokens"];
        return Value();
    };
    EXPECT_EQ(price(), 60);
    EXPECT_THAT(heard(game), ElementsAre("KRV_BOOSTS_HAVE_BEEN_MODIFIED")) << "others see the new price, too";
    EXPECT_EQ(game.answers.at(0)["boosts"][0]["costTokens"], 60);
    admin.ask("KRV_ADMIN_SET_BOOSTS_RESET_TIME", change);
    // One second more than the `resetTimeAddon` of 30, so the changed price has run out.
    loop.advance(31'000);
    EXPECT_TRUE(price().isAbsent()) << "those of the catalogue count again";
    // From here on `heard` is this list and hides the helper of that name used above.
    const auto heard = game.received();
    EXPECT_TRUE(std::ranges::any_of(heard, [](const Value& message) { return message["cmd"] == "KRV_BOOSTS_HAVE_BEEN_RESET"; }));
}
