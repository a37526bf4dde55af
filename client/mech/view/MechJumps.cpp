#include "client/mech/view/MechJumps.h"

void MechJumps::activateCrouchBeforeJump(Answer<> ended) { view.endOnNextTick("crouchBeforeJump", std::move(ended)); }
void MechJumps::activateFireJump(double, Answer<> first, Answer<> second) {
    view.endOnNextTick("fireJump", std::move(first));
    view.endOnNextTick("fireJump", std::move(second));
}
void MechJumps::activeJumpJetAnimation(uint32_t) { unbuilt("KrMechView.activeJumpJetAnimation"); }
void MechJumps::crouchBeforeJumpHandler() {}
void MechJumps::fireJumpHandler() {}
