#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"
#include "client/kit/buttons/KrBasicButton.h"

class Timer;

/// Says when the inventory's limit begins to count. It hides when that has happened.
class KrInventoryGracePeriodTimer final : public KrBaseClass {
public:
    KrInventoryGracePeriodTimer();
    ~KrInventoryGracePeriodTimer() override;
    void activateTimer(bool inTwoLines = false);
    void activateInfoButton(Handler<> open);
    void activateStatus(); ///< whether the player has too many items
    bool isActive() const { return isVisible(); }

private:
    int32_t timeLeft() const;
    void refresh();
    void stop();
    void openInfo() { _open(); }

    TextField& txtTimer = child("txtTimer");
    KrBasicButton* btnDetails = optionalChild("btnDetails");
    Clip* mcStatus = optionalChild("mcStatus");
    Ref<Timer> _timer;
    Handler<> _open;
    bool _inTwoLines = false;
};
