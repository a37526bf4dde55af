/*
 * Takes a name for a new clan, checks the gold and the length on the spot and then sends the
 * request over the socket. The outcome comes back as a message, "clanCreated" or
 * "clanNameUnavailable", while a waiting box is up. refreshScreen() starts with an empty field,
 * whereas newPlayerData() updates the cost and the buttons and leaves the field alone. A refused
 * name is remembered, so that the same try is answered without another request.
 */
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Utf8.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/VisibleText.h"

/// A name and gold make a clan.
class KrScreenClanCreate final : public KrBaseScreen {
public:
    KrScreenClanCreate();
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< keeps what is typed
    void backClicked() override { removeMe(); }

private:
    void setTexts() override;
    void showCost();
    void enableButtons();
    void createClicked();
    void keyPressed(const KeyEvent& event);
    void typeOn(); ///< behind what is there, such as after a notice
    void clanCreated();
    void clanNameUnavailable();

    TextField& txtInputName = child("txtInputName");
    // Null until the first refreshScreen(), which creates them under the names that the
    // constructor ties to these members.
    Ref<KrButton> btnBack, btnCreate, btnCancel;
    // Empty until a name is refused. That never matches an entry, as names under three characters
    // are turned away before the comparison.
    std::string _lastNotAvailableName;
};

namespace {
using Screen = KrScreenClanCreate;
const ScreenClass<Screen> KR_SCREEN_CLAN_CREATE;
constexpr int SHORTEST_NAME = 3, LONGEST_NAME = 20;
}

Screen::KrScreenClanCreate() {
    member("btnBack", btnBack);
    member("btnCreate", btnCreate);
    member("btnCancel", btnCancel);
    handler("createClicked", &Screen::createClicked);
    handler("clanCreated", &Screen::clanCreated);
    handler("clanNameUnavailable", &Screen::clanNameUnavailable);
    handler("typeOn", &Screen::typeOn);
    handler("backClicked", &Screen::backClicked);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanCreate");
    txtInputName.setInput(true);
    txtInputName.setMaximumLength(LONGEST_NAME);
    // These characters have a meaning in markup, and the clan's name is shown in texts that can
    // hold it.
    txtInputName.setForbiddenCharacters("<>&");
    txtInputName.on(KEY_DOWN, this, &Screen::keyPressed);
    child("mcInputName").operator KrInputFrame&().follow(txtInputName);
}

void Screen::refreshScreen() {
    // The screen can be refreshed more than once; the buttons are made the first time and kept.
    if (!btnBack) {
        createButton("btnBack", "pictureE", {.colour = "red", .picture = "interface_cancel"});
        createButton("btnCreate", "pictureD", {.colour = "green", .picture = "interface_V"});
        createButton("btnCancel", "pictureC", {.colour = "red", .picture = "interface_cancel"});
    }
    showCost();
    languageUpdate();
    // Emptied before typeOn(), which puts the caret behind the text and so at 0 here.
    txtInputName.setText("");
    enableButtons();
    typeOn();
}

void Screen::typeOn() {
    // Without a stage the screen isn't on display and there is nothing to give the focus to; the
    // caret is set all the same.
    if (Stage* display = stage()) display->setFocus(&txtInputName);
    txtInputName.setCaret(txtInputName.length());
}

void Screen::showCost() { updateTextAndFormat(child("txtCostValue"), TextUtils::getNumberWithComma(dataM->clanSettings->createClanCost)); }

// Undoes what createClicked() does when gold is short. The three buttons must exist, which is why
// refreshScreen() creates them first.
void Screen::enableButtons() {
    for (const auto& button : {btnBack, btnCreate, btnCancel}) button->enableMe();
}

/// The notice that leads to the shop has gone.
void Screen::newPlayerData() {
    showCost();
    enableButtons();
}

void Screen::keyPressed(const KeyEvent& event) {
    // While a notice or the waiting box is open, Enter must not send the name a second time.
    if (event.key == Key::ENTER && !screensM->isScreenOpened(SCR_CONFIRMATION)) createClicked();
}

void Screen::setTexts() {
    for (const auto& [field, text] : {std::pair("txtTitle", "title"), {"txtDesc", "nameDescription"}, {"txtCost", "cost"}})
        updateTextAndFormat(child(field), getScreenText(text));
}

// Goes from the cheapest check to the request: gold, length, a name known to be taken, then the
// socket. Each failed check ends in a notice and sends nothing.
void Screen::createClicked() {
    const auto box = screensM->screenConfirmation();
    if (dataM->myProfile()->gold < dataM->clanSettings->createClanCost) {
        for (const auto& button : {btnBack, btnCreate, btnCancel}) button->disableMe(); // the notice leads to the shop
        return box->displayQuestionOrNotification("clanNotEnoughGold");
    }
    const std::string name = visibleText(txtInputName.text());
    // Counts characters and not bytes: "ÉÉÉ" takes six bytes in UTF-8 but has three characters and
    // is long enough.
    if (characterCount(name) < SHORTEST_NAME) return box->displayQuestionOrNotification("clanNameTooShort");
    if (name == _lastNotAvailableName) return clanNameUnavailable();
    box->displayWaiting();
    remoteM->socketM->clans->clan_create(name);
}

void Screen::clanNameUnavailable() {
    // Goes through visibleText() just as in createClicked(), so that the comparison there finds
    // the same name again.
    _lastNotAvailableName = visibleText(txtInputName.text());
    screensM->screenConfirmation()->displayQuestionOrNotification("clanNameUnavailable");
}

/// It has no flag yet: the leader chooses one before anything else.
void Screen::clanCreated() {
    screensM->openRefreshed(SCR_CLAN_SETTINGS);
    screensM->screenConfirmation()->displayQuestionOrNotification("clanCreated");
    const auto hub = screensM->screenTransitionsManager();
    hub->removeCurrentScreen();
    hub->removeMe();
    backClicked();
}
