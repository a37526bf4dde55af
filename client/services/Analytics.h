#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/Value.h"

#include <memory>
#include <vector>

class Event;
class EventSource;

/// The one door to analytics (an `EventTracker`): what happens goes through by its priority, from 1, the highest, to 5. As a rule 1 to 3
/// do, for paying players 4, too; the server can give an action another priority. Any other number is an error.
class Analytics final : public ManagerArea {
public:
    static constexpr int32_t ANALYTICS_PRIORITY_HIGHEST = 1, ANALYTICS_PRIORITY_LOWEST = 5;
    static constexpr std::string_view AD_TYPE_REWARDED_VIDEO = "Rewarded", AD_TYPE_INTERSTITIAL_VIDEO = "Interstiail",
                                      AD_ACTION_WATCHED = "Watched", AD_ACTION_SKIPPED = "Skipped";

    Analytics();
    ~Analytics() override;
    static inline std::string analyticsPropertyID; ///< a setting: where the service counts this game
    void initAnalytics();
    void trackEvent(int32_t priority, std::string_view category, std::string_view action, std::string_view label = "",
                    double value = NOT_SET, const std::vector<Value>& more = {});
    void trackScreenView(std::string_view screenName, int32_t priority = ANALYTICS_PRIORITY_LOWEST);
    void trackError(std::string_view action, std::string_view label);
    void trackAdvertisingEvent(std::string_view adType, std::string_view action, std::string_view placement, double value = NOT_SET);
    void trackSetUserID(std::string_view userID);
    void traceError(std::string_view message); ///< into the log, for what should never happen

    static void initCrashHandling();
    Ref<EventSource> afInterface; ///< the device's install attribution, when it has one
    void onAFConversionData(const Event& event);

private:
    void reportPlayer();
    void reportSession();
    int32_t priorityOnServer(std::string_view category, std::string_view action, int32_t priority) const;
    bool shouldTrackEvent(int32_t priority) const;
    int32_t getLowestAnalyticsPriorityToSend() const;
    void handleScreenAdded(const Value& message);
    void handleUncaughtError(const std::string& error);

    struct Session;
    std::unique_ptr<Session> _session;
};
