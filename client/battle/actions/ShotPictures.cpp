#include "client/battle/actions/ShotPictures.h"

void ShotPictures::reset() { chickenProjectile = delayAttackerHeatBarRefresh = delayAttackerEnergyBarRefresh = false; }
void ShotPictures::show(const Shot&) { unbuilt("ShotPictures.show"); }
ShotPictures::PerkShot ShotPictures::getAttackerPerkSpecialShotData(const WeaponAnimation&) const {
    return unbuilt("KrScreenBattle.getAttackerPerkSpecialShotData");
}
void ShotPictures::beamAttackEnded() { unbuilt("KrScreenBattle.beamAttackEnded"); }
void ShotPictures::swordAttackEnded() { unbuilt("KrScreenBattle.swordAttackEnded"); }
void ShotPictures::createBeamAttackSound() { unbuilt("KrScreenBattle.createBeamAttackSound"); }
