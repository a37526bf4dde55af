#pragma once

#include "client/screens/KrBaseScreen.h"

class Timer;

/// Counts down to the server's restart, over whatever the player does. Closes itself when the restart is called off.
class KrScreenServerRestartCountdown final : public KrBaseScreen {
public:
    KrScreenServerRestartCountdown();
    void refreshScreen() override;
    void newPlayerData() override;

private:
    void updateTimerText();
    void removeTimer();

    TextField& txtTitle = child("txtTitle");
    TextField& txtTimer = child("txtTimer");
    Ref<Timer> _timer;
    bool _hideTextNextFrame = false;
};
