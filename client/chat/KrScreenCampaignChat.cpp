/*
 * Puts the shared chat view on a screen of its own, with a title for the channel, buttons to block
 * and unblock the small chats, and a way to inspect the author of a line. The view does the
 * reading and sending, while this screen passes it the ticks it needs and compares the channel at
 * each of them to keep the title right. Inspecting opens a second screen, which goes when this one
 * is removed.
 */
#include "client/account/LoginData.h"
#include "client/chat/KrChatData.h"
#include "client/chat/KrChatInterface.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

/// The chat over campaign and battle.
class KrScreenCampaignChat final : public KrBaseScreen {
public:
    KrScreenCampaignChat();
    void initialize() override;
    void onEnterFrameTrigger() override;
    void newPlayerData() override { chatInterface.refreshChatHistory(); } ///< what is typed stays
    void notifyRemoved() override;
    void backClicked() override { removeMe(); }

private:
    void showChannel();
    void inspectPlayer(uint32_t playerID);
    void block() { setBlocked(true); }
    void unblock() { setBlocked(false); }
    void setBlocked(bool isBlocked);

    KrChatInterface& chatInterface = child("chatInterface");
    KrBasicButton& btnClose = child("btnClose");
    KrBasicButton& btnBlockChat = child("btnBlockChat"); // on the small chats; here everything shows
    KrBasicButton& btnUnblockChat = child("btnUnblockChat");
    uint32_t _channel = 0;
};

namespace {
using Screen = KrScreenCampaignChat;
const ScreenClass<Screen> KR_SCREEN_CAMPAIGN_CHAT;
}

Screen::KrScreenCampaignChat() {
    handler("backClicked", &Screen::backClicked);
    operation("chatHistoryMouseOverHandler", chatInterface, &KrChatInterface::chatHistoryMouseOverHandler);
    // Uses the player that `chatHistoryMouseOverHandler` found last, so that one has to run first.
    operation("tryToInspectPlayerForMobile", chatInterface, &KrChatInterface::inspectRollOverPlayer);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    showChannel();
    btnBlockChat.setContent(externalAssetsM->getAsset("general", "interface_chatBlock"));
    btnUnblockChat.setContent(externalAssetsM->getAsset("general", "interface_chatUnBlock"));
    btnClose.on(HIT, this, &Screen::backClicked);
    btnBlockChat.on(HIT, this, &Screen::block);
    btnUnblockChat.on(HIT, this, &Screen::unblock);
    // With no handler for sending, the view sends to the current channel by itself.
    chatInterface.initialize({this, &Screen::inspectPlayer}, {}, KrChatInterface::CHAT_TYPE_CAMPAIGN);
    // The state is the stored one already, so this only sets which of the two buttons is seen.
    setBlocked(dataM->chatData->campaignChatBlocked());
}

void Screen::onEnterFrameTrigger() {
    // The channel can change while the screen is open, and nothing here is told of it.
    if (_channel != dataM->chatData->currentChannelPlayerID) showChannel();
    chatInterface.onEnterFrameTrigger();
}

/// Whoever comes from his clan's page talks to the clan here, too, and should know.
void Screen::showChannel() {
    const KrChatData& chat = *dataM->chatData;
    _channel = chat.currentChannelPlayerID;
    // The global channel, 0, gets the plain title of the chat; the others are named.
    updateTextAndFormat(child("txtTitle"), _channel == 0 ? getSpecificText("newMenu_chat") : chat.getCurrentChannelText());
}

void Screen::setBlocked(bool isBlocked) {
    // Stores only a real change, which lets `initialize` use the same method to show the state.
    if (isBlocked != dataM->chatData->campaignChatBlocked()) dataM->chatData->setCampaignChatBlocked(isBlocked);
    btnBlockChat.setVisible(!isBlocked);
    btnUnblockChat.setVisible(isBlocked);
}

/// From here nobody leaves for a battle or another conversation.
void Screen::inspectPlayer(uint32_t playerID) {
    const KrChatData& chat = *dataM->chatData;
    const auto player = chat.playersData.find(playerID);
    // The ids of languages include 0, which stands for no player under the pointer. For these, for
    // unknown players and for oneself, an inspection that is open gets closed, so a tap beside the
    // lines dismisses it. The test also has to come before `player->second` is read.
    if (playerID < KrChatData::CHAT_LANGUAGES || player == chat.playersData.end() || playerID == dataM->loginData->userID)
        return screensM->removeScreen(SCR_MENU_MULTIPLAYER_INSPECT);
    // The last tap's line tells whether the player was met in the clan's channel, so
    // `chatInterface` must still hold that result.
    screensM->openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, playerID, false, chat.clanInvitations.contains(player->second.clanID),
                            chatInterface.isRollOverClanMessage(), false);
}

void Screen::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    screensM->removeScreen(SCR_MENU_MULTIPLAYER_INSPECT);
}
