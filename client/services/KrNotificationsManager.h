#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/services/KrNotificationData.h"

/// Notifications that the device shows while the game is closed.
class KrNotificationsManager final : public Object,
                                     public Singleton<KrNotificationsManager>,
                                     public HoldsPlayerData,
                                     protected ManagerAccess {
public:
    void forgetPlayer() override { unbuilt("KrNotificationsManager.forgetPlayer"); }

    static constexpr int32_t NO_NOTIFICATION_ID = -1;
    bool hasRedeemableNotification() const { return unbuilt("KrNotificationsManager.hasRedeemableNotification"); }
    Ref<KrNotificationData> getRedeemableNotification() const { return unbuilt("KrNotificationsManager.getRedeemableNotification"); }
    void redeemNotification(bool = true) { unbuilt("KrNotificationsManager.redeemNotification"); }
    void scheduleLocalNotification(const Ref<KrNotificationData>&) { unbuilt("KrNotificationsManager.scheduleLocalNotification"); }
    void cancelLocalNotification(int32_t) { unbuilt("KrNotificationsManager.cancelLocalNotification"); }
    void refreshRetentionNotifications() { unbuilt("KrNotificationsManager.refreshRetentionNotifications"); }
};
