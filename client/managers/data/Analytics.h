#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/Value.h"

#include <memory>
#include <vector>

class EventSource;

/// Tells the analytics service what happens. Priorities go from 1, the highest, to 5; the server decides which are sent.
class Analytics : protected virtual ManagerAccess {
public:
    static constexpr int32_t ANALYTICS_PRIORITY_HIGHEST = 1, ANALYTICS_PRIORITY_LOWEST = 5;
    static constexpr std::string_view AD_TYPE_REWARDED_VIDEO = "Rewarded", AD_TYPE_INTERSTITIAL_VIDEO = "Interstiail",
                                      AD_ACTION_WATCHED = "Watched", AD_ACTION_SKIPPED = "Skipped";

    Analytics();
    ~Analytics();
    void initAnalytics();
    void trackEvent(int32_t priority, std::string_view category, std::string_view action, std::string_view label = "",
                    double value = NOT_SET, const std::vector<Value>& more = {});
    void trackScreenView(std::string_view screenName, int32_t priority = ANALYTICS_PRIORITY_LOWEST);
    void trackError(std::string_view action, std::string_view label);
    void trackAdvertisingEvent(std::string_view adType, std::string_view action, std::string_view placement, double value = NOT_SET);
    void trackSetUserID(std::string_view userID);
    void traceError(std::string_view message); ///< for what should never happen

    static void initCrashHandling();
    Ref<EventSource> afInterface; ///< the device's install attribution, when it has one
    void onAFConversionData(const Value& event);

private:
    struct Tracker;
    std::unique_ptr<Tracker> _tracker;
};
