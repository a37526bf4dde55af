#pragma once

#include "localserver/battle/BattleAbilities.h"
#include "localserver/battle/BattleGround.h"
#include "localserver/battle/BattleSide.h"

/// One use of something that is fired: what it costs the attacker, and what it does to the defender.
class BattleShot {
public:
    BattleShot(const BattleGround& field, BattleSide& attacker, BattleSide& defender, const std::string& slot);
    void fire(bool hits = true);
    const std::vector<BattleAbility>& abilities() const { return _abilities; } ///< that made a difference

private:
    void pay();
    void leap();
    void hit();
    int32_t rawDamage();
    int32_t resisted(int32_t damage);
    int32_t blocked(int32_t damage); ///< by the shield, which the defender pays for
    void takeEnergyAndHeat(int32_t& damage);
    void push();
    int32_t pushed(int32_t step, int32_t from, int32_t other, int32_t amount) const;
    void drain();
    bool happens(BattleAbility ability, const BattleAbilities& abilities);
    int32_t lessened(BattleAbility shield, int32_t amount);

    const BattleGround& _field;
    BattleSide &_attacker, &_defender;
    const std::string& _slot;
    const BattleItem& _weapon;
    const double _ratio;
    const int32_t _from, _to; // where both stood before
    std::vector<BattleAbility> _abilities;
};
