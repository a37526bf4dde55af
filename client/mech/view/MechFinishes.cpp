#include "client/mech/view/MechFinishes.h"

void MechFinishes::activateFinish1(double, Answer<> ended) { view.endOnNextTick("finish1", std::move(ended)); }
void MechFinishes::activateFinish7(uint32_t, double, Answer<> ended) { view.endOnNextTick("finish7", std::move(ended)); }
void MechFinishes::finishHandler() {}
