/*
 * Animates one chat bubble and words its tooltip. Ticks come in through step(), which first scales
 * the bubble and then moves it towards the place of its target slot, the two running side by side
 * without waiting for each other. Target slot 0 means that it is leaving. A touch shows the
 * tooltip, and a click hands the type and the sender's data on to the lobby screen.
 */
#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"

#include "client/items/ItemRarityResolver.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/text/Markup.h"

namespace {
const ClipClass<KrMultiplayerLadderChatAlert> KR_MULTIPLAYER_LADDER_CHAT_ALERT;

// Growing by 0.2 from 0.2, the scale is seen at 1.2 for a tick, then passes LARGEST with 1.4 and
// is set to 1 in the same call, so the bubble swells a little before it settles.
constexpr double SMALLEST = 0.2, LARGEST = 1.3, GROWS = 0.2;
constexpr double STEP_OF_WAY_LEFT = 0.3, REACHED = 0.5;
}

KrMultiplayerLadderChatAlert::KrMultiplayerLadderChatAlert() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("multiplayerChatAlert");
    mcMouseOver.setVisible(false);
}

void KrMultiplayerLadderChatAlert::initialize(std::string_view type, const Sender& sender, uint32_t slot) {
    _type = type;
    _sender = sender;
    _currentSlot = _targetSlot = slot;
    stopAt(type);
    setScale(SMALLEST);
}

bool KrMultiplayerLadderChatAlert::repeat(std::string_view type, const Sender& sender) {
    const bool isInvitation = type == BATTLE_INVITATION || type == CLAN_INVITATION;
    // One that is leaving has target slot 0 and isn't revived. Chat messages are refused too,
    // whoever sent them.
    if (!isInvitation || type != _type || sender.playerID != _sender.playerID || _targetSlot == 0) return false;
    _sender = sender;
    _animationStatus = Animation::Appear;
    setScale(SMALLEST);
    return true;
}

// Touches.

std::string KrMultiplayerLadderChatAlert::text() const {
    const std::string colour = colourTag(ItemRarityResolver::COLOR_LEGENDARY_ITEM);
    const std::string player = escapeMarkup(_sender.playerName);
    if (_type == CLAN_INVITATION)
        return TextChanges::fillText(
            getScreenText(_type),
            {{"%COLOR1%", colour}, {"%NAME1%", player}, {"%COLOR2%", colour}, {"%NAME2%", escapeMarkup(_sender.clanName)}});
    std::string name(MESSAGE_REGULAR);
    if (_type == BATTLE_INVITATION) {
        // Two mechs each give the text key "battleInvitation2V2".
        const std::string mechs = std::to_string(_sender.mechsPerPlayer);
        name = _type + mechs + "V" + mechs;
    }
    return TextChanges::fillText(getScreenText(name), {{"%COLOR%", colour}, {"%NAME%", player}});
}

void KrMultiplayerLadderChatAlert::mouseHitAreaMouseOverSub() {
    mcMouseOver.setVisible(true);
    tooltip->showToolTip("regularText", text());
}

void KrMultiplayerLadderChatAlert::mouseHitAreaClickedSub() {
    mcMouseOver.setVisible(false);
    screensM->tell(SCR_MULTIPLAYER_LADDER, "chatAlertClicked", _type, _sender.playerID, _sender.clanID, _sender.mechsPerPlayer);
}

// Ticks.

void KrMultiplayerLadderChatAlert::disappear() {
    _targetSlot = 0;
    _animationStatus = Animation::Disappear;
}

void KrMultiplayerLadderChatAlert::animate() {
    if (tooltip->currentTooltipType.empty()) mcMouseOver.setVisible(false); // the finger has gone
    if (_animationStatus == Animation::Appear) {
        setScale(scaleX() + GROWS);
        if (scaleX() < LARGEST) return;
        setScale(1);
        _animationStatus = Animation::None;
    } else if (_animationStatus == Animation::Disappear) {
        // Stopping at 0 keeps the scale from turning negative, which would mirror the bubble.
        setScale(std::max(scaleX() - GROWS, 0.0));
        if (scaleX() >= SMALLEST) return;
        setVisible(false);
        _animationStatus = Animation::None;
    }
}

// Each tick covers 0.3 of the way left, so 10 pixels shrink to 7 and then to 4.9, until at most
// half a pixel is left and it snaps into place. Only then does the current slot catch up, which
// ends the calls from step().
bool KrMultiplayerLadderChatAlert::moveTowards(double target) {
    const double way = y() - target;
    if (std::abs(way) > REACHED) {
        moveBy(0, -STEP_OF_WAY_LEFT * way);
        return false;
    }
    setY(target);
    _currentSlot = _targetSlot;
    return _targetSlot == 0;
}
