#pragma once

#include "client/common/KrBaseClass.h"

#include <vector>

/// Marks steps on the floor: red ones that a weapon reaches, green ones that a mech may go to.
class KrActionRange final : public KrBaseClass {
public:
    struct Range {
        int32_t firstStep = 0;
        int32_t steps = 0;
        std::vector<int32_t> skipped = {};
        bool leftBorder = false, rightBorder = false;
        std::string_view colour = "red";
    };

    void initialize(int32_t steps, double stepWidth);
    void displayRange(const Range& range);
    void hideMe();

private:
    int32_t _steps = 0;
    double _stepWidth = 0;
};
