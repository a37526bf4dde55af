#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenDisplayReward;

/// Where the player goes when everything has been shown: back to where it was opened.
class RewardExit : public ScreenSubject {
public:
    explicit RewardExit(KrScreenDisplayReward& screen);
    void leave(int32_t notificationID); ///< of the gift that was shown, or none

private:
    void leaveToShop(int32_t notificationID);
    KrScreenDisplayReward& _screen;
};
