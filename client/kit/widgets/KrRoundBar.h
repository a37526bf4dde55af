/*
 * Shows or hides the cover of an empty ring; removeMe clears what the fill holder contains and
 * leaves the bar in its parent.
 */
#pragma once

#include "runtime/display/Clip.h"

/// A ring that fills clockwise.
class KrRoundBar final : public Clip {
public:
    void initialize() {}
    void fillBar(double ratio);
    void showEmptyCover() { mcEmptyCover.setVisible(true); }
    void hideEmptyCover() { mcEmptyCover.setVisible(false); }
    void removeMe() { mcFillHolder.removeChildren(); } ///< the filling

private:
    Clip& mcEmptyCover = child("mcEmptyCover");
    Clip& mcFillHolder = child("mcFillHolder");
};
