#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/SparseList.h"
#include "runtime/value/Value.h"

/// The server's numbered battle messages. They are played strictly in order, one whenever the battle screen asks.
class BattleCalls final : public ManagerArea {
public:
    uint32_t currentBattleCall = 0; ///< the last one played
    void addBattleCallData(const Value& message);
    void excecuteBattleCall(); ///< the next one, if it has arrived
    bool isNextThere() const { return !_battleCalls[currentBattleCall + 1].isNothing(); }
    void resetBattleCalls(); ///< for a new battle on the server

private:
    void watchForGap();
    size_t _arrived = 0; // all calls up to this one
    SparseList<Value> _battleCalls;
};
