#pragma once

#include "client/battle/BattleSubject.h"

class KrMechView;

/// Walking, jumping, stomping, and being pushed. Where a mech may go is in rules/MovementRules.h.
class BattleMovement final : public BattleSubject {
public:
    explicit BattleMovement(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void walkLeftClicked() { walkJumpClickedSub("walk", "left"); }
    void walkRightClicked() { walkJumpClickedSub("walk", "right"); }
    void jumpLeftClicked() { walkJumpClickedSub("jump", "left"); }
    void jumpRightClicked() { walkJumpClickedSub("jump", "right"); }
    void walkJumpClickedSub(std::string_view motionType, std::string_view direction); ///< as far as the leg goes
    void moveMechToStep(std::string_view motionType, int32_t targetStep);
    void moveMechToStepLocally(std::string_view motionType, int32_t targetStep); ///< the server's step
    void moveMechToStepLocallySub(std::string_view motionType, int32_t targetStep);
    void moveMechToStepSuccess(std::string_view motionType, int32_t targetStep); ///< the server's step
    void mechWalkingHandler();                                                   ///< every tick, as the next
    void mechJumpingHandler();
    bool isJumping() const { return _motion.isJumping; }

    void stompClicked();
    void stompRegularAnimDone();

    struct Push {
        uint32_t pusherID, pushedID;
        int32_t steps;                                 ///< less than 0 pulls
        std::optional<int32_t> pushedStep, pusherStep; ///< else where they are shown
        bool refreshView = true, animate = true;
    };
    int32_t pushMech(const Push& push); ///< answers the steps that it has moved, with their sign
    void pushAnimEnded(bool refreshView);
    bool pushAnimEndedActionPerformed = false; ///< the action ends with the next push

    // The view goes out while the player chooses a step.
    void activateManualZoomOut();
    void teleportCanceled();

    void endWithPush();                   ///< the action, at once when nobody is pushed
    void refreshView(int32_t ticks = 16); ///< the camera follows the mechs that long

private:
    void walk(KrMechView& view, int32_t steps);
    void jump(KrMechView& view, int32_t steps);
    void arrive();
    void walkJumpAnimDone();
    struct Motion {
        double ticks = 0, ticksMax = 0, xPerTick = 0, speed = 1;
        bool isWalking = false, isJumping = false, isOnWheels = false;
    } _motion;
};
