#include "client/mech/view/MechWalk.h"

void MechWalk::setWalkingParameters(double, double, Handler<>, double) { unbuilt("KrMechView.setWalkingParameters"); }
void MechWalk::walkForward(double, bool, Answer<> ended) { view.endOnNextTick("walkForward", std::move(ended)); }
void MechWalk::walkBackwards(double, bool, Answer<> ended) { view.endOnNextTick("walkBackwards", std::move(ended)); }
void MechWalk::activateLimping() { unbuilt("KrMechView.activateLimping"); }
void MechWalk::deactivateLimping() { unbuilt("KrMechView.deactivateLimping"); }
bool MechWalk::mechIsLimping() const { return unbuilt("KrMechView.mechIsLimping"); }
void MechWalk::activateWheelsAnimation() { unbuilt("KrMechView.activateWheelsAnimation"); }
void MechWalk::deactivateWheelsAnimation() { unbuilt("KrMechView.deactivateWheelsAnimation"); }
void MechWalk::walkingHandler() {}
void MechWalk::wheelsAnimationHandler() {}
