/*
 * Plans notifications on a faked device and checks what waits there, which boxes they bring and
 * what the manager's store keeps. The tests either schedule through the manager and read
 * Device::waiting, or write an entry into the store with hasCome and ask the manager for its box.
 * Both ways meet in refreshRetentionNotifications, which plans the next messages and must not lose
 * a box still to be redeemed. The loop's date is in milliseconds, while delays and the data
 * manager's time are in seconds.
 */
#include "client/services/KrNotificationsManager.h"
#include "client/account/PlayerAccount.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "runtime/device/EventTracker.h"
#include "runtime/device/LocalNotifications.h"
#include "runtime/store/Store.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using Data = KrDataManager;
constexpr double SECOND = 1000, HOUR = 3'600'000, DAY = 24 * HOUR;

/// What waits on the device: seconds by id.
struct Device final : LocalNotifications {
    bool isSupported() const override { return true; }
    Authorization authorization() const override { return Authorization::Granted; }
    void post(const Notification& notification) override {
        waiting[notification.id] = notification.delay;
        secondsLeft = notification.secondsLeft();
    }
    void cancel(int32_t id) override { waiting.erase(id); }
    std::map<int32_t, double> waiting;
    double secondsLeft = 0; // as the device counts, of the latest
};

struct Tracker final : EventTracker {
    bool isSupported() const override { return true; }
    void trackAction(const Action& action) override {
        if (action.category == "Notification") actions.push_back(action.action + " " + action.label);
    }
    std::vector<std::string> actions;
};

struct Notifications : testing::Test {
    // Noon matters: the manager shifts what is planned between 22:00 and 8:00, whereas at noon a
    // whole day stays a whole day, so the results of daysAfterRefresh can be compared exactly.
    Notifications() {
        LocalNotifications::use(device);
        EventTracker::use(tracker);
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 12);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        setTime(12, 0, 0);
        isRegisteredSince(30);
    }
    ~Notifications() override {
        LocalNotifications::use(nullptr);
        EventTracker::use(nullptr);
    }
    /// On the device's clock, of the next day.
    void setTime(int hour, int minute, int second) {
        // A day is added before the hour is replaced, so the clock only goes forward: from
        // 23:59:59 to 0:00:00 it skips one second instead of going back a day.
        std::tm time = localTime(client.loop.date() + DAY);
        time.tm_hour = hour, time.tm_min = minute, time.tm_sec = second;
        client.loop.skip(dateOf(time) - client.loop.date());
    }
    void isRegisteredSince(double days) {
        // In seconds: 30 days put the first session at 2,000,000,000 less 30 * 86,400, which is
        // 1,997,408,000.
        data.setCurrentTime(2'000'000'000);
        data.myProfile()->account->firstSessionDate = data.currentTime() - days * DAY / SECOND;
    }
    KrNotificationsManager& notifications() { return *KrNotificationsManager::gi(); }
    std::map<int32_t, double> daysAfterRefresh() {
        notifications().refreshRetentionNotifications();
        std::map<int32_t, double> days;
        for (const auto& [id, seconds] : device->waiting) days[id] = seconds * SECOND / DAY;
        return days;
    }
    /// As a device that kept them from an earlier start.
    void hasCome(int32_t id, double secondsAgo) {
        const auto store = Store::open("KrNotificationsManager");
        const double now = std::floor(client.loop.date() / SECOND);
        // Written straight into the store, past scheduleLocalNotification, so nothing is posted to
        // the device. A negative secondsAgo gives a time still ahead.
        store->data.at("scheduledNotifications")
            .set(std::to_string(id), Value::object({{"id", id}, {"timeToShow", int32_t(now - secondsAgo)}}));
    }
    int32_t waitingBox() {
        const auto notification = notifications().getRedeemableNotification();
        return notification ? notification->boostID : 0;
    }

    const Ref<Device> device = make<Device>();
    const Ref<Tracker> tracker = make<Tracker>();
    TestClient client;
    Data& data = *Data::gi();
};

/// To the evening before or the morning after, by the hour at which they are planned. What is due soon may still come at night: the last
/// case would have to come before it is planned, and keeps its own time.
TEST_F(Notifications, moveOutOfTheNightInWhichTheyArePlanned) {
    // The shift is taken from the hour of planning, not from the hour of showing. At 1:30 it is
    // 3.5 hours back to 22:00, so 86,400 - 12,600 = 73,800; at 2:00 it is 6 hours on to 8:00, so
    // 86,400 + 21,600 = 108,000. At 23:30 a message two hours ahead goes back 1.5 hours and comes
    // at midnight. At 0:30 one hour less 2.5 hours gives -5400, and there the device is told the
    // 3600 seconds asked for.
    const struct {
        int hour, minute, second;
        double days, delay;
    } cases[]{
        {1, 30, 0, 1, 73'800},   {23, 10, 0, 3, 255'000}, {23, 30, 0, 2 / 24.0, 1800}, // four hours early, if need be
        {2, 0, 0, 1, 108'000},   {7, 59, 59, 1, 86'401},  {8, 0, 0, 1, 86'400},
        {21, 59, 59, 1, 86'400}, {22, 0, 0, 1, 86'400},   {0, 30, 0, 1 / 24.0, -5400}, // which the device can't do
    };
    for (const auto& each : cases) {
        setTime(each.hour, each.minute, each.second);
        notifications().scheduleLocalNotification(make<KrNotificationData>(7, each.days, "Hello"));
        EXPECT_EQ(device->waiting[7], each.delay) << each.hour << ":" << each.minute;
    }
    EXPECT_EQ(device->secondsLeft, 3600) << "no item is ready before its time";
}

TEST_F(Notifications, callBackEachPlayerInAnotherWay) {
    // Fourteen days are a border: at 13.9 days 1030 comes after 3, at exactly 14 it is 1070 after
    // 7. With 6600 tokens, or 9900 cents, 1070 remains; one token more brings 1071 in its place
    // and 1072 besides.
    const struct {
        double days;        // since the registration
        int32_t tokensPaid; // of 1.5 cents
        std::map<int32_t, double> expected;
    } cases[]{
        {0.4, 0, {{1011, 3}, {1012, 5}, {1013, 7}, {1014, 9}, {1015, 11}, {1016, 13}, {2010, 1}}},
        {13.9, 6600, {{1010, 1}, {1030, 3}, {1012, 5}, {1014, 9}, {1015, 11}, {1016, 13}, {2010, 1}}},
        {14, 6600, {{1010, 1}, {1070, 7}, {1012, 5}, {1014, 9}, {1015, 11}, {1016, 13}, {2010, 1}}},
        {14, 6601, {{1010, 1}, {1072, 3}, {1071, 7}, {1012, 5}, {1014, 9}, {1015, 11}, {1016, 13}, {2010, 1}}},
    };
    notifications();
    device->waiting.clear();
    // The device isn't emptied between these cases. Whole maps are compared, so each refresh has
    // to cancel what the last one planned and this one doesn't, such as 1011 after the first case.
    for (const auto& each : cases) {
        isRegisteredSince(each.days);
        data.myProfile()->shop->tokensSpent = each.tokensPaid;
        EXPECT_EQ(daysAfterRefresh(), each.expected) << each.days;
    }
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    data.createProfile(Data::LOCAL_PLAYER_ID, "Guest", 1);
    device->waiting.clear();
    EXPECT_EQ(daysAfterRefresh().count(2011), 1u);
}

TEST_F(Notifications, keepTheBoxOfTheLastOneThatHasCome) {
    hasCome(2010, 20);
    hasCome(1030, 10);
    hasCome(1010, 5);           // which brings none
    hasCome(1070, -60);         // not yet
    EXPECT_EQ(waitingBox(), 3); // though the refresh has moved it
    notifications().redeemNotification();
    notifications().redeemNotification();
    EXPECT_FALSE(notifications().hasRedeemableNotification());
    EXPECT_THAT(tracker->actions, IsEmpty()) << "of the lowest priority";
    EXPECT_EQ(device->waiting.count(1030) + device->waiting.count(1070), 1u) << "the next one is planned";
}

TEST_F(Notifications, bringTheEarlierBoxAfterTheLaterOne) {
    hasCome(2010, 20); // which no refresh moves
    hasCome(1030, 10);
    // Repeated refreshes must neither forget the box of 1030 nor let 2010 push in front of it.
    for (int logins = 0; logins < 3; ++logins) notifications().refreshRetentionNotifications();
    EXPECT_EQ(waitingBox(), 3);
    notifications().redeemNotification();
    notifications().refreshRetentionNotifications();
    EXPECT_EQ(waitingBox(), 2010);
}

TEST_F(Notifications, aRefusedBoxDoesntComeBack) {
    for (const int32_t id : {1030, 2010}) {
        hasCome(id, 10);
        notifications().refreshRetentionNotifications();
        hasCome(id, 10); // where the refresh has left it alone, as before the player's data
        // An assertion, because with nothing to refuse the last check would pass without proving a
        // thing.
        ASSERT_TRUE(notifications().hasRedeemableNotification()) << id;
        notifications().redeemNotification(false);
        notifications().refreshRetentionNotifications();
        EXPECT_FALSE(notifications().hasRedeemableNotification()) << id;
    }
}

TEST_F(Notifications, followThePlayersSwitch) {
    const auto sevenHours = make<KrNotificationData>(1101, 7 / 24.0, "Your base");
    for (const int32_t id : {2101, 3000}) notifications().scheduleLocalNotification(make<KrNotificationData>(id, 1, "A raid, a war"));
    // Switching off has to cancel 2101 and 3000 too, which aren't among the messages that a
    // refresh plans in the cases above, and has to keep the next two calls from posting.
    notifications().setAllowNotifications(false);
    notifications().scheduleLocalNotification(sevenHours);
    notifications().refreshRetentionNotifications();
    EXPECT_THAT(device->waiting, IsEmpty());
    Store::useFolder(Store::folder()); // as the next start finds it
    EXPECT_FALSE(Store::open("KrNotificationsManager")->data["allowNotifications"].toBool());
    notifications().setAllowNotifications(true);
    // Switching on plans the retention messages by itself; the test calls no refresh for it.
    EXPECT_EQ(device->waiting.count(1010), 1u);
    notifications().scheduleLocalNotification(sevenHours);
    EXPECT_EQ(device->waiting[1101], 7 * HOUR / SECOND);
}

TEST_F(Notifications, keepTheirBoxesOnADeviceThatShowsNone) {
    LocalNotifications::use(nullptr);
    hasCome(1030, 10);
    EXPECT_EQ(waitingBox(), 3);
}
}
