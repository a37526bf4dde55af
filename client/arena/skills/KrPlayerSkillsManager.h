#pragma once

#include "client/arena/skills/KrPlayerSkillData.h"
#include "client/common/Handler.h"
#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

#include <map>

/// The arena skills that can be bought, and the levels that players have of them.
class KrPlayerSkillsManager final : public ManagerArea {
public:
    using UpgradeHandler = Handler<uint32_t, bool, std::string>; ///< the skill, whether it worked, and why not

    KrPlayerSkillsManager();
    ~KrPlayerSkillsManager() override;
    void forgetPlayer() override { _upgrades.clear(); }
    void parseData(const Value& skillsDB);

    const std::vector<Ref<KrPlayerSkillData>>& skillsData() const { return _skills; }
    bool arePlayerSkillsEnabled() const { return _hasData; }
    uint32_t totalSkillsEnabled() const;
    int32_t getSkillIDByType(std::string_view type) const; ///< or -1
    uint32_t getSkillLevel(uint32_t playerID, int32_t skillID) const;
    double getSkillCurrentLevelBonus(uint32_t playerID, int32_t skillID) const;

    // Of the user, who buys them.
    uint32_t getNextLevelCost(uint32_t skillID) const; ///< an error for one without a next level, as the bonus
    double getSkillNextLevelBonus(uint32_t skillID) const;
    bool isSkillMaxed(uint32_t skillID) const;
    uint32_t getHighestLevelAvailableSkillCost() const; ///< 0 when there is nothing to buy
    bool canPlayerBuyHighestLevelAvailableSkill() const;
    void upgradeSkill(uint32_t skillID, UpgradeHandler handler);

private:
    void upgradeAnswered(const Value& answer);
    uint32_t nextLevel(uint32_t skillID, std::string_view what) const;

    std::vector<Ref<KrPlayerSkillData>> _skills;
    bool _hasData = false;
    std::map<uint32_t, UpgradeHandler> _upgrades; // by skill
};
