/*
 * Slides a panel with emote buttons and a chat line in and out of the battle's upper bar, and
 * passes on what the player picks. openMe and closeMe start a slide, and the frame trigger carries
 * it to its end and moves _status on. Emotes and lines go to the server or straight to local
 * screens, depending on where the battle is calculated. refreshScreen has to come before any
 * opening, because it creates the buttons that the refresh methods use without a null check.
 */
#include "client/battle/controls/KrScreenBattleInterfaceEmotes.h"

#include "client/account/PlayerAccount.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenBattleInterfaceEmotes> KR_SCREEN_BATTLE_INTERFACE_EMOTES;

// Both are in ticks but are counted in opposite directions: _emoteCooldown climbs to its limit,
// _sendCooldown falls from it to 0.
constexpr uint32_t EMOTE_COOLDOWN = 200, SEND_MESSAGE_COOLDOWN = 60;
constexpr int LONGEST_LINE = 100; // the server cuts off the rest
constexpr double EXIT_Y_POS = -150, SPEED = 0.3, PRESSED_DEPTH = 4;
constexpr uint32_t OWN_BATTLE_PLAYER_ID = 1; // in battles that the client calculates
// The position decides both picture and number: "happy" at index 2 is button 3 and is sent as
// emote 3. The list needs TOTAL_EMOTES entries, since createButtons indexes it up to that count.
constexpr std::string_view EMOTES[]{"welcome", "wellPlayed", "happy", "showOff", "bored", "angry", "tease", "threaten"};
}

KrScreenBattleInterfaceEmotes::KrScreenBattleInterfaceEmotes() {
    for (size_t i = 0; i < TOTAL_EMOTES; ++i) member("btnEmote" + std::to_string(i + 1), _emotes[i]);
    member("btnChatEnable", btnChatEnable);
    member("btnChatDisable", btnChatDisable);
    member("btnSendMessage", btnSendMessage);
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
KrScreenBattleInterfaceEmotes::~KrScreenBattleInterfaceEmotes() = default;

void KrScreenBattleInterfaceEmotes::initialize() {
    KrBaseScreen::initialize();
    txtChatInput.setInput(true);
    txtChatInput.setForbiddenCharacters("<>&");
    txtChatInput.setMaximumLength(LONGEST_LINE);
}

void KrScreenBattleInterfaceEmotes::refreshScreen() {
    // btnSendMessage is the last button that createButtons makes, so if it exists, the others do
    // too and later refreshes reuse them.
    if (!btnSendMessage) createButtons();
    // Starting at the limit makes emotes available at once.
    _emoteCooldown = EMOTE_COOLDOWN;
    _sendCooldown = 0;
    _status = "closed";
    _isToClose = false;
    KrBaseScreen::removeFromParent();
    setY(EXIT_Y_POS);
    txtChatInput.setText("");
    refreshSendMessageButton();
}

void KrScreenBattleInterfaceEmotes::createButtons() {
    for (size_t i = 0; i < TOTAL_EMOTES; ++i) {
        const std::string button = "btnEmote" + std::to_string(i + 1);
        screensM->buttonFactory->createButtonFromSizer(name(), button, "emote");
        // Emote numbers start at 1, which is the range emoteClicked accepts.
        _emotes[i]->initialize(button, uint32_t(i + 1));
        _emotes[i]->setPicture(externalAssetsM->getAsset("general", "emote_" + std::string(EMOTES[i])));
    }
    createButton("btnChatEnable", "pictureI", {.picture = "interface_chatUnBlock"});
    createButton("btnChatDisable", "pictureI", {.picture = "interface_chatBlock"});
    createButton("btnSendMessage", "pictureG", {.picture = "interface_chat"});
}

void KrScreenBattleInterfaceEmotes::removeMe() {
    mcSandClock.stopAt("animOff");
    removeFromParent();
}

// It slides.

void KrScreenBattleInterfaceEmotes::onEnterFrameTrigger() {
    // Counted before the display test, so the emote cooldown also runs while the panel is put
    // away; the slide and _sendCooldown stand still then.
    ++_emoteCooldown;
    if (!isOnDisplay()) return;
    // Equality makes this happen once per cooldown. If the limit is passed while the panel is off
    // the display, openMe sets the buttons and the sand clock instead.
    if (_emoteCooldown == EMOTE_COOLDOWN) {
        refreshEmoteButtons();
        mcSandClock.stopAt("animOff");
    }
    if (_status == "opening") {
        // Each tick covers 30% of the remaining way: -150, -105, -73.5 and so on. Within 1 of the
        // target it jumps to exactly 0; without that jump the comparison below would have to wait
        // for a value the easing only creeps towards.
        setY(y() < -1 ? y() * (1 - SPEED) : 0);
        if (y() == 0) {
            moveTo("mcEmotesHolder");
            _status = "opened";
            // _status must already be "opened" here, otherwise closeMe would just note the wish
            // again.
            if (_isToClose) closeMe();
        }
    } else if (_status == "closing") {
        // The same easing downwards in value: 0, -45, -76.5, until it is within 1 of EXIT_Y_POS
        // and is set to it.
        setY(y() > EXIT_Y_POS + 1 ? y() + (EXIT_Y_POS - y()) * SPEED : EXIT_Y_POS);
        if (y() == EXIT_Y_POS) {
            removeMe();
            _status = "closed";
        }
    }
    if (_sendCooldown > 0 && --_sendCooldown == 0) refreshSendMessageButton();
}

/// While it moves, it lies behind the upper bar.
void KrScreenBattleInterfaceEmotes::moveTo(std::string_view holder) {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (auto* container = top ? dynamic_cast<Container*>(top->getMember(holder)) : nullptr) container->addChild(this);
}

void KrScreenBattleInterfaceEmotes::openMe() {
    if (_status != "closed") return;
    moveTo("mcEmotesAnimationHolder");
    // removeMe stopped the sand clock, so a cooldown that is still running has to show it again.
    mcSandClock.stopAt(_emoteCooldown < EMOTE_COOLDOWN ? "animOn" : "animOff");
    refreshEmoteButtons();
    _status = "opening";
}

void KrScreenBattleInterfaceEmotes::closeMe() {
    // A close during the opening slide is kept until the panel has arrived; in any other state
    // this clears the wish.
    _isToClose = _status == "opening";
    if (_status != "opened") return;
    _status = "closing";
    moveTo("mcEmotesAnimationHolder");
}

// The upper bar's buttons are swapped at once, even if the panel still has to finish opening
// before it can slide away.
void KrScreenBattleInterfaceEmotes::closeWithButton() {
    closeMe();
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    for (const auto& [button, isVisible] : {std::pair("btnEmotesOpen", true), {"btnEmotesClose", false}})
        if (Node* node = top ? top->getMember(button) : nullptr) node->setVisible(isVisible);
}

// What is said.

void KrScreenBattleInterfaceEmotes::emoteClicked(uint32_t emote) {
    // The status test also ignores further clicks while the panel slides away, as nothing here
    // disables the buttons; the next openMe does that from the cooldown set to 0 below.
    if (_status != "opened" || emote < 1 || emote > TOTAL_EMOTES) return;
    if (BattleTypeResolver::isBattleOnServer())
        screensM->tell(SCR_BATTLE, "tauntClicked", emote);
    else
        screensM->tell(SCR_BATTLE, "activateTaunt", OWN_BATTLE_PLAYER_ID, emote);
    _emoteCooldown = 0;
    closeWithButton();
}

void KrScreenBattleInterfaceEmotes::sendChatMessageClicked() {
    if (!isChatAllowed()) return;
    const std::string line = txtChatInput.text();
    // A blank line isn't sent and starts no cooldown, but it still empties the field and closes
    // the panel.
    if (!TextUtils::doesStringOnlyContainsSpaces(line)) {
        if (BattleTypeResolver::isBattleOnServer())
            remoteM->battle->battle_sendMessage(line);
        else
            screensM->tell(SCR_BATTLE_INTERFACE_TOP, "sendMessageSuccess", line, OWN_BATTLE_PLAYER_ID);
        _sendCooldown = SEND_MESSAGE_COOLDOWN;
        refreshSendMessageButton();
    }
    txtChatInput.setText("");
    closeWithButton();
}

// Whether it is allowed.

bool KrScreenBattleInterfaceEmotes::isChatAllowed() const {
    return dataM->playersProfile[dataM->player1PlayerID]->account->allowBattleChatMessages;
}

// One flag governs emotes and chat alike, so both sets of buttons have to be refreshed.
void KrScreenBattleInterfaceEmotes::allowChat(bool allow) {
    dataM->playersProfile[dataM->player1PlayerID]->account->allowBattleChatMessages = allow;
    refreshEmoteButtons();
    refreshSendMessageButton();
}

void KrScreenBattleInterfaceEmotes::refreshEmoteButtons() {
    const bool isReady = isChatAllowed() && _emoteCooldown >= EMOTE_COOLDOWN;
    for (const auto& emote : _emotes) {
        isReady ? emote->enableMe() : emote->disableMe();
        isReady ? emote->deactivatePressedEffect() : emote->activatePressedEffect();
        const Node& sizer = child("mcSizer_" + emote->name());
        // Measured from the sizer, not from the button's present place, so repeated calls don't
        // push it deeper: with the sizer at 50, a locked button is at 54 however often this runs.
        emote->setY(sizer.y() + (isReady ? 0 : PRESSED_DEPTH));
    }
}

void KrScreenBattleInterfaceEmotes::refreshSendMessageButton() {
    const bool isAllowed = isChatAllowed();
    // One of the two is visible at a time, offering the opposite of the present setting.
    btnChatEnable->setVisible(!isAllowed);
    btnChatDisable->setVisible(isAllowed);
    isAllowed&& _sendCooldown == 0 ? btnSendMessage->enableMe() : btnSendMessage->disableMe();
}
