/*
 * Tests the indexes that ItemCatalogues builds from the local or the online catalogue, chosen by
 * the flag of setItemsCategoriesData. The index by type and power is rebuilt with each call, while
 * chains keep earlier entries. Both catalogues are put in place before that call, as it reads
 * them.
 */
#include "client/items/catalogue/ItemCatalogues.h"
#include "tests/client/TestGame.h"

namespace {
using testing::ElementsAre;
using testing::Pair;

TEST(ItemCatalogues, areIndexedByTypeAndPowerAndByChain) {
    TestGame game;
    game.addItem(1, {{"type", "torso"}, {"displayLevel", 5}, {"chainID", 9}});
    game.addItem(2, {{"type", "torso"}, {"displayLevel", 5}});
    game.addItem(3, {{"type", "torso"}, {"displayLevel", 6}, {"chainID", 9}, {"isDeprecated", true}});
    game.data.itemCatalogues->itemsDB_local = game.data.itemsDB;
    // Emptied so that the online catalogue holds item 4 alone.
    game.data.itemsDB = {};
    game.addItem(4, {{"type", "leg"}, {"displayLevel", 7}, {"chainID", 9}});
    game.data.itemCatalogues->itemsDB_online = game.data.itemsDB;

    game.data.itemCatalogues->setItemsCategoriesData(false);
    // These references are kept over the second call, so the index has to be refilled in place.
    const auto& byType = game.data.itemCatalogues->itemsByTypeAndPowerRating;
    EXPECT_THAT(byType, ElementsAre(Pair("torso", ElementsAre(Pair(5, ElementsAre(1, 2))))));
    const auto& chain = game.data.itemCatalogues->itemsByChainIDs[9];
    EXPECT_EQ(chain[5], 1);
    // Item 3 is deprecated and gets no place in its chain, nor in the index by type.
    EXPECT_EQ(chain[6], 0);

    game.data.itemCatalogues->setItemsCategoriesData(true);
    EXPECT_THAT(byType, ElementsAre(Pair("leg", ElementsAre(Pair(7, ElementsAre(4))))));
    EXPECT_EQ(chain[5], 1) << "chains only grow";
    EXPECT_EQ(chain[7], 4);
}

TEST(ItemCatalogues, modulesAreIndexedByTheirEffects) {
    TestGame game;
    game.addItem(1, {{"type", "module"}, {"level", 3}, {"energyAddon", 1}, {"HPBase", 5}});
    game.addItem(2, {{"type", "module"}, {"level", 3}, {"heatBase", 1}, {"resist3", 2}, {"isDeprecated", true}});
    game.addItem(3, {{"type", "module"}, {"level", 3}, {"HPBase", 5}, {"specialStatus", 4}});
    game.addItem(4, {{"type", "torso"}, {"level", 3}, {"HPBase", 5}});
    game.addItem(5, {{"type", "module"}, {"level", -1}, {"HPBase", 5}});
    game.data.itemCatalogues->itemsDB_online = game.data.itemsDB;
    game.data.itemCatalogues->setItemsCategoriesData(true);
    // The index is the level. Item 1 has two effects and stands in two lists. Deprecated modules
    // are included here, unlike in the index by type, but specialStatus 4, a level of -1 and other
    // types are not.
    EXPECT_THAT(game.data.itemCatalogues->modules_energy[3], ElementsAre(1));
    EXPECT_THAT(game.data.itemCatalogues->modules_heat[3], ElementsAre(2));
    EXPECT_THAT(game.data.itemCatalogues->modules_resistance[3], ElementsAre(2));
    EXPECT_THAT(game.data.itemCatalogues->modules_armor[3], ElementsAre(1));
}
}
