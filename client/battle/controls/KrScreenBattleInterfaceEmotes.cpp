#include "client/battle/controls/KrScreenBattleInterfaceEmotes.h"

#include "client/common/Unbuilt.h"

KrScreenBattleInterfaceEmotes::KrScreenBattleInterfaceEmotes() {
    handler("openMe", &KrScreenBattleInterfaceEmotes::openMe);
    handler("closeMe", &KrScreenBattleInterfaceEmotes::closeMe);
    handler("getStatus", &KrScreenBattleInterfaceEmotes::getStatus);
    handler("emoteClicked", &KrScreenBattleInterfaceEmotes::emoteClicked);
    handler("sendChatMessageClicked", &KrScreenBattleInterfaceEmotes::sendChatMessageClicked);
    handler("chatEnterClicked", &KrScreenBattleInterfaceEmotes::chatEnterClicked);
    handler("chatEnableClicked", &KrScreenBattleInterfaceEmotes::chatEnableClicked);
    handler("chatDisableClicked", &KrScreenBattleInterfaceEmotes::chatDisableClicked);
    handler("refreshEmoteButtons", &KrScreenBattleInterfaceEmotes::refreshEmoteButtons);
    handler("refreshSendMessageButton", &KrScreenBattleInterfaceEmotes::refreshSendMessageButton);
}

void KrScreenBattleInterfaceEmotes::refreshScreen() { unbuilt("KrScreenBattleInterfaceEmotes.refreshScreen"); }
void KrScreenBattleInterfaceEmotes::onEnterFrameTrigger() { unbuilt("KrScreenBattleInterfaceEmotes.onEnterFrameTrigger"); }
void KrScreenBattleInterfaceEmotes::openMe() { unbuilt("KrScreenBattleInterfaceEmotes.openMe"); }
void KrScreenBattleInterfaceEmotes::closeMe() { unbuilt("KrScreenBattleInterfaceEmotes.closeMe"); }
std::string KrScreenBattleInterfaceEmotes::getStatus() const { return unbuilt("KrScreenBattleInterfaceEmotes.getStatus"); }
void KrScreenBattleInterfaceEmotes::emoteClicked(uint32_t) { unbuilt("KrScreenBattleInterfaceEmotes.emoteClicked"); }
void KrScreenBattleInterfaceEmotes::sendChatMessageClicked() { unbuilt("KrScreenBattleInterfaceEmotes.sendChatMessageClicked"); }
void KrScreenBattleInterfaceEmotes::chatEnableClicked() { unbuilt("KrScreenBattleInterfaceEmotes.chatEnableClicked"); }
void KrScreenBattleInterfaceEmotes::chatDisableClicked() { unbuilt("KrScreenBattleInterfaceEmotes.chatDisableClicked"); }
void KrScreenBattleInterfaceEmotes::refreshEmoteButtons() { unbuilt("KrScreenBattleInterfaceEmotes.refreshEmoteButtons"); }
void KrScreenBattleInterfaceEmotes::refreshSendMessageButton() { unbuilt("KrScreenBattleInterfaceEmotes.refreshSendMessageButton"); }
