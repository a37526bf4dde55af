/*
 * Checks which packs and sales a player is offered, what he pays for them and what he gets. Offers
 * are decided when a player enters, so most tests change the account, enter again and look at the
 * data the game begins with. Purchases then go over the same link, and the account is compared
 * with the answers. Times are moved either by the loop, in milliseconds, or by dates in the
 * account, in seconds.
 */
#include "localserver/shop/Offers.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/players/WinRewards.h"
#include "localserver/shop/ItemBoxes.h"
#include "tests/localserver/ServerTest.h"

using testing::ElementsAre;

namespace {
constexpr double DAY = 86'400;

struct ServerOffersTest : ServerTest {
    /// What the game begins with.
    Value enterAs(std::string_view name) {
        // The new link takes the place of the old one, so only the last player who entered is
        // linked, and whatever is asked afterwards is asked as him.
        link.emplace(loop, server->gamePort());
        enter(*link, name);
        link->ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4");
        return link->answers.back();
    }
    std::vector<std::string> buySirRivet() { return link->ask("KRV_BUY_SHOP_MECH", Value::object({{"packageID", 4}, {"fromSale", true}})); }
    std::optional<Link> link;
};
}

TEST_F(ServerOffersTest, packsComeOneAfterAnotherAsThePlayerGetsOn) {
    Account& ranger = account("ranger");
    const auto offered = [&] { return enterAs("ranger")["starterPackData"]["packID"].toInt(); };
    EXPECT_EQ(offered(), 0) << "he is too far";
    ranger.profile().set("level", 20);
    ranger.profile().set("missionsCompleted", 12);
    EXPECT_EQ(offered(), 1);
    link->ask("KRV_LOBBY_SET_STARTER_PACK_START_DATE");
    // Refers into the account's state, so assigning to it below moves the stored date itself.
    Value& start = ranger.state.at("starterPackData").at("starterPackStartDate");
    // Leaves 100 seconds of the pack's one day.
    start = start.toReal(0) - DAY + 100;
    EXPECT_EQ(offered(), 1);
    link->ask("KRV_LOBBY_SET_STARTER_PACK_START_DATE"); // makes it no longer
    // These are the last 100 seconds. Had the second request set the date anew, the pack would
    // still have nearly a day here and the next check would fail.
    start = start.toReal(0) - 100;
    enterAs("ranger");
    EXPECT_EQ(ranger.state["latestStarterPack"], 1) << "the next one is for later";
    ranger.profile().set("missionsCompleted", 30);
    EXPECT_EQ(offered(), 2);
}

TEST_F(ServerOffersTest, whoHasAMythicalItemMayBuyASecondOneForAWhile) {
    const auto offered = [&](std::string_view name) { return enterAs(name)["postMythicalStarterPackData"]; };
    EXPECT_TRUE(offered("apprentice").isNothing());
    const Value offer = offered("ranger");
    EXPECT_EQ(offer["boostID"], 15);
    EXPECT_EQ(offer["starterPackStatus"], 0);
    loop.advance(2 * DAY * 1000);
    // Entering again must not start the time anew, or the offer would never end.
    EXPECT_EQ(offered("ranger")["starterPackStartDate"], offer["starterPackStartDate"]);
    EXPECT_TRUE(sellPack(account("ranger"), 41));
    EXPECT_TRUE(offered("ranger").isNothing());
    // The answer doesn't matter; entering is what starts the time for this player. The offer is
    // still there after 2 days above and gone after 4 here.
    offered("patron");
    loop.advance(4 * DAY * 1000);
    EXPECT_TRUE(offered("patron").isNothing());
}

TEST_F(ServerOffersTest, oneTimeOffersComeAgainUntilTheyAreBought) {
    const auto offers = [&] { return enterAs("ranger")["general"]["oneTimeSpecialOffers"]["offers"]; };
    const size_t all = offers().size();
    EXPECT_EQ(offers()[0]["starterPackId"], 31);
    EXPECT_TRUE(sellPack(account("ranger"), 31));
    // The pack that was sold drops out and the next one moves up to the front.
    EXPECT_EQ(offers().size(), all - 1);
    EXPECT_EQ(offers()[0]["starterPackId"], 32);
}

TEST_F(ServerOffersTest, aSaleIsWhatThePlayerPays) {
    const struct {
        // Sale 0 takes gold from 10 to 8. Sale 2 takes a quarter off boxes: 900 becomes 675, and
        // 450 becomes 337.5, which is rounded up to 338.
        Value sale, section, goldPrice, boxPrice, otherBoxPrice;
    } cases[]{{{}, {}, 10, 450, 900}, {0, 2, 8, 450, 900}, {2, 3, 10, 338, 675}};
    for (const auto& [sale, section, goldPrice, boxPrice, otherBoxPrice] : cases) {
        // Compared with nothing rather than tested for truth, as 0 is the number of a sale.
        if (!sale.isNothing()) account("ranger").state.set("ownSale", sale);
        const Value data = enterAs("ranger");
        EXPECT_EQ(data["activeSale"]["saleStoreSection"], section);
        EXPECT_EQ(data["general"]["goldPackagesDB"][0]["costTokens"], goldPrice);
        link->ask("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}));
        EXPECT_EQ(link->answers.back()["costTokens"], goldPrice);
        // The client names the price it has shown; a price that differs is refused, so the quoted
        // and the charged one must agree.
        link->ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 4}, {"amount", 1}, {"clientCostTokens", boxPrice}}));
        EXPECT_EQ(link->answers[0]["costTokens"], boxPrice);
        EXPECT_EQ(boxFor(account("ranger"), 19)["costTokens"], otherBoxPrice);
    }
}

TEST_F(ServerOffersTest, someSalesPayMoreOrSaveTime) {
    Account& ranger = account("ranger");
    // Measured before any sale is set, as the base for the comparison.
    const int32_t gold = payForBattle(ranger, false)["gold"].toInt();
    ranger.state.set("ownSale", 4);
    EXPECT_EQ(payForBattle(ranger, false)["gold"], gold * 3 / 2);
    EXPECT_EQ(payForBattle(ranger, false)["xp"], 25);
    ranger.state.set("ownSale", 5);
    EXPECT_EQ(priceInSale(ranger, FuelTime, 1200), 600);
}

TEST_F(ServerOffersTest, fuelThatCameInASaleStaysWhenItIsOver) {
    Account& ranger = account("ranger");
    constexpr double AN_HOUR = 3600;
    Value sale = LocalServer::data("offers.json")["sales"][5];
    sale.set("duration", 1);
    // With a duration of one hour the sale ended 300 seconds ago.
    sale.set("startDate", worldTime() - AN_HOUR - 300);
    ranger.state.set("toldSale", sale);
    ranger.profile().set("tokensSpent", 0);
    ranger.profile().set("battleCredits", 0);
    // Of the 2100 seconds since the last addition, 1800 lie within the sale and give 1800 / 600 =
    // 3. The 300 after it are too few for another at 1200 each. At the usual pace all of it would
    // give only 1.
    ranger.profile().set("lastBattleCreditAddon", worldTime() - 300 - 1800);
    // The second round must not count the same time again.
    for (int i = 0; i < 2; ++i) {
        refuel(ranger);
        EXPECT_EQ(ranger.profile()["battleCredits"], 3) << "one every 600 seconds until then";
    }
    enterAs("ranger");
    EXPECT_EQ(ranger.profile()["battleCredits"], 3);
}

TEST_F(ServerOffersTest, theMechOfASaleIsSoldOnce) {
    enterAs("ranger");
    EXPECT_THAT(buySirRivet(), ElementsAre("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH")) << "without a sale";
    EXPECT_EQ(enterAs("bidder")["activeSale"]["saleEffect"], 14);
    const int32_t tokens = account("bidder").profile()["bonusTokens"].toInt();
    EXPECT_THAT(buySirRivet(), ElementsAre("KRV_BUY_SHOP_MECH", "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS"));
    EXPECT_EQ(link->answers[1]["boughtSales"].size(), 1u);
    EXPECT_THAT(buySirRivet(), ElementsAre("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT"));
    // The price is 990 and the pack gives 100 back, so 890 are missing from the account.
    EXPECT_EQ(tokens - account("bidder").profile()["bonusTokens"].toInt(), 990 - 100) << "some are in the pack";
    EXPECT_TRUE(enterAs("bidder")["activeSale"].isNothing());
    // Shows that the sale's absence doesn't rest on this list alone.
    account("bidder").state.set("boughtSales", Value::list());
    EXPECT_TRUE(enterAs("bidder")["activeSale"].isNothing()) << "nor the next time";
}

TEST_F(ServerOffersTest, aPackIsOfferedToWhoCanPayItWhenHeComes) {
    Account& bidder = account("bidder");
    const auto isOfferedWith = [&](int32_t given, int32_t bought) {
        bidder.profile().set("bonusTokens", given);
        bidder.profile().set("supporterTokens", bought);
        return enterAs("bidder")["activeSale"].isObject();
    };
    // 989 tokens in all, one short of the price of 990. Given and bought tokens count together.
    EXPECT_FALSE(isOfferedWith(980, 9));
    // Changes the account without entering again, so he could pay now but the choice made at his
    // entry stands.
    bidder.profile().set("bonusTokens", 1000);
    EXPECT_EQ(packInSale(bidder), 0) << "it doesn't come while he is here";
    EXPECT_TRUE(isOfferedWith(980, 10));
    EXPECT_TRUE(isOfferedWith(0, 0)) << "nor does it go, after a lost link either";
}

TEST_F(ServerOffersTest, partsAreExchangedForBetterOnes) {
    const Value data = enterAs("tinkerer"), changes = data["improveYourMechItemChanges"];
    ASSERT_EQ(changes.size(), 4u);
    const auto part = [&](std::string_view slot) {
        // Looks only at what mech 1 wears, the same mech that is named as the target below. It
        // returns a copy, so leg and torso keep their state from before the exchange.
        for (const Value& item : account("tinkerer").state["inventory"].items())
            if (item["equipped"] == 1 && item["slotName"] == slot) return item;
        return Value();
    };
    const Value leg = part("leg"), torso = part("torso");
    EXPECT_EQ(changes[0]["playerItemID"], leg["playerItemID"]) << "the body is the best of its kind already";
    link->ask("KRV_BUY_SHOP_MECH", Value::object({{"packageID", 5}, {"fromSale", true}}));
    // The purchase only notes a pending mech; the parts change with the request that names the
    // target.
    EXPECT_EQ(link->answers.at(1)["pendingStarterPackMech"], 700);
    link->ask("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", Value::object({{"targetMechID", 1}}));
    EXPECT_EQ(link->answers.at(0)["newItems"].size(), 4u);
    EXPECT_EQ(part("leg")["itemID"], changes[0]["newItemID"]);
    // The new part takes over the colour of the one it replaces.
    EXPECT_EQ(part("leg")["colorID"].toInt(), leg["colorID"].toInt());
    EXPECT_EQ(part("torso"), torso) << "what isn't exchanged stays";
    EXPECT_TRUE(enterAs("ranger")["improveYourMechItemChanges"].isNothing()) << "without the sale";
}

TEST_F(ServerOffersTest, oldGoldIsExchangedOnce) {
    const auto convert = [&](int boxes) { return link->ask("KRV_CONVERT_GOLD_TO_NEW_ECONOMY", Value::object({{"boxes", boxes}}))[0]; };
    EXPECT_EQ(enterAs("oldtimer")["cmd"], "KRV_GOLD_CONVERSION_REQUIRED");
    // Refusals leave the exchange open, so 19 still works afterwards. 20 is refused although 60000
    // of the 78000 gold would pay for it.
    for (const int boxes : {20, -1}) EXPECT_EQ(convert(boxes), "KRV_CANNOT_COMPLETE_NEW_ECONOMY_GOLD_CONVERSION") << boxes;
    EXPECT_EQ(convert(19), "KRV_CONVERT_GOLD_TO_NEW_ECONOMY");
    // Even no boxes at all is refused now, because the exchange has been made.
    EXPECT_EQ(convert(0), "KRV_CANNOT_COMPLETE_NEW_ECONOMY_GOLD_CONVERSION");
    const Value data = enterAs("oldtimer");
    EXPECT_EQ(data["playerProfile"]["gold"], 78'000 - 19 * 3000);
    EXPECT_GT(data["playerInventorySizeState"]["gracePeriodFinishTime"].toReal(0), 0);
    // A moment long past, so the next entry must drop the period instead of sending it.
    account("oldtimer").state.at("playerInventorySizeState").set("gracePeriodFinishTime", 1);
    EXPECT_FALSE(enterAs("oldtimer")["playerInventorySizeState"].has("gracePeriodFinishTime"));
}

TEST_F(ServerOffersTest, retiredItemsBecomeKits) {
    enterAs("oldtimer");
    const auto convert = [&](int rarity) { link->ask("KRV_CONVERT_LEGACY_ITEMS_TO_POWER", Value::object({{"rarity", rarity}})); };
    // Together that is 870, which comes back as five kits.
    convert(1); // worth 310, 370 and 190
    EXPECT_EQ(link->answers[0]["playerItemIDsToDestroy"].size(), 3u);
    EXPECT_EQ(link->answers[0]["newKitsData"].size(), 5u);
    // Rarity 1 is used up, and the others have nothing to convert or don't exist. Each still gets
    // an answer, with both lists empty.
    for (const int rarity : {1, 10, -1}) {
        convert(rarity);
        EXPECT_EQ(link->answers[0]["newKitsData"].size() + link->answers[0]["playerItemIDsToDestroy"].size(), 0u) << rarity;
    }
}

TEST_F(ServerOffersTest, boxesWaitUntilThereIsRoom) {
    enterAs("hoarder");
    const size_t items = account("hoarder").state["inventory"].size();
    link->ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 4}, {"amount", 1}, {"clientCostTokens", 450}}));
    // The purchase goes through, but the box is handed over unopened because the inventory is
    // full.
    EXPECT_EQ(link->answers[0]["reward"]["boxes"][0], 4);
    EXPECT_EQ(account("hoarder").state["inventory"].size(), items);
    link->ask("KRV_INVENTORY_BUY_EXPANSION");
    // Opening it is a request of its own, which works only after the expansion has made room.
    link->ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", 4}}));
    EXPECT_EQ(account("hoarder").state["inventory"].size(), items + 1);
}
