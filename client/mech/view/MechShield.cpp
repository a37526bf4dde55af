#include "client/mech/view/MechShield.h"

void MechShield::activateShield_mobile(std::string_view) { unbuilt("KrMechView.activateShield_mobile"); }
void MechShield::deactivateShield_mobile() { unbuilt("KrMechView.deactivateShield_mobile"); }
void MechShield::shieldHandler() {}
