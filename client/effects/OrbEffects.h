/*
 * Declares how orbs and shock waves are launched and how orbs and bombs burst. It is one of the
 * bases of the effects manager; the virtual base lets such groups share a single ManagerAccess.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/effects/ShotCallbacks.h"
#include "runtime/display/Geometry.h"

#include <vector>

class Container;

/// Orbs, bombs and shock waves.
class OrbEffects : protected virtual ManagerAccess {
public:
    // Describes one launch. Distance is a plain length, as the volley's direction supplies the
    // sign. The strings are views and must stay valid until the create call returns.
    struct Orb {
        uint32_t attackerID = 0, defenderID = 0;
        std::string_view clip, muzzleEffect, tailClip, colour, sound;
        bool flipped = false;
        double distance = 0, offset = 0;
    };
    // Chooses which explosion an orb ends in.
    enum class Blast { Orb, Heat, Energy };
    void createOrb(Container& holder, const Orb& orb, Blast blast, Point from, ShotCallbacks callbacks);
    void createShockWave(Container& holder, const Orb& wave, const std::vector<Point>& from, ShotCallbacks callbacks); ///< one from each

    void createOrbTail(Point at, std::string_view clipName, Container& holder);

    void createOrbExplosion(Point at, std::string_view colour, Container& holder);
    void createHeatBombExplosion(Point at, std::string_view colour, Container& holder); ///< always stands on the floor
    void createEnergyBombExplosion(Point at, std::string_view colour, Container& holder);

private:
    void createBombExplosion(Blast kind, Point at, std::string_view colour, Container& holder);
    void playBlast(std::string_view sound);
};
