#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Singleton.h"
#include "client/screens/ScreenRegistry.h"
#include "runtime/display/Container.h"

class ButtonFactory;
class KrButton;
class KrClient;
class KrScreenBlack;
class KrScreenConfirmation;
class KrScreenTransitionsManager;
class KrScreensDirector;
class ReturnToLogin;
class ScreenBitmaps;
class ScreenLayers;
class ScreenNavigation;
class ScreenTick;
class TouchDispatch;

/// Everything about screens, reached as `screensM`. What it holds itself is shown above all layers.
class KrScreensManager final : public Container,
                               public Singleton<KrScreensManager>,
                               public ManagerOfAreas,
                               public ScreenRegistry { // which screens exist, and how others call them
public:
    static constexpr const char* CLIENT_READY = "krSCREENS_CLIENT_READY";
    static constexpr const char* TICK = "tick"; ///< after the screens have been stepped

    KrScreensManager();
    ~KrScreensManager() override;
    void initialize(KrClient& client);

    const Ref<ScreenLayers> screenLayers;         ///< where screens are shown
    const Ref<ScreenTick> screenTick;             ///< start-up, ticks and the clock
    const Ref<ScreenNavigation> screenNavigation; ///< between the areas of the game
    const Ref<ReturnToLogin> returnToLogin;       ///< with nothing left of the player
    const Ref<TouchDispatch> touchDispatch;       ///< who gets a touch
    const Ref<ButtonFactory> buttonFactory;       ///< buttons from placeholders
    const Ref<ScreenBitmaps> screenBitmaps;       ///< pictures of texts

    Weak<KrClient> clientPointer;
    Ref<KrScreensDirector> screensDirector;

    // A button above everything that opens the debugger screen. Whoever may use it makes it visible.
    Ref<KrButton> btnDebugger;
    void createDebuggerButton();
    void debuggerClicked();

    // Screens that are always there once the libraries are loaded.
    Ref<KrScreenConfirmation> screenConfirmation() const;
    Ref<KrScreenBlack> screenBlack() const;
    Ref<KrScreenTransitionsManager> screenTransitionsManager() const;
};
