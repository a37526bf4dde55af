/*
 * Takes two players from the choice of mechs through the battle to its settlement. start() either
 * begins at once or opens a timed choice, which leads to begin() when the time is up or both have
 * chosen. From then on the battle's calls arrive in happened(), which feeds the replay, the deeds
 * and the Manners, and ended() turns what was gathered into a stored replay, new totals and a
 * result message. Sides are 0 and 1 and index _sides and _manners alike, while clients are told 1
 * and 2. A match can end before it has a battle, so hasBattle() is asked before battle().
 */
#include "localserver/battle/ArenaMatch.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/chat/SmallTalk.h"
#include "localserver/players/LadderBattle.h"
#include "localserver/players/Manners.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/ReplayArchive.h"
#include "localserver/quests/Quests.h"
#include "localserver/wallet/KinDealings.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/VisibleText.h"
#include "runtime/time/Timer.h"
#include "runtime/value/SecureRandom.h"

namespace {
constexpr uint32_t MECHS_TO_CHOOSE_FROM = 3, MECHS_TO_PICK = 2;
constexpr double SECONDS_TO_PICK = 31; // the clients' clocks show one less
constexpr double SECONDS_IN_TURN = 30, MORE_IN_FIRST_TURN = 5;
constexpr double SECONDS_OF_OPENING = 3.5;
}

// The base class is initialised before the members, so both links are copied before the
// contestants are moved into _sides. A side without an account gets Manners; for one with an
// account the entry stays null, and later code tells them apart by that.
ArenaMatch::ArenaMatch(LocalServer& server, Contestant one, Contestant other, Terms terms)
    : LiveBattle({one.link, other.link}), _server(server), _sides{std::move(one), std::move(other)}, _terms(terms), _id(randomUuid()) {
    for (size_t side = 0; side < _sides.size(); ++side)
        if (!_sides[side].player.account) _manners[side] = make<Manners>(*this, side, _sides[side].player.habits);
}
// Defined here because the header only declares Manners, whose full type is known in this file.
ArenaMatch::~ArenaMatch() = default;

bool ArenaMatch::hasPlayer(uint32_t playerID) const {
    return std::ranges::any_of(_sides, [&](const Contestant& contestant) { return contestant.player.id == playerID; });
}

// Null is the answer both for an ID that isn't in this match and for a player with an account, so
// callers have to check it.
Manners* ArenaMatch::mannersOf(uint32_t playerID) {
    for (size_t side = 0; side < _sides.size(); ++side)
        if (_sides[side].player.id == playerID) return _manners[side].get();
    return nullptr;
}

// Which mechs fight.

void ArenaMatch::addBet(Value& message) const {
    if (!_terms.isPrivate) message.set("isKinChallengeAvailable", int32_t(_hasBets));
}

void ArenaMatch::start() {
    // Comes before the first message, because addBet() reads _hasBets for this one and again in
    // tellOfBeginning().
    if (!_terms.isPrivate) _hasBets = _server.area<KinDealings>().beginBets({_sides[0].player.account, _sides[1].player.account});
    noteForSuddenEnd(false);
    // Only a match with two mechs per player has a choice. Otherwise chosenMechs is still empty in
    // begin(), and fightersOf() fills it with the first mechs that are ready.
    if (_terms.mechsPerPlayer != MECHS_TO_PICK) return begin();
    for (size_t side = 0; side < _sides.size(); ++side) {
        const WorldPlayer& opponent = _sides[1 - side].player;
        Value message = Value::object({{"status", true}, {"battleID", _id}, {"opponentMechs", opponent.pictures()}});
        addBet(message);
        send(side, "KRV_BATTLE_START_PICK_MECHS", std::move(message));
        if (!_sides[side].player.account)
            after(3 + 5 * chance(), this, [this, side] { choose(_sides.at(side), {1, 2 + uint32_t(chance(2))}); });
    }
    // When the time is up the battle begins with whatever has been chosen, even nothing.
    countDown(SECONDS_TO_PICK, [this] { begin(); });
}

/// Battles among friends don't count, however they end.
void ArenaMatch::noteForSuddenEnd(bool hasBegun) const {
    if (_terms.isPrivate) return;
    for (const Contestant& contestant : _sides)
        if (const Ref<Account>& account = contestant.player.account)
            _server.area<UnfinishedBattles>().beganMatch(*account, _terms.mechsPerPlayer, hasBegun);
}

// The loop stops at the first number that is out of range, repeated or not ready, which leaves
// chosen shorter than the request. Comparing both sizes then refuses the whole request: {1, 2, 7}
// yields two good numbers out of three and fails, and so does {2, 2} with one out of two. A player
// may pick again until the battle begins, and the later choice replaces the earlier one.
void ArenaMatch::pick(ClientLink& client, const Value& mechs) {
    Contestant& contestant = _sides.at(sideOf(client));
    std::vector<uint32_t> chosen;
    for (const Value& mech : mechs.items()) {
        const uint32_t number = mech.toUint();
        if (number < 1 || number > MECHS_TO_CHOOSE_FROM || std::ranges::count(chosen, number) || !contestant.player.isReady(number)) break;
        chosen.push_back(number);
    }
    const bool isValid = !hasBattle() && chosen.size() == MECHS_TO_PICK && chosen.size() == mechs.size();
    client.send("KRV_BATTLE_PICK_MECHS", Value::object({{"status", isValid}, {"error", isValid ? "" : "these mechs can't be picked"}}));
    if (isValid) choose(contestant, chosen);
}

void ArenaMatch::choose(Contestant& contestant, std::vector<uint32_t> mechs) {
    if (hasBattle()) return; // it began without waiting for a choice
    contestant.chosenMechs = std::move(mechs);
    contestant.hasPicked = true;
    // Once both have picked, the battle follows half a second later. begin() may still be called
    // again by another countdown, and ignores it.
    if (std::ranges::all_of(_sides, &Contestant::hasPicked)) countDown(0.5, [this] { begin(); });
}

// The battle.

/// Whoever has chosen too few has the next ones that are ready, too.
std::vector<BattleMech> ArenaMatch::fightersOf(Contestant& contestant) const {
    // This is a reference, so the mechs added below stay in chosenMechs, which recordOf(),
    // happened() and keepReplay() read later. With two mechs per player, nothing chosen and mechs
    // 1 and 3 ready, it becomes {1, 3}. Its order is also the order of the fighters in the battle.
    std::vector<uint32_t>& chosen = contestant.chosenMechs;
    for (uint32_t mech = 1; mech <= MECHS_TO_CHOOSE_FROM && chosen.size() < _terms.mechsPerPlayer; ++mech)
        if (!std::ranges::count(chosen, mech) && contestant.player.isReady(mech)) chosen.push_back(mech);
    std::vector<BattleMech> fighters;
    for (const uint32_t mech : chosen) fighters.push_back(contestant.player.fighter(mech));
    return fighters;
}

void ArenaMatch::begin() {
    // Several countdowns can lead here, and the match may have ended during the choice, so a
    // second or late call must do nothing.
    if (hasBattle() || isOver()) return;
    auto fighters = fightersOf(_sides[0]), opponents = fightersOf(_sides[1]);
    prepare(Battle::somewhere(std::move(fighters), std::move(opponents)));
    // The replay takes its first status and the mechs on the field from the battle, so this has to
    // come after prepare() and before the first action.
    _replay.begin(battle());
    noteForSuddenEnd(true);
    for (size_t side = 0; side < _sides.size(); ++side) tellOfBeginning(side);
    for (const Ref<Manners>& manners : _manners)
        if (manners) manners->begin(battle());
    // The opening lasts 3.5 seconds with one mech per player and 4.5 with more.
    play({.opening = SECONDS_OF_OPENING + (_terms.mechsPerPlayer > 1 ? 1 : 0),
          .turn = SECONDS_IN_TURN,
          .moreInFirstTurn = MORE_IN_FIRST_TURN});
}

// Both clients get the same battle state but their own view of who is who: side 0 is told that it
// is player 1 and gets side 1 as its opponent, and the other way round.
void ArenaMatch::tellOfBeginning(size_t side) {
    Value message =
        Value::object({{"status", true},
                       {"battleID", _id},
                       {"myPlayerNumber", uint32_t(side + 1)},
                       {"myRankingListPosition", placeOf(_sides[side].player.id, _server)},
                       {"player", recordOf(side)},
                       {"opponent", recordOf(1 - side)},
                       {"opponentInventory", _sides[1 - side].player.inventory()},
                       {"map", Value::object({{"stepsTotal", battle().steps()}})},
                       {"general", Value::object({{"secondsInTurn", SECONDS_IN_TURN}, {"firstTurnSecondsAddon", MORE_IN_FIRST_TURN}})},
                       {"floorBuffs", battle().field().floorBuffs()},
                       {"syncData", battle().state()}});
    addBet(message);
    send(side, "KRV_BATTLE_STARTING_BATTLE", std::move(message));
}

Value ArenaMatch::recordOf(size_t side) {
    const Contestant& contestant = _sides[side];
    Value record = contestant.player.record(_server);
    record.set("currentStep", battle().side(side).step);
    record.set("rankingListPosition", placeOf(contestant.player.id, _server));
    // These are the player's own mech numbers, while the battle numbers its mechs by their place
    // in this list. With {1, 3}, the battle's mech 2 is the player's mech 3.
    Value chosen = Value::list();
    for (const uint32_t mech : contestant.chosenMechs) chosen.add(mech);
    record.set("chosenMechIDs", chosen);
    return record;
}

void ArenaMatch::happened(const Battle::Call& call) {
    const Contestant& acting = _sides.at(call.side);
    // A kit is taken from an account, so made-up players use up nothing. onField is an index into
    // the fighters, and chosenMechs translates it into the player's own mech number.
    if (call.name == "KRV_BATTLE_USE_KIT" && acting.player.account)
        useUpKit(*acting.player.account, acting.chosenMechs.at(battle().side(call.side).onField), call.fields["slotName"].text());
    _replay.add(call);
    _deeds.add(battle(), call);
    for (const Ref<Manners>& manners : _manners)
        if (manners) manners->happened(battle());
}

// May only be asked while the side whose turn it is has no account, since the entry of the other
// kind is null.
bool ArenaMatch::isComputerAwake() { return _manners.at(battle().current())->isAwake(battle().turn()); }

// What they have to say.

void ArenaMatch::tellBoth(size_t speaker, std::string_view name, Value message) {
    // The speaker gets the message too, and clients tell by this number, counted from 1, who
    // spoke.
    message.set("caller", uint32_t(speaker + 1));
    message.set("status", true);
    for (size_t side = 0; side < _sides.size(); ++side) send(side, name, message);
}

void ArenaMatch::taunt(size_t side, uint32_t taunt) {
    if (isOver()) return;
    tellBoth(side, "KRV_BATTLE_TAUNT_NEW", Value::object({{"tauntID", taunt}}));
    const bool isAnswered = !_sides.at(side).player.account; // or two of them would never end
    if (const Ref<Manners>& listener = _manners.at(1 - side); listener && !isAnswered) listener->heard(taunt);
}

void ArenaMatch::say(ClientLink& client, std::string_view text) {
    constexpr int LONGEST = 100;
    // Cut after visibleText(), so the limit of 100 applies to what is left of the text. The cut is
    // made at a character's offset and not at byte 100, which could lie inside a character of
    // several bytes.
    const std::string message = visibleText(text);
    tellBoth(sideOf(client), "KRV_BATTLE_SEND_MESSAGE", Value::object({{"message", message.substr(0, characterOffset(message, LONGEST))}}));
}

// The end.

void ArenaMatch::ended(size_t winner, size_t quitter) {
    // Has to come before keepReplay(), or the stored replay would lack the quit.
    if (quitter != NOBODY) _replay.addQuit(quitter);
    // Without a battle there is nothing to replay. The value is then no object, and the results
    // below go out without a replay.
    const Value replay = hasBattle() ? keepReplay() : Value();
    for (size_t side = 0; side < _sides.size(); ++side) {
        const Ref<Account>& account = _sides[side].player.account;
        if (!account) continue;
        UnfinishedBattles& unfinished = _server.area<UnfinishedBattles>();
        // Has to be asked before unfinished.ended() is called for the same account. Whoever quit
        // is left out, as is a match that ended during the choice.
        const bool mayMissResult = unfinished.isFighting(*account) && hasBattle() && side != quitter;
        unfinished.ended(*account);
        if (quitter != NOBODY && side != quitter && hasBattle()) sendNumbered(side, "KRV_BATTLE_OPPONENT_QUIT_BATTLE", Value::object());
        Value result = settle(side, winner, quitter);
        if (replay.isObject()) result.set("replay", replay);
        if (mayMissResult) result.set("notificationID", unfinished.noteResult(*account, side == winner));
        // The one who quit gets the same kind of result as the other, but under the name of a
        // surrender.
        sendNumbered(side, side == quitter ? "KRV_BATTLE_SURRENDER" : "KRV_BATTLE_RESULT", std::move(result));
        if (const Ref<ClientLink> link = client(side)) countDeeds(*link);
    }
    const WorldPlayer &best = _sides.at(winner).player, &other = _sides.at(1 - winner).player;
    // A battle among friends isn't announced in the lobby, but SmallTalk still hears of it.
    if (hasBattle() && !_terms.isPrivate) _server.push("KRV_LOBBY_CHAT", winNotice(best.name, other.name));
    if (hasBattle()) _server.area<SmallTalk>().fought(best, other);
}

// Covers the accounts that noteForSuddenEnd() has noted, under the same condition, and settles
// nothing.
void ArenaMatch::calledOff() {
    for (const Contestant& contestant : _sides)
        if (const Ref<Account>& account = contestant.player.account; account && !_terms.isPrivate)
            _server.area<UnfinishedBattles>().callOff(*account);
}

Value ArenaMatch::keepReplay() {
    return _server.area<ReplayArchive>().add(_replay, battle(), {&_sides[0].player, _sides[0].chosenMechs},
                                             {&_sides[1].player, _sides[1].chosenMechs});
}

// Needs a side with an account, which ended() makes sure of. In a private match the reward stays
// an empty object and no totals change, but the client still gets its standing.
Value ArenaMatch::settle(size_t side, size_t winner, size_t quitter) {
    Account& account = *_sides.at(side).player.account;
    Value reward = Value::object();
    if (!_terms.isPrivate) {
        Value& statistics = account.state.at("statistics");
        // The deeds of this battle are added to the running totals: 10 in the account and 3 in the
        // battle make 13.
        for (const auto& [deed, count] : _deeds.of(side)) statistics.set(deed, statistics[deed].toUint() + count);
        // The leading colons are needed, as the plain name would find this member function
        // instead. Whoever quit isn't paid, and without a battle the strongest shot counts as 0.
        const Value won = ::settle(_server, account,
                                   {.isWon = side == winner,
                                    .hasBegun = hasBattle(),
                                    .isPaid = side != quitter,
                                    .mechsPerPlayer = _terms.mechsPerPlayer,
                                    .strongestShot = hasBattle() ? battle().side(side).strongestShot : 0});
        for (const char* name : {"arenaCoins", "levelUpData"}) // the rest is in the new totals
            if (won.has(name)) reward.set(name, won[name]);
    }
    // Read after the settlement above, so that it contains the new totals.
    Value result = standingAfterBattle(account, _server);
    result.set("reward", reward);
    return result;
}
