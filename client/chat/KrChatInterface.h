#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

#include <deque>

class KeyEvent;
class KrBaseScreen;
class KrBasicButton;
class KrChatMessageData;

/// The last lines of the current channel with a line to type into, as the chat room, the clan's chat and the campaign's chat have it.
///
/// A screen has it in its design, `<image id="chatInterface" href="../chat/KrChatInterface.svg" …/>`, initialises it whenever it opens, and
/// gives it its ticks. A design of another size names this class: `data-class="KrChatInterface"`.
class KrChatInterface final : public KrBaseClass {
public:
    static constexpr uint32_t CHAT_TYPE_MULTIPLAYER_LOBBY = 1, CHAT_TYPE_CLAN = 2, CHAT_TYPE_CAMPAIGN = 3;
    static constexpr double ROW_HEIGHT = 20.5;
    static constexpr uint32_t SEND_MESSAGE_COOLDOWN_FRAMES = 100;

    KrChatInterface();
    ~KrChatInterface() override;

    /// What a tap on a player does, if anything, and how a text is sent; without a way of its own, as `sendToCurrentChannel` does.
    void initialize(Handler<uint32_t> tryToInspectPlayer, Handler<std::string> sendChatMessage = {},
                    uint32_t chatType = CHAT_TYPE_MULTIPLAYER_LOBBY);
    void onEnterFrameTrigger();
    void disableAllButtons();
    void enableAllButtons();

    // The history.
    void refreshChatHistory();
    void addGlobalChatMessage(uint32_t channelID, uint32_t slot); ///< lays out this line alone
    void chatHistoryMouseOverHandler();                           ///< finds the line under the pointer, for the next three
    void inspectRollOverPlayer() { _tryToInspectPlayer(_rollOverPlayerID); }
    uint32_t getRollOverPlayerID() const { return _rollOverPlayerID; } ///< 0 for none
    bool isRollOverClanMessage() const { return _rollOverClanMessage; }

    // Writing.
    void sendToCurrentChannel(std::string text);
    void chatMessageSent();               ///< begins the pause before the next one
    void giveBack(std::string_view text); ///< unless something else is typed already
    void setStageFocusOnChatInput();

private:
    void setTextSize(double size);
    int rowsOf(const KrChatMessageData& line) const;
    Ref<TextField> writeLine(const KrChatMessageData& line) const;
    int rowsInView() const;
    void placeLines();
    void sendMessageClicked();
    void keyPressed(const KeyEvent& event);
    void chatInputChanged();
    void updateInputPositionWithKeyboard();
    void keyboardShown();
    void keyboardHidden();
    void leftDisplay();
    KrBaseScreen& screen() const; ///< the nearest one around it

    TextField& txtChatHistory = child("txtChatHistory"); // how each line looks
    TextField& txtChatInput = child("txtChatInput");
    KrBasicButton& btnSendMessage;
    Clip& mcChatMouseHitArea = child("mcChatMouseHitArea");

    struct ShownLine {
        Ref<KrChatMessageData> data;
        Ref<TextField> text;
    };
    std::deque<ShownLine> _lines; // those that can be seen, the oldest first
    const Ref<Container> _history = make<Container>();

    Handler<uint32_t> _tryToInspectPlayer;
    Handler<std::string> _sendChatMessage;
    uint32_t _chatType = CHAT_TYPE_MULTIPLAYER_LOBBY;
    size_t _lastChatInputLength = 0; // in characters
    uint32_t _rollOverPlayerID = 0;
    bool _rollOverClanMessage = false;
    bool _isKeyboardVisible = false;
};
