#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Clip.h"

/// A slider. It reports 0 to 1, or whole numbers.
class KrScrollerNew final : public Clip {
public:
    KrScrollerNew();
    void setWholeNumbers(uint32_t highest) { _wholeNumbers = highest; } ///< reports 0 to that; 0 for fractions
    void setCallback(Handler<double> changed);                          ///< begins to listen, too
    void resetSelection(uint32_t wholeNumber = 0);                      ///< tells nobody
    void disableMe();                                                   ///< for good

private:
    void pressed();
    void released();
    void followPointer();
    void stopListening();
    void moveKnob(double position);
    void moveKnobToPointer();
    double position() const; // 0 to 1
    double wholeNumber() const;

    Clip& mcScrollerButton = child("mcScrollerButton");
    Clip& mcMouseHitArea = child("mcMouseHitArea");
    Clip& mcScrollerRange = child("mcScrollerRange");
    Clip* mcFill = optionalChild("mcFill");
    Ref<Container> _fillMask;
    Handler<double> _changed;
    uint32_t _wholeNumbers = 0;
};
