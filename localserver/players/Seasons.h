#pragma once

#include "localserver/ServerArea.h"
#include "runtime/time/Loop.h"

#include <map>

struct WorldPlayer;

/// Of the ladder, which everybody drops from with a new season: an account at its next visit. Who is made up climbs back, as far as the
/// week is good for it.
double shareToClimb(LocalServer& server, const WorldPlayer& player);

/// The seasons of the ladder, from one Monday to the next. Everybody who has been in the arena during one gets the boxes of the best rank,
/// once: at the next visit.
class Seasons final : public ServerArea {
public:
    explicit Seasons(LocalServer& server);
    void addInitialData(ClientLink& client, Value& message) override;
    bool order(std::string_view verb, std::string_view text) override; ///< "season 20": the seconds which it still lasts
    int32_t mechsOfTopRanks();                                         ///< every season the best fight with another number

    /// Pays for a season that has ended since the last visit, and answers the result as clients read it; absent without one. Who may not
    /// have heard of it, since the link ended too soon, hears of it again.
    Value resultFor(ClientLink& client);
    void leave(ClientLink& client) override;

private:
    Value settle(Account& account);
    void goOn();
    int32_t number(); ///< of the present one
    Loop::CallId _end = 0;
    std::map<const ClientLink*, Loop::CallId> _told; // and the moment from which they have surely heard it
};
