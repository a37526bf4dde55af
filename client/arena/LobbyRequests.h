/*
 * Declares a group of client requests that hand back nothing: each method returns void, so a
 * caller can't read a result from the call itself. The two bases are inherited virtually, so a
 * class that joins several such groups has one RequestSender and one ManagerAccess in common
 * instead of a copy for each group. They are protected as well, so code outside can call the
 * requests but can't treat the object as a sender.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/link/RequestSender.h"

/// Requests about players: chat, friends, rankings, replays, settings and the account.
class LobbyRequests : protected virtual RequestSender, protected virtual ManagerAccess {
public:
    void chat_enter(uint32_t channelID);
    void chat_exit();
    void chat_sendMessage(std::string_view message);
    void lobby_chatToAll(std::string_view text, uint32_t toPlayerID); ///< or to a channel
    void lobby_chatBlock(uint32_t playerID);
    void friendship_requestFriend(uint32_t playerID);
    void friendship_cancelRequestFriend(uint32_t playerID);
    void friendship_acceptFriend(uint32_t playerID);
    void friendship_declineFriend(uint32_t playerID);
    void friendship_removeFriend(uint32_t playerID);
    void lobby_addIgnore(uint32_t playerID);
    void lobby_removeIgnore(uint32_t playerID);

    void lobby_searchForPlayer(uint32_t playerID, std::string_view playerName);
    void lobby_getPlayerGeneralData(uint32_t playerID);
    void lobby_getPlayerMechs(uint32_t playerID);
    void lobby_getPlayerStatistics(uint32_t playerID); ///< what achievements count
    void lobby_getPlayerReplays(uint32_t playerID);
    void lobby_getReplayByCode(std::string_view code);
    void lobby_replaySave(uint32_t replayID);
    void lobby_replayUnsave(uint32_t replayID);
    void lobby_rankingList();
    void lobby_usersStatistics();

    // The level is signed, unlike the IDs in this class, so a negative number reaches the request
    // as it is instead of turning into a huge one.
    void lobby_setTutorialLevel(int32_t tutorialLevel);
    void lobby_setSettings(std::string_view settings);
    void lobby_changeName(std::string_view name);
    void lobby_buyChangeName(std::string_view newName);
    void lobby_setAgeVerification();
    void lobby_deleteNotification(uint32_t notificationID);
    void lobby_setLastNewsID();
    void lobby_exitWorkshop();
    void lobby_setRateStatus(std::string_view rateStatus); ///< "V", "D" or "X"
    void lobby_setLastDevice(std::string_view lastDevice);
    void gameOfWhales_sendCommonData(const Value& common);
    void lobby_clientIsAlive();
    void sendGoodbye();
    void betaOptIn();
    void convertGoldToNewEconomy(uint32_t boxes);
    void beta_resetAccount();
    void temp_skipTutorial();
};
