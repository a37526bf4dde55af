#pragma once

#include "localserver/battle/ArenaSkills.h"
#include "localserver/battle/BattleItem.h"
#include "runtime/value/Value.h"

#include <map>
#include <set>

/// A mech in a battle that the server runs: what it carries, and how it stands.
struct BattleMech {
    using Items = std::map<std::string, const BattleItem*, std::less<>>; ///< by slot: "torso", "sideWeapon2"

    explicit BattleMech(Items mounted, ArenaSkills playersSkills = {});
    bool isAlive() const { return hitPoints > 0; }
    const BattleItem* item(std::string_view slot) const; ///< nothing in an empty slot
    bool hasUsesLeft(std::string_view slot) const;
    bool canPay(const BattleItem& item) const;
    int32_t hitPointCost(const BattleItem& item) const; ///< of firing it
    void switchDroneOff();                              ///< it has all its uses when it is on again
    void useKit(std::string_view slot);                 ///< and throws it away
    Value state() const;                                ///< as clients read it

    Items items;
    ArenaSkills skills;
    BattleAbilities abilities;
    int32_t hitPoints = 0, hitPointsMax = 0;
    int32_t energy = 0, energyMax = 0, energyRegeneration = 0;
    int32_t heat = 0, heatMax = 0, heatCooling = 0;
    int32_t bullets = 0, bulletsMax = 0, rockets = 0, rocketsMax = 0;
    std::array<int32_t, 3> resistances{};
    double damageRatio = 1;  ///< of everything that its weapons do to others: the computer's mechs are as hard as their mission
    bool standsFast = false; ///< whatever hits it, and whatever it fires: the clan's boss
    bool isShieldOn = false, isDroneOn = false, hasDroneFired = false;
    std::set<std::string, std::less<>> fired; ///< in this turn
    std::map<std::string, int32_t, std::less<>> uses;
    bool wasSwitchedTo = false; ///< once a battle
};
