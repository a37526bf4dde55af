#pragma once

#include "runtime/value/Value.h"

class Fight;
class KrReplayAction;

/// What the server hears of a battle that the client has calculated: both sides' damage, and every action with the statuses after it.
class BattleReport {
public:
    void initialize(const Fight& fight); ///< for a new battle

    // After each calculation, in this order.
    void addBattleReportData(const Fight& fight, uint32_t playerItemID, int32_t damage); ///< the copy that was used, or 0
    void addBattleReportReplayAction(const Fight& fight, const KrReplayAction& action);
    void addBattleReportStatuses(const Fight& fight); ///< alone for the start of the battle

    int32_t getBattleReportNumberOfShotsFiredByComputer() const;
    const Value& value() const { return _report; }

private:
    Value _report = Value::object();
};
