#include "client/screens/KrScreensManager.h"

#include "client/KrClient.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"

KrScreensManager::KrScreensManager() { screensM = this; }
KrScreensManager::~KrScreensManager() = default;

void KrScreensManager::initialize(KrClient& client) {
    generateSingletonClassesPointers("screensManager");
    screensDirector = make<KrScreensDirector>();
    KrPubSub::sub(MESSAGE_BLACK_SCREEN_INACTIVE, this, &KrScreensManager::blackScreenInactive);
    KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &KrScreensManager::screenOpened);
    clientPointer = &client;
    dataM->setLaunchVarsPointer();
    externalAssetsM->initialize([](double) {}, {this, &KrScreensManager::resourcesLoaded}, [](std::string_view) {}, dataM->clientVersion);
}

void KrScreensManager::createDebuggerButton() {
    btnDebugger = dynamic_cast<KrButton*>(makeButton("pictureE", 30, 30).get());
    btnDebugger->initialize("", "", externalAssetsM->getAsset("general", "interface_debugger")); // found by the touch dispatch
    btnDebugger->setPosition(80, 0);
    btnDebugger->setVisible(false);
    addChild(btnDebugger);
}

void KrScreensManager::debuggerClicked() {
    removeScreen(SCR_DEBUGGER);
    openRefreshed(SCR_DEBUGGER);
}

Ref<KrScreenConfirmation> KrScreensManager::screenConfirmation() const { return getScreen<KrScreenConfirmation>(SCR_CONFIRMATION); }
Ref<KrScreenBlack> KrScreensManager::screenBlack() const { return getScreen<KrScreenBlack>(SCR_BLACK); }
Ref<KrScreenTransitionsManager> KrScreensManager::screenTransitionsManager() const {
    return getScreen<KrScreenTransitionsManager>(SCREEN_TRANSITIONS_MANAGER);
}
