/*
 * Starts the game's managers once the client is on display, and passes on to them what the device
 * tells. The constructor only subscribes; addedToDisplay waits a frame, startManagers sets up what
 * the rest builds on, and the remaining tasks run one a frame from a queue. Events may come before
 * that, so their handlers ask first whether the managers are there. On the way to the background
 * or the exit, open screens are told by name to send their changes. The back key goes down a chain
 * of things to leave, with the question about ending the game as its last step.
 */
#include "client/KrClient.h"

#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/versus/VersusSearch.h"
#include "client/common/GlobalAccess.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/common/QueryString.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/effects/KrEffecstManager.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/services/KrAdsManager.h"
#include "client/services/KrMarketingManager.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/LongPressListener.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/base/Turn.h"
#include "runtime/device/Application.h"
#include "runtime/device/InstallAttribution.h"
#include "runtime/device/RuntimePermissions.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/store/Store.h"
#include "runtime/time/Timer.h"
#include "runtime/value/SecureRandom.h"

#include <iostream>

namespace {
constexpr double LONG_PRESS_MILLISECONDS = 20 * 1000;

// Writes the log before telling the others, so that the error is noted even if a listener fails in
// turn.
void handleUncaughtError(std::exception_ptr error) {
    const std::string text = describeError(error);
    OvLogger::pushLog("UncaughtError:: " + text);
    std::cerr << "UncaughtError:: " << text << std::endl;
    KrPubSub::pub(MESSAGE_UNCAUGHT_ERROR, text);
}

/// The first of those that can be touched, or what lies over the main menu and listens for itself. Nothing where there is no way back.
Ref<KrBaseScreen> screenToLeave() {
    const KrScreensManager& screens = *KrScreensManager::gi();
    // A screen counts only if it answers to "backClicked"; others give null, as does a name
    // without a screen.
    const auto leave = [&screens](std::string_view name) {
        const auto screen = screens.getScreen(name);
        return screen && screen->has("backClicked") ? screen : nullptr;
    };
    auto targets = screens.touchDispatch->getTargetScreens();
    for (const std::string_view beside : {SCR_TOP_BAR, SCR_SPECIAL_OFFERS}) std::erase(targets, beside); // they lie beside an area
    // While the language selection is open the last target is left, otherwise the first.
    if (!targets.empty() && screens.isScreenOpened(SCR_LANGUAGE_SELECTION)) return leave(targets.back());
    if (!targets.empty() && targets.front() != SCR_MAIN_MENU) return leave(targets.front());
    const auto versus = screens.getScreen(SCR_VS);
    // Null here keeps the loop below from leaving a screen behind the one that announces the
    // battle.
    if (versus && versus->isOnDisplay() && versus->isVisible()) return nullptr; // a battle begins
    const auto opened = screens.getOpenedScreens();
    // From the last in the list of opened screens back to the main menu, and no further: what
    // comes before the menu in the list isn't left by the back key.
    for (auto name = opened.rbegin(); name != opened.rend() && *name != SCR_MAIN_MENU; ++name)
        if (const auto screen = leave(*name)) return screen;
    return nullptr;
}
}

KrClient::KrClient() {
    // Set before the rest of the constructor's work, so that errors in later handlers find their
    // way into the log.
    setErrorHook(handleUncaughtError);
    OvLogger::log("preInit");
    OvLogger::log("KrClient initialized");
    OvLogger::log("KrvClient :: initialize() - Application version: " + std::to_string(KrExternalAssetsManager::CLIENT_VERSION_ANDROID));
    Analytics::initCrashHandling();
    on("added", this, &KrClient::addedToDisplay);

    Application& application = Application::current();
    application.keepAwake();
    application.on(APP_ACTIVATED, this, &KrClient::activated);
    application.on(APP_DEACTIVATED, this, &KrClient::deactivated);
    application.on(APP_EXITING, this, &KrClient::exiting);
    application.on(APP_INVOKED, this, &KrClient::invoked);
    application.on(APP_NETWORK_CHANGED, this, &KrClient::networkChanged);
    application.on(APP_SUSPENDED, this, &KrClient::suspended);

    // Listens from here on, before the managers exist, which is why offerDebugLog asks for
    // screensM.
    _longPress = make<LongPressListener>(mcMainHolder, LONG_PRESS_MILLISECONDS);
    _longPress->on(LongPressListener::EVENT_LONG_PRESS, this, &KrClient::offerDebugLog);
}

KrClient::~KrClient() = default;

std::string KrClient::GetUUID() {
    static std::string madeNow; // keeps its value for this run when it can't be stored
    const auto store = Store::open("ClientParams");
    // The stored one wins. Otherwise the one made in this run is written at each call, so a store
    // that failed once gets it again, and callers hear the same value meanwhile.
    if (const std::string known = store->data["udid"].toText(); !known.empty()) return known;
    if (madeNow.empty()) madeNow = randomUuid();
    store->data.set("udid", madeNow);
    StoreUtils::flush(*store, "KrClient");
    return madeNow;
}

void KrClient::ignoreNextLongPress() { _longPress->ignoreNextRelease(); }

// Start-up.

void KrClient::addedToDisplay() {
    // Being added a second time must not start the managers again.
    off("added", this, &KrClient::addedToDisplay);
    stage()->setQuality(Stage::Quality::Low);
    // Keys are heard a frame before startManagers runs, so keyDown has to do without managers at
    // first.
    stage()->on(KEY_DOWN, this, &KrClient::keyDown);
    Application::current().useWholeScreen();

    const KrvClientLaunchVars launchVars;
    GlobalAccess::gi()->mcamp_id = launchVars.mcamp_id;
    // The campaign above is taken over even if it is empty, a gift key only if there is one.
    if (!launchVars.gift_key.empty()) KrMarketingManager::addGiftKey(launchVars.gift_key);

    OvLogger::log("KrvClient :: readyAfterFrame()");
    afterFrames(1, this, [this] { startManagers(); });
}

void KrClient::startManagers() {
    // Has to come first, as the lines below work through the managers' pointers.
    generateSingletonClassesPointers();
    tutorialM->initialize();
    loginM->initialize();
    remoteM->initialize();
    OvLogger::log("Setting up session manager");
    sessionManager = make<KrSessionManager>();
    sessionManager->initialize();
    OvLogger::log("Set up session manager");
    // The screens come before setStagePointer below, which goes through their layers.
    screensM->initialize(*this);
    draggingM->initialize();
    effectsM->initialize();
    soundM->initialize();
    keyboardM->initialize();
    screensM->screenLayers->setStagePointer(*stage());
    keyboardM->setStagePointer(*stage());
    addChild(screensM.get());
    addChild(draggingM.get());

    // The order matters: startAttribution hands its interface to the analytics before
    // startGameData initializes the manager that holds them. Six tasks take six frames.
    _startTasks = {&KrClient::startLanguages, &KrClient::startTooltip,        &KrClient::startAttribution,
                   &KrClient::startGameData,  &KrClient::announcePermissions, &KrClient::startAdverts};
    everyFrame(this, &KrClient::runNextStartTask);
}

/// One a frame, so that the launch picture goes on moving.
void KrClient::runNextStartTask() {
    // The frame after the last task finds the queue empty and ends the calls.
    if (_startTasks.empty()) return stopEveryFrame(this, &KrClient::runNextStartTask);
    // Copied and taken off the queue before it runs, so that a task that throws isn't tried again
    // in the next frame.
    const auto task = _startTasks.front();
    _startTasks.pop_front();
    (this->*task)();
}

void KrClient::startLanguages() { languageM->initialize(); }

void KrClient::startTooltip() {
    tooltip->initialize();
    addChild(tooltip.get());
}

void KrClient::startAttribution() {
    InstallAttribution& attribution = InstallAttribution::current();
    // A pointer to the one shared object, which the analytics don't own.
    dataM->analytics->afInterface = &attribution;
    for (const char* type : {CONVERSION_LOADED, CONVERSION_FAILED, ATTRIBUTION_FAILED, ATTRIBUTION_OPENED})
        attribution.on(type, this, &KrClient::attributionHeard);
    // Asked after the listeners are in place, so that an answer that comes at once is heard too.
    attribution.requestConversion();
    attribution.setCurrency("USD");
    OvLogger::log("KrvClient :: install attribution is set up");
}

void KrClient::attributionHeard(const Event& event) { dataM->analytics->onAFConversionData(event); }

void KrClient::startGameData() { dataM->initialize(); }

void KrClient::announcePermissions() {
    if (RuntimePermissions::current().isSupported())
        RuntimePermissions::current().announce({"android.permission.READ_EXTERNAL_STORAGE", "android.permission.WRITE_EXTERNAL_STORAGE"});
}

// Gives the adverts the same identifier that GetUUID keeps in the store for later runs.
void KrClient::startAdverts() { KrAdsManager::gi()->init(GetUUID()); }

// What the device tells.

void KrClient::activated() {
    OvLogger::log("KrvClient :: onAppActivate()");
    GlobalAccess::gi()->isInForeground = true;
    // A time of 0 means that there is nothing to carry on from yet. dataM is null until
    // startManagers has run.
    if (dataM && dataM->currentTime() > 0) dataM->updateCurrentTime(); // it stood still, and the first tap may come at once
}

void KrClient::deactivated() {
    OvLogger::log("KrvClient :: onAppDeactivate()");
    GlobalAccess::gi()->isInForeground = false;
    if (loginM && loginM->isConnected()) guarded([this] { keepSettingsAndMechs(); }); // else they wait for the next login
    if (screensM) guarded([this] { screensM->tellIfOpened(SCR_BATTLE, "interrupted"); });
}

void KrClient::exiting() {
    OvLogger::log("KrvClient :: onAppExiting()");
    GlobalAccess::gi()->isInForeground = false;
    // Sends more than deactivated does: also the order of the mechs and their builds, because the
    // game won't come back to them.
    if (screensM) guarded([this] { keepChanges(); });
}

/// What screens and areas send on the way out, which nobody takes any more.
void KrClient::keepChanges() {
    screensM->tellIfOpened(SCR_BATTLE, "interrupted");
    screensM->tellIfOpened(SCR_CHANGE_MECHS_ORDER, "backClicked");
    // Asked here for the builds alone; keepSettingsAndMechs asks again for its own part.
    if (!KrTutorialManager::gi()->isTutorialActive()) screensM->tellIfOpened(SCR_MECH_BUILDS, "keepChanges");
    keepSettingsAndMechs();
}

/// As the player has chosen, built and turned them. The device may end a game that is in the background without a word.
void KrClient::keepSettingsAndMechs() {
    // The two pages of options are kept even during the tutorial; the workshop and the hub below
    // are not.
    for (const std::string_view page : {SCR_PROFILE_OPTIONS, SCR_BATTLE_OPTIONS}) screensM->tellIfOpened(page, "keepChanges");
    if (KrTutorialManager::gi()->isTutorialActive()) return;
    screensM->tellIfOpened(SCR_WORKSHOP, "keepChanges");
    if (const auto hub = screensM->screenTransitionsManager()) hub->sendChanges();
}

void KrClient::networkChanged() { OvLogger::log("KrvClient :: onAppNetworkChange()"); }

void KrClient::suspended() { OvLogger::log("KrvClient :: onAppSuspend()"); }

void KrClient::invoked(const Event& event) {
    OvLogger::log("KrvClient :: onAppInvoke() - event.reason: " + event.data["reason"].toText());
    // Other reasons end here, so the arguments are read as a link only when there is one.
    if (event.data["reason"] != Value(INVOKED_BY_LINK)) return;
    const QueryString link(event.data["arguments"][0].text());
    OvLogger::log("location: " + link.location() + " queryString: " + link.getQueryString());
    const auto campaign = link.parameters().find("mcamp_id");
    // A link without a campaign, or with an empty one as in "mcamp_id=", leaves the campaign known
    // so far. With "mcamp_id=spring" it becomes "spring".
    if (campaign == link.parameters().end() || campaign->second.empty()) return;
    GlobalAccess::gi()->mcamp_id = campaign->second;
    OvLogger::log("KrvClient :: processAndroidDeepLink() - mcamp_id: " + GlobalAccess::gi()->mcamp_id);
}

void KrClient::keyDown(const KeyEvent& event) {
    if (event.key != Key::BACK) return;
    OvLogger::log("KrvClient :: onAppKey BACK");
    // Set before the returns below, so that the device doesn't act on the key either while the
    // game starts, changes screens or shows a film.
    event.isDefaultPrevented = true; // the game never closes by itself
    if (!screensM) return;
    if (const auto cover = screensM->screenBlack(); cover && cover->isActive()) return; // on the way elsewhere
    if (KrDataManager::gi()->adverts->isShowingAdvertisement()) return;                 // the film lies over everything
    // One step for each press, from the nearest thing to the last: leave a screen, quit a replay,
    // close the emotes. Then the search for an opponent may take the key; if backPressed answers
    // false, or there is no versus screen, the player is asked about ending the game.
    if (const auto screen = screenToLeave())
        screen->call("backClicked");
    else if (BattleTypeResolver::isReplay() && screensM->isScreenOpened(SCR_BATTLE))
        screensM->tell(SCR_BATTLE, "quitClicked");
    else if (screensM->isScreenOpened(SCR_BATTLE_INTERFACE_EMOTES) &&
             screensM->ask<std::string>(SCR_BATTLE_INTERFACE_EMOTES, "getStatus") == "opened")
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "closeEmotesClicked");
    else if (const auto versus = screensM->getScreen<KrScreenVS>(SCR_VS); !versus || !versus->search->backPressed())
        promptAppExit();
}

void KrClient::promptAppExit() {
    OvLogger::log("KrvClient :: promptAppExit");
    // Without a confirmation screen nothing happens, and the game stays open.
    if (const auto confirmation = screensM->screenConfirmation())
        confirmation->displayCustomYesNoQuestion(KrLanguageManager::gi()->getText("confirmation_exitGame"), [](bool confirmed) {
            // A "no" needs no work, as the key's own effect has already been prevented.
            if (confirmed) Application::current().exit();
        });
}

void KrClient::offerDebugLog() {
    if (!screensM) return;
    if (const auto confirmation = screensM->screenConfirmation())
        confirmation->displayCustomYesNoQuestion("Do you want to send a debug log?", [this](bool confirmed) {
            // dataM is used without a check: startManagers sets it up along with screensM, which
            // was asked for above.
            if (confirmed) dataM->outsideLinks->openSupportForm("Debug Support ");
        });
}
