#pragma once

#include "client/battle/BattleSubject.h"

/// The show piece that may end a battle: the defeated mech waits, and the player chooses how it goes.
class BattleFinishMoves final : public BattleSubject {
public:
    static constexpr uint32_t FINISH_MOVES_FREQUENCY = 4; ///< so many online battles until the next

    explicit BattleFinishMoves(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void setAllowFinishMoves(); ///< at the battle's start
    void showFinishMovesInterface();
    void activateFinishMove(uint32_t kind); ///< 1 to 8
    void finish8AnimationEnded();           ///< by the drone
    void stompFinishAnimDone();
    void showPostFinishMoveAnnouncer();
    bool isFinishMoveActive() const { return allowFinishMoves || _finishMoveID > 0; }

    void activateFinishBackgroundDarkness();
    void finishBackgroundDarknessHandler(); ///< every tick

    bool allowFinishMoves = false;
    bool waitingForFinishMove = false;

private:
    uint32_t _finishMoveID = 0;
};
