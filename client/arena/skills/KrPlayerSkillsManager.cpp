/*
 * Keeps the released skills from the server's data, reads players' levels from their profiles and
 * handles the user's upgrades. A skill's ID is its index both in _skills and in a profile's list
 * of levels, so the two orders must agree. upgradeSkill sends a request by type, and
 * upgradeAnswered later raises the level, takes the coins and then calls the waiting handler.
 * Until parseData has brought data, levels read as 0.
 */
#include "client/arena/skills/KrPlayerSkillsManager.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/shop/ShopRequests.h"

namespace {
KrPlayerProfile& user() { return *KrDataManager::gi()->myProfile(); }
}

KrPlayerSkillsManager::KrPlayerSkillsManager() {
    KrPubSub::sub(MESSAGE_UPGRADE_SKILL_NETWORK_REQUEST_COMPLETED, this, &KrPlayerSkillsManager::upgradeAnswered);
}
KrPlayerSkillsManager::~KrPlayerSkillsManager() = default;

/// Skills appear in the server's order: the first one that isn't released yet keeps those behind it back.
void KrPlayerSkillsManager::parseData(const Value& skillsDB) {
    _skills.clear();
    // Set before the loop, which can return early. Data with no released skill still counts as
    // data.
    _hasData = !skillsDB.isNothing();
    const double now = KrDataManager::gi()->currentTime();
    for (const Value& entry : skillsDB["skills"].items()) {
        // Leaves the loop instead of skipping the entry, because a gap would shift later IDs
        // against the levels in the profiles. A missing time reads as 0 and so counts as released.
        if (entry["releaseTime"].toReal(0) > now) return;
        std::vector<double> bonuses;
        std::vector<uint32_t> costs;
        for (const Value& level : entry["levels"].items()) {
            bonuses.push_back(level["bonus"].toReal(0));
            costs.push_back(level["cost"].toUint());
        }
        // The size before the insertion is the new skill's index, so the first one gets ID 0.
        _skills.push_back(make<KrPlayerSkillData>(uint32_t(_skills.size()), entry["type"].toText(), std::move(bonuses), std::move(costs)));
    }
}

uint32_t KrPlayerSkillsManager::totalSkillsEnabled() const {
    return uint32_t(std::ranges::count_if(_skills, [](const auto& skill) { return skill->isEnabled(); }));
}

int32_t KrPlayerSkillsManager::getSkillIDByType(std::string_view type) const {
    const auto found = std::ranges::find_if(_skills, [=](const auto& skill) { return skill->type == type; });
    return found != _skills.end() ? int32_t(found - _skills.begin()) : -1;
}

uint32_t KrPlayerSkillsManager::getSkillLevel(uint32_t playerID, int32_t skillID) const {
    const auto profile = KrDataManager::gi()->playersProfile[playerID];
    // The ID is checked before the cast, which would turn -1 into a huge index. A result of
    // getSkillIDByType can thus be passed on unchecked, and an unknown type has level 0.
    return _hasData && profile && skillID >= 0 ? profile->skills[size_t(skillID)] : 0;
}

/// A level above those that there are counts as the last one.
double KrPlayerSkillsManager::getSkillCurrentLevelBonus(uint32_t playerID, int32_t skillID) const {
    const uint32_t level = getSkillLevel(playerID, skillID);
    // Level 0 is tested first and covers negative IDs, so the casts after it see valid numbers.
    if (level == 0 || size_t(skillID) >= _skills.size() || _skills[size_t(skillID)]->levelBonus.empty()) return 0;
    const auto& bonuses = _skills[size_t(skillID)]->levelBonus;
    // Level 1 is at index 0. With three bonuses, level 2 reads index 1, and level 5 is cut to 3
    // and reads index 2.
    return bonuses[std::min<size_t>(level, bonuses.size()) - 1];
}

// What the user can buy.

bool KrPlayerSkillsManager::isSkillMaxed(uint32_t skillID) const {
    return getSkillLevel(KrDataManager::gi()->myPlayerID(), int32_t(skillID)) >= _skills.at(skillID)->levelsTotal();
}

uint32_t KrPlayerSkillsManager::nextLevel(uint32_t skillID, std::string_view what) const {
    if (isSkillMaxed(skillID)) throw std::logic_error("ERROR: skill is maxed, cannot return " + std::string(what));
    // The current level is also the index of the next one: at level 2, the values of level 3 are
    // at index 2.
    return getSkillLevel(KrDataManager::gi()->myPlayerID(), int32_t(skillID));
}
uint32_t KrPlayerSkillsManager::getNextLevelCost(uint32_t skillID) const {
    return _skills.at(skillID)->levelsCost.at(nextLevel(skillID, "cost"));
}
double KrPlayerSkillsManager::getSkillNextLevelBonus(uint32_t skillID) const {
    return _skills.at(skillID)->levelBonus.at(nextLevel(skillID, "bonus"));
}

uint32_t KrPlayerSkillsManager::getHighestLevelAvailableSkillCost() const {
    uint32_t highest = 0;
    // Maxed skills are left out before their cost is asked for, since getNextLevelCost throws for
    // them.
    for (const auto& skill : _skills)
        if (!isSkillMaxed(skill->skillID)) highest = std::max(highest, getNextLevelCost(skill->skillID));
    return highest;
}

bool KrPlayerSkillsManager::canPlayerBuyHighestLevelAvailableSkill() const {
    const uint32_t cost = getHighestLevelAvailableSkillCost();
    // A cost of 0 means nothing to buy; without that test, a player with no coins would pass as 0
    // >= 0.
    return cost > 0 && user().arenaCoins >= cost;
}

void KrPlayerSkillsManager::upgradeSkill(uint32_t skillID, UpgradeHandler handler) {
    // Stored before the request goes out, so that it is there for the answer. A second request for
    // the same skill replaces the first handler.
    _upgrades[skillID] = std::move(handler);
    KrRemoteManager::gi()->shop->lobby_upgradeSkill(_skills.at(skillID)->type);
}

void KrPlayerSkillsManager::upgradeAnswered(const Value& answer) {
    const int32_t type = getSkillIDByType(answer["skillName"].text());
    if (type < 0) return;
    const auto skillID = uint32_t(type);
    const bool isDone = answer["status"].toBool();
    if (isDone && !isSkillMaxed(skillID)) {
        // Read before the level goes up, or it would be the price of the level after.
        const uint32_t cost = getNextLevelCost(skillID);
        user().skills.at(skillID)++;
        // Coins are unsigned, so the cost is capped: 30 coins less a cost of 50 leave 0 and don't
        // wrap around.
        user().arenaCoins -= std::min(cost, user().arenaCoins);
    }
    // extract takes the entry out before the handler runs, so a handler can ask for the same skill
    // again without losing its new entry. After forgetPlayer no handler is found, and the call is
    // left out.
    if (const auto asked = _upgrades.extract(skillID)) asked.mapped()(skillID, isDone, answer["error"].toText());
}
