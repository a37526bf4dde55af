#pragma once

#include "client/battle/BattleSubject.h"

struct ComputerAction;

/// Plays the opponent where the server doesn't, and the user's own side on autopilot: one action each time it is asked. What it chooses is
/// in rules/ComputerChoice.h.
class KrComputerManager final : public BattleSubject {
public:
    explicit KrComputerManager(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override { stopMe(); }

    void executeTurn(uint32_t playerID); ///< whose turn it is; a bot takes its time
    void stopMe() { ++_decision; }       ///< it won't play what it is waiting for
    void refuse() { _isRefused = true; } ///< what it chose, as the server would again: it rests for one action instead

private:
    void play(const ComputerAction& action);
    uint32_t _decision = 0; // the last one, which may still wait
    bool _isRefused = false;
};
