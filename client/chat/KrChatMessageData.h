#pragma once

#include "client/common/SparseList.h"
#include "runtime/base/Object.h"

#include <string>
#include <string_view>

/// A line in a chat channel's log or on the winning wall. Channels are the languages 0 to 5, the clan 10, or the other player's id.
class KrChatMessageData final : public Object {
public:
    uint32_t slot = 0; ///< place in its log
    std::string type;  ///< "message", "privateMessageAlert", "clanMessageAlert", "clanInvitation", "battleInvitation" or "winningWall"
    uint32_t channelID = 0;
    uint32_t fromPlayerID = 0;
    uint32_t toPlayerID = 0;
    uint32_t specialPlayerID = 0; ///< whom an alert or invitation is about
    std::string message;          ///< may hold markup
    std::string name;
    uint32_t level = 0;
    uint32_t ladderProgress = 0;
    std::string lastDevice;
    uint32_t clanID = 0;
    std::string clanName;
    uint32_t mechsPerPlayer = 0;    ///< of the proposed battle
    bool isOutdated = false;        ///< an invitation that a later one of the same player has followed
    SparseList<uint32_t> rowsInLog; ///< text rows by kind of view: 1 arena lobby, 2 clan, 3 campaign

    /// What every line has that somebody wrote.
    struct Line {
        uint32_t slot = 0;
        uint32_t channelID = 0;
        uint32_t fromPlayerID = 0;
        uint32_t toPlayerID = 0;
        std::string message = {};
        std::string name = {};
    };
    struct Sender {
        uint32_t level = 0;
        uint32_t ladderProgress = 0;
        std::string lastDevice = "0";
        uint32_t clanID = 0;
        std::string clanName = {};
    };
    void initializeMessage(const Line& line, const Sender& sender);
    void initializePrivateMessageAlert(const Line& line, uint32_t specialPlayerID);
    void initializeClanMessageAlert(const Line& line, uint32_t specialPlayerID);
    void initializeClanInvitation(const Line& line, uint32_t specialPlayerID, uint32_t clanID, std::string_view clanName);
    void initializeBattleInvitation(const Line& line, uint32_t specialPlayerID, uint32_t level, uint32_t mechsPerPlayer);
    void initializeWinningWall(uint32_t slot, std::string_view message);

private:
    void setLine(std::string_view type, const Line& line);
};
