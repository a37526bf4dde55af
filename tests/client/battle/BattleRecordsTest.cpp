/*
 * Pins down two small battle records: the text form of a replay status, and when a map object lets
 * go of its picture.
 */
#include "client/battle/replays/KrReplayStatus.h"
#include "client/missions/KrMapObject.h"
#include "runtime/display/Clip.h"

#include <gtest/gtest.h>

TEST(KrReplayStatus, isWrittenAsTheServerReadsIt) {
    KrReplayStatus status{.mechID = 2, .AP = 4, .HP = 1520, .energy = 310, .heat = 45, .bullets = 12, .step = 2};
    status.drone = true;
    status.resist1 = 10;
    status.resist2 = -5;
    EXPECT_EQ(status.getProtocolString(), "4_1520_310_45_12_0_2_0_1_10_-5_0_X");
    status.HP = -20;
    // Energy is written as an unsigned 32-bit number, so -1 becomes 4294967295, while HP keeps its
    // sign.
    status.energy = -1;
    EXPECT_EQ(status.getProtocolString(), "4_-20_4294967295_45_12_0_2_0_1_10_-5_0_X");
}

TEST(KrMapObject, keepsItsPictureUntilItHasBeenShown) {
    const auto map = make<Container>();
    const auto picture = make<Clip>();
    KrMapObject turret;
    turret.initialize(2, 3, picture, "t1", "turret");
    // The picture has no parent yet, so the object must hold on to it.
    turret.removeMe();
    EXPECT_EQ(turret.mcGrp, picture);
    map->addChild(picture);
    turret.removeMe();
    EXPECT_FALSE(turret.mcGrp || picture->parent());
}
