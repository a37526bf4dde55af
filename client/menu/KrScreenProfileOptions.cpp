/*
 * Adds opponents' perks, notifications and the language to the settings page it is built on. An on
 * or off click stores the value first and then marks the buttons from what is stored. The language
 * is chosen on a separate screen placed beside its button, which reports back through a handler.
 * After that this page rewrites its texts, and the server is told if the language has changed.
 */
#include "client/account/KrLoginManager.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/kit/buttons/KrButton.h"
#include "client/menu/SettingsPage.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrNotificationsManager.h"
#include "runtime/text/TextField.h"

/// The settings of the game: besides those of a battle the opponents' perks, notifications and the language.
class KrScreenProfileOptions final : public SettingsPage {
public:
    KrScreenProfileOptions();
    void notifyRemoved() override;
    void backClicked() override;

    void seePerksOnClicked() { setSeePerks(true); }
    void seePerksOffClicked() { setSeePerks(false); }
    void pushNotificationsOnClicked() { setNotifications(true); }
    void pushNotificationsOffClicked() { setNotifications(false); }
    void languagesClicked();

private:
    void createButtons() override;
    void refreshButtons() override;
    void setTexts() override;
    void setSeePerks(bool on);
    void setNotifications(bool on);
    void newLanguageSelected();
    void tellServer();

    TextField& txtUnderConstruction = child("txtUnderConstruction");
    // The language as it was when the choice was opened, against which tellServer() compares the
    // new one.
    uint32_t _languageOfServer = 0;
};

namespace {
const ScreenClass<KrScreenProfileOptions> KR_SCREEN_PROFILE_OPTIONS;
constexpr double LANGUAGES_RIGHT = 5, LANGUAGES_ABOVE = 50; // where the choice of languages stands, seen from the button
}

// The base class gets the four on and off buttons with their texts. Language and back are
// registered below under their own names, because they carry pictures.
KrScreenProfileOptions::KrScreenProfileOptions()
    : SettingsPage({{"btnSeePerksOn", "regular", "options_on"},
                    {"btnSeePerksOff", "regular", "options_off"},
                    {"btnPushNotificationsOn", "regular", "options_on"},
                    {"btnPushNotificationsOff", "regular", "options_off"}}) {
    for (const std::string_view name : {"btnLanguages", "btnBack"}) member(std::string(name), _buttons[name]);
    handler("backClicked", &KrScreenProfileOptions::backClicked);
    handler("seePerksOnClicked", &KrScreenProfileOptions::seePerksOnClicked);
    handler("seePerksOffClicked", &KrScreenProfileOptions::seePerksOffClicked);
    handler("pushNotificationsOnClicked", &KrScreenProfileOptions::pushNotificationsOnClicked);
    handler("pushNotificationsOffClicked", &KrScreenProfileOptions::pushNotificationsOffClicked);
    handler("languagesClicked", &KrScreenProfileOptions::languagesClicked);
}

void KrScreenProfileOptions::createButtons() {
    // The base class makes its own buttons first, and those added here follow.
    SettingsPage::createButtons();
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenProfileOptions::backClicked}});
    createButton("btnLanguages", "pictureE", {}).replacePicture(dataM->itemPictures->getLanguageIcon());
    // The button is made even when languages are not in use and is then only hidden, so
    // newLanguageSelected() can count on it.
    _buttons["btnLanguages"]->setVisible(KrDataManager::useLanguages);
    txtUnderConstruction.setVisible(false);
}

void KrScreenProfileOptions::setTexts() {
    SettingsPage::setTexts();
    updateTextAndFormat(child("txtSeePerks"), getSpecificText("options_seePerks"));
    updateTextAndFormat(child("txtPushNotifications"), getSpecificText("options_pushNotifications"));
    updateTextAndFormat(child("txtSelectLanguage"), getSpecificText("options_selectLanguage"));
}

void KrScreenProfileOptions::refreshButtons() {
    SettingsPage::refreshButtons();
    // The marks are read from the stored settings and not from the click, so they are right
    // however a value came to change.
    mark("seePerks", "btnSeePerks", dataM->gameOptions->seeOpponentPerks);
    mark("pushNotifications", "btnPushNotifications", KrNotificationsManager::gi()->allowNotifications());
}

// The value must be set before refreshButtons(), which reads it to decide which of the two buttons
// is marked.
void KrScreenProfileOptions::setSeePerks(bool on) {
    dataM->gameOptions->seeOpponentPerks = on;
    keep("seePerks", on);
    refreshButtons();
}

/// A setting of the device, which the server doesn't know.
void KrScreenProfileOptions::setNotifications(bool on) {
    KrNotificationsManager::gi()->setAllowNotifications(on);
    refreshButtons();
}

void KrScreenProfileOptions::languagesClicked() {
    // A second click on the button closes the choice again.
    if (screensM->isScreenOpened(SCR_LANGUAGE_SELECTION)) return screensM->removeScreen(SCR_LANGUAGE_SELECTION);
    // Noted before the choice opens, because by the time the handler is called dataM may already
    // hold the new language.
    _languageOfServer = dataM->languageID;
    const KrButton& button = *_buttons["btnLanguages"];
    screensM->addScreen(SCR_LANGUAGE_SELECTION);
    // The screen must have been added before it can be fetched and moved. A button at x 100 and y
    // 300 with a width of 60 puts it at 165, 250: to the right of the button and a little higher.
    screensM->getScreen(SCR_LANGUAGE_SELECTION)->setPosition(button.x() + button.width() + LANGUAGES_RIGHT, button.y() - LANGUAGES_ABOVE);
    // The handler travels with the refresh, and through it the selection screen calls this page
    // back.
    screensM->tell(SCR_LANGUAGE_SELECTION, "refreshScreen", Handler<>(this, &KrScreenProfileOptions::newLanguageSelected));
}

// The page is brought into the new language before the server is told, so it changes even without
// a connection.
void KrScreenProfileOptions::newLanguageSelected() {
    languageUpdate();
    refreshButtons();
    _buttons["btnLanguages"]->replacePicture(dataM->itemPictures->getLanguageIcon());
    tellServer();
}

/// From now on the server writes in this language. What it has already written comes anew on the way to the main menu.
void KrScreenProfileOptions::tellServer() {
    // Choosing the language that was already set costs neither a call nor new notifications.
    if (dataM->languageID == _languageOfServer) return;
    KrNotificationsManager::gi()->refreshRetentionNotifications(); // the game may be closed right here
    // The notifications above are renewed even when offline. Only what needs the server stops
    // here, so the flag below isn't set without a connection.
    if (!loginM->isConnected()) return;
    KrvSessionManager::gi()->getSession()->sessionPing(); // each call names it
    loginM->settingsUpdateRequired = true;
}

void KrScreenProfileOptions::backClicked() { screensM->screenTransitionsManager()->extraOptions(); }

void KrScreenProfileOptions::notifyRemoved() {
    // The choice of languages is a screen of its own and would stay open after this page has gone.
    // Its handler also points to this object.
    screensM->removeScreen(SCR_LANGUAGE_SELECTION);
    SettingsPage::notifyRemoved();
}
