#pragma once

/// What the program runs on. The game is a phone's, also where a desktop shows it.
class DetectedSettings {
public:
    DetectedSettings() = delete;
    static constexpr bool isInstalledApp = true;
    static constexpr bool isAndroid = true, isAndroidOS = isAndroid, isIOS = false, isBlackBerry = false;
    static constexpr bool isMobile = isAndroid || isIOS || isBlackBerry;
    static constexpr bool isWindowsOS = false, isMacOS = false, isUnixOS = false;
};
