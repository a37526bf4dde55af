#pragma once

#include "client/items/KrDefaultItemProperty.h"

/// A figure with what a boost adds to it, which can go again.
class KrBoostCompleteItemProperty final : public KrDefaultItemProperty {
public:
    TextHolder* bonus() const { return txtBonus; }
};
