#pragma once

#include "client/screens/ScreenSubject.h"

class KrMechStructure;
class KrScreenWorkshop;

/// A subject of the workshop: `workshop.slots->refreshCategorySlots()` reaches another.
class WorkshopSubject : public ScreenSubject {
protected:
    explicit WorkshopSubject(KrScreenWorkshop& screen);
    KrMechStructure& mech() const; ///< the one that is shown

    KrScreenWorkshop& workshop;
};
