#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Clip.h"

/// A slider. It reports 0 to 1, or whole numbers.
class KrScrollerNew final : public Clip {
public:
    KrScrollerNew();
    void setWholeNumbers(uint32_t highest); ///< reports 0 to that; 0 for fractions
    void setCallback(Handler<double> changed);
    void resetSelection(uint32_t wholeNumber = 0); ///< tells nobody
    void disableMe();                              ///< for good

private:
    void followPointer();
    void refreshFill();

    Clip& mcScrollerButton = child("mcScrollerButton");
    Clip& mcMouseHitArea = child("mcMouseHitArea");
    Clip& mcScrollerRange = child("mcScrollerRange");
    Clip* mcFill = optionalChild("mcFill");
    Handler<double> _changed;
    uint32_t _wholeNumbers = 0;
};
