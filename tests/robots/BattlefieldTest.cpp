/*
 * Fires a sword in a battle and follows the mech's position tick by tick. A leap covers 200, and
 * no tick may move it by more than a tenth, 20, so a jump straight to the goal fails. It takes at
 * least ten ticks, and after 45 the mech must stand exactly at its goal.
 */
#include "robots/Battlefield.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/mech/view/KrMechView.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

/// It flies a whole step, and strikes on the way.
TEST(Battlefield, showsEveryPartOfALeapWithASword) {
    constexpr double STEP = 200, FARTHEST_IN_A_TICK = STEP / 10;
    const TemporaryFolder folder;
    Store::useFolder(folder.path());
    Battlefield field("sword1");
    const KrMechView& mech = *field.battle().getMechBattleData(field.battle().fight.currentPlayerID)->mechView;
    const double start = mech.x();
    field.fire();
    for (int tick = 0; tick < 45; ++tick) {
        const double before = mech.x();
        field.step();
        EXPECT_LE(std::abs(mech.x() - before), FARTHEST_IN_A_TICK) << tick;
    }
    EXPECT_EQ(mech.x(), start + STEP);
}
