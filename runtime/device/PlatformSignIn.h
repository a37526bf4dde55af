#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* PLATFORM_SET_UP = "platformSetUp";
constexpr const char* PLATFORM_SIGNED_IN = "platformSignedIn"; ///< serverAuthCode
constexpr const char* PLATFORM_SIGNED_OUT = "platformSignedOut";
constexpr const char* PLATFORM_SIGN_IN_FAILED = "platformSignInFailed"; ///< status, text
constexpr const char* PLATFORM_TOKEN_UPDATED = "platformTokenUpdated";  ///< userID, accessToken
constexpr const char* PLATFORM_TOKEN_FAILED = "platformTokenFailed";    ///< text

/// Signing in with the games service of the device's platform.
class PlatformSignIn : public DeviceService<PlatformSignIn> {
public:
    virtual void setUp(const std::string& /*clientID*/) {} ///< for sign-ins that give a server auth code, and nothing personal
    virtual bool isSignedIn() const { return false; }
    virtual void signIn() { tellMissing(PLATFORM_SIGN_IN_FAILED); }
    virtual void signInSilently() { tellMissing(PLATFORM_SIGN_IN_FAILED); }
    virtual void signOut() {}
    virtual void requestToken(const std::string& /*clientSecret*/) { tellMissing(PLATFORM_TOKEN_FAILED); }
};
