/*
 * Turns a pointer held on the hit area into a knob position and a number. A press starts
 * followPointer on every frame, which moves the knob and reports through _changed; a release ends
 * that and lets the knob settle. Knob and fill agree because both are placed in moveKnob. Nothing
 * listens until setCallback has run, and after a removal from the display it has to run again.
 */
#include "client/kit/widgets/KrScrollerNew.h"

#include "client/screens/KrScreensDirector.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrScrollerNew> KR_SCROLLER_NEW;
}

KrScrollerNew::KrScrollerNew() {
    on("removed", this, &KrScrollerNew::stopListening);
    if (!mcFill) return;
    _fillMask = make<Container>();
    _fillMask->graphics().fill(0).rect(mcFill->ownBounds());
    mcFill->addChild(_fillMask);
    mcFill->setMask(_fillMask.get());
}

void KrScrollerNew::setCallback(Handler<double> changed) {
    _changed = std::move(changed);
    mcMouseHitArea.on(POINTER_DOWN, this, &KrScrollerNew::pressed);
    mcMouseHitArea.on(POINTER_UP, this, &KrScrollerNew::released);
    mcMouseHitArea.on(POINTER_UP_OUTSIDE, this, &KrScrollerNew::released);
}

void KrScrollerNew::stopListening() {
    mcMouseHitArea.removeListenersOf(this);
    stopEveryFrame(this, &KrScrollerNew::followPointer);
}

void KrScrollerNew::disableMe() {
    setAlpha(0.5);
    stopListening();
}

// The highest whole number has to be set before this, as with 0 the knob goes to the start
// whatever is asked.
void KrScrollerNew::resetSelection(uint32_t wholeNumber) { moveKnob(_wholeNumbers > 0 ? double(wholeNumber) / _wholeNumbers : 0); }

void KrScrollerNew::pressed() {
    if (!KrScreensDirector::isBusy()) everyFrame(this, &KrScrollerNew::followPointer);
}

void KrScrollerNew::released() {
    if (KrScreensDirector::isBusy()) return;
    stopEveryFrame(this, &KrScrollerNew::followPointer);
    if (_wholeNumbers > 0)
        moveKnob(wholeNumber() / _wholeNumbers);
    else
        moveKnobToPointer();
}

void KrScrollerNew::followPointer() {
    moveKnobToPointer();
    _changed(_wholeNumbers > 0 ? wholeNumber() : position());
}

double KrScrollerNew::position() const { return (mcScrollerButton.x() - mcScrollerRange.x()) / mcScrollerRange.width(); }

// Rounds to the nearest: with 4 as the highest, position 0.6 gives floor(2.9), so 2, and on
// release the knob settles at 2 / 4 = 0.5.
double KrScrollerNew::wholeNumber() const { return std::floor(position() * _wholeNumbers + 0.5); }

void KrScrollerNew::moveKnobToPointer() { moveKnob((fromGlobal(stage()->pointer()).x - mcScrollerRange.x()) / mcScrollerRange.width()); }

void KrScrollerNew::moveKnob(double position) {
    position = std::clamp(position, 0.0, 1.0);
    mcScrollerButton.setX(mcScrollerRange.x() + position * mcScrollerRange.width());
    if (_fillMask) _fillMask->setScaleX(position);
}
