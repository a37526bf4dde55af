/*
 * Tests what KrDataManager does with the items a player owns: giving them ids, finding, removing,
 * colouring, selecting, weighing and counting them. Each test first describes items with
 * game.addItem, because owned items take their values from that catalogue. It then fills an
 * inventory, through the manager itself or with game.own, and compares what the manager answers.
 * Profile, shop state and general settings belong to the same game object, so a value set in one
 * step holds for the later steps of that test.
 */
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMassSelectionData.h"
#include "tests/client/TestGame.h"

namespace {
using testing::ElementsAre;
using Data = KrDataManager;

struct OwnedItemsTest : testing::Test {
    OwnedItemsTest() {
        // The results of profile() and player() are dropped; the calls are made for what they set
        // up, after the manager itself has been initialised.
        data.initialize();
        game.profile();
        game.player();
    }

    TestGame game;
    // Stands after game because members are initialised in the order of their declaration, and
    // this reference is bound to a part of game.
    KrDataManager& data = game.data;
};

// Of the four entries, items 0 and 99 aren't in the catalogue, so the two entries for item 7 get
// the ids 1 and 2 without a gap. A power of 0 is replaced by the catalogue's 40 for the local and
// the online player, but stays 0 for the local opponent; a given power of 5 is kept. The last
// entry names colour 3, yet colour 4, the value of the last argument, is expected.
TEST_F(OwnedItemsTest, inventoriesAreFilledWithItemsOfTheCatalogue) {
    game.addItem(7, {{"type", "drone"}, {"power", 40}, {"weight", 12}});
    struct {
        uint32_t playerID;
        double power, expectedPower;
    } const cases[]{
        {Data::LOCAL_PLAYER_ID, 0, 40}, {Data::ONLINE_PLAYER_ID, 0, 40}, {Data::LOCAL_OPPONENT_ID, 0, 0}, {Data::LOCAL_PLAYER_ID, 5, 5}};
    for (const auto& [playerID, power, expectedPower] : cases) {
        data.startInventory(playerID);
        data.addMultipleInventoryItems(playerID,
                                       {{.itemID = 0}, {.itemID = 99}, {.itemID = 7, .power = power}, {.itemID = 7, .colorID = 3}}, 4);
        const auto& inventory = data.playersInventory[playerID];
        ASSERT_EQ(inventory.size(), 2u) << "items that don't exist take no place and no id";
        EXPECT_EQ(inventory[1]->power, expectedPower) << playerID;
        EXPECT_EQ(inventory[1]->weight, 12u);
        EXPECT_EQ(inventory[2]->playerItemID, 2u);
        EXPECT_EQ(inventory[2]->colorID, 4u);
    }
}

// An id of 0 asks for the next number of the counter: 5, then 6. The given id 12 in between is
// used as it is, doesn't move the counter and isn't marked as new.
TEST_F(OwnedItemsTest, newItemsGetIdsAndAreMarked) {
    game.addItem(1, {{"type", "torso"}, {"power", 90}, {"minPowerToHave", 30}});
    game.addItem(2, {{"type", "perk"}});
    game.player().playerItemIDCounter = 5;
    const auto add = [&](int32_t itemID, uint32_t playerItemID) {
        return data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, itemID, playerItemID);
    };
    EXPECT_EQ(add(1, 0), 5u);
    EXPECT_FALSE(game.profile().shop->hasPerks);
    EXPECT_EQ(add(2, 12), 12u);
    EXPECT_TRUE(game.profile().shop->hasPerks);
    EXPECT_EQ(add(1, 0), 6u);
    EXPECT_THAT(game.profile().shop->newItemsPurchased, ElementsAre(5, 6)) << "whoever gives an id marks the item, too";
    // The item starts with its minPowerToHave of 30 and not with the catalogue's power of 90.
    EXPECT_EQ(data.getPlayerItemData(0, 5)->power, 30);
    EXPECT_EQ(data.getPlayerItemData(0, 5)->equipmentType, "torso");
    // Item 1 has been added twice by now but is listed once.
    EXPECT_THAT(game.player().existingItemsIDs, ElementsAre(1, 2));

    data.gameType = Data::GAME_TYPE_TUTORIAL;
    // The two rounds give out the ids 7 and 8. At the first level the item gets its id without
    // being marked, so 7 is missing from the list below.
    for (const int32_t level : {KrTutorialManager::TUTORIAL_LEVEL_MECH1, KrTutorialManager::TUTORIAL_LEVEL_LONE_BATTLE1}) {
        game.profile().tutorialLevel = level;
        add(1, 0);
    }
    EXPECT_THAT(game.profile().shop->newItemsPurchased, ElementsAre(5, 6, 8)) << "the very first items aren't news";

    // Id 12 is taken already, so this makes a second entry under the same id, and the removal has
    // to take both. The unknown 999 is passed over. Item 2 then leaves existingItemsIDs, while
    // item 1 stays because 5, 7 and 8 are still owned.
    add(2, 12);
    data.removeMultipleInventoryItems({12, 6, 999});
    EXPECT_FALSE(data.getPlayerItemData(0, 12)) << "both are gone";
    EXPECT_THAT(game.player().existingItemsIDs, ElementsAre(1));
    EXPECT_EQ(data.getItemByPlayerItemID(5), data.itemsDB[1]);
    // The two lookups treat an unknown id differently: this one answers 0, the next one throws.
    EXPECT_EQ(data.getItemIDByPlayerItemID(0), 0);
    EXPECT_THROW(data.getItemByPlayerItemID(0), std::out_of_range);
}

// Both mechs wear the same catalogue item, so the slot must be cleared by the id of the owned
// piece. Comparing catalogue ids would strip mech 2 as well.
TEST_F(OwnedItemsTest, noMechKeepsWhatIsGone) {
    game.addItem(1, {{"type", "torso"}});
    const uint32_t lost = game.own(1, 1, "torso"), kept = game.own(1, 2, "torso");
    data.removePlayerItemData(data.player1PlayerID, lost);
    EXPECT_EQ(game.mech(1).torso, 0u);
    EXPECT_EQ(game.mech(2).torso, kept);
}

// Level 1 has no colour of its own. Otherwise colours advance every five levels from 11: levels 2
// to 5 give 11, 6 to 10 give 12, and 46 to 49 give 20. From level 50 on it is 21. Rarity 10 gets
// 21 even at level 1.
TEST_F(OwnedItemsTest, coloursFollowTheLevel) {
    struct {
        int32_t rarity, level;
        uint32_t expected;
    } const cases[]{{0, 1, 0},   {0, 0, 11},  {0, 2, 11},  {0, 5, 11},  {0, 6, 12},  {0, 10, 12}, {0, 11, 13},
                    {0, 45, 19}, {0, 46, 20}, {0, 49, 20}, {0, 50, 21}, {0, 60, 21}, {4, 1, 0},   {10, 1, 21}};
    for (const auto& [rarity, level, expected] : cases) EXPECT_EQ(Data::getItemColorByLevel(rarity, level), expected) << level;

    game.addItem(1, {{"displayLevel", 30}});
    EXPECT_EQ(data.getItemPowerColorID(0, game.own(1)), 16u);
    game.addItem(2, {{"type", "kit"}, {"subType", "color"}, {"animation", "7"}, {"displayLevel", 1}});
    // By its display level of 1 the kit would get colour 0; the number in its animation field goes
    // first.
    EXPECT_EQ(data.getItemPowerColorID(0, game.own(2)), 7u) << "a bucket shows its paint";

    const auto types = [&](uint32_t gameType) {
        data.gameType = gameType;
        std::string types;
        // Joins the first letters of the answers for players 1 to 7, so one string shows them all.
        // Between the two game types the letters of players 4 and 7 differ.
        for (uint32_t playerID = 1; playerID <= Data::INSPECT_PLAYER_ID; ++playerID) types += data.getColoringType(playerID)[0];
        return types;
    };
    EXPECT_EQ(types(Data::GAME_TYPE_PVP), "pcppccp");
    EXPECT_EQ(types(Data::GAME_TYPE_PVE), "pcpcccc");
}

TEST_F(OwnedItemsTest, powerKitsAreRecommendedToBeginners) {
    game.addItem(1, {{"type", "kit"}, {"subType", "power"}});
    game.addItem(2, {{"type", "kit"}, {"subType", "color"}});
    // This power kit sits in a slot of mech 1 and must not be recommended, unlike the free copy
    // below.
    game.own(1, 1, "kit1");
    game.own(2);
    const uint32_t kit = game.own(1);
    game.profile().level = 10;
    EXPECT_THAT(data.getRecommendedBoostMaterialPlayerItemIDs(), ElementsAre());
    // Without this setting nothing is recommended. The limit is inclusive: level 10 still gets the
    // kit, level 11 doesn't.
    data.generalSettings.set("recommendBoostMaterialsMaxLevel", "10");
    EXPECT_THAT(data.getRecommendedBoostMaterialPlayerItemIDs(), ElementsAre(kit));
    game.profile().level = 11;
    EXPECT_THAT(data.getRecommendedBoostMaterialPlayerItemIDs(), ElementsAre());
}

TEST_F(OwnedItemsTest, aMassSelectionTakesWhatItsFiltersAllow) {
    KrMassSelectionData heat, all;
    heat.rarities = all.rarities = {true, false, false};
    heat.itemTypes = all.itemTypes = {false, false, true, false, true, false, true};
    // The place in the list is the damage type less one, so this allows type 2 and refuses type 3.
    // Rarities are looked up by specialStatus itself, where 0 is allowed and 1 isn't.
    heat.damageTypes = {false, true, false};
    all.damageTypes = {true, true, true};
    struct {
        TestGame::Fields fields;
        bool byHeat, byAll;
    } const cases[]{
        {{{"type", "kit"}, {"subType", "power"}}, true, true},
        {{{"type", "kit"}, {"subType", "repair"}}, false, true},
        {{{"type", "kit"}, {"subType", "transform"}}, false, false},
        {{{"type", "kit"}, {"subType", "color"}}, false, false},
        {{{"type", "kit"}, {"subType", "ascension"}}, false, false},
        {{{"type", "sideWeapon"}, {"damageType", 2}}, true, true},
        {{{"type", "sideWeapon"}, {"damageType", 3}}, false, true},
        {{{"type", "sideWeapon"}, {"damageType", 2}, {"specialStatus", 1}}, false, false},
        {{{"type", "drone"}, {"damageType", 2}}, true, true}, // a special
        {{{"type", "topWeapon"}, {"damageType", 2}}, false, false},
        {{{"type", "perk"}}, false, false},
    };
    std::vector<uint32_t> byHeat, byAll;
    int32_t itemID = 0;
    for (const auto& expected : cases) {
        game.addItem(++itemID, expected.fields);
        // This copy belongs to mech 1, so neither selection may contain it. The free copy that
        // follows is the one expected.
        game.own(itemID, 1, "");
        const uint32_t playerItemID = game.own(itemID);
        if (expected.byHeat) byHeat.push_back(playerItemID);
        if (expected.byAll) byAll.push_back(playerItemID);
    }
    EXPECT_EQ(data.getMassBoostMaterialPlayerItemIDs(heat), byHeat);
    EXPECT_EQ(data.getMassBoostMaterialPlayerItemIDs(all), byAll);
}

// Two free copies of item 1 make 20 at rarity 0, and item 2 makes 70 at rarity 4. The copy on mech
// 1, the rarities 10 and -1 and the item that isn't deprecated are left out. The colour kit adds
// its 40 to the power at rarity 1 but isn't counted in the amounts, hence a total of 3.
TEST_F(OwnedItemsTest, retiredItemsAreCountedAndWeighed) {
    const auto addRetired = [&](int32_t itemID, int32_t rarity, int32_t worth, const char* subType = "") {
        game.addItem(itemID, {{"type", "kit"},
                              {"subType", subType},
                              {"isDeprecated", true},
                              {"specialStatus", rarity},
                              {"materialPowerContribution", worth}});
    };
    addRetired(1, 0, 10);
    addRetired(2, 4, 70);
    addRetired(3, 10, 500);
    addRetired(4, 1, 40, "color");
    addRetired(6, -1, 30);
    game.addItem(5, {{"materialPowerContribution", 9}});
    for (const int32_t itemID : {1, 1, 2, 3, 4, 5, 6}) game.own(itemID);
    game.own(1, 1, "torso");
    EXPECT_THAT(data.getLegacyItemsMaterialPowerContributionPerRarity(), ElementsAre(20, 40, 0, 0, 70));
    EXPECT_THAT(data.getLegacyItemsAmountPerRarity(), ElementsAre(2, 0, 0, 0, 1));
    EXPECT_EQ(data.getLegacyItemsAmountTotal(), 3u);
}

TEST_F(OwnedItemsTest, theInventoryHasALimit) {
    game.addItem(1, {{"type", "torso"}});
    game.addItem(2, {{"type", "kit"}});
    for (int count = 0; count < 5; ++count) game.own(1);
    game.own(2);
    InventorySizeState& size = game.profile().shop->inventorySizeState;
    struct {
        // Five torsos count, and the kit makes six unless kits are ignored. Full means that the
        // count reaches the maximum, above that it exceeds it. The second argument raises the
        // maximum: five items at a maximum of 5 are full, but not with one place more.
        int32_t maxSize, ignoreKits;
        bool full, fullWithOneMore, above;
    } const cases[]{{6, 1, false, false, false}, {5, 1, true, false, false}, {5, 0, true, true, true}, {4, 1, true, true, true}};
    for (const auto& [maxSize, ignoreKits, full, fullWithOneMore, above] : cases) {
        size.maxSize = maxSize;
        data.generalSettings.set("ignoreKitsForInventoryLimit", ignoreKits);
        EXPECT_EQ(data.isInventoryFull(true), full) << maxSize;
        EXPECT_EQ(data.isInventoryFull(true, 1), fullWithOneMore) << maxSize;
        EXPECT_EQ(data.isAboveInventoryLimit(), above) << maxSize;
    }
    // The last case left a maximum of 4, so the inventory is over its limit. The grace period
    // helps just the caller that passes true.
    size.gracePeriodFinishTime = 1;
    EXPECT_FALSE(data.isInventoryFull(true));
    EXPECT_TRUE(data.isInventoryFull(false));
}
}
