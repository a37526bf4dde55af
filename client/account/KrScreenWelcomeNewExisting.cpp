/*
 * Sends a player at the start either on into the game or to a login, while two mechs play a small
 * scene. refreshScreen() creates the buttons once, offers the detected language where that makes
 * sense and resets the scene; the mechs wait while the language panel is visible. The button for
 * new players goes through the guests known to this device before a new one is begun. The scene is
 * driven by onEnterFrameTrigger(), with a countdown for the entries and a counter for the teases.
 * Removing the screen also empties the mech slots, which mechBuilt() relies on.
 */
#include "client/account/KrScreenWelcomeNewExisting.h"

#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/session/KrAffiliatesHelper.h"
#include "client/account/session/LoginServices.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechEntries.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWalk.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/text/Capitals.h"
#include "runtime/text/Markup.h"

namespace {
const ScreenClass<KrScreenWelcomeNewExisting> KR_SCREEN_WELCOME_NEW_EXISTING;

constexpr int32_t NEW_PLAYER_FONT_SIZE = 28, OTHER_FONT_SIZE = 33, OWN_FONT_SIZE = -1; // the first two in English

// In ticks.
constexpr uint32_t ENTRY_COUNTDOWN = 14, FRAMES_TO_FIRST_TEASE = 200, FRAMES_BETWEEN_TEASES = 100, FRAMES_TO_BREATHING = 3;
constexpr double MECHS_Y_POS = 245; // where both stand

// What sets one mech apart from the other. The position in CAST is also the index in _mechs, so
// both arrays need the same length and order.
struct Role {
    uint32_t playerID;
    double sizeRatio, x;
    int32_t colorID;
    bool looksLeft;
    uint32_t entryCountdown; // enters when the countdown comes to it
    uint32_t torso, leg, sideWeapon1, sideWeapon2, topWeapon;
};
// The countdown starts at 14 and is lowered before it is compared: the mech with 10 enters on the
// 4th tick, the one with 0 on the 14th. A value above 13 would never be met, and that mech would
// stay invisible.
constexpr std::array<Role, 2> CAST{{
    {101, 0.65, 352, 4, true, 10, 938, 961, 942, 1001, 993},
    {102, 0.62, 460, 101, false, 0, 934, 962, 619, 920, 955},
}};

// Both top slots get the same weapon, so a role names it once.
KrMechStructure& fill(KrMechStructure& structure, const Role& role) {
    structure.torso = role.torso;
    structure.leg = role.leg;
    structure.sideWeapon1 = role.sideWeapon1;
    structure.sideWeapon2 = role.sideWeapon2;
    structure.topWeapon1 = structure.topWeapon2 = role.topWeapon;
    return structure;
}
}

KrScreenWelcomeNewExisting::KrScreenWelcomeNewExisting() {
    // The three Refs are assigned nowhere else in this class: createButton() reaches them by these
    // names, which must therefore match those in createButtons().
    member("btnNewPlayer", btnNewPlayer);
    member("btnExistingPlayer", btnExistingPlayer);
    member("btnAlreadyHasAccount", btnAlreadyHasAccount);
    handler("newPlayerClicked", &KrScreenWelcomeNewExisting::newPlayerClicked);
    handler("existingPlayerClicked", &KrScreenWelcomeNewExisting::existingPlayerClicked);
    handler("alreadyHasAccountClicked", &KrScreenWelcomeNewExisting::alreadyHasAccountClicked);
    handler("refreshExistingPlayerButton", &KrScreenWelcomeNewExisting::refreshExistingPlayerButton);
    handler("removeSwitchToSpecificLanguagePanel", &KrScreenWelcomeNewExisting::removeSwitchToSpecificLanguagePanel);
    handler("removeMechs", &KrScreenWelcomeNewExisting::removeMechs);
}

void KrScreenWelcomeNewExisting::refreshScreen() {
    if (std::exchange(_firstRefresh, false)) {
        setLanguageManagerScreenName("welcomeNewExisting");
        // setTexts() dereferences all three buttons, so they have to exist before the texts are
        // first set.
        createButtons();
        KrLoadingTimer::gi()->hideLoading();
        // This decides whether the panel is visible, and tryToActivateMechs() below depends on the
        // answer.
        initSwitchToSpecificLanguagePanel();
    }
    languageUpdate();
    if (!loginM->isConnectedOrLoggingIn())
        dataM->setGameTypeAndPlayers(GameTypes::GAME_TYPE_NONE, GameTypes::GAME_SUB_TYPE_NONE, "welcomeNewExisting_refreshScreen");
    if (FeatureFlags::BLOCK_NEW_PLAYER) btnNewPlayer->setVisible(false);

    // Each refresh starts the wait for the first tease anew and drops any pending breathing, even
    // if the mechs are still there from before and aren't built again.
    _mechsTeaseFrameCounter = 0;
    _mechsTeaseCurrentMech = 0;
    for (Actor& mech : _mechs) mech.activateBreathingInXFrames = 0;
    tryToActivateMechs();
    txtGuestDetails.setText("");
}

void KrScreenWelcomeNewExisting::createButtons() {
    createButton("btnNewPlayer", "regular", {.colour = "green"});
    // Never shown, but still created, because setTexts() names it like the others.
    createButton("btnExistingPlayer", "regular", {.colour = "orange"}).setVisible(false);
    createButton("btnAlreadyHasAccount", "regular", {.colour = "blue"});
}

void KrScreenWelcomeNewExisting::setTexts() {
    const bool isEnglish = dataM->languageID == KrLanguageManager::LANGUAGE_ENGLISH;
    const auto name = [isEnglish](KrButton& button, const std::string& caption, int32_t englishSize) {
        button.changeFontSize(isEnglish ? englishSize : OWN_FONT_SIZE);
        button.setButtonName(caption);
    };
    name(*btnNewPlayer, getScreenText("newPlayer"), NEW_PLAYER_FONT_SIZE);
    name(*btnExistingPlayer, getScreenText("existingPlayer"), OTHER_FONT_SIZE);
    name(*btnAlreadyHasAccount, getSpecificText("login_log_in"), OTHER_FONT_SIZE);
    updateTextAndFormat(txtAlreadyHasAccount, getSpecificText("login_aleradyHaveAnAccount"));
    // Made anew each time the texts are set, since the bitmap would otherwise keep the words of
    // the previous language.
    screensM->screenBitmaps->createTextBitmap("newExistingAlreadyHasAccount", txtAlreadyHasAccount, "", *this);
}

void KrScreenWelcomeNewExisting::removeMe() {
    // Emptying the slots first lets a mech whose pictures arrive later find no view in mechBuilt()
    // and stay out of the closed screen.
    removeMechs();
    KrBaseScreen::removeMe();
}

// The choice.

void KrScreenWelcomeNewExisting::newPlayerClicked() {
    if (FeatureFlags::BLOCK_ACCOUNT_CREATION_FEATURES)
        return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    trackButtonClick("NewPlayer");
    // A second click while the screen is already turning black would start the same step twice. It
    // is tracked all the same.
    if (screensM->screenBlack()->isActive()) return;
    const bool isKnown = loginM->isConnected(); // by an account whose tutorial isn't over
    isKnown ? screensM->screenBlack()->activateBlackScreen({this, &KrScreenWelcomeNewExisting::newPlayerClickedSub})
            : askWhoPlays(dataM->installationData->guests());
}

/// A guest has no other way back to his game than this button, and a new player needs one of his own.
void KrScreenWelcomeNewExisting::askWhoPlays(std::vector<InstallationData::Guest> guests) {
    // Called again after each "no", with one guest fewer. With guests A, B and C the player is
    // asked about C, then B, then A; when he has refused all of them, the list is empty and a new
    // guest begins. Without known guests this happens at once, with no question.
    if (guests.empty()) {
        dataM->installationData->beginNewGuest();
        dataM->localStores->savePasswordData(""); // the next start would lead into the account of whoever has played here before
        return screensM->screenBlack()->activateBlackScreen({this, &KrScreenWelcomeNewExisting::newPlayerClickedSub});
    }
    const InstallationData::Guest guest = guests.back();
    guests.pop_back();
    // The name is escaped so that its characters can't be taken for markup in the question.
    const std::string question = TextChanges::replaceStringInText(getScreenText("playOnAs"), "%NAME%", escapeMarkup(guest.name));
    // The Ref keeps the screen object alive until the answer comes, even if it has been taken off
    // the display by then. The remaining guests are captured as a copy, as the local list is gone
    // by that time.
    screensM->screenConfirmation()->displayCustomChoice(question, [self = Ref(this), guests, id = guest.deviceId](bool yes) {
        if (!self->isOnDisplay()) return; // a login came first
        yes ? self->playOnAs(id) : self->askWhoPlays(guests);
    });
}

void KrScreenWelcomeNewExisting::playOnAs(const std::string& deviceId) {
    // The old session goes before the device turns to the chosen guest, and the login comes last,
    // so that it starts with that guest in place.
    loginM->forgetSessionAtWelcome();
    dataM->installationData->useGuest(deviceId);
    KrLoadingTimer::gi()->showLoading();
    loginM->doExternalLogin(LoginServices::GENERATED_USER);
    removeMe();
}

void KrScreenWelcomeNewExisting::newPlayerClickedSub() {
    if (!isOnDisplay()) return; // a login came first
    screensM->tell(SCR_WELCOME_BACKGROUND, "playingAsGuest");
    removeMe();
}

// Also the way for the existing-player button. Where external logins are allowed, the login
// manager runs the choice of a service, and it has to know that nobody is connected yet; otherwise
// the plain login screen opens.
void KrScreenWelcomeNewExisting::alreadyHasAccountClicked() {
    trackButtonClick("AlreadyHasAccount");
    if (KrAffiliatesHelper::canAffiliateUseExternalLogins()) {
        loginM->startLoginAsFlow(LoginAsFlowTypes::NOT_CONNECTED);
    } else {
        screensM->openRefreshed(SCR_WELCOME_LOGIN, false);
    }
    removeMe();
}

// The device's language.

void KrScreenWelcomeNewExisting::initSwitchToSpecificLanguagePanel() {
    KrSwitchToSpecificLanguagePanel& panel = mcSwitchToSpecificLanguagePanel;
    // Hidden until all conditions are met: each early return must leave it so, or the mechs would
    // wait for a panel that offers nothing.
    panel.setVisible(false);
    const uint32_t detected = dataM->recommendedLanguageID;
    // The detected language may be one that the game doesn't have.
    const bool isOffered = std::ranges::count(KrLanguageManager::ALL_LANGUAGES, detected) > 0;
    if (!languageM->offerUserToSwitchToDetectedLanguage || detected == dataM->languageID || !isOffered) return;

    // Where the flag button of the background lies, seen from the panel, and its scale. With the
    // flag at x 700 and the panel at x 200, the target's x is 500. It stays empty when the
    // background isn't open or has no such button.
    std::optional<KrSwitchToSpecificLanguagePanel::Target> target;
    const auto background = screensM->getScreen(SCR_WELCOME_BACKGROUND);
    if (const Node* flag = background ? background->getMember("btnLanguages") : nullptr)
        target = {{flag->x() - panel.x(), flag->y() - panel.y()}, flag->scaleX()};
    const std::string question = "welcomeNewExisting_switchTo" + std::to_string(detected);
    panel.setVisible(true);
    const std::string asked = languageM->getText(question, detected); // in capitals, while the game still speaks another language
    // The question is passed twice, in the current language and in the detected one. Turkish needs
    // its own capitals because its i keeps the dot there, which the ordinary conversion would
    // lose.
    panel.init(detected, {this, &KrScreenWelcomeNewExisting::switchToDetectedLanguageClicked},
               {this, &KrScreenWelcomeNewExisting::switchToDetectedLanguageAnimCompleted}, languageM->getText(question),
               detected == KrLanguageManager::LANGUAGE_TURKISH ? withTurkishCapitals(asked) : asked, target);
}

void KrScreenWelcomeNewExisting::switchToDetectedLanguageClicked(uint32_t languageID) {
    // Forced, because the panel may still be visible during its animation and would hold the mechs
    // back.
    tryToActivateMechs(true);
    dataM->setLanguageID(languageID);
}

void KrScreenWelcomeNewExisting::switchToDetectedLanguageAnimCompleted() { screensM->tell(SCR_WELCOME_BACKGROUND, "newLanguageSelected"); }

void KrScreenWelcomeNewExisting::removeSwitchToSpecificLanguagePanel() {
    mcSwitchToSpecificLanguagePanel.hideMe();
    // Forced for the same reason: hiding the panel needn't have taken effect yet.
    tryToActivateMechs(true);
}

// The mechs.

void KrScreenWelcomeNewExisting::tryToActivateMechs(bool force) {
    // hasMechs() looks at the first slot alone, which is enough because both are filled and
    // emptied together. It also keeps a repeated call from building a second pair.
    if ((force || !mcSwitchToSpecificLanguagePanel.isVisible()) && !hasMechs()) activateMechs();
}

// Fills both slots at once, though the pictures come later. From here on hasMechs() is true and
// the ticks may use the views.
void KrScreenWelcomeNewExisting::activateMechs() {
    _moveMechsCountdown = ENTRY_COUNTDOWN;
    for (size_t number = 0; number < CAST.size(); ++number) {
        const Role& role = CAST[number];
        // The view has to be in its slot before buildMech() is called, since mechBuilt() looks for
        // it there.
        const auto view = _mechs[number].view = make<KrMechView>();
        view->useLegsShadow = true;
        view->initialize(role.playerID, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, role.sizeRatio);
        const auto colors = make<KrMechViewManualColors>();
        colors->setSpecificColorForAll(role.colorID);
        view->setManualColors(colors);
        // Stays hidden until enter() shows it at its moment in the countdown.
        view->setVisible(false);
        const auto structure = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID);
        view->buildMech(fill(*structure, role), [self = Ref(this), number] { self->mechBuilt(number); });
    }
}

void KrScreenWelcomeNewExisting::mechBuilt(size_t number) {
    const auto view = _mechs[number].view;
    if (!view) return; // the screen closed while the pictures were loading
    view->walk->setWalkingParameters(40, 18);
    view->hits->setBumpParameters();
    // The position is that of the mech's centre, so the distance down to its feet is taken off:
    // with 60 the centre lies at 185. That way mechs of different size stand on the same ground.
    view->setPosition(CAST[number].x, MECHS_Y_POS - view->getSizerHeightFromCenterToBottom());
    // A negative horizontal scale mirrors the mech, so that the two face each other.
    if (CAST[number].looksLeft) view->setMechHorizontalScale(-1);
    mcMechsHolder.addChild(view);
}

void KrScreenWelcomeNewExisting::removeMechs() {
    // Each slot is emptied before its view is removed, so a repeated call finds nothing left to
    // do.
    for (Actor& mech : _mechs)
        if (const auto view = std::exchange(mech.view, nullptr)) view->removeMe();
}

void KrScreenWelcomeNewExisting::onEnterFrameTrigger() {
    // The scene stands still behind the black cover. Without the last check the steps below would
    // dereference empty views.
    if (!isOnDisplay() || screensM->screenBlack()->isActive() || !hasMechs()) return;
    moveMechs();
    animateMechs();
}

void KrScreenWelcomeNewExisting::moveMechs() {
    if (_moveMechsCountdown > 0) {
        --_moveMechsCountdown;
        for (size_t number = 0; number < CAST.size(); ++number)
            if (_moveMechsCountdown == CAST[number].entryCountdown) enter(number);
    }
    // The views get their ticks even before they have entered.
    for (const Actor& mech : _mechs) mech.view->onEnterFrameTrigger();
}

void KrScreenWelcomeNewExisting::enter(size_t number) {
    KrMechView& view = *_mechs[number].view;
    view.entries->activateEntry1(false, [self = Weak(this), number] { // the mech doesn't keep its screen
        self->_mechs[number].activateBreathingInXFrames = FRAMES_TO_BREATHING;
    });
    // Shown after the entry has been started, so that the mech isn't first seen standing at its
    // final place.
    view.setVisible(true);
}

void KrScreenWelcomeNewExisting::animateMechs() {
    // The first tease comes on the 200th tick after a refresh. The counter then goes back to 100,
    // not to 0, so the next ones follow on the 300th and 400th, with the mechs taking turns.
    if (++_mechsTeaseFrameCounter >= FRAMES_TO_FIRST_TEASE) {
        _mechs[_mechsTeaseCurrentMech].view->teases->passTime();
        _mechsTeaseFrameCounter = FRAMES_TO_FIRST_TEASE - FRAMES_BETWEEN_TEASES;
        _mechsTeaseCurrentMech = 1 - _mechsTeaseCurrentMech;
    }
    // A mech whose entry has ended gets 3 here and starts to breathe on the third pass. At 0
    // nothing is pending, and the first condition keeps the unsigned counter from wrapping round.
    for (Actor& mech : _mechs)
        if (mech.activateBreathingInXFrames > 0 && --mech.activateBreathingInXFrames == 0) mech.view->breathing->activateBreathing();
}
