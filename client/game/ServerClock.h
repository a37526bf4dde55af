#pragma once

#include <string_view>

/// The server's time.
class ServerClock {
public:
    double currentTime() const { return _currentTime; } ///< seconds since 1970; 0 before the first login
    void setCurrentTime(double seconds);
    void updateCurrentTime();       ///< moves it on by the device's clock
    double serverTimeDifferece = 0; ///< seconds from the server's dates to the device's

    static double convertStringIntoDate(std::string_view date); ///< "2026-01-31 12:00:00" in milliseconds since 1970

private:
    double _currentTime = 0;
    double _lastSetTime = 0;
    double _deviceTimeWhenSet = 0;
};
