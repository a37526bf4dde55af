#include "client/battle/field/KrActionRange.h"

#include "runtime/display/Graphics.h"

namespace {
constexpr double HEIGHT = 26, GAP = 6, BORDER_WIDTH = 6, BORDER_HEIGHT = 70;
constexpr Colour RED = 0xFF4A2E, GREEN = 0x7CE04A;
}

void KrActionRange::initialize(int32_t steps, double stepWidth) {
    _steps = steps;
    _stepWidth = stepWidth;
    setTakesInput(false);
    hideMe();
}

void KrActionRange::displayRange(const Range& range) {
    const Colour colour = range.colour == "green" ? GREEN : RED;
    Graphics& drawing = graphics();
    drawing.clear();
    const int32_t end = std::min(_steps, range.firstStep + range.steps);
    for (int32_t step = std::max(0, range.firstStep); step < end; ++step)
        if (std::ranges::find(range.skipped, step) == range.skipped.end())
            drawing.fill(colour, 0.55).rect(step * _stepWidth + GAP, 0, _stepWidth - 2 * GAP, HEIGHT);
    const auto border = [&](double x) {
        drawing.fill(colour, 0.9).rect(x - BORDER_WIDTH / 2, HEIGHT - BORDER_HEIGHT, BORDER_WIDTH, BORDER_HEIGHT);
    };
    if (range.leftBorder) border(range.firstStep * _stepWidth);
    if (range.rightBorder) border(end * _stepWidth);
    setVisible(true);
}

void KrActionRange::hideMe() { setVisible(false); }
