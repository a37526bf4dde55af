#pragma once

#include "client/battle/BattleSubject.h"

/// Keeps both mechs in view. It follows the markers of their steps, which move only when a mech has arrived; then it glides there.
class BattleCamera final : public BattleSubject {
public:
    static constexpr int32_t BATTLE_VIEW_LOW_QUALITY_FRAMES = 16, BATTLE_VIEW_LOW_QUALITY_FRAMES_PUSH = 40;

    explicit BattleCamera(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void battleViewHandler();                                                                               ///< every tick
    void follow(int32_t ticks = BATTLE_VIEW_LOW_QUALITY_FRAMES) { _refreshBattleView_low_frames += ticks; } ///< that much longer
    void zoomClicked();
    bool isZoomedOut() const { return _zoomOut; }
    bool manualZoomOut = false;                               ///< not by the player's button
    double viewScale() const { return _viewScale; }           ///< that shows both mechs
    double viewScaleFinal() const { return _viewScaleFinal; } ///< in use, or on the way there

private:
    void lookAt(double x, double scale);
    double markerOf(uint32_t playerID, double last) const;

    int32_t _refreshBattleView_low_frames = 0, _zoomViewChangeFrames = 0;
    bool _refreshBattleViewImmediately = true;
    bool _zoomOut = false;
    double _viewScale = 1, _viewScaleFinal = 1;
    double _attackerX = 0, _defenderX = 0; // where they were last
};
