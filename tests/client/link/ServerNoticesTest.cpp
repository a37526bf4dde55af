/*
 * Hands notices straight to their registered handlers, without a link, and checks what they do to
 * the client's state and screens.
 */
#include "client/game/KrDataManager.h"
#include "client/game/ProgramSettings.h"
#include "client/link/MessageHandlers.h"
#include "runtime/value/Json.h"
#include "tests/client/TestClient.h"

namespace {

// The result of find() is used without a check, so the name has to be registered.
void receive(std::string_view name, const Value& message) { (*MessageHandlers::all().find(name))(message); }

struct Countdown final : KrBaseScreen {};

TEST(ServerNotices, countDownToARestartThatIsStillAhead) {
    TestClient client;
    const ScreenClass<Countdown> countdown("KrScreenServerRestartCountdown");
    // Zero comes first, while no countdown is open: it must be stored without opening one. 300
    // then opens it.
    for (const int seconds : {0, 300}) {
        receive("SERVER_RESTART_TIME_UPDATE", Value::object({{"serverRestartTimeDisplay", seconds}}));
        EXPECT_EQ(KrDataManager::gi()->programSettings->serverRestartTimeDisplay, seconds);
        EXPECT_EQ(client.screens().isScreenOpened(SCR_SERVER_RESTART_COUNTDOWN), seconds > 0);
    }
}

TEST(ServerNotices, mayComeWhenNobodyPlays) {
    TestClient client;
    // Nobody has logged in here, so the handler has to manage without a player's data.
    EXPECT_NO_THROW(receive("KRV_LOBBY_NEW_NOTIFICATION", readJson(R"({"notificationData": {"notificationID": 5}})")));
    EXPECT_NO_THROW(receive("KRV_CONVERT_LEGACY_ITEMS_TO_POWER", readJson(R"({"playerItemIDsToDestroy": [1]})")));
}

} // namespace
