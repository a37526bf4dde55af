#pragma once

/// How often something was done today, by the server's days. A new one begins with none, whether or not a login has told of it.
class DailyCount {
public:
    uint32_t today() const;
    void set(uint32_t count);
    void raise() { set(today() + 1); }

private:
    uint32_t _count = 0;
    double _time = 0; ///< when that was so
};
