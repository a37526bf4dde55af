#include "client/chat/KrChatInterface.h"

#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "runtime/base/Utf8.h"
#include "runtime/device/SoftKeyboard.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"

namespace {
const ClipClass<KrChatInterface> KR_CHAT_INTERFACE;

constexpr int LONGEST_LINE = 150;
constexpr size_t MOST_TYPED_AT_ONCE = 2;
constexpr double DIMMED = 0.3;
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
    constexpr double BORDER = 2; // of every text's box
    txtChatHistory.setY(mcChatMouseHitArea.y() - BORDER);
    txtChatHistory.setHeight(mcChatMouseHitArea.height() + 2 * BORDER);
    btnSendMessage.on(HIT, this, &KrChatInterface::sendMessageClicked);
    on("added", this, &KrChatInterface::setStageFocusOnChatInput);
    on("removed", this, &KrChatInterface::leftDisplay);
}
KrChatInterface::~KrChatInterface() = default;

void KrChatInterface::initialize(Handler<uint32_t> tryToInspectPlayer, Handler<std::string> sendChatMessage, uint32_t chatType) {
    _tryToInspectPlayer = std::move(tryToInspectPlayer);
    _sendChatMessage = sendChatMessage ? std::move(sendChatMessage) : Handler<std::string>(this, &KrChatInterface::sendToCurrentChannel);
    _chatType = chatType;
    setTextSize(KrChatData::textSize());
    txtChatInput.setText("");
    _lastChatInputLength = 0;
    btnSendMessage.setText(getSpecificText("supportTicket_submit"));
    updateTextAndFormat(child("txtPasswordWarning"), getSpecificText("multiplayerChat_passwordWarning"));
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
    if (screensM->screenBlack()->isActive() || screensM->screenLayers->getTopMostScreen().get() != &screen()) return;
    uint32_t& cooldown = dataM->chatData->sendMessageCooldown;
    if (cooldown > 0) {
        --cooldown; // the tick of the screens does the same
        return;
    }
    setStageFocusOnChatInput();
    if (txtChatInput.alpha() < 1) {
        txtChatInput.setAlpha(1);
        enableAllButtons();
    }
}

void KrChatInterface::disableAllButtons() { btnSendMessage.disableMe(); }
void KrChatInterface::enableAllButtons() { btnSendMessage.enableMe(); }

// The history. It always shows its end.

void KrChatInterface::refreshChatHistory() {
    txtChatHistory.setText("");
    const KrChatData& chat = *dataM->chatData;
    std::vector<const KrChatMessageData*> lines;
    for (const auto& line : chat.log(chat.currentChannelPlayerID))
        if (!chat.isPlayerBlocked(KrChatData::subjectOf(*line))) lines.push_back(line.get());
    addLines(lines);
}

void KrChatInterface::addGlobalChatMessage(uint32_t channelID, uint32_t slot) {
    const KrChatData& chat = *dataM->chatData;
    if (channelID == chat.currentChannelPlayerID) addLines({chat.log(channelID).at(slot).get()});
}

/// Rows are counted when all lines are there: each question would lay out the whole text again.
void KrChatInterface::addLines(const std::vector<const KrChatMessageData*>& lines) {
    KrChatData& chat = *dataM->chatData;
    int rows = txtChatHistory.length() == 0 ? 0 : txtChatHistory.rowCount();
    std::vector<int> ends;
    for (const KrChatMessageData* line : lines) {
        txtChatHistory.appendMarkup((txtChatHistory.length() == 0 ? "" : "<BR>") + chat.lineMarkup(*line));
        ends.push_back(txtChatHistory.length());
    }
    for (size_t i = 0; i < lines.size(); ++i) {
        const int before = std::exchange(rows, txtChatHistory.rowOf(ends[i]) + 1);
        chat.setMessageRowsInLog(lines[i]->channelID, lines[i]->slot, uint32_t(rows - before), _chatType);
    }
    txtChatHistory.setFirstVisibleRow(txtChatHistory.lastFirstRow());
}

void KrChatInterface::chatHistoryMouseOverHandler() {
    _rollOverPlayerID = 0;
    _rollOverClanMessage = false;
    const double y = mcChatMouseHitArea.fromGlobal(screensM->screenLayers->stagePointer->pointer()).y;
    const int target = int(std::floor(y / ROW_HEIGHT)) + txtChatHistory.firstVisibleRow();
    const KrChatData& chat = *dataM->chatData;
    int rows = 0;
    for (const auto& line : chat.log(chat.currentChannelPlayerID)) {
        const uint32_t sender = KrChatData::subjectOf(*line);
        if (chat.isPlayerBlocked(sender)) continue;
        rows += int(line->rowsInLog[_chatType]);
        if (rows <= target) continue;
        _rollOverPlayerID = sender;
        _rollOverClanMessage = line->toPlayerID == KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
        return;
    }
}

// Writing.

void KrChatInterface::sendMessageClicked() { _sendChatMessage(txtChatInput.text()); }

void KrChatInterface::keyPressed(const KeyEvent& event) {
    if (event.key != Key::ENTER) return;
    sendMessageClicked();
    if (Stage* display = stage()) display->setFocus(nullptr);
}

void KrChatInterface::sendToCurrentChannel(std::string text) {
    if (dataM->chatData->sendMessage(text)) chatMessageSent();
}

void KrChatInterface::chatMessageSent() {
    txtChatInput.setText("");
    _lastChatInputLength = 0;
    txtChatInput.setAlpha(DIMMED);
    dataM->chatData->sendMessageCooldown = SEND_MESSAGE_COOLDOWN_FRAMES;
    disableAllButtons();
}

void KrChatInterface::setStageFocusOnChatInput() {
    if (Stage* display = stage(); display && display->focus() != &txtChatInput) display->setFocus(&txtChatInput);
}

/// Nothing is pasted where everybody reads it.
void KrChatInterface::chatInputChanged() {
    if (dataM->chatData->currentChannelPlayerID >= KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID) return;
    const size_t length = size_t(txtChatInput.length());
    const size_t change = std::max(length, _lastChatInputLength) - std::min(length, _lastChatInputLength);
    if (change > MOST_TYPED_AT_ONCE) txtChatInput.setText("");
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
    around.setY(0);
    const SoftKeyboard& keyboard = SoftKeyboard::current();
    if (!_isKeyboardVisible || keyboard.top() == 0 || keyboard.screenHeight() <= 0) return;
    constexpr double STAGE_HEIGHT = 480;
    const double top = keyboard.top() * STAGE_HEIGHT / keyboard.screenHeight();
    const Rect input = txtChatInput.bounds(nullptr);
    around.setY(-std::clamp(input.y + input.height - top, 0.0, std::max(input.y, 0.0)));
}
