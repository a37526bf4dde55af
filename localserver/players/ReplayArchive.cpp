#include "localserver/players/ReplayArchive.h"

#include "localserver/Records.h"
#include "localserver/battle/ArenaReplay.h"
#include "localserver/battle/ArenaTactics.h"
#include "localserver/players/ArenaPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Loop.h"

#include <sstream>

namespace {
constexpr const char* NAME = "replays";
constexpr uint32_t FIRST_ID = 7100000; // its code has five characters, and those after it, too
constexpr size_t MOST_REPLAYS = 400;
constexpr uint32_t OLD_BATTLES = 5; // that everybody has who has fought so many

/// The last six digits, written in another way.
std::string codeOf(uint32_t replayID) {
    std::ostringstream code;
    code << std::hex << std::uppercase << replayID % 1000000;
    return code.str();
}
}

ReplayArchive::ReplayArchive(Records& records) : _records(records), _replays(records[NAME]) {}

void ReplayArchive::save() const { _records.set(NAME, _replays); }

Value ReplayArchive::add(const ArenaReplay& replay, const ArenaBattle& battle, const Side& first, const Side& second) {
    uint32_t id = FIRST_ID;
    for (const auto& [number, known] : _replays.fields()) id = std::max(id, known["replayID"].toUint() + 1);
    Value record = replay.texts();
    for (const auto& [number, side] : {std::pair("1", &first), std::pair("2", &second)}) {
        const ArenaPlayer& player = *side->player;
        std::vector<std::vector<Value>> mechs;
        for (const uint32_t mech : side->mechs) mechs.push_back(player.mechs.at(mech - 1));
        record.set("playerID" + std::string(number), player.id);
        record.set("name" + std::string(number), player.name);
        record.set("level" + std::string(number), player.ladderProgress);
        record.set("flag" + std::string(number), player.clanFlag());
        record.set("structure" + std::string(number), ArenaReplay::structure(mechs));
    }
    record.set("replayID", id);
    record.set("tsCreated", std::floor(Loop::current().date() / 1000));
    record.set("mapStepsTotal", battle.steps());
    record.set("floorBuffs", "");
    record.set("mechsPerPlayer", uint32_t(first.mechs.size()));
    record.set("numberOfTurns", battle.turn());
    _replays.set(std::to_string(id), record);
    while (_replays.size() > MOST_REPLAYS) _replays.remove(std::string((*_replays.fields().begin()).name));
    return record;
}

void ReplayArchive::fight(const ArenaPlayer& player) {
    const ArenaPlayer& opponent = findMadeUpOpponent(player);
    const Side own{&player, player.readyMechs(1 + uint32_t(chance(3)))}, other{&opponent, opponent.readyMechs(uint32_t(own.mechs.size()))};
    if (own.mechs.empty()) return;
    const auto mechsOf = [](const Side& side) {
        std::vector<ArenaMech> mechs;
        for (const uint32_t mech : side.mechs) mechs.emplace_back(side.player->items(mech));
        return mechs;
    };
    ArenaBattle battle = ArenaBattle::somewhere(mechsOf(own), mechsOf(other));
    ArenaReplay replay;
    replay.begin(battle);
    constexpr int LONGEST = 2000;
    for (int actions = 0; !battle.isOver() && actions < LONGEST; ++actions) {
        const size_t current = battle.current();
        if (battle.act(current, chooseArenaAction(battle)) != ArenaBattle::Refusal::None) battle.act(current, {});
        for (const ArenaBattle::Call& call : battle.takeCalls()) replay.add(call);
    }
    add(replay, battle, own, other);
}

Value ReplayArchive::of(const ArenaPlayer& player) {
    const auto find = [&] {
        Value found = Value::list();
        for (const auto& [number, replay] : _replays.fields())
            if (replay["playerID1"] == player.id || replay["playerID2"] == player.id) found.add(replay);
        return found;
    };
    const Value found = find();
    const size_t lacking = std::min(player.battles, OLD_BATTLES);
    if (found.size() >= lacking) return found;
    for (size_t battle = found.size(); battle < lacking; ++battle) fight(player);
    save();
    return find();
}

Value ReplayArchive::withCode(std::string_view code) const {
    std::string wanted(code);
    std::ranges::transform(wanted, wanted.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    Value found = Value::list();
    for (const auto& [number, replay] : _replays.fields())
        if (codeOf(replay["replayID"].toUint()) == wanted) found = Value::list({replay});
    return found;
}
