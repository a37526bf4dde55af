#pragma once

#include "client/screens/KrBaseScreen.h"

class Timer;

/// How long the premium account lasts, as a part of another screen.
class KrPremiumTimer final : public KrBaseScreen {
public:
    KrPremiumTimer();
    ~KrPremiumTimer() override;
    void refreshScreen() override; ///< after a login, which may have brought it: the answer to the purchase was lost

private:
    void start();
    void stop();
    void refresh();

    TextField& txtTimer = child("txtTimer");
    Ref<Timer> _timer;
};
