/*
 * Plans notifications on the device and records for each id when it is due, so that a later start
 * can tell which have come and which box they bring. A refresh first looks for such a box, then
 * moves the plans of the player's stage, lets the features update theirs and flushes the store.
 * The box then waits under its own key: the server's agreement pins it, and redeeming clears it.
 * The device is told what to show but not asked what it has shown; the records in the store
 * decide.
 */
#include "client/services/KrNotificationsManager.h"

#include "client/common/FeatureFlags.h"
#include "client/game/KrDataManager.h"
#include "client/services/Analytics.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/device/LocalNotifications.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

namespace {
using Notification = Ref<KrNotificationData>;
constexpr const char* NAME = "KrNotificationsManager";
constexpr const char *SCHEDULED = "scheduledNotifications", *ALLOWED = "allowNotifications", *REDEEMABLE = "redeemableNotificationID",
                     *REDEEMABLE_SINCE = "redeemableSince";
constexpr int32_t SECONDS_OF_A_DAY = 86'400, SECONDS_OF_AN_HOUR = 3600, SECONDS_OF_A_MINUTE = 60;

// What calls a player back. The texts are English everywhere.

constexpr int32_t ANY = -1, NO_BOX = -1, HIGH_SPENDING = 100, LONG_TIME_PLAYER = 14;
constexpr const char* DAILY_BONUS = "Your daily bonus is available. Get it now!";

// Made at the first call and shared from then on, as are the lists below.
const Notification& inTutorial() {
    static const auto data = make<KrNotificationData>(2011, 1, "Your Mech is rusting. Get Back to the Fight!");
    return data;
}
/// Planned once and never moved, since it gives a box on the day after the tutorial.
const Notification& afterTutorial() {
    static const auto data =
        make<KrNotificationData>(2010, 1, "Attention Pilots: Boost your Mech with 10K Gold Coins!", "FREE 10k Gold!", 2010);
    return data;
}
// Four of these ids, 1012, 1014, 1015 and 1016, are in `ofSessions` too. Cancelling one here
// cancels it there, so the order of cancelling and planning matters.
const std::vector<Notification>& longTerm() {
    static const std::vector<Notification> all{
        make<KrNotificationData>(1011, 3, DAILY_BONUS),  make<KrNotificationData>(1012, 5, DAILY_BONUS),
        make<KrNotificationData>(1013, 7, DAILY_BONUS),  make<KrNotificationData>(1014, 9, DAILY_BONUS),
        make<KrNotificationData>(1015, 11, DAILY_BONUS), make<KrNotificationData>(1016, 13, DAILY_BONUS)};
    return all;
}
const std::vector<Notification>& ofSessions() {
    // The bounds split the players without overlap, since the upper one is excluded. Below 100
    // dollars, day 13 gets 1030 and day 14 gets 1070. From 100 dollars on, 1072 and 1071 come
    // instead, whatever the day. Those without bounds go to everybody.
    static const std::vector<Notification> all{
        make<KrNotificationData>(1010, 1, DAILY_BONUS),
        make<KrNotificationData>(1012, 5, DAILY_BONUS),
        make<KrNotificationData>(1014, 9, DAILY_BONUS),
        make<KrNotificationData>(1015, 11, DAILY_BONUS),
        make<KrNotificationData>(1016, 13, DAILY_BONUS),
        make<KrNotificationData>(1030, 3, "Revive your Mech with a FREE Silver Box, 1 GUARANTEED Epic!", "FREE Silver Box!", 3, ANY,
                                 HIGH_SPENDING, ANY, LONG_TIME_PLAYER),
        make<KrNotificationData>(1070, 7, "Your Mech is getting rusty tune it up with 75k Gold Coins!", "FREE Gold Box!", 1070, ANY,
                                 HIGH_SPENDING, LONG_TIME_PLAYER),
        make<KrNotificationData>(1072, 3, "Earth Needs You! Get Back to the Fight with 1 FREE Premium Box!", "FREE Premium Box!", 2,
                                 HIGH_SPENDING),
        make<KrNotificationData>(1071, 7, "Your Mech is Getting Rusty! Get Back to the Fight with 2 FREE Premium Items!",
                                 "2 FREE Premium Items!", 1071, HIGH_SPENDING)};
    return all;
}

// Whole seconds, the unit of `timeToShow`, so that the two can be subtracted.
int32_t secondsSince1970() { return toInt32(Loop::current().date() / 1000); }

struct Plan {
    NotificationPlan::Step update, cancel;
};
// Features register from constants in their own files, and C++ doesn't fix the order in which
// files set these up. A static inside the function exists from the first call on, however early
// that is.
std::vector<Plan>& plans() {
    static std::vector<Plan> all;
    return all;
}
}

KrNotificationsManager::KrNotificationsManager() : _store(Store::open(NAME)) {
    generateSingletonClassesPointers();
    // Records are written into this object without a further check, so it has to be there before
    // anything is planned or cancelled.
    if (!_store->data[SCHEDULED].isObject()) _store->data.set(SCHEDULED, Value::object());
    // Only a missing value becomes true; a player's stored refusal stays.
    if (_store->data[ALLOWED].isNothing()) _store->data.set(ALLOWED, true);
    if (LocalNotifications::current().isSupported()) {
        setUpDevice();
        refreshRetentionNotifications();
    } else {
        OvLogger::log("KrNotificationsManager :: the device has no notifications");
        setupRedeemable(); // what nobody has shown still brings its box
    }
}
KrNotificationsManager::~KrNotificationsManager() = default;

void KrNotificationsManager::setUpDevice() {
    using Authorization = LocalNotifications::Authorization;
    LocalNotifications& device = LocalNotifications::current();
    // Listens before it asks, so that the answer can't come unheard. A player who has refused is
    // neither registered nor asked again here.
    device.on(NOTIFICATIONS_AUTHORIZED, this, &KrNotificationsManager::authorizationChanged);
    device.setUp("main_channel", "Main Channel");
    if (device.authorization() == Authorization::Granted) device.registerDevice();
    if (device.authorization() == Authorization::Undecided) device.requestAuthorization();
}

void KrNotificationsManager::authorizationChanged() {
    OvLogger::log("KrNotificationsManager :: authorization", int32_t(LocalNotifications::current().authorization()));
}

// One notification.

void KrNotificationsManager::scheduleLocalNotification(const Ref<KrNotificationData>& notification) {
    // No record is written either, so a notification that isn't allowed can't bring a box later.
    if (!allowNotifications()) return;
    const double plainDelay = notification->intervalDays * SECONDS_OF_A_DAY;
    const int32_t delay = toInt32(plainDelay + getSecondsOffsetToShow()), id = notification->id;
    OvLogger::log("KrNotificationsManager :: scheduleLocalNotification id:" + std::to_string(id) + " secDelay:" + std::to_string(delay));
    // This record outlives the showing of the notification, and `findRedeemableNotification` reads
    // it at a later login. The id is stored inside as a number because the keys are text.
    _store->data.at(SCHEDULED).set(std::to_string(id), Value::object({{"id", id}, {"timeToShow", secondsSince1970() + delay}}));
    LocalNotifications::current().post({id, "Torvane", notification->text, "ic_stat_notification", 1, double(delay), plainDelay});
}

void KrNotificationsManager::cancelLocalNotification(int32_t id) {
    OvLogger::log("KrNotificationsManager :: cancelLocalNotification id:" + std::to_string(id));
    // A cancelled id reads as nothing, which is why the loops over the records test for that
    // before they use one.
    _store->data.at(SCHEDULED).set(std::to_string(id), nullptr);
    LocalNotifications::current().cancel(id);
}

bool KrNotificationsManager::isScheduled(int32_t id) const { return !_store->data[SCHEDULED][std::to_string(id)].isNothing(); }

/// Out of the night, by the time of day at which it is planned: those that call back come whole days later.
int32_t KrNotificationsManager::getSecondsOffsetToShow() const {
    // At 23:00 the result is -3600, so a notification one day later comes at 22:00. At 01:00 it is
    // -10,800, back to 22:00 of the evening before. At 05:00 it is +10,800, on to 08:00. From
    // 08:00 until 22:00 it is 0. It takes off less than four hours at most, so a delay of one day
    // stays well above zero.
    constexpr int32_t MORNING = 8 * SECONDS_OF_AN_HOUR, EVENING = 22 * SECONDS_OF_AN_HOUR, RATHER_TOMORROW = 2 * SECONDS_OF_AN_HOUR;
    const std::tm local = localTime(Loop::current().date());
    const int32_t now = local.tm_hour * SECONDS_OF_AN_HOUR + local.tm_min * SECONDS_OF_A_MINUTE + local.tm_sec;
    if (now >= EVENING) return EVENING - now;
    if (now < RATHER_TOMORROW) return EVENING - SECONDS_OF_A_DAY - now;
    return now < MORNING ? MORNING - now : 0;
}

void KrNotificationsManager::forgetPlayer() {
    _promisedID = NO_NOTIFICATION_ID;
    // `getNotification` doesn't search `longTerm`, so that list is asked separately; otherwise
    // 1011 and 1013 would be cancelled as if a feature had planned them.
    const auto isForAnybody = [this](int32_t id) {
        return getNotification(id) || std::ranges::count(longTerm(), id, [](const Notification& notification) { return notification->id; });
    };
    const Value scheduled = _store->data[SCHEDULED];
    for (const auto& [key, record] : scheduled.fields())
        if (!record.isNothing() && !isForAnybody(record["id"].toInt())) cancelLocalNotification(record["id"].toInt());
}

void KrNotificationsManager::trackNotificationEvent(std::string_view action, int32_t id, double value) {
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "Notification", action, std::to_string(id), value);
}

// The player's switch.

bool KrNotificationsManager::allowNotifications() const { return _store->data[ALLOWED].toBool(); }

void KrNotificationsManager::setAllowNotifications(bool allowed) {
    // Without a change nothing is done, since a refresh would start all the delays anew.
    if (allowed == allowNotifications()) return;
    // Stored before the refresh, because scheduling reads it and would refuse as long as it is
    // false.
    _store->data.set(ALLOWED, allowed);
    allowed ? refreshRetentionNotifications() : reset();
}

void KrNotificationsManager::reset() {
    // The waiting box goes as well, without an event, since nobody has redeemed it.
    _store->data.set(REDEEMABLE, nullptr);
    for (const auto& notification : ofSessions()) cancelLocalNotification(notification->id);
    NotificationPlan::cancelAll(*this);
    StoreUtils::flush(*_store, NAME);
}

// Calling the player back.

void KrNotificationsManager::refreshRetentionNotifications() {
    if (FeatureFlags::DISABLE_LOCAL_NOTIFICATIONS) return;
    // Planning anew overwrites `timeToShow` with a time to come, and a notification that was due a
    // minute ago would then no longer be found.
    setupRedeemable(); // before they are moved
    // A player still in the tutorial after the first hours falls into neither branch, and what was
    // planned for them stays as it is.
    if (isFirstNotificationsTime()) {
        setFirst12HNotifications();
    } else if (!tutorialM->isTutorialActive()) {
        OvLogger::log("KrNotificationsManager :: refreshRetentionNotifications Setting segment with: " +
                      numberText(dataM->shopTables->estimatedDollarsSpent()) + " " +
                      numberText(dataM->shopTables->daysSinceRegistration()));
        // This has to come before the loop: the shared ids would otherwise be cancelled right
        // after they were planned.
        unsetFirst12HNotifications();
        for (const auto& notification : ofSessions()) rescheduleNotification(notification);
    }
    NotificationPlan::updateAll(*this);
    StoreUtils::flush(*_store, NAME);
}

bool KrNotificationsManager::isFirstNotificationsTime() const {
    constexpr double FIRST_HOURS = 12;
    // Whoever doesn't have the online player's id counts as new, however long ago they registered.
    // For the others the time ends at exactly 12 hours.
    return dataM->myPlayerID() != KrDataManager::ONLINE_PLAYER_ID || dataM->shopTables->hoursSinceRegistration() < FIRST_HOURS;
}

void KrNotificationsManager::setFirst12HNotifications() {
    if (tutorialM->isTutorialActive()) {
        rescheduleNotification(inTutorial());
    } else {
        unsetFirst12HNotifications();
        // The record stays after the notification has been shown, so this also holds back a second
        // one while the first still waits to be redeemed.
        if (dataM->gameType == KrDataManager::GAME_TYPE_DEFAULT && !isScheduled(afterTutorial()->id))
            rescheduleNotification(afterTutorial());
    }
    for (const auto& notification : longTerm()) rescheduleNotification(notification);
}

// `afterTutorial` is left out on purpose of its box: it comes about a day later, when these first
// hours are over.
void KrNotificationsManager::unsetFirst12HNotifications() {
    cancelLocalNotification(inTutorial()->id);
    for (const auto& notification : longTerm()) cancelLocalNotification(notification->id);
}

void KrNotificationsManager::rescheduleNotification(const Ref<KrNotificationData>& notification) {
    // Cancelled even if it won't be planned again: a player who has reached 100 dollars since the
    // last refresh must lose 1030, which is for those below.
    cancelLocalNotification(notification->id);
    const ShopTables& player = *dataM->shopTables;
    if (notification->shouldShow(toInt32(player.estimatedDollarsSpent()), toInt32(player.daysSinceRegistration())))
        scheduleLocalNotification(notification);
}

// The box that waits.

Ref<KrNotificationData> KrNotificationsManager::getNotification(int32_t id) const {
    // Null for an id that is in neither place, such as one from a feature. Those never become
    // redeemable, as the search for a box skips what it can't find here.
    for (const auto& notification : {inTutorial(), afterTutorial()})
        if (notification->id == id) return notification;
    const auto found = std::ranges::find(ofSessions(), id, [](const Notification& notification) { return notification->id; });
    return found != ofSessions().end() ? *found : nullptr;
}

/// One that waits already gives way to a later one only; an earlier one is found again when it has been redeemed.
void KrNotificationsManager::setupRedeemable() {
    const int32_t id = findRedeemableNotification();
    OvLogger::log("KrNotificationsManager :: foundId" + std::to_string(id));
    // Once the server has agreed to a box, another must not take its place, or the player would be
    // given one and shown the other.
    if (id == NO_NOTIFICATION_ID || isPromised()) return;
    const int32_t time = _store->data[SCHEDULED][std::to_string(id)]["timeToShow"].toInt();
    // If the waiting one came at 500, one from 400 is turned away and one from 600 replaces it.
    // The same one found again has an equal time and is merely written once more.
    if (hasRedeemableNotification() && time < _store->data[REDEEMABLE_SINCE].toInt()) return;
    _store->data.set(REDEEMABLE, id);
    _store->data.set(REDEEMABLE_SINCE, time);
}

/// The one with a box that has come last.
int32_t KrNotificationsManager::findRedeemableNotification() const {
    // The smallest time since the due moment wins. Of two that came 100 and 5000 seconds ago, the
    // first is taken; one due in 60 seconds has -60 and is skipped. In a tie the one met first
    // stays.
    int32_t best = NO_NOTIFICATION_ID, shortestTime = std::numeric_limits<int32_t>::max();
    for (const auto& [key, record] : _store->data[SCHEDULED].fields()) {
        const int32_t id = record["id"].toInt(), elapsed = secondsSince1970() - record["timeToShow"].toInt();
        const auto notification = record.isNothing() ? nullptr : getNotification(id);
        if (!notification || notification->boostID == NO_BOX || elapsed < 0 || elapsed >= shortestTime) continue;
        best = id;
        shortestTime = elapsed;
    }
    return best;
}

bool KrNotificationsManager::hasRedeemableNotification() const { return !_store->data[REDEEMABLE].isNothing(); }

Ref<KrNotificationData> KrNotificationsManager::getRedeemableNotification() const {
    // With the flag set the answer is null even if a box is stored, so callers have to test the
    // result.
    const bool isAny = !FeatureFlags::DISABLE_LOCAL_NOTIFICATIONS && hasRedeemableNotification();
    return isAny ? getNotification(redeemableID()) : nullptr;
}

int32_t KrNotificationsManager::redeemableID() const { return _store->data[REDEEMABLE].toInt(); }

void KrNotificationsManager::redeemNotification(bool success) {
    if (!hasRedeemableNotification()) return;
    const int32_t id = redeemableID();
    trackNotificationEvent(success ? "Redeemed" : "RedeemFailed", id);
    // Cleared after a failure too, so a box that couldn't be given isn't offered for ever.
    _store->data.set(REDEEMABLE, nullptr);
    _promisedID = NO_NOTIFICATION_ID;
    // The next refresh would find one that has come; one that has been planned anew is still to come.
    const bool hasCome = _store->data[SCHEDULED][std::to_string(id)]["timeToShow"].toInt() <= secondsSince1970();
    // The notification after the tutorial goes even if it is still to come, so that its plan can't
    // bring the same box again.
    if (hasCome || id == afterTutorial()->id) cancelLocalNotification(id);
}

// What features plan.

NotificationPlan::NotificationPlan(Step update, Step cancel) { plans().push_back({update, cancel}); }

// The steps run in the order in which their constants were set up, which isn't fixed between
// files, so none may count on another having run.
void NotificationPlan::updateAll(KrNotificationsManager& notifications) {
    for (const Plan& plan : plans()) plan.update(notifications);
}

void NotificationPlan::cancelAll(KrNotificationsManager& notifications) {
    // The step for cancelling is optional. What a feature without one has planned is not touched
    // here.
    for (const Plan& plan : plans())
        if (plan.cancel) plan.cancel(notifications);
}
