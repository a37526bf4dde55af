#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class Fight;
class KrReplayAction;

/// What the server hears of a battle that the client has calculated: both sides' damage, and every action with the statuses after it.
class BattleReport {
public:
    void initialize(const Fight& fight); ///< for a new battle

    // After each calculation, in this order.
    void addBattleReportData(const Fight& fight, uint32_t playerItemID, int32_t damage); ///< the copy that was used, or 0
    void addBattleReportReplayAction(const Fight& fight, const Ref<KrReplayAction>& action);
    void addBattleReportStatuses(const Fight& fight); ///< alone for the start of the battle

    int32_t getBattleReportNumberOfShotsFiredByComputer() const;
    Value value() const; ///< empty for battles that the server needs no report of

private:
    Value _report = Value::object(), _playerDamage = Value::list(), _opponentDamage = Value::list();
    std::string _replay, _status1, _status2;
    bool _isKept = false;
};
