#pragma once

#include <cstdint>

class KrNotificationsManager;

/// Tells whoever has won today's raid when the next one is there.
class KrRaidNotificationsHelper {
public:
    KrRaidNotificationsHelper() = delete;
    static constexpr int32_t NOTIFICATION_ID_NEXT_RAID_AVAILABLE = 2101;
    static void updateLocalNotifications(KrNotificationsManager& notifications);
};
