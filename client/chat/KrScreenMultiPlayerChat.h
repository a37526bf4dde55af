#pragma once

#include "client/chat/KrChatChannelsList.h"
#include "client/chat/KrChatInterface.h"
#include "client/chat/OnlinePlayersList.h"
#include "client/screens/KrBaseScreen.h"

/// The arena's chat room: the lines of a channel, the way to the other channels, and who is here.
class KrScreenMultiPlayerChat final : public KrBaseScreen {
public:
    KrScreenMultiPlayerChat();
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< keeps what is typed
    void onEnterFrameTrigger() override;
    void notifyRemoved() override;
    void backClicked() override { leave(false); }

    // Asked by the menu on a player, and by what the server says.
    void tryToInspectPlayer(uint32_t playerID, bool clanMessage);
    void chatPlayerClicked(uint32_t playerID, bool clanMessage, bool force);
    void refreshPlayersInLobbyText();
    void findBattleSuccess();
    void playerLeftChat(uint32_t playerID);
    void memberKickedFromClan(uint32_t playerID);

private:
    void setUp();
    void setTexts() override;
    uint32_t chooseChannel();
    void showCurrentChannel();
    void showChannelNames(); ///< when somebody has another one now
    void finishBattle();     // what it has left to do here

    void sendChatMessage(std::string text);
    void inspectLine(uint32_t playerID);
    void inspectOnlinePlayer(uint32_t playerID) { tryToInspectPlayer(playerID, false); }
    void channelClicked(uint32_t channelID);
    void channelClickedSub(uint32_t channelID);
    void channelsListClicked();
    void closeChannelsList();
    bool channelsVisibleOnLastFrame() const { return _channelsVisibleOnLastFrame; }
    void battleInvitationsEnabledClicked() { enableBattleInvitations(false); }
    void battleInvitationsDisabledClicked() { enableBattleInvitations(true); }
    void enableBattleInvitations(bool isEnabled);
    void refreshBattleInvitationsStatus();
    void searchForPlayerClicked();
    void backToLadderClicked();
    void leave(bool toMainMenu);
    bool isOnlyForTopRanks(uint32_t channelID) const;
    bool isInTopRanks() const;

    KrChatInterface& chatInterface = child("chatInterface");
    KrChatChannelsList& channelsList = child("channelsList");
    OnlinePlayersList& onlinePlayers = child("onlinePlayers");
    TextField& txtCurrentChannel = child("txtCurrentChannel");
    Clip& mcCurrentChannel = child("mcCurrentChannel");
    Ref<KrButton> btnBackToLadder, btnChannelsList, btnBattleInvitationsEnabled, btnBattleInvitationsDisabled, btnSearchForPlayer, btnBack;

    bool _channelsVisibleOnLastFrame = false; // a tap that has closed them is none on the history beneath
    uint32_t _refreshOnlinePlayersFrameCounter = 0;
};
