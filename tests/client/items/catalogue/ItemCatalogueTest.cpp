/*
 * Tests how ItemCatalogue::parse turns server data into items, their order in lists and the
 * highest level of each category. The flag chooses between the compact form, a plain list of
 * items, and the full form, where each item lies under "data".
 */
#include "client/items/catalogue/ItemCatalogue.h"

#include "client/items/KrItemData.h"
#include "runtime/value/Json.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::Pair;

TEST(ItemCatalogue, readsFullAndCompactForms) {
    const Value first = readJson(R"({"itemID": 1, "type": "torso", "fullName": "Torso", "costTokens": 5, "costTokensDefault": 9})");
    const Value second = readJson(R"({"itemID": 2, "costTokens": 7})");

    // In the compact form an item takes the fields it lacks from the one before, even the default
    // price of 9. In the full form each stands alone, and the default price falls back to its own
    // 7.
    const auto compact = ItemCatalogue::parse(Value::list({first, second}), true).items;
    EXPECT_EQ(compact[2]->fullName, "Torso");
    EXPECT_EQ(compact[2]->costTokensDefault, 9);

    const auto entry = [](const Value& data) { return Value::object({{"data", data}}); };
    const auto full = ItemCatalogue::parse(Value::list({entry(first), entry(second)}), false).items;
    EXPECT_EQ(full[2]->fullName, "");
    EXPECT_EQ(full[2]->costTokensDefault, 7);
    EXPECT_TRUE(full[2]->isInShop);
}

TEST(ItemCatalogue, sortsItemsAndFindsTheHighestLevels) {
    // Each stands in the place of its id.
    const Value items = readJson(R"([
        {"data": {"itemID": 8, "type": "kit", "subType": "power", "level": 1}},
        {"data": {"itemID": 7, "type": "kit", "level": 1, "sortID": 29, "HPBase": 5}},
        {"data": {"itemID": 6, "type": "module", "level": 3, "bullets": 1, "rockets": 1}},
        {"data": {"itemID": 3, "type": "torso", "level": 2, "sortID": 6}},
        {"data": {"itemID": 2, "type": "torso", "level": 2, "sortID": 5}},
        {"data": {"itemID": 4, "type": "leg", "level": 1}},
        {"data": {"itemID": 5, "type": "leg", "level": 1}},
        {"data": {"itemID": 1, "type": "perk", "level": 7}},
        {"data": {"itemID": 9, "type": "torso", "level": 90, "specialStatus": 10}},
        {"data": {"itemID": 10, "type": "itemsBox", "level": 50}}])");
    const ItemCatalogue catalogue = ItemCatalogue::parse(items, false);
    // If two items had the same place, emplace would keep the first and the comparison would miss
    // the other.
    std::map<int32_t, int32_t> idsByPlace;
    for (const auto& [id, item] : catalogue.items)
        if (id != 10) idsByPlace.emplace(item->finalSortID, id);
    EXPECT_THAT(idsByPlace,
                ElementsAre(Pair(0, 1), Pair(1, 2), Pair(2, 3), Pair(3, 4), Pair(4, 5), Pair(5, 9), Pair(6, 6), Pair(7, 7), Pair(8, 8)));
    // Boxes aren't sorted and keep 0, which is also the perk's place, so the map above leaves this
    // one out.
    EXPECT_EQ(catalogue.items[10]->finalSortID, 0);
    // The torso of level 90 has specialStatus 10 and doesn't raise the torsos' 2. The kit without
    // a subType counts as a repair kit.
    EXPECT_THAT(catalogue.maxLevels, ElementsAre(Pair("kit_power", 1), Pair("kit_repair", 1), Pair("leg", 1),
                                                 Pair("module_bulletsAndRockets", 3), Pair("perk", 7), Pair("torso", 2)));
}

} // namespace
