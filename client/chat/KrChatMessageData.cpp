#include "client/chat/KrChatMessageData.h"

void KrChatMessageData::setText(std::string_view type, uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                std::string_view message, std::string_view name) {
    this->type = type;
    this->slot = slot;
    this->channelID = channelID;
    this->fromPlayerID = fromPlayerID;
    this->toPlayerID = toPlayerID;
    this->message = message;
    this->name = name;
}

void KrChatMessageData::initializeMessage(uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                          std::string_view message, std::string_view name, uint32_t level, uint32_t ladderProgress,
                                          std::string_view lastDevice, uint32_t clanID, std::string_view clanName) {
    setText("message", slot, channelID, fromPlayerID, toPlayerID, message, name);
    this->level = level;
    this->ladderProgress = ladderProgress;
    this->lastDevice = lastDevice;
    this->clanID = clanID;
    this->clanName = clanName;
}

void KrChatMessageData::initializePrivateMessageAlert(uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                                      std::string_view message, std::string_view name, uint32_t specialPlayerID) {
    setText("privateMessageAlert", slot, channelID, fromPlayerID, toPlayerID, message, name);
    this->specialPlayerID = specialPlayerID;
}

void KrChatMessageData::initializeClanMessageAlert(uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                                   std::string_view message, std::string_view name, uint32_t specialPlayerID) {
    setText("clanMessageAlert", slot, channelID, fromPlayerID, toPlayerID, message, name);
    this->specialPlayerID = specialPlayerID;
}

void KrChatMessageData::initializeClanInvitation(uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                                 uint32_t specialPlayerID, std::string_view message, std::string_view name, uint32_t clanID,
                                                 std::string_view clanName) {
    setText("clanInvitation", slot, channelID, fromPlayerID, toPlayerID, message, name);
    this->specialPlayerID = specialPlayerID;
    this->clanID = clanID;
    this->clanName = clanName;
}

void KrChatMessageData::initializeBattleInvitation(uint32_t slot, uint32_t channelID, uint32_t fromPlayerID, uint32_t toPlayerID,
                                                   uint32_t specialPlayerID, std::string_view message, std::string_view name,
                                                   uint32_t level, uint32_t mechsPerPlayer) {
    setText("battleInvitation", slot, channelID, fromPlayerID, toPlayerID, message, name);
    this->specialPlayerID = specialPlayerID;
    this->level = level;
    this->mechsPerPlayer = mechsPerPlayer;
}

void KrChatMessageData::initializeWinningWall(uint32_t slot, std::string_view message) {
    type = "winningWall";
    this->slot = slot;
    this->message = message;
}
