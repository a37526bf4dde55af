#include "localserver/battle/LiveBattle.h"

#include "localserver/ClientLink.h"
#include "localserver/battle/BattleTactics.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double GRACE = 2; // between the notice and the end of a turn

double now() { return Loop::current().now() / 1000; }

/// How long clients show a call before they come to the next.
double secondsToShow(std::string_view call) {
    if (call == "KRV_BATTLE_FIRE_WEAPON" || call == "KRV_BATTLE_CHARGE" || call == "KRV_BATTLE_HARPOON" || call == "KRV_BATTLE_TELEPORT")
        return 3;
    if (call == "KRV_BATTLE_ENERGY_REGENERATION" || call == "KRV_BATTLE_TIMER_ENDED") return 0.2;
    return 2;
}

std::string_view messageFor(Battle::Refusal refusal) {
    using Refusal = Battle::Refusal;
    switch (refusal) {
    case Refusal::None:
        break;
    case Refusal::NotYourTurn:
        return "KRV_BATTLE_ERROR_NOT_YOUR_TURN";
    case Refusal::NotInRange:
        return "KRV_BATTLE_ERROR_WEAPON_NOT_IN_RANGE";
    case Refusal::NotAllowed:
        return "KRV_BATTLE_ERROR_FIRE_NOT_ALLOWED";
    case Refusal::NoUsesLeft:
        return "KRV_BATTLE_ERROR_WEAPON_HAS_NO_USES_LEFT";
    case Refusal::NotEnoughResources:
        return "KRV_BATTLE_ERROR_NOT_ENOUGH_RESOURCES";
    case Refusal::NoShield:
        return "KRV_BATTLE_ERROR_INVALID_SHIELD_REQUEST";
    case Refusal::NoSuchItem:
        return "KRV_BATTLE_ERROR_INVALID_EQUIPMENT_ID";
    }
    return "";
}
}

LiveBattle::LiveBattle(std::array<Weak<ClientLink>, 2> clients) : _clients(std::move(clients)), _isComputer{!_clients[0], !_clients[1]} {
    for (size_t side = 0; side < _clients.size(); ++side) {
        const Ref<ClientLink> fighter = client(side);
        if (!fighter) continue;
        if (const Ref<LiveBattle> earlier = fighter->battle) earlier->surrender(*fighter);
        fighter->battle = this;
    }
}

bool LiveBattle::has(const ClientLink& client) const { return sideOf(client) != NOBODY; }

size_t LiveBattle::sideOf(const ClientLink& client) const {
    for (size_t side = 0; side < _clients.size(); ++side)
        if (_clients[side].get() == &client) return side;
    return NOBODY;
}

void LiveBattle::send(size_t side, std::string_view name, Value message) {
    if (const Ref<ClientLink> link = client(side)) link->send(name, std::move(message));
}

void LiveBattle::sendNumbered(size_t side, std::string_view name, Value message) {
    message.set("totalCalls", ++_calls.at(side));
    if (_battle && !message.has("syncData")) message.set("syncData", _battle->state());
    send(side, name, std::move(message));
}

// From call to call.

void LiveBattle::prepare(Battle battle) { _battle.emplace(std::move(battle)); }

void LiveBattle::play(Pace pace) {
    _pace = pace;
    _shownUntil = now() + pace.opening;
    goOn();
}

void LiveBattle::act(ClientLink& client, const TurnAction& action) {
    if (!_battle || _isOver) return;
    const Battle::Refusal refusal = _battle->act(sideOf(client), action);
    if (refusal != Battle::Refusal::None) return client.send(messageFor(refusal));
    goOn();
}

/// Tells what has happened, and waits for whoever has the turn.
void LiveBattle::goOn() {
    _shownUntil = std::max(_shownUntil, now());
    for (const Battle::Call& call : _battle->takeCalls()) {
        happened(call);
        for (size_t side = 0; side < _clients.size(); ++side) sendNumbered(side, call.name, call.fields);
        _shownUntil += _pace.patience * secondsToShow(call.name);
    }
    if (_battle->isOver()) return finish(_battle->winner());
    waitForCurrent();
}

void LiveBattle::waitForCurrent() {
    const double shown = std::max(_shownUntil - now(), 0.0);
    if (_isComputer.at(_battle->current())) {
        cancel(_computer);
        _computer = after(shown + _pace.patience * (0.5 + chance()), this, &LiveBattle::actForComputer);
    }
    if (_battle->turn() == _turn) return;
    const int32_t before = std::exchange(_turn, _battle->turn());
    cancel(_clock);
    if (_pace.turn <= 0) return;
    // Clients take what they show before a turn off its clock, all but two seconds. The first turn has its whole time, and so has the one
    // after an opponent's that was over at once, since he was too hot.
    const bool isWhole = _turn == 1 || _turn > before + 1;
    countDown(_pace.turn + (_turn == 1 ? _pace.moreInFirstTurn : 0) + (isWhole ? shown + 1 : 2), [this] { timeIsUp(); });
}

/// Clients' clocks go on while the machine sleeps. If this one stood still, they would wait for a turn's end until they took the link for
/// dead.
void LiveBattle::countDown(double seconds, Loop::Work work) {
    constexpr double STEP = 1;
    cancel(_clock);
    if (seconds <= STEP) return void(_clock = after(seconds, this, std::move(work)));
    _clock = after(STEP, this, [=, this, since = Loop::current().date()] {
        const double passed = (Loop::current().date() - since) / 1000; // less where somebody has set the machine's clock back
        countDown(seconds - std::max(passed, STEP), work);
    });
}

void LiveBattle::actForComputer() {
    _computer = 0;
    if (_isOver || !isComputerAwake()) return;
    const size_t side = _battle->current();
    if (_battle->act(side, chooseAction(*_battle)) != Battle::Refusal::None) _battle->act(side, {});
    goOn();
}

/// A computer that is about to act has only slept with the machine.
void LiveBattle::timeIsUp() {
    if (_isOver) return;
    if (_computer) return countDown(1, [this] { timeIsUp(); });
    send(_battle->current(), "KRV_BATTLE_TIMER_NOTICE", Value::object());
    _clock = after(GRACE, this, [this, turn = _turn] {
        if (_isOver || _battle->turn() != turn) return;
        _battle->timeIsUp();
        goOn();
    });
}

std::function<void()> LiveBattle::remember() {
    return [self = Ref<LiveBattle>(this), battle = _battle, calls = _calls, turn = _turn, isOver = _isOver] {
        if (battle) self->_battle.emplace(*battle);
        self->_calls = calls;
        self->_turn = turn;
        self->_isOver = isOver;
        for (size_t side = 0; side < self->_clients.size(); ++side)
            if (const Ref<ClientLink> fighter = self->client(side); fighter && !isOver) fighter->battle = self;
    };
}

// The end.

void LiveBattle::surrender(ClientLink& client) {
    if (const size_t side = sideOf(client); side != NOBODY) finish(1 - side, side);
}

void LiveBattle::callOff() {
    end([this] { calledOff(); });
}

void LiveBattle::finish(size_t winner, size_t quitter) {
    end([=, this] { ended(winner, quitter); });
}

void LiveBattle::end(const std::function<void()>& tell) {
    if (std::exchange(_isOver, true)) return;
    cancel(_computer);
    cancel(_clock);
    tell();
    for (size_t side = 0; side < _clients.size(); ++side)
        if (const Ref<ClientLink> fighter = client(side); fighter && fighter->battle == this) fighter->battle = nullptr;
}
