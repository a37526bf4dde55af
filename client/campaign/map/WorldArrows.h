#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrTutorialArrowController;

/// Arrows that point at a place, at the edge behind which it lies, or at the way out.
class WorldArrows final : public WorldMapSubject {
public:
    explicit WorldArrows(KrScreenMissionWorldMap& screen);
    ~WorldArrows() override;

    void activateTutorialArrows(int32_t slot = -1); ///< -1 for the last mission that can be played
    void deactivateTutorialArrows();
    void refreshTutorialArrowsPosition(); ///< whenever the map has moved
    void countDown();                     ///< every tick, as the next
    void runBackArrow();

    void forceUserToExitScreen(); ///< nothing works any more but the way back
    bool isExitForced() const { return _requestedToExitScreen; }
    bool userNeedsToExitScreen() const;

private:
    void pointAtBackButton();
    void pointAt(int32_t slot, uint32_t ticks);
    void pointToEdge(Point at);

    Clip &mcTutorialArrow_target, &mcTutorialArrow_border;
    Ref<KrTutorialArrowController> _backArrow;
    bool _isOn = false;
    uint32_t _ticksLeft = 0; // 0 for ever
    int32_t _slot = -1;
    bool _requestedToExitScreen = false;
};
