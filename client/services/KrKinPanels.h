#pragma once

#include "client/common/KrBaseClass.h"

class KrBasicButton;
class TextHolder;

/// In the arena's lobby: whether the next battles are for Kin, what that costs and what it may bring.
class KrKinBetPanel final : public KrBaseClass {
public:
    KrKinBetPanel();
    void refreshData();
    void enableMe() { _isEnabled = true; }
    void disableMe() { _isEnabled = false; }

private:
    void switchClicked();
    void showSwitch();
    void showBank();

    Clip& mcSwitch = child("mcSwitch");
    Node& mcDisabledCover = child("mcDisabledCover");
    TextHolder& mcBetsLeftCounter;
    bool _isEnabled = true;
};

/// In its place while the day's free Kin wait.
class KrKinClaimPanel final : public KrBaseClass {
public:
    KrKinClaimPanel();
    void refreshData();
    void claimClicked();

private:
    void bounce();

    KrBasicButton& btnClaim;
    Node& mcBadge = child("mcBadge");
    const double _badgeScale = mcBadge.scaleX();
};
