#pragma once

#include "client/battle/controls/KrButtonEmote.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;

/// The panel that slides out of the upper bar in battles against other players: emotes and a line of chat.
class KrScreenBattleInterfaceEmotes final : public KrBaseScreen {
public:
    static constexpr uint32_t TOTAL_EMOTES = 8;

    KrScreenBattleInterfaceEmotes();
    ~KrScreenBattleInterfaceEmotes() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the battle goes on as it is
    void onEnterFrameTrigger() override;
    void removeMe() override; ///< only from the display: it goes with the battle

    void openMe();
    void closeMe();
    const std::string& getStatus() const { return _status; } ///< "closed", "opening", "opened", "closing"
    void emoteClicked(uint32_t emote);                       ///< 1 to 8
    void sendChatMessageClicked();
    void chatEnterClicked() { ///< a line that was put away isn't meant
        if (_status == "opening" || _status == "opened") sendChatMessageClicked();
    }
    void chatEnableClicked() { allowChat(true); }
    void chatDisableClicked() { allowChat(false); }
    void refreshEmoteButtons();
    void refreshSendMessageButton();

private:
    void createButtons();
    bool isChatAllowed() const;
    void allowChat(bool allow);
    void closeWithButton(); // and the upper bar's button opens it again
    void moveTo(std::string_view holder);

    TextField& txtChatInput = child("txtChatInput");
    Clip& mcSandClock = child("mcSandClock");
    std::array<Ref<KrButtonEmote>, TOTAL_EMOTES> _emotes;
    Ref<KrButton> btnChatEnable, btnChatDisable, btnSendMessage;
    std::string _status = "closed";
    bool _isToClose = false;     // as soon as it has opened
    uint32_t _emoteCooldown = 0; // ticks since the last emote
    uint32_t _sendCooldown = 0;  // ticks until the button sends again
};
