/*
 * Checks that battle calls are played in the order of their totalCalls, however they arrive. A
 * test handler notes each played number, arrive plays the server, and play asks for the next call
 * as often as told.
 */
#include "client/battle/BattleCalls.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
using testing::ElementsAre;

// Lives at file level because the handler below captures nothing and is registered once for all
// tests; the fixture empties it before each of them.
std::vector<uint32_t> played;
const MessageArea TEST_CALLS([](MessageHandlers& on) {
    on.inBattleOrder("KRV_TEST_CALL", [](const Value& message) { played.push_back(message["totalCalls"].toUint()); });
});

struct BattleCallsTest : testing::Test {
    BattleCallsTest() { played.clear(); }
    void arrive(uint32_t number, const Value& syncData = {}) {
        calls.addBattleCallData(Value::object({{"cmd", "KRV_TEST_CALL"}, {"totalCalls", number}, {"syncData", syncData}}));
    }
    void play(int times) {
        while (times-- > 0) calls.excecuteBattleCall();
    }

    const ScreenClass<NotingScreen> battle{"KrScreenBattle"};
    TestClient client;
    BattleCalls& calls = *KrRemoteManager::gi()->socketM->battleCalls;
};
}

TEST_F(BattleCallsTest, arePlayedOneByOneInTheirOrder) {
    // This call is not kept: number 1 has to arrive again below before it is played.
    arrive(1); // before there is a battle
    client.screens().addScreen(SCR_BATTLE);
    play(1);
    EXPECT_THAT(played, ElementsAre());

    arrive(3);
    arrive(1);
    play(1);
    EXPECT_THAT(played, ElementsAre(1));
    play(2);
    EXPECT_THAT(played, ElementsAre(1)) << "the second is missing";
    const OpenRequests& requests = *KrRemoteManager::gi()->openRequests;
    EXPECT_TRUE(requests.isOpen("the battle's next call")) << "it can't take for ever";
    arrive(2);
    EXPECT_FALSE(requests.isOpen("the battle's next call"));
    // A number that was already played is passed over, so three turns yield only 2 and 3.
    arrive(1); // again
    play(3);
    EXPECT_THAT(played, ElementsAre(1, 2, 3));

    calls.resetBattleCalls();
    arrive(1);
    play(1);
    EXPECT_THAT(played, ElementsAre(1, 2, 3, 1)) << "a new battle counts anew";
}

TEST_F(BattleCallsTest, bringTheFieldUpToDateFirst) {
    client.screens().addScreen(SCR_BATTLE);
    // Throws away the notes made while the screen opened.
    NotingScreen::takeNotes();
    arrive(1, Value::object());
    play(1);
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre(testing::StartsWith("Battle.activateNextBattlePhase sync_syncClientWithServer"),
                                                       "Battle.checkForReEnablingBottomInterface"));
}
