#pragma once

#include "localserver/ServerArea.h"
#include "localserver/battle/BattleMech.h"
#include "localserver/clans/Clan.h"
#include "runtime/time/Loop.h"

/// The giant that a clan fights together. It comes for some days of the week. Its members first bring the tickets that it wants to see,
/// from missions; then each of them has some battles a day, and what is left of it after one is what the next one finds. When its days are
/// over, whoever has hurt it is paid by the place among them, also who has left the clan meanwhile. `clanBoss.json` has the numbers.
///
/// The clan keeps it as its `boss` (see ClanBoss.h).
class ClanBosses final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void addTo(Value& clanData, const ClanBoss& boss) const; ///< as clients read it, with what the clan's members have done
    void refresh(const Clan& clan);                          ///< pays for one whose days are over, and lets one come where none is
    void clanEnds(const Clan& clan);                         ///< nobody is left, but whoever has fought is paid

    // What players do.
    int32_t foundTickets(Account& account, int32_t tickets); ///< answers how many the clan wanted
    void startBattle(ClientLink& client, bool isOnServer);
    bool reportBattle(ClientLink& client, const Value& request); ///< one that the client has fought; false when it was none
    void collectCoins(ClientLink& client);

    // For its battles.
    struct Fight {
        double battleID = 0, start = 0;
        uint32_t clanID = 0;
        double bossStart = 0; ///< the first of its days: another may come meanwhile
        int32_t hitPoints = 0;
    };
    static BattleMech fighter(const ClanBoss& boss);
    static BattleMech playersMech(const Ref<Account>& account); ///< which hits it as hard as the player's skill allows
    /// Answers what counts of the damage: all of it, unless the boss has gone meanwhile.
    int32_t hit(const Fight& fight, uint32_t playerID, int32_t damage);
    Value resultFor(const Account& account, int32_t damage); ///< as clients read it

    void welcome(Account& account) override;
    void addInitialData(ClientLink& client, Value& message) override;
    void greet(ClientLink& client) override;
    void beginDay() override;
    /// "boss arrives" today, in all clans, or "boss arrives 2" days ago; "boss goes"; "boss wants 5" tickets, or "boss has 200" hit points
    /// left in the clans of those who are here; "boss waits": the others leave it alone.
    bool order(std::string_view verb, std::string_view text) override;

private:
    double start() const; ///< day on which the present one has come, or the last
    bool isHere() const;
    void refresh();
    void arrive(Clan& clan);
    void pay(Clan& clan);
    int32_t takeCoins(Account& account);    ///< those that wait; answers how many
    bool hasPeople(const Clan& clan) const; ///< not only made-up players
    uint32_t battlesLeft(const Account& account) const;
    void tellClan(const Clan& clan);

    // Made-up members play while somebody of their clan is there, and catch up on what they would have done before.
    void goOn();
    bool letOthersPlay(const Clan& clan);
    bool playForOne(const Clan& clan);

    Loop::CallId _others = 0;
    bool _othersWait = false;
};
