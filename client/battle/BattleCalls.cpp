/*
 * Collects the server's numbered battle messages in whatever order they come and plays them by
 * number. addBattleCallData files a message, watchForGap moves _arrived to the end of the unbroken
 * run, and excecuteBattleCall plays the one after currentBattleCall. Numbers start at 1, so 0 in
 * either counter means none yet.
 */
#include "client/battle/BattleCalls.h"

#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

namespace {
constexpr uint32_t MOST_CALLS = 100000; // a battle has some hundred; the number comes from outside
constexpr std::string_view MISSING_CALL = "the battle's next call";
/// With these the server has begun the next turn.
constexpr std::string_view TURN_ENDS[]{"KRV_BATTLE_ENERGY_REGENERATION", "KRV_BATTLE_FORCE_SHUTDOWN"};
}

void BattleCalls::addBattleCallData(const Value& message) {
    const uint32_t number = message["totalCalls"].toUint();
    const ScreenNavigation& navigation = *KrScreensManager::gi()->screenNavigation;
    if (!(navigation.isBattleOpened() || navigation.isBattleComing()) || number == 0 || number > MOST_CALLS) {
        OvLogger::log("Tried to execute addBattleCallData while not in battle! Ignoring : " + writeJson(message));
        return;
    }
    _battleCalls.set(number, message);
    watchForGap();
    // This happens on arrival, not when the call is played, so the clock's delay can start while
    // earlier calls are still being shown.
    if (std::ranges::find(TURN_ENDS, message["cmd"].text()) != std::end(TURN_ENDS))
        KrScreensManager::gi()->tell(SCR_BATTLE_INTERFACE_TOP, "startClockDelay");
    if (message["cmd"] == "KRV_BATTLE_RESULT") KrScreensManager::gi()->tell(SCR_BATTLE, "resultArrived");
}

/// One that never comes would hold up the battle for good.
void BattleCalls::watchForGap() {
    while (!_battleCalls[_arrived + 1].isNothing()) ++_arrived;
    // With calls 1, 2 and 4 here, _arrived is 2 and the list reaches past 3, so call 3 is awaited.
    // Once it comes, _arrived runs on to 4 and the waiting ends.
    OpenRequests& requests = *KrRemoteManager::gi()->openRequests;
    _battleCalls.size() > _arrived + 1 ? requests.await(MISSING_CALL) : requests.arrived(MISSING_CALL);
}

void BattleCalls::excecuteBattleCall() {
    const Value message = _battleCalls[currentBattleCall + 1];
    if (message.isNothing()) return; // a gap waits
    // Counted before the handler runs, so that anything it sets off already sees the following
    // call as the next.
    ++currentBattleCall;
    KrScreensManager& screens = *KrScreensManager::gi();
    if (message["syncData"].isObject())
        screens.tell(SCR_BATTLE, "activateNextBattlePhase", "sync_syncClientWithServer",
                     Value::object({{"syncData", message["syncData"]}, {"battleHasJustStarted", false}}));
    else
        screens.tell(SCR_DEBUGGER, "addTrace", "ERROR ! ! ! - currentCallData.syncData is NULL");
    OvLogger::log("currentCallData.cmd:" + message["cmd"].toText());
    if (const auto* handler = MessageHandlers::all().find(message["cmd"].text())) (*handler)(message);
    screens.tell(SCR_BATTLE, "checkForReEnablingBottomInterface");
}

void BattleCalls::resetBattleCalls() {
    _battleCalls.clear();
    // List and counters must be reset together, because a new battle numbers its calls from 1
    // again.
    currentBattleCall = _arrived = 0;
    KrRemoteManager::gi()->openRequests->arrived(MISSING_CALL);
}
