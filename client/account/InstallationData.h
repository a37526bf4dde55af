#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Store;
class Value;

/// What the device remembers about this installation, whoever plays on it. Made once at every start, which it counts.
class InstallationData final : public Object {
public:
    InstallationData();
    ~InstallationData() override;

    int32_t getSessionCount() const;
    bool isInstallSession() const { return getSessionCount() == 1; }
    std::string deviceId() const;         ///< signs the generated user in: a secret, never logged
    std::string lastLoginService() const; ///< an id of `LoginServices`, "" after a logout
    void setLastLoginService(std::string_view service);
    bool hasLastLoginService() const { return !lastLoginService().empty(); }

    // Guests whose games the server has, and to which nothing but this device leads.
    struct Guest {
        std::string deviceId, name;
    };
    std::vector<Guest> guests() const;     ///< the one who played last is the last one
    void keepGuest(std::string_view name); ///< who is signed in by `deviceId`
    void forgetGuest();                    ///< he has a login of his own
    void useGuest(std::string_view id);
    void beginNewGuest(); ///< with an id of his own

    bool didAskForPushNotifications() const;
    void setAskedForPushNotifications();

private:
    Value knownGuests() const; ///< by their device ids
    void keepLogin() const;
    void keep(std::initializer_list<std::pair<std::string_view, Value>> fields) const;

    Ref<Store> _store; // protected
    mutable std::string _deviceId;
    std::string _lastLoginService;
};
