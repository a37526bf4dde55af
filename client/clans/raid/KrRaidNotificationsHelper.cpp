/*
 * Schedules the notification that the next raid is available, once the current level's raid is
 * completed. The update and cancel functions are handed together to a NotificationPlan, and an
 * update whose waiting time has run out cancels instead.
 */
#include "client/clans/raid/KrRaidNotificationsHelper.h"

#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/KrLanguageManager.h"

namespace {
void cancel(KrNotificationsManager& notifications) {
    notifications.cancelLocalNotification(KrRaidNotificationsHelper::NOTIFICATION_ID_NEXT_RAID_AVAILABLE);
}
const NotificationPlan RAIDS(KrRaidNotificationsHelper::updateLocalNotifications, cancel);
}

void KrRaidNotificationsHelper::updateLocalNotifications(KrNotificationsManager& notifications) {
    constexpr double SECONDS_OF_A_DAY = 86'400;
    const KrRaidData& raid = *KrDataManager::gi()->raidData;
    if (raid.raidDaysLeft() == 0 || !raid.didCompleteCurrentLevelRaid()) return;
    const int32_t seconds = raid.secondsToNextMission();
    if (seconds <= 0) return cancel(notifications);
    // The delay is passed in days: 21,600 seconds give 21600 / 86400 = 0.25. The divisor is a
    // double, so the fraction survives the division.
    notifications.scheduleLocalNotification(make<KrNotificationData>(NOTIFICATION_ID_NEXT_RAID_AVAILABLE, seconds / SECONDS_OF_A_DAY,
                                                                     KrLanguageManager::gi()->getText("notifications_nextRaidAvailable")));
}
