/*
 * Moves and scales the battle field so that both mechs stay in view, or the whole field when
 * zoomed out. On each tick battleViewHandler() works out a target from the two step markers and
 * lookAt() covers part of the way there, taking backgrounds and flying numbers along. It works
 * only while one of the two tick counters runs or an immediate refresh is due, so whatever moves a
 * marker has to call follow() as well.
 */
#include "client/battle/field/BattleCamera.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrFlyingNumber.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Picture.h"

#include <cmath>

namespace {
constexpr double CLOSE = 400;     // pixels between mechs that need no smaller view
constexpr double SHRINKING = 1.7; // how slowly it gets smaller when they part
constexpr double LARGEST_SCALE = 0.771;
constexpr double SHARE_OF_TICK = 0.2; // of the way that is left
constexpr double NEAR_ENOUGH = 0.5, ALIKE = 0.001;
constexpr double MARGIN = 35; // beside the whole field
constexpr int32_t ZOOM_VIEW_CHANGE_FRAMES = 16;
constexpr double PARALLAX = 0.03;
constexpr double NUMBER_MARGIN = 50; // from a flying number's middle to the side of the screen

// Covers a fifth of what is left, so the motion slows towards its end: from 0 to 100 it gives 20,
// then 36. Within the tolerance it returns the target itself, as it would otherwise never quite
// arrive.
double approach(double from, double to, double tolerance) {
    return std::abs(to - from) > tolerance ? from + (to - from) * SHARE_OF_TICK : to;
}
}

void BattleCamera::reset() {
    _refreshBattleView_low_frames = _zoomViewChangeFrames = 0;
    // The next tick jumps to its target instead of gliding there from the last battle's view. The
    // chosen zoom is not reset.
    _refreshBattleViewImmediately = true;
    _attackerX = _defenderX = 0;
}

double BattleCamera::markerOf(uint32_t playerID, double last) const {
    const auto mech = fight.getMechBattleData(playerID);
    const auto& marker = Fight::sideOf(playerID) == 1 ? battle.scenery->mech1CodeStepMarker : battle.scenery->mech2CodeStepMarker;
    // A mech without a view keeps its last known place, so the camera does not swing away while a
    // picture is missing.
    return mech && mech->mechView ? marker->x() : last;
}

void BattleCamera::battleViewHandler() {
    if (_refreshBattleView_low_frames <= 0 && _zoomViewChangeFrames <= 0 && !_refreshBattleViewImmediately) return;
    _attackerX = markerOf(fight.currentPlayerID, _attackerX);
    _defenderX = markerOf(fight.opponentPlayerID, _defenderX);
    const double distance = std::abs(_attackerX - _defenderX), centre = (_attackerX + _defenderX) / 2;
    // At 1080 pixels apart this gives 1 / (1 + 680 / 400 / 1.7) = 0.5. Up to about 602 pixels the
    // upper limit of 0.771 decides. It is worked out when zoomed out too, because viewScale() is
    // read elsewhere.
    _viewScale = std::min(LARGEST_SCALE, distance > CLOSE ? 1 / (1 + (distance - CLOSE) / CLOSE / SHRINKING) : 1);
    if (_zoomOut)
        lookAt(MARGIN, (STAGE_WIDTH - 2 * MARGIN) / (dataM->battleState->battleData.map.stepsTotal * KrScreenBattle::FLOOR_STEP_SIZE));
    else
        lookAt(STAGE_WIDTH / 2 - _viewScale * centre, _viewScale);
    // Cleared only now, since lookAt() reads it to choose between a jump and a glide.
    _refreshBattleViewImmediately = false;
    _refreshBattleView_low_frames = std::max(0, _refreshBattleView_low_frames - 1);
    _zoomViewChangeFrames = std::max(0, _zoomViewChangeFrames - 1);
}

void BattleCamera::lookAt(double x, double scale) {
    // Holds the target, not the scale of this tick, so numbers created during a glide get the size
    // that will fit at its end.
    _viewScaleFinal = scale;
    Container& field = battle.holder_main;
    field.setX(_refreshBattleViewImmediately ? x : approach(field.x(), x, NEAR_ENOUGH));
    field.setScale(_refreshBattleViewImmediately ? scale : approach(field.scaleX(), scale, ALIKE));
    const double pixels = Picture::density(); // by whole ones of the window: it would be drawn anew at each stop, which large ones feel
    battle.holder_backgrounds.setX(std::round(field.x() * PARALLAX * pixels) / pixels);
    // The margins are screen positions, turned here into field coordinates: with the field at -200
    // and a scale of 0.5, the left limit is (50 + 200) / 0.5 = 500.
    const double left = (NUMBER_MARGIN - field.x()) / field.scaleX();
    const double right = (STAGE_WIDTH - NUMBER_MARGIN - field.x()) / field.scaleX();
    for (const auto& number : battle.holder_numbers->children()) {
        dynamic_cast<KrFlyingNumber&>(*number).followView(field.scaleX());
        number->setX(std::clamp(number->x(), left, right));
    }
}

void BattleCamera::zoomClicked() {
    manualZoomOut = false;
    _zoomOut = !_zoomOut;
    // Keeps the handler running for the glide; 16 ticks at a fifth each cover about 97 percent of
    // the way.
    _zoomViewChangeFrames = ZOOM_VIEW_CHANGE_FRAMES;
    screensM->touchDispatch->ignoreSecondTap(); // the other button stands there now
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (Node* button = top ? top->getMember("btnZoomOut") : nullptr) button->setVisible(!_zoomOut);
    if (Node* button = top ? top->getMember("btnZoomIn") : nullptr) button->setVisible(_zoomOut);
}
