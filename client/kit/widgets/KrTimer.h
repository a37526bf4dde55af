#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

class Timer;

/// Shows the time that is left, refreshed every second while it is on the display.
class KrTimer final : public KrClip {
public:
    KrTimer();
    ~KrTimer() override;
    void initialize(std::function<double()> secondsLeft, Handler<> ended = {}, uint32_t extraDelaySeconds = 0, bool daysFormat = false);
    void stop();
    void setTitle(std::string_view text);
    void removeMe() { removeFromParent(); }

private:
    void refresh();

    TextField& txtTimer = child("txtTimer");
    TextField* txtTitle = optionalChild("txtTitle");
    std::function<double()> _secondsLeft;
    Handler<> _ended;
    double _extraDelaySeconds = 0;
    bool _daysFormat = false;
    Ref<Timer> _timer;
};
