/*
 * Checks that shop boxes have their artwork. One test builds the pictures of listed visual IDs
 * through KrShopManager and looks for named parts, a frame count and an icon label in them; the
 * other composes clip names from the local server's shop data and asks whether such clips exist.
 * Both keep a TestClient alive while they run.
 */
#include "client/shop/KrShopManager.h"
#include "localserver/JsonFile.h"
#include "tests/client/TestClient.h"

// Every box that the server may name has its design, and its children.
TEST(ShopItemBoxes, haveAPictureForEachVisualID) {
    const TestClient client;
    // Visual ID 25 comes with four packages because its icons depend on the package: 21 gives
    // torsoLeg, 24 modules, 25 and 1001 mix. Empty icons skip the label checks.
    const struct {
        std::vector<uint32_t> visualIDs;
        int32_t packageID;
        std::string_view icons; ///< of the regular box
    } cases[]{
        {{1, 2, 3, 4, 5, 19, 21, 22, 23, 24, 50, 100, 108, 900, 905, 1002}, 1, ""},
        {{25, 999, 1000, 1001, 7}, 1001, "mix"},
        {{25}, 21, "torsoLeg"},
        {{25}, 24, "modules"},
        {{25}, 25, "mix"},
    };
    for (const auto& [visualIDs, packageID, icons] : cases) {
        for (const uint32_t visualID : visualIDs) {
            SCOPED_TRACE(visualID);
            const auto pictures = KrShopManager::gi()->getBoxGrpForVisualID(visualID, packageID);
            // An assertion, as the lines below index both pictures and would read past the end of
            // a shorter list.
            ASSERT_EQ(pictures.size(), 2u);
            for (const char* name : {"mcCover", "mcCardsHolder", "mcInnerGlow", "mcOuterGlow"})
                EXPECT_TRUE(pictures[0]->find(name)) << name;
            EXPECT_EQ(pictures[0]->child("mcOuterGlow").operator Clip&().totalFrames(), 4) << "for the ranks above common";
            EXPECT_EQ(pictures[1]->scaleY(), -1);
            if (icons.empty()) continue;
            EXPECT_EQ(pictures[0]->child("mcBottom").operator Clip&().child("mcIcons").operator Clip&().currentLabel(), icons);
            EXPECT_EQ(pictures[1]->child("mcIcons").operator Clip&().currentLabel(), icons);
        }
    }
    EXPECT_EQ(KrShopManager::gi()->getBoxGrpForVisualID(4, 1, false).size(), 1u);
}

// Any of them may wait among the unclaimed ones, also those that aren't sold.
TEST(ShopItemBoxes, haveAPictureForTheirCards) {
    const TestClient client;
    const Value shop = readJsonFile("localserver/data/shop.json");
    for (const Value& box : shop["gachaMachinesData"].items()) {
        if (box["isSingleItem"].toBool()) continue; // they look alike
        EXPECT_TRUE(hasClip("globalShop_gachaMachine" + box["imageNumber"].toText())) << box["gachaMachineID"].toText();
    }
}
