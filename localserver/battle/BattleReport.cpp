/*
 * Weighs what a client reports of its own battle against what the server knows: the items it sent,
 * the player's mechs and skills, and the time that has passed. The methods only read the report,
 * so they can be called in whatever order. The sums for damage and the strongest shot take the
 * reported hits as they stand, which is why the checks are separate questions for the caller to
 * ask.
 */
#include "localserver/battle/BattleReport.h"

#include "runtime/base/Words.h"

#include <cmath>
#include <set>

namespace {
// Base and addon are improved one by one, as BattleShot::rawDamage does it, with the addon in
// full. Energy damage counts too, since a target without energy loses hit points instead.
int32_t strongestHit(const BattleItem& item, const ArenaSkills& skills) {
    const std::string damage = "damage" + std::to_string(item.damageType);
    return skills.improve(damage, std::max(item.damage, 0)) + skills.improve(damage, std::max(item.damageAddon, 0)) +
           skills.improve("damageEnergy", std::max(item.damageEnergy, 0));
}
}

bool BattleReport::isAgainst(const Value& mechs) const {
    // Multisets, since the order of items doesn't matter but their number does: two equal items on
    // one mech must be met twice.
    std::multiset<std::pair<uint32_t, int32_t>> sent, met; // items by mech
    // The report counts mechs from 1, the list from 0.
    for (uint32_t mech = 0; mech < mechs.size(); ++mech)
        for (const Value& item : mechs[mech]["items"].items()) sent.emplace(mech + 1, item["itemID"].toInt());
    for (const Value& item : _report["computerEquipment"].items()) met.emplace(item["equipped"].toUint(), item["itemID"].toInt());
    return sent == met;
}

/// A target that has lost all its resistance is hurt by more than the weapon's own damage.
bool BattleReport::isPossibleFor(const WorldPlayer& player, double damageRatio) const {
    const ArenaSkills skills(player.skillLevels());
    std::map<uint32_t, int32_t> strongest{{0, 0}}; // what does no damage has no item
    bool hasRepairDrone = false;
    int32_t mostDrained = 0, drained = 0;
    for (const auto& mech : player.mechs) {
        for (const Value& mounted : mech) {
            const BattleItem* item = BattleItem::find(mounted["itemID"].toInt());
            // These get no entry, so a hit that names one of them is refused below as unknown.
            if (!item || item->type == "torso" || item->type == "module") continue;
            // Rounded up, so that a fraction refuses nobody: 45 at a ratio of 1.5 is 67.5 and
            // allows 68.
            strongest.emplace(mounted["playerItemID"].toUint(), int32_t(std::ceil(strongestHit(*item, skills) * damageRatio)));
            hasRepairDrone |= item->type == "drone" && item->hitPointsOfUse > 0;
            mostDrained = std::max(mostDrained, std::ranges::max(item->resistances));
        }
    }
    // The hits must be in the order of battle, since the limit grows after each. With a weapon of
    // 50 and a drain of 10, the first may do 50, the second 60, the third 70.
    for (const Value& hit : _report["playerDamage"].items()) {
        const auto known = strongest.find(hit["playerItemID"].toUint());
        if (known == strongest.end() || hit["damage"].toInt() > known->second + drained) return false;
        if (hit["damage"].toInt() < 0 && !hasRepairDrone) return false;
        drained += mostDrained;
    }
    return areTurnsPossible();
}

/// Two actions in a turn, and the drone's shot. Each has its damage listed, but for a drone that was on before the battle began.
bool BattleReport::areTurnsPossible() const {
    constexpr int MOST_ACTIONS = 2;
    char side = 0;
    int actions = 0, shotsOfDrone = 0;
    size_t playersActions = 0;
    for (const std::string_view action : partsOf(_report["replay"].text(), '_')) {
        // A turn ends where the first character of an action changes. Both counts begin again
        // there.
        if (std::exchange(side, action.front()) != action.front()) actions = shotsOfDrone = 0;
        playersActions += side == '1';
        if (++(action.ends_with("-FW-D") ? shotsOfDrone : actions) > (action.ends_with("-FW-D") ? 1 : MOST_ACTIONS)) return false;
    }
    return _report["playerDamage"].size() <= playersActions;
}

bool BattleReport::isPossibleWithin(double seconds) const {
    constexpr double SHORTEST_ACTION = 0.3;
    // Twenty listed hits, of both sides together, need at least six seconds.
    return seconds < 0 || // the clock has been set back
           seconds >= SHORTEST_ACTION * double(_report["playerDamage"].size() + _report["opponentDamage"].size());
}

int64_t BattleReport::damage() const {
    int64_t damage = 0;
    // Repairs are listed as negative damage and must not lessen the sum.
    for (const Value& hit : _report["playerDamage"].items()) damage += std::max(hit["damage"].toInt(), 0);
    for (const Value& hit : _report["opponentDamage"].items())
        if (const BattleItem* item = BattleItem::find(hit["itemID"].toInt()))
            damage += std::max(-item->hitPointsOfUse, 0); // it hurts itself
    return damage;
}

// Equality is enough, and so no enemies at all are beaten by an empty report.
bool BattleReport::beats(std::span<const BattleMech> enemies) const {
    int64_t hitPoints = 0;
    for (const BattleMech& enemy : enemies) hitPoints += enemy.hitPoints;
    return damage() >= hitPoints;
}

int32_t BattleReport::strongestShot() const {
    int32_t strongest = 0;
    for (const Value& hit : _report["playerDamage"].items()) strongest = std::max(strongest, hit["damage"].toInt());
    return strongest;
}

/// A drone that repairs does damage below nothing.
bool BattleReport::hadRepairs() const {
    return _report["replay"].text().find("1-KI") != std::string_view::npos ||
           std::ranges::any_of(_report["playerDamage"].items(), [](const Value& hit) { return hit["damage"].toInt() < 0; });
}
