#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Container.h"

/// What every button has in common: whether it can be clicked now, its overlays, sounds and handlers.
///
/// As a rule a button is found by the touch dispatch, which calls the screen's handler by name and the steps below. Outside of phone mode
/// it listens to its hit area itself. It is never shown: the tutorial names it as the only thing that may be clicked.
class KrButtonCore final : public Container {
public:
    struct Handlers {
        Handler<> click, down, up, over, out;
    };

    void initialize(const Ref<Container>& hitArea, Handlers handlers, bool runAsMobile);
    void removeMe();

    bool isButtonClickable() const; ///< enabled, and neither the tutorial nor the screens director is in the way
    bool isButtonEnabled() const { return _enabled; }
    void enableMe();
    void disableMe(bool showOverlay);
    void ignoreScreensDirectorTasks() { _ignoreScreensDirectorTasks = true; } ///< for good

    void hitAreaMouseDownSub(); ///< looks and sounds pressed
    void hitAreaMouseUpSub();

    void addAllListeners();
    void removeAllListeners();
    void addMouseOverListerner(Handler<> over);
    void addMouseOutListerner(Handler<> out);
    void enableMouseUpWhileDisabled() { _enableMouseUpWhileDisabled = true; }
    void enableMouseOverAndOutWhileDisabled() { _enableMouseOverAndOutWhileDisabled = true; }
    void activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound);

    // Overlays, hidden until they apply. The first two can be set only after `initialize`. `changed` hears whether the overlay is shown.
    void setSelectedEffect(const Ref<Container>& overlay, Handler<bool> changed = {});
    void setMouseOverEffect(const Ref<Container>& overlay);
    void setDisabledEffect(const Ref<Container>& overlay, Handler<bool> changed = {});
    void removeSelectedEffect() { _selectedEffect.show(false); }
    void addDisabledEffect() { _disabledEffect.show(true); }
    void removeDisabledEffect() { _disabledEffect.show(false); }
    void enableMouseOverEffect() { _mouseOverEffectEnabled = true; }
    void disableMouseOverEffect() { _mouseOverEffectEnabled = false; }
    void enableMouseDownEffect() { _mouseDownEffectEnabled = true; }
    void disableMouseDownEffect() { _mouseDownEffectEnabled = false; }

private:
    struct Overlay {
        Ref<Container> clip;
        Handler<bool> changed;
        void show(bool visible) const;
    };

    void listen(const char* type, void (KrButtonCore::*method)());
    void clicked();
    void mouseOver();
    void mouseOut();
    bool isBlockedByDirector() const;
    bool isInitialized(const char* caller) const;

    Ref<Container> _mouseHitArea;
    Handlers _handlers;
    Handler<> _clickSound, _rolloverSound;
    Overlay _selectedEffect, _mouseOverEffect, _disabledEffect;
    bool _initialized = false;
    bool _enabled = false;
    bool _runAsMobile = true;
    bool _ignoreScreensDirectorTasks = false;
    bool _mouseDownEffectEnabled = true;
    bool _mouseOverEffectEnabled = true;
    bool _enableMouseUpWhileDisabled = false;
    bool _enableMouseOverAndOutWhileDisabled = false;
};
