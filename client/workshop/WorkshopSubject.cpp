/*
 * Ties a subject to its screen and asks for the shown mech at each call.
 */
#include "client/workshop/WorkshopSubject.h"

#include "client/workshop/KrScreenWorkshop.h"

WorkshopSubject::WorkshopSubject(KrScreenWorkshop& screen) : ScreenSubject(screen, "workshop"), workshop(screen) {}
KrMechStructure& WorkshopSubject::mech() const { return workshop.currentMechStructure(); }
