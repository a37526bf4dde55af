#pragma once

#include "localserver/Mechs.h"
#include "localserver/battle/BattleMech.h"
#include "localserver/campaign/Campaign.h"

/// Its rows. Unless the mission says which, it is none of the latest ones, of which the last stands at the end.
const Value& mapOf(const CampaignMission& mission, const Value& latest = {});

/// The mission that a player is in. It lies in the account as a `Value`, so that it goes on after the program has ended.
///
/// Its map is drawn from `localserver/data/missions.json`, and with it what each square will give. Squares have numbers, row by row from 1.
class Mission {
public:
    explicit Mission(Account& account);

    bool isRunning() const;
    CampaignMission place() const;
    void begin(const CampaignMission& mission); ///< in place of an earlier one
    void end();
    Value record() const; ///< as the client reads it

    // The map.
    bool clear(int32_t position); ///< false when that can't be: nothing is there, or an enemy who hasn't been beaten
    bool explode(int32_t position);
    Value contentOf(int32_t position) const; ///< `gold`, `xp`, `upgrade`: what is there
    void collect(const Value& content);
    bool isDone() const; ///< no enemy is left, and no loot on a map that is seen

    // Its battles.
    struct Fight {
        int32_t position;
        double seconds; ///< that it has taken
    };
    std::string_view enemyAt(int32_t position) const; ///< "jeep", "tank", "mech", "boss" or ""
    const Value& enemysMechs(int32_t position);       ///< the same whenever he is met
    std::vector<BattleMech> enemysFighters(int32_t position);
    void weaken(int32_t position);                     ///< an enemy who stood near an explosion: he begins with fewer hit points
    void battleWon(int32_t position);                  ///< which may be cleared now
    int32_t beatenEnemy() const;                       ///< who hasn't been cleared yet, or 0
    void setBattle(double battleID, int32_t position); ///< that the client fights from now on
    std::optional<Fight> endBattle(double battleID);   ///< which can be ended once; nothing for one that isn't fought

    // The player's mechs.
    const Value& mechs() const { return _data["mechs"]; }
    const Value& wholeMechs() const { return _data["wholeMechs"]; }
    bool canFight() const;               ///< somebody is left to do it
    void takeValues(const Value& mechs); ///< that a client reports, or a battle has left
    void allowRepairs();                 ///< the next ones may be higher than the last
    bool useUpgrade(std::string_view code, uint32_t mechID);
    void leaveHitPoints(int32_t hitPoints);
    void repairMechs();
    void measureMechs();    ///< anew, as the client does when it is told of the mission: a premium account may have begun or ended
    void strengthenMechs(); ///< by what a premium account gives that has just been bought

private:
    std::string codeAt(int32_t position) const; // "" for nothing
    int32_t columns() const;
    void drawMap(const CampaignMission& mission);
    void hideRewards(const CampaignMission& mission);
    std::vector<Value> usefulUpgrades() const; // for the player's mechs

    Account& _account;
    Value& _data;
};
