/*
 * Turns a clip's raw pointer events into DOWN, UP and HIT, which all pass one check at the moment
 * they happen.
 */
#include "client/kit/buttons/KrIntractable.h"

#include "client/screens/KrScreensDirector.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrIntractable> KR_INTRACTABLE; // an area to tap
}

KrIntractable::KrIntractable() {
    on(POINTER_DOWN, this, &KrIntractable::pressed);
    on(POINTER_UP, this, &KrIntractable::released);
    on(POINTER_CLICK, this, &KrIntractable::injectClick);
}

void KrIntractable::enableMe() {
    // Set before the hook, so isEnabled() already answers the new state there.
    _enabled = true;
    onEnableMe();
}

void KrIntractable::disableMe() {
    _enabled = false;
    onDisableMe();
}

void KrIntractable::dispatchIfAllowed(const char* type) {
    // An event that is held back is dropped, not repeated later.
    const bool isBlocked = !_ignoreScreensDirectorTasks && KrScreensDirector::isBusy();
    if (_enabled && !isBlocked && KrTutorialManager::gi()->isAllowedToClickOnClip(this)) dispatch(type);
}
