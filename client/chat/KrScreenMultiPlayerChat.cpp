/*
 * Runs the chat room: it picks the channel to open, shows its lines and the players present, and
 * leads taps on to private talks, the player menu or other screens. The state lies in the shared
 * chatData, above all in currentChannelPlayerID, which holds a fixed channel or the ID of a
 * player. Other screens leave wishes there, such as goToClanChat, which are read once and cleared.
 * The buttons are made at the first refreshScreen, and the frame handler waits for them. Once the
 * room is open, a change of channel goes through channelClickedSub, which keeps header, history
 * and message counter in step.
 */
#include "client/chat/KrScreenMultiPlayerChat.h"

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanRequests.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"

namespace {
using Room = KrScreenMultiPlayerChat;
const ScreenClass<Room> KR_SCREEN_MULTI_PLAYER_CHAT;

// Counted in frames and not in time: at 60 frames a second it is about 83 seconds, at 30 twice as
// long.
constexpr uint32_t REFRESH_ONLINE_PLAYERS_FRAMES = 5000;
// A smaller rank number is a better rank, so ranks up to 5 count as top. Their channels follow the
// general ones: language 1 talks in channel 1, its top ranks in 1 + 3 = 4.
constexpr uint32_t LOWEST_TOP_RANK = 5, FIRST_TOP_RANKS_CHANNEL = 3;
// Channels and players share one range of numbers, so this ID must not be taken for a player's.
constexpr uint32_t CLAN = KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
}

Room::KrScreenMultiPlayerChat() {
    member("btnBackToLadder", btnBackToLadder);
    member("btnChannelsList", btnChannelsList);
    member("btnBattleInvitationsEnabled", btnBattleInvitationsEnabled);
    member("btnBattleInvitationsDisabled", btnBattleInvitationsDisabled);
    member("btnSearchForPlayer", btnSearchForPlayer);
    member("btnBack", btnBack);
    handler("backToLadderClicked", &Room::backToLadderClicked);
    handler("channelsListClicked", &Room::channelsListClicked);
    handler("battleInvitationsEnabledClicked", &Room::battleInvitationsEnabledClicked);
    handler("battleInvitationsDisabledClicked", &Room::battleInvitationsDisabledClicked);
    handler("searchForPlayerClicked", &Room::searchForPlayerClicked);
    handler("backClicked", &Room::leave, {false});
    handler("channelsVisibleOnLastFrame", &Room::channelsVisibleOnLastFrame);
    handler("showChannelNames", &Room::showChannelNames);
    // The value in braces stands in for a last argument that the caller leaves out, here and in
    // the next handler.
    handler("tryToInspectPlayer", &Room::tryToInspectPlayer, {false});
    handler("chatPlayerClicked", &Room::chatPlayerClicked, {false});
    handler("refreshPlayersInLobbyText", &Room::refreshPlayersInLobbyText);
    handler("findBattleSuccess", &Room::findBattleSuccess);
    handler("playerLeftChat", &Room::playerLeftChat);
    handler("memberKickedFromClan", &Room::memberKickedFromClan);
    // These names lead straight to a child of the room, so callers needn't know which part does
    // the work.
    operation("chatHistoryMouseOverHandler", chatInterface, &KrChatInterface::chatHistoryMouseOverHandler);
    operation("tryToInspectPlayerForMobile", chatInterface, &KrChatInterface::inspectRollOverPlayer);
    operation("refreshChatHistory", chatInterface, &KrChatInterface::refreshChatHistory);
    operation("addAndRefreshChannelsTileList", channelsList, &KrChatChannelsList::addAndRefreshChannelsTileList);
    operation("incraseChannelPendingMessages", channelsList, &KrChatChannelsList::incraseChannelPendingMessages);
    operation("addAndRefreshOnlinePlayersTileList", onlinePlayers, &OnlinePlayersList::refresh);
}

void Room::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("multiplayerChat");
}

void Room::setUp() {
    createButton("btnBackToLadder", "pictureE", {.colour = "orange", .picture = "interface_ladderBattles"});
    createButton("btnChannelsList", "pictureE", {.picture = "interface_openDropList"});
    createButton("btnBattleInvitationsEnabled", "pictureE", {.colour = "green", .picture = "interface_battleInvitationsEnabled"});
    createButton("btnBattleInvitationsDisabled", "pictureE", {.picture = "interface_battleInvitationsDisabled"});
    createButton("btnSearchForPlayer", "pictureE", {.picture = "interface_inspect"});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &Room::backClicked}});
    // The channel's name opens the list just as the arrow button does.
    mcCurrentChannel.on(POINTER_CLICK, this, &Room::channelsListClicked);
    mcCurrentChannel.setChildrenTakeInput(false); // a finger may slide from one part to another
    txtCurrentChannel.setTakesInput(false);       // it stands on that
    channelsList.initialize({this, &Room::channelClicked});
    onlinePlayers.initialize({this, &Room::inspectOnlinePlayer});
}

void Room::setTexts() {
    // Comes before the list is filled, so that the list is built from names in the new language.
    dataM->chatData->channelsLanguageUpdate();
    channelsList.addAndRefreshChannelsTileList();
    refreshPlayersInLobbyText();
    refreshBattleInvitationsStatus();
}

void Room::refreshScreen() {
    // btnBack is the last button setUp creates, so it also marks that the others exist. They have
    // to be there before refreshBattleInvitationsStatus shows or hides them.
    if (!btnBack) setUp();
    KrChatData& chat = *dataM->chatData;
    // Chosen before everything below, which works on the current channel. The copy in
    // lastChatChannel brings the player back here on the next visit.
    chat.currentChannelPlayerID = chat.lastChatChannel = chooseChannel();
    languageUpdate();
    chat.enterChat(chat.currentChannelPlayerID);
    onlinePlayers.show(chat.currentChannelPlayerID == CLAN);
    chat.moveInvitationsToCurrentChannel();
    chatInterface.initialize({this, &Room::inspectLine}, {this, &Room::sendChatMessage});
    showCurrentChannel();
    refreshPlayersInLobbyText();
    refreshBattleInvitationsStatus();
    chat.tellMissedInRoom();
    // Cleared as it is read, or each later refresh would open the menu again; 0 means nobody. It
    // stands last, when the room beneath the menu is complete.
    if (const uint32_t playerID = std::exchange(chat.goToInspectPlayerID, 0)) tryToInspectPlayer(playerID, false);
}

// Much like refreshScreen, but the channel isn't chosen anew and chatInterface isn't initialized
// again, so a half-written line survives.
void Room::newPlayerData() {
    KrChatData& chat = *dataM->chatData;
    chat.enterChat(chat.currentChannelPlayerID);
    onlinePlayers.show(chat.currentChannelPlayerID == CLAN);
    chatInterface.refreshChatHistory();
    refreshPlayersInLobbyText();
}

/// What was asked for elsewhere, else the last one; at first that of the player's language and rank.
uint32_t Room::chooseChannel() {
    KrChatData& chat = *dataM->chatData;
    // With language 2 this is channel 2, or 5 for a player in the top ranks.
    const uint32_t first = chat.chatDefaultLanguageID + (isInTopRanks() ? FIRST_TOP_RANKS_CHANNEL : 0);
    // After a change of user the last channel belongs to somebody else, so the default is taken
    // once.
    const uint32_t usual = std::exchange(chat.differentUserConnected, false) ? first : chat.lastChatChannel;
    const uint32_t playerID = std::exchange(chat.goToSpecificPlayerChatPlayerID, 0);
    // The clan goes before a player, and a player before the usual channel. The wishes are cleared
    // whichever wins: with the clan and player 1234 both asked for, the clan opens and 1234 is
    // forgotten.
    return std::exchange(chat.goToClanChat, false) ? CLAN : playerID != 0 ? playerID : usual;
}

void Room::onEnterFrameTrigger() {
    // Nothing is counted or finished while the black screen is active, so a wish left by a battle
    // waits until it has gone.
    if (screensM->screenBlack()->isActive() || !btnBack) return;
    finishBattle();
    chatInterface.onEnterFrameTrigger();
    if (++_refreshOnlinePlayersFrameCounter >= REFRESH_ONLINE_PLAYERS_FRAMES) {
        _refreshOnlinePlayersFrameCounter = 0;
        // Entering the same channel again renews the room's presence there without touching the
        // history on the screen.
        dataM->chatData->enterChat(dataM->chatData->currentChannelPlayerID);
    }
    // Noted at the end of the frame, so a tap that closes the list can still learn that it was
    // open before.
    _channelsVisibleOnLastFrame = channelsList.isVisible();
}

void Room::finishBattle() {
    KrChatData& chat = *dataM->chatData;
    // Runs in every frame that gets this far, but clearing the ID makes it act once. If both
    // wishes are set, the invitation isn't read yet and follows in the next frame.
    if (const uint32_t playerID = std::exchange(chat.goToChatAfterBattleUserID, 0)) {
        // Has to precede the next call, which quietly gives up on an ID that playersData lacks.
        chat.addPlayerAfterBattle();
        // A clan mate is answered in the clan's channel, others in a private one.
        chatPlayerClicked(playerID, dataM->ladderRanks->isMyClanMember(playerID), true);
    } else if (const uint32_t invitedID = std::exchange(chat.inviteToClanAfterBattleUserID, 0)) {
        chat.addPlayerAfterBattle();
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
        remoteM->socketM->clans->clan_sendInvitation(invitedID);
    }
}

void Room::sendChatMessage(std::string text) {
    const KrChatData& chat = *dataM->chatData;
    // Empty text, spaces alone and a line sent during the cooldown are dropped without a word,
    // even for a banned player.
    const bool isNothing = text.empty() || chat.sendMessageCooldown > 0 || TextUtils::doesStringOnlyContainsSpaces(text);
    // The ban holds for channels with an ID below CLAN; the clan's own channel stays open to a
    // banned player.
    if (!isNothing && chat.amIBannedFromChat && chat.currentChannelPlayerID < CLAN)
        return screensM->screenConfirmation()->displayQuestionOrNotification("youWereChatBlocked");
    chatInterface.sendToCurrentChannel(text);
}

// Channels.

bool Room::isInTopRanks() const {
    return dataM->ladderRanks->getLadderRankByProgress(uint32_t(dataM->myProfile()->ladderProgress)) <= LOWEST_TOP_RANK;
}

bool Room::isOnlyForTopRanks(uint32_t channelID) const {
    // The channels from 3 up to, but not including, CHAT_LANGUAGES.
    return channelID >= FIRST_TOP_RANKS_CHANNEL && channelID < KrChatData::CHAT_LANGUAGES;
}

void Room::showCurrentChannel() {
    closeChannelsList();
    constexpr double MIDDLE = 18, ROOM = 32; // for two rows, when somebody has a long name
    // Centred by the height of the text: 20 high it starts at 18 - 10 = 8, and at the full 32 at
    // 2.
    placeRows(txtCurrentChannel, MIDDLE - updateTextAndFit(txtCurrentChannel, dataM->chatData->getCurrentChannelText(), ROOM) / 2);
}

void Room::showChannelNames() {
    channelsList.addAndRefreshChannelsTileList();
    showCurrentChannel();
}

void Room::channelsListClicked() {
    if (screensM->screenBlack()->isActive()) return;
    // The same tap opens and closes, so the state decides which.
    if (channelsList.isVisible()) return closeChannelsList();
    screensM->touchDispatch->ignoreSecondTap(); // it would close the list again
    channelsList.open();
    btnChannelsList->replacePicture(externalAssetsM->getAsset("general", "interface_closeDropList"));
}

void Room::closeChannelsList() {
    channelsList.close();
    btnChannelsList->replacePicture(externalAssetsM->getAsset("general", "interface_openDropList"));
}

void Room::channelClicked(uint32_t channelID) {
    if (screensM->screenBlack()->isActive()) return;
    onlinePlayers.show(channelID == CLAN);
    // A refusal leaves currentChannelPlayerID as it was, so the next line still goes to the old
    // channel.
    if (isOnlyForTopRanks(channelID) && !isInTopRanks())
        screensM->screenConfirmation()->displayQuestionOrNotification("chatForHighRanksOnly");
    else
        channelClickedSub(channelID);
    soundM->createSound("buttonClick");
}

// Checks no rank; that is done by channelClicked, and chooseChannel picks a top channel only for
// those who may enter.
void Room::channelClickedSub(uint32_t channelID) {
    KrChatData& chat = *dataM->chatData;
    // Set before the calls below, which read the current channel to write its name and lines.
    chat.currentChannelPlayerID = chat.lastChatChannel = channelID;
    showCurrentChannel();
    chatInterface.refreshChatHistory();
    chatInterface.setStageFocusOnChatInput();
    channelsList.resetChannelMessagesCounter(channelID);
}

void Room::chatPlayerClicked(uint32_t playerID, bool clanMessage, bool force) {
    // force is for finishBattle, whose wish is already cleared and would be lost if the call were
    // turned away.
    if (screensM->screenBlack()->isActive() && !force) return;
    screensM->removeScreen(SCR_SEARCH_FOR_PLAYER); // where the player may have been found
    // Before the lookup, since the clan's channel can be opened even if the player is unknown
    // here.
    if (clanMessage) return channelClickedSub(CLAN);
    KrChatData& chat = *dataM->chatData;
    const auto player = chat.playersData.find(playerID);
    if (player == chat.playersData.end()) return;
    // A private channel takes the player's ID as its own, which is why the same number selects it
    // in the next line.
    chat.addChannel(playerID, player->second.playerName);
    channelClickedSub(playerID);
}

// Players.

/// A tap on the history, which is also one beside the open channels.
void Room::inspectLine(uint32_t playerID) {
    closeChannelsList();
    tryToInspectPlayer(playerID, chatInterface.isRollOverClanMessage());
}

/// Whatever is no other player closes the menu.
void Room::tryToInspectPlayer(uint32_t playerID, bool clanMessage) {
    const KrChatData& chat = *dataM->chatData;
    const auto player = chat.playersData.find(playerID);
    // Shuts out the fixed channels, the clan, unknown players and oneself. The check against end()
    // also protects the reads of player->second below.
    if (playerID < KrChatData::CHAT_LANGUAGES || playerID == CLAN || player == chat.playersData.end() ||
        playerID == dataM->loginData->userID)
        return screensM->removeScreen(SCR_MENU_MULTIPLAYER_INSPECT);
    const bool hasClanInvitation = chat.clanInvitations.contains(player->second.clanID);
    // Just one of the two flags can be set, and the clan's goes first, in keeping with the menu's
    // own buttons.
    const bool hasBattleInvitation = !hasClanInvitation && chat.battleInvitations.contains(playerID);
    screensM->openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, playerID, hasBattleInvitation, hasClanInvitation, clanMessage);
}

void Room::refreshPlayersInLobbyText() {
    updateTextAndFormat(child("txtPlayersInLobby"),
                        TextChanges::replaceStringInText(getSpecificText("multiplayerLadder_playersInLobby"), "%PLAYERS%",
                                                         TextUtils::getNumberWithComma(dataM->chatData->totalPlayersInLobby)));
}

void Room::playerLeftChat(uint32_t playerID) {
    const auto player = dataM->chatData->playersData.find(playerID);
    if (player == dataM->chatData->playersData.end()) return;
    // Marked and not erased, so that chatPlayerClicked and the menu still find the name. The list
    // of players passes over marked entries.
    player->second.removed = true;
    onlinePlayers.removePlayer(playerID);
}

// Clan 0 stands for none.
void Room::memberKickedFromClan(uint32_t playerID) { dataM->chatData->updateOnlinePlayerClanID(playerID, 0); }

// Battles.

void Room::findBattleSuccess() { screensM->screenNavigation->leaveForBattle(); }

void Room::enableBattleInvitations(bool isEnabled) {
    // Stored first, since the refresh reads it to swap the two buttons.
    dataM->chatData->battleInvitationsEnabled = isEnabled;
    refreshBattleInvitationsStatus();
    // The tooltip belongs to the button that has just been hidden under the pointer.
    tooltip->hideToolTip();
}

void Room::refreshBattleInvitationsStatus() {
    const bool isEnabled = dataM->chatData->battleInvitationsEnabled;
    btnBattleInvitationsEnabled->setVisible(isEnabled);
    btnBattleInvitationsDisabled->setVisible(!isEnabled);
    constexpr Colour GREEN = 0xB9E36B, SAND = 0xD9BE98;
    updateTextColor(child("txtBattleInvitationsStatus"), isEnabled ? GREEN : SAND);
    updateTextAndFormat(child("txtBattleInvitationsStatus"),
                        getScreenText(isEnabled ? "battleInvitationsEnabled" : "battleInvitationsDisabled"));
}

// The ways.

void Room::searchForPlayerClicked() {
    if (screensM->screenBlack()->isActive()) return;
    screensM->openRefreshed(SCR_SEARCH_FOR_PLAYER);
    screensM->tellIfOpened(SCR_MENU_MULTIPLAYER_INSPECT, "closeClicked");
    closeChannelsList();
}

void Room::backToLadderClicked() { screensM->screenTransitionsManager()->multiplayerLadderClicked(); }

void Room::leave(bool toMainMenu) {
    const auto hub = screensM->screenTransitionsManager();
    if (toMainMenu) return hub->mainMenu();
    // Back returns to the clan's page for those who came from there, and to the ladder otherwise.
    hub->prevScreen == "communityClan" ? hub->communityClanClicked() : hub->multiplayerLadderClicked();
}

void Room::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    // These screens are opened over the room and would be left standing without it.
    for (const std::string_view screen : {SCR_MENU_MULTIPLAYER_INSPECT, SCR_SELECT_ZELMORA_PER_PLAYER, SCR_SEARCH_FOR_PLAYER})
        screensM->removeScreen(screen);
    // Also detaches its finger listeners; afterwards a late show or removePlayer finds no list and
    // does nothing.
    onlinePlayers.removeMe();
    tooltip->hideToolTip();
}
