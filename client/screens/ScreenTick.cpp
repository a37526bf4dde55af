/*
 * Brings up the first screens and then drives the client by a regular tick and a clock of one
 * second. `resourcesLoaded` and `socketConnectionFailed` both lead to `createPreLoginScreens`,
 * which works once and afterwards only reports a lost connection. It also starts the tick, which
 * steps the open screens, then effects, dragging, sound and touches in a fixed order. The clock is
 * started separately and tells the rest of the client through the bus that a second has passed.
 */
#include "client/screens/ScreenTick.h"

#include "client/KrClient.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/arena/PlayerRequests.h"
#include "client/chat/KrChatData.h"
#include "client/common/GlobalAccess.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/staff/FrameRateTracker.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"
#include "runtime/device/Application.h"
#include "runtime/time/Timer.h"

namespace {
// Counted in ticks, so the time depends on the mode: with "timer2" a tick takes 29 ms, and 1001 of
// them about 29 seconds.
constexpr uint32_t TICKS_BETWEEN_STATISTICS = 1000;

/// How often a mode of the timer ticks in a second.
constexpr std::pair<std::string_view, double> TIMER_MODES[]{{"timer1", 15}, {"timer2", 35}, {"timer3", 45}, {"timer10", 100}};
}

ScreenTick::ScreenTick() = default;
ScreenTick::~ScreenTick() = default;

// Start-up.

void ScreenTick::resourcesLoaded() {
    // Tries again on the next frame for as long as the client is starting. `_resourcesLoaded`
    // stays false meanwhile, so a failed connection can't create the screens too early.
    if (screensM->clientPointer->isStarting()) { // the first screens need texts and the game state
        afterFrames(1, this, [this] { resourcesLoaded(); });
        return;
    }
    _resourcesLoaded = true;
    createPreLoginScreens("resourcesLoaded");
    screensM->dispatch(KrScreensManager::CLIENT_READY);
}

// Before the resources are there this only writes to the log, and `resourcesLoaded` makes the
// screens later.
void ScreenTick::socketConnectionFailed() { createPreLoginScreens("socketConnectionFailed"); }

/// When they are there already, the connection that should have led on from them has been lost.
void ScreenTick::createPreLoginScreens(std::string_view reason) {
    OvLogger::log("createPreLoginScreens caller : " + std::string(reason));
    if (_preloginScreensCreated) {
        OvLogger::log("CONNECTION LOST: CREATE PRELOGIN SCREENS");
        return screensM->openRefreshed(SCR_LOST_CONNECTION);
    }
    if (!_resourcesLoaded) return;
    // From here on, another call opens SCR_LOST_CONNECTION instead of making the screens a second
    // time.
    _preloginScreensCreated = true;

    // Created hidden and before the others, as the `addTrace` below would be dropped without a
    // word if this screen didn't exist.
    screensM->addScreen(SCR_DEBUGGER, false);
    screensM->touchDispatch->startTouches();
    setOnEnterFrameType("timer2");
    screensM->createDebuggerButton();
    screensM->addScreen(SCREEN_TRANSITIONS_MANAGER, false);
    screensM->tell(SCREEN_TRANSITIONS_MANAGER, "refreshScreen");
    screensM->addScreen(SCR_CONFIRMATION, false);
    screensM->addScreen(SCR_WELCOME_BACKGROUND);
    screensM->addScreen(SCR_WELCOME_LOGIN, false);
    // Has to exist before `activateBlackScreen` is called on it below.
    screensM->addScreen(SCR_BLACK);
    screensM->tell(SCR_DEBUGGER, "addTrace", "Current domain : " + KrDomainResolver::getDomain());
    screensM->addScreen(SCR_FPS_TRACKER, false);
    screensM->screenBlack()->activateBlackScreen();
    screensM->tell(SCR_WELCOME_BACKGROUND, "refreshScreen", true);

    // The launch picture stays for two more frames over the change. The exchange empties the
    // client's pointer, so the picture is removed only once.
    afterFrames(2, this, [client = screensM->clientPointer] {
        if (auto* picture = std::exchange(client->launchScreen, nullptr)) picture->removeFromParent();
    });
}

// The tick.

void ScreenTick::setOnEnterFrameType(std::string_view mode) {
    // "frame" ties the tick to the display, and the modes in the table use a timer. An unknown
    // mode changes nothing, and whatever drives the tick goes on.
    if (mode == "frame") {
        stopOnEnterFrameTimer();
        everyFrame(this, &ScreenTick::tick);
        return;
    }
    const auto found = std::ranges::find(TIMER_MODES, mode, &std::pair<std::string_view, double>::first);
    if (found != std::end(TIMER_MODES)) startOnEnterFrameTimer(found->second);
}

// Stops both sources first, since a timer beside the frame handler would run each step twice.
void ScreenTick::startOnEnterFrameTimer(double ticksPerSecond) {
    stopOnEnterFrameTimer();
    stopEveryFrame(this, &ScreenTick::tick);
    // Rounded up to whole milliseconds, so the pace is never above the one asked for: 35 ticks
    // give 1000 / 35 = 28.57, thus 29 ms, or about 34.5 ticks in a second.
    _onEnterFrameTimer = make<Timer>(std::ceil(1000 / ticksPerSecond));
    _onEnterFrameTimer->on("timer", this, &ScreenTick::tick);
    _onEnterFrameTimer->start();
}

void ScreenTick::stopOnEnterFrameTimer() {
    if (const auto timer = std::exchange(_onEnterFrameTimer, nullptr)) timer->stop();
}

// Touches are stepped after the screens and managers, and so meet the state that this tick has
// produced.
void ScreenTick::tick() {
    stepScreens();
    screensM->dispatch(KrScreensManager::TICK);
    effectsM->onEnterFrameTrigger();
    draggingM->onEnterFrameTrigger();
    tooltip->onEnterFrameTrigger();
    screensM->screenBlack()->onEnterFrameTrigger();
    soundM->onEnterFrameTrigger();
    if (const auto confirmation = screensM->screenConfirmation()) confirmation->onEnterFrameTrigger();
    refreshBattleStatistics();
    screensM->touchDispatch->stepTouches();
    // The cooldown is counted in ticks, not in time: 70 lasts about two seconds with "timer2".
    // Chat data may be absent.
    if (dataM->chatData && dataM->chatData->sendMessageCooldown > 0) dataM->chatData->sendMessageCooldown--;
    // Cleared last, so a click that `removeScreen` wants dropped stays blocked for the whole rest
    // of the tick.
    screensM->touchDispatch->disableNextClickForMobile = false;
}

/// A screen that fails doesn't stop the others, nor the cover over them.
void ScreenTick::stepScreens() {
    // Goes through a copy of the names, because a step may open or close screens. One opened
    // during this pass is first stepped in the next tick.
    for (const std::string& name : screensM->getOpenedScreens())
        if (isScreenStepped(name) && screensM->isScreenOpened(name)) // one of the others may have closed it
            guarded([&] { screensM->getScreen(name)->onEnterFrameTrigger(); });
}

void ScreenTick::refreshBattleStatistics() {
    // Ticks count only while the player is connected and the profile is open. Otherwise the
    // counter keeps its value and goes on from there.
    if (!loginM->isConnected() || dataM->loginData->userID == 0 || !screensM->isScreenOpened(SCR_PROFILE_INFO)) return;
    if (++_refreshBattleStatisticsCounter <= TICKS_BETWEEN_STATISTICS) return;
    // Reset even if the player is idle, who then has to wait a full round for the next request.
    _refreshBattleStatisticsCounter = 0;
    if (screensM->touchDispatch->isPlayerActive()) remoteM->players->lobby_usersStatistics();
}

// The clock.

void ScreenTick::startCurrentTimeTimer() {
    // A second call replaces the running timer, so that seconds aren't reported twice.
    if (_currentTimeTimer) _currentTimeTimer->stop();
    _currentTimeTimer = make<Timer>(1000);
    _currentTimeTimer->on("timer", this, &ScreenTick::secondPassed);
    _currentTimeTimer->start();
}

/// Whoever plays in the window beside this one, or reads a page, looks at its clocks, too.
void ScreenTick::secondPassed() {
    // Seconds are skipped only when the client is neither in the foreground nor seen.
    if (!GlobalAccess::gi()->isInForeground && !Application::current().isSeen()) return;
    // The time is updated before anyone is told, so the profile and the listeners read the new
    // one.
    dataM->updateCurrentTime();
    screensM->tellIfOpened(SCR_PROFILE_INFO, "refreshPremiumAccountText");
    KrPubSub::pub(MESSAGE_SECOND_PASSED);
}

// Figures for the server.

const FrameRateTracker* ScreenTick::frameRateTracker() const {
    // Null until `createPreLoginScreens` has made the tracker's screen, or if its member is of
    // another class. The three figures below are then 0.
    const auto screen = screensM->getScreen(SCR_FPS_TRACKER);
    return screen ? dynamic_cast<const FrameRateTracker*>(screen->getMember("fpsTracker")) : nullptr;
}

double ScreenTick::fpsMax() const { return frameRateTracker() ? frameRateTracker()->getMaxFPS() : 0; }
double ScreenTick::fpsMin() const { return frameRateTracker() ? frameRateTracker()->getMinFPS() : 0; }
double ScreenTick::fpsAvg() const { return frameRateTracker() ? frameRateTracker()->getAverageFPS() : 0; }
