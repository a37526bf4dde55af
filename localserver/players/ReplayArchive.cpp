/*
 * Keeps battles of the arena so that they can be found by player or by code. add numbers a battle,
 * stores it and lets forgetOld drop what is too old; fight plays a whole battle between two
 * players and adds it. of fills up a missing history with such fights before it answers. _changed
 * holds the numbers whose records write still has to store, so whatever adds, changes or removes a
 * replay must put its number there.
 */
#include "localserver/players/ReplayArchive.h"

#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/battle/ArenaReplay.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"

#include <sstream>

namespace {
const std::string NUMBERS = "replays", REPLAY = "replay";
constexpr uint32_t FIRST_ID = 7100000;               // its code has five characters, and those after it, too
constexpr uint32_t MOST_OF_ONE = 10, MOST_SEEN = 50; // the last of a player: more of those whose codes clients know
constexpr uint32_t OLD_BATTLES = 5;                  // that everybody has who fought before there was an archive

/// The last six digits, written in another way.
std::string codeOf(uint32_t replayID) {
    // For 7100000 the remainder is 100000, which makes 186A0. Numbers a million apart share a
    // code.
    std::ostringstream code;
    code << std::hex << std::uppercase << replayID % 1000000;
    return code.str();
}

const ServerAreaClass<ReplayArchive> REPLAYS;
}

ReplayArchive::ReplayArchive(LocalServer& server) : ServerArea(server) {
    const Records& records = server.records();
    const Value numbers = records[NUMBERS];
    for (const Value& number : numbers.items()) _replays.set(number.text(), records[REPLAY + number.toText()]);
}

std::function<void()> ReplayArchive::remember(ClientLink*) {
    // Both are captured together, because _changed has to fit the replays that are put back;
    // otherwise write would leave out records that differ.
    return [this, replays = _replays, changed = _changed] {
        _replays = replays;
        _changed = changed;
    };
}

void ReplayArchive::write() {
    if (_changed.empty()) return;
    Value numbers = Value::list();
    for (const auto& [number, replay] : _replays.fields()) numbers.add(number);
    _server.records().set(NUMBERS, numbers);
    // The set is emptied before the writing starts. Numbers that forgetOld has dropped are in it
    // as well, though _replays no longer has an entry for them.
    for (const std::string& number : std::exchange(_changed, {})) _server.records().set(REPLAY + number, _replays[number]);
}

Value ReplayArchive::add(const ArenaReplay& replay, const Battle& battle, const Side& first, const Side& second) {
    uint32_t id = FIRST_ID;
    // One above the highest number in the archive, or FIRST_ID when it is empty.
    for (const auto& [number, known] : _replays.fields()) id = std::max(id, known["replayID"].toUint() + 1);
    Value record = replay.texts();
    for (const auto& [number, side] : {std::pair("1", &first), std::pair("2", &second)}) {
        const WorldPlayer& player = *side->player;
        std::vector<std::vector<Value>> mechs;
        // Sides number their mechs from 1, the player's list starts at 0.
        for (const uint32_t mech : side->mechs) mechs.push_back(player.mechs.at(mech - 1));
        record.set("playerID" + std::string(number), player.id);
        record.set("name" + std::string(number), player.name);
        record.set("level" + std::string(number), player.ladderProgress);
        record.set("flag" + std::string(number), _server.area<Clans>().flagOf(player.id));
        record.set("structure" + std::string(number), ArenaReplay::structure(mechs, player.skillLevels()));
    }
    record.set("replayID", id);
    record.set("tsCreated", worldTime());
    record.set("mapStepsTotal", battle.steps());
    record.set("mechsPerPlayer", uint32_t(first.mechs.size()));
    record.set("numberOfTurns", battle.turn());
    // A battle with an account in it counts as seen at once, which gives it the longer limit in
    // forgetOld.
    record.set("isSeen", first.player->account || second.player->account);
    _replays.set(std::to_string(id), record);
    _changed.insert(std::to_string(id));
    forgetOld();
    return record;
}

void ReplayArchive::forgetOld() {
    std::vector<std::string> numbers;
    for (const auto& [number, replay] : _replays.fields()) numbers.emplace_back(number);
    std::map<uint32_t, uint32_t> counts;
    // From the newest back, so the counts tell how recent a battle is for each of its two players.
    // The one just added comes first and stays.
    for (auto number = numbers.rbegin(); number != numbers.rend(); ++number) {
        const Value& replay = _replays[*number];
        const uint32_t ofFirst = ++counts[replay["playerID1"].toUint()], ofSecond = ++counts[replay["playerID2"].toUint()];
        // A replay stays while it is recent enough for one of its two players. An unseen one that
        // is the 12th of the first but the 4th of the second is kept, as 4 is within 10; as 12th
        // and 11th it goes.
        if (std::min(ofFirst, ofSecond) <= (replay["isSeen"].toBool() ? MOST_SEEN : MOST_OF_ONE)) continue;
        _replays.remove(*number);
        _changed.insert(*number);
    }
}

ReplayArchive::Outcome ReplayArchive::fight(const WorldPlayer& player, const WorldPlayer& opponent) {
    // The opponent is asked for as many mechs as the first side really got.
    const Side own{&player, player.readyMechs(1 + uint32_t(chance(3)))}, other{&opponent, opponent.readyMechs(uint32_t(own.mechs.size()))};
    const auto mechsOf = [](const Side& side) {
        std::vector<BattleMech> mechs;
        for (const uint32_t mech : side.mechs) mechs.push_back(side.player->fighter(mech));
        return mechs;
    };
    Battle battle = Battle::somewhere(mechsOf(own), mechsOf(other));
    ArenaReplay replay;
    // Has to come before fightOut, so that the replay starts from the untouched battle and the
    // calls follow in their order.
    replay.begin(battle);
    fightOut(battle, [&](const Battle::Call& call) { replay.add(call); });
    add(replay, battle, own, other);
    // The outcome points to the two arguments, so they have to outlive it.
    return battle.winner() == 0 ? Outcome{&player, &opponent} : Outcome{&opponent, &player};
}

Value ReplayArchive::find(const WorldPlayer& player) const {
    Value found = Value::list();
    for (const auto& [number, replay] : _replays.fields())
        if (replay["playerID1"] == player.id || replay["playerID2"] == player.id) found.add(replay);
    while (found.size() > MOST_OF_ONE) found.removeAt(0);
    return found;
}

Value ReplayArchive::of(const WorldPlayer& player) {
    const size_t known = find(player).size();
    const bool canFight = !player.readyMechs(1).empty();
    // Attacks in clan wars count among a player's battles, too: who hasn't climbed may never have been in the arena.
    const bool hasOldOnes = !player.account || (known == 0 && player.ladderProgress > 1);
    // Old battles are made up for somebody with a ready mech and at least 5 battles. A made-up
    // player is filled up to 5: with 2 known, 3 are fought. An account gets them if it has climbed
    // and the archive has none of its battles.
    const bool isComplete = !canFight || player.battles < OLD_BATTLES || !hasOldOnes;
    for (size_t battle = known; battle < OLD_BATTLES && !isComplete; ++battle) fight(player, findMadeUpOpponent(player));
    // Clients learn the codes from this answer, so its replays are marked as seen and kept longer.
    // The list is read again afterwards to carry the mark.
    const Value found = find(player);
    for (const Value& replay : found.items())
        if (!replay["isSeen"].toBool()) setSeen(replay["replayID"].toText());
    return find(player);
}

void ReplayArchive::setSeen(const std::string& number) {
    _replays.at(number).set("isSeen", true);
    _changed.insert(number);
}

Value ReplayArchive::withCode(std::string_view code) const {
    // What was typed is brought into the form that codeOf writes: " 186ao " becomes "186A0".
    std::string wanted(trimmed(code));
    std::ranges::transform(wanted, wanted.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    std::ranges::replace(wanted, 'O', '0'); // they look alike on the screen, and no code has the letter
    Value found = Value::list();
    // Runs to the end, so a later replay with the same code replaces an earlier one.
    for (const auto& [number, replay] : _replays.fields())
        if (codeOf(replay["replayID"].toUint()) == wanted) found = Value::list({replay});
    return found;
}
