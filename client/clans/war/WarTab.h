#pragma once

#include "client/clans/war/KrClanWarEyeCandyMechs.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/screens/KrBaseScreen.h"

/// What the war's tabs of the clan menu have in common: mechs behind everything, and the time until the next phase.
class WarTab : public KrBaseScreen {
public:
    void initialize() override;
    void newPlayerData() final;
    void notifyRemoved() override;

protected:
    virtual void refresh() {} ///< the server has other data
    KrTimer& mcTimer = child("mcTimer");

private:
    void phaseEnded(); // another tab takes its place
    const Ref<KrClanWarEyeCandyMechs> _eyeCandyMechs = make<KrClanWarEyeCandyMechs>();
};
