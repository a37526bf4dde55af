/*
 * Spoils a box's price and ratios, resets it and checks that the price returns for both types,
 * while the ratios go back to those of row 22 (90 to 12, 100 to 0) only for the random box.
 */
#include "client/shop/KrBoostData.h"
#include "client/shop/Boosts.h"

#include <gtest/gtest.h>

TEST(KrBoostData, resetRestoresTheRatiosOfRandomBoxesOnly) {
    const auto weapons = std::ranges::find(boosts, 22u, &BoostRow::boostID);
    for (const bool isRandom : {true, false}) {
        KrBoostData box;
        box.initialize(*weapons);
        EXPECT_EQ(box.itemType, "weapons");
        EXPECT_EQ(box.costGold, 1500u);
        if (!isRandom) box.type = "specificItem";
        box.costTokens = 5;
        box.ratioEpic = 90;
        box.ratioMythical = 100;
        box.resetPriceAndRatios();
        EXPECT_EQ(box.costTokens, box.costTokensDefault);
        EXPECT_EQ(box.ratioEpic, isRandom ? 12u : 90u);
        EXPECT_EQ(box.ratioMythical, isRandom ? 0 : 100);
    }
}
