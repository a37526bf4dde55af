/*
 * Runs a repeating timer that pings the game server and the session service, and pauses it while
 * the program is in the background. reset starts the count, disable stops it, and the two
 * application events use the same pair. A run ends by itself after 60 pings of 60000 ms, one hour,
 * unless reset is called before.
 */
#include "client/account/session/ClientIsAliveTimer.h"

#include "client/account/AccountRequests.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/Application.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double INTERVAL = 60000;
constexpr int MAX_RUNS_WITH_NO_RESET = 60;
}

ClientIsAliveTimer::ClientIsAliveTimer(Ref<KrvSessionResponder> session)
    : _session(std::move(session)), _pingTimer(make<Timer>(INTERVAL, MAX_RUNS_WITH_NO_RESET)) {
    _pingTimer->on("timer", this, &ClientIsAliveTimer::ping);
    _pingTimer->on("timerComplete", this, &ClientIsAliveTimer::complete);
    Application::current().on(APP_DEACTIVATED, this, &ClientIsAliveTimer::appDeactivated);
    Application::current().on(APP_ACTIVATED, this, &ClientIsAliveTimer::appActivated);
}
ClientIsAliveTimer::~ClientIsAliveTimer() = default;

void ClientIsAliveTimer::reset() {
    _pingTimer->reset();
    _pingTimer->start();
}

void ClientIsAliveTimer::disable() { _pingTimer->stop(); }
bool ClientIsAliveTimer::isAlive() const { return _pingTimer->isRunning(); }

void ClientIsAliveTimer::ping() {
    const Ref<KrSocketManager> socketManager = KrRemoteManager::gi()->socketM;
    // Without a socket manager the session service gets no ping either. Past this point the two
    // connections are tested separately, so one can be pinged while the other is down.
    if (!socketManager) return;
    if (socketManager->isConnected()) socketManager->account->lobby_clientIsAlive();
    if (_session->isConnected()) _session->sessionPing();
}

void ClientIsAliveTimer::complete() { OvLogger::log("ClientIsAliveTimer :: Timer Complete"); }

void ClientIsAliveTimer::appDeactivated() {
    // Must be read before disable(), which stops the timer that isAlive() asks.
    _wasOn = isAlive();
    disable();
}

void ClientIsAliveTimer::appActivated() {
    // A timer that was off before stays off. The exchange clears the flag, so one deactivation
    // leads to one restart at most, and that restart has the full 60 runs again.
    if (std::exchange(_wasOn, false)) reset();
}
