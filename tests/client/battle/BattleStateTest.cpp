/*
 * Checks two duties of the battle state: turning steps and directions round for a mirrored field,
 * and leading a PvP invitation to the versus screen.
 */
#include "client/battle/BattleState.h"
#include "client/mech/KrMechStructure.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Data = KrDataManager;

struct BattleStateTest : testing::Test {
    TestClient client;
    Data& data = *Data::gi();
};

TEST_F(BattleStateTest, fieldsMayBeMirrored) {
    data.battleState->battleData.map.stepsTotal = 10;
    EXPECT_EQ(data.battleState->getClientInvertedStep(3), 3);
    EXPECT_EQ(data.battleState->getClientInvertedDirection("left"), "left");
    data.battleState->battle_clientInverted = true;
    // Steps run from 0 to stepsTotal - 1, so the mirrored step is 10 - 1 - 3 = 6, and the last
    // one, 9, becomes 0.
    EXPECT_EQ(data.battleState->getClientInvertedStep(3), 6);
    EXPECT_EQ(data.battleState->getClientInvertedStep(9), 0);
    EXPECT_EQ(data.battleState->getClientInvertedDirection("left"), "right");
}

TEST_F(BattleStateTest, anInvitationOpensTheVersusScreenToPickMechs) {
    const ScreenClass<NotingScreen> versus("KrScreenVS");
    // Drops the notes from before, so the list below holds this flow alone.
    NotingScreen::takeNotes();
    data.battleState->startPvPPickMechFlow("b7", {make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID)});
    EXPECT_TRUE(data.battleState->battle_inBattleInvitation);
    EXPECT_TRUE(data.battleState->battle_isCurrentBattlePvPWithPickMechs);
    // Reset by hand to see whether the second invitation sets it again. It must not, since the
    // versus screen is already open; that is also why activateScreen is noted only once.
    data.battleState->battle_inBattleInvitation = false;
    data.battleState->startPvPPickMechFlow("b8", {make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID)});
    EXPECT_FALSE(data.battleState->battle_inBattleInvitation) << "the screen was open for a search";
    data.battleState->notifyServerConfirmedPickMechSelection();
    EXPECT_THAT(NotingScreen::takeNotes(),
                ElementsAre("VS.activateScreen", "VS.startPickMechFlow ", "VS.startPickMechFlow ", "VS.notifyMechSelectionConfirmed"));
    EXPECT_EQ(data.gameType, Data::GAME_TYPE_PVP);
    EXPECT_EQ(data.battleState->battle_battleID, "b8");
}
}
