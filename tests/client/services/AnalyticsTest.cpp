/*
 * Checks what data.analytics passes on to an event tracker: which events get through, how adverts
 * and errors are named, and which attributes describe the session. A fake tracker keeps actions
 * and attributes for the tests to read. The fixture creates a player first, because the tokens
 * that the player has spent help to decide what is tracked.
 */
#include "client/services/Analytics.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "runtime/device/EventTracker.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;

struct Tracker final : EventTracker {
    bool isSupported() const override { return true; }
    void setAttribute(const std::string& name, const std::string& value, bool) override { attributes[name] = value; }
    void trackAction(const Action& action) override { actions.push_back(action.category + "." + action.action + "." + action.label); }

    std::map<std::string, std::string> attributes;
    std::vector<std::string> actions;
};

struct AnalyticsTest : testing::Test {
    AnalyticsTest() {
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 12);
        data.player1PlayerID = Data::ONLINE_PLAYER_ID;
    }
    ~AnalyticsTest() override { EventTracker::use(nullptr); }

    bool isTracked(int32_t priority, std::string_view category = "Shop", std::string_view action = "buyItem") {
        // Forgets earlier actions, so the answer concerns this event alone.
        tracker->actions.clear();
        data.analytics->trackEvent(priority, category, action);
        return !tracker->actions.empty();
    }

    // Registered by its own initialiser and declared above client, so the tracker is already in
    // use when the client is built. Keep this order.
    const Ref<Tracker> tracker = [] {
        const auto made = make<Tracker>();
        EventTracker::use(made);
        return made;
    }();
    TestClient client;
    Data& data = *Data::gi();
};

// Priorities 1 to 3 are tracked for everybody, 4 only for players who have spent tokens, 5 for
// neither. Numbers outside 1 to 5 throw.
TEST_F(AnalyticsTest, thePriorityDecides) {
    for (const int32_t priority : {1, 2, 3, 4, 5}) {
        data.myProfile()->shop->tokensSpent = 0;
        EXPECT_EQ(isTracked(priority), priority <= 3) << priority;
        data.myProfile()->shop->tokensSpent = 10;
        EXPECT_EQ(isTracked(priority), priority <= 4) << priority;
    }
    EXPECT_THROW(isTracked(0), std::invalid_argument);
    EXPECT_THROW(isTracked(6), std::invalid_argument);

    // A setting overrides the priority of the call. The 5 for Shop stops a call with 1 but leaves
    // Mission alone. The narrower key for buyItem then wins with its 1, so even a call with 5
    // passes, while openBox still falls under Shop's 5. Text that is no number throws.
    data.generalSettings.set("eventPriority_Shop_android", "5");
    EXPECT_FALSE(isTracked(1));
    EXPECT_TRUE(isTracked(1, "Mission"));
    data.generalSettings.set("eventPriority_Shop_buyItem_android", 1);
    EXPECT_TRUE(isTracked(5));
    EXPECT_FALSE(isTracked(1, "Shop", "openBox"));
    data.generalSettings.set("eventPriority_Shop_buyItem_android", "none");
    EXPECT_THROW(isTracked(1), std::invalid_argument);
}

TEST_F(AnalyticsTest, advertsAndErrorsHaveTheirOwnPriorities) {
    // The label joins type and placement into "RewardedShop". The watched interstitial leaves no
    // action.
    data.analytics->trackAdvertisingEvent(Analytics::AD_TYPE_REWARDED_VIDEO, Analytics::AD_ACTION_SKIPPED, "Shop");
    data.analytics->trackAdvertisingEvent(Analytics::AD_TYPE_INTERSTITIAL_VIDEO, Analytics::AD_ACTION_WATCHED, "Shop");
    data.analytics->trackError("socket", "closed");
    EXPECT_THAT(tracker->actions, testing::ElementsAre("Advertisement.Skipped.RewardedShop", "Error.socket.closed"));
}

TEST_F(AnalyticsTest, attributesTellOfTheSession) {
    auto& attributes = tracker->attributes;
    data.myProfile()->gold = 1'000'000;
    // Priority 5 keeps the event itself back, yet the attributes are brought up to date.
    data.analytics->trackEvent(5, "Battle", "End");
    EXPECT_EQ(attributes["wg"], "1000000");
    EXPECT_EQ(attributes["tms"], "NA");
    EXPECT_FALSE(attributes.contains("exs"));

    for (const char* screen : {"screenNews", "screenHelp", "screenTopBar", "screenQuests", "screenShop"})
        KrPubSub::pub(MESSAGE_SCREEN_OPENED, Value::object({{"screen", screen}}));
    // The two advances make 3500 ms, which "lss" gives as "3", in whole seconds rounded down.
    client.loop.advance(2500);
    KrPubSub::pub(MESSAGE_UNCAUGHT_ERROR, "an empty reference");
    client.loop.advance(1000);
    data.analytics->trackEvent(5, "Battle", "End");
    EXPECT_EQ(attributes["scrs"], "Help,Quests,Shop");
    EXPECT_EQ(attributes["lss"], "3");
    EXPECT_EQ(attributes["ex"], "an empty reference");
    EXPECT_EQ(attributes["exs"], "1");
}
}
