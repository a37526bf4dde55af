#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/services/KrNotificationData.h"
#include "runtime/store/Store.h"

/// Notifications that the device shows while the game is closed.
class KrNotificationsManager final : public Object,
                                     public Singleton<KrNotificationsManager>,
                                     public HoldsPlayerData,
                                     protected ManagerAccess {
public:
    void forgetPlayer() override { unbuilt("KrNotificationsManager.forgetPlayer"); }

    static constexpr int32_t NO_NOTIFICATION_ID = -1;

    /// The player's switch for all of them, which the device keeps.
    bool allowNotifications() const {
        const Value allowed = settings()->data["allowNotifications"];
        return allowed.isNothing() || allowed.toBool();
    }
    void setAllowNotifications(bool allowed) {
        const Ref<Store> store = settings();
        store->data.set("allowNotifications", allowed);
        store->flush();
    }

    bool hasRedeemableNotification() const { return unbuilt("KrNotificationsManager.hasRedeemableNotification"); }
    Ref<KrNotificationData> getRedeemableNotification() const { return unbuilt("KrNotificationsManager.getRedeemableNotification"); }
    void redeemNotification(bool = true) { unbuilt("KrNotificationsManager.redeemNotification"); }
    void scheduleLocalNotification(const Ref<KrNotificationData>&) { unbuilt("KrNotificationsManager.scheduleLocalNotification"); }
    void cancelLocalNotification(int32_t) { unbuilt("KrNotificationsManager.cancelLocalNotification"); }
    void refreshRetentionNotifications() { unbuilt("KrNotificationsManager.refreshRetentionNotifications"); }

private:
    static Ref<Store> settings() { return Store::open("KrNotificationsManager"); }
};
