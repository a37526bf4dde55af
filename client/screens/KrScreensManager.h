#pragma once

#include "client/common/Singleton.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenRegistry.h"
#include "client/screens/ScreenTick.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Container.h"

class KrButton;
class KrClient;
class KrScreenBlack;
class KrScreenConfirmation;
class KrScreenTransitionsManager;
class KrScreensDirector;

/// Everything about screens, reached as `screensM`. What it holds itself is shown above all layers.
class KrScreensManager final : public Container,
                               public Singleton<KrScreensManager>,
                               public ScreenRegistry,   // which screens exist, and how others call them
                               public ScreenLayers,     // where they are shown
                               public ScreenTick,       // start-up, ticks and the clock
                               public ScreenNavigation, // between the areas
                               public ReturnToLogin,    // with nothing left of the player
                               public TouchDispatch,    // who gets a touch
                               public ButtonFactory,    // buttons from placeholders
                               public ScreenBitmaps {   // pictures of texts
public:
    static constexpr const char* CLIENT_READY = "krSCREENS_CLIENT_READY";
    static constexpr const char* TICK = "tick"; ///< after the screens have been stepped

    KrScreensManager();
    ~KrScreensManager() override;
    void initialize(KrClient& client);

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
