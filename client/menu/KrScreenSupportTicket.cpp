/*
 * Collects a name, a mail address and a comment, checks the last two and posts them as JSON, one
 * request at a time. initialize fills in what is known of the player, and setSubject adds where
 * the letter comes from. sendClicked creates _request, and sent or failed clears it, so that field
 * is also the lock against a second tap. A notice of a lost connection is hidden as the form
 * opens, and notifyRemoved brings it back.
 */
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/menu/SupportTicket.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Stage.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/text/TextField.h"

/// A letter to the support, also for players who can't log in.
class KrScreenSupportTicket final : public KrBaseScreen {
public:
    KrScreenSupportTicket() {
        member("btnBack", btnBack);
        handler("setSubject", &KrScreenSupportTicket::setSubject);
        handler("backClicked", &KrScreenSupportTicket::backClicked);
    }
    void initialize() override;
    void setSubject(const std::string& subject); ///< tells the support where the letter comes from
    void backClicked() override { removeMe(); }
    void notifyRemoved() override;

private:
    void writeInto(TextField& input);
    void setUpInput(TextField& input, std::string_view frame, int longest);
    void showLostConnection(bool visible);
    void markWrong(TextField& label, std::string_view text, TextField& input);
    void sendClicked();
    void sent();
    void failed();

    TextField &txtEmail = child("txtEmail"), &txtComment = child("txtComment"), &txtInputName = child("txtInputName"),
              &txtInputEmail = child("txtInputEmail"), &txtInputComment = child("txtInputComment");
    KrBasicButton& btnSend = child("btnSend");
    Ref<KrButton> btnBack;
    // Without a call of setSubject it stays empty and goes into the letter like that.
    std::string _subject;
    Ref<HttpRequest> _request;
};

namespace {
const ScreenClass<KrScreenSupportTicket> KR_SCREEN_SUPPORT_TICKET;
constexpr int LONGEST_LINE = 100, LONGEST_COMMENT = 5000;
constexpr double LONGEST_WAIT = 30; // seconds
constexpr Colour WRONG = 0xFF3300;
}

void KrScreenSupportTicket::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("supportTicket");
    createButton("btnBack", "pictureE",
                 {.colour = "red", .picture = "interface_cancel", .click = {this, &KrScreenSupportTicket::backClicked}});
    btnSend.setText(getScreenText("submit"));
    btnSend.on(HIT, this, &KrScreenSupportTicket::sendClicked);
    find("mcLetter")->setTakesInput(false); // it lies on the button
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    updateTextAndFormat(child("txtName"), getScreenText("name"));
    updateTextAndFormat(txtEmail, getScreenText("email"));
    updateTextAndFormat(txtComment, getScreenText("comment"));
    setUpInput(txtInputName, "mcTextInputName", LONGEST_LINE);
    setUpInput(txtInputEmail, "mcTextInputEmail", LONGEST_LINE);
    setUpInput(txtInputComment, "mcTextInputComment", LONGEST_COMMENT);
    txtInputComment.setMultiline(true);
    // setUpInput empties the fields, so what is filled in has to follow it. The player may change
    // both, and sendClicked reads the fields, not the login data.
    txtInputName.setText(defaultTicketName());
    txtInputEmail.setText(dataM->loginData->userEmail);
    showLostConnection(false);
}

void KrScreenSupportTicket::setUpInput(TextField& input, std::string_view frame, int longest) {
    input.setInput(true);
    input.setText("");
    input.setMaximumLength(longest);
    // The name comes first, the mail address second, and whatever else is passed gets 3, which now
    // is the comment alone. One more input would need a case of its own.
    input.setTabOrder(&input == &txtInputName ? 1 : &input == &txtInputEmail ? 2 : 3);
    static_cast<KrInputFrame&>(child(frame)).follow(input);
}

void KrScreenSupportTicket::setSubject(const std::string& subject) {
    _subject = subject;
    writeInto(txtInputComment);
}

/// It lies in a higher layer and would cover the form.
void KrScreenSupportTicket::showLostConnection(bool visible) {
    if (screensM->isScreenOpened(SCR_LOST_CONNECTION)) screensM->getScreen(SCR_LOST_CONNECTION)->setVisible(visible);
}

void KrScreenSupportTicket::notifyRemoved() {
    showLostConnection(true);
    KrBaseScreen::notifyRemoved();
}

void KrScreenSupportTicket::writeInto(TextField& input) {
    // Without a stage the focus stays where it is, so setSubject may run before the screen is on
    // display and still keep its subject.
    if (Stage* display = stage()) display->setFocus(&input);
}

void KrScreenSupportTicket::markWrong(TextField& label, std::string_view text, TextField& input) {
    updateTextColor(label, WRONG);
    updateTextAndFormat(label, getScreenText(text));
    writeInto(input);
}

void KrScreenSupportTicket::sendClicked() {
    if (_request) return;
    // The checks stop at the first mistake: with a bad address and an empty comment, only the
    // address is marked and gets the focus.
    if (!isMailAddress(txtInputEmail.text())) return markWrong(txtEmail, "email", txtInputEmail);
    // A comment of nothing but blanks counts as empty: " \n" holds no other character and is
    // refused, while " a" passes. What passes is sent untrimmed.
    if (txtInputComment.text().find_first_not_of(" \n\r\t") == std::string::npos) return markWrong(txtComment, "comment", txtInputComment);
    const std::string ticket = supportTicket(txtInputName.text(), txtInputEmail.text(), _subject, txtInputComment.text());
    _request = make<HttpRequest>(OutsideLinks::supportHost + "/api/zendesk_proxy.php");
    _request->setTimeout(LONGEST_WAIT); // the waiting notice has no button
    // Both listeners have to be there before post, or an early answer would find nobody and
    // _request would never be cleared.
    _request->on(HTTP_COMPLETE, this, &KrScreenSupportTicket::sent);
    _request->on(HTTP_FAILED, this, &KrScreenSupportTicket::failed);
    _request->post({ticket.begin(), ticket.end()}, "application/json");
    screensM->screenConfirmation()->displayCustomLoading(getScreenText("sendingMessage"));
}

/// The notice of a lost link would cover the thanks, and waits behind the form until they are read.
void KrScreenSupportTicket::sent() {
    _request = nullptr;
    // Read while the form is still open, because backClicked removes the screen whose texts these
    // are.
    const std::string thanks = getScreenText("messageSent");
    // With the notice open, the form is closed only by the answer to the thanks, whatever that
    // answer is. The Ref in the callback keeps this screen alive until then. Without the notice
    // the form goes first and the thanks follow.
    if (screensM->isScreenOpened(SCR_LOST_CONNECTION))
        return screensM->screenConfirmation()->displayCustomMessage(thanks, [self = Ref(this)](bool) { self->backClicked(); });
    backClicked();
    screensM->screenConfirmation()->displayCustomMessage(thanks);
}

/// What was typed stays, so that the player can send it again.
void KrScreenSupportTicket::failed() {
    // The exchange hands over the request for its problem and clears _request in one step, which
    // lets sendClicked work again.
    OvLogger::log("KrScreenSupportTicket:onIoError " + std::exchange(_request, nullptr)->problem());
    screensM->screenConfirmation()->displayCustomMessage("Could not send the support request.\nPlease try again later");
}
