/*
 * Tests that the item catalogue survives a restart in the local store. A dumper turns the items
 * into a storable form in portions, setItems stores its result with a version and two smaller
 * tables, and a loader reads it back in portions. The version tells whether the stored catalogue
 * can be used: it is empty for none or for another code version, and "deleted" after damage was
 * found.
 */
#include "client/items/catalogue/ItemCache.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemDBDumper.h"
#include "client/items/catalogue/ItemDBLoader.h"
#include "tests/client/TestStores.h"

#include <gtest/gtest.h>

namespace {

struct ItemCacheTest : testing::Test {
    ItemCacheTest() {
        for (int32_t id = 1; id <= 2500; id++) {
            const auto item = make<KrItemData>();
            item->itemID = id;
            item->fullName = "item " + std::to_string(id);
            items.set(id, item);
        }
    }

    void write() {
        const auto dumper = cache()->getItemDBDumper(items);
        // Portions of 100 need 25 calls for 2500 items. The call that handles the last item
        // already answers true; no further one is needed.
        for (int frame = 1; frame < 25; frame++) ASSERT_FALSE(dumper->process(100));
        ASSERT_TRUE(dumper->process(100));
        cache()->setItems("v7", *dumper, {{"kit_power", 12}}, {{"leg", {.ID = 2, .source = "items1", .name = "leg", .unlockLevel = 999}}});
    }
    RecordTable<KrItemData> read() {
        const auto loader = cache()->getItemDBLoader();
        while (!loader->process(1000)) EXPECT_THROW(loader->getResult(), std::logic_error);
        return cache()->getItemsDB(*loader);
    }
    static ItemCache* cache() { return ItemCache::gi(); }

    TestStores stores;
    RecordTable<KrItemData> items;
};

TEST_F(ItemCacheTest, keepsTheCatalogueForTheNextStart) {
    EXPECT_EQ(cache()->getVersion(), "");
    write();
    stores.restart();
    EXPECT_EQ(cache()->getVersion(), "v7");
    const auto again = read();
    EXPECT_EQ(again.size(), 2500u);
    EXPECT_EQ(again[2500]->fullName, "item 2500");
    EXPECT_EQ(cache()->getItemsMaxLevelsDB().at("kit_power"), 12);
    EXPECT_EQ(cache()->getItemsSubTypeDB().at("leg").unlockLevel, 999);
}

TEST_F(ItemCacheTest, overridesOfOneLoginDontReachTheNext) {
    const auto dumper = cache()->getItemDBDumper(items);
    const auto cheaper = items[5]->clone();
    cheaper->costGold = 1;
    // The dumper must write the item as it was when the dumper was made, so the price of 1 may not
    // appear in the cache.
    items.set(5, cheaper); // while it is being written
    dumper->process(2500);
    cache()->setItems("v7", *dumper, {}, {});

    auto secondLogin = read();
    EXPECT_EQ(secondLogin[5]->costGold, 0);
    // Changes a catalogue that was read, and the next reading must not see it.
    secondLogin.set(5, cheaper);
    EXPECT_EQ(read()[5]->costGold, 0);
}

TEST_F(ItemCacheTest, asksForEverythingAfterDamage) {
    write();
    Store::open("net/zelmora/data/ItemCache")->data.set("itemsDB", "damaged");
    stores.restart();
    // The version is stored apart from the items, so damage goes unnoticed until a loader is asked
    // for. That attempt throws and marks the cache.
    EXPECT_EQ(cache()->getVersion(), "v7");
    EXPECT_THROW(cache()->getItemDBLoader(), std::runtime_error);
    EXPECT_EQ(cache()->getVersion(), "deleted");
}

TEST_F(ItemCacheTest, anotherFormOfItemsIsNoUse) {
    write();
    Store::open("net/zelmora/data/ItemCache")->data.set("codeVersion", "13");
    EXPECT_EQ(cache()->getVersion(), "");
}

TEST_F(ItemCacheTest, dumperTellsOnceThatItIsFinished) {
    struct Counter final : Object {
        void count() { finished++; }
        int finished = 0;
    };
    // An empty catalogue counts as well: it isn't finished before the first call of process, and
    // then announces its end once like a full one.
    for (const auto& catalogue : {items, RecordTable<KrItemData>()}) {
        Counter counter;
        ItemDBDumper dumper(catalogue);
        dumper.on(ItemDBDumper::FINISHED, &counter, &Counter::count);
        EXPECT_FALSE(dumper.isFinished());
        EXPECT_TRUE(dumper.process(2500));
        EXPECT_TRUE(dumper.process(2500));
        EXPECT_EQ(counter.finished, 1);
        EXPECT_TRUE(ItemDBLoader(dumper.getResult()).process(2500));
    }
}

}
