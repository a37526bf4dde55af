#pragma once

#include "runtime/time/Loop.h"
#include "runtime/value/Value.h"

class Account;
class LocalServer;

/// The seasons of the ladder, from one Monday to the next. Everybody who has been in the arena during one gets the boxes of the best rank,
/// once: at the next visit.
class Seasons final : public Object {
public:
    explicit Seasons(LocalServer& server);
    void endIn(double seconds);
    int32_t mechsOfTopRanks(); ///< every season the best fight with another number

    /// Pays for a season that has ended since the last visit, and answers the result as clients read it; absent without one.
    Value settle(Account& account);

private:
    void goOn();
    int32_t number(); ///< of the present one
    LocalServer& _server;
    Loop::CallId _end = 0;
};
