#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>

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
    bool didAskForPushNotifications() const;
    void setAskedForPushNotifications();

private:
    void keep(std::string_view name, const Value& value) const;
    Ref<Store> _store; // protected
};
