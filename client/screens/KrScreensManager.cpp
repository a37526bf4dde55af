/*
 * Sets up the object that owns the helpers for layers, ticks, navigation, logout, touches, buttons
 * and text pictures, and connects them to the client. The constructor creates the helpers and
 * publishes itself as `screensM`, through which they reach each other. `initialize` then links the
 * client and starts the loading of assets, whose result goes to the tick helper. Code that needs
 * the client, such as the making of the layers, can run only after that.
 */
#include "client/screens/KrScreensManager.h"

#include "client/KrClient.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenTick.h"
#include "client/screens/TouchDispatch.h"

KrScreensManager::KrScreensManager()
    : screenLayers(area<ScreenLayers>()), screenTick(area<ScreenTick>()), screenNavigation(area<ScreenNavigation>()),
      returnToLogin(area<ReturnToLogin>()), touchDispatch(area<TouchDispatch>()), buttonFactory(area<ButtonFactory>()),
      screenBitmaps(area<ScreenBitmaps>()) {
    screensM = this;
    shareManagers();
}
KrScreensManager::~KrScreensManager() = default;

void KrScreensManager::initialize(KrClient& client) {
    generateSingletonClassesPointers("screensManager");
    shareManagers();
    screensDirector = make<KrScreensDirector>();
    screenNavigation->initialize();
    clientPointer = &client;
    dataM->loginData->setLaunchVarsPointer();
    // Only `resourcesLoaded` does anything here; the callbacks on either side of it are empty.
    externalAssetsM->initialize([](double) {}, {screenTick.get(), &ScreenTick::resourcesLoaded}, [](std::string_view) {},
                                dataM->loginData->clientVersion);
}

void KrScreensManager::createDebuggerButton() {
    constexpr double BESIDE_TITLES = 694;
    // `btnDebugger` takes its own reference within this statement, so the button outlives the
    // temporary that `makeButton` returns.
    btnDebugger = dynamic_cast<KrButton*>(makeButton("pictureE", 30, 30).get());
    btnDebugger->initialize("", "", externalAssetsM->getAsset("general", "interface_debugger")); // found by the touch dispatch
    btnDebugger->setPosition(BESIDE_TITLES, 0);
    btnDebugger->setVisible(false);
    addChild(btnDebugger);
}

// A click while the debugger is open doesn't close it for good: the old screen goes and another
// opening follows.
void KrScreensManager::debuggerClicked() {
    removeScreen(SCR_DEBUGGER);
    openRefreshed(SCR_DEBUGGER);
}

// These three look the screen up at each call and keep no copy, so a screen that was removed and
// made again is found under the same name.
Ref<KrScreenConfirmation> KrScreensManager::screenConfirmation() const { return getScreen<KrScreenConfirmation>(SCR_CONFIRMATION); }
Ref<KrScreenBlack> KrScreensManager::screenBlack() const { return getScreen<KrScreenBlack>(SCR_BLACK); }
Ref<KrScreenTransitionsManager> KrScreensManager::screenTransitionsManager() const {
    return getScreen<KrScreenTransitionsManager>(SCREEN_TRANSITIONS_MANAGER);
}
