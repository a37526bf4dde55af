#include "client/mech/view/MechShutdown.h"

void MechShutdown::activateShutdown() { view.shutDownActive = true; }
void MechShutdown::deactivateShutdown(Answer<> ended) {
    view.shutDownActive = false;
    view.endOnNextTick("shutDown", std::move(ended));
}
void MechShutdown::activateOverheat(double, Answer<> ended) { view.endOnNextTick("overheat", std::move(ended)); }
void MechShutdown::activateDefeated() { unbuilt("KrMechView.activateDefeated"); }
void MechShutdown::shutDownHandler() {}
void MechShutdown::defeatedHandler() {}
void MechShutdown::overheatHandler() {}
