#include "client/mech/view/MechEquipping.h"

void MechEquipping::activateEquipmentAnimation(std::string_view, uint32_t, bool, uint32_t) {
    unbuilt("KrMechView.activateEquipmentAnimation");
}
void MechEquipping::activateUnequipAnimation(std::string_view, uint32_t, bool) { unbuilt("KrMechView.activateUnequipAnimation"); }
void MechEquipping::equipAnimationHandler() {}
void MechEquipping::unequipAnimationHandler() {}
