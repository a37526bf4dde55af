#pragma once

#include <cstdint>

class KrNotificationsManager;

/// Tells the player that something in the base is ready: by the device while the game is closed, and by two badges in the main menu.
class KrBaseBuildingNotificationHelper {
public:
    KrBaseBuildingNotificationHelper() = delete;
    static constexpr int32_t NOTIFICATION_ID_FINISH_UPGRADING = 1101, NOTIFICATION_ID_GOLD_MINE_FULL = 1102,
                             NOTIFICATION_ID_ITEM_FACTORY_FINISHED = 1103;

    /// Of each kind one is planned, for the next time that it happens.
    static void updateLocalNotifications(KrNotificationsManager& notifications);
    static void cancelLocalNotifications(KrNotificationsManager& notifications);

    static bool shouldShowMainMenuGoldBadge();  ///< a gold mine is full
    static bool shouldShowMainMenuItemsBadge(); ///< an item factory has made all that it was told to

    /// Seconds until the next of each kind; 0 for none.
    struct NearestTimes {
        uint32_t upgrade = 0, goldMine = 0, itemFactory = 0;
    };
    static NearestTimes nearestTimes();
};
