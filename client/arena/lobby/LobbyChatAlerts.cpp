/*
 * Keeps the stack of chat bubbles in the lobby. addChatAlert() puts a new one at the end of
 * _alerts, sends the oldest away once there are more than four and lets the others move up. A
 * bubble sent away stays in _alerts until step() finds it finished, so the list may hold more than
 * four for a while. refresh() feeds missed alerts through the same path, and a click leaves its
 * target in KrChatData before it asks for the chat.
 */
#include "client/arena/lobby/LobbyChatAlerts.h"

#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/chat/KrChatData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

namespace {
constexpr size_t CHAT_ALERT_MAX = 4;
constexpr double ROOM_BESIDE_BUTTONS = 20;
using Alert = KrMultiplayerLadderChatAlert;
}

LobbyChatAlerts::LobbyChatAlerts(KrScreenMultiPlayerLadder& lobby) : ScreenSubject(lobby, "multiplayerLadder"), lobby(lobby) {
    for (const char* name : {"btnChatRoom", "btnClan", "btnShop", "btnReplays", "mcArenaShopReminder"}) {
        // The x read here counts as the designed one, so this has to run before anything shifts
        // the buttons.
        Node* button = lobby.find(name);
        _buttons.emplace_back(button, button->x());
    }
}

double LobbyChatAlerts::yOfSlot(uint32_t slot) const { return lobby.find("mcChatAlert" + std::to_string(slot) + "Position")->y(); }

void LobbyChatAlerts::showBorders(bool isShown) {
    for (const char* border : {"mcChatAlertBorderTop", "mcChatAlertBorderBottom"}) lobby.find(border)->setVisible(isShown);
}

void LobbyChatAlerts::makeRoomBesideButtons() {
    // Reckoned from the stored x and not from the present one, so repeated calls don't push the
    // buttons further and further left.
    for (const auto& [button, x] : _buttons) button->setX(_alerts.empty() ? x : x - ROOM_BESIDE_BUTTONS);
}

void LobbyChatAlerts::refresh() {
    showBorders(!_alerts.empty());
    makeRoomBesideButtons();
    for (const auto& missed : dataM->chatData->takeMissedAlerts())
        addChatAlert(missed.type, missed.playerID, missed.name, missed.clanID, missed.clanName, missed.mechsPerPlayer);
}

void LobbyChatAlerts::addChatAlert(std::string_view type, uint32_t playerID, std::string_view playerName, uint32_t clanID,
                                   std::string_view clanName, uint32_t mechsPerPlayer) {
    const Alert::Sender sender{playerID, std::string(playerName), clanID, std::string(clanName), mechsPerPlayer};
    soundM->createSound("messagePop");
    // The sound has been played by now, so a repeated message is heard although no new bubble
    // comes. The first bubble that accepts the repeat ends the search.
    if (std::ranges::any_of(_alerts, [&](const Ref<Alert>& shown) { return shown->repeat(type, sender); })) return;
    const auto alert = make<Alert>();
    // Slots count from 1. The first bubble gets slot 1, the fourth slot 4, and a fifth also starts
    // in slot 4 while the others make way.
    const auto slot = uint32_t(std::min(_alerts.size() + 1, CHAT_ALERT_MAX));
    alert->initialize(type, sender, slot);
    alert->setPosition(lobby.find("mcChatAlert" + std::to_string(slot) + "Position")->position());
    lobby.child("mcChatAlertsHolder").operator Container&().addChild(alert);
    _alerts.push_back(alert);
    if (_alerts.size() == 1) makeRoomBesideButtons();

    // Those still on their way out count too: if a sixth comes before step() has dropped the
    // first, gone is 2 and the first is told to disappear() once more.
    const size_t gone = _alerts.size() > CHAT_ALERT_MAX ? _alerts.size() - CHAT_ALERT_MAX : 0;
    for (size_t i = 0; i < gone; ++i) _alerts[i]->disappear();
    // With five bubbles gone is 1, so indexes 1 to 4 go to slots 1 to 4. While nobody has to
    // leave, nobody moves.
    for (size_t i = gone; gone > 0 && i < _alerts.size(); ++i) _alerts[i]->moveTo(uint32_t(i - gone + 1));
    showBorders(true);
    lobby.find("mcChatAlertBorderBottom")->setY(yOfSlot(slot));
}

void LobbyChatAlerts::step() {
    // count_if gives every bubble its tick, where any_of would stop at the first finished one. It
    // walks over a copy, so the walk stays valid even if a tick changes _alerts.
    const auto gone = std::ranges::count_if(
        Alerts(_alerts), [this](const Ref<Alert>& alert) { return alert->step([this](uint32_t slot) { return yOfSlot(slot); }); });
    for (auto left = gone; left > 0; --left) { // they leave in the order in which they came
        _alerts.front()->removeFromParent();
        _alerts.erase(_alerts.begin());
    }
}

void LobbyChatAlerts::removeAll() {
    // The list is empty before the first bubble is taken off, so nothing that this sets off can
    // find a half-cleared one.
    for (const auto& alert : std::exchange(_alerts, {})) alert->removeFromParent();
}

void LobbyChatAlerts::chatAlertClicked(std::string_view type, uint32_t playerID, uint32_t, uint32_t) {
    if (lobby.searchingForBattleInProgress) return screensM->screenConfirmation()->displayQuestionOrNotification("mustExitSearchForBattle");
    if (!lobby.child("btnChatRoom").operator KrBasicButton&().isEnabled()) return;
    KrChatData& chat = *dataM->chatData;
    // At most one of these targets is set. Any other type just leads to the chat.
    if (type == Alert::MESSAGE_REGULAR) chat.goToSpecificPlayerChatPlayerID = playerID;
    if (type == Alert::MESSAGE_CLAN) chat.goToClanChat = dataM->myProfile()->clan->isInClan(); // he may have left it since
    if (type == Alert::BATTLE_INVITATION || type == Alert::CLAN_INVITATION) chat.goToInspectPlayerID = playerID;
    screensM->screenTransitionsManager()->multiplayerChatClicked();
}
