/*
 * Turns the rarity of items into the chance, in per cent, that something extra happens in a
 * battle. What one step of rarity is worth comes from a table that is read on first use and then
 * kept. The likelihoods of single items are added up, and a draw is made against the sum each time
 * somebody asks.
 */
#include "localserver/battle/BattleAbilities.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Chance.h"

namespace {
// In the order of BattleAbility, which counts from 1: an ability's number less one is its index
// here, in the rules and in the likelihoods. A name out of place would give one ability the
// figures of another.
constexpr std::string_view NAMES[]{"criticalHit",
                                   "increasedEnergyRegeneration",
                                   "increasedHeatCooling",
                                   "resistanceDrainShield",
                                   "damageShield",
                                   "energyDamageShield",
                                   "heatDamageShield",
                                   "ignoreResistance",
                                   "pushPullShield",
                                   "extraAP",
                                   "repair",
                                   "freeMechChange"};

struct Rule {
    int32_t amount = 0;
    Value likelihood; // by kind of item, for each step of its rarity
};
const std::array<Rule, std::size(NAMES)>& rules() {
    static const auto rules = [] {
        std::array<Rule, std::size(NAMES)> read;
        const Value records = LocalServer::data("abilities.json");
        for (const Value& record : records.items()) {
            const auto name = std::ranges::find(NAMES, record["ability"].text());
            // Records of other names are skipped, and an ability without a record keeps an amount
            // of 0.
            if (name != std::end(NAMES)) read[size_t(name - std::begin(NAMES))] = {record["amount"].toInt(), record["likelihood"]};
        }
        return read;
    }();
    return rules;
}

/// From 0 for common to 5 for ascended.
int32_t rarityOf(const Value& item) {
    constexpr int32_t ASCENDED = 10, HIGHEST = 5;
    const int32_t rarity = item["specialStatus"].toInt();
    // 10 becomes 5, while the rest is held within 0 to 4, so that 7 counts as 4.
    return rarity == ASCENDED ? HIGHEST : std::clamp(rarity, 0, HIGHEST - 1);
}
}

BattleAbilities::BattleAbilities(const Value& item) {
    // Where a step is worth 3, rarity 4 gives 12 per cent, and a common item gives nothing.
    for (size_t ability = 0; ability < _likelihoods.size(); ++ability)
        _likelihoods[ability] = rarityOf(item) * rules()[ability].likelihood[item["subType"].text()].toInt();
}

BattleAbilities& BattleAbilities::operator+=(const BattleAbilities& more) {
    for (size_t ability = 0; ability < _likelihoods.size(); ++ability) _likelihoods[ability] += more._likelihoods[ability];
    return *this;
}

bool BattleAbilities::happens(BattleAbility ability) const {
    const int32_t likelihood = _likelihoods.at(size_t(ability) - 1);
    // The draw is from 0 to 99, so 12 succeeds on 0 to 11, and sums of 100 or more always do.
    return likelihood > 0 && chance(100) < likelihood;
}

int32_t BattleAbilities::amount(BattleAbility ability) { return rules().at(size_t(ability) - 1).amount; }
