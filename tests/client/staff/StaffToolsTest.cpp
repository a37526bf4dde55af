/*
 * Checks the data behind the staff's tools and one of the tools itself. The lists of graphic names
 * are compared with the items in the local server's data, and upgrade chains are built from a
 * small hand-made table. The last test works the admin screen by touch and reads from the linked
 * server what was really sent.
 */
#include "client/game/KrDataManager.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/kit/buttons/KrButton.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopTables.h"
#include "client/staff/GraphicNames.h"
#include "client/staff/ItemTiers.h"
#include "localserver/JsonFile.h"
#include "runtime/input/PointerEvent.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;

TEST(GraphicNamesTest, haveThoseOfAllItems) {
    size_t total = 0;
    std::set<std::string> all;
    for (const auto& [type, count] : {std::pair("torso", 91u),
                                      {"leg", 59u},
                                      {"sideWeapon", 233u},
                                      {"topWeapon", 148u},
                                      {"drone", 63u},
                                      {"shield", 18u},
                                      {"teleport", 9u},
                                      {"charge", 8u},
                                      {"harpoon", 12u},
                                      {"module", 210u}}) {
        const auto names = graphicNames(type);
        EXPECT_EQ(names.size(), count) << type;
        total += names.size();
        all.insert(names.begin(), names.end());
    }
    // The set drops duplicates, so equal sizes prove that no name comes twice, neither within a
    // type nor in two of them.
    EXPECT_EQ(all.size(), total) << "each once";
    std::string type, grp; // an item in the file says only what differs from the one before
    const Value items = readJsonFile("localserver/data/items.json");
    for (const Value& item : items.items()) {
        type = item["type"].toText(type);
        grp = item["grp"].toText(grp);
        // A type without any list of graphics is passed over; for the others the item's grp must
        // be in one of the lists.
        EXPECT_TRUE(graphicNames(type).empty() || all.contains(grp)) << grp;
    }
}

TEST(ItemTiersTest, followUpgradesIntoTheNextRarity) {
    RecordTable<KrItemData> items;
    const auto add = [&](int32_t id, int32_t rarity, int32_t level, int32_t next) {
        const auto item = make<KrItemData>();
        item->itemID = id;
        item->type = "torso";
        item->specialStatus = rarity;
        item->displayLevel = level;
        item->upgradeToItemID = next;
        items.set(id, item);
    };
    // Each chain has five places, one for each rarity from 0 to 4, and holds the item with which
    // it enters that rarity. So 1, 2, 3, 10 becomes {1, 3, 10, 0, 0}: item 2 is only a higher
    // level of rarity 0. Item 8 has rarity 5, for which there is no place.
    add(1, 0, 1, 2), add(2, 0, 2, 3), add(3, 1, 1, 10); // over a level of its own
    add(4, 1, 1, 10), add(10, 2, 1, -1);                // two lead to the same
    add(5, 0, 1, 6), add(6, 0, 2, 5);                   // a circle
    add(7, 3, 1, 99), add(8, 5, 1, 0);                  // to nowhere; never listed
    EXPECT_THAT(itemTiers(items, "torso"),
                ElementsAre(ItemChain{1, 3, 10, 0, 0}, ItemChain{0, 4, 10, 0, 0}, ItemChain{5, 0, 0, 0, 0}, ItemChain{0, 0, 0, 7, 0}));
    EXPECT_TRUE(itemTiers(items, "leg").empty());
}

TEST(StaffToolsTest, sendNoPriceThatIsTooLow) {
    LinkedClient linked;
    KrBaseScreen& tools = linked.client.open("screenAdminTools");
    tools.call("gotGeneralData", std::array{Argument(Value::list())});
    linked.requests();
    linked.client.tick(10);
    const auto field = [&](const char* name) -> TextField& { return tools.child(name); };
    // Touches the middle of the button as it lies on the stage, so the tap takes the same way as a
    // player's.
    const auto press = [&](const char* name) {
        const Node& button = *tools.getMember(name);
        const Rect box = button.bounds(linked.client.stage.get());
        linked.client.touch({box.x + box.width / 2, box.y + box.height / 2});
    };
    // The cost has to be set before the row is touched, because that touch fills the input fields
    // from the package.
    const auto package = KrDataManager::gi()->shopTables->boostsDB[5];
    package->costTokens = 75;
    linked.client.touch({100, 90}); // the first row
    EXPECT_EQ(field("txtInputTokensCost").text(), "75");
    field("txtInputTokensCost").setText("37");
    field("txtInputLegendary").setText("150");
    press("btnUpdateBoost");
    linked.client.loop.settle();
    const auto sent = linked.server->received();
    ASSERT_FALSE(sent.empty());
    EXPECT_EQ(sent.back()["cmd"], "KRV_ADMIN_UPDATE_BOOST_DATA");
    // The 37 typed in is raised to 38, which is half of 75 rounded up, and the ratio of 150 is cut
    // to 100.
    EXPECT_EQ(sent.back()["costTokens"], 38);
    EXPECT_EQ(sent.back()["ratioLegendary"], 100);
}
