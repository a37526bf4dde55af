/*
 * Shows the end of the current channel's log as a stack of text fields, one for each line, and
 * sends what is typed. `writeLine` lays a line out and records its row count, from which
 * `placeLines` and the search under the pointer work out all positions. `initialize` has to run
 * whenever the screen opens, since leaving the display takes the soft keyboard's listeners away.
 * The owner's ticks then keep the focus on the input and end the pause after a sent line, which
 * `chatMessageSent` begins.
 */
#include "client/chat/KrChatInterface.h"

#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "runtime/device/SoftKeyboard.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"

namespace {
const ClipClass<KrChatInterface> KR_CHAT_INTERFACE;

constexpr int LONGEST_LINE = 150;
constexpr size_t MOST_TYPED_AT_ONCE = 2;
constexpr double DIMMED = 0.3;
constexpr double BORDER = 2; // of every text's box

/// Arabic and Hindi letters need higher rows than those that the history is made for, and would push the last ones out of the line's box.
void closeRows(TextField& text) {
    // Works with the average height: rows of 24 on average are 3.5 above `ROW_HEIGHT`, so the
    // leading shrinks by 3.5. The default format must have a leading by now, which `setTextSize`
    // sees to.
    const int count = text.rowCount();
    double height = 0;
    for (int row = 0; row < count; ++row) height += text.rowHeight(row);
    const double excess = height / count - KrChatInterface::ROW_HEIGHT;
    if (excess > 0) text.setFormat({.leading = *text.defaultFormat().leading - excess});
}
}

KrChatInterface::KrChatInterface() : btnSendMessage(child("btnSendMessage")) {
    generateSingletonClassesPointers();
    txtChatInput.setInput(true);
    txtChatInput.setForbiddenCharacters("<>&");
    txtChatInput.setMaximumLength(LONGEST_LINE);
    txtChatInput.on(TEXT_CHANGED, this, &KrChatInterface::chatInputChanged);
    txtChatInput.on(KEY_DOWN, this, &KrChatInterface::keyPressed);
    child("mcChatInput").operator KrInputFrame&().follow(txtChatInput);
    txtChatHistory.setWraps(true);
    const Rect area{mcChatMouseHitArea.x(), mcChatMouseHitArea.y(), mcChatMouseHitArea.width(), mcChatMouseHitArea.height()};
    const auto mask = make<Container>();
    mask->graphics().fill(0).rect(area);
    _history->setName("mcChatLines");
    // Neither the container nor its lines take input; `chatHistoryMouseOverHandler` finds the line
    // by its position instead.
    _history->setTakesInput(false);
    _history->setChildrenTakeInput(false);
    // The lines take the depth of the designed history field, which is hidden below and serves
    // only as a pattern for format, width and left edge.
    addChildAt(_history, positionOf(&txtChatHistory));
    addChild(mask);
    // Cuts off the upper rows of a line that is only partly in view, which `placeLines` sets above
    // the box.
    _history->setMask(mask.get());
    txtChatHistory.setVisible(false);
    btnSendMessage.on(HIT, this, &KrChatInterface::sendMessageClicked);
    on("added", this, &KrChatInterface::setStageFocusOnChatInput);
    on("removed", this, &KrChatInterface::leftDisplay);
}
KrChatInterface::~KrChatInterface() = default;

void KrChatInterface::initialize(Handler<uint32_t> tryToInspectPlayer, Handler<std::string> sendChatMessage, uint32_t chatType) {
    _tryToInspectPlayer = std::move(tryToInspectPlayer);
    // An empty handler is replaced here, so `sendMessageClicked` can call it without asking.
    _sendChatMessage = sendChatMessage ? std::move(sendChatMessage) : Handler<std::string>(this, &KrChatInterface::sendToCurrentChannel);
    _chatType = chatType;
    setTextSize(KrChatData::textSize());
    txtChatInput.setText("");
    _lastChatInputLength = 0;
    btnSendMessage.setText(getSpecificText("supportTicket_submit"));
    updateTextAndFormat(child("txtPasswordWarning"), getSpecificText("multiplayerChat_passwordWarning"));
    // Needs the text size and the chat type from above, since the lines are laid out with the one
    // and their rows are recorded under the other.
    refreshChatHistory();
    enableAllButtons();
    SoftKeyboard::current().on(SOFT_KEYBOARD_SHOWN, this, &KrChatInterface::keyboardShown);
    SoftKeyboard::current().on(SOFT_KEYBOARD_HIDDEN, this, &KrChatInterface::keyboardHidden);
    setStageFocusOnChatInput();
}

/// Rows keep their height: the history is read, and tapped, by rows.
void KrChatInterface::setTextSize(double size) {
    txtChatInput.setDefaultFormat({.size = size});
    TextFormat rows{.size = size, .leading = 0};
    txtChatHistory.setDefaultFormat(rows);
    // The row is measured with a leading of 0, and the leading then makes up the difference: a
    // natural height of 19 gets 1.5 to reach 20.5, one of 22 gets -1.5.
    txtChatHistory.setText("");
    rows.leading = ROW_HEIGHT - txtChatHistory.rowHeight(0);
    txtChatHistory.setDefaultFormat(rows);
}

void KrChatInterface::leftDisplay() { SoftKeyboard::current().removeListenersOf(this); }

KrBaseScreen& KrChatInterface::screen() const {
    for (Container* container = parent(); container; container = container->parent())
        if (auto* found = dynamic_cast<KrBaseScreen*>(container)) return *found;
    throw std::logic_error("No base screen found");
}

void KrChatInterface::onEnterFrameTrigger() {
    // Under another screen the input must not take the focus. The pause isn't counted down here
    // then, either.
    if (screensM->screenBlack()->isActive() || screensM->screenLayers->getTopMostScreen().get() != &screen()) return;
    setStageFocusOnChatInput(); // the next line can be typed while the last one holds it back
    uint32_t& cooldown = dataM->chatData->sendMessageCooldown;
    if (cooldown > 0) {
        --cooldown; // the tick of the screens does the same
        return;
    }
    // The dimmed input is the sign that a line was sent, so the button is enabled once after the
    // pause and not at every tick.
    if (txtChatInput.alpha() < 1) {
        txtChatInput.setAlpha(1);
        enableAllButtons();
    }
}

void KrChatInterface::disableAllButtons() { btnSendMessage.disableMe(); }
void KrChatInterface::enableAllButtons() { btnSendMessage.enableMe(); }

// The history. It always shows its end, and has no other lines than those that can be seen.

void KrChatInterface::refreshChatHistory() {
    _lines.clear();
    _history->removeChildren();
    KrChatData& chat = *dataM->chatData;
    chat.forgetMissed(chat.currentChannelPlayerID);
    const auto& log = chat.log(chat.currentChannelPlayerID);
    int rows = 0;
    // Goes back from the newest line until the view is full, so a long log costs no more than what
    // is seen. Lines of blocked players take no rows, and `push_front` keeps the oldest first.
    for (auto line = log.rbegin(); line != log.rend() && rows < rowsInView(); ++line) {
        if (chat.isPlayerBlocked(KrChatData::subjectOf(**line))) continue;
        _lines.push_front({*line, writeLine(**line)});
        // Only after `writeLine`, which records the count that `rowsOf` reads.
        rows += rowsOf(**line);
    }
    placeLines();
}

void KrChatInterface::addGlobalChatMessage(uint32_t channelID, uint32_t slot) {
    const KrChatData& chat = *dataM->chatData;
    if (channelID != chat.currentChannelPlayerID) return;
    const auto& line = chat.log(channelID).at(slot);
    // The older lines keep their layout; `placeLines` only moves them up and drops those that no
    // longer fit.
    _lines.push_back({line, writeLine(*line)});
    placeLines();
}

Ref<TextField> KrChatInterface::writeLine(const KrChatMessageData& line) const {
    const auto text = make<TextField>();
    text->setDefaultFormat(txtChatHistory.defaultFormat());
    text->setWraps(true);
    text->setWidth(txtChatHistory.width());
    text->setMarkup(dataM->chatData->lineMarkup(line));
    closeRows(*text);
    // Three rows give 61.5 and the two borders 4, together 65.5.
    text->setHeight(text->rowCount() * ROW_HEIGHT + 2 * BORDER);
    dataM->chatData->setMessageRowsInLog(line.channelID, line.slot, uint32_t(text->rowCount()), _chatType);
    _history->addChild(text);
    return text;
}

int KrChatInterface::rowsOf(const KrChatMessageData& line) const { return int(line.rowsInLog[_chatType]); }
// Rounded, so a box a little too low for its last row still counts it: a height of 200 gives 10
// rows.
int KrChatInterface::rowsInView() const { return int(std::round(mcChatMouseHitArea.height() / ROW_HEIGHT)); }

/// Rows fill the box from the top; when it is full, the last ones stay.
void KrChatInterface::placeLines() {
    int rows = 0;
    for (const ShownLine& line : _lines) rows += rowsOf(*line.data);
    // The oldest line goes only if the others fill the view without it. With 10 rows in view and
    // lines of 3, 4 and 5 rows, 9 would be left, so all stay, and the first begins at row -2.
    // Another line of 5 makes 17: the first two go and exactly 10 remain.
    for (; !_lines.empty() && rows - rowsOf(*_lines.front().data) >= rowsInView(); _lines.pop_front()) {
        rows -= rowsOf(*_lines.front().data);
        _lines.front().text->removeFromParent();
    }
    int row = std::min(rowsInView() - rows, 0);
    for (const ShownLine& line : _lines) {
        // Moved up by the border, so that the letters and not the box begin at the row.
        line.text->setPosition(txtChatHistory.x(), mcChatMouseHitArea.y() - BORDER + row * ROW_HEIGHT);
        row += rowsOf(*line.data);
    }
}

void KrChatInterface::chatHistoryMouseOverHandler() {
    _rollOverPlayerID = 0;
    _rollOverClanMessage = false;
    const Point pointer = _history->fromGlobal(screensM->screenLayers->stagePointer->pointer());
    for (const auto& [line, text] : _lines) {
        const double top = text->y() + BORDER;
        // The lower edge belongs to the next line, so no point is in two lines. Only the height
        // counts, not how far the text reaches to the side.
        if (pointer.y < top || pointer.y >= top + rowsOf(*line) * ROW_HEIGHT) continue;
        _rollOverPlayerID = KrChatData::subjectOf(*line);
        _rollOverClanMessage = line->toPlayerID == KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
    }
}

// Writing.

void KrChatInterface::sendMessageClicked() { _sendChatMessage(txtChatInput.text()); }

void KrChatInterface::keyPressed(const KeyEvent& event) {
    if (event.key != Key::ENTER) return;
    sendMessageClicked();
    // The next tick gives the focus back if the screen is still the topmost.
    if (Stage* display = stage()) display->setFocus(nullptr);
}

void KrChatInterface::sendToCurrentChannel(std::string text) {
    // If the line is refused, it stays in the input and no pause begins.
    if (dataM->chatData->sendMessage(text)) chatMessageSent();
}

// A handler that was given to `initialize` has to see to this call itself; here only
// `sendToCurrentChannel` makes it.
void KrChatInterface::chatMessageSent() {
    txtChatInput.setText("");
    _lastChatInputLength = 0;
    txtChatInput.setAlpha(DIMMED);
    dataM->chatData->sendMessageCooldown = SEND_MESSAGE_COOLDOWN_FRAMES;
    disableAllButtons();
}

void KrChatInterface::giveBack(std::string_view text) {
    if (txtChatInput.length() > 0) return;
    txtChatInput.setText(text);
    // Otherwise the next letter would look like a paste: 40 characters given back and one typed
    // are 41 against a remembered 0, and a public channel would clear them.
    _lastChatInputLength = size_t(txtChatInput.length());
}

void KrChatInterface::setStageFocusOnChatInput() {
    if (Stage* display = stage(); display && display->focus() != &txtChatInput) display->setFocus(&txtChatInput);
}

/// Nothing is pasted where everybody reads it. A line that was begun elsewhere can be ended there.
void KrChatInterface::chatInputChanged() {
    const bool isPublic = dataM->chatData->currentChannelPlayerID < KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
    const size_t length = size_t(txtChatInput.length());
    // From 5 characters, 7 are still taken as typed, while 8 clear the whole input. The length is
    // read again below, as it may be 0 by now.
    if (isPublic && length > _lastChatInputLength + MOST_TYPED_AT_ONCE) txtChatInput.setText("");
    _lastChatInputLength = size_t(txtChatInput.length());
}

// The soft keyboard.

void KrChatInterface::keyboardShown() {
    _isKeyboardVisible = true;
    updateInputPositionWithKeyboard();
}
void KrChatInterface::keyboardHidden() {
    _isKeyboardVisible = false;
    updateInputPositionWithKeyboard();
}

/// Lifts the whole screen, but the input never out of it.
void KrChatInterface::updateInputPositionWithKeyboard() {
    KrBaseScreen& around = screen();
    // The input has to be measured with the screen at rest, or an earlier lift would be counted
    // again.
    around.setY(0);
    const SoftKeyboard& keyboard = SoftKeyboard::current();
    if (!_isKeyboardVisible || keyboard.top() == 0 || keyboard.screenHeight() <= 0) return;
    // From the device's measure to the stage's: a keyboard that begins halfway down the device
    // begins at half of `STAGE_HEIGHT`.
    const double top = keyboard.top() * STAGE_HEIGHT / keyboard.screenHeight();
    const Rect input = txtChatInput.bounds(nullptr);
    // An input at 500 with a height of 40 and a keyboard at 300 lift the screen by 240. One at 100
    // is lifted by 100 at most, so its top stays in sight. The inner `max` keeps the upper limit
    // from falling below the lower one, which `clamp` doesn't allow.
    around.setY(-std::clamp(input.y + input.height - top, 0.0, std::max(input.y, 0.0)));
}
