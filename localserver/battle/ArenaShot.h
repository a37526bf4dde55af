#pragma once

#include "localserver/battle/ArenaAbilities.h"
#include "localserver/battle/ArenaField.h"
#include "localserver/battle/ArenaSide.h"

/// One use of something that is fired: what it costs the attacker, and what it does to the defender.
class ArenaShot {
public:
    ArenaShot(const ArenaField& field, ArenaSide& attacker, ArenaSide& defender, const std::string& slot);
    void fire(bool hits = true);
    const std::vector<ArenaAbility>& abilities() const { return _abilities; } ///< that made a difference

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
    bool happens(ArenaAbility ability, const ArenaAbilities& abilities);
    int32_t lessened(ArenaAbility shield, int32_t amount);

    const ArenaField& _field;
    ArenaSide &_attacker, &_defender;
    const std::string& _slot;
    const ArenaItem& _weapon;
    const double _ratio;
    const int32_t _from, _to; // where both stood before
    std::vector<ArenaAbility> _abilities;
};
