#pragma once

#include "client/common/KrBaseClass.h"

#include <vector>

/// Marks steps of the field: red ground that a weapon reaches, and green arrows where a mech may go. The ground fades in and out.
class KrActionRange final : public KrBaseClass {
public:
    struct Range {
        int32_t firstStep = 0;
        int32_t steps = 0;
        std::vector<int32_t> skipped = {};
        bool leftBorder = false, rightBorder = false;
        std::string_view colour = "red";
    };

    void initialize(int32_t steps, double stepWidth, Container& arrowsHolder);
    void displayRange(const Range& range);
    void hideMe();

private:
    void displayArrows(const Range& range);
    void fadeOnFrame();

    int32_t _stepsTotal = 0;
    Range _range{.firstStep = -1};
    Ref<Container> _arrowsHolder;
    std::vector<Ref<Clip>> _lines, _borders, _moveToStepArrows;
};
