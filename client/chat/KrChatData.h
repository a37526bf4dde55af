#pragma once

#include "client/chat/KrChatMessageData.h"
#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

#include <map>
#include <set>
#include <vector>

class KrMiniChat;

/// Everything about the chat that outlives its screens: the channels with their lines, who is there, and who invites the player. The server
/// holds the chat; its lines come in here and go on to whatever shows them.
///
/// Channels are numbered: 0 to 2 for the languages, 3 to 5 for their top ranks, 10 for the own clan. Any other is a private conversation
/// and has the other player's number.
class KrChatData final : public ManagerArea {
public:
    static constexpr uint32_t CHAT_LANGUAGES = 6;         ///< how many channels are public
    static constexpr uint32_t CHAT_GLOBAL_CHANNEL_ID = 1; ///< what is entered, whichever channel is shown
    static constexpr uint32_t CHAT_CLAN_CHANNEL_PLAYER_ID = 10;
    static constexpr int64_t CHAT_ONLINE_PLAYER_LADDER_PROGRESS_DIFFERENCE = 10;
    static constexpr std::string_view MSG_TYPE_REGULAR = "message", MSG_TYPE_PRIVATE_MESSAGE_ALERT = "privateMessageAlert",
                                      MSG_TYPE_CLAN_MESSAGE_ALERT = "clanMessageAlert", MSG_TYPE_BATTLE_INVITATION = "battleInvitation",
                                      MSG_TYPE_CLAN_INVITATION = "clanInvitation", MSG_TYPE_WINNING_WALL = "winningWall",
                                      MSG_ANNOUNCEMENT_PREFIX = "<Announce ";
    static constexpr std::string_view COLOR_SELF = "0099FF", COLOR_REGULAR_PLAYER = "FF9900", COLOR_FRIEND = "33CC00",
                                      COLOR_ADMIN = "993399", COLOR_SERVER = "FFCC00", COLOR_CLAN_MESSAGE = "669966", COLOR_TEXT = "DDDDDD",
                                      COLOR_BATTLE_INVITATION = "FFCC00";
    static constexpr std::string_view COLOR_ADMIN_LIGHT = "C77BD0"; ///< on our dark panels the other can't be read

    KrChatData();
    ~KrChatData() override;
    bool initialized = false;
    void initialize(); ///< once for each player
    void forgetPlayer() override;
    void newPlayerData() override;

    // Channels.
    struct Channel {
        uint32_t channelID = 0;
        std::string name;
        std::string type; ///< "clan", "server", "admin", "friend" or "regular", in this order
    };
    const std::vector<Channel>& channels() const { return _channels; }
    void addChannel(uint32_t channelID, std::string_view name); ///< unless it is there
    int32_t getChannelSlot(uint32_t channelID) const;           ///< -1 for none
    void channelsLanguageUpdate();
    uint32_t currentChannelPlayerID = 0; ///< what all chat views show and write to
    uint32_t lastChatChannel = 0;        ///< chosen in the chat room
    uint32_t chatDefaultLanguageID = 0;  ///< the language channel: 0 English, 1 German, 2 Spanish
    std::string getCurrentChannelText() const;

    // Being there.
    void enterChat(uint32_t channelID = 0); ///< and shows that channel, unless the player is in the chat already
    void enterChatAgain();                  ///< if the player is there: others are near him now, or his clan's
    void exitChat();
    bool isInChatChannel = false;       ///< the server says so
    bool differentUserConnected = true; ///< this player hasn't been in the chat room yet
    bool amIBannedFromChat = false;     ///< from the public channels
    uint32_t sendMessageCooldown = 0;   ///< ticks until the next line can be sent
    /// Sends a line to the current channel; it comes back as all others do. False for one that is empty, or too early.
    bool sendMessage(std::string_view text);

    // Lines.
    using Log = std::vector<Ref<KrChatMessageData>>; ///< the oldest first; a line's slot is its place
    const Log& log(uint32_t channelID) const;        ///< empty for a channel without lines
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
        uint32_t specialPlayerID = 0; ///< whom an alert or invitation is about
        uint32_t mechsPerPlayer = 0;
        bool isRepeated = false; ///< the chat may have it already
    };
    void addMessage(Line line, bool showAlerts = false); ///< files it and tells whoever shows the chat
    void setMessageRowsInLog(uint32_t channelID, uint32_t slot, uint32_t rows, uint32_t chatType);
    void clearChannelLog(uint32_t channelID);
    void clearClanChannelLog() { clearChannelLog(CHAT_CLAN_CHANNEL_PLAYER_ID); }
    void leaveClanChannel(); ///< the player is in no clan any more
    bool gotRecentClanMessagesThisLogin = false;
    std::string getMessageText(const KrChatMessageData& line) const; ///< as markup
    std::string_view getMessageTextSeparator(const KrChatMessageData& line) const;
    std::string lineMarkup(const KrChatMessageData& line) const; ///< who says what, in their colours
    static double textSize();                                    ///< some languages are easier to read in larger letters
    /// Who wrote it, or whom it is about; 0 for none.
    static uint32_t subjectOf(const KrChatMessageData& line);

    // Players met here.
    struct Player {
        uint32_t playerID = 0;
        std::string playerName;
        std::string geo = {};        ///< a country's code, or ""
        std::string lastDevice = {}; ///< "1" and "2" are phones
        bool blocked = false;
        uint32_t level = 0;
        uint32_t clanID = 0;
        uint32_t ladderProgress = 0;
        bool removed = false; ///< has left the chat
    };
    std::map<uint32_t, Player> playersData;
    uint32_t totalPlayersInLobby = 0;
    void addPlayerToChatPlayersData(uint32_t playerID, std::string_view name, uint32_t level, uint32_t clanID, uint32_t ladderProgress = 0,
                                    std::string_view geo = "", std::string_view lastDevice = "");
    void updatePlayersOnline(const Value& players);
    void updateOnlinePlayerClanID(uint32_t playerID, uint32_t clanID);
    bool isPlayerBlocked(uint32_t playerID) const;
    void blockPlayer(uint32_t playerID, bool refreshView);
    void unBlockPlayer(uint32_t playerID, bool refreshView);
    void reportPlayer(uint32_t playerID); ///< to the server: each once, and only a few in a run of the program
    bool useChatBlocks = false;           ///< whether the server wants to hear of them
    int32_t chatBlocksRemain = 6;
    std::set<uint32_t> chatBlocksPlayerIDs;
    bool useChatRank1Channels = false;

    // Invitations, by player or clan.
    struct BattleInvitation {
        uint32_t playerID = 0;
        std::string playerName;
        uint32_t level = 0;
        uint32_t clanID = 0;
        uint32_t mechsPerPlayer = 1;
    };
    struct ClanInvitation {
        uint32_t clanID = 0;
        std::string clanName;
        uint32_t leaderID = 0;
        std::string leaderName;
        bool isOfLastLink = false; ///< the server tells again which of them still stand
    };
    std::map<uint32_t, BattleInvitation> battleInvitations;
    std::map<uint32_t, ClanInvitation> clanInvitations;
    std::map<uint32_t, Value> blockedBattleInvitations; ///< none so far
    bool battleInvitationsEnabled = true;
    bool acceptingBattleInvitation = false; ///< the next battle may come from one, sent or accepted
    void battleInvitation_add(uint32_t playerID, std::string_view playerName, uint32_t level, uint32_t clanID, uint32_t mechsPerPlayer,
                              bool isRepeated = false);
    void battleInvitation_remove(uint32_t playerID) { battleInvitations.erase(playerID); }
    void clan_addInvitation(uint32_t clanID, std::string_view clanName, uint32_t leaderID, std::string_view leaderName);
    void clan_removeInvitation(uint32_t clanID) { clanInvitations.erase(clanID); }
    void showInvitationsOf(uint32_t playerID); ///< when the menu is open on that player
    void moveInvitationsToCurrentChannel();    ///< those without an answer, for whoever comes into the chat room

    /// What the arena's lobby shows as a bubble.
    struct LobbyAlert {
        std::string type;
        uint32_t playerID = 0;
        std::string name;
        uint32_t clanID = 0;
        std::string clanName;
        uint32_t mechsPerPlayer = 0;
        double since = 0; ///< in the loop's milliseconds
        bool isToldInLobby = false, isToldInRoom = false;
    };
    /// What came while no chat could be seen, a little while ago or from a clan that still invites, each once; and whoever waits for a
    /// battle, each time.
    std::vector<LobbyAlert> takeMissedAlerts();
    void forgetMissed(uint32_t channelID); ///< its lines are read, or nobody can read them any more
    void tellMissedInRoom();               ///< to whoever comes there and hasn't read it, whatever the lobby has shown

    // What others leave for the chat room, which does it once.
    bool goToClanChat = false;
    uint32_t goToSpecificPlayerChatPlayerID = 0, goToInspectPlayerID = 0;
    uint32_t goToChatAfterBattleUserID = 0, inviteToClanAfterBattleUserID = 0;
    void goToChatAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                             std::string_view geo);
    void inviteToClanAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                                 std::string_view geo);
    void addPlayerAfterBattle(); ///< the one of either, to the players met here

    // The small chats of campaign and battle.
    bool useCampaignChat() const;
    bool campaignChatBlocked() const { return _campaignChatBlocked; }
    void setCampaignChatBlocked(bool isBlocked);

private:
    // Filing a line.
    bool isFiled(const Line& line, uint32_t subject) const;
    void file(const Line& line, uint32_t subject, bool showAlerts);
    uint32_t channelOf(const Line& line);
    void showLine(const KrChatMessageData& line, bool showAlerts);
    bool tellsOfOtherChannels() const;
    void addAlert(bool isForClan, uint32_t playerID, std::string_view name);
    void showOnWinningWall(const Line& line) const;
    void tellLobby(const Line& line, uint32_t subject);

    void keepForAfterBattle(uint32_t playerID, std::string_view name, uint32_t clanID, uint32_t ladderProgress, uint32_t level,
                            std::string_view geo);
    void setBlocked(uint32_t playerID, bool isBlocked, bool refreshView);
    std::string announcement(std::string_view message) const;
    KrMiniChat* miniChat() const; ///< the one that is open

    std::vector<Channel> _channels;
    std::map<uint32_t, Log> _log;
    std::string _lineOnItsWay; // until it comes back
    uint32_t _itsChannel = 0;
    std::vector<LobbyAlert> _missedAlerts;
    uint64_t _forgetting = 0; // invitations that the server has not repeated
    Player _playerAfterBattle;
    bool _campaignChatBlocked = false;
};
