#pragma once

#include "client/screens/KrBaseScreen.h"

/// The panel that slides out of the upper bar in battles against other players: emotes and a line of chat.
class KrScreenBattleInterfaceEmotes final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceEmotes();
    void refreshScreen() override;
    void onEnterFrameTrigger() override;

    void openMe();
    void closeMe();
    std::string getStatus() const;     ///< "closed", "opening", "opened", "closing"
    void emoteClicked(uint32_t emote); ///< 1 to 8
    void sendChatMessageClicked();
    void chatEnterClicked() { sendChatMessageClicked(); }
    void chatEnableClicked();
    void chatDisableClicked();
    void refreshEmoteButtons();
    void refreshSendMessageButton();
};
