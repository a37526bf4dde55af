/*
 * Checks what the player data works out from owned items: power ratings, mech weights, lookups and
 * the reasons that bar a player from competitive battles. Each test fills the catalogue with
 * addItem, hands out copies with own, which can put them on a mech, and then asks the player data.
 */
#include "tests/client/TestGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(KrPlayerData, ratesMechsByTheirItems) {
    TestGame game;
    game.addItem(1, {{"displayLevel", 40}, {"weight", 200}});
    game.addItem(2, {{"displayLevel", 40}, {"weight", 150}});
    game.addItem(3, {{"displayLevel", 14}, {"weight", 10}});
    game.addItem(4, {{"displayLevel", 12}, {"weight", 10}});
    // The expected ratings fit displayLevel * weight / 1000: the torso gives 40 * 200 / 1000 = 8
    // and the leg 40 * 150 / 1000 = 6, together 14. The kit and the perk add nothing, though they
    // are the same item as the torso.
    game.own(1, 1, "torso");
    game.own(2, 1, "leg");
    game.own(1, 1, "kit1");
    game.own(1, 1, "perk");
    game.own(3, 2, "module5");
    game.own(4, 3, "drone");
    const KrPlayerData& player = game.player();

    game.data.generalSettings.set("itemPROffset", 0);
    EXPECT_EQ(player.getMechPowerRating(1, false), 14);
    // The display rating is 50 times the precise one, rounded up: 14 * 50 = 700. For mech 2, 0.14
    // * 50 lands just above 7 in floating point and so becomes 8.
    EXPECT_EQ(player.getMechDisplayPowerRating(1), 700u);
    EXPECT_EQ(player.getMechDisplayPowerRating(2), 8u) << "7.000000000000001, as on the server";
    EXPECT_EQ(player.getMechDisplayPowerRating(3), 6u);
    EXPECT_EQ(player.getItemDisplayPowerRating(1), 400u);
    EXPECT_EQ(player.getItemDisplayPowerRating(0), 0u);

    // The offset is added to displayLevel: 50 * 200 / 1000 + 50 * 150 / 1000 = 17.5, which is
    // rounded to 18 unless the third argument is false. With true as the second argument the
    // offset is left out, which gives 14 again.
    game.data.generalSettings.set("itemPROffset", 10);
    EXPECT_EQ(player.getMechPowerRating(1, false), 18);
    EXPECT_EQ(player.getMechPowerRating(1, false, false), 17.5);
    EXPECT_EQ(player.getMechPowerRating(1, true), 14);
    EXPECT_EQ(player.getMechDisplayPowerRating(1), 875u);

    KrMechStructure opponent(KrMechStructure::ITEM_TYPE_ITEM_ID);
    opponent.leg = 2;
    EXPECT_EQ(player.getMechStructurePowerRatingPrecise(opponent, true, false), 6);
}

TEST(KrPlayerData, knowsWhatThePlayerOwns) {
    TestGame game;
    game.addItem(1, {{"weight", 120}, {"specialStatus", 4}});
    game.addItem(2, {{"weight", 30}, {"specialStatus", 3}});
    game.own(1);
    const uint32_t inUse = game.own(1, 2, "torso");
    game.own(2, 2, "kit1");
    const uint32_t unknown = game.own(99, 1, "leg"); // not in the catalogue
    KrPlayerData& player = game.player();

    player.updateExistingPlayerItemIDs();
    EXPECT_THAT(player.existingItemsIDs, testing::ElementsAre(1, 2, 99));
    // Running it twice shows that the sums start afresh: 120 + 30 stays 150 instead of growing to
    // 300.
    for (int times = 0; times < 2; ++times) player.updateMechsWeight();
    EXPECT_EQ(game.mech(1).mechWeight, 0u);
    EXPECT_EQ(game.mech(2).mechWeight, 150u);
    EXPECT_EQ(game.mech(2).totalMythicalItems, 1u);

    EXPECT_EQ(player.getPlayerItemBy(inUse)->equipped, 2u);
    EXPECT_EQ(player.getItemBy(inUse)->weight, 120);
    // An owned item without a catalogue row gives no item, just like an ID that nobody owns.
    EXPECT_FALSE(player.getItemBy(unknown));
    EXPECT_FALSE(player.getItemBy(5000));
    EXPECT_TRUE(player.hasItemOfSpecificRarity(3));
    EXPECT_FALSE(player.hasItemOfSpecificRarity(2));
}

TEST(KrPlayerData, someItemsAreBarredFromCompetition) {
    TestGame game;
    game.addItem(1, {{"isDeprecated", true}});
    game.addItem(2, {{"HPAddon", 5}});
    game.own(2, 2, "drone");
    game.own(1, 2, "shield");
    // Both barred items sit on mech 2, so they don't matter when mechs is 1. If both rules apply,
    // the shield's reason is given, although the drone was added first.
    struct {
        std::string_view shields, drones;
        uint32_t mechs;
        std::string_view reason;
    } const cases[] = {
        {"0", "0", 3, ""},
        {"0", "1", 1, ""},
        {"0", "1", 3, "cannotPlayWithRepairDrones"},
        {"1", "1", 3, "cannotPlayWithLegacyShields"},
    };
    for (const auto& expected : cases) {
        game.data.generalSettings.set("blockLegacyShieldsInCompetitivePlay", expected.shields);
        game.data.generalSettings.set("blockRepairDronesInCompetitivePlay", expected.drones);
        EXPECT_EQ(game.player().isBlockedFromPlayingInCompetitveBattles(expected.mechs), expected.reason);
    }
}
