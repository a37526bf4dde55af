#pragma once

#include <string>
#include <string_view>

/// The server's time, and the small changes to texts that everybody needs.
class ServerClock {
public:
    double currentTime() const { return _currentTime; } ///< seconds since 1970; 0 before the first login
    void setCurrentTime(double seconds);
    void updateCurrentTime();       ///< moves it on by the device's clock
    double serverTimeDifferece = 0; ///< seconds from the server's dates to the device's

    static double convertStringIntoDate(std::string_view date); ///< "2026-01-31 12:00:00" in milliseconds since 1970
    /// Replaces the first placeholder only.
    static std::string replaceStringInText(std::string_view text, std::string_view placeholder, std::string_view value);
    static std::string getCensoredString(std::string_view text); ///< masks offensive words

private:
    double _currentTime = 0;
    double _lastSetTime = 0;
    double _deviceTimeWhenSet = 0;
};
