/*
 * Shows ranges on the field in two separate ways. Arrows are put into a holder given by the caller
 * and appear or vanish at once, while ground lines and borders are children of this object and
 * fade. displayRange only stores the wanted red range and starts the frame handler, which moves
 * each clip's alpha towards that range and stops when all have arrived. initialize must come
 * first, as it creates the clips that the other methods work on.
 */
#include "client/battle/field/KrActionRange.h"

#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/time/Timer.h"

namespace {
constexpr int32_t LINES_IN_STEP = 5, MAP_MAX_STEPS = 10;
constexpr double ALPHA_CHANGE_PER_FRAME = 0.25, ARROWS_ABOVE_FLOOR = 50;

bool isSkipped(const KrActionRange::Range& range, int32_t step) { return std::ranges::find(range.skipped, step) != range.skipped.end(); }
}

void KrActionRange::initialize(int32_t steps, double stepWidth, Container& arrowsHolder) {
    generateSingletonClassesPointers();
    stopEveryFrame(this, &KrActionRange::fadeOnFrame);
    // Has to run before the lists are cleared: the old arrows hang in the arrows' holder, where
    // removeChildren does not reach them. It also starts the frame handler again, which stops by
    // itself once it finds the new clips at alpha 0.
    hideMe();
    removeChildren();
    setTakesInput(false);
    setChildrenTakeInput(false);
    _stepsTotal = steps;
    _arrowsHolder = &arrowsHolder;
    const auto make = [this](std::string_view name, double x) {
        const auto clip = externalAssetsM->getAsset("general", name, 0, 0, true);
        clip->setX(x);
        clip->setAlpha(0);
        return clip;
    };
    for (auto* clips : {&_lines, &_borders, &_moveToStepArrows}) clips->clear();
    for (int32_t line = 0; line < steps * LINES_IN_STEP; ++line)
        _lines.push_back(make("mcActionRangeLine", line * stepWidth / LINES_IN_STEP));
    for (int32_t border = 0; border <= steps; ++border) _borders.push_back(make("mcActionRangeBorder", border * stepWidth));
    for (int32_t step = 0; step < std::min(steps, MAP_MAX_STEPS); ++step) {
        const auto arrow = make("mcGuideArrowHollow", (step + 0.5) * stepWidth);
        arrow->setY(-ARROWS_ABOVE_FLOOR);
        arrow->setAlpha(1);
        _moveToStepArrows.push_back(arrow);
    }
}

void KrActionRange::displayRange(const Range& range) {
    if (range.colour == "green") return displayArrows(range);
    _range = range;
    everyFrame(this, &KrActionRange::fadeOnFrame);
}

// Changes only the steps inside the range, so arrows from an earlier call stay until hideMe. The
// range is cut to the field: first step -2 with 5 steps covers steps 0 to 2.
void KrActionRange::displayArrows(const Range& range) {
    const int32_t end = std::min(range.firstStep + range.steps, int32_t(_moveToStepArrows.size()));
    for (int32_t step = std::max(0, range.firstStep); step < end; ++step) {
        const auto& arrow = _moveToStepArrows[size_t(step)];
        if (isSkipped(range, step))
            arrow->removeFromParent();
        else
            _arrowsHolder->addChild(arrow);
    }
}

void KrActionRange::hideMe() {
    for (const auto& arrow : _moveToStepArrows) arrow->removeFromParent();
    // An empty range off the field wants no line and no border, so the red ground fades out
    // instead of vanishing.
    displayRange({.firstStep = -1});
}

/// Stops by itself when nothing changes any more.
void KrActionRange::fadeOnFrame() {
    bool hasChanged = false;
    const auto fade = [&](const Ref<Clip>& clip, bool isWanted) {
        const double wanted = isWanted ? 1 : 0;
        if (clip->alpha() == wanted) return;
        hasChanged = true;
        if (!clip->parent()) addChild(clip);
        // A quarter is exact in binary, so four frames land on exactly 0 or 1 and the equality
        // test above can end the fade. A change such as 0.1 could miss it.
        clip->setAlpha(clip->alpha() + (isWanted ? ALPHA_CHANGE_PER_FRAME : -ALPHA_CHANGE_PER_FRAME));
        if (clip->alpha() <= 0) clip->removeFromParent();
    };
    const int32_t end = _range.firstStep + _range.steps;
    for (int32_t line = 0; line < int32_t(_lines.size()); ++line) {
        const int32_t step = line / LINES_IN_STEP;
        fade(_lines[size_t(line)], step >= _range.firstStep && step < end && !isSkipped(_range, step));
    }
    for (int32_t border = 0; border < int32_t(_borders.size()); ++border)
        fade(_borders[size_t(border)], (_range.leftBorder && border == _range.firstStep) || (_range.rightBorder && border == end));
    if (!hasChanged) stopEveryFrame(this, &KrActionRange::fadeOnFrame);
}
