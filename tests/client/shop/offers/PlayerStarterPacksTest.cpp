/*
 * Tests how an offer given as a product name, two factors, a start and a duration becomes the
 * profile's starter pack, and when it is refused. The fixture stocks the tables with two token
 * packages and three gacha machines for the product names to refer to. A refused offer leaves the
 * earlier pack in place and writes to the log.
 */
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"
#include "tests/client/game/TestProfile.h"

using testing::HasSubstr;

namespace {

struct PlayerStarterPacksTest : PlayerProfileTest {
    PlayerStarterPacksTest() {
        // Both hold 500 tokens, but package 1 belongs to starter pack 9; tokens500 has to pass it
        // over and take package 2.
        for (const auto& [packageID, tokens, starterPackID] : {std::tuple(1, 500, 9), {2, 500, 0}}) {
            auto package = make<KrTokenPackage>();
            package->packageID = uint32_t(packageID);
            package->tokens = uint32_t(tokens);
            package->starterPackID = uint32_t(starterPackID);
            package->price = "US$ 4.99";
            game.data.shopTables->allTokenPackages.push_back(package);
        }
        for (const int32_t id : {2, 3, 5}) {
            auto machine = make<KrGachaMachineData>();
            machine->costTokens = 99;
            game.data.shopTables->gachaMachinesDB.set(id, machine);
        }
    }
};

TEST_F(PlayerStarterPacksTest, becomesAStarterPack) {
    // The first factor is for the price, the second for the amount: 500 tokens * 0.2 make 100, at
    // the full price. Begun 10 seconds ago for 60, the offer ends at NOW + 50.
    profile.starterPacks->createStarterPackDataOverride("tokens500", 1, 0.2, NOW - 10, 60);
    EXPECT_TRUE(profile.starterPacks->starterPackData->isGameOfWhalesOffer());
    EXPECT_EQ(profile.starterPacks->starterPackData->bonusTokens, 100u);
    EXPECT_EQ(profile.starterPacks->starterPackData->tokenPackageID, 2u);
    EXPECT_EQ(profile.starterPacks->starterPackData->price, "US$ 4.99");
    EXPECT_EQ(profile.starterPacks->starterPackData->starterPackEndDate(), NOW + 50);

    // Half of 99 is 49.5, which becomes a price of 50.
    profile.starterPacks->createStarterPackDataOverride("buyGacha5", 0.5, 1, NOW, 60);
    EXPECT_EQ(profile.starterPacks->starterPackData->boostID, 5u);
    EXPECT_EQ(profile.starterPacks->starterPackData->price, "50");
    EXPECT_EQ(profile.starterPacks->starterPackData->priceType, KrStarterPackData::PRICE_TYPE_TOKENS);

    profile.starterPacks->setStarterPackData(readJson(R"({"packID": 3})"));
    EXPECT_TRUE(profile.starterPacks->starterPackData->isGameOfWhalesOffer()) << "stays for the life of the profile";
}

TEST_F(PlayerStarterPacksTest, isRefusedWhenNothingFits) {
    profile.starterPacks->setStarterPackData(readJson(R"({"packID": 3, "starterPackStatus": 1, "starterPackStartDate": 5})"));
    // Machine 3 is in the table and is refused all the same. The last two miss the present by a
    // second: one begins at NOW + 1, the other ended at NOW - 61 + 60.
    struct {
        std::string_view product;
        uint32_t startDate;
        std::string_view problem;
    } const cases[] = {
        {"tokens400", NOW, "could not create GameOfWhales for tokens400"},
        {"buyGacha3", NOW, "could not create GameOfWhales for buyGacha3"},
        {"mech", NOW, "could not create GameOfWhales for mech"},
        {"buyGacha2", NOW + 1, "not scheduled properly"},
        {"buyGacha2", NOW - 61, "not scheduled properly"},
    };
    for (const auto& expected : cases) {
        profile.starterPacks->createStarterPackDataOverride(expected.product, 1, 1, expected.startDate, 60);
        EXPECT_EQ(profile.starterPacks->starterPackData->packID, 3u);
        EXPECT_THAT(OvLogger::getLog(), HasSubstr(expected.problem));
    }
    EXPECT_EQ(profile.starterPacks->starterPackData->starterPackStatus, KrStarterPackData::STATUS_BOUGHT);
}

}
