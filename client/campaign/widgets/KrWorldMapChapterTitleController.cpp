/*
 * Slides one banner, made once and used again, between a hidden and a shown height. A click or the
 * delay sends it back; _hiding holds that pending call, and showing, hiding or removing the banner
 * cancels it first.
 */
#include "client/campaign/widgets/KrWorldMapChapterTitleController.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

KrWorldMapChapterTitleController::KrWorldMapChapterTitleController(Container& holder, double x, double shownY, double hiddenY)
    : _holder(holder), _shownY(shownY), _hiddenY(hiddenY) {
    _title->setPosition(x, hiddenY);
}

void KrWorldMapChapterTitleController::showTitle(std::string_view text, double hideDelay) {
    cancel(std::exchange(_hiding, 0)); // of the title before
    if (!_title->parent()) _holder.addChild(_title);
    _title->setTitleText(text);
    _title->on(POINTER_CLICK, this, &KrWorldMapChapterTitleController::hideTitle);
    _hideDelay = hideDelay;
    slideTo(_shownY, &KrWorldMapChapterTitleController::arrived);
}

void KrWorldMapChapterTitleController::arrived() {
    // The delay counts from the arrival: with 3, the banner leaves 3.25 seconds after showTitle.
    if (_hideDelay > 0) _hiding = after(_hideDelay, this, &KrWorldMapChapterTitleController::hideTitle);
}

void KrWorldMapChapterTitleController::hideTitle() {
    cancel(std::exchange(_hiding, 0));
    _title->removeListenersOf(this);
    slideTo(_hiddenY, &KrWorldMapChapterTitleController::gone);
}

void KrWorldMapChapterTitleController::slideTo(double y, void (KrWorldMapChapterTitleController::*ended)()) {
    tween(*_title, this).seconds(0.25).to(Y, y).then(this, ended);
}

void KrWorldMapChapterTitleController::removeMe() {
    // Unlike hideTitle, which leaves the banner in the holder, this takes it out at once, even in
    // the middle of a slide.
    cancel(std::exchange(_hiding, 0));
    stopTweens(*_title);
    _title->removeFromParent();
}
