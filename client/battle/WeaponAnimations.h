/*
 * A fixed table ties the animation name that an item carries to the pictures, colours, sounds and
 * timings of its use. Code elsewhere hands that name to animationDB and gets a pointer to a row,
 * which BattleHits tests for null before reading. Rows are filled by position, so the order of the
 * struct's members is the order of the table's columns, and a member added or moved in the middle
 * shifts the values of the rows. A row may stop early: the members it leaves out keep their
 * defaults, which are no value, zero or empty text.
 */
#pragma once

#include "client/common/TableRow.h"

#include <array>
#include <optional>
#include <string_view>

/// What a battle shows and plays when an item is used. Items name their row in `animation`.
/// A picture that a row lacks is not the same as an empty one, which means none.
struct WeaponAnimation {
    using Text = std::optional<std::string_view>;

    // The key that animationDB compares, so it has to match the item's text exactly and should
    // stand in one row only. It is not the name of a picture: the row "heat3" flies the picture
    // "heat2", while the picture "heat3" belongs to "specialExplosive1".
    std::string_view name;
    // The kind of movement or attack, shared by rows that differ in looks. Code compares these
    // texts literally: BattleHits lengthens a drone's stay for "chargeProjectile", so renaming a
    // kind here means renaming it there too. Rows with the same pictures can differ in kind, as
    // "orbRed1" and "heatBomb1" do.
    std::string_view effectType;
    // Picture of what flies to the target. It has no value in rows where nothing of this sort
    // flies, such as swords, beams and flames, and in the rocket and artillery rows, which fill
    // the next column instead. No row fills both.
    Text projectile;
    // Filled by the rocket and artillery rows alone. Two pictures serve all five of them:
    // "rocket2" goes with "rocketMassive", and "rocket1" with the other four.
    Text rocket;
    // Here the two kinds of nothing both occur. Swords, shields and wands hold "", an empty
    // picture, while beams hold {}, which is no value at all. Swapping one for the other changes
    // what a test for a value answers, even though neither names a picture.
    Text fireEffect;
    // Also the colour of the sparks that fly off a mech when it is hit, by way of
    // BattleHits::sparkColour, which falls back to "orange" when there is no row. It need not
    // agree with the row's name: "beamYellow1" holds "orange".
    std::string_view effectColor;
    // Plain text rather than an optional one, so a row can't tell a missing sound from an empty
    // one; swords and shields hold "". Many rows share a sound: all three stomps play "stomp1",
    // and the orbs use the grenades' "fireGrenade1".
    std::string_view sound;
    // Either 0 or 40 in the table. The rows of kind "chargeProjectile" hold 40, and BattleHits.cpp
    // adds its own constant of 40 ticks for that kind without reading this column, so a change to
    // one of the two has to be made to the other as well.
    unsigned droneOnHoldFrames = 0; ///< ticks during which a drone stands still to fire
    // Filled by orbs, bombs, shock waves, wands and the special projectiles. Machine guns,
    // shotguns and beams write {} here only to reach the columns behind it, since values are given
    // by position and none can be skipped.
    Text tailEffect;
    // Holds 1 or 2 in the beam rows and no value elsewhere. No value is not the same as 0, so test
    // it before reading: "beamRed1" gives 1, "beamRed2" gives 2, and "laser1" gives nothing to
    // read.
    std::optional<unsigned> size; ///< thickness of a beam
    // "straight" or "round" in the beam rows, with no value elsewhere. It is what sets "beamRed1"
    // apart from "beamRoundRed1", whose other columns agree but for the name.
    Text effectShape;
    // The machine guns hold 40, equal to the time that their drone stands still, so the sounds of
    // the hits last as long as the firing. The two numbers are separate columns and have to be
    // changed together to stay equal.
    unsigned getHitSoundsLength = 0;      ///< ticks during which the hit sounds repeat; 0 for a single one
    // Filled by the shotguns, which end their rows here. The machine guns write "" in this place
    // so that their cases land in the next column and come out over time instead.
    std::string_view bulletShellsInstant; ///< cartridge cases thrown out at once, one a muzzle
    // The last column, reached by the machine guns alone; in the other rows it is empty by
    // default. No row fills this one and the one before it together.
    std::string_view bulletShellsFrames;  ///< cartridge cases thrown out one a tick
};

// clang-format off
inline constexpr std::array<WeaponAnimation, 70> weaponAnimations{{
    {"stomp1",             "stomp",             {},                     {},        "stompFire1",      "orange", "stomp1",          0},
    {"stomp2",             "stomp",             {},                     {},        "stompFire2",      "red",    "stomp1",          0},
    {"stomp3",             "stomp",             {},                     {},        "stompFire3",      "blue",   "stomp1",          0},
    {"sword1",             "sword",             {},                     {},        "",                "orange", "",                0},
    {"sword2",             "sword",             {},                     {},        "",                "red",    "",                0},
    {"sword3",             "sword",             {},                     {},        "",                "blue",   "",                0},
    {"shield1",            "shield",            {},                     {},        "",                "orange", "",                0},
    {"shield2",            "shield",            {},                     {},        "",                "red",    "",                0},
    {"shield3",            "shield",            {},                     {},        "",                "blue",   "",                0},
    {"bullet1",            "projectile",        "bullet1",              {},        "bulletFire1",     "orange", "fireBullet1",     0},
    {"bullet2",            "projectile",        "bullet2",              {},        "bulletFire2",     "orange", "fireBullet1",     0},
    {"bullet3",            "projectile",        "bullet3",              {},        "bulletFire3",     "orange", "fireBullet2",     0},
    {"grenade1",           "grenade",           "grenade1",             {},        "bulletFire1",     "orange", "fireGrenade1",    0},
    {"grenade2",           "grenade",           "grenade2",             {},        "bulletFire1",     "red",    "fireGrenade1",    0},
    {"grenade3",           "grenade",           "grenade3",             {},        "bulletFire1",     "blue",   "fireGrenade1",    0},
    {"chicken",            "grenade",           "chicken",              {},        "bulletFire1",     "orange", "chicken",         0},
    {"grenadePull1",       "grenadePull",       "grenadePull1",         {},        "bulletFire1",     "orange", "fireGrenade1",    0},
    {"grenadePull2",       "grenadePull",       "grenadePull2",         {},        "bulletFire1",     "red",    "fireGrenade1",    0},
    {"grenadePull3",       "grenadePull",       "grenadePull3",         {},        "bulletFire1",     "blue",   "fireGrenade1",    0},
    {"bulletCharge1",      "chargeProjectile",  "bulletCharge1",        {},        "bulletFire1",     "orange", "fireCharge1",     40},
    {"laser1",             "projectile",        "laser1",               {},        "laserFire1",      "blue",   "fireLaser1",      0},
    {"laser2",             "projectile",        "laser2",               {},        "laserFire2",      "blue",   "fireLaser2",      0},
    {"laser3",             "projectile",        "laser3",               {},        "laserFire2",      "blue",   "fireBullet2",     0},
    {"laserCharge1",       "chargeProjectile",  "laserCharge1",         {},        "laserFire1",      "blue",   "fireCharge2",     40},
    {"heat1",              "projectile",        "heat1",                {},        "heatFire1",       "red",    "fireLaser2",      0},
    {"heat2",              "projectile",        "heat2",                {},        "heatFire2",       "red",    "fireLaser2",      0},
    {"heat3",              "projectile",        "heat2",                {},        "heatFire2",       "red",    "fireBullet2",     0},
    {"heatCharge1",        "chargeProjectile",  "heatCharge1",          {},        "heatFire1",       "red",    "fireCharge3",     40},
    {"machineGun1",        "immediate1",        {},                     {},        "machineGunFire1", "orange", "fireMachineGun1", 40, {},                     {},   {},         40, "",               "mcBulletShell1"},
    {"machineGun2",        "immediate1",        {},                     {},        "machineGunFire2", "orange", "fireMachineGun2", 40, {},                     {},   {},         40, "",               "mcBulletShell1"},
    {"machineGun3",        "immediate1",        {},                     {},        "machineGunFire3", "orange", "fireMachineGun2", 40, {},                     {},   {},         40, "",               "mcBulletShell1"},
    {"shotgun1",           "immediate2",        {},                     {},        "shotgunFire1",    "orange", "fireShotgun1",    0,  {},                     {},   {},         0,  "mcBulletShell2"},
    {"shotgun2",           "immediate2",        {},                     {},        "shotgunFire2",    "red",    "fireShotgun1",    0,  {},                     {},   {},         0,  "mcBulletShell2"},
    {"shotgun3",           "immediate2",        {},                     {},        "shotgunFire3",    "blue",   "fireShotgun1",    0,  {},                     {},   {},         0,  "mcBulletShell2"},
    {"rocketBarrage1",     "rocket",            {},                     "rocket1", "rocketFire1",     "red",    "fireRocket1",     40},
    {"rocketBarrage2",     "rocketMassive",     {},                     "rocket2", "rocketFire2",     "red",    "fireRocket2",     40},
    {"rocketBarrage3",     "rocketStraight",    {},                     "rocket1", "rocketFire1",     "red",    "fireRocket1",     40},
    {"artilleryBarrage1",  "artillery",         {},                     "rocket1", "rocketFire1",     "red",    "fireRocket2",     40},
    {"artilleryDiagonal1", "artilleryDiagonal", {},                     "rocket1", "rocketFire1",     "red",    "fireRocket2",     40},
    {"flame1",             "flame",             {},                     {},        "flameFire1",      "orange", "flameThrower",    0},
    {"flame2",             "flame",             {},                     {},        "flameFireB1",     "blue",   "flameThrower",    0},
    {"flame3",             "flame",             {},                     {},        "flameFireC1",     "green",  "flameThrower",    0},
    {"flame4",             "flame",             {},                     {},        "flameFireD1",     "purple", "flameThrower",    0},
    {"beamRed1",           "beam",              {},                     {},        {},                "red",    "fireCharge1",     40, {},                     1,    "straight"},
    {"beamRed2",           "beam",              {},                     {},        {},                "red",    "fireCharge1",     40, {},                     2,    "straight"},
    {"beamBlue1",          "beam",              {},                     {},        {},                "blue",   "fireCharge1",     40, {},                     1,    "straight"},
    {"beamBlue2",          "beam",              {},                     {},        {},                "blue",   "fireCharge1",     40, {},                     2,    "straight"},
    {"beamYellow1",        "beam",              {},                     {},        {},                "orange", "fireCharge1",     40, {},                     1,    "straight"},
    {"beamYellow2",        "beam",              {},                     {},        {},                "orange", "fireCharge1",     40, {},                     2,    "straight"},
    {"beamRoundRed1",      "beam",              {},                     {},        {},                "red",    "fireCharge1",     40, {},                     1,    "round"},
    {"beamRoundRed2",      "beam",              {},                     {},        {},                "red",    "fireCharge1",     40, {},                     2,    "round"},
    {"beamRoundBlue1",     "beam",              {},                     {},        {},                "blue",   "fireCharge1",     40, {},                     1,    "round"},
    {"beamRoundBlue2",     "beam",              {},                     {},        {},                "blue",   "fireCharge1",     40, {},                     2,    "round"},
    {"beamRoundYellow1",   "beam",              {},                     {},        {},                "orange", "fireCharge1",     40, {},                     1,    "round"},
    {"beamRoundYellow2",   "beam",              {},                     {},        {},                "orange", "fireCharge1",     40, {},                     2,    "round"},
    {"orbRed1",            "orb",               "orbRed1",              {},        "orbFireRed1",     "red",    "fireGrenade1",    40, "orbTailRed1"},
    {"orbBlue1",           "orb",               "orbBlue1",             {},        "orbFireBlue1",    "blue",   "fireGrenade1",    40, "orbTailBlue1"},
    {"orbOrange1",         "orb",               "orbOrange1",           {},        "orbFireOrange1",  "orange", "fireGrenade1",    40, "orbTailOrange1"},
    {"heatBomb1",          "heatBomb",          "orbRed1",              {},        "orbFireRed1",     "red",    "fireGrenade1",    40, "orbTailRed1"},
    {"energyBomb1",        "energyBomb",        "orbBlue1",             {},        "orbFireBlue1",    "blue",   "fireGrenade1",    40, "orbTailBlue1"},
    {"shockWaveBlue1",     "shockWave",         "shockWaveShotBlue1",   {},        "laserFire2",      "blue",   "fireLaser3",      40, "shockWaveTailBlue1"},
    {"shockWaveRed1",      "shockWave",         "shockWaveShotRed1",    {},        "heatFire2",       "red",    "fireLaser3",      40, "shockWaveTailRed1"},
    {"shockWaveOrange1",   "shockWave",         "shockWaveShotOrange1", {},        "bulletFire3",     "orange", "fireLaser3",      40, "shockWaveTailOrange1"},
    {"wand1",              "wand",              "skullFire1",           {},        "",                "red",    "fireCharge1",     40, "orbTailRed1"},
    {"wand2",              "wand",              "skullFire1",           {},        "",                "red",    "fireCharge1",     40, "orbTailRed1"},
    {"wand3",              "wand",              "skullFire1",           {},        "",                "red",    "fireCharge1",     40, "orbTailRed1"},
    {"specialPhysical1",   "megaProjectile",    "bullet4",              {},        "bulletFire3",     "orange", "fireLaser2",      0,  "smallExplosionAnim1"},
    {"specialExplosive1",  "megaProjectile",    "heat3",                {},        "heatFire2",       "red",    "fireLaser2",      0,  "electricityRedBig1"},
    {"specialElectric1",   "megaProjectile",    "laser2",               {},        "laserFire1",      "blue",   "fireLaser2",      0,  "electricityBig1"},
    {"repair1",            "repair",            {},                     {},        "repair1",         "blue",   "fireLaser2",      40},
}};
// clang-format on

inline const WeaponAnimation* animationDB(std::string_view name) { return rowOf(weaponAnimations, &WeaponAnimation::name, name); }
