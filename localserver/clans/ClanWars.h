#pragma once

#include "localserver/ServerArea.h"
#include "localserver/clans/ClanWar.h"

struct Clan;
struct WarAttack;

/// The wars between clans, week by week. On the first days players join with three mechs that will defend their clan; then clans that are
/// about as strong are set against each other for two rounds. Made-up players join and attack in their own time, by real battles.
///
/// There are wars only where people are. Whoever comes back after a while finds his last one fought out.
class ClanWars final : public ServerArea {
public:
    using ServerArea::ServerArea;

    // What players do; false where it can't be.
    enum class Joining { Done, NotReady, TooLate, NotAllowed };
    Joining join(Account& account, const Value& mechs);                  ///< lists of the player's own copies, slot by slot
    bool attack(ClientLink& client, uint32_t defenderID, Value message); ///< which tells the client of the battle
    void attackEnded(const WarAttack& attack, uint32_t score);
    void attackIsOver();                           ///< without a score; `attackEnded` knows it
    void attackCalledOff(const WarAttack& attack); ///< the player may attack once more
    void collectReward(Account& account);

    struct Reward {
        int32_t clanCoins = 0;
        Value box;
    };
    /// For a clan of that standing and a member's score, without his skills. Clients foresee it by a table of their own.
    static Reward rewardFor(uint32_t ladderProgress, uint32_t score, bool hasWon);

    Value warData(uint32_t playerID) const;          ///< as clients read it; absent for a player without a clan
    void addNews(uint32_t playerID, Value& message); ///< what others have done since the player's login
    void tellOthers(uint32_t clanID, uint32_t doerID) const;

    void welcome(Account& account) override;
    void addInitialData(ClientLink& client, Value& message) override;
    void beginDay() override { catchUp(); }

private:
    void describe(uint32_t playerID, Value& message) const;
    void catchUp(); // to this moment; it is early enough when somebody looks
    bool isAttackUnderWay() const;
    void endWeek(int32_t week);
    void begin(int32_t week);
    void fight(const std::string& name, double until); // what made-up players do
    void settle(const ClanWar& war);
    void pay(Account& account, const ClanWar& war, size_t side);

    bool hasPeople(const Clan& clan) const;
    std::vector<ClanWar::Fighter> joined(const Clan& clan, int32_t week, double until) const;
    ClanWar::Side sideFor(const Clan& clan, int32_t week) const;
    std::string warOf(uint32_t clanID) const; // the name of its record; "" when it has none
    ClanWar read(std::string_view name) const;
};
