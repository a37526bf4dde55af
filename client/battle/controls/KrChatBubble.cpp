#include "client/battle/controls/KrChatBubble.h"

#include "client/common/Unbuilt.h"

void KrChatBubble::initialize() { unbuilt("KrChatBubble.initialize"); }
void KrChatBubble::showNewMessage(std::string_view) { unbuilt("KrChatBubble.showNewMessage"); }
void KrChatBubble::onEnterFrameTrigger(Point) { unbuilt("KrChatBubble.onEnterFrameTrigger"); }
void KrChatBubble::closeMessage(bool) { unbuilt("KrChatBubble.closeMessage"); }
bool KrChatBubble::messageActive() const { return unbuilt("KrChatBubble.messageActive"); }
