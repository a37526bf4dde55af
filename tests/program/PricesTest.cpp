/*
 * Opens an item in the shop shortly before midnight, lets the day change while its price is on the
 * screen, and then buys it. Each case names a day on which a sale or discount begins or ends, the
 * taps that lead to the item, and the price before and after. The clock is set before the game and
 * its server are made, so both begin on the right day. In the end the account must have lost the
 * amount that was shown.
 */
#include "client/common/KrvClientLaunchVars.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/IconAndText.h"
#include "localserver/Accounts.h"
#include "localserver/WorldClock.h"
#include "robots/Driver.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {
// Sales as `offers.json` has them: their first days in a round of two weeks.
constexpr int ROUND = 14, GOLD_SALE = 2, BOX_SALE = 9, PREMIUM_SALE = 12, NO_SALE = 1;

// Where cards and tabs stand.
constexpr const char *BOXES = "tap 200 75", *MORE_BOXES = "drag 600 300 100 300", *GOLD = "tap 361 75", *PREMIUM = "tap 667 75";
constexpr const char *SECOND = "tap 330 300", *THIRD = "tap 550 300", *LAST = "tap 700 300";

/// What is bought, and the midnight at which its price changes while the player looks at it.
struct Case {
    const char* name;
    int day; ///< of the round that begins
    const char *tab, *card;
    uint32_t priceBefore, priceAfter;
    // Case goldFromTheBanner replaces this with a tap on the main menu, which needs no tab
    // afterwards and therefore waits in its place.
    const char* door = "tap mcShopButton";
};

/// When that day begins the next time, in seconds since 1970.
double beginningOf(int dayOfRound, double now) {
    // Starts from tomorrow, so the result lies ahead even if today is such a day. For day 4 of the
    // round, both day 20 and day 18 lead to day 32, as 32 % 14 is 4. `dayOfRound` has to be below
    // 14, or the search wouldn't end.
    int64_t day = int64_t(now / SECONDS_OF_A_DAY) + 1;
    while (day % ROUND != dayOfRound) ++day;
    return double(day) * SECONDS_OF_A_DAY;
}
}

struct PricesTest : testing::TestWithParam<Case> {};

/// The number on the screen is the number that is taken.
TEST_P(PricesTest, areThoseOnTheScreen) {
    constexpr double LOGIN = 60, CHAIN = 7200; // seconds
    const Case& goods = GetParam();
    const TemporaryFolder folder;
    KrvClientLaunchVars::programParameters.clear(); // another game may have used its own server
    Store::useFolder(folder.path());
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    const double midnight = beginningOf(goods.day, loop.date() / 1000);
    // `date` counts milliseconds and `midnight` seconds. The clock then stands 60 seconds before
    // midnight, the time that login and taps may take.
    loop.skip(midnight * 1000 - loop.date() - LOGIN * 1000);
    Game game(LocalServer::Ports::Free);
    Account& ranger = *game.server->accounts().named("ranger");
    // Two regular boxes are noted for the day that is about to end, which is why the day is read
    // after the skip. On the new day the count starts afresh, and the price goes from 3800 to
    // 3400.
    ranger.state.set("regularBoxes", Value::object({{"day", worldDay()}, {"amount", 2}}));
    // A chain of purchases that began two hours before midnight and runs out with the day, so a
    // box goes from 120 back to 150.
    const Value chain = Value::object({{"gachaMachineID", 2}, {"startDate", midnight - CHAIN}, {"purchases", 1}});
    ranger.state.set("chainDiscountsStatus", Value::list({chain}));

    KrScreensManager& screens = *KrScreensManager::gi();
    Driver driver(game, folder / "pictures");
    // Removes the commas between thousands, so "3,800" is read as 3800.
    const auto shownPrice = [&] {
        IconAndText& price = screens.getScreen(SCR_SHOP_ITEM_INFO)->child("mcPriceWithIcon");
        std::string digits = price.textField.text();
        std::erase(digits, ',');
        return Value(digits).toUint();
    };
    driver.run(readScript("tests/roads/login.txt"));
    for (const std::string command :
         {goods.door, "expect screen screenGlobalShop", "wait 1", goods.tab, "wait 1", goods.card, "expect screen screenShopItemInfo"})
        driver.carryOut(command);
    // If login and taps had taken longer than the minute, the old price would have passed unseen.
    ASSERT_LT(worldTime(), midnight);
    EXPECT_EQ(shownPrice(), goods.priceBefore);
    loop.advance((midnight + 10 - worldTime()) * 1000);
    driver.carryOut("try tap btnOKOnly"); // the discount for more boxes has ended, too
    driver.carryOut("wait 3");

    // The change may have closed the item's screen. The shop still stands at the same tab, so a
    // tap on the card is enough.
    if (!screens.isScreenOpened(SCR_SHOP_ITEM_INFO)) driver.carryOut(goods.card);
    driver.carryOut("expect screen screenShopItemInfo");
    EXPECT_EQ(shownPrice(), goods.priceAfter);
    const auto money = [&] {
        const Value& profile = ranger.profile();
        // The comparisons count as 0 or 1 and so choose the currency: 3400 means gold, 450 means
        // both kinds of tokens together. A price of exactly 1000 would match neither.
        return profile["gold"].toInt() * (goods.priceAfter > 1000) + // else it's in tokens
               (profile["bonusTokens"].toInt() + profile["supporterTokens"].toInt()) * (goods.priceAfter < 1000);
    };
    const int32_t before = money();
    driver.carryOut("tap btnBuy");
    loop.advance(3000);
    EXPECT_EQ(before - money(), int32_t(goods.priceAfter));
}

// Days are given from a sale's first day: gold's begins on day 2 and is over on day 4, hence 160
// and then 200. The names become parts of the test names, so they have to be unique and made of
// letters and digits.
INSTANTIATE_TEST_SUITE_P(All, PricesTest,
                         testing::Values(Case{"goldWhenItsSaleEnds", GOLD_SALE + 2, GOLD, THIRD, 160, 200},
                                         Case{"goldFromTheBanner", GOLD_SALE + 2, "wait 1", THIRD, 160, 200, "tap 160 100"},
                                         Case{"goldWhenASaleBegins", GOLD_SALE, GOLD, THIRD, 200, 200},
                                         Case{"premiumTimeWhenItsSaleEnds", PREMIUM_SALE + 1, PREMIUM, THIRD, 70, 100},
                                         Case{"aBoxWhenItsSaleEnds", BOX_SALE + 2, MORE_BOXES, LAST, 338, 450},
                                         Case{"aBoxWhenASaleBegins", BOX_SALE, MORE_BOXES, LAST, 450, 450},
                                         Case{"aBoxWhenTheDiscountForMoreEnds", NO_SALE, BOXES, SECOND, 120, 150},
                                         Case{"theRegularBoxOnANewDay", NO_SALE, BOXES, "tap 110 300", 3800, 3400}),
                         [](const auto& info) { return info.param.name; });
