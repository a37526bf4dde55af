/*
 * Checks what a pickup on a mission map does to the mech in battle, and that the mission holds
 * back its next wave while the director still has tasks.
 */
#include "client/battle/flow/BattleMission.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/screens/KrScreensDirector.h"
#include "tests/client/battle/TestBattle.h"

namespace {
struct BattleMissionTest : TestBattle {
    BattleMissionTest() {
        client.waitForBlackScreen();
        data.myProfile()->campaign->missionCurrentMechID = 1;
        // The stats exist already, since members are built before the constructor's body runs.
        // Heat is set to 90, below the mech's 100, to show that a pickup raises a maximum but
        // doesn't reduce it.
        stats->hp = 130;
        stats->heat = 90;
        stats->energy = 120;
    }
    KrMechBattleData& mech() { return *battle.fight.getMechBattleData(USER, 1); }
    const KrScreensDirector& director = *client.screens().screensDirector;
    const Ref<KrMissionMechStats> stats = make<KrMissionMechStats>();
};

TEST_F(BattleMissionTest, pickupsOfTheMapRaiseTheMechsValues) {
    battle.mission->baseUpgradeUsed("upgradeHP", stats);
    EXPECT_EQ(mech().HP, 130);
    EXPECT_EQ(mech().energyMax, 120);
    EXPECT_EQ(mech().heatMax, 100) << "never lowered";
    EXPECT_TRUE(director.hasTasks());
}

TEST_F(BattleMissionTest, wavesWaitForWhatTheDirectorShows) {
    battle.mission->baseUpgradeUsed("upgradeEnergy", stats);
    EXPECT_TRUE(battle.mission->isToWaitForDirector());
    client.screens().screensDirector->dropAllTasks();
    EXPECT_FALSE(battle.mission->isToWaitForDirector());
}
}
