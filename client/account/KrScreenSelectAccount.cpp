/*
 * Settles a sign-in conflict by letting the player keep one of two players. The data arrive
 * through setData, which stores copies and fills the texts; a select button then leads through
 * userClicked to a yes or no question, and a yes hands the chosen ID to the login manager and
 * closes the screen. The back button cancels the conflict instead. The data must be set before a
 * choice, because the buttons take their IDs from the stored copies.
 */
#include "client/account/KrScreenSelectAccount.h"

#include "client/account/KrLoginManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/OvLogger.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenSelectAccount> KR_SCREEN_SELECT_ACCOUNT;
}

KrScreenSelectAccount::KrScreenSelectAccount() {
    member("btnUser1", btnUser1);
    member("btnUser2", btnUser2);
    member("btnBack", btnBack);
    handler("setData", &KrScreenSelectAccount::setData);
    handler("backClicked", &KrScreenSelectAccount::backClicked);
}
KrScreenSelectAccount::~KrScreenSelectAccount() = default;

void KrScreenSelectAccount::initialize() {
    OvLogger::log("KrScreenSelectAccount :: initialized");
    KrBaseScreen::initialize();
    // Set before the texts are fetched below, as getScreenText is given a key but no screen.
    setLanguageManagerScreenName("selectAccount");
    const std::string select = getScreenText("select");
    createButton("btnBack", "pictureE", {.picture = "interface_cancel", .click = {this, &KrScreenSelectAccount::backClicked}});
    createButton("btnUser1", "regular",
                 {.caption = select, .colour = "green", .click = {this, &KrScreenSelectAccount::currentPlayerClicked}, .isSilent = true});
    createButton("btnUser2", "regular",
                 {.caption = select, .colour = "green", .click = {this, &KrScreenSelectAccount::newPlayerClicked}, .isSilent = true});
    updateTextAndFormat(txtTitle, getScreenText("title"));
    updateTextInBox(txtDesc, TextChanges::replaceStringInText(getScreenText("desc"), "%COLOR%", colourTag("ff0000")));
}

// Fills User by position, so the order here must follow the order of its fields.
KrScreenSelectAccount::User KrScreenSelectAccount::readUser(const Value& user) {
    return {user["playerID"].toUint(), user["name"].toText(), user["level"].toInt()};
}

void KrScreenSelectAccount::setData(const Value& currentPlayer, const Value& newPlayer) {
    OvLogger::log("KrScreenSelectAccount :: setData");
    _currentPlayer = readUser(currentPlayer);
    _newPlayer = readUser(newPlayer);
    show(_currentPlayer, txtUsername1, txtLevel1);
    show(_newPlayer, txtUsername2, txtLevel2);
}

void KrScreenSelectAccount::show(const User& user, TextField& name, TextField& level) {
    updateTextInBox(name, escapeMarkup(user.name)); // as markup, whatever it looks like
    updateTextAndFormat(level, TextChanges::replaceStringInText(getScreenText("level"), "%LEVEL%", std::to_string(user.level)));
}

void KrScreenSelectAccount::userClicked(uint32_t playerID) {
    OvLogger::log("KrScreenSelectAccount :: userClicked USER " + std::to_string(playerID) + " SELECTED");
    // Remembered in a field because the answer comes later, through a callback that carries just
    // yes or no.
    _selectedPlayerID = playerID;
    // With current ID 7 and new ID 9, a click on the second button passes 9: this is false, so the
    // new player is kept and the current one is named as deleted.
    const bool keepsCurrent = playerID == _currentPlayer.playerID;
    const User &kept = keepsCurrent ? _currentPlayer : _newPlayer, &deleted = keepsCurrent ? _newPlayer : _currentPlayer;
    // Slots ending in 1 describe the player who stays, those ending in 2 the one who goes. Names
    // are escaped so that characters typed by players can't act as markup in the question.
    const std::string question = TextChanges::fillText(getScreenText("selectConfirmation"), {{"%NAME1%", escapeMarkup(kept.name)},
                                                                                             {"%LEVEL1%", std::to_string(kept.level)},
                                                                                             {"%NAME2%", escapeMarkup(deleted.name)},
                                                                                             {"%LEVEL2%", std::to_string(deleted.level)}});
    // The callback holds a Ref, which keeps this screen alive until the question is answered.
    screensM->screenConfirmation()->displayCustomYesNoQuestion(question, [self = Ref(this)](bool yes) { self->onConfirm(yes); });
}

void KrScreenSelectAccount::onConfirm(bool yes) {
    // A no leaves the screen open, and the next click overwrites the remembered ID.
    if (!yes) return;
    loginM->externalLoginResolveConflict(_selectedPlayerID);
    screensM->removeScreen(SCR_SELECT_ACCOUNT);
}

void KrScreenSelectAccount::backClicked() {
    OvLogger::log("KrScreenSelectAccount :: backClicked");
    loginM->externalLoginCancelConflict();
    screensM->removeScreen(SCR_SELECT_ACCOUNT);
}
