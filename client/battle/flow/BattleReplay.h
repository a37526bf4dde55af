#pragma once

#include "client/battle/BattleSubject.h"

class KrReplayAction;
struct KrReplayStatus;

/// Plays a past battle: every action with the values that were recorded after it. Nothing is calculated.
class BattleReplay final : public BattleSubject {
public:
    static constexpr int32_t REPLAY_COOLDOWN = 10; ///< ticks between two actions

    explicit BattleReplay(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void playReplayAction();            ///< the next one, after a moment
    void replayActionCooldownHandler(); ///< every tick
    void endReplay();

private:
    void readStatuses(const KrReplayAction& action);
    void readStatus(uint32_t side, const KrReplayAction& action, bool isSideOfTurn);
    void carryOut(const KrReplayAction& action);
    const KrReplayStatus& statusOf(uint32_t side) const; // after the last action
    int32_t cooldownAfter(const KrReplayAction& action) const;

    size_t _replayActionSlot = 0; // of the next action
    int32_t _replayActionCooldown = 0;
    bool _replayActionCooldownHandler = false;
};
