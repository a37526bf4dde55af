#pragma once

#include "client/campaign/sequences/SequenceScreen.h"

class KrMechView;

/// The epilogue of a story: its last boss is beaten in one of the modes, whose star is won.
class KrScreenCampaignEndingSequence final : public SequenceScreen {
public:
    KrScreenCampaignEndingSequence();
    ~KrScreenCampaignEndingSequence() override;
    void initialize() override;
    void startAnimation(uint32_t mode = 0);

private:
    void startEffects();
    void flySpark(const Ref<Node>& spark, double delay);
    void showMech();
    void stepMech();
    void animateStar(Clip& star, double at);
    void waitForTap();
    void tapped();

    Clip& mcScene1A = child("mcScene1A");
    Clip& mcScene1B = child("mcScene1B");
    Clip& mcScene2 = child("mcScene2");
    Clip& mcScene3 = child("mcScene3");
    Point _place1A, _place1B, _place3;
    Ref<KrMechView> _mech;
    uint32_t _mechFrames = 0; // that it has been there
};
