/*
 * Runs the choice of mechs before a battle, from the opponent's list to the closing of the screen.
 * prepare sets up the buttons, begin clears the last round, and startPickMechFlow starts the
 * countdown and has the first opponent shown; opponentIsShown then moves the mechs into their
 * buttons. Presses come back through selectionUpdate, which keeps the list of picked slots and
 * shows the ready button when it is full. mechsPickedCloseScreen replaces that list with the
 * choice in the battle data and sends first the unpicked, then the picked mechs away.
 */
#include "client/battle/versus/VersusPicking.h"

#include "client/battle/BattleState.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/versus/KrVSCenterInterface.h"
#include "client/battle/versus/KrVSPickMechInterface.h"
#include "client/battle/versus/VersusFrame.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"

namespace {
constexpr uint32_t MAX_MECHS = 2; // to pick
constexpr uint32_t SLOTS[]{1, 2, 3}, SIDES[]{1, 2};
constexpr double PICK_MECH_SCALE = 0.3;
constexpr double PICK_MECH_BUTTON_X_JUMP = 500; // how far outside the buttons wait
constexpr double OPPONENT_OUT_DISTANCE = 450;
constexpr uint32_t SECONDS_TO_PICK = 30;
constexpr std::string_view BEGINNING = "the beginning of the battle";

constexpr double READY_SECONDS = 0.25, MOVE_SECONDS = 0.35, OUT_SECONDS = 0.25;
constexpr double PICKED_LEAVE_AFTER = 2.7, CLOSE_AFTER = 3.1;

// The slots of a side follow each other by 0.1 s, and side 2 starts 0.3 s after side 1: its slot 3
// waits 0.2 + 0.3 = 0.5 s.
double moveDelay(uint32_t side, uint32_t slot) { return 0.1 * (slot - 1) + 0.3 * (side - 1); }
}

VersusPicking::VersusPicking(KrScreenVS& screen)
    : VersusSubject(screen), centre(screen.child("mcVSCenterInterface")), btnReady(screen.child("btnReady")) {}
VersusPicking::~VersusPicking() = default;

KrVSPickMechInterface& VersusPicking::button(uint32_t side, uint32_t slot) const {
    return screen.child("player" + std::to_string(side) + "PickMech" + std::to_string(slot) + "Button");
}

void VersusPicking::prepare() {
    btnReady.setText(getScreenText("ready"));
    btnReady.addListener(HIT, Callback(&screen, this, &VersusPicking::pickMechsReadyClicked));
    for (const uint32_t side : SIDES) {
        for (const uint32_t slot : SLOTS) {
            KrVSPickMechInterface& place = button(side, slot);
            // The designed place is noted before the button is moved out to wait. A second call of
            // prepare would note the waiting place instead, and the buttons would never come in.
            _pickMechPositions[{side, slot}] = place.position();
            place.moveBy(outwards(side) * PICK_MECH_BUTTON_X_JUMP, 0);
            if (side == 1)
                place.initialize(slot, true, false, onEach(*this, &VersusPicking::selectionUpdate));
            else
                place.initialize();
        }
    }
}

void VersusPicking::begin() {
    _opponentMechStructures.clear();
    _pickMechs = _arena3v3Preview = false;
    btnReady.setVisible(false);
}

// From the server's word to the choice.

void VersusPicking::startPickMechFlow(const std::vector<Ref<KrMechStructure>>& opponentMechs) {
    _opponentMechStructures = opponentMechs;
    screen.isOpponentFound = _pickMechs = true;
    _pickMechsSecondsLeft = SECONDS_TO_PICK;
    _pickMechsEnd = Loop::current().date() + 1000. * SECONDS_TO_PICK;
    _pickMechsTimer = make<Timer>(1000);
    _pickMechsTimer->addListener("timer", Callback(&screen, this, &VersusPicking::onPickMechsTimerTrigger));
    _pickMechsTimer->start();
    if (screen.isOnline()) screen.mechs->slideFakeMechOut(true);
    // at(0) throws on an empty list, so at least one opposing mech has to be given.
    screen.showOpponent(_opponentMechStructures.at(0), KrMechStructure::ITEM_TYPE_ITEM_ID);
}

/// The server counts on while the device sleeps. It begins the battle when the time is over, whoever has picked.
void VersusPicking::onPickMechsTimerTrigger() {
    const double left = std::round((_pickMechsEnd - Loop::current().date()) / 1000);
    // The smaller of two counts wins. With 20 left and 12 s asleep the date says 8, so min(19, 8)
    // shows 8; if the date still says 20, the clock goes on to 19. It falls by at least one a
    // tick, and the timer is gone at 0, so the subtraction doesn't wrap.
    _pickMechsSecondsLeft = std::min(_pickMechsSecondsLeft - 1, uint32_t(std::max(left, 0.)));
    centre.updateClock(_pickMechsSecondsLeft);
    if (_pickMechsSecondsLeft > 0) return;
    centre.pickMechsTimeEnded();
    removePickMechsTimer();
    // Has to follow removePickMechsTimer, which reports the same thing as arrived and would end
    // this wait at once.
    KrRemoteManager::gi()->openRequests->await(BEGINNING);
}

void VersusPicking::removePickMechsTimer() {
    // The member is emptied first, so a second call finds nothing to stop. The local reference
    // holds the timer until stop is done, even when its own tick led here.
    if (const auto timer = std::exchange(_pickMechsTimer, nullptr)) timer->stop();
    KrRemoteManager::gi()->openRequests->arrived(BEGINNING);
}

void VersusPicking::opponentIsShown() { _pickMechs ? startPickingMechsProcedure() : startArena3v3PreviewProcedure(); }

Ref<KrMechStructure> VersusPicking::getMechStructure(uint32_t side, uint32_t slot) const {
    if (side == 1) return dataM->playersData[dataM->player1PlayerID]->mechStructures[slot];
    // While picking, side 2 comes from the list that startPickMechFlow was given, which counts
    // from 0. Otherwise both sides are looked up by slot in the players' data.
    if (!_pickMechs) return dataM->playersData[dataM->player2PlayerID]->mechStructures[slot];
    return slot <= _opponentMechStructures.size() ? _opponentMechStructures[slot - 1] : nullptr;
}

std::vector<uint32_t> VersusPicking::getReadyForBattleMechIDs(uint32_t side) const {
    std::vector<uint32_t> ready;
    for (const uint32_t slot : SLOTS)
        if (slot <= dataM->mechSettings->battleMaxMechs && PlayerMechs::isMechStructureReadyForBattle(getMechStructure(side, slot)))
            ready.push_back(slot);
    return ready;
}

void VersusPicking::startPickingMechsProcedure() {
    screen.frame->showChampions();
    for (const uint32_t side : SIDES)
        if (const auto ready = getReadyForBattleMechIDs(side); ready.size() != 1) createRestOfPickMechs(side, ready);
    _selectedMechSlots.clear();
    _sentMechSlots.clear();
    // Sets the counter back to 0, so it has to come before any slot is picked below.
    if (!_arena3v3Preview) centre.showPickMechInterface(MAX_MECHS);
    screen.btnCancel->setVisible(false);
    screen.mcBackground_top.find("mcBackBackground")->setVisible(true);
    if (getReadyForBattleMechIDs(1).size() != screen.mechsPerPlayer) return;
    // False stands for a press on a slot that isn't picked yet, so this goes the same way as a tap
    // and also updates the counter and the ready button.
    for (uint32_t slot = 1; slot <= screen.mechsPerPlayer; ++slot) selectionUpdate(slot, false);
}

/// Three against three leaves nothing to choose.
void VersusPicking::startArena3v3PreviewProcedure() {
    startPickingMechsProcedure();
    for (const uint32_t side : SIDES)
        for (const uint32_t slot : SLOTS) button(side, slot).setSelected(true);
    // Comes after setSelected, which enables the buttons again.
    for (const uint32_t slot : SLOTS) button(1, slot).disableMe();
    constexpr double SECONDS = 0.1;
    screen.step(SECONDS, [this] { mechsPickedCloseScreen(); });
}

// Into the buttons.

void VersusPicking::createRestOfPickMechs(uint32_t side, const std::vector<uint32_t>& readySlots) {
    constexpr double OUTSIDE_X[]{-100, 900};
    // The opponent's list names items by their database number, players' data by the number of the
    // player's own item.
    const auto type = side == 2 && _pickMechs ? KrMechStructure::ITEM_TYPE_ITEM_ID : KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID;
    for (size_t i = 1; i < readySlots.size(); ++i) {
        const uint32_t slot = readySlots[i];
        // Built small from the start, unlike the first mech, which is built in full size and
        // shrunk on its way.
        screen.mechs->create(side, slot, *getMechStructure(side, slot), type, PICK_MECH_SCALE, [=, this](KrMechView& view) {
            view.resetYPos();
            if (side == 2) VersusMechs::mirror(view);
            view.setX(OUTSIDE_X[side - 1]);
            view.moveBy(0, _pickMechPositions[{side, slot}].y);
            screen.mechs->holder(side).addChild(&view);
            // The mech is in its holder by now; without a parent there, movePickMech would turn
            // back at once.
            movePickMech(side, slot);
            movePickMechButton(side, slot);
        });
    }
    for (const uint32_t either : SIDES) { // again for the second side, with the same places and times
        movePickMech(either, 1);
        movePickMechButton(either, 1);
    }
}

void VersusPicking::movePickMech(uint32_t side, uint32_t slot) {
    const auto view = screen.mechs->view(side, slot);
    // Also turns back for a picture that isn't built yet, as it has no parent.
    if (!view || view->parent() != &screen.mechs->holder(side)) return; // it stands in its button already
    const Point target = _pickMechPositions[{side, slot}];
    // Slot 1 shrinks from full size to 0.3. The others were built at 0.3 already, so their own
    // scale ends at 1.
    const double scale = slot == 1 ? PICK_MECH_SCALE : 1;
    auto way = move(*view).seconds(MOVE_SECONDS).delay(moveDelay(side, slot)).to(X, target.x);
    // The sign keeps the opponent mirrored while it shrinks.
    way.to(SCALE_X, -outwards(side) * scale).to(SCALE_Y, scale);
    // The first mech also has to change its height, while the others were set to theirs when
    // built. With 200 from its centre to its feet and a target at 300, it goes to 300 - 0.3 * 200
    // = 240.
    if (slot == 1) way.to(Y, target.y - PICK_MECH_SCALE * view->getSizerHeightFromCenterToBottom());
    way.then([=, this] { moveMechToPickMechInterfaceCompleted(side, slot); });
}

void VersusPicking::moveMechToPickMechInterfaceCompleted(uint32_t side, uint32_t slot) {
    const auto view = screen.mechs->view(side, slot);
    if (!view) return;
    // The opponent's button has a mirrored holder, so the mech's own mirroring has to go, or the
    // two would cancel out and turn it round.
    view->setScaleX(std::abs(view->scaleX()));
    // From here on its place is counted within the button. It then moves, leaves and is hidden
    // together with it.
    view->setX(0);
    view->resetYPos();
    button(side, slot).mcMechHolder.addChild(view);
}

void VersusPicking::movePickMechButton(uint32_t side, uint32_t slot) {
    // Same time and delay as the mech of this slot, so both arrive together.
    move(button(side, slot)).seconds(MOVE_SECONDS).delay(moveDelay(side, slot)).to(X, _pickMechPositions[{side, slot}].x);
}

// The player's choice.

void VersusPicking::selectionUpdate(uint32_t slot, bool currentlySelected) {
    KrScreensManager::gi()->touchDispatch->ignoreSecondTap(); // it would take the choice back
    const auto picked = std::ranges::find(_selectedMechSlots, slot);
    // The button's state and the list have to agree, or the press is ignored. A third pick changes
    // nothing while two are in the list; one of them has to be given back first. The list keeps
    // the order of picking: 3, then 1, gives {3, 1}.
    if (picked != _selectedMechSlots.end() && currentlySelected) {
        _selectedMechSlots.erase(picked);
        button(1, slot).setSelected(false);
    } else if (picked == _selectedMechSlots.end() && !currentlySelected && _selectedMechSlots.size() < MAX_MECHS) {
        _selectedMechSlots.push_back(slot);
        button(1, slot).setSelected(true);
    }
    if (!_arena3v3Preview) centre.updateMechsSelected(_selectedMechSlots.size());
    if (!_arena3v3Preview && _selectedMechSlots.size() == MAX_MECHS)
        showReadyButton();
    else
        hideReadyButton();
}

void VersusPicking::showReadyButton() {
    // Stops a hide that is still running; its end would make the button invisible again after it
    // was shown.
    stopTweens(btnReady);
    btnReady.enableMe();
    btnReady.setVisible(true);
    move(btnReady).seconds(READY_SECONDS).ease(Ease::backOut).from(SCALE, 0).to(SCALE, 1);
}

void VersusPicking::hideReadyButton() {
    stopTweens(btnReady);
    // Disabled at once, not when it has shrunk, so it takes no second press on the way. Callers
    // also read isEnabled to see whether there is still something to hide.
    btnReady.disableMe();
    move(btnReady).seconds(READY_SECONDS).to(SCALE, 0).then([this] { btnReady.setVisible(false); });
}

/// The server hears what is picked now, whatever is changed while the button goes.
void VersusPicking::pickMechsReadyClicked() {
    hideReadyButton();
    // Kept for notifyMechSelectionConfirmed, which compares it with the list as it is by then. The
    // step below carries a copy of its own for the 0.2 s it waits.
    _sentMechSlots = _selectedMechSlots;
    constexpr double SECONDS = 0.2;
    screen.step(SECONDS, [this, picked = _sentMechSlots] { dataM->battleState->pickMechs(picked); });
}

/// The button stays for whoever has picked others since.
void VersusPicking::notifyMechSelectionConfirmed() {
    if (_selectedMechSlots == _sentMechSlots) btnReady.disableMe();
}

// The server's choice.

void VersusPicking::mechsPickedCloseScreen() {
    if (!_arena3v3Preview) {
        // Also ends the wait for the beginning of the battle, if the countdown had run out before.
        removePickMechsTimer();
        for (const uint32_t slot : SLOTS) {
            // Before disableMe, as setSelected enables the buttons again. The battle data must
            // hold the choice of both sides by now, since isChosen reads it.
            button(1, slot).setSelected(isChosen(1, slot)); // what the server has, whatever was tapped since
            button(1, slot).disableMe();
            if (isChosen(2, slot)) button(2, slot).setSelected(true);
        }
        // The unpicked ones go now, the picked ones stay in view until 2.7 s, and the screen is
        // told to close at 3.1 s.
        hideMechs(false);
    }
    screen.step(PICKED_LEAVE_AFTER, [this] { hideMechs(true); });
    screen.step(CLOSE_AFTER, [this] { screen.opponentFoundCloseScreen(); });
    if (btnReady.isEnabled()) hideReadyButton();
}

bool VersusPicking::isChosen(uint32_t side, uint32_t slot) const {
    if (_arena3v3Preview) return true;
    const BattleData& battle = dataM->battleState->battleData;
    const auto& chosen = side == 1 ? battle.player1.chosenMechIDs : battle.player2.chosenMechIDs;
    return std::ranges::find(chosen, slot) != chosen.end();
}

void VersusPicking::hideMechs(bool picked) {
    constexpr double PAUSE = 0.2;
    // One delay runs on through both sides. With slots 1 and 2 picked out of three on each side,
    // the unpicked leave at 0.2 and 0.4 s, and later the picked at 0, 0.2, 0.4 and 0.6 s after
    // their call.
    double delay = picked ? 0 : PAUSE;
    for (const uint32_t side : SIDES) {
        if (_arena3v3Preview) delay = 0; // both sides together
        for (const uint32_t slot : SLOTS) {
            if (slot > dataM->mechSettings->battleMaxMechs || isChosen(side, slot) != picked) continue;
            movePickMechOutOfScreen(side, slot, delay);
            delay += PAUSE;
        }
    }
}

void VersusPicking::leaveWithoutBattle() {
    // Otherwise the countdown would go on and, at its end, wait for a battle that doesn't come.
    removePickMechsTimer();
    if (btnReady.isEnabled()) hideReadyButton();
    for (const uint32_t side : SIDES) {
        // No choice is looked at here: all places of both sides leave at the same moment.
        for (const uint32_t slot : SLOTS) movePickMechOutOfScreen(side, slot, 0);
    }
}

void VersusPicking::movePickMechOutOfScreen(uint32_t side, uint32_t slot, double delay) {
    KrVSPickMechInterface& leaving = button(side, slot);
    const double distance = side == 1 ? MECH_X_DISTANCE : OPPONENT_OUT_DISTANCE;
    // A relative move, so it starts from wherever the button is. The mech inside goes along, and
    // the button is hidden once it is out.
    move(leaving).seconds(OUT_SECONDS).delay(delay).by(X, outwards(side) * distance).then([&leaving] { leaving.setVisible(false); });
}
