/*
 * Applies the chat settings that come with a new link's initial data. It also marks the clan
 * invitations kept from before, so that KrChatData::newPlayerData can drop those that still bear
 * the mark later.
 */
#include "client/chat/KrChatData.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
void readChatSettings(const Value& message) {
    KrChatData& chat = *KrDataManager::gi()->chatData;
    chat.initialize();
    chat.isInChatChannel = false; // the new link hasn't entered it
    for (auto& [clanID, invitation] : chat.clanInvitations) invitation.isOfLastLink = true;
    if (isOne(message["general"]["useChatBlocks"])) chat.useChatBlocks = true;
    chat.useChatRank1Channels = isOne(message["general"]["useChatRank1Channels"]);
}
const InitialDataArea CHAT_SETTINGS(InitialDataStep::Settings, readChatSettings);
}
