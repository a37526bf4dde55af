/*
 * Lets the player type a new name, shows its price and has him confirm before anything changes.
 * showPrice stores the price that canPay, and through it validate, reads, so the two run in that
 * order whenever the screen or the player data is refreshed. changeClicked only opens the
 * question; name, tokens and the count of changes are brought up to date locally in nameChanged,
 * which closes the screen.
 */
#include "client/account/KrScreenChangeName.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/account/PlayerName.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/VisibleText.h"

namespace {
const ScreenClass<KrScreenChangeName> KR_SCREEN_CHANGE_NAME;
constexpr int LONGEST_NAME = 30;
}

KrScreenChangeName::KrScreenChangeName() {
    member("btnBack", btnBack);
    member("btnChange", btnChange);
    member("btnCancel", btnCancel);
    handler("backClicked", &KrScreenChangeName::backClicked);
    handler("changeClicked", &KrScreenChangeName::changeClicked);
    handler("nameChanged", &KrScreenChangeName::nameChanged);
    handler("typeOn", &KrScreenChangeName::typeOn);
}
KrScreenChangeName::~KrScreenChangeName() = default;

void KrScreenChangeName::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("changeName");
    txtInputName.setInput(true);
    txtInputName.setMaximumLength(LONGEST_NAME);
    txtInputName.setForbiddenCharacters("<>&");
    txtInputName.on(TEXT_CHANGED, this, &KrScreenChangeName::validate);
    txtInputName.on(KEY_DOWN, this, &KrScreenChangeName::keyPressed);
}

void KrScreenChangeName::refreshScreen() {
    // validate uses btnChange without a null check, so the buttons have to exist before anything
    // below runs.
    if (!btnChange) createButtons();
    languageUpdate();
    txtInputName.setText(dataM->myProfile()->playerName);
    screensM->removeScreen(SCR_CONFIRMATION);
    showPrice();
    validate();
    typeOn();
    // typeOn puts the caret at the end, so the selection has to be made after it.
    txtInputName.select(0, txtInputName.length()); // the old name gives way to the new one
}

void KrScreenChangeName::typeOn() {
    if (Stage* display = stage()) display->setFocus(&txtInputName);
    txtInputName.setCaret(txtInputName.length());
}

void KrScreenChangeName::newPlayerData() {
    showPrice();
    validate();
}

void KrScreenChangeName::createButtons() {
    createButton("btnBack", "pictureE", {.picture = "interface_cancel"});
    createButton("btnChange", "pictureD", {.picture = "interface_V"});
    createButton("btnCancel", "pictureC", {.picture = "interface_cancel"});
}

void KrScreenChangeName::setTexts() { updateTextAndFormat(txtTitle, getScreenText("title")); }

/// It is red for who can't pay it, since the tokens aren't seen here.
void KrScreenChangeName::showPrice() {
    const uint32_t changes = dataM->myProfile()->account->nameChanges;
    const bool isFree = changes == 0;
    // The first price is the base and each later change adds one addon: with a base of 100 and an
    // addon of 50, counts of 0, 1, 2 and 3 give 0, 100, 150 and 200. The test for zero must come
    // first, because the count is unsigned and 0 - 1 would wrap round to a huge number.
    _changeNameTokensPrice =
        isFree ? 0 : dataM->programSettings->nameChangeCostTokensBase + (changes - 1) * dataM->programSettings->nameChangeCostTokensAddon;
    std::string price = TextUtils::getNumberWithComma(_changeNameTokensPrice);
    if (!canPay()) price = TextUtils::brightenMarkup(coloured(KrDataManager::COLOR_BAD, price));
    updateTextAndFormat(txtCostTitle, isFree ? "" : getScreenText("cost"));
    updateTextAndFormat(txtCostValue, isFree ? "" : price);
    updateTextAndFormat(txtFree, isFree ? getGeneralText("free") : "");
    mcTokens.setVisible(!isFree);
    // The three texts are drawn into one bitmap, so this comes after all of them have been set.
    // The free text and the cost texts exclude each other, and the unused ones are emptied instead
    // of left out.
    screensM->screenBitmaps->createMultipleTextsBitmap("changeName_costs", {&txtCostTitle, &txtCostValue, &txtFree}, " ", mcTextHolder);
}

// Exactly enough will do: 100 tokens pay a price of 100, and a free change passes with a balance
// of 0. The price is widened to a signed type first, so that its own unsigned type doesn't decide
// how the two are compared.
bool KrScreenChangeName::canPay() const { return dataM->myProfile()->tokens >= int64_t(_changeNameTokensPrice); }

void KrScreenChangeName::validate() {
    // The name is judged in the same visibleText form that nameChanged stores. The present name is
    // refused, so nobody pays for a change that changes nothing. The result lives only in the
    // state of btnChange, which keyPressed reads instead of checking again.
    const std::string name = visibleText(txtInputName.text());
    const bool isAccepted = loginM->isConnected() && !name.empty() && !isReservedName(name) && name != dataM->myProfile()->playerName;
    if (isAccepted && canPay())
        btnChange->enableMe();
    else
        btnChange->disableMe();
}

void KrScreenChangeName::keyPressed(const KeyEvent& event) {
    const bool isAsking = screensM->isScreenOpened(SCR_CONFIRMATION);
    // Enter does no more than the button would: it is ignored while the button is disabled, and
    // also while a question is open, which would otherwise be asked twice.
    if (event.key != Key::ENTER || isAsking || !btnChange->buttonCore->isButtonEnabled()) return;
    if (Stage* display = stage()) display->setFocus(nullptr); // the name that is asked about stays
    changeClicked();
}

void KrScreenChangeName::changeClicked() {
    screensM->screenConfirmation()->displayQuestionOrNotification("changeName", _changeNameTokensPrice);
}

void KrScreenChangeName::backClicked() { removeMe(); }

void KrScreenChangeName::nameChanged() {
    // This replaces the question with the notice of success. The name is read from the field again
    // below, so the field must still hold what was confirmed.
    screensM->screenConfirmation()->displayQuestionOrNotification("nameChanged");
    KrPlayerProfile& profile = *dataM->myProfile();
    profile.playerName = visibleText(txtInputName.text()); // as the server keeps it
    auto& knownInChat = dataM->chatData->playersData;
    // The chat keeps its own copy of names by user ID. The player may not be in it yet, and then
    // there is nothing to correct.
    if (const auto self = knownInChat.find(dataM->loginData->userID); self != knownInChat.end())
        self->second.playerName = profile.playerName;
    // The price stored by showPrice belongs to the count before this change. Working it out again
    // after the increment below would take the price of the next change.
    profile.removeFromTokens(_changeNameTokensPrice);
    ++profile.account->nameChanges;
    removeMe();
}
