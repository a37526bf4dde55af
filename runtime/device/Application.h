#pragma once

#include "runtime/device/DeviceService.h"

class Window;

constexpr const char* APP_ACTIVATED = "appActivated"; ///< it has come to the front
constexpr const char* APP_DEACTIVATED = "appDeactivated";
constexpr const char* APP_SUSPENDED = "appSuspended";
constexpr const char* APP_EXITING = "appExiting";
constexpr const char* APP_INVOKED = "appInvoked"; ///< reason, arguments
constexpr const char* APP_NETWORK_CHANGED = "appNetworkChanged";

// Why it was invoked.
constexpr const char* INVOKED_NORMALLY = "start";
constexpr const char* INVOKED_BY_LINK = "link";
constexpr const char* INVOKED_BY_LOGIN = "login";
constexpr const char* INVOKED_BY_NOTIFICATION = "notification";

/// The program as the device sees it. Its events may be dispatched by whoever learns of them.
class Application : public DeviceService<Application> {
public:
    bool isSupported() const override { return true; }
    void follow(Window& window);                                                ///< takes activation and closing from there
    void invoke(const char* reason, const std::vector<std::string>& arguments); ///< started, or brought to the front, for a reason

    virtual bool isSeen() const;     ///< in a window that is neither minimised nor hidden, whoever has the keyboard
    virtual void keepAwake();        ///< the screen neither dims nor locks while it is in front
    virtual void useWholeScreen() {} ///< hides the device's own bars, where it has any
    virtual void exit();

private:
    void activate();
    void deactivate();

    Weak<Window> _window;
    bool _keepsAwake = false;
};
