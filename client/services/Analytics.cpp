/*
 * Turns what happens in the game into events, screen views and attributes of the EventTracker. An
 * event first refreshes the player's and the session's attributes, then takes its priority from
 * the server's settings, and is handed on only if that number is within the limit for this player.
 * Messages about opened screens and uncaught errors write to the shared Session, and reportSession
 * turns the times kept there into ages, on each second's message and before each event. Those
 * messages are heard, and a user ID is passed on, only after initAnalytics.
 */
#include "client/services/Analytics.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/KrvClientLaunchConsts.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/utils/MiscUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/EventTracker.h"

#include <deque>
#include <optional>

namespace {
constexpr int32_t LOWEST_PRIORITY_SENT = 3, LOWEST_PRIORITY_SENT_OF_PAYING_USERS = 4;
constexpr size_t MOST_SCREENS = 3;

// The last argument parts the player's attributes (true) from the session's (false).
void setPlayerAttribute(const std::string& name, double value) { EventTracker::current().setAttribute(name, numberText(value), true); }
void setSessionAttribute(const std::string& name, const std::string& value) { EventTracker::current().setAttribute(name, value, false); }

void setSecondsSince(const std::string& name, const std::optional<double>& moment) {
    // The loop's clock counts milliseconds: 12,900 of them are sent as 12 whole seconds. Without a
    // moment the attribute isn't touched.
    if (moment) setSessionAttribute(name, numberText(std::trunc((Loop::current().now() - *moment) / 1000)));
}

/// "screenTopBar" is "TopBar".
std::string shortScreenName(std::string_view screenName) {
    constexpr std::string_view PREFIX = "screen";
    // The cut is by length alone. The minimum keeps substr from throwing on a name shorter than
    // the prefix, which comes out empty.
    return std::string(screenName.substr(std::min(PREFIX.size(), screenName.size())));
}
}

/// What the session's attributes tell.
struct Analytics::Session {
    bool isStarted = false;
    std::deque<std::string> lastScreens; // the oldest first
    std::optional<double> lastScreenTime, lastErrorTime;
};

Analytics::Analytics() : _session(std::make_unique<Session>()) {}
Analytics::~Analytics() = default;

void Analytics::initAnalytics() {
    // A second call must end here, or each message would be handled twice.
    if (_session->isStarted) return;
    dataM->loginData->setLaunchVarsPointer();
    EventTracker::current().setUp(analyticsPropertyID, "torvane", std::string(KrPlatformUtils::sourcePlatform));
    _session->isStarted = true;
    dataM->localStores->setABBucket(dataM->localStores->abBucketName());
    setSessionAttribute("ex", "");
    KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &Analytics::handleScreenAdded);
    KrPubSub::sub(MESSAGE_UNCAUGHT_ERROR, this, &Analytics::handleUncaughtError);
    // The ages of the last screen and the last error grow by themselves, so they are sent anew
    // each second.
    KrPubSub::sub(MESSAGE_SECOND_PASSED, this, &Analytics::reportSession);
}

// Events.

void Analytics::trackEvent(int32_t priority, std::string_view category, std::string_view action, std::string_view label, double value,
                           const std::vector<Value>& more) {
    // The attributes come first so that the event goes out beside the current values. They are
    // refreshed even when the event itself is then held back.
    reportPlayer();
    reportSession();
    if (shouldTrackEvent(priorityOnServer(category, action, priority)))
        EventTracker::current().trackAction({std::string(category), std::string(action), std::string(label), value, more});
}

// Looks from the broad to the narrow: the category's setting falls back to the caller's priority,
// and the action's setting falls back to the category's. With 2 from the caller, 4 for the
// category and nothing for the action, the result is 4.
int32_t Analytics::priorityOnServer(std::string_view category, std::string_view action, int32_t priority) const {
    const std::string key = "eventPriority_" + std::string(category) + "_";
    const std::string platform(KrPlatformUtils::shortSourcePlatform);
    const int32_t ofCategory = dataM->getGeneralSetting(key + platform, priority).toInt();
    return dataM->getGeneralSetting(key + std::string(action) + "_" + platform, ofCategory).toInt();
}

// A smaller number matters more. For events the number has already been through the server's
// settings, so those must stay within 1 to 5 as well, or this throws.
bool Analytics::shouldTrackEvent(int32_t priority) const {
    if (priority < ANALYTICS_PRIORITY_HIGHEST || priority > ANALYTICS_PRIORITY_LOWEST)
        throw std::invalid_argument("Invalid event priority " + std::to_string(priority));
    return priority <= getLowestAnalyticsPriorityToSend();
}

int32_t Analytics::getLowestAnalyticsPriorityToSend() const {
    const bool isPaying = dataM->hasPlayerProfile() && dataM->shopTables->isPayingUser();
    // The launch constant can only raise the limit: 5 lets everything through, while 1 changes
    // nothing. Without a profile the player counts as one who doesn't pay.
    return std::max(isPaying ? LOWEST_PRIORITY_SENT_OF_PAYING_USERS : LOWEST_PRIORITY_SENT,
                    KrvClientLaunchConsts::minimalAnalyticsPriorityToAlwaysSend);
}

void Analytics::trackScreenView(std::string_view screenName, int32_t priority) {
    // Screen views skip the server's settings and leave the attributes alone. The default priority
    // of 5 is beyond the usual limits of 3 and 4, so such a view is only logged unless the launch
    // constant is 5 or more.
    const bool isSent = shouldTrackEvent(priority);
    const std::string name(screenName);
    OvLogger::log("trackScreenView " + name + ", " + std::to_string(priority) + " S=" + (isSent ? "true" : "false"));
    if (isSent) EventTracker::current().trackScreen(name);
}

void Analytics::trackError(std::string_view action, std::string_view label) {
    constexpr int32_t PRIORITY = 2;
    const std::string_view state = loginM->loginState();
    const bool isLogin = state == KrLoginManager::STATE_LOGGING_IN, isSilentLogin = state == KrLoginManager::STATE_SILENT_LOGGING_IN;
    // The login state picks the category, and with it the server settings that can change the
    // priority of 2.
    trackEvent(PRIORITY, isLogin ? "LoginFlow" : isSilentLogin ? "SilentLoginFlow" : "Error", action, label);
}

void Analytics::trackAdvertisingEvent(std::string_view adType, std::string_view action, std::string_view placement, double value) {
    constexpr int32_t PRIORITY_OF_REWARDED_VIDEOS = 3;
    int32_t priority = ANALYTICS_PRIORITY_LOWEST;
    // A rewarded video that was watched gets 1 and any other action on one gets 3, so both pass
    // the usual limit. Other adverts stay at 5.
    if (adType == AD_TYPE_REWARDED_VIDEO) priority = action == AD_ACTION_WATCHED ? ANALYTICS_PRIORITY_HIGHEST : PRIORITY_OF_REWARDED_VIDEOS;
    trackEvent(priority, "Advertisement", action, std::string(adType) + std::string(placement), value);
}

void Analytics::trackSetUserID(std::string_view userID) {
    // An ID that comes before the set-up is dropped, not kept for later.
    if (_session->isStarted) EventTracker::current().setUserID(std::string(userID));
}

// Attributes.

void Analytics::reportPlayer() {
    if (!EventTracker::current().isSupported() || !dataM->hasPlayerProfile()) return;
    const auto profile = dataM->myProfile();
    setPlayerAttribute("wg", profile->gold);
    setPlayerAttribute("wt", profile->tokens);
    setPlayerAttribute("wbc", profile->battleCredits);
    setPlayerAttribute("ll", profile->ladderProgress);
    // The comparison reaches the tracker as 1 or 0, since attributes of the player are numbers.
    setPlayerAttribute("pp", profile->shop->timeToFirstPayment > 0);
    setPlayerAttribute("xp", profile->level);
    // Without a campaign manager the attribute keeps what was last sent; the power rating below
    // works the same way.
    if (const auto campaign = dataM->singlePlayerM)
        setPlayerAttribute("cl", campaign->getLastCompleteMissionSlotOnPath(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1,
                                                                            KrSinglePlayerManager::MISSION_MODE_NORMAL));
    if (const auto player = dataM->myPlayerData()) setPlayerAttribute("pr", player->getMechPowerRatingPrecise(1, false));
}

void Analytics::reportSession() {
    const std::string screen = screensM->screenLayers->getTopMostScreenName();
    setSessionAttribute("tms", screen.empty() ? "NA" : shortScreenName(screen));
    setSecondsSince("lss", _session->lastScreenTime);
    setSecondsSince("exs", _session->lastErrorTime);
}

void Analytics::handleScreenAdded(const Value& message) {
    const std::string screen = message["screen"].toText();
    // The top bar neither enters the list nor restarts the time since the last screen.
    if (screen == SCR_TOP_BAR) return;
    auto& screens = _session->lastScreens;
    screens.push_back(shortScreenName(screen));
    // After A, B, C and D have opened, the attribute reads "B,C,D".
    if (screens.size() > MOST_SCREENS) screens.pop_front();
    std::string names;
    for (const std::string& name : screens) names += (names.empty() ? "" : ",") + name;
    setSessionAttribute("scrs", names);
    _session->lastScreenTime = Loop::current().now();
}

void Analytics::handleUncaughtError(const std::string& error) {
    // Only the moment is kept here; its age goes out with the next reportSession.
    _session->lastErrorTime = Loop::current().now();
    setSessionAttribute("ex", error);
}

// For the log.

void Analytics::initCrashHandling() {
    static bool isReady = false; // the root and the game state both ask for it
    // The exchange gives back the old value, so only the first call logs.
    if (!std::exchange(isReady, true)) OvLogger::log("Uncaught errors are logged");
}

void Analytics::traceError(std::string_view message) {
    const std::string line(18, '/');
    for (const std::string& text : {line, line, std::string(), "ERROR : " + std::string(message), std::string(), line, line})
        OvLogger::log(text);
}

void Analytics::onAFConversionData(const Event& event) {
    OvLogger::log("install attribution:", event.type, MiscUtils::getTraceObject(event.data));
}
