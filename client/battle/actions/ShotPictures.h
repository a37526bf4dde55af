#pragma once

#include "client/battle/BattleSubject.h"
#include "client/battle/WeaponAnimations.h"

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

    // What a mech's perk makes of its shots.
    struct PerkShot {
        std::string projectile, fireEffect, hitEffect, colour, tailEffect;
    };
    PerkShot getAttackerPerkSpecialShotData(const WeaponAnimation& animation) const;

    bool chickenProjectile = false; ///< now and then a grenade is one
    // The bars of bombers wait until their bomb has hit.
    bool delayAttackerHeatBarRefresh = false, delayAttackerEnergyBarRefresh = false;

private:
    void beamAttackEnded();
    void swordAttackEnded();
    void createBeamAttackSound();
};
