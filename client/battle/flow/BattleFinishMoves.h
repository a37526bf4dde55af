#pragma once

#include "client/battle/BattleSubject.h"

class KrMechBattleData;

/// The show piece that may end a battle: the defeated mech waits, and the player chooses how it goes. It changes nothing in the result.
class BattleFinishMoves final : public BattleSubject {
public:
    static constexpr uint32_t FINISH_MOVES_FREQUENCY = 4; ///< so many online battles until the next

    explicit BattleFinishMoves(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void setAllowFinishMoves();                ///< at the battle's start
    void awaitFinishMove();                    ///< the last blow has fallen
    void showFinishMovesInterface();           ///< when the title has played
    void activateFinishMove(uint32_t kind);    ///< 1 to 8; 0 goes on with the chosen one when its mech has moved
    void finish8AnimationEnded() { strike(); } ///< by the drone
    void stompFinishAnimDone();
    void showPostFinishMoveAnnouncer();
    bool isFinishMoveActive() const { return allowFinishMoves || _finishMoveID > 0; }

    bool allowFinishMoves = false;
    bool waitingForFinishMove = false;

private:
    bool isAllowedAgainstComputer() const;
    void megaJump();
    void megaTeleport();
    void harpoonOverheat();
    void chargeOverheat();
    void flameOverheat();
    void sword();
    void drone();
    void moveMechBeforeFinish();
    void strike();                        // the blow, and the end
    void overheat(int32_t ticks);         // the defeated mech shakes, and goes
    void defeat(uint32_t delayTicks = 0); // the end of every kind
    void followLanding();

    Ref<KrMechBattleData> attacker() const, defender() const;
    uint32_t _finishMoveID = 0;
};
