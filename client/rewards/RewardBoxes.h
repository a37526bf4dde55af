#pragma once

#include "client/rewards/RewardPieces.h"
#include "client/screens/ScreenSubject.h"

class KrScreenDisplayReward;

/// A box on show, of items or of fragments. The player gets a box of items as cards; a gift or an unclaimed one, the server opens first.
class RewardBoxes : public ScreenSubject {
public:
    explicit RewardBoxes(KrScreenDisplayReward& screen);
    ~RewardBoxes() override;
    void initialize() { _fragments.initialize(); }

    void start();
    bool show();  ///< a tick; true once it stands, with all its fragments
    void stand(); ///< at once
    void open();
    void hide();
    void hideFragments();

private:
    uint32_t look() const;
    void startFragments();
    void showCards(const KrDisplayRewardData& box);

    KrScreenDisplayReward& _screen;
    Clip &mcItemBox, &mcEffectsHolder;
    TextField& txtFragmentsTitle;
    GrowIn _growth;
    RewardFragments _fragments;
    Ref<Node> _fragmentTile;
};
