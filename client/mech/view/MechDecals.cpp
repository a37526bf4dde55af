#include "client/mech/view/MechDecals.h"

void MechDecals::addDamageDecals(double) { unbuilt("KrMechView.addDamageDecals"); }
void MechDecals::addDamageDecalsToSpecificItem(std::string_view, uint32_t, uint32_t) {
    unbuilt("KrMechView.addDamageDecalsToSpecificItem");
}
void MechDecals::initItemDamageDecals(std::string_view) { unbuilt("KrMechView.initItemDamageDecals"); }
