/*
 * Shows one question or notification at a time in a shared box and passes the player's answer on.
 * The display methods build a Question and end in show(), which replaces what is open, fills the
 * parts that the content names and adds the screen. A tap or the enter key leads to answer(),
 * which runs the question's own code and then the caller's handler. Urgent messages wait in
 * _urgentMessage until a frame finds the box free. The counter _questionsShown tells delayed or
 * nested code whether its question is still the current one.
 */
#include "client/dialogs/KrScreenConfirmation.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/results/BattleResults.h"
#include "client/dialogs/QuestionContent.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenConfirmation> KR_SCREEN_CONFIRMATION;

/// In the order in which they stand beside each other.
struct ButtonFace {
    std::string_view name, kind;
    std::string_view picture = "";
    std::string_view caption = ""; ///< a text's key
    std::string_view colour = "";
};
// Entry i describes _buttons[i], so both arrays need the same length and order. Questions choose
// their buttons by these names, in the same list that names the sand clock, the ranks and the
// input.
constexpr std::array<ButtonFace, 10> BUTTONS{{
    {"btnCancel", "pictureC", "interface_cancel"},
    {"btnCancelOnly", "pictureE", "interface_cancel"},
    {"btnLater", "regular", "", "general_later", "blue"},
    {"btnConfirm", "pictureD", "interface_V"},
    {"btnGetCredits", "pictureF", "interface_getCredits"},
    {"btnGetTokens", "pictureK", "interface_getTokens"},
    {"btnRegister", "regular", "", "general_register", "orange"},
    {"btnOKOnly", "regular", "", "general_OK", "blue"},
    {"btnHanger", "regular", "", "confirmation_openWorkshop", "blue"},
    {"btnAppStore", "regular", "", "confirmation_update", "blue"},
}};
constexpr double BUTTON_DISTANCE = 30;

constexpr const char* TERMS_AREAS[]{"mcVMouseHitArea", "mcTermsOfUseLinkHitArea1", "mcTermsOfUseLinkHitArea2"};

// The room for the message and what stands above and below it.
constexpr double TOP = 136, TOP_BELOW_BADGE = 154, BOTTOM = 300, DISTANCE = 12;
constexpr double CLOCK_HEIGHT = 68, RANK_SIZE = 70, INPUT_HEIGHT = 44, TERMS_HEIGHT = 48;

constexpr Colour PRICE_IN_GOLD = 0xFF9900, PRICE_IN_TOKENS = 0xDDDDDD, TOO_EXPENSIVE = 0xFF5B45;
constexpr int LONGEST_INPUT = 30, FRAMES_TO_LOGOUT = 51;
constexpr double LONGEST_WAIT = 20; // seconds

bool isNameEntry(std::string_view type) { return type.starts_with("changePlayerName"); }

/// Who has been logged out plays no further: his answer to a question would count for somebody else.
bool leadsToLogin(std::string_view type) {
    if (type == "loggingOut") return KrDataManager::gi()->loginData->logOutClicked;
    return type == "notLoggedIn" && KrLoginManager::gi()->loginState() == KrLoginManager::STATE_LOGGING_OUT;
}
} // namespace

KrScreenConfirmation::KrScreenConfirmation() {
    // The buttons do not exist yet. Their slots are registered by name here and filled by build()
    // when the first question is shown.
    for (size_t i = 0; i < BUTTONS.size(); i++) member(std::string(BUTTONS[i].name), _buttons[i]);
    for (const char* area : TERMS_AREAS) member(area, mcTerms.child(area));
    handler("confirmClicked", &KrScreenConfirmation::confirmClicked);
    handler("cancelClicked", &KrScreenConfirmation::cancelClicked);
    handler("registerClicked", &KrScreenConfirmation::registerClicked);
    handler("hangerClicked", &KrScreenConfirmation::hangerClicked);
    handler("appStoreClicked", &KrScreenConfirmation::appStoreClicked);
    handler("getCreditsClicked", &KrScreenConfirmation::getCreditsClicked);
    handler("getTokensClicked", &KrScreenConfirmation::getTokensClicked);
    handler("acceptTermsOfUseClickedSub", &KrScreenConfirmation::acceptTermsOfUseClickedSub);
    handler("termsOfUseLinkClicked", &KrScreenConfirmation::termsOfUseLinkClicked);
    handler("backClicked", &KrScreenConfirmation::backClicked);
}

KrScreenConfirmation::~KrScreenConfirmation() = default;

void KrScreenConfirmation::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("confirmation");
}

// Showing.

void KrScreenConfirmation::displayQuestionOrNotification(std::string_view type, int64_t id1, int64_t id2, Handler handler) {
    const bool isWaiting = type == "pleaseWait" || type == "missionSavingProgress";
    if (isWaiting && screensM->isScreenOpened(SCR_LOST_CONNECTION)) return; // nobody answers, and it would cover a letter to the support
    show({.type = std::string(type), .id1 = id1, .id2 = id2}, std::move(handler));
}
void KrScreenConfirmation::displayCustomYesNoQuestion(std::string_view text, Handler handler) {
    show({.type = "customYesNoQuestion", .text = std::string(text)}, std::move(handler));
}
void KrScreenConfirmation::displayCustomChoice(std::string_view text, Handler handler) {
    show({.type = "customYesNoQuestion", .text = std::string(text), .isChoice = true}, std::move(handler));
}
void KrScreenConfirmation::displayCustomMessage(std::string_view text, Handler handler) {
    show({.type = "customMessage", .text = std::string(text)}, std::move(handler));
}
void KrScreenConfirmation::displayCustomLockedMessage(std::string_view text) {
    show({.type = "customLockedMessage", .text = std::string(text)});
}

/// One that is open already stays, and only its text changes.
void KrScreenConfirmation::displayCustomLoading(std::string_view text) {
    // The type alone is not enough, because _question keeps its value after the box has closed.
    if (isOpen() && _question.type == "customLoading")
        arrange(std::string(text));
    else
        show({.type = "customLoading", .text = std::string(text)});
}

void KrScreenConfirmation::displayWaiting() {
    if (isOpen() && _isUrgent) return; // what a login asks anew would take it away unread
    displayQuestionOrNotification("pleaseWait");
    // The count is taken after the question has been shown. If it was 7 then and is still 7 after
    // 20 seconds, the box is closed; if it is 8, a newer question is up and this timer leaves it
    // alone. On a box that has closed already, close() does nothing.
    after(LONGEST_WAIT, this, [this, shown = _questionsShown] {
        if (shown == _questionsShown) close();
    });
}

void KrScreenConfirmation::endWaiting() {
    // The turn is the one that show() stored, so the check concerns the requests of that time and
    // not of now. An open box is not checked for here, since close() does that itself.
    if (_question.type == "pleaseWait" && !remoteM->openRequests->isAwaited(_turn)) close();
}

// Replaces whatever is open without answering it: the old handler is overwritten and never called.
// Only a box that was closed grows into place, so a question that follows another directly appears
// without that effect.
void KrScreenConfirmation::show(const Question& question, Handler handler) {
    if (isOpen() && leadsToLogin(_question.type)) return;
    if (!isOpen()) growIntoPlace();
    close();
    _questionsShown++;
    _turn = remoteM->openRequests->turn();
    _isUrgent = false;
    _question = question;
    _handler = std::move(handler);
    // The buttons are made once and kept. They must exist before the texts are set, since
    // setTexts() uses every one of them, and before fill(), which looks them up by name and adds
    // up their widths.
    if (!_buttons[0]) build();
    languageUpdate();
    fill(contentOf(question));
    questionShown(question);
    if (mcInput.isVisible()) takeKeys();
    // Has to follow fill(), which empties the input field.
    if (isNameEntry(question.type)) showName();
    // The flag lets only one countdown run: a second "loggingOut" within the 51 frames starts no
    // other. It is cleared when the countdown ends, so a later log-out can start its own.
    if (question.type == "loggingOut" && !std::exchange(_isLoggingOut, true))
        afterFrames(FRAMES_TO_LOGOUT, this, [this] {
            _isLoggingOut = false;
            screensM->returnToLogin->forceBackToLoginScreen();
        });
    screensM->addScreen(SCR_CONFIRMATION);
}

void KrScreenConfirmation::build() {
    for (const ButtonFace& face : BUTTONS)
        createButton(face.name, face.kind, {.colour = face.colour, .picture = face.picture}).buttonCore->ignoreScreensDirectorTasks();
    for (uint32_t rank = 1; rank <= 3; rank++) { // the best to the right
        const std::string name = LadderRanks::rankPicture(rank);
        const auto icon = externalAssetsM->getAsset("general", name, RANK_SIZE, RANK_SIZE);
        // Rank 3 stands at x 0, rank 2 at 70 and rank 1 at 140.
        icon->setX((3 - rank) * RANK_SIZE);
        mcRanks.addChild(icon);
    }
    txtInput1.setInput(true);
    txtInput1.setMaximumLength(LONGEST_INPUT);
    // These characters have a meaning in markup, and a typed name may later stand inside a
    // marked-up text.
    txtInput1.setForbiddenCharacters("<>&");
    txtInput1.on(FOCUS_GAINED, this, &KrScreenConfirmation::inputFocused);
    txtInput1.on(FOCUS_LOST, this, &KrScreenConfirmation::inputLeft);
    // The arrow lies in the same clip as the input field, so it must not catch taps itself.
    mcTutorialArrow_inputName.setTakesInput(false);
    mcTutorialArrow_inputName.setChildrenTakeInput(false);
}

void KrScreenConfirmation::setTexts() {
    for (size_t i = 0; i < BUTTONS.size(); i++) {
        std::string caption = getSpecificText(BUTTONS[i].caption);
        // For "Buy  " the last other character is at 2 and the erase starts at 3. A caption that
        // is empty or all spaces gives npos, and npos + 1 wraps to 0, so everything is erased
        // without a special case.
        caption.erase(caption.find_last_not_of(' ') + 1); // some leave room for a picture
        _buttons[i]->setButtonName(caption);
    }
}

// Sets every part anew, as the same box has served earlier questions: what the content does not
// name is hidden, and typed text and the arrow are reset. arrange() comes last because the room
// for the message depends on which parts are visible by then.
void KrScreenConfirmation::fill(const QuestionContent& content) {
    const auto isShown = [&](std::string_view part) { return std::ranges::find(content.parts, part) != content.parts.end(); };
    for (const ButtonFace& face : BUTTONS) getMember(face.name)->setVisible(isShown(face.name));
    for (const char* part : {"mcSandClock", "mcRanks", "mcInput"}) getMember(part)->setVisible(isShown(part));
    txtInput1.setText("");
    txtInput1.setMasked(content.isInputSecret);
    mcTutorialArrow_inputName.stopAt("animOff");
    mcBadge.setVisible(!content.badge.empty());
    if (mcBadge.isVisible()) mcBadge.stopAt(content.badge);
    showItem(content);
    showTerms(content.terms);
    arrangeButtons();
    arrange(content.message);
}

void KrScreenConfirmation::showItem(const QuestionContent& content) {
    // The previous question's item is taken out first, even when the new question has none.
    if (const auto item = std::exchange(_item, nullptr)) item->removeMe();
    mcItem.setVisible(content.itemID != 0);
    if (content.itemID == 0) return;
    mcItem.stopAt(content.currency);
    // Looked up only after stopAt() has chosen the frame for the currency.
    TextField& txtPrice = mcItem.child("txtPrice");
    updateTextAndFormat(txtPrice, content.price);
    // Being too expensive wins over the currency. Otherwise gold has its own colour, and any other
    // currency gets that of tokens.
    txtPrice.setFormat({.colour = content.isTooExpensive ? TOO_EXPENSIVE : content.currency == "gold" ? PRICE_IN_GOLD : PRICE_IN_TOKENS});

    // The ID has to be one that itemsDB holds, as its entry is dereferenced at once.
    const KrItemData& item = *dataM->itemsDB[content.itemID];
    // The sizer is a placeholder in the design: the item takes over its size and position.
    const Node& sizer = mcItem.child("mcPicture1Sizer");
    _item = make<KrItem>();
    _item->initialize(-1, sizer.width(), sizer.height(), externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item.type), item.grp()));
    _item->setPosition(sizer.position());
    mcItem.addChild(_item);
}

void KrScreenConfirmation::showTerms(const std::string& terms) {
    const bool hasTerms = !terms.empty();
    mcTerms.setVisible(hasTerms);
    for (const char* area : TERMS_AREAS) getMember(area)->setVisible(hasTerms);
    // The tick is removed for each question, so accepting the terms once does not count for the
    // next time.
    mcV.setVisible(false);
    mcErrorMarkTermsOfUse.setVisible(false);
    mcBackground.stopAt(hasTerms ? "wide" : "regular");
    // Computed after the frame is chosen, since the wide and the regular background need different
    // positions to be centred.
    mcBackground.setX((STAGE_WIDTH - mcBackground.width()) / 2);
    updateTextInBox(txtTermsOfUse, terms);
}

/// Who is asked to type something can begin at once, and ends with the enter key.
void KrScreenConfirmation::takeKeys() {
    // The box joins the screens only at the end of show(), so the focus is left to
    // onEnterFrameTrigger(), which sets it once the box is open.
    _focusInputTextOnNextFrame = true;
    keyboardM->setKeyboardOutputFunction({this, &KrScreenConfirmation::keyboardOutput}, "screenConfirmation takeKeys");
    keyboardM->activateMe(SCR_CONFIRMATION);
}

/// The player has to give one: there is no cancel.
void KrScreenConfirmation::showName() {
    const std::string& name = dataM->hasPlayerProfile() ? dataM->myProfile()->playerName : "";
    // "username" is not proposed as a name; the field then stays empty, as fill() left it.
    if (name != "username") txtInput1.setText(name);
}

void KrScreenConfirmation::arrangeButtons() {
    // Starting at minus one distance makes n buttons count n - 1 gaps. Widths of 100 and 120 give
    // -30 + 130 + 150 = 250, which is 100 + 30 + 120.
    double width = -BUTTON_DISTANCE;
    for (const auto& button : _buttons)
        if (button->isVisible()) width += button->width() + BUTTON_DISTANCE;
    double x = (STAGE_WIDTH - width) / 2;
    for (const auto& button : _buttons) {
        if (!button->isVisible()) continue;
        button->setX(x);
        x += button->width() + BUTTON_DISTANCE;
    }
}

/// Puts the message among the other things in the panel, and all of them into its middle.
void KrScreenConfirmation::arrange(const std::string& message) {
    // From top to bottom. A height of 0 marks the message, whose height is known only after its
    // text has been fitted into the room that the others leave.
    const std::pair<Node*, double> column[]{
        {&mcSandClock, CLOCK_HEIGHT}, {&txtNotification, 0}, {&mcRanks, RANK_SIZE}, {&mcInput, INPUT_HEIGHT}, {&mcTerms, TERMS_HEIGHT}};
    const double top = mcBadge.isVisible() ? TOP_BELOW_BADGE : TOP;
    double room = BOTTOM - top;
    for (const auto& [part, height] : column)
        if (height > 0 && part->isVisible()) room -= height + DISTANCE;

    const double messageHeight = updateTextAndFit(txtNotification, message, room);
    // Without a badge, and with only the clock beside the message, the room is 300 - 136 - (68 +
    // 12) = 84. A message 24 high puts the clock at 136 + 30 = 166 and the message at 166 + 68 +
    // 12 = 246. It ends at 270, which leaves 30 below as well as above.
    double y = top + (room - messageHeight) / 2;
    for (const auto& [part, height] : column) {
        if (!part->isVisible()) continue;
        height > 0 ? part->setY(y) : placeRows(txtNotification, y);
        y += (height > 0 ? height : messageHeight) + DISTANCE;
    }
}

// While it is there.

void KrScreenConfirmation::onEnterFrameTrigger() {
    if (isOpen() && std::exchange(_focusInputTextOnNextFrame, false)) {
        screensM->screenLayers->stagePointer->setFocus(&txtInput1);
        txtInput1.select(0, txtInput1.length()); // a proposed name gives way to the player's own
    }
    const bool isWaiting = isOpen() && mcSandClock.isVisible(); // for an answer, which leads on
    // An urgent message is not even stepped while the sand clock shows, so it stays pending until
    // the wait is over.
    if (isWaiting) return;
    const auto due = _urgentMessage.step();
    if (!due) return;
    show(*due);
    // Must come after show(), which clears the flag for every question.
    _isUrgent = true;
    ignoreTapsOnTheirWay();
}

void KrScreenConfirmation::displayUrgentMessage(std::string_view type) {
    // The name is taken over now, so urgentMessageClanMemberName has to be set before this call.
    // Types other than these two carry no text.
    const bool isAboutMember = type == "newClanMember" || type == "clanMemberLeft";
    _urgentMessage.set({.type = std::string(type), .text = isAboutMember ? urgentMessageClanMemberName : ""});
}
void KrScreenConfirmation::displayCustomUrgentMessage(std::string_view text) {
    _urgentMessage.set({.type = "customMessage", .text = std::string(text)});
}
void KrScreenConfirmation::resetUrgentMessage() { _urgentMessage.drop(); }

void KrScreenConfirmation::closeUnlessUrgent() {
    if (!_isUrgent) close();
}

// Closing is not answering: the handler is not called, and _question keeps its values, which
// hangerClicked() relies on. Calling it on a closed box does nothing.
void KrScreenConfirmation::close() {
    if (isOpen()) screensM->removeScreen(SCR_CONFIRMATION);
}

void KrScreenConfirmation::removeMe() {
    mcSandClock.setVisible(false);
    // The keys are given back only if this box still holds them; another screen that has taken
    // them since keeps them.
    if (keyboardM->activator() == SCR_CONFIRMATION) keyboardM->deactivateMe(); // or the enter key would answer the next question
}

// Answers.

/// What an answer shows in turn stays; a handler may do so because the box is closed before.
void KrScreenConfirmation::answer(bool confirmed) {
    // Works on a copy, because the code that runs below may show another question and so overwrite
    // _question. The input is read now for the same reason: fill() would empty the field.
    Question question = _question;
    question.input = txtInput1.text();
    _question.id1 = _question.id2 = -1;
    _isUrgent = false; // it has been read
    // Taken out before anything runs, so that it is called at most once and a handler set by a
    // following question is not lost.
    const Handler handler = std::exchange(_handler, nullptr);
    const uint32_t shown = _questionsShown;

    confirmed ? questionConfirmed(question) : questionCancelled(question);
    if (handler) {
        close();
        handler(confirmed);
    }
    // If question 5 was answered and its code has shown question 6, the counts differ and the box
    // stays open. If the count is still 5, nothing followed and it closes.
    if (shown == _questionsShown) close();
}

void KrScreenConfirmation::confirmClicked() {
    if (isComplete()) answer(true);
}
void KrScreenConfirmation::cancelClicked() { answer(false); }

void KrScreenConfirmation::backClicked() {
    // The back key works only for questions with the regular cancel button; a box with just
    // "btnOKOnly" or "btnCancelOnly" ignores it. Whether the box is open is checked first, since
    // before the first question there is no button to ask.
    if (!isOpen() || !getMember("btnCancel")->isVisible()) return;
    // In a choice, No has an effect of its own, so going back must not count as No: the box closes
    // and the handler is not called.
    _question.isChoice ? close() : cancelClicked();
}

/// A name that is asked for has to be given, and terms to be accepted.
bool KrScreenConfirmation::isComplete() {
    const bool lacksName = isNameEntry(_question.type) && TextUtils::doesStringOnlyContainsSpaces(txtInput1.text());
    if (lacksName) txtInput1.setText("");
    mcTutorialArrow_inputName.stopAt(lacksName ? "animOn" : "animOff");
    const bool lacksTick = !lacksName && mcTerms.isVisible() && !mcV.isVisible();
    mcErrorMarkTermsOfUse.setVisible(lacksTick);
    return !lacksName && !lacksTick;
}

void KrScreenConfirmation::keyboardOutput(KeyboardOutput output) {
    // The enter key passes the same check as the confirm button, so it cannot skip a missing name
    // or tick.
    if (output.enter) confirmClicked();
}

void KrScreenConfirmation::acceptTermsOfUseClickedSub() {
    soundM->createSound("buttonClick");
    mcV.setVisible(!mcV.isVisible());
}

void KrScreenConfirmation::termsOfUseLinkClicked() { dataM->outsideLinks->openTermsOfUse(); }

/// The box stays: an outdated client goes no further.
void KrScreenConfirmation::appStoreClicked() { dataM->outsideLinks->openURL(getSpecificText("storeAddress")); }

void KrScreenConfirmation::registerClicked() {
    // Before the first connection in this mode there is nothing to register with. The notice
    // replaces the question in the same box, so it must not be closed here.
    if (dataM->loginData->useNoConnectionMode && !dataM->loginData->firstSocketConnectionEstablished)
        return displayQuestionOrNotification("cantRegisterNoInternetConnection");
    loginM->startLoginAsFlow(LoginAsFlowTypes::GUEST);
    close();
}

/// Opens the workshop, at the mech that the question was about.
void KrScreenConfirmation::hangerClicked() {
    close();
    // An id1 of 0 or less names no mech and just opens the workshop. With 1 the tasks lead to the
    // workshop without a switch, and with 12 a further task switches to the mech whose mechID is
    // 12.
    if (_question.id1 <= 0) return screensM->screenTransitionsManager()->hangerMechClicked();
    using Task = KrScreensDirectorTask;
    KrScreensDirector& director = *screensM->screensDirector;
    // The tasks are queued in the order of the way there: the main menu first, unless it is open,
    // then the workshop, then the mech.
    if (!screensM->isScreenOpened(SCR_MAIN_MENU)) director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addLocationTask(Task::LOCATION_WORKSHOP);
    if (_question.id1 > 1)
        director.addUserActionTask(Task::USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X, Value::object({{"mechID", _question.id1}}));
}

// Leaves through close() and not answer(), so going to buy something counts as neither yes nor no:
// neither the question's own code nor the handler runs. The same holds for getTokensClicked().
void KrScreenConfirmation::getCreditsClicked() {
    close();
    screensM->tell(SCR_TOP_BAR, "getGoldClicked");
    tooltip->hideToolTip();
}

void KrScreenConfirmation::getTokensClicked() {
    close();
    dataM->battleResults->openBuyTokensPage(SCR_CONFIRMATION);
    tooltip->hideToolTip();
}
