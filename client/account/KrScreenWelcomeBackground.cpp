/*
 * Forms the backdrop of the login and carries what happens around it: starting the login flow,
 * choosing which form to show, switching languages, greeting the player and reporting on the asset
 * library's second part. Initialization creates the session and starts the flow, a refresh deals
 * with a logout that led here, and the frame trigger counts the greeting down and watches for
 * missing mission data. Flags in the shared login data link these steps. Other screens are opened,
 * closed and told by name through the screens manager.
 */
#include "client/account/KrScreenWelcomeBackground.h"

#include "client/account/InstallationData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/LoginServices.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/common/Handler.h"
#include "client/common/KrvClientLaunchConsts.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemPictures.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/staff/StaffSettings.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Json.h"

namespace {
const ScreenClass<KrScreenWelcomeBackground> KR_SCREEN_WELCOME_BACKGROUND;

constexpr int32_t FONT_SIZE = 17;
constexpr double SECONDS_UNTIL_EXTENSION = 0.5;
constexpr double LANGUAGES_LEFT = 92, LANGUAGES_BELOW = 3; // where the choice of languages stands, seen from the button

std::string versionText() { return std::to_string(KrExternalAssetsManager::CLIENT_VERSION_ANDROID); }
}

// Registers methods under strings, the way this class itself reaches other screens with tell.
// Renaming one means changing the callers that use the string.
KrScreenWelcomeBackground::KrScreenWelcomeBackground() {
    handler("showInitialLoginScreen", &KrScreenWelcomeBackground::showInitialLoginScreen, {"", false});
    handler("newLanguageSelected", &KrScreenWelcomeBackground::newLanguageSelected);
    handler("refreshVersionText", &KrScreenWelcomeBackground::refreshVersionText, {""});
    handler("showWelcomeBack", &KrScreenWelcomeBackground::showWelcomeBack);
    handler("welcomeBackHandlerSub", &KrScreenWelcomeBackground::welcomeBackHandlerSub);
    handler("resetWelcomeBack", &KrScreenWelcomeBackground::resetWelcomeBack);
    handler("playingAsGuest", &KrScreenWelcomeBackground::playingAsGuest);
    handler("gotOnlineMissionData", &KrScreenWelcomeBackground::gotOnlineMissionData);
    handler("newOnlineMissionCreated", &KrScreenWelcomeBackground::newOnlineMissionCreated);
    handler("getOnlineMissionDataFailed", &KrScreenWelcomeBackground::getOnlineMissionDataFailed);
    handler("onGeneralExtensionLoadingOnEnterFrame", &KrScreenWelcomeBackground::onGeneralExtensionLoadingOnEnterFrame);
    handler("onGeneralExtensionLoadingComplete", &KrScreenWelcomeBackground::onGeneralExtensionLoadingComplete);
}

void KrScreenWelcomeBackground::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("welcome");
    btnLanguages.on(HIT, this, &KrScreenWelcomeBackground::languagesClicked);
    updateLanguageFlagIcon();
    languageUpdate();
    for (Clip* unused : {&mcAvailableOnTheAppStore, &mcAvailableOnGooglePlay, &mcLoadingBackground}) unused->setVisible(false);
    txtConnectingToServer.setVisible(false);
    resetWelcomeBack();

    // The session has to exist before the login flow starts.
    dataM->loginData->sessionManager()->createSession();
    // After a logout the player isn't logged straight back in. The flag is merely read here and
    // stays set for refreshScreen, which clears it and shows a login form.
    if (!dataM->loginData->logOutClicked) loginM->startLoginFlow();
    btnLanguages.setVisible(KrDataManager::useLanguages);
    dataM->loginData->welcomeScreenInitialized = true; // the login has looked at it
    after(SECONDS_UNTIL_EXTENSION, this, &KrScreenWelcomeBackground::loadGeneralLibraryExtension);
    mcClientVersionHitArea.on(POINTER_CLICK, this, &KrScreenWelcomeBackground::onVersionTextClick);
    for (Clip* area : {&mcStaffArea1, &mcStaffArea2}) area->on(POINTER_CLICK, this, &KrScreenWelcomeBackground::staffAreaClicked);
    // Runs apart from onEnterFrameTrigger, which returns early while the black screen is active.
    everyFrame(this, &KrScreenWelcomeBackground::showChampions);
}

void KrScreenWelcomeBackground::staffAreaClicked(const Event& event) {
    // Taps pile up as a string of area digits, and its end is compared with the code. Were the
    // code 12, the taps 2, 1, 1, 2 would match at the last one, so earlier wrong taps do no harm.
    _staffTaps += event.current == &mcStaffArea1 ? '1' : '2';
    const std::string& code = StaffSettings::ours().debuggerTaps;
    // The test for empty is needed because every string ends with an empty one.
    if (code.empty() || !_staffTaps.ends_with(code)) return;
    StaffSettings::ours().hasTappedForDebugger = true;
    screensM->btnDebugger->setVisible(true);
}

void KrScreenWelcomeBackground::refreshScreen() {
    screensM->screenBlack()->unBlockOpeningScreen(); // whoever held it is gone
    refreshVersionText();
    languageUpdate();
    // Both flags are read and cleared in one go, so a later refresh doesn't repeat the form or the
    // message. This one is taken first because the next line depends on it.
    const bool isLoggedInElsewhere = std::exchange(dataM->loginData->isLoggedInElsewhere, false);
    // An ordinary logout drops the saved password; being logged in elsewhere keeps it.
    if (std::exchange(dataM->loginData->logOutClicked, false)) showInitialLoginScreen("", !isLoggedInElsewhere);
    if (isLoggedInElsewhere) screensM->screenConfirmation()->displayCustomMessage(getSpecificText("confirmation_alreadyLoggedIn"));
}

void KrScreenWelcomeBackground::removeMe() {
    // A lost link may be coming back meanwhile. Whoever waits for it must still be let go.
    if (loginM->loginState() != LoginState::STATE_SILENT_LOGGING_IN) KrLoadingTimer::gi()->deactivateRefreshClientTimer();
    if (_welcomeBackCountdown > 0) screensM->removeScreen(SCR_CONFIRMATION); // which shows the greeting
    screensM->removeScreen(SCR_LANGUAGE_SELECTION);
    KrBaseScreen::removeMe();
    // The device may have logged in by itself while a form stood there.
    for (const auto form : {SCR_WELCOME_LOGIN, SCR_WELCOME_LOGIN_AS, SCR_REGISTER}) screensM->removeScreen(form);
    screensM->tellIfOpened(SCR_WELCOME_NEW_EXISITNG, "removeMe");
}

/// That choice has mechs of its own. Both would be seen together, or neither, if this waited for the next tick.
void KrScreenWelcomeBackground::showChampions() { mcChampions.setVisible(!screensM->isScreenOpened(SCR_WELCOME_NEW_EXISITNG)); }

void KrScreenWelcomeBackground::onEnterFrameTrigger() {
    // The greeting's countdown stands still while the screen is hidden or covered by black.
    if (!isOnDisplay() || screensM->screenBlack()->isActive()) return;
    welcomeBackHandler();
    // A mission ID of 0 while data are awaited counts as a failed request and takes the same path
    // as one.
    if (_isWaitingForMissionData && dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->campaign->missionID == 0)
        getOnlineMissionDataFailed();
}

// The login.

void KrScreenWelcomeBackground::showInitialLoginScreen(std::string_view loginError, bool removeSavedPassword) {
    // One sign is enough: a typed password still held by the session manager, the last service
    // used, or a stored username. Without any, the player gets the choice between new and existing
    // instead of the login form.
    const bool hasOwnAccount = !dataM->loginData->sessionManager()->typedLogin.password.empty() ||
                               dataM->installationData->lastLoginService() == LoginServices::TORVANE ||
                               !dataM->localStores->getLocalStoreLastLoginUsername().empty();
    if (hasOwnAccount) {
        screensM->addIfNotOpened(SCR_WELCOME_LOGIN);
        if (removeSavedPassword) screensM->tell(SCR_WELCOME_LOGIN, "removeSavedPassword");
        // Told even when the error is empty, as it is after a logout. It follows the password's
        // removal, so the form is already cleared by then.
        screensM->tell(SCR_WELCOME_LOGIN, "loginFailed", loginError);
    } else if (screensM->isScreenOpened(SCR_WELCOME_LOGIN)) {
        // With no account to go by, an open login form is left through its own back action rather
        // than having another screen put over it.
        screensM->tell(SCR_WELCOME_LOGIN, "backClicked");
    } else {
        screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG);
    }
}

// Languages.

void KrScreenWelcomeBackground::setTexts() {
    for (TextField* text : {&txtConnectingToServer, &txtWelcomeBack}) TextUtils::updateTextFormat(*text, FONT_SIZE);
}

void KrScreenWelcomeBackground::languagesClicked() {
    // The button works as a toggle, so a second tap closes the panel.
    if (screensM->isScreenOpened(SCR_LANGUAGE_SELECTION)) {
        screensM->removeScreen(SCR_LANGUAGE_SELECTION);
    } else {
        screensM->addScreen(SCR_LANGUAGE_SELECTION);
        // With the button at 500, 10 and a height of 40, the panel stands at 408, 53. It must have
        // been added before it can be placed and told.
        screensM->getScreen(SCR_LANGUAGE_SELECTION)
            ->setPosition(btnLanguages.x() - LANGUAGES_LEFT, btnLanguages.y() + btnLanguages.height() + LANGUAGES_BELOW);
        // Hands over the callback through which the panel reports a choice.
        screensM->tell(SCR_LANGUAGE_SELECTION, "refreshScreen", Handler<>(this, &KrScreenWelcomeBackground::newLanguageSelected));
    }
    screensM->tellIfOpened(SCR_WELCOME_NEW_EXISITNG, "removeSwitchToSpecificLanguagePanel");
}

void KrScreenWelcomeBackground::updateLanguageFlagIcon() { btnLanguages.addFlagImage(dataM->itemPictures->getLanguageIcon()); }

void KrScreenWelcomeBackground::newLanguageSelected() {
    // Choosing the language already in use changes nothing and redraws nothing.
    if (lastLanguageID == dataM->languageID) return;
    updateLanguageFlagIcon();
    languageUpdate();
    for (const auto screen : {SCR_WELCOME_LOGIN, SCR_WELCOME_LOGIN_AS, SCR_WELCOME_NEW_EXISITNG})
        if (screensM->isScreenOpened(screen)) return screensM->tell(screen, "languageUpdate", true);
}

// The greeting.

void KrScreenWelcomeBackground::showWelcomeBack() {
    KrLoadingTimer::gi()->hideLoading();
    if (screensM->screenNavigation->isDailyLoginStreakBonus()) return; // which leads on when it closes
    const KrPlayerProfile& profile = *dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    // Players at level 1 or below are welcomed as new, the rest as returning.
    const std::string greeting = getScreenText(profile.level <= 1 ? "welcome" : "welcomeBack");
    screensM->screenConfirmation()->displayCustomLockedMessage("<br><br><br>" + TextUtils::getTextFont(FONT_SIZE) + greeting + "<BR>" +
                                                               escapeMarkup(profile.playerName));
    // Starts the countdown that onEnterFrameTrigger works off, one step for each frame it lets
    // through.
    _welcomeBackCountdown = WELCOME_BACK_FRAMES;
}

void KrScreenWelcomeBackground::welcomeBackHandler() {
    // Testing for more than 0 first keeps the counter from going below it, so the follow-up runs
    // once for each greeting. From 3 it goes 2, 1, 0 and fires on the third frame.
    if (_welcomeBackCountdown > 0 && --_welcomeBackCountdown == 0) welcomeBackHandlerSub();
}

void KrScreenWelcomeBackground::resetWelcomeBack() {
    txtWelcomeBack.setText("");
    // Both texts share one picture, so emptying one means drawing the two again.
    screensM->screenBitmaps->createMultipleTextsBitmap("welcomeBackground_loggingIn", {&txtConnectingToServer, &txtWelcomeBack}, "",
                                                       mcTextsHolder);
}

// The general library's second part.

void KrScreenWelcomeBackground::loadGeneralLibraryExtension() {
    // Calling this again does no harm: a load that is finished or under way isn't started twice.
    if (!externalAssetsM->generalLibraryExtensionLoaded() && !externalAssetsM->generalLibraryExtensionLoading())
        externalAssetsM->loadGeneralLibraryExtension();
}

void KrScreenWelcomeBackground::onGeneralExtensionLoadingOnEnterFrame(double bytesLoaded, double bytesTotal) {
    const double share = bytesTotal > 0 ? bytesLoaded / bytesTotal : 0; // the total may be unknown
    // Rounds up, so 1 byte of 300 gives 1 and 299 give 100 before loading is complete. The clamp
    // covers a count that runs past the announced total.
    const auto percentage = int32_t(std::ceil(std::clamp(share, 0.0, 1.0) * 100));
    // Set while some action waits for the library. Otherwise the progress is noted without showing
    // a dialog.
    if (_goOnWithExtension) {
        if (std::exchange(_isWaitingForGeneralLibraryExtensionFirstTrigger, false)) screensM->removeScreen(SCR_CONFIRMATION);
        // Many frames bring the same whole percentage; the dialog is shown anew only when it
        // changes.
        if (percentage != _generalLibraryExtensionLastProgress)
            screensM->screenConfirmation()->displayQuestionOrNotification("loadingGeneralLibraryExtension", percentage);
    }
    _generalLibraryExtensionLastProgress = percentage;
}

void KrScreenWelcomeBackground::onGeneralExtensionLoadingComplete() {
    OvLogger::log("General library extension loading complete");
    // The pointer is cleared before the call, so the waiting action runs once and may itself set
    // another to wait.
    if (const auto goOn = std::exchange(_goOnWithExtension, nullptr)) (this->*goOn)();
}

// Version and server.

void KrScreenWelcomeBackground::refreshVersionText(std::string_view text) {
    // An empty text stands for the plain version number, which is also how a refresh puts it back.
    txtVersion.setText(text.empty() ? versionText() : text);
    screensM->screenBitmaps->createTextBitmap("welcomeBackground_txtVersion", txtVersion, "", mcTextsHolder);
}

// Shows a provisional text at once; the answer arrives later in one of the two handlers below.
void KrScreenWelcomeBackground::onVersionTextClick() {
    refreshVersionText(versionText() + " loading");
    OvLogger::log("Version: " + versionText());
    OvLogger::log("Build Info: Port: " + std::to_string(KrvClientLaunchConsts::usedPortForDev) +
                  " Auth Port: " + std::to_string(KrvClientLaunchConsts::usedAuthPort));
    OvLogger::log("Domain: " + KrDomainResolver::getDomain());
    OvLogger::log("TCP Domain: " + KrDomainResolver::getDomain(true));
    const auto request = make<HttpRequest>(KrDomainResolver::getHttpDomain() + "/api/server_info.php");
    request->on(HTTP_COMPLETE, this, &KrScreenWelcomeBackground::serverInfoLoaded);
    request->on(HTTP_FAILED, this, &KrScreenWelcomeBackground::serverInfoFailed);
    request->get();
}

void KrScreenWelcomeBackground::serverInfoLoaded(const Event& event) {
    // The cast throws if the event comes from anything but an HttpRequest, so this handler belongs
    // on requests alone.
    const Value::Bytes& answer = dynamic_cast<const HttpRequest&>(*event.target).answer();
    std::string result = "err";
    if (answer.empty()) {
        OvLogger::log("Bad Response: empty");
    } else {
        const Value server = readJson({reinterpret_cast<const char*>(answer.data()), answer.size()});
        // A missing info entry is treated like an empty one, and the address is shown in its
        // place.
        const std::string ip = server["ip"].toText(), info = server["info"].isNothing() ? "" : server["info"].toText();
        OvLogger::log("Server IP: " + ip);
        OvLogger::log("Server Info: " + info);
        result = info.empty() ? "ip: " + ip : "@" + info;
    }
    // With version 120, info eu3 and auth port 5000 the text reads 120 @eu3:dynamic:5000; an empty
    // answer puts err in the middle.
    refreshVersionText(versionText() + " " + result + ":dynamic:" + std::to_string(KrvClientLaunchConsts::usedAuthPort));
}

void KrScreenWelcomeBackground::serverInfoFailed(const Event& event) {
    OvLogger::log("onServerInfoLoaderIoError:onIoError " + dynamic_cast<const HttpRequest&>(*event.target).problem());
}
