/*
 * Holds the chat's state and logs, and decides where each line is filed and who is told of it.
 * addMessage is the way in: it censors, checks for blocked players, then file chooses the channel
 * and stores the line, showLine passes it to an open chat, and tellLobby raises a bubble or
 * remembers it as missed. Views find a line by its channel and slot, so both are rewritten
 * whenever lines move. The state outlives a lost link: newPlayerData mends it for the new one,
 * while forgetPlayer wipes it.
 */
#include "client/chat/KrChatData.h"

#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/chat/ChatRequests.h"
#include "client/chat/KrChatInterface.h"
#include "client/chat/KrMiniChat.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

namespace {
// The 36th line makes the first 10 go, which leaves 26. Dropping several at once spares a
// renumbering with each new line.
constexpr size_t LONGEST_LOG = 35, DROPPED_LINES = 10;
constexpr std::string_view CLAN = "clan", SERVER = "server", ADMIN = "admin", FRIEND = "friend", REGULAR = "regular";
constexpr std::string_view TYPES[]{CLAN, SERVER, ADMIN, FRIEND, REGULAR}; // in the order of the list

/// The channels that are always there, and what they are called.
constexpr std::pair<uint32_t, std::string_view> FIXED_CHANNELS[]{{0, "channel1"},
                                                                 {3, "channel1TopRanks"},
                                                                 {1, "channel2"},
                                                                 {4, "channel2TopRanks"},
                                                                 {2, "channel3"},
                                                                 {5, "channel3TopRanks"},
                                                                 {KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID, "channelClan"}};

bool isInvitation(std::string_view type) {
    return type == KrChatData::MSG_TYPE_BATTLE_INVITATION || type == KrChatData::MSG_TYPE_CLAN_INVITATION;
}
bool isAlert(std::string_view type) {
    return type == KrChatData::MSG_TYPE_PRIVATE_MESSAGE_ALERT || type == KrChatData::MSG_TYPE_CLAN_MESSAGE_ALERT;
}
// The player whom a line is about: for invitations and alerts the special one, otherwise the
// sender. It is a template because incoming lines and filed ones are different types with the same
// fields.
template<class Line> uint32_t subjectOfLine(const Line& line) {
    return isInvitation(line.type) || isAlert(line.type) ? line.specialPlayerID : line.fromPlayerID;
}

template<class Part> Part* partOf(std::string_view screen, std::string_view name) {
    KrScreensManager& screens = *KrScreensManager::gi();
    // Gives null when the screen isn't open, and also when the member is missing or of another
    // type.
    return screens.isScreenOpened(screen) ? dynamic_cast<Part*>(screens.getScreen(screen)->getMember(name)) : nullptr;
}

/// The open chat; nothing when there is none.
KrChatInterface* openChat() {
    KrChatInterface* view = nullptr;
    for (const std::string_view screen : {SCR_MULTIPLAYER_CHAT, SCR_CLAN_CHAT, SCR_CAMPAIGN_CHAT})
        if (!view) view = partOf<KrChatInterface>(screen, "chatInterface");
    return view;
}
}

KrChatData::KrChatData() = default;
KrChatData::~KrChatData() = default;

void KrChatData::initialize() {
    // Works once until forgetPlayer resets the flag. With a new link the call returns here, so
    // logs and channels are kept.
    if (std::exchange(initialized, true)) return;
    playersData.clear();
    _log.clear();
    _channels.clear();
    // The names are left empty because channelsLanguageUpdate fills them in, as it does after a
    // change of language.
    for (const auto& [channelID, name] : FIXED_CHANNELS) addChannel(channelID, "");
    channelsLanguageUpdate();
    totalPlayersInLobby = 0;
    differentUserConnected = true;
    goToChatAfterBattleUserID = inviteToClanAfterBattleUserID = 0;
    gotRecentClanMessagesThisLogin = false;
    currentChannelPlayerID = lastChatChannel = 0;
}

void KrChatData::forgetPlayer() {
    // It must come before isInChatChannel is reset below, or exitChat would return without telling
    // the server.
    exitChat();
    initialized = false;
    // initialize does nothing while the flag is still set.
    initialize();
    isInChatChannel = amIBannedFromChat = acceptingBattleInvitation = _campaignChatBlocked = false;
    battleInvitationsEnabled = true;
    battleInvitations.clear();
    blockedBattleInvitations.clear();
    clanInvitations.clear();
    _missedAlerts.clear();
    _lineOnItsWay.clear();
    goToClanChat = false;
    goToSpecificPlayerChatPlayerID = goToInspectPlayerID = 0;
}

/// The new link isn't in the chat, and the server tells again which invitations to a battle still count once it is; a ban may have
/// ended, and the server tells of one that hasn't. Screens with a whole chat enter it again by themselves.
void KrChatData::newPlayerData() {
    constexpr double LONGEST_REPETITION = 3; // seconds, in which the server tells again which clans still invite
    // This has to precede enterChat below, which returns at once for a player who counts as being
    // in the chat.
    isInChatChannel = amIBannedFromChat = acceptingBattleInvitation = false;
    battleInvitations.clear();
    // With two links in quick succession, the first one's countdown would cut short the time in
    // which the second may repeat its invitations.
    cancel(_forgetting);
    _forgetting = after(LONGEST_REPETITION, this,
                        [this] { std::erase_if(clanInvitations, [](const auto& invitation) { return invitation.second.isOfLastLink; }); });
    if (!dataM->myProfile()->clan->isInClan()) leaveClanChannel();
    if (miniChat()) enterChat(currentChannelPlayerID);
    // The text is taken out in any case, but given back only if a chat is open and still on the
    // channel it was written for.
    const std::string unheard = std::exchange(_lineOnItsWay, {}); // the link may have been dead for a while
    if (KrChatInterface* const view = openChat(); view && _itsChannel == currentChannelPlayerID) view->giveBack(unheard);
}

// Channels.

void KrChatData::addChannel(uint32_t channelID, std::string_view name) {
    // Callers may add a channel for each line that comes; a known one stays as it is, with its
    // name.
    if (getChannelSlot(channelID) >= 0) return;
    // The first match decides, so an admin who is also a clan mate gets the admin type. It is
    // settled when the channel is added.
    const std::string_view type = channelID < CHAT_LANGUAGES                      ? SERVER
                                  : channelID == CHAT_CLAN_CHANNEL_PLAYER_ID      ? CLAN
                                  : dataM->loginData->isPlayerIDAdmin(channelID)  ? ADMIN
                                  : dataM->ladderRanks->isMyClanMember(channelID) ? FRIEND
                                                                                  : REGULAR;
    const auto order = [](std::string_view of) { return std::ranges::find(TYPES, of); };
    // The new channel goes before the first one of a later type, and so behind those of its own.
    // With clan, server and friend channels there, an admin comes between server and friend.
    const auto next = std::ranges::find_if(_channels, [&](const Channel& other) { return order(other.type) > order(type); });
    _channels.insert(next, Channel{channelID, std::string(name), std::string(type)});
    screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "addAndRefreshChannelsTileList");
}

int32_t KrChatData::getChannelSlot(uint32_t channelID) const {
    const auto found = std::ranges::find(_channels, channelID, &Channel::channelID);
    return found == _channels.end() ? -1 : int32_t(found - _channels.begin());
}

void KrChatData::channelsLanguageUpdate() {
    for (const auto& [channelID, name] : FIXED_CHANNELS)
        if (const int32_t slot = getChannelSlot(channelID); slot >= 0)
            _channels[size_t(slot)].name = getSpecificText("multiplayerChat_" + std::string(name));
}

// Being there.

void KrChatData::enterChat(uint32_t channelID) {
    // The flag changes when the server's answer arrives, not here. For a player already in the
    // chat, the current channel isn't changed either.
    if (isInChatChannel) return;
    remoteM->socketM->chat->chat_enter(CHAT_GLOBAL_CHANNEL_ID);
    currentChannelPlayerID = channelID;
}

void KrChatData::enterChatAgain() {
    // For a player who is already there: the answer brings the players online again, and may bring
    // the clan's last lines.
    if (isInChatChannel) remoteM->socketM->chat->chat_enter(CHAT_GLOBAL_CHANNEL_ID);
}

void KrChatData::exitChat() {
    if (!isInChatChannel) return;
    _log.clear();
    // The clan's log is empty now, so the next entry needn't clear it before it adds the last
    // lines.
    gotRecentClanMessagesThisLogin = false;
    remoteM->socketM->chat->chat_exit();
}

bool KrChatData::sendMessage(std::string_view text) {
    // False means that nothing was sent: the text is empty or only spaces, or the cooldown is
    // still running.
    if (text.empty() || sendMessageCooldown > 0 || TextUtils::doesStringOnlyContainsSpaces(text)) return false;
    // The text is kept until the player's own line comes back through addMessage. If the link
    // breaks before that, newPlayerData offers it to him again.
    _lineOnItsWay = text;
    _itsChannel = currentChannelPlayerID;
    remoteM->socketM->chat->lobby_chatToAll(text, currentChannelPlayerID);
    return true;
}

// Lines.

uint32_t KrChatData::subjectOf(const KrChatMessageData& line) { return subjectOfLine(line); }

const KrChatData::Log& KrChatData::log(uint32_t channelID) const {
    // A channel without lines gets this shared empty log, since the method returns a reference and
    // mustn't add an entry to the map.
    static const Log none;
    const auto found = _log.find(channelID);
    return found == _log.end() ? none : found->second;
}

void KrChatData::clearChannelLog(uint32_t channelID) {
    if (const auto found = _log.find(channelID); found != _log.end()) found->second.clear();
    if (KrChatInterface* const view = openChat(); view && channelID == currentChannelPlayerID) view->refreshChatHistory();
}

void KrChatData::leaveClanChannel() {
    gotRecentClanMessagesThisLogin = false;
    clearClanChannelLog();
    forgetMissed(CHAT_CLAN_CHANNEL_PLAYER_ID);
    // This must be read before the loop, which moves the current channel away from the clan's.
    const bool isShown = currentChannelPlayerID == CHAT_CLAN_CHANNEL_PLAYER_ID;
    for (uint32_t* channel : {&currentChannelPlayerID, &lastChatChannel})
        if (*channel == CHAT_CLAN_CHANNEL_PLAYER_ID) *channel = chatDefaultLanguageID;
    screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "addAndRefreshChannelsTileList");
    screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "addAndRefreshOnlinePlayersTileList"); // nobody there is a clan mate
    if (isShown) screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "refreshScreen");
}

void KrChatData::setMessageRowsInLog(uint32_t channelID, uint32_t slot, uint32_t rows, uint32_t chatType) {
    // The slot must exist: at() throws for one beyond the log's end, and so for a channel without
    // a log.
    log(channelID).at(slot)->rowsInLog.set(chatType, rows);
}

void KrChatData::addMessage(Line line, bool showAlerts) {
    const uint32_t user = dataM->loginData->userID, subject = subjectOfLine(line);
    // The player's own line has come back from the server, so it needn't be kept for another try.
    if (subject == user) _lineOnItsWay.clear();
    // Results of battles have no sender, so they leave before a player is looked up or a line is
    // filed.
    if (line.type == MSG_TYPE_WINNING_WALL) return showOnWinningWall(line);
    if (subject != user) {
        line.name = TextChanges::getCensoredString(line.name);
        if (line.type == MSG_TYPE_REGULAR) line.message = TextChanges::getCensoredString(line.message); // others are ours
    }
    // This must come before the lookup below, which would create an empty entry for an unknown
    // player.
    if (!playersData.contains(subject))
        addPlayerToChatPlayersData(subject, line.name, line.level, line.clanID, line.ladderProgress, line.geo);
    Player& player = playersData[subject];
    // Lines of a blocked player are neither filed nor told of, invitations included.
    if (player.blocked) return;
    player.removed = false;
    // Other lines may lack the clan: addAlert sets none, and would wipe out what is known of the
    // player.
    if (line.type == MSG_TYPE_REGULAR) player.clanID = line.clanID;
    if (line.message.starts_with(MSG_ANNOUNCEMENT_PREFIX)) showAlerts = false;
    // After a new link the server may repeat an invitation that is already in a log. It isn't
    // filed twice, but the lobby may still be told.
    if (!line.isRepeated || !isFiled(line, subject)) file(line, subject, showAlerts);
    if (showAlerts) tellLobby(line, subject);
}

bool KrChatData::isFiled(const Line& line, uint32_t subject) const {
    const auto isSame = [&](const auto& filed) {
        // An outdated line doesn't count, so an invitation whose earlier copies are all outdated
        // is filed anew.
        return filed->type == line.type && filed->specialPlayerID == subject && filed->message == line.message && !filed->isOutdated;
    };
    return std::ranges::any_of(_log, [&](const auto& channel) { return std::ranges::any_of(channel.second, isSame); });
}

/// Whoever writes to the player has a channel of his own.
uint32_t KrChatData::channelOf(const Line& line) {
    if (line.type == MSG_TYPE_REGULAR) {
        // Both sides of a private talk share a channel. For player 7, a line from 42 to 7 and one
        // from 7 to 42 both go to channel 42, while a line from 42 to public channel 1 goes to 1.
        if (line.toPlayerID != dataM->loginData->userID) return line.toPlayerID;
        addChannel(line.fromPlayerID, line.name);
        screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "addAndRefreshChannelsTileList");
        return line.fromPlayerID;
    }
    // Invitations and alerts go where the player is looking. Any open chat will do for
    // invitations, but only the multiplayer chat for alerts; otherwise they go to channel 0.
    const bool isShown = isInvitation(line.type) ? openChat() || miniChat() : screensM->isScreenOpened(SCR_MULTIPLAYER_CHAT);
    return isShown ? currentChannelPlayerID : 0;
}

void KrChatData::file(const Line& line, uint32_t subject, bool showAlerts) {
    // Earlier invitations are marked before the new one is stored, or it would mark itself.
    if (isInvitation(line.type)) // whoever has invited the player before asks once only
        for (const auto& [otherID, earlier] : _log)
            for (const auto& other : earlier)
                if (other->type == line.type && other->specialPlayerID == subject) other->isOutdated = true;
    const uint32_t channelID = channelOf(line);
    Log& lines = _log[channelID];
    const auto filed = make<KrChatMessageData>();
    // The log's present size is the slot that the new line will take.
    const KrChatMessageData::Line written{uint32_t(lines.size()), channelID, line.fromPlayerID, line.toPlayerID, line.message, line.name};
    if (line.type == MSG_TYPE_BATTLE_INVITATION)
        filed->initializeBattleInvitation(written, subject, line.level, line.mechsPerPlayer);
    else if (line.type == MSG_TYPE_CLAN_INVITATION)
        filed->initializeClanInvitation(written, subject, line.clanID, line.clanName);
    else if (line.type == MSG_TYPE_PRIVATE_MESSAGE_ALERT)
        filed->initializePrivateMessageAlert(written, subject);
    else if (line.type == MSG_TYPE_CLAN_MESSAGE_ALERT)
        filed->initializeClanMessageAlert(written, subject);
    else
        filed->initializeMessage(written, {line.level, line.ladderProgress, line.lastDevice, line.clanID, line.clanName});
    lines.push_back(filed);
    if (lines.size() > LONGEST_LOG) {
        lines.erase(lines.begin(), lines.begin() + DROPPED_LINES);
        // Without this, slots would point 10 lines too far: the line filed as 35 now stands at 25,
        // and showLine passes on its slot right after.
        for (uint32_t slot = 0; slot < lines.size(); ++slot) lines[slot]->slot = slot;
    }
    showLine(*filed, showAlerts);
}

/// The first chat that is open shows it, or that there is something new elsewhere.
void KrChatData::showLine(const KrChatMessageData& line, bool showAlerts) {
    const bool isCurrent = line.channelID == currentChannelPlayerID;
    if (KrMiniChat* small = miniChat(); small && isCurrent && !_campaignChatBlocked) small->addGlobalChatMessage(line.channelID, line.slot);

    KrChatInterface* const view = openChat();
    if (!view) return;
    if (isInvitation(line.type)) soundM->createSound("battleInvitationReceived", 1);
    // A line for the shown channel is displayed. Any other raises its channel's counter, and one
    // for the clan or the player also leaves an alert in the shown channel; a public line doesn't.
    // Alerts are left out, so one can't bring about another.
    if (isCurrent) {
        view->addGlobalChatMessage(line.channelID, line.slot);
    } else if (showAlerts && tellsOfOtherChannels() && !isAlert(line.type)) {
        screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "incraseChannelPendingMessages", line.channelID);
        const bool isForClan = line.toPlayerID == CHAT_CLAN_CHANNEL_PLAYER_ID;
        if (isForClan || line.toPlayerID == dataM->loginData->userID) addAlert(isForClan, subjectOf(line), line.name);
    }
}

/// Outside the room, alerts lie in the first channel. Whoever doesn't see them there finds them in the lobby or the room.
bool KrChatData::tellsOfOtherChannels() const {
    return screensM->isScreenOpened(SCR_MULTIPLAYER_CHAT) || (openChat() && currentChannelPlayerID == 0);
}

/// Tells in the channel that is shown what has come in another.
void KrChatData::addAlert(bool isForClan, uint32_t playerID, std::string_view name) {
    // The text is markup, so the name is escaped, or signs in it could be read as tags. As the
    // alert's special player is the sender, it goes through addMessage under his name's entry, not
    // the player's own.
    const std::string text = getSpecificText(isForClan ? "multiplayerChat_clanMessageReceived" : "multiplayerChat_privateMessageReceived");
    addMessage({.type = std::string(isForClan ? MSG_TYPE_CLAN_MESSAGE_ALERT : MSG_TYPE_PRIVATE_MESSAGE_ALERT),
                .toPlayerID = dataM->loginData->userID,
                .message = TextChanges::replaceStringInText(text, "%NAME%", escapeMarkup(name)),
                .name = getSpecificText("multiplayerChat_server"),
                .specialPlayerID = playerID},
               true);
}

void KrChatData::showOnWinningWall(const Line& line) const {
    const auto name = [&](std::string_view field) {
        // The name is censored first and escaped before it is coloured; escaping afterwards would
        // spoil the colour's own markup.
        return coloured(COLOR_REGULAR_PLAYER, escapeMarkup(TextChanges::getCensoredString(line.battleData[field].toText())));
    };
    screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "addWinningWallMessage",
                           TextChanges::fillText(getSpecificText("multiplayerChat_winningWallMessage"),
                                                 {{"%PLAYER1%", name("winUsername")}, {"%PLAYER2%", name("loseUsername")}}));
}

/// What is meant for the player shows there as a bubble, also when he comes there a little later.
void KrChatData::tellLobby(const Line& line, uint32_t subject) {
    using Alert = KrMultiplayerLadderChatAlert;
    const uint32_t user = dataM->loginData->userID;
    // Invitations keep their own type, while regular lines count only if they are for the clan or
    // the player himself. His own lines, public ones and alerts give an empty text and end here.
    const std::string_view alert = isInvitation(line.type)                            ? std::string_view(line.type)
                                   : line.type != MSG_TYPE_REGULAR || subject == user ? ""
                                   : line.toPlayerID == CHAT_CLAN_CHANNEL_PLAYER_ID   ? Alert::MESSAGE_CLAN
                                   : line.toPlayerID == user                          ? Alert::MESSAGE_REGULAR
                                                                                      : "";
    if (alert.empty()) return;
    const bool isShown = screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "addChatAlert", alert, subject, line.name, line.clanID,
                                                line.clanName, line.mechsPerPlayer);
    // The clan's channel is known by the line's recipient, a private one by its sender, and an
    // invitation is filed in the current channel of an open chat anyway.
    const bool isCurrent = isInvitation(line.type) || currentChannelPlayerID == (alert == Alert::MESSAGE_CLAN ? line.toPlayerID : subject);
    const bool isSeen = openChat() && (isCurrent || tellsOfOtherChannels());
    // Battle invitations aren't stored, because takeMissedAlerts takes those still open from
    // battleInvitations. isShown records that the lobby has had its bubble.
    if (!isSeen && line.type != MSG_TYPE_BATTLE_INVITATION)
        _missedAlerts.push_back(
            {std::string(alert), subject, line.name, line.clanID, line.clanName, line.mechsPerPlayer, Loop::current().now(), isShown});
}

std::vector<KrChatData::LobbyAlert> KrChatData::takeMissedAlerts() {
    constexpr double LITTLE_WHILE = 120'000;
    std::vector<LobbyAlert> missed;
    // Copies are handed out and the originals marked, so the lobby gets each alert once, while
    // tellMissedInRoom can still use it.
    for (LobbyAlert& alert : _missedAlerts)
        if (!std::exchange(alert.isToldInLobby, true)) missed.push_back(alert);
    std::erase_if(missed, [&](const LobbyAlert& alert) {
        // A clan invitation doesn't age but lasts as long as it is open. Other alerts run out: one
        // from time 10'000 is left out after 130'000.
        if (alert.type == MSG_TYPE_CLAN_INVITATION) return !clanInvitations.contains(alert.clanID);
        return Loop::current().now() > alert.since + LITTLE_WHILE;
    });
    for (const auto& [playerID, invitation] : battleInvitations) // somebody waits for the answer, whatever the player has seen of it
        missed.push_back({std::string(MSG_TYPE_BATTLE_INVITATION), playerID, invitation.playerName, invitation.clanID, "",
                          invitation.mechsPerPlayer, Loop::current().now()});
    return missed;
}

void KrChatData::forgetMissed(uint32_t channelID) {
    using Alert = KrMultiplayerLadderChatAlert;
    // Opening a channel settles the messages that came there: the clan's for the clan channel, a
    // player's for his own. Invitations stay.
    std::erase_if(_missedAlerts, [=](const LobbyAlert& alert) {
        return alert.type == Alert::MESSAGE_CLAN ? channelID == CHAT_CLAN_CHANNEL_PLAYER_ID
                                                 : alert.type == Alert::MESSAGE_REGULAR && alert.playerID == channelID;
    });
}

/// They lie in the channel that was shown when they came, or in the first one, and not everybody finds that one open.
void KrChatData::moveInvitationsToCurrentChannel() {
    Log& shown = _log[currentChannelPlayerID];
    // Ordinary lines count as answered, too, so only open invitations move. Battle invitations are
    // looked up by player, clan invitations by clan.
    const auto isAnswered = [this](const auto& line) {
        if (line->isOutdated) return true;
        if (line->type == MSG_TYPE_BATTLE_INVITATION) return !battleInvitations.contains(line->specialPlayerID);
        return line->type != MSG_TYPE_CLAN_INVITATION || !clanInvitations.contains(line->clanID);
    };
    for (auto& [channelID, lines] : _log) {
        if (&lines == &shown) continue;
        // The partition keeps the order within both groups: of line, invitation, line, the two
        // lines stay as they were and the invitation goes to the end of the shown log.
        const auto open = std::stable_partition(lines.begin(), lines.end(), isAnswered);
        shown.insert(shown.end(), open, lines.end());
        lines.erase(open, lines.end());
    }
    // Lines have changed both place and log, so slot and channel are set anew throughout.
    for (const auto& [channelID, lines] : _log)
        for (uint32_t slot = 0; slot < lines.size(); ++slot) {
            lines[slot]->slot = slot;
            lines[slot]->channelID = channelID;
        }
}

void KrChatData::tellMissedInRoom() {
    using Alert = KrMultiplayerLadderChatAlert;
    std::set<uint32_t> channels; // each is told of once, however many lines it has
    // addAlert mustn't add to _missedAlerts during this loop. It doesn't, because tellLobby passes
    // over alert lines.
    for (LobbyAlert& alert : _missedAlerts) {
        const bool isForClan = alert.type == Alert::MESSAGE_CLAN;
        if ((!isForClan && alert.type != Alert::MESSAGE_REGULAR) || std::exchange(alert.isToldInRoom, true)) continue;
        const uint32_t channelID = isForClan ? CHAT_CLAN_CHANNEL_PLAYER_ID : alert.playerID;
        // Three lines from player 42 raise his channel's counter three times but leave a single
        // alert.
        screensM->tell(SCR_MULTIPLAYER_CHAT, "incraseChannelPendingMessages", channelID);
        if (channels.insert(channelID).second) addAlert(isForClan, alert.playerID, alert.name);
    }
    // An entry is kept until both lobby and room have had it, whichever comes first.
    std::erase_if(_missedAlerts, [](const LobbyAlert& alert) { return alert.isToldInLobby && alert.isToldInRoom; });
}

// The small chats of campaign and battle.

bool KrChatData::useCampaignChat() const {
    const bool isCampaign = dataM->gameType == KrDataManager::GAME_TYPE_DEFAULT || dataM->gameType == KrDataManager::GAME_TYPE_PVE;
    // The setting falls back to 0, so without a value from the server the small chat stays off.
    return isCampaign && !tutorialM->isTutorialActive() && dataM->getGeneralSetting("useCampaignChat", 0) == 1;
}

KrMiniChat* KrChatData::miniChat() const {
    if (!useCampaignChat()) return nullptr;
    // The first open screen in this order decides, even if it has no small chat; the result is
    // null then.
    for (const std::string_view screen : {SCR_MISSION_WORLD_MAP, SCR_MISSION_BASE_MAP, SCR_BATTLE_INTERFACE_BOTTOM})
        if (screensM->isScreenOpened(screen)) return partOf<KrMiniChat>(screen, "miniChat");
    return nullptr;
}

void KrChatData::setCampaignChatBlocked(bool isBlocked) {
    // While blocked, new lines don't reach the small chat, but they are still filed in the logs.
    _campaignChatBlocked = isBlocked;
    if (KrMiniChat* small = miniChat()) small->refresh();
}
