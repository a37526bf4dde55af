#pragma once

#include "client/battle/BattleSubject.h"
#include "client/battle/WeaponAnimations.h"
#include "client/effects/OrbEffects.h"
#include "client/effects/ShotCallbacks.h"
#include "client/effects/ShotEffects.h"

class Clip;
class KrItemData;

/// How shots look: twenty kinds, from the muzzle to the defender. Each hands over to `BattleHits::attackEnded` when it gets there.
class ShotPictures final : public BattleSubject {
public:
    explicit ShotPictures(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    struct Shot {
        const KrItemData& item;
        const WeaponAnimation& animation;
        std::string_view equipmentType;
        uint32_t equipmentID;
    };
    void show(const Shot& shot);
    static bool hitsAtOnce(const WeaponAnimation& animation) { return animation.effectType.starts_with("immediate"); }

    static constexpr double GRENADE_PULL_EXPLOSION_X_PUSH = 125; ///< so far behind its target a grenade that pulls comes down

    // What a mech's perk makes of its shots.
    struct PerkShot {
        std::string projectile, fireEffect, hitEffect, colour, tailEffect;
    };
    PerkShot getAttackerPerkSpecialShotData(const WeaponAnimation& animation) const;

    bool chickenProjectile = false; ///< now and then a grenade is one
    // The bars of bombers wait until their bomb has hit.
    bool delayAttackerHeatBarRefresh = false, delayAttackerEnergyBarRefresh = false;

private:
    struct Line; // from the muzzles to the target
    using Picture = void (ShotPictures::*)(const Shot& shot, const Line& line);
    static const std::map<std::string_view, Picture> PICTURES;

    Line aim(const Shot& shot) const;
    const Clip* firingGraphic(const Shot& shot) const; // nothing for legs
    std::vector<Point> muzzles(const Shot& shot) const;
    PerkShot lookOf(const Shot& shot) const;
    void holdWeapon(const Shot& shot, const Line& line) const;
    void ejectShells(const Shot& shot, const Line& line) const;
    ShotCallbacks callbacks(); // the attack ends with the last hit
    void playSound(const WeaponAnimation& animation) const;
    OrbEffects::Orb orbOf(const Shot& shot, const Line& line) const;
    ShotEffects::Flight flightOf(const Shot& shot, const Line& line) const; // how fast it is depends on the kind of shot

    void fireAtOnce(const Shot& shot, const Line& line);
    void fireProjectiles(const Shot& shot, const Line& line);
    void fireMegaProjectile(const Shot& shot, const Line& line);
    void throwGrenades(const Shot& shot, const Line& line);
    void fireRockets(const Shot& shot, const Line& line);
    void fireArtillery(const Shot& shot, const Line& line);
    void fireBeams(const Shot& shot, const Line& line);
    void fireOrb(const Shot& shot, const Line& line);
    void fireShockWave(const Shot& shot, const Line& line);
    void throwFlames(const Shot& shot, const Line& line);
    void strike(const Shot& shot, const Line& line);
    void leap(uint32_t sword);
    void stomp(const Shot& shot, const Line& line);
    void waveWand(const Shot& shot, const Line& line);
    void repair(const Shot& shot, const Line& line);

    void hitBySword();
};
