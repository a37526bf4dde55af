#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"
#include "client/kit/widgets/KrRoundBar.h"

class Timer;

/// A ring that fills until a mission can be harvested. Then it turns into a button.
class KrWorldMapHarvestUI final : public KrClip {
public:
    static constexpr int32_t MISSION_SLOT_EMPTY = -1;

    KrWorldMapHarvestUI();
    ~KrWorldMapHarvestUI() override;
    void initialize(int32_t missionSlot, std::string_view claimText);
    void activateTimer(uint32_t cooldown, uint32_t secondsLeft, Handler<int32_t> claimed); ///< the handler gets the mission's slot
    void claimHitAreaClickedSub();
    int32_t missionSlot() const { return _missionSlot; }
    void removeMe();

private:
    void secondPassed();
    void showClaimButton(bool isShown);
    void refresh();
    void stopTimer();

    TextField& txtTimer = child("txtTimer");
    TextField& txtClaim = child("txtClaim");
    KrRoundBar& bar = child("bar");
    Node& mcClaimBackground = child("mcClaimBackground");
    Node& mcClaimHitArea = child("mcClaimHitArea");
    int32_t _missionSlot = MISSION_SLOT_EMPTY;
    uint32_t _totalSeconds = 0, _secondsLeft = 0;
    double _end = 0; // by the device's clock
    Handler<int32_t> _claimed;
    Ref<Timer> _timer;
    bool _isClaimDisabled = false;
};
