#include "client/mech/view/MechHarpoon.h"

void MechHarpoon::launchHarpoon(std::string_view, double, double, std::string_view, const Ref<KrMechBattleData>&, Answer<> first,
                                Answer<> second) {
    view.endOnNextTick("launchHarpoon", std::move(first));
    view.endOnNextTick("launchHarpoon", std::move(second));
}
void MechHarpoon::harpoonHandler() {}
