#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenInspectPlayer;
struct InspectionNotes;

/// What a tab shows of the player who is inspected.
class InspectionTab : public ScreenSubject {
public:
    virtual void show() = 0; ///< or asks the server, which leads here again
    virtual void hide() {}
    virtual void rowTapped(int64_t) {} ///< of its list
    virtual void step() {}             ///< every tick while it is shown

protected:
    explicit InspectionTab(KrScreenInspectPlayer& screen);
    InspectionNotes& notes() const; ///< who is inspected, and what is known

    KrScreenInspectPlayer& inspection;
};
