#include "client/mech/view/MechHits.h"

void MechHits::setBumpParameters(double, double) { unbuilt("KrMechView.setBumpParameters"); }
void MechHits::activateBumpAnimation(bool) { unbuilt("KrMechView.activateBumpAnimation"); }
void MechHits::setGetHitParameters(double, double) { unbuilt("KrMechView.setGetHitParameters"); }
void MechHits::activateGetHitAnimation(bool, bool, bool) { unbuilt("KrMechView.activateGetHitAnimation"); }
void MechHits::activateGetPushedAnimation(bool) { unbuilt("KrMechView.activateGetPushedAnimation"); }
void MechHits::bumpAnimationHandler() {}
void MechHits::getHitAnimationHandler() {}
void MechHits::getPushedAnimationHandler() {}
