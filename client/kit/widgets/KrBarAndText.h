#pragma once

#include "client/common/KrClip.h"
#include "client/kit/widgets/KrBar.h"

/// A bar with its value as a number.
class KrBarAndText final : public KrClip {
public:
    void initialize(double value, double max, bool percent = true);

private:
    TextField& txtValue = child("txtValue");
    KrBar& mcBar = child("mcBar");
};
