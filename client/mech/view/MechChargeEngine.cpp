#include "client/mech/view/MechChargeEngine.h"

void MechChargeEngine::createChargeEngine() { unbuilt("KrMechView.createChargeEngine"); }
void MechChargeEngine::activateChargeEngine(Answer<> first, Answer<> second) {
    view.endOnNextTick("chargeEngine", std::move(first));
    view.endOnNextTick("chargeEngine", std::move(second));
}
void MechChargeEngine::chargeHandler() {}
