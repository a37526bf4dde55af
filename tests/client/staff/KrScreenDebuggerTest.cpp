#include "client/staff/KrScreenDebugger.h"

#include "client/battle/BattleCalls.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrSocketManager.h"
#include "runtime/text/TextField.h"
#include "tests/client/TestClient.h"

namespace {
struct KrScreenDebuggerTest : testing::Test {
    struct Battle final : KrBaseScreen {
        Battle() { handler("currentPlayerID", &Battle::currentPlayerID); }
        uint32_t currentPlayerID() const { return 3; }
    };

    KrScreenDebugger& open() { return dynamic_cast<KrScreenDebugger&>(client.open(SCR_DEBUGGER)); }
    std::string text() { return dynamic_cast<const TextField&>(*client.screen(SCR_DEBUGGER).getMember("txtDebugger")).text(); }
    // Clears the field first and then adds the line, so that the last character belongs to it. The
    // debugger has to be open already.
    Colour colourOf(std::string_view line) {
        const auto& field = dynamic_cast<const TextField&>(*client.screen(SCR_DEBUGGER).getMember("txtDebugger"));
        client.screens().tell(SCR_DEBUGGER, "clearClicked");
        client.screens().tell(SCR_DEBUGGER, "addTrace", line);
        return field.format(field.length() - 1).colour.value();
    }

    TestClient client;
};

TEST_F(KrScreenDebuggerTest, showsTheLastLines) {
    client.screens().tell(SCR_DEBUGGER, "addTrace", "before it was opened");
    open();
    EXPECT_THAT(text(), testing::HasSubstr("before it was opened"));
    client.screens().tell(SCR_DEBUGGER, "clearClicked");
    for (int line = 1; line <= 50; ++line) client.screens().tell(SCR_DEBUGGER, "addTrace", "line " + std::to_string(line) + ".");
    EXPECT_THAT(text(), testing::AllOf(testing::HasSubstr("cleared"), testing::HasSubstr("line 50.")));
    client.screens().tell(SCR_DEBUGGER, "addTrace", "one more");
    EXPECT_THAT(text(), testing::AllOf(testing::Not(testing::HasSubstr("cleared")), testing::HasSubstr("line 1.")));

    client.screens().tell(SCR_DEBUGGER, "closeClicked");
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_DEBUGGER));
    open();
    EXPECT_THAT(text(), testing::HasSubstr("one more"));
}

TEST_F(KrScreenDebuggerTest, takesItsButtonAway) {
    client.waitForBlackScreen();
    client.screens().btnDebugger->setVisible(true);
    const Node& button = *open().getMember("btnRemoveDebugger");
    client.touch(button.toGlobal({20, 20}));
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_DEBUGGER));
    EXPECT_FALSE(client.screens().btnDebugger->isVisible());
}

TEST_F(KrScreenDebuggerTest, coloursLinesByTheirKind) {
    open();
    const ScreenClass<Battle> battle("KrScreenBattle");
    const Colour plain = colourOf("anything else");
    // No battle screen is open yet, so nobody can be told to have made the move and its line stays
    // plain, while errors, timer notices and the start of a battle have colours of their own.
    const std::pair<const char*, Colour> colours[]{
        {"player1HP : 4", 0xCC0000},
        {" ! ! ! GETTING : KRV_BATTLE_ERROR ", 0xCC0000},
        {" ! ! ! GETTING : KRV_BATTLE_TIMER_NOTICE ", 0xFF6600},
        {" > > > CALLING : KRV_CLAN_LEAVE", 0x006600},
        {" ! ! ! GETTING : KRV_BATTLE_STARTING_BATTLE [1]", 0x009900},
        {" ! ! ! GETTING : KRV_CLAN_LEFT ", 0x009900},
        {" ! ! ! GETTING : KRV_BATTLE_MOVE [7]", plain},
    };
    for (const auto& [line, colour] : colours) EXPECT_EQ(colourOf(line), colour) << line;

    client.screens().addScreen(SCR_BATTLE);
    KrRemoteManager::gi()->socketM->battleCalls->currentBattleCall = 7;
    // The battle screen names player 3 as the current one. With player 1's ID at 3 the move counts
    // as one's own and is green; with 1 it is the opponent's and blue.
    KrDataManager::gi()->player1PlayerID = 3;
    EXPECT_EQ(colourOf(" ! ! ! GETTING : KRV_BATTLE_MOVE [7]"), 0x009900u);
    EXPECT_THAT(text(), testing::HasSubstr("7 :  SLF :  ! ! !"));
    KrDataManager::gi()->player1PlayerID = 1;
    EXPECT_EQ(colourOf(" ! ! ! GETTING : KRV_BATTLE_MOVE [7]"), 0x0066CCu);
}
}
