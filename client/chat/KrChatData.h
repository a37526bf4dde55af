#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"
#include "runtime/value/Value.h"

#include <map>

/// Chat channels with their lines, invitations, and who is online.
class KrChatData final : public ManagerArea {
public:
    static constexpr uint32_t CHAT_GLOBAL_CHANNEL_ID = 1, CHAT_CLAN_CHANNEL_PLAYER_ID = 10;
    static constexpr std::string_view MSG_TYPE_REGULAR = "message", MSG_TYPE_WINNING_WALL = "winningWall",
                                      MSG_TYPE_BATTLE_INVITATION = "battleInvitation", MSG_TYPE_CLAN_INVITATION = "clanInvitation",
                                      MSG_ANNOUNCEMENT_PREFIX = "<Announce ";
    static constexpr std::string_view COLOR_ADMIN = "993399", COLOR_FRIEND = "33CC00",
                                      COLOR_REGULAR_PLAYER = "FF9900"; ///< of names
    static constexpr std::string_view COLOR_BATTLE_INVITATION = "FFCC00";

    struct Player {
        std::string playerName;
        uint32_t level = 0;
        uint32_t clanID = 0;
        uint32_t ladderProgress = 0;
        std::string geo;
    };
    struct BattleInvitation {
        uint32_t mechsPerPlayer = 1;
    };
    /// What the server says about a line. Most kinds have only some of it.
    struct Line {
        std::string type;
        uint32_t fromPlayerID = 0;
        uint32_t toPlayerID = 0; ///< or a channel
        std::string message;
        std::string name;
        uint32_t level = 0;
        uint32_t ladderProgress = 0;
        std::string geo;
        std::string lastDevice;
        uint32_t clanID = 0;
        std::string clanName;
        Value battleData;
        uint32_t specialPlayerID = 0;
        uint32_t mechsPerPlayer = 0;
    };

    void forgetPlayer() override;

    bool initialized = false;
    void initialize() { unbuilt("KrChatData.initialize"); }
    uint32_t chatDefaultLanguageID = 0; ///< the language channel: 0 English, 1 German, 2 Spanish
    bool isInChatChannel = false;
    bool amIBannedFromChat = false;
    bool gotRecentClanMessagesThisLogin = false;
    bool useChatBlocks = false;
    bool useChatRank1Channels = false;
    bool useCampaignChat() const { return unbuilt("KrChatData.useCampaignChat"); }
    uint32_t currentChannelPlayerID = 0; ///< where the player writes to
    uint32_t sendMessageCooldown = 0;    ///< ticks until the next line can be sent

    void enterChat(uint32_t channelID = 0); ///< and shows that channel, unless the player is in the chat already
    void addMessage(Line line, bool showAlerts = false);
    void clearClanChannelLog() { unbuilt("KrChatData.clearClanChannelLog"); }
    std::map<uint32_t, Player> playersData; ///< online players
    void addPlayerToChatPlayersData(uint32_t playerID, std::string_view name, uint32_t level, uint32_t clanID, uint32_t ladderProgress = 0,
                                    std::string_view geo = "");
    void updatePlayersOnline(const Value& players);
    void updateOnlinePlayerClanID(uint32_t, uint32_t) { unbuilt("KrChatData.updateOnlinePlayerClanID"); }

    // Invitations, by player or clan.
    bool battleInvitationsEnabled = true;
    std::map<uint32_t, BattleInvitation> battleInvitations;
    std::map<uint32_t, Value> blockedBattleInvitations, clanInvitations;
    bool acceptingBattleInvitation = false; ///< the next battle may come from one, sent or accepted
    void battleInvitation_add(uint32_t playerID, std::string_view playerName, uint32_t level, uint32_t clanID, uint32_t mechsPerPlayer);
    void battleInvitation_remove(uint32_t playerID) { battleInvitations.erase(playerID); }
    void clan_addInvitation(uint32_t, std::string_view, uint32_t, std::string_view) { unbuilt("KrChatData.clan_addInvitation"); }
    void clan_removeInvitation(uint32_t clanID) { clanInvitations.erase(clanID); }

    uint32_t totalPlayersInLobby = 0;

    // For when the chat opens next.
    uint32_t goToSpecificPlayerChatPlayerID = 0, goToInspectPlayerID = 0;
    bool goToClanChat = false;
    void goToChatAfterBattle(uint32_t, std::string_view, uint32_t, uint32_t, uint32_t, std::string_view) {
        unbuilt("KrChatData.goToChatAfterBattle");
    }
    void inviteToClanAfterBattle(uint32_t, std::string_view, uint32_t, uint32_t, uint32_t, std::string_view) {
        unbuilt("KrChatData.inviteToClanAfterBattle");
    }

private:
    void tellLobby(const Line& line) const;
};
