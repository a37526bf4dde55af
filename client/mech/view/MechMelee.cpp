#include "client/mech/view/MechMelee.h"

void MechMelee::activateSword(uint32_t, Answer<> ended, bool) { view.endOnNextTick("sword", std::move(ended)); }
void MechMelee::activateWand(uint32_t, Answer<> ended, bool) { view.endOnNextTick("wand", std::move(ended)); }
void MechMelee::activateStomp(Answer<> ended) { view.endOnNextTick("stomp", std::move(ended)); }
void MechMelee::swordHandler() {}
void MechMelee::wandHandler() {}
void MechMelee::stompHandler() {}
