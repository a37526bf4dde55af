/*
 * Fills a chat line according to its kind: `setLine` sets the type and what all written lines
 * share, and the initialisers add what belongs to theirs. Nothing is reset, so each object should
 * be initialised once, while its other fields still have their defaults.
 */
#include "client/chat/KrChatMessageData.h"

void KrChatMessageData::setLine(std::string_view type, const Line& line) {
    this->type = type;
    slot = line.slot;
    channelID = line.channelID;
    fromPlayerID = line.fromPlayerID;
    toPlayerID = line.toPlayerID;
    message = line.message;
    name = line.name;
}

void KrChatMessageData::initializeMessage(const Line& line, const Sender& sender) {
    setLine("message", line);
    level = sender.level;
    ladderProgress = sender.ladderProgress;
    lastDevice = sender.lastDevice;
    clanID = sender.clanID;
    clanName = sender.clanName;
}

void KrChatMessageData::initializePrivateMessageAlert(const Line& line, uint32_t specialPlayerID) {
    setLine("privateMessageAlert", line);
    this->specialPlayerID = specialPlayerID;
}

void KrChatMessageData::initializeClanMessageAlert(const Line& line, uint32_t specialPlayerID) {
    setLine("clanMessageAlert", line);
    this->specialPlayerID = specialPlayerID;
}

void KrChatMessageData::initializeClanInvitation(const Line& line, uint32_t specialPlayerID, uint32_t clanID, std::string_view clanName) {
    setLine("clanInvitation", line);
    this->specialPlayerID = specialPlayerID;
    this->clanID = clanID;
    this->clanName = clanName;
}

// `level` comes from the invitation here, while `initializeMessage` fills the same field from the
// sender; readers have to look at `type` first.
void KrChatMessageData::initializeBattleInvitation(const Line& line, uint32_t specialPlayerID, uint32_t level, uint32_t mechsPerPlayer) {
    setLine("battleInvitation", line);
    this->specialPlayerID = specialPlayerID;
    this->level = level;
    this->mechsPerPlayer = mechsPerPlayer;
}

// Without `setLine`, as the wall has no channel or sender: those ids stay 0 and the name stays
// empty.
void KrChatMessageData::initializeWinningWall(uint32_t slot, std::string_view message) {
    type = "winningWall";
    this->slot = slot;
    this->message = message;
}
