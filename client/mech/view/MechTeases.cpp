#include "client/mech/view/MechTeases.h"

void MechTeases::activateTease(uint32_t number, Answer<> ended, bool) {
    view.endOnNextTick("tease" + std::to_string(number), std::move(ended));
}
void MechTeases::stop() {}
void MechTeases::teaseHandler() {}
