/*
 * Checks how the data of a turn cut and limit what is set, and which mech is meant when none is
 * named.
 */
#include "client/battle/rules/KrBattleTurnData.h"
#include "client/battle/replays/KrReplayStatus.h"

#include <gtest/gtest.h>

namespace {
TEST(KrBattleTurnData, cutsNumbersAndKeepsStoresFromFallingBelowNothing) {
    KrBattleTurnData data;
    // Calls without a mech number mean this mech from here on.
    data.set_selectedMechID(2, 3);
    data.set_AP(2, 1.9);
    data.set_energy(2, -5);
    data.set_heat(2, -0.4);
    // Cutting goes towards zero, so -150.7 becomes -150 and not -151; unlike energy and heat, hit
    // points may stay negative.
    data.set_HP(2, -150.7);
    data.set_resist1(2, -3);
    EXPECT_EQ(data.get_AP(2), 1);
    EXPECT_EQ(data.get_energy(2), 0);
    EXPECT_EQ(data.get_heat(2), 0);
    EXPECT_EQ(data.get_HP(2), -150);
    EXPECT_EQ(data.get_resist1(2), -3);
    EXPECT_EQ(data.get_HP(2, 1), 0) << "only the mech on the field was meant";
    data.set_AP(2, -1);
    EXPECT_EQ(data.get_AP(2), 0);
}

TEST(KrBattleTurnData, describesTheMechOnTheField) {
    KrBattleTurnData data;
    EXPECT_THROW(data.set_HP(1, 5), std::out_of_range) << "no mech is on the field yet";
    EXPECT_THROW(data.set_AP(3, 1), std::out_of_range);
    data.set_selectedMechID(1, 2);
    data.set_step(1, 4);
    data.set_HP(1, 70);
    data.set_droneActive(1, true);
    // Names mech 1 outright, so the status of mech 2 has to keep its 70.
    data.set_HP(1, 9, 1);
    const KrReplayStatus status = data.get_replayStatus(1);
    EXPECT_EQ(status.mechID, 2u);
    EXPECT_EQ(status.step, 4);
    EXPECT_EQ(status.HP, 70);
    EXPECT_TRUE(status.drone);
    data.resetPlayerData(1);
    EXPECT_EQ(data.get_HP(1, 2), 0);
}
} // namespace
