#pragma once

#include "client/missions/rules/MissionGrid.h"
#include "runtime/display/Clip.h"

/// A square that glows, flares up for a while, and cools down again.
class KrBaseMapDamageFloor final : public Object {
public:
    struct Cycle {
        uint32_t cooldownFrames = 0, damageFrames = 0; ///< quiet ticks, and those of the flare; 0 is never
        uint32_t delayFrames = 0;                      ///< before the first
    };
    KrBaseMapDamageFloor(MapSquare square, Cycle cycle, Ref<Clip> grp);
    void onEnterFrameTrigger();
    bool isDealingDamage() const { return _damageFramesLeft > 0; }
    bool isFirstDamageFrame() const { return isDealingDamage() && _damageFramesLeft == _cycle.damageFrames; }

    const MapSquare square;
    const Ref<Clip> grp; ///< with the fire in `mcFire`

private:
    void showHeat();

    Cycle _cycle;
    uint32_t _cooldownFramesLeft, _damageFramesLeft = 0;
};
