/*
 * Tests how a starter pack's JSON turns into its type and its mech. The type is derived from which
 * contents are present. The mech's items come out in a fixed order, whatever the order of the
 * keys.
 */
#include "client/shop/offers/KrStarterPackData.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/value/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using Pack = KrStarterPackData;

TEST(KrStarterPackData, typeFollowsFromTheContents) {
    // Some contents outrank others: a bundle stays one despite its torso, and a torso hides box
    // 41. Combinations without a type of their own fall back to the default, such as a torso with
    // gold alone or box 41 with tokens.
    struct {
        std::string_view pack;
        uint32_t type;
    } const cases[] = {
        {"{}", Pack::TYPE_DEFAULT},
        {R"({"isBundle": true, "torso": 1})", Pack::TYPE_BUNDLE},
        {R"({"torso": 1, "boostID": 41})", Pack::TYPE_MECH_ONLY},
        {R"({"torso": 1, "bonusGold": 100, "bonusTokens": 10})", Pack::TYPE_MECH_AND_CURRENCY},
        {R"({"torso": 1, "bonusGold": 100})", Pack::TYPE_DEFAULT},
        {R"({"torso": 1, "bonusTokens": 10})", Pack::TYPE_ITEM_AND_TOKENS},
        {R"({"bonusGold": 100})", Pack::TYPE_GOLD},
        {R"({"bonusTokens": 10})", Pack::TYPE_TOKENS},
        {R"({"bonusGold": 100, "bonusTokens": 10})", Pack::TYPE_GOLD_AND_TOKENS},
        {R"({"sideWeapon2": 1, "module3": 2, "bonusTokens": 50})", Pack::TYPE_ITEM_AND_TOKENS},
        {R"({"sideWeapon2": 1, "module3": 2})", Pack::TYPE_DEFAULT},
        {R"({"boostID": 40, "bonusGold": 100, "bonusTokens": 10})", Pack::TYPE_BOXES_AND_CURRENCY},
        {R"({"boostID": 40})", Pack::TYPE_BOXES_ONLY},
        {R"({"boostID": 41})", Pack::TYPE_MANDATORY_LEGENDARY_BOX},
        {R"({"boostID": 41, "bonusTokens": 10})", Pack::TYPE_DEFAULT},
    };
    for (const auto& expected : cases) EXPECT_EQ(Pack(readJson(expected.pack)).getStarterPackType(), expected.type) << expected.pack;
}

TEST(KrStarterPackData, holdsAMech) {
    const Pack pack(readJson(R"({"mechColorID": 6, "perk": 9, "drone": 4, "module1": 5, "leg": 2, "torso": 1, "module2Multiplier": 3})"));
    // Torso, leg, module, drone, perk; getMechItemIDs() leaves out the perk and puts the drone
    // before the module, and the built mech begins with its leg.
    EXPECT_THAT(pack.mechItemIDs(), ElementsAre(1, 2, 5, 4, 9));
    EXPECT_THAT(pack.getMechItemIDs(), ElementsAre(1, 2, 4, 5));
    EXPECT_THAT(pack.moduleMultipliers, ElementsAre(1, 3, 1, 1, 1, 1, 1, 1));
    const auto mech = pack.getMechStructure();
    EXPECT_THAT(mech->mechItemIDs(), ElementsAre(2, 1, 4, 5));
    EXPECT_EQ(mech->topWeapon2_colorID, 6u);
}
