#include "localserver/FuelAndLevels.h"
#include "localserver/JsonFile.h"
#include "localserver/Mechs.h"
#include "localserver/Rewards.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/players/LadderBattle.h"
#include "localserver/players/WinRewards.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/PersonalOffers.h"
#include "localserver/shop/PlayMoneyStore.h"
#include "tests/localserver/ServerTest.h"

#include <cmath>
#include <numeric>
#include <set>

using testing::ElementsAre;
using testing::EndsWith;

namespace {
struct ServerShopTest : ServerTest {
    ServerShopTest() { enter(game, "ranger"); }
    Account& account() { return *server->accounts().named("ranger"); }
    int32_t gold() { return account().profile()["gold"].toInt(); }
    int32_t tokens() { return account().profile()["bonusTokens"].toInt() + account().profile()["supporterTokens"].toInt(); }
    static Value box(int id, int amount, int tokens) {
        return Value::object({{"gachaMachineID", id}, {"amount", amount}, {"clientCostTokens", tokens}});
    }
    Link game{loop, server->gamePort()};

    // Prices and amounts may change at any time, so they come from where the server has them.
    const Value shop = LocalServer::data("shop.json"), boxRules = LocalServer::data("boxes.json");
    const int32_t regularPrice = entryOf(shop["gachaMachinesData"], "gachaMachineID", 1)["costGold"].toInt(),
                  premiumPrice = entryOf(shop["gachaMachinesData"], "gachaMachineID", 2)["costTokens"].toInt();
    int32_t clanPrice(int id) const { return entryOf(shop["general"]["clanShopData"], "ID", id)["cost"].toInt(); }
    size_t itemsIn(std::string_view boxID) const { return boxRules["contents"][boxID]["items"].toUint(); }
};
}

TEST_F(ServerShopTest, theRegularBoxGetsDearerUntilTheNextDay) {
    const int32_t before = gold(), risenPrice = regularPrice + boxRules["regularBox"]["risesBy"].toInt();
    const size_t items = account().state["inventory"].size();
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(1, 1, 0)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
    EXPECT_EQ(game.answers[0]["costGold"], regularPrice);
    EXPECT_EQ(game.answers[0]["regularGachaMachineCostGold"], risenPrice);
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), itemsIn("1"));
    EXPECT_EQ(before - gold(), regularPrice);
    EXPECT_EQ(account().state["inventory"].size(), items + itemsIn("1"));
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 5, 0));
    EXPECT_EQ(before - gold(), regularPrice + 5 * risenPrice) << "five at once cost the same each";
    account().state.at("regularBoxes").set("day", 20000); // long ago
    game.ask("KRV_GET_GACHA_MACHINES");
    EXPECT_EQ(game.answers[0]["gachaMachinesData"][0]["costGold"], regularPrice);
    server->command("set hideRegularBoxPriceResets true"); // clients say nothing of another price then
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 5, 0));
    EXPECT_EQ(game.answers[0]["regularGachaMachineCostGold"], regularPrice);
}

TEST_F(ServerShopTest, theSameBoxGetsCheaperForAWhile) {
    const int32_t before = tokens();
    std::vector<int32_t> prices{premiumPrice};
    for (const Value& percent : boxRules["chainDiscounts"][0]["discounts"].items())
        prices.push_back(int32_t(std::ceil(premiumPrice * (100 - percent.toInt()) / 100.0)));
    prices.push_back(prices.back()); // and no cheaper
    for (const int32_t price : prices) {
        EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price - 1)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
        game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price));
        EXPECT_EQ(game.answers[0]["costTokens"], price);
    }
    EXPECT_EQ(before - tokens(), std::accumulate(prices.begin(), prices.end(), 0));
    Value& start = account().state.at("chainDiscountsStatus").at(0).at("startDate");
    start = start.toReal() - boxRules["chainDiscounts"][0]["durationInSeconds"].toReal();
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, premiumPrice)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
}

TEST_F(ServerShopTest, nothingIsSoldThatCantBePaid) {
    const int32_t fewTokens = shop["general"]["goldPackagesDB"][0]["costTokens"].toInt() - 1; // one too few, as of everything
    account().profile().set("gold", regularPrice - 1);
    account().profile().set("bonusTokens", fewTokens);
    account().state.set("boxFragments", Value::object({{"1", shop["general"]["boxFragmentsDB"]["1"].toInt() - 1}}));
    const size_t items = account().state["inventory"].size();
    const struct {
        std::string_view request;
        Value fields;
        std::string answer;
    } cases[]{
        {"KRV_BUY_GACHA_MACHINE", box(1, 1, 0), "KRV_BUY_GACHA_ERROR_NOT_ENOUGH_GOLD"},
        {"KRV_BUY_GACHA_MACHINE", box(2, 1, premiumPrice), "KRV_BUY_GACHA_ERROR_NOT_ENOUGH_TOKENS"},
        {"KRV_BUY_GACHA_MACHINE", box(1, -5, 0), "KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"},
        {"KRV_BUY_GACHA_MACHINE", box(3, 1, 0), "KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"}, // not on sale
        {"KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}), "KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS"},
        {"KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 1}}), "KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND"},
        {"KRV_CLAIM_FRAGMENT_BOX", Value::object({{"gachaMachineID", 1}}), "KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND"},
    };
    for (const auto& [request, fields, answer] : cases) EXPECT_THAT(game.ask(request, fields), ElementsAre(answer));
    game.ask("KRV_BUY_PREMIUM_PACKAGE", Value::object({{"packageID", 1}}));
    EXPECT_EQ(game.answers[0]["error"], "KRV_NOT_ENOUGH_TOKENS");
    for (const int itemID : {1152, 22535}) { // too dear, not on sale
        game.ask("KRV_INVENTORY_BUY_ITEM", Value::object({{"itemID", itemID}, {"amount", 1'000'000'000}}));
        EXPECT_FALSE(game.answers[0]["status"].toBool());
    }
    EXPECT_EQ(gold(), regularPrice - 1);
    EXPECT_EQ(tokens(), fewTokens);
    EXPECT_EQ(account().state["inventory"].size(), items);
}

TEST_F(ServerShopTest, boxesHoldWhatTheArmoryHasOpen) {
    const auto highestLevelFound = [&] {
        int32_t highest = 0;
        for (int i = 0; i < 40; ++i) {
            account().state.set("inventory", Value::list());
            account().state.set("freeBoosts", "2");
            game.ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 2}}));
            EXPECT_EQ(game.answers[0]["reward"]["items"].size(), itemsIn("2"));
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
    account().state.set("contentPackID", 5); // what has been open once
    EXPECT_EQ(highestLevelFound(), 5);
}

TEST_F(ServerShopTest, whoHasNoTorsoLegsOrWeaponLeftFindsThemInTheNextBox) {
    account().state.set("inventory", Value::list());
    account().state.set("freeBoosts", "2");
    game.ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 2}}));
    std::vector<std::string> kinds;
    for (const Value& item : game.answers[0]["reward"]["items"].items()) kinds.push_back(itemOf(item["itemID"].toInt())["type"].toText());
    EXPECT_THAT(kinds, ElementsAre("torso", "leg", EndsWith("Weapon")));
}

TEST_F(ServerShopTest, whatARankHasOpenedStaysOpenAfterADefeat) {
    constexpr int32_t LAST_OF_RANK_16 = 35, LEVEL_OF_RANK_15 = 4;
    account().profile().set("ladderProgress", LAST_OF_RANK_16);
    account().state.set("contentPackID", LEVEL_OF_RANK_15 - 1);
    for (const bool isWon : {true, false}) settle(*server, account(), {.isWon = isWon});
    EXPECT_EQ(account().profile()["ladderProgress"], LAST_OF_RANK_16);
    EXPECT_EQ(armoryLevel(account()), LEVEL_OF_RANK_15);
}

TEST_F(ServerShopTest, theClanSellsAMechOnce) {
    const Value mech = Value::object({{"itemID", 6}});
    const auto coins = [&] { return account().state["clanCoins"].toInt(); };
    const int32_t price = clanPrice(6);
    account().state.set("clanCoins", 2 * price);
    EXPECT_THAT(game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", mech),
                ElementsAre("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS"));
    EXPECT_EQ(account().profile()["pendingStarterPackMech"], 12);
    game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", Value::object({{"targetMechID", 3}}));
    game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", mech);
    EXPECT_FALSE(game.answers[0]["status"].toBool());
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", Value::object({{"packageID", 2}})), ElementsAre("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT"));
    EXPECT_EQ(coins(), price);
}

TEST_F(ServerShopTest, everyFifthLevelBringsABox) {
    const auto reach = [&](int level) {
        const int32_t wanted = LocalServer::data("progress.json")["experience"][size_t(level - 1)].toInt();
        return gainExperience(account(), wanted - account().profile()["XP"].toInt())["reward"];
    };
    reach(41);
    EXPECT_FALSE(reach(44).has("items"));
    const size_t owned = account().state["inventory"].size();
    EXPECT_EQ(reach(46)["items"].size(), itemsIn("5"));
    EXPECT_EQ(account().state["inventory"].size(), owned + itemsIn("5"));
    account().state.at("playerInventorySizeState").set("maxSize", 0);
    EXPECT_EQ(reach(50)["boxes"][0], 5) << "it waits until there is room";
}

TEST_F(ServerShopTest, whoBuysPremiumTimeAfterABattleHasItForThatBattle) {
    const Value day = Value::object({{"packageID", 1}, {"isInBattleEnd", true}});
    constexpr int GOLD_SKILL = 15;
    account().profile().set("dPremium", 0);
    account().state.at("skillsData").set(GOLD_SKILL, 1);
    payForBattle(account(), false);
    const int32_t before = gold();
    const Value arena = LocalServer::data("arena.json");
    const double share = std::ceil(arena["rewards"]["lost"]["gold"].toReal() * arena["premiumBonusPercent"].toReal() / 100);
    const double more = withSkill(account(), "goldPVP", int32_t(share));
    ASSERT_GT(more, share);
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_EQ(game.answers[0]["reward"]["gold"], more);
    EXPECT_EQ(gold() - before, more);
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_TRUE(game.answers[0]["reward"].isNothing()) << "once";
    payForBattle(account(), false);
    game.ask("KRV_BUY_PREMIUM_PACKAGE", day);
    EXPECT_TRUE(game.answers[0]["reward"].isNothing()) << "it was in the pay";
}

TEST_F(ServerShopTest, everyWaitingBoxIsOpenedOnce) {
    const int32_t fragments = shop["general"]["boxFragmentsDB"]["1"].toInt();
    account().state.set("freeBoosts", "5,19,5");
    account().state.set("boxFragments", Value::object({{"1", 2 * fragments + 5}}));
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
    Value& since = account().state.at("gotFreeItemBox");
    since = since.toReal() - 10 * LocalServer::data("general.json")["general"]["secondsForFreeItemBox"].toReal();
    EXPECT_TRUE(claimed());
    EXPECT_TRUE(claimed());
    EXPECT_FALSE(claimed());
}

TEST_F(ServerShopTest, oneInTenFreeBoxesIsAFortuneBox) {
    constexpr size_t FORTUNE_BOX_SKILL = 19;
    account().state.at("skillsData").set(FORTUNE_BOX_SKILL, 1);
    std::vector<int> fortuneBoxes;
    for (int box = 1; box <= 35; ++box) {
        account().state.set("freeItemBoxes", 1);
        game.ask("KRV_GET_FREE_ITEM_BOX");
        if (game.answers[0]["needToGetFortuneBox"].toBool()) fortuneBoxes.push_back(box);
    }
    EXPECT_THAT(fortuneBoxes, ElementsAre(11, 21, 31));

    server->command("set showFreeBoxAsFortuneBox 1"); // the shop promises one then
    account().state.set("freeItemBoxes", 1);
    game.ask("KRV_GET_FREE_ITEM_BOX");
    EXPECT_TRUE(game.answers[0]["needToGetFortuneBox"].toBool());
}

TEST_F(ServerShopTest, aWholeMechIsSoldOnceAndTakesItsPlace) {
    const int32_t price = entryOf(shop["mechShopData"], "packageID", 1)["goldCost"].toInt();
    account().profile().set("gold", price + 100);
    const Value mech = Value::object({{"packageID", 1}});
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", mech), ElementsAre("KRV_BUY_SHOP_MECH", "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS"));
    EXPECT_EQ(game.answers[1]["gold"], 100);
    EXPECT_THAT(game.ask("KRV_BUY_SHOP_MECH", mech), ElementsAre("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT"));

    const Value third = Value::object({{"targetMechID", 3}});
    EXPECT_THAT(game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", third), ElementsAre("KRV_LOBBY_GOT_STARTER_PACK_MECH"));
    const Value parts = game.answers[0]["newItems"];
    EXPECT_EQ(parts.size(), 8u);
    std::vector<std::string> mounted;
    for (const Value& item : account().state["inventory"].items())
        if (item["equipped"] == 3) mounted.push_back(item["slotName"].toText());
    EXPECT_EQ(mounted.size(), parts.size()) << "what was there before has come off";
    EXPECT_THAT(game.ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", third), ElementsAre("KRV_LOBBY_CANNOT_GET_STARTER_PACK_MECH"));
}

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

    const Value sale = Value::object({{"saleID", "7"}, {"product", "tokens_100"}, {"buyer", buyer}});
    for (int told = 0; told < 2; ++told) EXPECT_TRUE(deliverSale(*server, sale)) << "the store didn't hear the first answer";
    EXPECT_EQ(tokens() - before, 380);

    const int32_t daily = generalSetting("vipTokensPerDay").toInt();
    game.received();
    buy("vip_30", buyer);
    const auto messages = game.received();
    EXPECT_EQ(messages.back()["cmd"], "KRV_LOBBY_VIP_ACCOUNT_UPDATED");
    EXPECT_EQ(messages.back()["vipReward"]["tokens"], daily) << "the first day's";
    EXPECT_GT(messages.back()["nextBonusTime"].toReal(0), worldTime()) << "the login may have been on another day";
    game.ask("KRV_TOKENS_REFRESH");
    EXPECT_EQ(game.answers[0]["bonusTokens"].toInt() + game.answers[0]["supporterTokens"].toInt(), before + 380 + daily);

    loop.advance(SECONDS_OF_A_DAY * 1000);
    const auto isReward = [](const Value& message) { return message["cmd"] == "KRV_LOBBY_VIP_ACCOUNT_UPDATED"; };
    EXPECT_EQ(std::ranges::count_if(game.received(), isReward), 1) << "who is still there at midnight has the next day's";
    EXPECT_EQ(tokens() - before, 380 + 2 * daily);
}

TEST_F(ServerShopTest, theClanShopTakesClanCoins) {
    account().state.set("clanCoins", clanPrice(1) + clanPrice(5) + clanPrice(4));
    const int32_t before = tokens();
    const auto buy = [&](int id) {
        game.ask("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", Value::object({{"itemID", id}}));
        return game.answers[0];
    };
    const int32_t bought = shop["general"]["clanShopData"][0]["itemID"].toInt(); // of tokens, their amount
    EXPECT_EQ(buy(1)["reward"]["tokens"], bought);
    EXPECT_EQ(tokens() - before, bought);
    EXPECT_GT(buy(5)["dPremium"].toReal(), 0);
    EXPECT_EQ(buy(4)["reward"]["items"][0]["itemID"], 1212);
    EXPECT_FALSE(buy(1)["status"].toBool()) << "no coins left";
    EXPECT_EQ(account().state["clanCoins"], 0);
}

TEST_F(ServerShopTest, theClanShopHasTheRelicsThatItemsAscendWith) {
    std::set<int32_t> needed, sold;
    for (const Value& entry : LocalServer::data("items.json").items()) {
        const Value& item = itemOf(entry["itemID"].toInt());
        if (item["ascensionGoldCost"].toInt() > 0) needed.insert(itemOf(item["chainID"].toInt())["specialStatus"].toInt());
    }
    for (const Value& entry : shop["general"]["clanShopData"].items()) {
        const Value& item = itemOf(entry["itemID"].toInt());
        if (entry["shopCategory"] == 4 && item["subType"] == "ascension") sold.insert(item["specialStatus"].toInt());
    }
    EXPECT_FALSE(needed.empty());
    EXPECT_EQ(sold, needed) << "by rarity; others would be of no use";
}

TEST_F(ServerShopTest, aNameIsFreeOnce) {
    for (const char* name : {"Ada", "Bob"}) game.ask("KRV_LOBBY_CHANGE_NAME", Value::object({{"name", name}}));
    EXPECT_EQ(account().profile()["name"], "Ada");
    EXPECT_THAT(game.ask("KRV_LOBBY_CHANGE_NAME"), ElementsAre("KRV_LOBBY_CHANGE_NAME")) << "the client goes on";
}

TEST_F(ServerShopTest, nobodyHoldsMoreNukesThanAllowed) {
    const int32_t most = generalSetting("nukesData")["maxNukes"].toInt();
    account().state.set("nukes", most - 2);
    for (const int32_t given : {1, 1, 0}) EXPECT_EQ(giveReward(account(), Value::object({{"nukes", 1}}))["nukes"], given);
    EXPECT_EQ(account().state["nukes"], most);
}

TEST_F(ServerShopTest, fuelThatIsGivenComesOnTopOfWhatTimeHasBrought) {
    account().profile().set("battleCredits", mostFuel(account()) - 1);
    account().profile().set("lastBattleCreditAddon", worldTime() - SECONDS_OF_A_DAY);
    giveReward(account(), Value::object({{"battleCredits", 5}}));
    EXPECT_EQ(account().profile()["battleCredits"], mostFuel(account()) + 5);
}

TEST_F(ServerShopTest, aNotificationBringsItsBoxOnceToWhoWasAway) {
    const auto isPromised = [&](int notificationID) {
        game.ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_3", Value::object({{"notificationID", notificationID}}));
        return game.answers[0]["hasNotificationBox"].toBool();
    };
    const auto take = [&](int notificationID) {
        return game.ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 2}, {"fromNotification", notificationID}}));
    };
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
    EXPECT_EQ(gold() - before, boxRules["contents"]["2010"]["reward"]["gold"].toInt());
    EXPECT_EQ(game.answers[0]["fromNotification"], 2010);
    EXPECT_THAT(take(2010), ElementsAre("KRV_TOKENS_ERROR_PACKAGE_NOT_READY"));
    comesAfter(7);
    EXPECT_FALSE(isPromised(2010)) << "only once";
    EXPECT_TRUE(isPromised(1071));
    comesAfter(0);
    EXPECT_TRUE(isPromised(1071)) << "it waits";
    take(1071);
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), itemsIn("1071"));
}

TEST_F(ServerShopTest, videosPayOncePerOccasion) {
    const auto watch = [&](const char* placement) {
        loop.skip(60'000);
        const auto answer = game.ask("KRV_REWARD_VIDEO_WATCHED", Value::object({{"placement", placement}}));
        return answer == std::vector<std::string>{"KRV_REWARD_VIDEO_WATCHED"};
    };
    const Value rules = LocalServer::data("videos.json");
    const int32_t before = tokens(), pay = rules["rewards"]["Rewarded_Shop_Tokens"]["tokens"].toInt(), most = rules["mostPerDay"].toInt();
    EXPECT_TRUE(watch("Rewarded_Shop_Tokens"));
    EXPECT_EQ(tokens() - before, pay);
    game.ask("KRV_REWARD_VIDEO_WATCHED", Value::object({{"placement", "Rewarded_Shop_Tokens"}}));
    EXPECT_EQ(tokens() - before, pay) << "nobody watches two at the same time";
    for (const char* without : {"Mission_Abort_Token", "PVP_Double_Reward_Screen", "Open_Box_Extra_Card", "Mission_Complete_Coins", ""})
        EXPECT_FALSE(watch(without)) << without;
    game.ask("KRV_BUY_GACHA_MACHINE", box(1, 1, 0));
    EXPECT_TRUE(watch("Open_Box_Extra_Card"));
    EXPECT_EQ(game.answers[0]["reward"]["items"].size(), itemsIn("extraCard"));
    EXPECT_FALSE(watch("Open_Box_Extra_Card"));
    EXPECT_TRUE(watch("Pre_Campaign_Mission_Bonus"));
    EXPECT_EQ(game.answers[0]["nextMissionBonus"], 1);
    EXPECT_FALSE(watch("Pre_Campaign_Mission_Bonus"));
    for (int more = 0; more < most; ++more) watch("Rewarded_Shop_Tokens");
    EXPECT_EQ(tokens() - before, pay * (most - 2)) << "two of the day's videos were of other kinds";
}

TEST_F(ServerShopTest, aPersonalOfferIsSoldAtItsPriceAndOnce) {
    account().state.set("starterPackData", nullptr);
    PersonalOffers offers(*server);
    const auto clock = [this] { return loop.date() - 1500; }; // a little slow
    offers.connect({.userID = std::to_string(account().id), .clock = clock});
    while (offers.offers().size() == 0) { // not while there is a sale
        loop.skip(24 * 3'600'000);
        offers.requestOffers();
    }
    EXPECT_EQ(offers.offers()[0]["product"], "buyGacha2");
    EXPECT_LE(std::ceil(offers.offers()[0]["activatedAt"].toReal() / 1000), clock() / 1000) << "else the client doesn't show it yet";
    const int32_t before = tokens(), price = int32_t(std::round(premiumPrice * offers.offers()[0]["priceFactor"].toReal()));
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price - 1)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price)), ElementsAre("KRV_BUY_GACHA_MACHINE"));
    EXPECT_EQ(before - tokens(), price);
    EXPECT_THAT(game.ask("KRV_BUY_GACHA_MACHINE", box(2, 1, price)), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH"));
}
