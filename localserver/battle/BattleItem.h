#pragma once

#include "localserver/battle/BattleAbilities.h"

#include <string>
#include <string_view>

class Value;

/// What the server's battles know of an item of the catalogue. The names of the catalogue's fields stand beside those that differ.
struct BattleItem {
    int32_t id = 0, chain = 0;
    std::string type, subType, animation, picture;
    int32_t level = 0, weight = 0, uses = 0; ///< 0 uses are without limit
    int32_t hitPoints = 0;                   ///< HPBase
    int32_t hitPointsOfUse = 0;              ///< HPAddon: what firing costs when negative, what a drone repairs when positive
    int32_t energy = 0, energyRegeneration = 0, heat = 0, heatCooling = 0;
    int32_t bullets = 0, rockets = 0; ///< that a torso or a module holds, and a shot takes
    int32_t costEnergy = 0, costHeat = 0;
    int32_t damage = 0, damageAddon = 0, damageType = 1, damageEnergy = 0, damageHeat = 0;
    std::array<int32_t, 4> damageMaxima{}; ///< of energy, its regeneration, heat, its cooling
    std::array<int32_t, 3> resistances{};  ///< that it gives, or its hit takes, by damage type
    int32_t push = 0, pushSelf = 0;        ///< towards the other when negative
    int32_t rangeBase = 0, rangeAddon = 0;
    int32_t stepsPerWalk = 0, stepsPerJump = 0;
    int32_t blockHitPoints = 0, blockEnergy = 0, blockHeat = 0, absorbRatio = 0; ///< of a shield
    BattleAbilities abilities;

    explicit BattleItem(const Value& record);
    bool reaches(int32_t distance) const { return distance > rangeBase && distance <= rangeBase + rangeAddon; }
    bool isSword() const { return animation.starts_with("sword"); }

    static const BattleItem* find(int32_t id);                      ///< nothing for one that the catalogue lacks
    static const BattleItem* ofChain(int32_t chain, int32_t level); ///< the best of a chain that somebody of the level has, or its first
};

bool isWeaponSlot(std::string_view slot); ///< "sideWeapon2" or "topWeapon1", say
