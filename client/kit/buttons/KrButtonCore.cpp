/*
 * Decides whether a button reacts, and shows its overlays and plays its sounds when it does.
 * Outside of phone mode the listeners on the hit area lead here; in phone mode `listen` registers
 * nothing and the press and release steps are called from outside. Each step first asks whether
 * the screens director is busy, then whether the button is enabled, while the click also asks the
 * tutorial. Overlays report each change to their owner, which can move or fade its own parts along
 * with them.
 */
#include "client/kit/buttons/KrButtonCore.h"

#include "client/screens/KrScreensDirector.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/input/PointerEvent.h"

void KrButtonCore::initialize(const Ref<Container>& hitArea, Handlers handlers, bool runAsMobile) {
    _mouseHitArea = hitArea;
    _handlers = std::move(handlers);
    _runAsMobile = runAsMobile;
    _enabled = true;
    _initialized = true;
    // Needs the hit area, the handlers and the mode set above. Only events with a handler get a
    // listener here; the overlays add their own later.
    addAllListeners();
}

void KrButtonCore::removeMe() {
    // Has to come before the hit area is let go, through which the listeners are found.
    removeAllListeners();
    _mouseHitArea = nullptr;
    removeFromParent();
}

// Listeners.

void KrButtonCore::listen(const char* type, void (KrButtonCore::*method)()) {
    if (!_runAsMobile) _mouseHitArea->on(type, this, method);
}

void KrButtonCore::addAllListeners() {
    if (_handlers.click) listen(POINTER_CLICK, &KrButtonCore::clicked);
    if (_handlers.down) listen(POINTER_DOWN, &KrButtonCore::hitAreaMouseDownSub);
    if (_handlers.up) listen(POINTER_UP, &KrButtonCore::hitAreaMouseUpSub);
    if (_handlers.over) listen(POINTER_ROLL_OVER, &KrButtonCore::mouseOver);
    if (_handlers.out) listen(POINTER_ROLL_OUT, &KrButtonCore::mouseOut);
}

void KrButtonCore::removeAllListeners() {
    if (_mouseHitArea) _mouseHitArea->removeListenersOf(this);
}

void KrButtonCore::addMouseOverListerner(Handler<> over) {
    // In phone mode the handler isn't even stored.
    if (_runAsMobile) return;
    _handlers.over = std::move(over);
    listen(POINTER_ROLL_OVER, &KrButtonCore::mouseOver);
}

void KrButtonCore::addMouseOutListerner(Handler<> out) {
    if (_runAsMobile) return;
    _handlers.out = std::move(out);
    listen(POINTER_ROLL_OUT, &KrButtonCore::mouseOut);
}

void KrButtonCore::activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound) {
    _clickSound = std::move(clickSound);
    _rolloverSound = std::move(rolloverSound);
}

// Whether it can be used.

bool KrButtonCore::isBlockedByDirector() const { return !_ignoreScreensDirectorTasks && KrScreensDirector::isBusy(); }

bool KrButtonCore::isButtonClickable() const {
    return KrTutorialManager::gi()->isAllowedToClickOnClip(this) && !isBlockedByDirector() && _enabled;
}

void KrButtonCore::enableMe() {
    _enabled = true;
    removeDisabledEffect();
}

void KrButtonCore::disableMe(bool showOverlay) {
    // Only the change from enabled to disabled can show the overlay. After disableMe(false), a
    // disableMe(true) adds none until the button has been enabled again.
    if (std::exchange(_enabled, false) && showOverlay) addDisabledEffect();
}

// What the pointer does.

void KrButtonCore::clicked() {
    if (isButtonClickable()) _handlers.click();
}

void KrButtonCore::hitAreaMouseDownSub() {
    // The tutorial isn't asked here, so a button that it holds back can still look and sound
    // pressed without being clicked.
    if (isBlockedByDirector() || !_enabled) return;
    _handlers.down();
    if (_mouseDownEffectEnabled) _selectedEffect.show(true);
    _clickSound();
}

void KrButtonCore::hitAreaMouseUpSub() {
    if (isBlockedByDirector()) return;
    // The handler depends on the button being enabled, or on the exception for disabled ones; the
    // overlay below goes either way, so a button disabled while pressed doesn't stay down.
    if (_enabled || _enableMouseUpWhileDisabled) _handlers.up();
    removeSelectedEffect();
}

void KrButtonCore::mouseOver() {
    if (isBlockedByDirector() || !(_enabled || _enableMouseOverAndOutWhileDisabled)) return;
    _handlers.over();
    if (_mouseOverEffectEnabled) _mouseOverEffect.show(true);
    _rolloverSound();
}

void KrButtonCore::mouseOut() {
    if (isBlockedByDirector()) return;
    if (_enabled || _enableMouseOverAndOutWhileDisabled) _handlers.out();
    // Hidden for a disabled button, too, which may have been disabled with the pointer on it.
    _mouseOverEffect.show(false);
    removeSelectedEffect();
}

// Overlays.

void KrButtonCore::Overlay::show(bool visible) const {
    // `changed` hears real changes only: showing an overlay twice calls it once, and a missing
    // overlay never calls it.
    if (!clip || clip->isVisible() == visible) return;
    clip->setVisible(visible);
    changed(visible);
}

bool KrButtonCore::isInitialized(const char* caller) const {
    if (!_initialized) OvLogger::log("KrButtonCore >> cannot call " + std::string(caller) + "() before initialize()");
    return _initialized;
}

void KrButtonCore::setSelectedEffect(const Ref<Container>& overlay, Handler<bool> changed) {
    if (!isInitialized("setSelectedEffect")) return;
    // Set directly and not through show(), so `changed` isn't called for this starting state.
    overlay->setVisible(false);
    _selectedEffect = {overlay, std::move(changed)};
    // The overlay needs these events even if there are no handlers for them. Rolling out counts as
    // well, as the release may then happen elsewhere.
    listen(POINTER_DOWN, &KrButtonCore::hitAreaMouseDownSub);
    listen(POINTER_UP, &KrButtonCore::hitAreaMouseUpSub);
    listen(POINTER_ROLL_OUT, &KrButtonCore::mouseOut);
}

void KrButtonCore::setMouseOverEffect(const Ref<Container>& overlay) {
    if (!isInitialized("setMouseOverEffect")) return;
    overlay->setVisible(false);
    _mouseOverEffect = {overlay, {}};
    listen(POINTER_ROLL_OVER, &KrButtonCore::mouseOver);
    listen(POINTER_ROLL_OUT, &KrButtonCore::mouseOut);
}

void KrButtonCore::setDisabledEffect(const Ref<Container>& overlay, Handler<bool> changed) {
    overlay->setVisible(false);
    _disabledEffect = {overlay, std::move(changed)};
}
