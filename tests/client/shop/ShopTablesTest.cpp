/*
 * Tests the shop's tables and the figures worked out from them: prices in gold, an estimate of the
 * money spent, time since registration and the end of a premium account. The fixture loads the
 * built-in data and sets the clock to 1000000 seconds. The tests then overwrite table entries or
 * profile fields and ask again.
 */
#include "client/shop/ShopTables.h"
#include "client/account/PlayerAccount.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "tests/client/TestGame.h"

namespace {
using Data = KrDataManager;

struct ShopTablesTest : testing::Test {
    ShopTablesTest() {
        data.initialize();
        data.setCurrentTime(1000000);
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(ShopTablesTest, beginWithTheBuiltInShop) {
    EXPECT_EQ(data.shopTables->boostsDB.size(), 21u);
    EXPECT_EQ(data.shopTables->boostsDB[6]->ratioEpic, 50u);
    EXPECT_EQ(data.shopTables->getGacheMachine(2)->costTokensDefault, 150u);
    EXPECT_FALSE(data.shopTables->hasGacheMachine(3));
    EXPECT_EQ(data.shopTables->getTokenPackageByStarterPackID(4)->tokenSystemPackageID, "3");
    EXPECT_FALSE(data.shopTables->getTokenPackageByID(6));
    EXPECT_FALSE(data.shopTables->arePlatformStoreProductsAvailable());
    // A price on one package is enough to make the products count as available.
    data.shopTables->allTokenPackages.front()->price = "4.99 EUR";
    EXPECT_TRUE(data.shopTables->arePlatformStoreProductsAvailable());
}

TEST_F(ShopTablesTest, goldPricesGrowWithTheLevel) {
    // The prices fit a straight line from level 3 to the highest level, rounded up to 250: at
    // level 10 of 150, 5000 + 45000 * 7 / 147 is about 7143 and becomes 7250. A costGoldMaxLevel
    // of 0 leaves costGold as it is, so 1001 isn't rounded.
    const struct {
        uint32_t costGold, costGoldMaxLevel;
        uint32_t levels;
        int32_t level;
        uint32_t price;
    } cases[]{
        {5000, 50000, 150, 1, 5000}, {5000, 50000, 150, 3, 5000}, {5000, 50000, 150, 10, 7250}, {5000, 50000, 150, 150, 50000},
        {1001, 2000, 150, 3, 1250},  {1001, 0, 150, 100, 1001},   {1000, 3001, 4, 4, 3250},     {5000, 1000, 150, 150, 1000},
    };
    for (const auto& [costGold, costGoldMaxLevel, levels, level, price] : cases) {
        data.shopTables->boostsDB[5]->costGold = costGold;
        data.shopTables->boostsDB[5]->costGoldMaxLevel = costGoldMaxLevel;
        data.playerLevels->LEVEL_MAX = levels;
        game.profile().level = level;
        EXPECT_EQ(data.shopTables->getBoostGoldCost(5), price) << costGold << " at level " << level;
    }
}

TEST_F(ShopTablesTest, measureWhatAPlayerSpends) {
    EXPECT_FALSE(data.shopTables->isPayingUser());
    EXPECT_EQ(data.shopTables->hoursSinceRegistration(), -1);
    KrPlayerProfile& profile = game.profile();
    EXPECT_EQ(data.shopTables->estimatedDollarsSpent(), 0);
    profile.shop->tokensSpent = 1;
    // One token already makes a whole dollar, though 2000 spent and 1000 in tokens_supporter make
    // just 45 below.
    EXPECT_EQ(data.shopTables->estimatedDollarsSpent(), 1);
    profile.tokens_supporter = 1000;
    profile.shop->tokensSpent = 2000;
    EXPECT_EQ(data.shopTables->estimatedDollarsSpent(), 45);
    profile.account->firstSessionDate = 1000000 - 1800;
    // Half an hour counts as a full one, whereas the days below keep their fraction: 36 hours are
    // 1.5.
    EXPECT_EQ(data.shopTables->hoursSinceRegistration(), 1);
    profile.account->firstSessionDate = 1000000 - 36 * 3600;
    EXPECT_EQ(data.shopTables->daysSinceRegistration(), 1.5);
}

TEST_F(ShopTablesTest, premiumAccountsEnd) {
    game.profile();
    data.shopTables->premiumAccountTime = 1000001;
    EXPECT_TRUE(data.shopTables->hasHpBonus());
    // The end itself no longer belongs to the premium time: active at 1000000, over at 1000001.
    data.setCurrentTime(1000001);
    EXPECT_FALSE(data.shopTables->isPremiumAccountActive() || data.shopTables->hasHpBonus());
    game.profile().campaign->nextMissionBonus = 1;
    EXPECT_TRUE(data.shopTables->hasHpBonus());
}
}
