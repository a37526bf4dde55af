#pragma once

#include "client/common/KrClip.h"

class KrBar;

/// A bar with its value as a number.
class KrBarAndText final : public KrClip {
public:
    KrBarAndText();
    void initialize(double value, double max, bool percent = true);

private:
    TextField& txtValue = child("txtValue");
    KrBar& mcBar;
};
