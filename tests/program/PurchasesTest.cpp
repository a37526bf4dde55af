/*
 * Buys one thing after another while its price changes under the player's eyes, and checks that
 * the account loses what the screen says at last. A table describes each purchase: the fact that
 * sets the price, the taps to get there, where the number stands and how to confirm. For each row
 * the server's data is altered to the old fact, the price is read, the new fact is put in place,
 * and the price is read again and paid. Facts are written directly into the server's data, and a
 * lost link makes the client fetch them.
 */
#include "client/common/KrvClientLaunchVars.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "localserver/Accounts.h"
#include "localserver/WorldClock.h"
#include "robots/Driver.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/text/TextField.h"

#include <gtest/gtest.h>

namespace {
/// Something that is bought outside the shop's tabs (see PricesTest), and a fact that its price depends on. While the player looks at it,
/// the fact changes, by another device or another version of the server, and the link is lost for a moment. Without a new fact a minute
/// passes.
struct Purchase {
    // One word is a path into the account's state. Two words are a file's name and a path in it,
    // such as "general.json general/createClanCost".
    const char *name, *fact; ///< of the account, or behind the name of a file that clients get
    Value before, now;       ///< a file has the new one itself
    std::string way;         ///< from the main menu to the price
    // `price` begins with a screen's name, followed by the nodes to look for inside. `question`
    // holds the steps between seeing the price and being asked to confirm, and is carried out both
    // before and after the change. `currency` is a key that `money` understands.
    const char *price, *question, *buying, *currency;
    // Tokens that the goods themselves contain. With 100 of them, a price of 900 lowers the tokens
    // by just 800, so they are added back before comparing.
    int32_t tokensInIt = 0;
};

// These have to stand above PURCHASES, which joins them to longer texts at startup: globals of one
// file are initialised in their order. They are strings and not pointers so that + works on them.
const std::string OPTIONS = "tap mcOptionsButton; wait 1; tap btnInfo; wait 1;", ARENA = "tap mcArenaButton; wait 2;",
                  FACTORY = "tap mcBaseButton; wait 1; tap 238 200; wait 1;", CLAN = "tap mcClanButton; wait 2;",
                  MISSION = "tap mcCampaignButton; wait 1; tap 620 198; wait 2; tap 378 285; wait 1;";
constexpr const char *CARD = "screenShopItemInfo/mcPriceWithIcon/textField", *NO_QUESTION = "",
                     *FUEL = "campaign.json general/campaignMissionsData/0/38/0/battleCreditsCost";

// An absent `now` has two meanings: for a file, its own value comes back, and for the account,
// time passes instead. The rows for empty pockets leave 5 tokens or 70 gold, so there the purchase
// must fail and take nothing.
const Purchase PURCHASES[]{
    {"fuel",
     "general.json general/battleCreditsFillTokensCost",
     17,
     {},
     "open screenFillBattleCredits",
     "screenFillBattleCredits/btnRefill/txtTitle",
     NO_QUESTION,
     "tap btnRefill",
     "tokens"},
    {"fuel, when the tokens are gone", "playerProfile/bonusTokens", 3000, 5, "open screenFillBattleCredits",
     "screenFillBattleCredits/btnRefill/txtTitle", NO_QUESTION, "tap btnRefill", "tokens"},
    {"another name", "statistics/nameChanges", 1, 2, OPTIONS + "tap btnChangeName", "screenChangeName/txtCostValue",
     "fill txtInputName Wolf; tap btnChange; wait 1", "tap btnConfirm", "tokens"},
    {"room for items", "playerInventorySizeState/expansionTokensCost", 40, 50, "open screenInventoryExpand",
     "screenInventoryExpand/btnBuy/txtTitle", NO_QUESTION, "tap btnBuy", "tokens"},
    {"a skill", "skillsData/0", 0, 1, ARENA + "tap btnShop", "screenArenaShop/txtCostValue", NO_QUESTION, "tap btnUpgrade", "arenaCoins"},
    {"a better factory", "baseState/2/level", 7, 8, FACTORY + "tap btnUpgrade", "screenBaseBuildingStructureInfo/btnUpgrade/txtTitle",
     NO_QUESTION, "tap btnUpgrade", "gold"},
    {"an item from the factory", "skillsData/21", 0, 5, FACTORY + "tap btnProduce", "screenBaseBuildingItemFactory/btnBuild/txtTitle",
     NO_QUESTION, "tap btnBuild", "gold"},
    {"no wait for that item",
     "baseState/2/level",
     3,
     {},
     FACTORY + "tap btnProduce; wait 1; tap btnBuild; wait 1; tap btnSkip",
     "screenYesNoPopup/txtDesc1",
     NO_QUESTION,
     "tap btnYes",
     "tokens"},
    {"an upgrade",
     "general.json general/boostConfigDB/elementContributionBonus",
     3,
     {},
     "tap mcUpgradeSmallButton; wait 1; tap 605 140; wait 1; tap 605 215",
     "screenHangerUpgrade/btnUpgrade/txtCost",
     "tap btnUpgrade; wait 1",
     "tap btnYes",
     "gold"},
    {"goods for Kin",
     "wallet.json general/kinShopData/1/cost",
     50,
     {},
     ARENA + "tap btnKinShop; wait 2; tap 110 450",
     CARD,
     NO_QUESTION,
     "tap btnBuy",
     "kin"},
    {"a mech",
     "shop.json mechShopData/2/goldCost",
     350000,
     {},
     "tap mcShopButton; wait 1; tap 427 75; wait 1; tap 110 300",
     CARD,
     NO_QUESTION,
     "tap btnBuy",
     "gold"},
    {"a mech, when the gold is gone", "playerProfile/gold", 2500000, 70, "tap mcShopButton; wait 1; tap 427 75; wait 1; tap 110 300", CARD,
     NO_QUESTION, "tap btnBuy", "gold"},
    {"a mech that is only sold today",
     "shop.json mechShopData/0/tokensCost",
     800,
     {},
     "tap 160 100",
     "screenBuyStarterPackMechAndCurrency/btnBuy/txtSubTitle",
     "tap btnBuy; wait 1",
     "tap btnConfirm",
     "tokens",
     100},
    {"a clan",
     "general.json general/createClanCost",
     4000,
     {},
     CLAN + "tap btnOKOnly; wait 1; tap btnClanCreate",
     "screenClanCreate/txtCostValue",
     NO_QUESTION,
     "fill txtInputName Wolves; tap btnCreate; wait 2; tap btnOKOnly; wait 1; tap btnSave",
     "gold"},
    {"a box for clan coins",
     "shop.json general/clanShopData/1/cost",
     140,
     {},
     CLAN + "tap 650 25; wait 1; tap 700 300",
     CARD,
     NO_QUESTION,
     "tap btnBuy",
     "clanCoins"},
    {"two nukes",
     FUEL,
     1,
     {},
     MISSION + "tap nukeBtn",
     "screenLaunchNukes/txtBattleCredits",
     NO_QUESTION,
     "tap btnLaunch; expect screen screenBattleResult; wait 2",
     "battleCredits"},
    {"a mission",
     FUEL,
     1,
     {},
     MISSION,
     "screenMissionWorldMap/screenMissionDifficulty/battleBtn/txtTitle",
     NO_QUESTION,
     "tap battleBtn; wait 5; tap btnAbort; wait 1; tap btnConfirm",
     "battleCredits"},
    {"a repair in it",
     "general.json general/missionReviveTokensCost",
     8,
     {},
     MISSION + "tap battleBtn; wait 4; server hurt ranger 0; server drop; wait 2",
     "screenBuyConfirmation/txtCost",
     NO_QUESTION,
     "tap btnBuy",
     "tokens"},
};

// Follows the path through lists by index and through objects by key, so "baseState/2/level" may
// cross both. The result refers into `data`, and assigning to it changes the data in place.
Value& at(Value& data, std::span<const std::string_view> path) {
    Value* place = &data;
    for (const std::string_view part : path) place = place->isList() ? &place->at(Value(part).toUint()) : &place->at(part);
    return *place;
}

/// Screens still know texts that a picture stands for.
Node* findIn(const Container& container, std::string_view name) {
    // A match that the container finds itself counts even when hidden. Otherwise the visible parts
    // are searched from last to first, and what they yield has to be visible as well.
    if (Node* node = container.find(name)) return node;
    for (int i = container.childCount() - 1; i >= 0; --i) {
        const auto* part = dynamic_cast<const Container*>(container.childAt(i));
        if (Node* node = part && part->isVisible() ? findIn(*part, name) : nullptr; node && node->isVisible()) return node;
    }
    return nullptr;
}

/// 0 while its screen is closed.
int32_t numberAt(std::string_view path) {
    // The first name is the screen, and each further one is sought anywhere below the node before
    // it, so a path may leave out levels in between.
    const std::vector<std::string_view> names = partsOf(path, '/');
    const KrScreensManager& screens = *KrScreensManager::gi();
    if (!screens.isScreenOpened(names[0])) return 0;
    const Node* node = screens.getScreen(names[0]).get();
    for (const std::string_view name : std::span(names).subspan(1)) node = findIn(dynamic_cast<const Container&>(*node), name);
    std::string digits = dynamic_cast<const TextField&>(*node).text();
    // What isn't a digit is dropped, so "1,250" becomes 1250. The text should hold a single
    // number, as "2 for 10" would become 210.
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    return Value(digits).toInt();
}
}

// Provides a game with its own server in a temporary folder and a driver for its screens. Folder,
// chance and clock are set before the game is made, because its server starts from them.
class PurchasesTest : public testing::Test {
protected:
    PurchasesTest() {
        KrvClientLaunchVars::programParameters.clear(); // another game may have used its own server
        Store::useFolder(folder.path());
        seedChance(1);
        // Noon of the next day: at day 100.3 the floor is 100, and 101.5 is the goal. The skip is
        // thus between half a day and a day and a half, and twelve hours remain until the next
        // midnight.
        const double now = loop.date() / 1000, noon = (std::floor(now / SECONDS_OF_A_DAY) + 1.5) * SECONDS_OF_A_DAY;
        loop.skip((noon - now) * 1000); // no day ends meanwhile
        game.emplace(LocalServer::Ports::Free);
        driver.emplace(*game, folder / "pictures");
    }
    void carryOut(std::string_view commands) {
        for (const std::string_view command : partsOf(commands, ';')) driver->carryOut(std::string(command));
    }
    // `change` only writes into the server's data, so the client learns of it by linking up again.
    // The check for the closed screen makes sure that this is done before the script goes on.
    void loseLink() {
        game->server->dropLinks();
        carryOut("wait 0.5; expect no screen screenReconnecting; wait 0.5");
    }
    void goTo(const Purchase& goods) { carryOut(goods.way + "; wait 1"); }

    // Tokens are the sum of two amounts, and Kin is kept in the state under its own entry. Other
    // currencies are looked up in the profile first and else in the state, so a new one needs no
    // case here as long as its key fits.
    int32_t money(std::string_view currency) {
        Account& ranger = *game->server->accounts().named("ranger");
        const Value& profile = ranger.profile();
        if (currency == "tokens") return profile["bonusTokens"].toInt() + profile["supporterTokens"].toInt();
        if (currency == "kin") return ranger.state["kin"]["earned"].toInt();
        return (profile.has(currency) ? profile : ranger.state)[currency].toInt();
    }

    /// What players are told, and what is true.
    void change(const Purchase& goods, bool isNow) {
        Account& ranger = *game->server->accounts().named("ranger");
        const std::vector<std::string_view> parts = words(goods.fact);
        const std::vector<std::string_view> path = partsOf(parts.back(), '/');
        if (parts.size() == 1) {
            // Without a new value the account stays as it is, since the passing time is to change
            // the price.
            if (!isNow || !goods.now.isAbsent()) at(ranger.state, path) = isNow ? goods.now : goods.before;
            return;
        }
        // The world gets a whole section and not the single value: "general/createClanCost"
        // replaces those two levels, while "mechShopData/2/goldCost" replaces all of mechShopData.
        const auto part = std::span(path).first(path[0] == "general" ? 2 : 1);
        Value file = LocalServer::data(parts[0]);
        // The old value is put over the one from the file. With `isNow` the file is taken as read,
        // which also removes what the first call had put into the world.
        if (!isNow) at(file, path) = goods.before;
        at(game->server->world(), part) = at(file, part);
    }

    // Members go in reverse order: first the driver, then the game it refers to, then the loop,
    // and last the folder with the stored files.
    const TemporaryFolder folder;
    Loop loop{Loop::Time::Virtual};
    std::optional<Game> game;
    std::optional<Driver> driver;
};

TEST_F(PurchasesTest, costWhatTheScreenSays) {
    driver->run(readScript("tests/roads/login.txt"));
    Account& ranger = *game->server->accounts().named("ranger");
    // The account needs this section before the row about room for items can set a price in it.
    ranger.state.set("playerInventorySizeState", LocalServer::data("offers.json")["playerInventorySizeState"]);
    ranger.state.at("kin").set("claimDay", worldDay());
    ranger.profile().set("battleCredits", 4);
    game->server->command("wallets get 500");
    // Taken after the preparations and restored for each row, so what one row buys or spends
    // doesn't reach the next. The world needs no such copy, because the second `change` puts the
    // file's section back.
    const Value usual = ranger.state;

    for (const Purchase& goods : PURCHASES) {
        SCOPED_TRACE(goods.name);
        seedChance(1); // whatever has come before: no enemy guards the mission's entrance
        carryOut("home");
        ranger.state = usual;
        if (goods.tokensInIt > 0) ranger.state.set("ownSale", 1);
        change(goods, false);
        loseLink();
        goTo(goods);
        const int32_t before = numberAt(goods.price);
        // Where the game asks for confirmation, the question is already open when the fact
        // changes, which is the moment of interest.
        carryOut(goods.question);

        change(goods, true);
        // Rows of the account without a new value let a little more than a minute pass, as for the
        // wait that gets cheaper with time. The others lose the link.
        goods.now.isAbsent() && words(goods.fact).size() == 1 ? carryOut("wait 61") : loseLink();
        // A question opened before the change has to be gone, or the player could agree to the old
        // price. Rows that show their price on that very screen are exempt, as it may stay open
        // with a new number.
        for (const std::string_view question : {SCR_CONFIRMATION, SCR_YES_NO_POPUP})
            EXPECT_TRUE(!KrScreensManager::gi()->isScreenOpened(question) || std::string_view(goods.price).starts_with(question))
                << "it was about the old price";
        // 0 tells that the price's screen was closed by the change, so the player takes the same
        // way again.
        if (numberAt(goods.price) == 0) {
            carryOut("home");
            goTo(goods);
        }
        const int32_t price = numberAt(goods.price), had = money(goods.currency);
        // Kin is paid from the wallet, which got 500 above, so the amount in the account's state
        // doesn't decide whether it suffices.
        const bool isAffordable = price <= had || std::string_view(goods.currency) == "kin";
        EXPECT_GT(price, 0);
        // The price may stay the same only where the money was taken away instead. Elsewhere an
        // equal number would mean that the change never reached the screen.
        EXPECT_TRUE(price != before || !isAffordable);
        carryOut(goods.question);
        carryOut(goods.buying);
        carryOut("wait 1");
        // What was lost, with the tokens inside the goods added back, equals the price last shown,
        // or 0 when the player couldn't afford it.
        EXPECT_EQ(had - money(goods.currency) + goods.tokensInIt, isAffordable ? price : 0);
        // The client's own copy has to agree with the server's account after success and refusal
        // alike.
        EXPECT_EQ(KrDataManager::gi()->myProfile()->gold, money("gold"));
        EXPECT_EQ(KrDataManager::gi()->myProfile()->tokens, money("tokens"));
    }
}
