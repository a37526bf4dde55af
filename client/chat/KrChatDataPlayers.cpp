// The players that `KrChatData` knows, and what they ask of each other.

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/text/Markup.h"

// Turns on `playersData`, a map by player number whose entries are refreshed in place; whoever
// leaves is marked as removed and stays in it. Lobby lists, invitations and finished battles all
// bring players in through `addPlayerToChatPlayersData`, while blocks and clan changes touch only
// players who are already there. An invitation is stored first, then its sender is brought up to
// date, and last a line goes to `addMessage`. A player met in battle waits in `_playerAfterBattle`
// until `addPlayerAfterBattle` takes him over.
void KrChatData::addPlayerToChatPlayersData(uint32_t playerID, std::string_view name, uint32_t level, uint32_t clanID,
                                            uint32_t ladderProgress, std::string_view geo, std::string_view lastDevice) {
    // An existing entry is left as it is here, so a block outlasts each refresh.
    Player& player = playersData.try_emplace(playerID, Player{.playerID = playerID}).first->second;
    player.playerName = playerID == dataM->loginData->userID ? dataM->myProfile()->playerName : std::string(name);
    // A private channel has the other player's number, so this finds the conversation with him, if
    // there is one. The screen is told only when the name has really changed.
    if (const int32_t slot = getChannelSlot(playerID); slot >= 0 && _channels[size_t(slot)].name != player.playerName) {
        _channels[size_t(slot)].name = player.playerName;
        screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "showChannelNames");
    }
    if (player.geo.empty()) player.geo = geo; // who has invited this player is known without it
    if (player.lastDevice.empty()) player.lastDevice = lastDevice;
    // These are overwritten at each call: a caller that leaves out `ladderProgress` sets it to 0.
    player.level = level;
    player.clanID = clanID;
    player.ladderProgress = ladderProgress;
    player.removed = false;
}

/// Those are known whom the player could meet. Whoever isn't in the list has left.
void KrChatData::updatePlayersOnline(const Value& players) {
    constexpr size_t MOST_NEAR = 14;
    const KrPlayerProfile& own = *dataM->myProfile();
    std::set<uint32_t> present;
    size_t kept = 0;
    for (const Value& player : players.items()) {
        const uint32_t playerID = player["playerID"].toUint(), clanID = player["clanID"].toUint();
        // Noted before the choice below, so that a known player who is now too far away isn't
        // taken for one who has left.
        present.insert(playerID);
        // Signed 64 bits keep the difference of two unsigned numbers from wrapping. The limit
        // itself still counts as near: with 100 of his own, the player meets one with 110 but not
        // one with 111.
        const int64_t distance = std::abs(int64_t(own.ladderProgress) - player["ladderProgress"].toInt());
        // Clan 0 means none; without the first test, all players without a clan would be clan
        // mates.
        const bool isClanMate = own.clan->clanID > 0 && clanID == own.clan->clanID;
        // Clan mates are taken at any distance and beyond the limit, but they count towards it:
        // after 14 of them, nobody else in the list gets a place.
        if (!isClanMate && (kept >= MOST_NEAR || distance > CHAT_ONLINE_PLAYER_LADDER_PROGRESS_DIFFERENCE)) continue;
        ++kept;
        addPlayerToChatPlayersData(playerID, TextChanges::getCensoredString(player["playerName"].toText()), player["level"].toUint(),
                                   clanID, player["ladderProgress"].toUint(), player["geo"].toText(), player["lastDevice"].toText());
    }
    for (auto& [playerID, player] : playersData)
        if (!present.contains(playerID)) player.removed = true;
    // Counts the whole list, with those who were passed over.
    totalPlayersInLobby = uint32_t(players.size());
    // The answer tells whether the chat room is open; the ladder's screen is tried only if it
    // isn't.
    if (screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "addAndRefreshOnlinePlayersTileList"))
        screensM->tell(SCR_MULTIPLAYER_CHAT, "refreshPlayersInLobbyText");
    else
        screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "refreshPlayersInLobbyText");
}

void KrChatData::updateOnlinePlayerClanID(uint32_t playerID, uint32_t clanID) {
    if (const auto found = playersData.find(playerID); found != playersData.end()) found->second.clanID = clanID;
}

// Who isn't heard.

bool KrChatData::isPlayerBlocked(uint32_t playerID) const {
    const auto found = playersData.find(playerID);
    return found != playersData.end() && found->second.blocked;
}

void KrChatData::setBlocked(uint32_t playerID, bool isBlocked, bool refreshView) {
    const auto found = playersData.find(playerID);
    // Someone unknown has no entry to carry the mark, so he can't be blocked.
    if (found == playersData.end()) return;
    found->second.blocked = isBlocked;
    if (refreshView) screensM->tellIfOpened(SCR_MULTIPLAYER_CHAT, "refreshChatHistory");
}

/// Whatever he has asked is declined.
void KrChatData::blockPlayer(uint32_t playerID, bool refreshView) {
    setBlocked(playerID, true, refreshView);
    // The private channel to forget has the player's own number.
    forgetMissed(playerID);
    // The server hears of it only if there was an invitation to remove.
    if (battleInvitations.erase(playerID) > 0) remoteM->battle->lobby_battleInvitation_declined(playerID);
    // These are kept by clan, so the leader has to be searched for. Each match is declined just
    // before it is dropped.
    std::erase_if(clanInvitations, [&](const auto& invitation) {
        if (invitation.second.leaderID != playerID) return false;
        remoteM->socketM->clans->clan_declineInvitation(invitation.first);
        return true;
    });
}

void KrChatData::unBlockPlayer(uint32_t playerID, bool refreshView) { setBlocked(playerID, false, refreshView); }

void KrChatData::reportPlayer(uint32_t playerID) {
    // The insertion comes last, so a player is noted only if his report is really sent. With 6
    // remaining, a second report of the same player costs nothing, and the seventh player isn't
    // reported.
    if (!useChatBlocks || chatBlocksRemain <= 0 || !chatBlocksPlayerIDs.insert(playerID).second) return;
    --chatBlocksRemain;
    remoteM->socketM->chat->lobby_chatBlock(playerID);
}

// Invitations.

/// Both kinds may wait for an answer. The clan's comes first.
void KrChatData::showInvitationsOf(uint32_t playerID) {
    if (dataM->inspectionNotes->onlinePlayersInspect_playerID != playerID) return;
    const auto player = playersData.find(playerID);
    // Found by the clan in the player's entry, not by the leader's number, so that entry has to be
    // up to date.
    const bool hasClan = player != playersData.end() && clanInvitations.contains(player->second.clanID);
    // With both waiting, the menu gets false and true; once the clan's is gone, another call gives
    // true and false.
    screensM->tellIfOpened(SCR_MENU_MULTIPLAYER_INSPECT, "changeInvitations", !hasClan && battleInvitations.contains(playerID), hasClan);
}

void KrChatData::battleInvitation_add(uint32_t playerID, std::string_view playerName, uint32_t level, uint32_t clanID,
                                      uint32_t mechsPerPlayer, bool isRepeated) {
    const std::string name = TextChanges::getCensoredString(playerName), mechs = std::to_string(mechsPerPlayer);
    // A second invitation from the same player replaces his first.
    battleInvitations.insert_or_assign(playerID, BattleInvitation{playerID, name, level, clanID, mechsPerPlayer});
    // The number picks the text: 2 gives the key ending in "2V2".
    const std::string text = getSpecificText("multiplayerChat_battleInvitationReceived" + mechs + "V" + mechs);
    // Only for someone unknown, since this call would set a known player's ladder progress to 0.
    if (!playersData.contains(playerID)) addPlayerToChatPlayersData(playerID, name, level, clanID);
    addMessage({.type = std::string(MSG_TYPE_BATTLE_INVITATION),
                .toPlayerID = dataM->loginData->userID,
                .message = coloured(COLOR_BATTLE_INVITATION, TextChanges::replaceStringInText(text, "%NAME%", escapeMarkup(name))),
                .name = name,
                .level = level,
                .specialPlayerID = playerID,
                .mechsPerPlayer = mechsPerPlayer,
                .isRepeated = isRepeated},
               true);
}

/// The chat finds the invitation by the clan of whoever sent it. The server repeats it at each login, and it is told once.
void KrChatData::clan_addInvitation(uint32_t clanID, std::string_view clanName, uint32_t leaderID, std::string_view leaderName) {
    const std::string clan = TextChanges::getCensoredString(clanName), leader = TextChanges::getCensoredString(leaderName);
    if (isPlayerBlocked(leaderID)) return remoteM->socketM->clans->clan_declineInvitation(clanID);
    // Has to be read before the entry is replaced below, which clears the mark. A new clan gets an
    // empty entry here, whose mark is false, so its invitation is told.
    const bool isTold = clanInvitations[clanID].isOfLastLink;
    clanInvitations[clanID] = {clanID, clan, leaderID, leader};
    // Has to come before the menu is told, which looks for the invitation by this clan.
    updateOnlinePlayerClanID(leaderID, clanID);
    showInvitationsOf(leaderID);
    if (isTold) return;
    const std::string text = TextChanges::fillText(getSpecificText("multiplayerChat_clanInvitationReceived"),
                                                   {{"%LEADER%", escapeMarkup(leader)}, {"%CLAN%", escapeMarkup(clan)}});
    addMessage({.type = std::string(MSG_TYPE_CLAN_INVITATION),
                .toPlayerID = dataM->loginData->userID,
                .message = coloured(COLOR_BATTLE_INVITATION, text),
                .name = leader,
                .clanID = clanID,
                .clanName = clan,
                .specialPlayerID = leaderID},
               true);
}

// After a battle.

void KrChatData::keepForAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                                    std::string_view geo) {
    // There is one place for both uses, so the later call's player replaces the earlier one.
    _playerAfterBattle = {.playerID = playerID,
                          .playerName = std::string(name),
                          .geo = std::string(geo),
                          .level = level,
                          .clanID = clanID,
                          .ladderProgress = ladderProgress};
}

void KrChatData::goToChatAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                                     std::string_view geo) {
    goToChatAfterBattleUserID = playerID;
    keepForAfterBattle(playerID, name, clanID, ladderProgress, level, geo);
}

void KrChatData::inviteToClanAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                                         std::string_view geo) {
    inviteToClanAfterBattleUserID = playerID;
    keepForAfterBattle(playerID, name, clanID, ladderProgress, level, geo);
}

void KrChatData::addPlayerAfterBattle() {
    const Player& player = _playerAfterBattle;
    // Someone already known keeps his entry; what was kept from the battle would overwrite newer
    // values.
    if (!playersData.contains(player.playerID))
        addPlayerToChatPlayersData(player.playerID, player.playerName, player.level, player.clanID, player.ladderProgress, player.geo);
}
