/*
 * Checks the texts that the comparison panel writes for two owned items. Column A belongs to the
 * first item, B to the second, and C holds the change from the first to the second. The digit is
 * the row, and what a row shows depends on the type of the items. Each test adds items, owns them
 * and refreshes a panel with the resulting IDs.
 */
#include "client/workshop/KrItemComparisonPanel.h"
#include "tests/client/TestItems.h"

namespace {
TEST_F(TestItems, comparesWhatDronesRepair) {
    const auto panel = make<KrItemComparisonPanel>();
    const auto holder = make<Container>();
    const uint32_t gun = own(addItem("drone", "", {{"damageBase", 15}})), doctor = own(addItem("drone", "", {{"HPAddon", 22}}));
    constexpr bool IGNORES_WEIGHT = true;
    ASSERT_TRUE(panel->refreshScreen(gun, doctor, IGNORES_WEIGHT, holder.get()));
    // The conversion is spelled out because member access with a dot never converts what child
    // returns into a TextField.
    EXPECT_EQ(panel->child("txtStatB1").operator TextField&().text(), "22");
    EXPECT_EQ(panel->child("txtStatC1").operator TextField&().text(), "+22");
    EXPECT_EQ(panel->child("txtStatC2").operator TextField&().text(), "-15");
}

TEST_F(TestItems, comparesWhatShotsCostInHitPoints) {
    const auto panel = make<KrItemComparisonPanel>();
    const auto holder = make<Container>();
    const uint32_t gun = own(addItem("sideWeapon", "", {})), backfiring = own(addItem("sideWeapon", "", {{"HPAddon", -30}}));
    constexpr bool IGNORES_WEIGHT = true;
    ASSERT_TRUE(panel->refreshScreen(gun, backfiring, IGNORES_WEIGHT, holder.get()));
    // A negative HPAddon is shown as a cost, so -30 against nothing reads as 30 more.
    EXPECT_EQ(panel->child("txtStatC1").operator TextField&().text(), "+30");
}

TEST_F(TestItems, moreAmmunitionIsGoodToCarryAndBadToUseUp) {
    const auto panel = make<KrItemComparisonPanel>();
    const auto holder = make<Container>();
    // Both types get the same 5 - 2 = +3, so only the colour can tell good from bad. It is
    // returned by value, before the next refresh rewrites the panel.
    const auto compare = [&](const std::string& type) {
        const uint32_t few = own(addItem(type, "", {{"rockets", 2}})), many = own(addItem(type, "", {{"rockets", 5}}));
        constexpr bool IGNORES_WEIGHT = true;
        EXPECT_TRUE(panel->refreshScreen(few, many, IGNORES_WEIGHT, holder.get()));
        const TextField& change = panel->child("txtStatC1");
        EXPECT_EQ(change.text(), "+3");
        return change.format().colour;
    };
    EXPECT_NE(compare("module"), compare("topWeapon"));
}

TEST_F(TestItems, comparesFromWhereToWhereWeaponsReach) {
    const auto panel = make<KrItemComparisonPanel>();
    const auto holder = make<Container>();
    const uint32_t knife = own(addItem("sideWeapon", "", {{"rangeAddon", 1}})),
                   rifle = own(addItem("sideWeapon", "", {{"rangeBase", 4}, {"rangeAddon", 5}}));
    constexpr bool IGNORES_WEIGHT = true;
    ASSERT_TRUE(panel->refreshScreen(knife, rifle, IGNORES_WEIGHT, holder.get()));
    EXPECT_EQ(panel->child("txtStatA1").operator TextField&().text(), "1");
    EXPECT_EQ(panel->child("txtStatB1").operator TextField&().text(), "5 - 9");
    // The change compares where the reach begins, 5 - 1 = 4; comparing the far ends would give 9 -
    // 1 = 8.
    EXPECT_EQ(panel->child("txtStatC1").operator TextField&().text(), "+4");
}

TEST_F(TestItems, allLegsResistAndSomeDrain) {
    const auto panel = make<KrItemComparisonPanel>();
    const auto holder = make<Container>();
    const uint32_t boots = own(addItem("leg", "", {{"rangeAddon", 1}, {"resist3", 2}})), jets = own(addItem("leg", "", {{"resist3", 3}}));
    constexpr bool IGNORES_WEIGHT = true;
    ASSERT_TRUE(panel->refreshScreen(boots, jets, IGNORES_WEIGHT, holder.get()));
    // The range takes row 1, so the resistance, 3 - 2 = 1, moves down to row 2.
    EXPECT_EQ(panel->child("txtStatC2").operator TextField&().text(), "+1") << "below the range";
    EXPECT_EQ(panel->child("txtStatC3").operator TextField&().text(), "-2");
}
} // namespace
