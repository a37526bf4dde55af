#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* SOCIAL_LOGGED_IN = "socialLoggedIn"; ///< accessToken
constexpr const char* SOCIAL_LOGIN_CANCELLED = "socialLoginCancelled";
constexpr const char* SOCIAL_LOGIN_FAILED = "socialLoginFailed";   ///< text
constexpr const char* SOCIAL_TOKEN_CHANGED = "socialTokenChanged"; ///< accessToken, absent after a logout

/// Logging in with the social network's own program on the device.
class SocialLogin : public DeviceService<SocialLogin> {
public:
    virtual void setUp() {}
    virtual std::string accessToken() const { return ""; } ///< "" while logged out
    virtual void login(const std::vector<std::string>& /*permissions*/) { tellMissing(SOCIAL_LOGIN_FAILED); }
    virtual void logout() {}
};

/// Logging in on the social network's page, in a web view that covers the display, where the device has no `SocialLogin`.
/// A session is an object with userID and accessToken, and absent where there is none.
class SocialWebLogin : public DeviceService<SocialWebLogin> {
public:
    virtual void setUp(const std::string& /*applicationID*/, Answer<Value> session) { reply(std::move(session), Value()); }
    virtual void login(Answer<Value> session) { reply(std::move(session), Value()); }
    virtual void logout(Answer<> done) { reply(std::move(done)); }
};
