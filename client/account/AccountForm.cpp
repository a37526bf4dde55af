/*
 * Handles the text fields, the error line and its marks for a form, and lends the form the
 * keyboard's enter key. Fields given to addInput are kept in a list, which sets both the tabulator
 * order and the field where typing starts. Showing an error and taking it back both end in the
 * derived form's drawTexts.
 */
#include "client/account/AccountForm.h"

#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Stage.h"

AccountForm::AccountForm(std::string_view errorLine, Names marks) : _errorLine(child(errorLine)), _marks(std::move(marks)) {}

void AccountForm::addInput(TextField& input, KrInputFrame& frame, bool isSecret) {
    input.setInput(true);
    input.setMasked(isSecret);
    input.setText("");
    _inputs.push_back(&input);
    // Counted after the push, so the first field gets 1 and the second 2.
    input.setTabOrder(int(_inputs.size()));
    frame.follow(input);
}

void AccountForm::takeEnterKey(KrButton& button, Handler<> click) {
    const auto pressed = [this, &button, click](const KeyboardOutput& keys) {
        // Tested at each press, not when the handler is set. The button is captured by reference
        // and must live as long as the handler.
        if (keys.enter && screensM->touchDispatch->isInReach(name()) && button.buttonCore->isButtonEnabled()) click();
    };
    keyboardM->setKeyboardOutputFunction({this, pressed}, name());
    keyboardM->activateMe(name());
}

void AccountForm::startTyping() {
    const auto empty = std::ranges::find_if(_inputs, [](TextField* input) { return input->text().empty(); });
    // With no empty field, or off the stage, the focus stays where it is.
    if (Stage* display = stage(); display && empty != _inputs.end()) display->setFocus(*empty);
}

void AccountForm::close() { screensM->removeScreen(name()); }

/// The next form may have the keys already.
void AccountForm::notifyRemoved() {
    if (keyboardM->activator() == name()) {
        keyboardM->deactivateMe();
        keyboardM->removeKeyboardOutputFunction(name());
    }
    KrBaseScreen::notifyRemoved();
}

void AccountForm::showError(std::string_view text, const Names& marks) {
    constexpr std::string_view BREAK = "<BR>"; // some texts have one for a place above their line
    if (text.starts_with(BREAK)) text.remove_prefix(BREAK.size());
    updateTextAndFormat(_errorLine, text, SIZE_KEEP_CURRENT, false, true);
    // Marks from an earlier error stay visible. A mark that the constructor wasn't given is not
    // hidden by resetErrorMarkers.
    for (const std::string_view mark : marks) static_cast<Node&>(child(mark)).setVisible(true);
    drawTexts();
}

void AccountForm::resetErrorMarkers() {
    _errorLine.setText("");
    for (const std::string_view mark : _marks) static_cast<Node&>(child(mark)).setVisible(false);
    drawTexts();
}
