/*
 * Checks what players get and pay in the shops, and what rewards, videos and notifications bring
 * them. A test puts the account into a known state, sends requests over the link or calls a reward
 * function directly, and compares the answers, the account or both. Many repeat a request to see
 * that it pays only once. Where a price or a wait depends on time, they move a stored time back or
 * skip the virtual clock.
 */
#include "localserver/Campaign.h"
#include "localserver/Growth.h"
#include "localserver/Mechs.h"
#include "localserver/PersonalOffers.h"
#include "localserver/PlayMoneyStore.h"
#include "localserver/Quests.h"
#include "localserver/WorldClock.h"
#include "localserver/players/WinRewards.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

namespace {
// The link is a member and so connected before the constructor's body logs in on it. `account()`
// hides the `account(name)` of the base.
struct ServerShopTest : ServerTest {
    ServerShopTest() { enter(game, "ranger"); }
    Account& account() { return *server->accounts().named("ranger"); }
    int32_t gold() { return account().profile()["gold"].toInt(); }
    int32_t tokens() { return account().profile()["bonusTokens"].toInt() + account().profile()["supporterTokens"].toInt(); }
    static Value box(int id, int amount, int tokens) {
        return Value::object({{"gachaMachineID", id}, {"amount", amount}, {"clientCostTokens", tokens}});
    }
    Link game{loop, server->gamePort()};
};
}

// The price rises per purchase, not per box: after one box at 3400 the next costs 3600, and five
// bought at once cost 5 × 3600 = 18000.
TEST_F(ServerShopTest, theRegularBoxGetsDearerUntilTheNextDay) {
    const int32_t before = gold();
    const size_t items = account().state["inventory"].size();
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(1, 1, 0)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
    EXPECT_EQ(game.answers[0]["costGold"], 3400);
    EXPECT_EQ(game.answers[0]["regularGachaMachineCostGold"], 3600);
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), 2u);
    EXPECT_EQ(before - gold(), 3400);
    EXPECT_EQ(account().state["inventory"].size(), items + 2);
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 5, 0));
    EXPECT_EQ(before - gold(), 3400 + 5 * 3600);
    // Only the stored day is changed, to one that isn't today, and the price is back at 3400
    // without any time having to pass.
    account().state.at("regularBoxes").set("day", 20000); // long ago
    game.ask("KRV_GET_GACHA_MACHINES");
    EXPECT_EQ(game.answers[0]["gachaMachinesData"][0]["costGold"], 3400);
    // The first purchase above was answered with 3600 as the next price. With this setting the
    // first one of the new day names 3400, the price just paid.
    server->command("set hideRegularBoxPriceResets true"); // clients say nothing of another price then
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 5, 0));
    EXPECT_EQ(game.answers[0]["regularGachaMachineCostGold"], 3400);
}

// The server takes only the price it expects. One token less is refused and doesn't count as a
// purchase, since the right price is still taken after it. The discounts on 150 are 20, 30 and 50
// percent, and the last one stays: 120, 105, 75, 75.
TEST_F(ServerShopTest, theSameBoxGetsCheaperForAWhile) {
    const int32_t before = tokens();
    for (const int price : {150, 120, 105, 75, 75}) {
        EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price - 1)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
        game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price));
        EXPECT_EQ(game.answers[0]["costTokens"], price);
    }
    EXPECT_EQ(before - tokens(), 150 + 120 + 105 + 75 + 75);
    // With its start moved 7200 back the row of discounts is over, and the full 150 is the right
    // price again.
    Value& start = account().state.at("chainDiscountsStatus").at(0).at("startDate");
    start = start.toReal() - 7200;
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, 150)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
}

// The balances fall short: 3399 gold against 3400, 9 tokens against 150, 9 fragments against 10.
// The first two requests send the right price, so it is the balance that stops them; a negative
// amount already fails at the price.
TEST_F(ServerShopTest, nothingIsSoldThatCantBePaid) {
    account().profile().set("gold", 3399);
    account().profile().set("bonusTokens", 9);
    account().state.set("boxFragments", Value::object({{"1", 9}})); // one too few
    const size_t items = account().state["inventory"].size();
    const struct {
        std::string_view request;
        Value fields;
        std::string answer;
    } cases[]{
        {"KRV_BUY_GACHA_MACHINE", box(1, 1, 0), "KRV_BUY_GACHA_ERROR_NOT_ENOUGH_GOLD"},
        {"KRV_BUY_GACHA_MACHINE", box(2, 1, 150), "KRV_BUY_GACHA_ERROR_NOT_ENOUGH_TOKENS"},
        {"KRV_BUY_GACHA_MACHINE", box(1, -5, 0), "KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"},
        {"KRV_BUY_GACHA_MACHINE", box(3, 1, 0), "KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"}, // not on sale
        {"KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}), "KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS"},
        {"KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 1}}), "KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND"},
        {"KRV_CLAIM_FRAGMENT_BOX", Value::object({{"gachaMachineID", 1}}), "KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND"},
    };
    for (const auto& [request, fields, answer] : cases) EXPECT_THAT(game.ask(request, fields), ElementsAre(answer));
    game.ask("KRV_BUY_PREMIUM_PACKAGE", Value::object({{"packageID", 1}}));
    EXPECT_EQ(game.answers[0]["error"], "KRV_NOT_ENOUGH_TOKENS");
    // At a billion pieces the sum leaves 32 bits from a price of 3 on. It has to be refused and
    // must not wrap round to something the account can pay.
    for (const int itemID : {1152, 22535}) { // too dear, not on sale
        game.ask("KRV_INVENTORY_BUY_ITEM", Value::object({{"itemID", itemID}, {"amount", 1'000'000'000}}));
        EXPECT_FALSE(game.answers[0]["status"].toBool());
    }
    EXPECT_EQ(gold(), 3399);
    EXPECT_EQ(tokens(), 9);
    EXPECT_EQ(account().state["inventory"].size(), items);
}

TEST_F(ServerShopTest, boxesHoldWhatTheArmoryHasOpen) {
    // Opens 40 boxes of 3 items and returns the highest level among these 120, which stands for
    // the highest one open. The inventory is emptied before each box so that there is room for it.
    const auto highestLevelFound = [&] {
        int32_t highest = 0;
        for (int i = 0; i < 40; ++i) {
            account().state.set("inventory", Value::list());
            account().state.set("freeBoosts", "2");
            game.ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 2}}));
            EXPECT_EQ(game.answers[0]["reward"]["items"].size(), 3u);
            for (const Value& item : game.answers[0]["reward"]["items"].items())
                highest = std::max(highest, itemOf(item["itemID"].toInt())["contentPackID"].toInt());
        }
        return highest;
    };
    account().state.set("contentPackID", 0);
    account().profile().set("mapProgress", "");
    account().profile().set("ladderProgress", 200); // a good rank opens nothing before the chapters are cleared
    EXPECT_EQ(highestLevelFound(), 0);
    setMissionMark(account(), 0, 6, 0, MissionMark::Done); // the boss of the first chapter
    EXPECT_EQ(highestLevelFound(), 1);
    // The stored level isn't lowered to what the missions give: they open level 1 here, yet level
    // 5 is still found.
    account().state.set("contentPackID", 5); // what has been open once
    EXPECT_EQ(highestLevelFound(), 5);
}

// The mech costs 4000 - 2500 = 1500 coins. The second request is refused although 2500 coins would
// pay for it, and a purchase in the clan's shop counts in the other shop too, under its own
// package number.
TEST_F(ServerShopTest, theClanSellsAMechOnce) {
    const Value mech = Value::object({{"itemID", 6}});
    const auto coins = [&] { return account().state["clanCoins"].toInt(); };
    account().state.set("clanCoins", 4000);
    EXPECT_THAT(game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", mech),
                ElementsAre("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS"));
    EXPECT_EQ(account().profile()["pendingStarterPackMech"], 12);
    game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", Value::object({{"targetMechID", 3}}));
    game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", mech);
    EXPECT_FALSE(game.answers[0]["status"].toBool());
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", Value::object({{"packageID", 2}})), ElementsAre("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT"));
    EXPECT_EQ(coins(), 2500);
}

// A box comes when a multiple of five is passed, not only when it is hit: 41 to 44 passes none, 44
// to 46 passes 45.
TEST_F(ServerShopTest, everyFifthLevelBringsABox) {
    const auto reach = [&](int level) {
        const int32_t wanted = LocalServer::data("progress.json")["experience"][size_t(level - 1)].toInt();
        return gainExperience(account(), wanted - account().profile()["XP"].toInt())["reward"];
    };
    reach(41);
    EXPECT_FALSE(reach(44).has("items"));
    const size_t owned = account().state["inventory"].size();
    EXPECT_EQ(reach(46)["items"].size(), 2u);
    EXPECT_EQ(account().state["inventory"].size(), owned + 2);
    // Without room the box isn't opened into the inventory; the reward names it by its id, 5,
    // instead.
    account().state.at("playerInventorySizeState").set("maxSize", 0);
    EXPECT_EQ(reach(50)["boxes"][0], 5) << "it waits until there is room";
}

// The first battle is paid without premium time, and a day bought at its end brings the missing
// 125 gold, once. The next battle is paid while the day runs, so nothing is left to bring.
TEST_F(ServerShopTest, whoBuysPremiumTimeAfterABattleHasItForThatBattle) {
    const Value day = Value::object({{"packageID", 1}, {"isInBattleEnd", true}});
    account().profile().set("dPremium", 0);
    payForBattle(account(), false);
    const int32_t before = gold();
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_EQ(game.answers[0]["reward"]["gold"], 125);
    EXPECT_EQ(gold() - before, 125);
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_TRUE(game.answers[0]["reward"].isNothing()) << "once";
    payForBattle(account(), false);
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_TRUE(game.answers[0]["reward"].isNothing()) << "it was in the pay";
}

// Waiting boxes are a list in which an id may stand twice. A claim takes out only the first match:
// "5,19,5" becomes "19,5", so a second 5 can be claimed and a third can't. Fragments go by tens:
// 25 give two boxes and leave 5.
TEST_F(ServerShopTest, everyWaitingBoxIsOpenedOnce) {
    account().state.set("freeBoosts", "5,19,5");
    account().state.set("boxFragments", Value::object({{"1", 25}}));
    const auto claim = [&](int id) { return game.ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", id}}))[0]; };
    EXPECT_EQ(claim(5), "KRV_CLAIM_FREE_BOOST");
    EXPECT_EQ(account().state["freeBoosts"], "19,5");
    EXPECT_EQ(claim(5), "KRV_CLAIM_FREE_BOOST");
    EXPECT_EQ(claim(5), "KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND");
    EXPECT_EQ(claim(19), "KRV_CLAIM_FREE_BOOST");
    EXPECT_EQ(account().state["freeBoosts"], "");
    const Value one = Value::object({{"gachaMachineID", 1}});
    EXPECT_THAT(game.ask("KRV_CLAIM_FRAGMENT_BOX", one), ElementsAre("KRV_CLAIM_FRAGMENT_BOX"));
    game.ask("KRV_CLAIM_FRAGMENT_BOX", one);
    EXPECT_EQ(account().state["boxFragments"]["1"], 5);
}

TEST_F(ServerShopTest, twoFreeBoxesWaitAtMost) {
    game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"); // the first one comes with the account
    const auto claimed = [&] { return game.ask("KRV_GET_FREE_ITEM_BOX")[0] == "KRV_GET_FREE_ITEM_BOX"; };
    EXPECT_TRUE(claimed());
    EXPECT_FALSE(claimed());
    // The time is moved back by ten times 14400, but only two boxes can be claimed: what gathers
    // during a long absence is capped.
    Value& since = account().state.at("gotFreeItemBox");
    since = since.toReal() - 10 * 14400;
    EXPECT_TRUE(claimed());
    EXPECT_TRUE(claimed());
    EXPECT_FALSE(claimed());
}

// Buying and placing are two steps. The purchase leaves the mech waiting, and the redeeming
// request names the place it goes to, which uses it up.
TEST_F(ServerShopTest, aWholeMechIsSoldOnceAndTakesItsPlace) {
    account().profile().set("gold", 500'000);
    const Value mech = Value::object({{"packageID", 1}});
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", mech), ElementsAre("KRV_BUY_SHOP_MECH", "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS"));
    EXPECT_EQ(game.answers[1]["gold"], 100'000);
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", mech), ElementsAre("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT"));

    const Value third = Value::object({{"targetMechID", 3}});
    EXPECT_THAT(game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", third), ElementsAre("KRV_LOBBY_GOT_STARTER_PACK_MECH"));
    const Value parts = game.answers[0]["newItems"];
    EXPECT_EQ(parts.size(), 8u);
    std::vector<std::string> mounted;
    // The count would be above 8 if old parts had stayed on mech 3 beside the new ones.
    for (const Value& item : account().state["inventory"].items())
        if (item["equipped"] == 3) mounted.push_back(item["slotName"].toText());
    EXPECT_EQ(mounted.size(), parts.size()) << "what was there before has come off";
    EXPECT_THAT(game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", third), ElementsAre("KRV_LOBBY_CANNOT_GET_STARTER_PACK_MECH"));
}

// Purchases run through the store and not over the link, so the player hears of them in messages
// nobody asked for.
TEST_F(ServerShopTest, whatIsPaidWithMoneyIsDeliveredOnce) {
    server->sellForPlayMoney();
    const uint32_t buyer = account().id;
    const int32_t before = tokens();
    std::vector<MoneyStore::Outcome> outcomes;
    const auto buy = [&](const char* product, uint32_t player) {
        MoneyStore::current().buy(product, player, [&](MoneyStore::Outcome outcome) { outcomes.push_back(outcome); });
        loop.settle();
    };
    buy("tokens_280", buyer);
    EXPECT_EQ(tokens() - before, 280);
    buy("tokens_280", 4711);
    buy("tokens_1000000", buyer);
    using enum MoneyStore::Outcome;
    EXPECT_THAT(outcomes, ElementsAre(Bought, Failed, Failed));

    // Both calls carry the same sale id. Both are answered with true, but the tokens come once:
    // 280 + 100 = 380, not 480.
    const Value sale = Value::object({{"saleID", "7"}, {"product", "tokens_100"}, {"buyer", buyer}});
    for (int told = 0; told < 2; ++told) EXPECT_TRUE(deliverSale(*server, sale)) << "the store didn't hear the first answer";
    EXPECT_EQ(tokens() - before, 380);

    game.received();
    buy("vip_30", buyer);
    const auto messages = game.received();
    EXPECT_EQ(messages.back()["cmd"], "KRV_LOBBY_VIP_ACCOUNT_UPDATED");
    EXPECT_EQ(messages.back()["vipReward"]["tokens"], 25) << "the first day's";
    game.ask("KRV_TOKENS_REFRESH");
    EXPECT_EQ(game.answers[0]["bonusTokens"].toInt() + game.answers[0]["supporterTokens"].toInt(), before + 380 + 25);
}

// The first three purchases use up the 300 coins exactly; the fourth asks again for the first
// package, which 0 coins can't pay.
TEST_F(ServerShopTest, theClanShopTakesClanCoins) {
    account().state.set("clanCoins", 300);
    const int32_t before = tokens();
    const auto buy = [&](int id) {
        game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", Value::object({{"itemID", id}}));
        return game.answers[0];
    };
    EXPECT_EQ(buy(1)["reward"]["tokens"], 50);
    EXPECT_EQ(tokens() - before, 50);
    EXPECT_GT(buy(5)["dPremium"].toReal(), 0);
    EXPECT_EQ(buy(4)["reward"]["items"][0]["itemID"], 1212);
    EXPECT_FALSE(buy(1)["status"].toBool()) << "no coins left";
    EXPECT_EQ(account().state["clanCoins"], 0);
}

TEST_F(ServerShopTest, aNameIsFreeOnce) {
    for (const char* name : {"Ada", "Bob"}) game.ask("KRV_LOBBY_CHANGE_NAME", Value::object({{"name", name}}));
    EXPECT_EQ(account().profile()["name"], "Ada");
    EXPECT_THAT(game.ask("KRV_LOBBY_CHANGE_NAME"), ElementsAre("KRV_LOBBY_CHANGE_NAME")) << "the client goes on";
}

// `giveReward` returns what was really given, not what was asked for: from 3 the first two bring 4
// and 5, the third adds 0.
TEST_F(ServerShopTest, nobodyHoldsMoreThanFiveNukes) {
    account().state.set("nukes", 3);
    for (const int32_t given : {1, 1, 0}) EXPECT_EQ(giveReward(account(), Value::object({{"nukes", 1}}))["nukes"], given);
    EXPECT_EQ(account().state["nukes"], 5);
}

// What time has brought must be booked before the gift. A day fills the missing 1, and 5 on top
// make most + 5; with the gift first it would be most - 1 + 5 = most + 4, with nothing left for
// time to fill.
TEST_F(ServerShopTest, fuelThatIsGivenComesOnTopOfWhatTimeHasBrought) {
    account().profile().set("battleCredits", mostFuel(account()) - 1);
    account().profile().set("lastBattleCreditAddon", worldTime() - SECONDS_OF_A_DAY);
    giveReward(account(), Value::object({{"battleCredits", 5}}));
    EXPECT_EQ(account().profile()["battleCredits"], mostFuel(account()) + 5);
}

// The notification decides what the box holds: 2010 brings 10000 gold and 1071 two items, though
// both requests name the same machine. A used promise doesn't come back after another absence,
// while an open one outlasts a new visit.
TEST_F(ServerShopTest, aNotificationBringsItsBoxOnceToWhoWasAway) {
    const auto isPromised = [&](int notificationID) {
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_3", Value::object({{"notificationID", notificationID}}));
        return game.answers[0]["hasNotificationBox"].toBool();
    };
    const auto take = [&](int notificationID) {
        return game.ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 2}, {"fromNotification", notificationID}}));
    };
    // Records a visit and then lets the days pass, so what follows is seen by a player who has
    // been away that long.
    const auto comesAfter = [&](double days) {
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        loop.skip(days * 24 * 3'600'000);
    };
    EXPECT_FALSE(isPromised(1030));
    EXPECT_THAT(take(1030), ElementsAre("KRV_TOKENS_ERROR_PACKAGE_NOT_READY"));
    comesAfter(2.7);
    EXPECT_FALSE(isPromised(1030));
    EXPECT_FALSE(isPromised(9999));
    EXPECT_TRUE(isPromised(2010));
    const int32_t before = gold();
    EXPECT_THAT(take(2010), ElementsAre("KRV_BUY_GACHA_MACHINE"));
    EXPECT_EQ(gold() - before, 10'000);
    EXPECT_EQ(game.answers[0]["fromNotification"], 2010);
    EXPECT_THAT(take(2010), ElementsAre("KRV_TOKENS_ERROR_PACKAGE_NOT_READY"));
    comesAfter(7);
    EXPECT_FALSE(isPromised(2010)) << "only once";
    EXPECT_TRUE(isPromised(1071));
    comesAfter(0);
    EXPECT_TRUE(isPromised(1071)) << "it waits";
    take(1071);
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), 2u);
}

TEST_F(ServerShopTest, videosPayOncePerOccasion) {
    const auto watch = [&](const char* placement) {
        // A video right after another isn't paid, so a minute goes by before each.
        loop.skip(60'000);
        const auto answer = game.ask("KRV_REWARD_VIDEO_WATCHED", Value::object({{"placement", placement}}));
        return answer == std::vector<std::string>{"KRV_REWARD_VIDEO_WATCHED"};
    };
    const int32_t before = tokens();
    EXPECT_TRUE(watch("Rewarded_Shop_Tokens"));
    EXPECT_EQ(tokens() - before, 3);
    game.ask("KRV_REWARD_VIDEO_WATCHED", Value::object({{"placement", "Rewarded_Shop_Tokens"}}));
    EXPECT_EQ(tokens() - before, 3) << "nobody watches two at the same time";
    for (const char* without : {"Mission_Abort_Token", "PVP_Double_Reward_Screen", "Open_Box_Extra_Card", "Mission_Complete_Coins", ""})
        EXPECT_FALSE(watch(without)) << without;
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 1, 0));
    EXPECT_TRUE(watch("Open_Box_Extra_Card"));
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), 1u);
    EXPECT_FALSE(watch("Open_Box_Extra_Card"));
    EXPECT_TRUE(watch("Pre_Campaign_Mission_Bonus"));
    EXPECT_EQ(game.answers[0]["nextMissionBonus"], 1);
    EXPECT_FALSE(watch("Pre_Campaign_Mission_Bonus"));
    // The extra card and the mission bonus have used two of the day's twelve, so ten are left for
    // tokens: the one at the start and nine of these twenty, 10 × 3 = 30.
    for (int more = 0; more < 20; ++more) watch("Rewarded_Shop_Tokens");
    EXPECT_EQ(tokens() - before, 3 * 10) << "twelve a day, of all kinds";
}

TEST_F(ServerShopTest, aPersonalOfferIsSoldAtItsPriceAndOnce) {
    account().state.set("starterPackData", nullptr);
    PersonalOffers offers(*server);
    offers.connect({.userID = std::to_string(account().id)});
    while (offers.offers().size() == 0) { // not while there is a sale
        loop.skip(24 * 3'600'000);
        offers.requestOffers();
    }
    EXPECT_EQ(offers.offers()[0]["product"], "buyGacha2");
    const int32_t before = tokens();
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, 104)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
    // The offer lowers the box from 150 to 105. Once used it is gone, and the same 105 no longer
    // matches.
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, 105)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
    EXPECT_EQ(before - tokens(), 105);
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, 105)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
}
