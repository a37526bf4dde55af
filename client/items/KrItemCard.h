#pragma once

#include "client/common/KrBaseClass.h"

/// A card out of an item box, around its origin.
class KrItemCard : public KrBaseClass {
public:
    // Its size, whatever moves on it.
    double fixedWidth() const { return hitArea().width(); }
    double fixedHeight() const { return hitArea().height(); }

private:
    Node& hitArea() const { return child("mcMouseHitArea"); }
};
