/*
 * Shows the latest chat line in a single row and lets it fold away, next to a button that opens
 * the campaign chat. A new message sets the text, and `refresh` then decides by the blocked state
 * whether the row is shown. `showLine`, `fold` and `hideLine` follow one another through the one
 * pending call in `_nextStep`.
 */
#include "client/chat/KrMiniChat.h"

#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrMiniChat> KR_MINI_CHAT;

constexpr double SECONDS_SHOWN = 10, SECONDS_OF_MOTION = 0.5, FIRST_HEIGHT = 0.2;
constexpr double SMALLEST_SIZE = 13;
}

KrMiniChat::KrMiniChat() : btnOpenChat(child("btnOpenChat")), btnOpenChat_blocked(child("btnOpenChat_blocked")) {
    generateSingletonClassesPointers();
    btnOpenChat.setContent(externalAssetsM->getAsset("general", "interface_chat"));
    btnOpenChat_blocked.setContent(externalAssetsM->getAsset("general", "interface_chatBlock"));
    for (KrBasicButton* button : {&btnOpenChat, &btnOpenChat_blocked}) button->on(HIT, this, &KrMiniChat::openChatClicked);
    txtMessage.setText("");
    hideLine();
    // There is no line yet, so this only chooses between the two buttons.
    refresh();
}
KrMiniChat::~KrMiniChat() = default;

void KrMiniChat::initialize() {
    KrChatData& chat = *dataM->chatData;
    setVisible(chat.useCampaignChat());
    if (isVisible()) chat.enterChat();
}

void KrMiniChat::openChatClicked() { screensM->addScreen(SCR_CAMPAIGN_CHAT); }

void KrMiniChat::addGlobalChatMessage(uint32_t channelID, uint32_t slot) {
    const KrChatData& chat = *dataM->chatData;
    if (channelID == chat.currentChannelPlayerID) {
        txtMessage.setDefaultFormat({.size = KrChatData::textSize()});
        txtMessage.setMarkup(chat.lineMarkup(*chat.log(channelID).at(slot)));
        TextUtils::shrinkToOneRow(txtMessage, SMALLEST_SIZE); // longer ones are read in the chat
    }
    _hasLine = true;
    refresh(true);
}

void KrMiniChat::refresh(bool animate) {
    const bool isBlocked = dataM->chatData->campaignChatBlocked();
    btnOpenChat.setVisible(!isBlocked);
    btnOpenChat_blocked.setVisible(isBlocked);
    // `_hasLine` outlives the blocking, so the last line comes back when the chat is unblocked.
    if (isBlocked)
        hideLine();
    else if (_hasLine)
        showLine(animate);
}

// The line grows, stays for a while and folds away.

void KrMiniChat::showLine(bool animate) {
    // A pending fold of the line before would cut this one short.
    cancel(_nextStep);
    // Has to be asked before the parts become visible. A line that is still there, even half
    // folded, is set to full height at once instead of growing again.
    const bool grows = animate && !mcMessageBackground.isVisible();
    for (Node* part : line()) {
        stopTweens(*part);
        part->setVisible(true);
        part->setScaleY(grows ? FIRST_HEIGHT : 1);
        if (grows) tween(*part, this).seconds(SECONDS_OF_MOTION).to(SCALE_Y, 1);
    }
    _nextStep = after(SECONDS_SHOWN, this, &KrMiniChat::fold);
}

void KrMiniChat::fold() {
    for (Node* part : line()) tween(*part, this).seconds(SECONDS_OF_MOTION).to(SCALE_Y, 0);
    // Hidden only when the motion is over, 10.5 seconds after the line was shown.
    _nextStep = after(SECONDS_OF_MOTION, this, &KrMiniChat::hideLine);
}

void KrMiniChat::hideLine() {
    cancel(_nextStep);
    for (Node* part : line()) part->setVisible(false);
}
