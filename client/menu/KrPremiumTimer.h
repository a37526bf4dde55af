#pragma once

#include "client/screens/KrBaseScreen.h"

class Timer;

/// How long the premium account lasts, as a part of another screen.
class KrPremiumTimer final : public KrBaseScreen {
public:
    KrPremiumTimer();
    ~KrPremiumTimer() override;

private:
    void start();
    void stop();
    void refresh();

    TextField& txtTimer = child("txtTimer");
    Ref<Timer> _timer;
};
