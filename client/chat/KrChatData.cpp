#include "client/chat/KrChatData.h"

#include "client/account/LoginData.h"
#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/text/Markup.h"

void KrChatData::forgetPlayer() {
    if (std::exchange(initialized, false)) initialize();
    isInChatChannel = amIBannedFromChat = gotRecentClanMessagesThisLogin = false;
    currentChannelPlayerID = 0;
    playersData.clear();
    battleInvitationsEnabled = true;
    acceptingBattleInvitation = false;
    battleInvitations.clear();
    blockedBattleInvitations.clear();
    clanInvitations.clear();
    goToSpecificPlayerChatPlayerID = goToInspectPlayerID = 0;
    goToClanChat = false;
}

void KrChatData::enterChat(uint32_t channelID) {
    if (isInChatChannel) return;
    KrRemoteManager::gi()->socketM->chat_enter(CHAT_GLOBAL_CHANNEL_ID);
    currentChannelPlayerID = channelID;
}

/// Those are known whom the player could meet.
void KrChatData::updatePlayersOnline(const Value& players) {
    constexpr size_t MOST_NEAR = 14;
    constexpr int64_t NEAR = 10; // on the ladder
    const KrPlayerProfile& own = *KrDataManager::gi()->myProfile();
    size_t known = 0;
    for (const Value& player : players.items()) {
        const bool isClanMate = own.clan->clanID > 0 && player["clanID"].toUint() == own.clan->clanID;
        const bool isNear = std::abs(int64_t(own.ladderProgress) - player["ladderProgress"].toInt()) <= NEAR;
        if (!isClanMate && (!isNear || known >= MOST_NEAR)) continue;
        ++known;
        addPlayerToChatPlayersData(player["playerID"].toUint(), TextChanges::getCensoredString(player["playerName"].toText()),
                                   player["level"].toUint(), player["clanID"].toUint(), player["ladderProgress"].toUint(),
                                   player["geo"].toText());
    }
    totalPlayersInLobby = uint32_t(players.size());
    KrScreensManager::gi()->tell(SCR_MULTIPLAYER_LADDER, "refreshPlayersInLobbyText");
}

void KrChatData::addPlayerToChatPlayersData(uint32_t playerID, std::string_view name, uint32_t level, uint32_t clanID,
                                            uint32_t ladderProgress, std::string_view geo) {
    Player& player = playersData.try_emplace(playerID, Player{.playerName = std::string(name), .geo = std::string(geo)}).first->second;
    player.level = level;
    player.clanID = clanID;
    player.ladderProgress = ladderProgress;
}

void KrChatData::battleInvitation_add(uint32_t playerID, std::string_view playerName, uint32_t level, uint32_t clanID,
                                      uint32_t mechsPerPlayer) {
    battleInvitations.insert_or_assign(playerID, BattleInvitation{mechsPerPlayer});
    const std::string name = TextChanges::getCensoredString(playerName), mechs = std::to_string(mechsPerPlayer);
    const std::string text = KrLanguageManager::gi()->getText("multiplayerChat_battleInvitationReceived" + mechs + "V" + mechs);
    if (!playersData.contains(playerID)) addPlayerToChatPlayersData(playerID, name, level, clanID);
    addMessage({.type = std::string(MSG_TYPE_BATTLE_INVITATION),
                .toPlayerID = KrDataManager::gi()->loginData->userID,
                .message = coloured(COLOR_BATTLE_INVITATION, TextChanges::replaceStringInText(text, "%NAME%", escapeMarkup(name))),
                .name = name,
                .level = level,
                .specialPlayerID = playerID,
                .mechsPerPlayer = mechsPerPlayer},
               true);
}

void KrChatData::addMessage(Line line, bool showAlerts) {
    if (line.type == MSG_TYPE_WINNING_WALL) {
        const auto name = [&](std::string_view field) {
            return coloured(COLOR_REGULAR_PLAYER, escapeMarkup(TextChanges::getCensoredString(line.battleData[field].toText())));
        };
        const std::string text = TextChanges::fillText(KrLanguageManager::gi()->getText("multiplayerChat_winningWallMessage"),
                                                       {{"%PLAYER1%", name("winUsername")}, {"%PLAYER2%", name("loseUsername")}});
        return KrScreensManager::gi()->tell(SCR_MULTIPLAYER_LADDER, "addWinningWallMessage", text);
    }
    for (std::string* text : {&line.name, &line.message}) *text = TextChanges::getCensoredString(*text);
    unbuilt("KrChatData.log");
    if (showAlerts && !line.message.starts_with(MSG_ANNOUNCEMENT_PREFIX)) tellLobby(line);
}

/// What is meant for the player shows there as a bubble.
void KrChatData::tellLobby(const Line& line) const {
    using Alert = KrMultiplayerLadderChatAlert;
    const uint32_t user = KrDataManager::gi()->loginData->userID;
    const bool isInvitation = line.type == MSG_TYPE_BATTLE_INVITATION || line.type == MSG_TYPE_CLAN_INVITATION;
    const uint32_t sender = isInvitation ? line.specialPlayerID : line.fromPlayerID;
    const std::string_view alert = isInvitation                                      ? std::string_view(line.type)
                                   : line.type != MSG_TYPE_REGULAR || sender == user ? ""
                                   : line.toPlayerID == CHAT_CLAN_CHANNEL_PLAYER_ID  ? Alert::MESSAGE_CLAN
                                   : line.toPlayerID == user                         ? Alert::MESSAGE_REGULAR
                                                                                     : "";
    if (alert.empty()) return;
    KrScreensManager::gi()->tell(SCR_MULTIPLAYER_LADDER, "addChatAlert", alert, sender, line.name, line.clanID, line.clanName,
                                 line.mechsPerPlayer);
}
