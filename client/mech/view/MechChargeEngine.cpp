/*
 * Plays the engine of a charging mech along a count of ticks: it slides out, fires, sends off
 * clouds and disappears. Activation pauses breathing and sets the count to 0; the handler moves
 * the picture, reports the fire's start and end, and lets breathing resume at the last tick. The
 * count runs even for a mech without an engine, so both answers still come.
 */
#include "client/mech/view/MechChargeEngine.h"

#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/MechBreathing.h"

namespace {
constexpr double INSIDE = 40, OUTSIDE = -10, SLIDING = 0.15; // the engine's place, and the share of the way that a tick covers
constexpr int FIRE_STARTS = 19, FIRE_FADES = 42, FIRE_ENDS = 51, END = 69;

/// A cloud that flies off behind the engine.
struct Puff {
    std::string_view name;
    int shown, hidden;
    double turn, scale;
    Point at;
    double growth;
    Point speed;
};
constexpr Puff PUFFS[]{{"mcFireB1", 20, 31, 0, 0.7, {-50, 0}, -0.063, {-7, -2}},
                       {"mcFireB2", 21, 38, -30, 0.6, {-52, 5}, -0.035, {-8, 0}},
                       {"mcFireB3", 22, 35, 30, 0.63, {-46, -4}, -0.045, {-7, -1}},
                       {"mcFireB4", 23, 37, -75, 0.65, {-55, 2}, -0.045, {-9, 2}},
                       {"mcFireB5", 25, 40, -135, 0.7, {-46, 3}, -0.046, {-8, 0}}};
}

void MechChargeEngine::createChargeEngine() {
    const Clip* torso = pictureOf(Slots::TORSO);
    const Node* place = torso ? torso->find("mcChargeEngine") : nullptr;
    // The engine is made once and reused; a torso without the anchor or a mech without a charge
    // gets none.
    if (_engine || !place || !view.mechStructure()->charge) return;
    _engine = KrExternalAssetsManager::gi()->getAsset("general", "chargeEngineAnimation");
    _engine->setPosition(place->parent()->matrixTo(&view).apply(place->position()));
    _engine->setScale(view.stepSize()); // it would be larger than a dwarf
    _engine->setVisible(false);
    _engine->setCountsInParentBounds(false);
    view.addChildAt(_engine, 0);
}

void MechChargeEngine::activateChargeEngine(Answer<> fireStarted, Answer<> fireEnded) {
    view.breathing->pauseBreathingAndRemoveTeasers();
    createChargeEngine();
    _started = std::move(fireStarted);
    _ended = std::move(fireEnded);
    _tick = 0;
}

void MechChargeEngine::chargeHandler() {
    if (!_tick) return;
    // Advanced before the answers are called, so that one which activates the engine again has its
    // new count of 0 left intact.
    const int tick = (*_tick)++;
    if (_engine) moveFlames(tick);
    if (tick == FIRE_STARTS) return _started();
    if (tick == FIRE_ENDS) return _ended();
    if (tick < END) return;
    _tick.reset();
    view.breathing->resumeBreathing();
}

void MechChargeEngine::moveFlames(int tick) {
    Node &engine = *_engine->find("mcEngine"), &flame = *_engine->find("mcFireA");
    if (tick == 0) {
        engine.setX(INSIDE);
        flame.setAlpha(0);
        for (const Puff& puff : PUFFS) _engine->find(puff.name)->setVisible(false);
    }
    _engine->setVisible(tick < FIRE_ENDS);
    // Covers 15 percent of what is left each tick: from 40 to 32.5, then to 26.125, slowing down
    // towards -10.
    if (tick < FIRE_STARTS) engine.moveBy((OUTSIDE - engine.x()) * SLIDING, 0);
    if (tick == FIRE_STARTS) flame.setAlpha(1);
    // Ten steps of 0.1, from tick 42 to 51, take it from 1 to 0 just as the engine is hidden.
    if (tick >= FIRE_FADES) flame.setAlpha(std::max(0.0, flame.alpha() - 0.1));
    for (const Puff& puff : PUFFS) {
        Node& cloud = *_engine->find(puff.name);
        // mcFireB1 appears at tick 20 and moves in ticks 21 to 30, ending 70 further left and at a
        // scale of 0.07 before it hides.
        if (tick == puff.shown) {
            cloud.setPosition(puff.at);
            cloud.setRotation(puff.turn);
            cloud.setScale(puff.scale);
        } else if (tick > puff.shown && tick < puff.hidden) {
            cloud.moveBy(puff.speed.x, puff.speed.y);
            cloud.setScale(cloud.scaleX() + puff.growth);
        }
        cloud.setVisible(tick >= puff.shown && tick < puff.hidden);
    }
}
