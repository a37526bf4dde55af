#pragma once

#include <string_view>

/// What the client runs on, as servers and analytics are told. There is no web page around it.
class KrPlatformUtils {
public:
    KrPlatformUtils() = delete;
    static constexpr std::string_view PLATFORM_ANDROID = "android";
    static constexpr std::string_view sourcePlatform = PLATFORM_ANDROID, shortSourcePlatform = PLATFORM_ANDROID;
    static constexpr bool isFaceBook = false; ///< the page is one of Facebook's
    static void refrashPage();
};
