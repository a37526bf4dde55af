/*
 * Works out how long it takes until the next upgrade ends, the next gold mine is full and the next
 * item factory has finished, and plans one notification of the device for each. The times are
 * taken from the state as it is at that moment, so planning has to be repeated whenever the state
 * changes. The badges don't use these plans but ask the manager's figures directly.
 */
#include "client/base/KrBaseBuildingNotificationHelper.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"

#include <algorithm>

namespace {
using Helper = KrBaseBuildingNotificationHelper;
// The order has to be that of `seconds` in `updateLocalNotifications`, as the two are matched by
// index.
constexpr std::pair<int32_t, const char*> NOTIFICATION_IDS_TO_LOCALIZATION_KEYS[]{
    {Helper::NOTIFICATION_ID_FINISH_UPGRADING, "notifications_baseBuildingFinishUpgrade"},
    {Helper::NOTIFICATION_ID_GOLD_MINE_FULL, "notifications_baseBuildingGoldMineFull"},
    {Helper::NOTIFICATION_ID_ITEM_FACTORY_FINISHED, "notifications_baseBuildingItemFactoryFinished"}};

const NotificationPlan BASE_NOTIFICATIONS(Helper::updateLocalNotifications, Helper::cancelLocalNotifications);

const KrBaseBuildingManager& base() { return *KrDataManager::gi()->baseBuildingManager; }

// 0 means nothing to wait for, on both sides, and never wins over a real time. The candidates 0,
// 300, 120 and 500 leave 0, 300, 120 and 120.
void updateNearestTime(uint32_t& nearest, uint32_t candidate) {
    if (candidate > 0 && (nearest == 0 || candidate < nearest)) nearest = candidate;
}
}

Helper::NearestTimes KrBaseBuildingNotificationHelper::nearestTimes() {
    NearestTimes nearest;
    // Every structure is asked all three questions whatever its type, so a figure that doesn't
    // apply to it has to be 0.
    for (const auto& [position, structure] : base().state.structures()) {
        updateNearestTime(nearest.upgrade, base().getSecondsLeftToUpgradeStructure(position));
        updateNearestTime(nearest.goldMine, base().getSecondsLeftToFillGoldMine(position));
        updateNearestTime(nearest.itemFactory, base().getSecondsLeftToFinishProducingItems(position));
    }
    return nearest;
}

void KrBaseBuildingNotificationHelper::updateLocalNotifications(KrNotificationsManager& notifications) {
    // The delay is given in days, as a fraction: 21,600 seconds are 0.25. A whole number here
    // would turn everything below a day into 0.
    constexpr double SECONDS_OF_A_DAY = 86'400;
    // Leaves without cancelling, so what was planned before stays planned.
    if (!base().isEnabled() || KrTutorialManager::gi()->isTutorialActive()) return;
    const NearestTimes nearest = nearestTimes();
    const uint32_t seconds[]{nearest.upgrade, nearest.goldMine, nearest.itemFactory};
    for (size_t i = 0; i < std::size(seconds); ++i) {
        const auto [id, key] = NOTIFICATION_IDS_TO_LOCALIZATION_KEYS[i];
        // A time of 0 cancels, or a notification planned earlier would still announce something
        // that is no longer coming.
        if (seconds[i] > 0)
            notifications.scheduleLocalNotification(
                make<KrNotificationData>(id, seconds[i] / SECONDS_OF_A_DAY, KrLanguageManager::gi()->getText(key)));
        else
            notifications.cancelLocalNotification(id);
    }
}

void KrBaseBuildingNotificationHelper::cancelLocalNotifications(KrNotificationsManager& notifications) {
    if (!base().isEnabled()) return;
    for (const auto& [id, key] : NOTIFICATION_IDS_TO_LOCALIZATION_KEYS) notifications.cancelLocalNotification(id);
}

bool KrBaseBuildingNotificationHelper::shouldShowMainMenuGoldBadge() {
    return base().isEnabled() && std::ranges::any_of(base().state.structures(), [](const auto& place) {
               return base().getGoldPercentReadyToBeCollected(place.first) == 100;
           });
}

// Both conditions are needed: a factory with 3 items ready and 2 still in the making gives no
// badge until the last one is done.
bool KrBaseBuildingNotificationHelper::shouldShowMainMenuItemsBadge() {
    return base().isEnabled() && std::ranges::any_of(base().state.structures(), [](const auto& place) {
               return base().getNumberOfItemsReadyToBeCollected(place.first) > 0 &&
                      base().getSecondsLeftToFinishProducingItems(place.first) == 0;
           });
}
