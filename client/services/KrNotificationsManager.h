#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "client/services/KrNotificationData.h"
#include "runtime/value/Numbers.h"

class Store;

/// Notifications that the device shows while the game is closed: those that bring a player back, and those that features plan. None comes
/// at night. A box that one of them brings waits for the next login, whether or not anybody has seen the notification.
class KrNotificationsManager final : public Object,
                                     public Singleton<KrNotificationsManager>,
                                     public HoldsPlayerData,
                                     protected ManagerAccess {
public:
    KrNotificationsManager();
    ~KrNotificationsManager() override;
    void forgetPlayer() override; ///< what features have planned goes; somebody is still called back
    static constexpr int32_t NO_NOTIFICATION_ID = -1;

    // For the features. Whoever only has something to update asks for `hasInstance()` first: the first use asks the player's permission.
    void scheduleLocalNotification(const Ref<KrNotificationData>& notification); ///< replaces one with the same id
    void cancelLocalNotification(int32_t id);
    void trackNotificationEvent(std::string_view action, int32_t id = NO_NOTIFICATION_ID, double value = NOT_SET);

    bool allowNotifications() const; ///< the player's switch for all of them
    void setAllowNotifications(bool allowed);

    void refreshRetentionNotifications(); ///< the player is here: what calls back begins to count anew
    void reset();

    // The box that one of them has brought.
    void setupRedeemable(); ///< looks for one that has come meanwhile
    bool hasRedeemableNotification() const;
    void serverAgrees() { _promisedID = redeemableID(); } ///< that the player gets it
    bool isPromised() const { return hasRedeemableNotification() && redeemableID() == _promisedID; }
    Ref<KrNotificationData> getRedeemableNotification() const;
    void redeemNotification(bool success = true); ///< the player has it, or won't get it

private:
    void setUpDevice();
    void authorizationChanged();
    int32_t findRedeemableNotification() const;
    Ref<KrNotificationData> getNotification(int32_t id) const;
    void rescheduleNotification(const Ref<KrNotificationData>& notification);
    bool isScheduled(int32_t id) const;
    void setFirst12HNotifications();
    void unsetFirst12HNotifications();
    bool isFirstNotificationsTime() const;
    int32_t getSecondsOffsetToShow() const;

    int32_t redeemableID() const;

    const Ref<Store> _store;
    int32_t _promisedID = NO_NOTIFICATION_ID;
};

/// What a feature plans by itself. A constant in the feature's file brings it in:
///
///     const NotificationPlan RAIDS(KrRaidNotificationsHelper::updateLocalNotifications);
class NotificationPlan {
public:
    using Step = void (*)(KrNotificationsManager&);
    explicit NotificationPlan(Step update, Step cancel = nullptr); ///< at each refresh, and when the player wants none any more
    static void updateAll(KrNotificationsManager& notifications);
    static void cancelAll(KrNotificationsManager& notifications);
};
