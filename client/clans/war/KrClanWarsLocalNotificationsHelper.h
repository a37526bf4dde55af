#pragma once

#include "client/services/KrNotificationData.h"

#include <vector>

class KrNotificationsManager;

/// Calls players to the clan's war while the game is closed: when it begins, when a round does, and before it is too late.
class KrClanWarsLocalNotificationsHelper {
public:
    KrClanWarsLocalNotificationsHelper() = delete;
    static void updateLocalNotifications(KrNotificationsManager& notifications);
    static std::vector<Ref<KrNotificationData>> plan(); ///< what there is to call for now
};
