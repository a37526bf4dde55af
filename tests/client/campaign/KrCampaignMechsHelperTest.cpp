/*
 * Checks that the weapons of an enemy tank follow from a fixed random number and the lists of side
 * and top weapons handed in.
 */
#include "client/campaign/KrCampaignMechsHelper.h"

#include "runtime/base/Chance.h"

#include <gtest/gtest.h>

TEST(KrCampaignMechsHelper, drawsTheWeaponsOfTanks) {
    using Helper = KrCampaignMechsHelper;
    const auto weaponsOf = [](double random, const std::vector<int32_t>& topWeapons) {
        setChance([=] { return random; });
        const auto items = Helper::getCampaignEnemyTank({11, 12}, topWeapons);
        setChance({});
        EXPECT_EQ(items.size(), 4u);
        return std::to_string(items[2].itemID) + " in " + items[2].getSlotName() + ", " + std::to_string(items[3].itemID) + " in " +
               items[3].getSlotName();
    };
    // A draw of 0.2 fills both side slots with the first weapon, while 0.8 takes the second and a
    // top weapon. With no top weapons that slot is still listed, with item 0.
    EXPECT_EQ(weaponsOf(0.2, {21}), "11 in sideWeapon1, 11 in sideWeapon2");
    EXPECT_EQ(weaponsOf(0.8, {21}), "12 in sideWeapon1, 21 in topWeapon2");
    EXPECT_EQ(weaponsOf(0.8, {}), "12 in sideWeapon1, 0 in topWeapon2");
}
