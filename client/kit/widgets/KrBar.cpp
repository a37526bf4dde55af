/*
 * Sets the width of the fill clip as a share of the sizer's width, at once or in steps per frame.
 * setFill stores the goal and starts step, which counts down the delay, moves the shown ratio
 * towards the goal and stops itself there.
 */
#include "client/kit/widgets/KrBar.h"

#include "runtime/display/Graphics.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrBar> KR_BAR;

constexpr double REACHED = 0.001;
constexpr double UNNOTICED = 1e-9; // between a ratio and the width that shows it
}

void KrBar::initialize(std::string_view colour, std::string_view direction) {
    if (!colour.empty()) mcFill.stopAt(colour);
    _direction = direction;
}

void KrBar::setFill(double ratio, bool animate, uint32_t delayFrames) {
    _fillRatio = std::clamp(ratio, 0.0, 1.0);
    _delayFrames = delayFrames;
    // Nothing to move, so no animation starts and the callback isn't called.
    if (std::abs(shownRatio() - _fillRatio) < UNNOTICED) return;
    if (animate)
        everyFrame(this, &KrBar::step);
    else
        show(_fillRatio);
}

void KrBar::show(double ratio) {
    mcFill.setWidth(mcFillSizer.width() * ratio);
    if (_direction == "right") mcFill.setX(mcFillSizer.x());
    // The fill grows from its left edge, so filling towards the left has to shift it until its
    // right edge meets the sizer's.
    if (_direction == "left") mcFill.setX(mcFillSizer.x() + mcFillSizer.width() - mcFill.width());
}

void KrBar::step() {
    if (_delayFrames > 0) {
        _delayFrames--;
        return;
    }
    const bool isSlow = _fillSpeed == FILL_SPEED_SLOW;
    const double shown = shownRatio(), left = _fillRatio - shown, linearStep = isSlow ? 0.01 : 0.02;
    // Cubic takes a share of what is left: from 0 to 1 at normal speed it shows 0.333, then 0.556.
    // Linear goes 0.02 a frame, thus 50 frames for the whole bar.
    const double next = shown + (_fillType == FILL_TYPE_CUBIC ? left / (isSlow ? 12 : 3) : std::clamp(left, -linearStep, linearStep));
    const bool isReached = std::abs(next - _fillRatio) < REACHED;
    // Shares of the rest alone would come ever closer without arriving. Stopping precedes the
    // callback, so that a setFill called from there can start a new run.
    if (isReached) stopEveryFrame(this, &KrBar::step);
    show(isReached ? _fillRatio : next);
    _fillChanged(next);
}

void KrBar::addSeparateorLines(double spacing) {
    if (_separatorLines) _separatorLines->removeFromParent();
    const Rect box = ownBounds();
    _separatorLines = make<Container>();
    auto& lines = _separatorLines->graphics().line(0, 0, 0.25);
    // Divided by the scale, which later stretches it again: 10 on a bar of scale 2 are 5 here. The
    // spacing must be above 0, or the loop wouldn't end.
    const double step = spacing / scaleX();
    for (double x = step; x < box.width; x += step) lines.moveTo(x, 0).lineTo(x, box.height);
    addChild(_separatorLines);
}
