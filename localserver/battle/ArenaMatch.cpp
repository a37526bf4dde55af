#include "localserver/battle/ArenaMatch.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Quests.h"
#include "localserver/battle/ArenaTactics.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/ReplayArchive.h"
#include "localserver/players/WinRewards.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"
#include "runtime/value/SecureRandom.h"

namespace {
constexpr uint32_t MECHS_TO_CHOOSE_FROM = 3, MECHS_TO_PICK = 2;
constexpr double SECONDS_TO_PICK = 31; // the clients' clocks show one less
constexpr double SECONDS_IN_TURN = 30, MORE_IN_FIRST_TURN = 5;
constexpr double GRACE = 2; // between the notice and the end of a turn
constexpr double SECONDS_OF_OPENING = 3.5;
constexpr size_t NOBODY = 2;

double now() { return Loop::current().now() / 1000; }

/// How long clients show a call before they come to the next.
double secondsToShow(std::string_view call) {
    if (call == "KRV_BATTLE_FIRE_WEAPON" || call == "KRV_BATTLE_CHARGE" || call == "KRV_BATTLE_HARPOON" || call == "KRV_BATTLE_TELEPORT")
        return 3;
    if (call == "KRV_BATTLE_ENERGY_REGENERATION" || call == "KRV_BATTLE_TIMER_ENDED") return 0.2;
    return 2;
}
}

ArenaMatch::ArenaMatch(LocalServer& server, Contestant one, Contestant other, uint32_t mechsPerPlayer)
    : _server(server), _sides{std::move(one), std::move(other)}, _mechsPerPlayer(mechsPerPlayer), _id(randomUuid()) {
    if (chance(2)) std::swap(_sides[0], _sides[1]);
}
ArenaMatch::~ArenaMatch() = default;

bool ArenaMatch::has(const ClientLink& client) const { return sideOf(client) != NOBODY; }

size_t ArenaMatch::sideOf(const ClientLink& client) const {
    for (size_t side = 0; side < _sides.size(); ++side)
        if (_sides[side].link.get() == &client) return side;
    return NOBODY;
}

void ArenaMatch::send(size_t side, std::string_view name, Value message) {
    if (const Ref<ClientLink> link = _sides.at(side).link.get()) link->send(name, std::move(message));
}

void ArenaMatch::sendNumbered(std::string_view name, const Value& message) {
    Value numbered = message;
    numbered.set("totalCalls", ++_calls);
    for (size_t side = 0; side < _sides.size(); ++side) send(side, name, numbered);
}

void ArenaMatch::later(double seconds, void (ArenaMatch::*step)()) {
    cancel(_step);
    _step = after(seconds, this, step);
}

// Which mechs fight.

void ArenaMatch::start() {
    if (_mechsPerPlayer != MECHS_TO_PICK) return begin();
    for (size_t side = 0; side < _sides.size(); ++side) {
        const ArenaPlayer& opponent = _sides[1 - side].player;
        send(side, "KRV_BATTLE_START_PICK_MECHS",
             Value::object({{"status", true}, {"battleID", _id}, {"opponentMechs", opponent.pictures()}}));
        if (!_sides[side].player.account) after(3 + 5 * chance(), this, [this, side] { choose(side); });
    }
    later(SECONDS_TO_PICK, &ArenaMatch::begin);
}

void ArenaMatch::pick(ClientLink& client, const Value& mechs) {
    Contestant& contestant = _sides.at(sideOf(client));
    std::vector<uint32_t> chosen;
    for (const Value& mech : mechs.items()) {
        const uint32_t number = mech.toUint();
        if (number < 1 || number > MECHS_TO_CHOOSE_FROM || std::ranges::count(chosen, number) || !contestant.player.isReady(number)) break;
        chosen.push_back(number);
    }
    const bool isValid = !_battle && chosen.size() == MECHS_TO_PICK && chosen.size() == mechs.size();
    client.send("KRV_BATTLE_PICK_MECHS", Value::object({{"status", isValid}, {"error", isValid ? "" : "these mechs can't be picked"}}));
    if (!isValid) return;
    contestant.chosenMechs = chosen;
    contestant.hasPicked = true;
    if (std::ranges::all_of(_sides, &Contestant::hasPicked)) later(0.5, &ArenaMatch::begin);
}

void ArenaMatch::choose(size_t side) {
    Contestant& contestant = _sides.at(side);
    contestant.chosenMechs = {1, 2 + uint32_t(chance(2))};
    contestant.hasPicked = true;
    if (!_battle && std::ranges::all_of(_sides, &Contestant::hasPicked)) later(0.5, &ArenaMatch::begin);
}

// The battle.

void ArenaMatch::begin() {
    if (_battle || _isOver) return;
    std::array<std::vector<ArenaMech>, 2> fighters;
    for (size_t side = 0; side < _sides.size(); ++side) {
        Contestant& contestant = _sides[side];
        for (uint32_t mech = 1; mech <= MECHS_TO_CHOOSE_FROM && contestant.chosenMechs.size() < _mechsPerPlayer; ++mech)
            if (!std::ranges::count(contestant.chosenMechs, mech) && contestant.player.isReady(mech))
                contestant.chosenMechs.push_back(mech);
        for (const uint32_t mech : contestant.chosenMechs) fighters[side].emplace_back(contestant.player.items(mech));
    }
    _battle.emplace(ArenaBattle::somewhere(std::move(fighters[0]), std::move(fighters[1])));
    _replay.begin(*_battle);

    const auto recordOf = [&](size_t side) {
        Value record = _sides[side].player.record();
        record.set("currentStep", _battle->side(side).step);
        record.set("rankingListPosition", placeOf(_sides[side].player.id, _server));
        Value chosen = Value::list();
        for (const uint32_t mech : _sides[side].chosenMechs) chosen.add(mech);
        record.set("chosenMechIDs", chosen);
        return record;
    };
    for (size_t side = 0; side < _sides.size(); ++side)
        send(side, "KRV_BATTLE_STARTING_BATTLE",
             Value::object({{"status", true},
                            {"battleID", _id},
                            {"myPlayerNumber", uint32_t(side + 1)},
                            {"myRankingListPosition", placeOf(_sides[side].player.id, _server)},
                            {"player", recordOf(side)},
                            {"opponent", recordOf(1 - side)},
                            {"opponentInventory", _sides[1 - side].player.inventory()},
                            {"map", Value::object({{"stepsTotal", _battle->steps()}})},
                            {"general", Value::object({{"secondsInTurn", SECONDS_IN_TURN}, {"firstTurnSecondsAddon", MORE_IN_FIRST_TURN}})},
                            {"syncData", _battle->state()}}));
    _shownUntil = now() + SECONDS_OF_OPENING + (_mechsPerPlayer > 1 ? 1 : 0);
    play();
}

void ArenaMatch::act(ClientLink& client, const ArenaAction& action) {
    if (!_battle || _isOver) return;
    using Refusal = ArenaBattle::Refusal;
    switch (_battle->act(sideOf(client), action)) {
    case Refusal::None:
        return play();
    case Refusal::NotYourTurn:
        return client.send("KRV_BATTLE_ERROR_NOT_YOUR_TURN");
    case Refusal::NotInRange:
        return client.send("KRV_BATTLE_ERROR_WEAPON_NOT_IN_RANGE");
    case Refusal::NotAllowed:
        return client.send("KRV_BATTLE_ERROR_FIRE_NOT_ALLOWED");
    case Refusal::NoUsesLeft:
        return client.send("KRV_BATTLE_ERROR_WEAPON_HAS_NO_USES_LEFT");
    case Refusal::NotEnoughResources:
        return client.send("KRV_BATTLE_ERROR_NOT_ENOUGH_RESOURCES");
    case Refusal::NoShield:
        return client.send("KRV_BATTLE_ERROR_INVALID_SHIELD_REQUEST");
    case Refusal::NoSuchItem:
        return client.send("KRV_BATTLE_ERROR_INVALID_EQUIPMENT_ID");
    }
}

/// Tells what has happened, and waits for whoever has the turn.
void ArenaMatch::play() {
    _shownUntil = std::max(_shownUntil, now());
    for (const ArenaBattle::Call& call : _battle->takeCalls()) {
        _replay.add(call);
        _deeds.add(*_battle, call);
        sendNumbered(call.name, call.fields);
        _shownUntil += secondsToShow(call.name);
    }
    if (_battle->isOver()) return end(_battle->winner(), NOBODY);
    waitForCurrent();
}

void ArenaMatch::waitForCurrent() {
    const double shown = std::max(_shownUntil - now(), 0.0);
    if (!_sides[_battle->current()].player.account) later(shown + 0.5 + chance(), &ArenaMatch::actForMadeUp);
    if (_battle->turn() == _turn) return;
    _turn = _battle->turn();
    cancel(_clock);
    _clock = after(shown + SECONDS_IN_TURN + (_turn == 1 ? MORE_IN_FIRST_TURN : 0) + 1, this, &ArenaMatch::timeIsUp);
}

void ArenaMatch::actForMadeUp() {
    if (_isOver) return;
    const size_t side = _battle->current();
    if (_battle->act(side, chooseArenaAction(*_battle)) != ArenaBattle::Refusal::None) _battle->act(side, {});
    play();
}

void ArenaMatch::timeIsUp() {
    if (_isOver) return;
    send(_battle->current(), "KRV_BATTLE_TIMER_NOTICE", Value::object());
    _clock = after(GRACE, this, [this, turn = _turn] {
        if (_isOver || _battle->turn() != turn) return;
        _battle->timeIsUp();
        play();
    });
}

void ArenaMatch::pass(ClientLink& client, std::string_view name, Value message) {
    message.set("caller", uint32_t(sideOf(client) + 1));
    message.set("status", true);
    for (size_t side = 0; side < _sides.size(); ++side) send(side, name, message);
}

// The end.

void ArenaMatch::surrender(ClientLink& client) {
    if (!_isOver) end(1 - sideOf(client), sideOf(client));
}

void ArenaMatch::leave(ClientLink& client) { surrender(client); }

void ArenaMatch::end(size_t winner, size_t quitter) {
    _isOver = true;
    cancel(_step);
    cancel(_clock);
    if (quitter != NOBODY) _replay.addQuit(quitter);
    const Value replay = _battle ? keepReplay() : Value();
    for (size_t side = 0; side < _sides.size(); ++side) {
        if (!_sides[side].player.account) continue;
        uint32_t number = _calls;
        const auto sendNext = [&](std::string_view name, Value message) {
            message.set("totalCalls", ++number);
            if (_battle) message.set("syncData", _battle->state());
            send(side, name, std::move(message));
        };
        if (quitter != NOBODY && side != quitter && _battle) sendNext("KRV_BATTLE_OPPONENT_QUIT_BATTLE", Value::object());
        Value result = settle(side, side == winner, side != quitter);
        if (replay.isObject()) result.set("replay", replay);
        sendNext(side == quitter ? "KRV_BATTLE_SURRENDER" : "KRV_BATTLE_RESULT", std::move(result));
        const Ref<ClientLink> link = _sides[side].link.get();
        if (link) countDeeds(*link);
    }
    if (_battle) _server.push("KRV_LOBBY_CHAT", winNotice(_sides.at(winner).player.name, _sides.at(1 - winner).player.name));
}

Value ArenaMatch::keepReplay() {
    const Value replay =
        _server.replays().add(_replay, *_battle, {&_sides[0].player, _sides[0].chosenMechs}, {&_sides[1].player, _sides[1].chosenMechs});
    _server.replays().save();
    return replay;
}

/// Who leaves gets nothing; nor does anybody for a battle that never began.
Value ArenaMatch::settle(size_t side, bool isWon, bool isPaid) {
    static const auto highest = int32_t(LocalServer::data("progress.json")["general"]["rankPerLadderProgressList"].size()) - 1;
    Account& account = *_sides.at(side).player.account;
    const Value reward = _battle && isPaid ? payForBattle(account, isWon) : Value::object();
    Value& profile = account.profile(); // which moves when the state gets a new field
    const auto add = [&](std::string_view name, int32_t amount) { profile.set(name, profile[name].toInt() + amount); };
    if (_battle) {
        Value& statistics = account.state.at("statistics");
        for (const auto& [deed, count] : _deeds.of(side)) statistics.set(deed, statistics[deed].toUint() + count);
        add("onlineBattles", 1);
        add("onlineWins", isWon);
        const int32_t streak = profile["winLossStreak"].toInt();
        profile.set("winLossStreak", isWon ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1);
    }
    if (_battle && isWon) {
        account.did("pvpWins", 1, Value::object({{"mechs", _mechsPerPlayer}}));
        account.did("pvpWinStreak", profile["winLossStreak"].toInt());
    }
    profile.set("ladderProgress", std::clamp(profile["ladderProgress"].toInt() + (isWon ? 1 : -1), 1, highest));
    profile.set("currentSeasonHighestLadderProgress",
                std::max(profile["currentSeasonHighestLadderProgress"].toInt(), profile["ladderProgress"].toInt()));
    account.save();
    const uint32_t place = placeOf(account.id, _server);
    return Value::object({{"status", true},
                          {"totalPlayerGold", profile["gold"]},
                          {"totalPlayerXP", profile["XP"]},
                          {"totalPlayerNukes", account.state["nukes"].toInt()},
                          {"reward", reward},
                          {"pvpWinningRewardPrediction", predictWinReward(account)},
                          {"ladderProgress", profile["ladderProgress"]},
                          {"currentSeasonHighestLadderProgress", profile["currentSeasonHighestLadderProgress"]},
                          {"rankingListPosition", place},
                          {"overallRank", place}});
}
