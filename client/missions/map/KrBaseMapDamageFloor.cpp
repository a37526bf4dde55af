/*
 * Takes a map square through delay, cooldown and flare by counting ticks, and picks the fire's
 * picture from the time left.
 */
#include "client/missions/map/KrBaseMapDamageFloor.h"

KrBaseMapDamageFloor::KrBaseMapDamageFloor(MapSquare square, Cycle cycle, Ref<Clip> grp)
    : square(square), grp(std::move(grp)), _cycle(cycle), _cooldownFramesLeft(cycle.cooldownFrames) {}

void KrBaseMapDamageFloor::onEnterFrameTrigger() {
    if (_cycle.delayFrames > 0) {
        --_cycle.delayFrames;
        return;
    }
    if (_cooldownFramesLeft > 0) {
        // The flare begins in the tick that ends the cooldown. With 3 quiet and 2 damage ticks,
        // the third tick starts it and the fifth ends it.
        if (--_cooldownFramesLeft == 0) _damageFramesLeft = _cycle.damageFrames;
    } else if (_damageFramesLeft > 0) {
        if (--_damageFramesLeft == 0) _cooldownFramesLeft = _cycle.cooldownFrames;
    }
    showHeat();
}

/// The fire has eight pictures of growing heat, one of the last embers, and one of flames.
void KrBaseMapDamageFloor::showHeat() {
    constexpr int HEATING = 8, FLAMES = 10;
    Clip* fire = grp->optionalChild("mcFire");
    if (!fire) return;
    int frame = FLAMES;
    if (!isDealingDamage()) {
        const double quiet = _cycle.cooldownFrames, passed = quiet > 0 ? (quiet - _cooldownFramesLeft) / quiet : 0;
        // Heat runs from 0 to 16. Up to 8 the picture steps back towards 1; above that, three
        // quarters of the cooldown give 12, hence picture 4.
        const int heat = int(std::ceil(passed * 2 * HEATING));
        frame = heat > HEATING ? heat - HEATING : std::max(fire->currentFrame() - 1, 1);
    }
    if (fire->currentFrame() != frame) fire->stopAt(frame);
}
