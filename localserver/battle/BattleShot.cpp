/*
 * Plays one shot on both sides of a battle, changing them in place. The attacker pays first and a
 * sword leaps, then the damage passes through resistance and shield to the hit points, then both
 * are pushed, and last come the losses that stay. Directions and field bonuses go by the steps
 * where both stood at the start, even after somebody has moved. An object is for one shot, since
 * its list of abilities only grows.
 */
#include "localserver/battle/BattleShot.h"

#include "runtime/base/Chance.h"

#include <cmath>

namespace {
// Halves go up, below zero too: 2.5 gives 3, and -2.5 gives -2.
int32_t rounded(double value) { return int32_t(std::floor(value + 0.5)); }
int32_t roundedUp(double value) { return std::max(0, int32_t(std::ceil(value))); }
}

// The slot must hold an item, since the pointer is followed unchecked. The slot's name is kept by
// reference, so the caller's string has to outlive the shot.
BattleShot::BattleShot(const BattleGround& field, BattleSide& attacker, BattleSide& defender, const std::string& slot)
    : _field(field), _attacker(attacker), _defender(defender), _slot(slot), _weapon(*attacker.mech().item(slot)),
      _ratio(attacker.mech().damageRatio), _from(attacker.step), _to(defender.step) {}

// Costs and leap come before the hit, so a miss is paid for as well, and a push starts from where
// the sword has landed.
void BattleShot::fire(bool hits) {
    BattleMech& mech = _attacker.mech();
    ++mech.uses[_slot];
    if (isWeaponSlot(_slot)) mech.fired.insert(_slot);
    pay();
    leap();
    if (hits) hit();
    drain();
}

// Each success is added to the list, so ask once for an effect, and only where it can change
// something.
bool BattleShot::happens(BattleAbility ability, const BattleAbilities& abilities) {
    if (!abilities.happens(ability)) return false;
    _abilities.push_back(ability);
    return true;
}

// The attacker.

void BattleShot::pay() {
    BattleMech& mech = _attacker.mech();
    mech.energy -= _weapon.costEnergy;
    mech.heat += _weapon.costHeat;
    mech.bullets -= _weapon.bullets;
    mech.rockets -= _weapon.rockets;
    mech.hitPoints -= mech.hitPointCost(_weapon);
    // A shield that blocks with energy goes off when the cost leaves none. Another holds until
    // heat is above its maximum: 100 of 100 keeps it, 101 doesn't.
    if (const BattleItem* shield = mech.item("shield"); mech.isShieldOn && shield)
        mech.isShieldOn = shield->blockEnergy > 0 ? mech.energy > 0 : mech.heat <= mech.heatMax;
}

/// Swords reach others by a jump.
void BattleShot::leap() {
    const bool isSword = _slot.starts_with("sideWeapon") && _weapon.isSword();
    // From step 2 against step 6 it lands on 5, from 8 on 7. Beside the target it stays put.
    if (isSword && std::abs(_from - _to) > 1) _attacker.step = _to + (_from > _to ? 1 : -1);
}

// The defender.

void BattleShot::hit() {
    BattleMech& mech = _defender.mech();
    const int32_t raw = rawDamage();
    // Without raw damage, resisted() is left out, because its least result of 1 would turn a
    // harmless shot into a hit.
    int32_t damage = raw > 0 ? blocked(resisted(raw)) : 0;
    // Must come before the hit points are taken, since it adds to the damage where energy runs
    // short.
    takeEnergyAndHeat(damage);
    mech.hitPoints -= damage;
    _attacker.strongestShot = std::max(_attacker.strongestShot, damage);
    push();

    const BattleItem* shield = mech.item("shield");
    if (raw > 0 && mech.isShieldOn && shield)
        mech.isShieldOn =
            shield->blockEnergy > 0 ? mech.energy > 0 && (damage <= 0 || mech.energy >= shield->blockEnergy) : mech.heat <= mech.heatMax;
}

int32_t BattleShot::rawDamage() {
    const BattleMech& mech = _attacker.mech();
    const std::string skill = "damage" + std::to_string(_weapon.damageType);
    const auto strengthened = [&](int32_t damage) {
        return damage > 0 ? _field.raise("damage", _from, mech.skills.improve(skill, damage), _weapon.damageType) : 0;
    };
    const int32_t least = strengthened(_weapon.damage), more = strengthened(_weapon.damageAddon);
    const int32_t damage = roundedUp((least + (more > 0 ? chance(more + 1) : 0)) * _ratio);
    if (damage <= 0 || !happens(BattleAbility::CriticalHit, _weapon.abilities)) return damage;
    // An amount of 30 makes 51 into 66.3, and so 67.
    return roundedUp(damage * (100 + BattleAbilities::amount(BattleAbility::CriticalHit)) / 100.0);
}

int32_t BattleShot::resisted(int32_t damage) {
    // Damage types count from 1, resistances from 0. A resistance below zero adds to the damage:
    // 40 against -10 is 50.
    int32_t resistance = _field.resistance(_to, _defender.mech().resistances[size_t(_weapon.damageType - 1)]);
    // Not asked at zero or below, where ignoring it would only help the defender.
    if (resistance > 0 && happens(BattleAbility::IgnoreResistance, _weapon.abilities)) resistance = 0;
    return std::max(1, lessened(BattleAbility::DamageShield, std::max(1, damage - resistance)));
}

int32_t BattleShot::lessened(BattleAbility shield, int32_t amount) {
    if (amount <= 0 || !happens(shield, _defender.mech().abilities)) return amount;
    // The fraction is dropped: 25 lessened by 30 percent is 17.
    return amount * (100 - BattleAbilities::amount(shield)) / 100;
}

int32_t BattleShot::blocked(int32_t damage) {
    BattleMech& mech = _defender.mech();
    const BattleItem* shield = mech.isShieldOn ? mech.item("shield") : nullptr;
    if (!shield || shield->blockHitPoints <= 0) return damage;
    // The shield takes its share in whole blocks. Of 90 damage at a ratio of 50 the share is 45.
    // With 10 hit points a block that is 5 blocks, all paid for, though the last stops only 5.
    const int32_t share = damage * shield->absorbRatio / 100;
    int32_t blocks = (share + shield->blockHitPoints - 1) / shield->blockHitPoints;
    if (shield->blockHeat <= 0 && shield->blockEnergy > 0) {
        const int32_t drained = _attacker.mech().skills.improve("damageEnergy", _weapon.damageEnergy);
        // What the weapon will drain is set aside, since takeEnergyAndHeat() runs later. With 30
        // energy, 12 drained and 5 a block, 18 pay for 3 blocks. A shield that pays with heat has
        // no such limit.
        blocks = std::min(blocks, std::max(0, mech.energy - drained) / shield->blockEnergy);
    }
    mech.energy -= blocks * shield->blockEnergy;
    mech.heat += blocks * shield->blockHeat;
    return damage - std::min(share, blocks * shield->blockHitPoints);
}

/// Energy that isn't there is taken from the hit points.
void BattleShot::takeEnergyAndHeat(int32_t& damage) {
    BattleMech& mech = _defender.mech();
    const ArenaSkills& skills = _attacker.mech().skills;
    const int32_t energy = rounded(_field.raise("damageEnergy", _from, skills.improve("damageEnergy", _weapon.damageEnergy)) * _ratio),
                  heat = rounded(_field.raise("damageHeat", _from, skills.improve("damageHeat", _weapon.damageHeat)) * _ratio);
    mech.energy -= lessened(BattleAbility::EnergyDamageShield, energy);
    // Has to stand between the loss and the cut to zero: 10 energy less 25 is -15, which makes 15
    // more damage.
    damage += std::max(0, -mech.energy);
    mech.energy = std::max(0, mech.energy);
    mech.heat += lessened(BattleAbility::HeatDamageShield, heat);
}

void BattleShot::push() {
    if (!_attacker.mech().standsFast) _attacker.step = pushed(_attacker.step, _from, _to, _weapon.pushSelf);
    // The ability isn't asked for when the weapon doesn't push or the mech stands fast anyway, so
    // it isn't listed for nothing.
    const bool isFirm =
        _defender.mech().standsFast || (_weapon.push != 0 && happens(BattleAbility::PushPullShield, _defender.mech().abilities));
    if (!isFirm) _defender.step = pushed(_defender.step, _to, _from, _weapon.push);
}

/// Away from the other, as far as the field goes, or towards it, up to the step beside it.
int32_t BattleShot::pushed(int32_t step, int32_t from, int32_t other, int32_t amount) const {
    // From 3 with the other on 5, an amount of 2 aims for step 1, and -4 is cut to one step and
    // ends on 4.
    const int32_t away = from < other ? -1 : 1;
    if (amount > 0) return _field.nearest(step + away * amount);
    return step - away * std::min(-amount, std::abs(from - other) - 1);
}

/// What it has lost for the rest of the battle.
void BattleShot::drain() {
    BattleMech& mech = _defender.mech();
    const bool drainsResistance = std::ranges::any_of(_weapon.resistances, [](int32_t amount) { return amount > 0; });
    if (drainsResistance && !happens(BattleAbility::ResistanceDrainShield, mech.abilities))
        for (size_t i = 0; i < mech.resistances.size(); ++i) mech.resistances[i] -= roundedUp(_weapon.resistances[i] * _ratio);
    // In the order of the weapon's damageMaxima. None of the four falls below 1.
    int32_t* const maxima[]{&mech.energyMax, &mech.energyRegeneration, &mech.heatMax, &mech.heatCooling};
    for (size_t i = 0; i < std::size(maxima); ++i)
        if (_weapon.damageMaxima[i] > 0) *maxima[i] = std::max(1, *maxima[i] - rounded(_weapon.damageMaxima[i] * _ratio));
    mech.energy = std::min(mech.energy, mech.energyMax);
}
