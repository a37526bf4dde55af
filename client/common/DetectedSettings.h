#pragma once

/// What the program runs on. The game is a phone's, also where a desktop shows it.
class DetectedSettings {
public:
    DetectedSettings() = delete;
    static constexpr bool isInstalledApp = true, isMobile = true;
};
