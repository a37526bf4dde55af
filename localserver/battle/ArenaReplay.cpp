/*
 * Turns the calls of a battle into texts joined by underscores: one of actions, and one of
 * statuses for each side. begin() comes first, as it fixes the direction, the mechs on the field
 * and the opening statuses. After that write() adds an action together with a status for both
 * sides, so the statuses stay one ahead of the actions until addQuit() adds an action without any.
 * structure() is independent of this state and describes equipment and skills.
 */
#include "localserver/battle/ArenaReplay.h"

namespace {
constexpr std::string_view SIDES[]{"player1", "player2"};

constexpr std::pair<std::string_view, std::string_view> ACTIONS[]{
    {"KRV_BATTLE_SHUTDOWN", "SH"},         {"KRV_BATTLE_FORCE_SHUTDOWN", "SH"},  {"KRV_BATTLE_TELEPORT", "TP"},
    {"KRV_BATTLE_CHARGE", "CH"},           {"KRV_BATTLE_HARPOON", "HR"},         {"KRV_BATTLE_DRONE_ACTIVATE", "DA"},
    {"KRV_BATTLE_DRONE_DEACTIVATE", "DD"}, {"KRV_BATTLE_SHIELD_ACTIVATE", "SA"}, {"KRV_BATTLE_SHIELD_DEACTIVATE", "SD"}};

struct Part {
    std::string_view slot, code;
    bool isNumbered, isPainted;
};
// A slot belongs to the first part whose name it starts with. isNumbered takes the last character
// of the slot's name as the number, and isPainted adds the item's colour.
constexpr Part PARTS[]{{"torso", "TO", false, true},     {"leg", "LE", false, true},     {"sideWeapon", "SW", true, true},
                       {"topWeapon", "TW", true, true},  {"shield", "SL", false, false}, {"drone", "DR", false, false},
                       {"teleport", "TP", false, false}, {"charge", "CH", false, false}, {"harpoon", "HR", false, false},
                       {"perk", "PR", false, false},     {"kit", "KI", true, false},     {"module", "MO", true, false}};

/// "FW-S-2" for "sideWeapon2", "FW-D" for the drone.
std::string shotFrom(std::string_view slot) {
    if (slot == "drone") return "FW-D";
    if (slot == "leg") return "FW-L";
    return std::string(slot.starts_with("side") ? "FW-S-" : "FW-T-") + slot.back();
}

/// Nothing for what happens by itself.
std::string actionOf(const Battle::Call& call) {
    if (call.name == "KRV_BATTLE_FIRE_WEAPON") return shotFrom(call.fields["slotName"].text());
    if (call.name == "KRV_BATTLE_MOVE_MECH_TO_STEP") return call.fields["motionType"] == "jump" ? "MV-J" : "MV-W";
    if (call.name == "KRV_BATTLE_SWITCH_MECH") return "SW-" + call.fields["mechID"].toText();
    if (call.name == "KRV_BATTLE_USE_KIT") return std::string("KI-") + call.fields["slotName"].text().back();
    const auto known = std::ranges::find(ACTIONS, call.name, [](const auto& action) { return action.first; });
    return known == std::end(ACTIONS) ? "" : std::string(known->second);
}

// The order is action points, hit points, heat, energy, bullets, rockets, step, shield, drone and
// three resistances, such as "2_900_0_150_10_4_3_0_0_5_5_5_X". The mech is numbered from 1, like
// the keys of the state.
std::string statusOf(const Value& side, uint32_t mech, int32_t step) {
    const Value& state = side["mechs"][std::to_string(mech)];
    std::string status = side["AP"].toText() + "_";
    for (const char* name : {"HP", "heat", "energy", "bullets", "rockets"}) status += state[name].toText() + "_";
    status += std::to_string(step) + "_";
    for (const char* name : {"shieldActive", "droneActive", "resist1", "resist2", "resist3"}) status += state[name].toText() + "_";
    return status + "X";
}
}

void ArenaReplay::begin(const Battle& battle) {
    _lastStep = battle.steps() - 1;
    // If the first side stands on the right, all steps are mirrored, including the floors. On a
    // field of 10 steps _lastStep is 9, and step 7 is written as 2.
    _isMirrored = battle.side(0).step > battle.side(1).step;
    for (size_t side = 0; side < _mechs.size(); ++side) _mechs[side] = uint32_t(battle.side(side).onField + 1);
    _floors = battle.field().replayText(_isMirrored);
    writeStatuses(battle.state());
}

void ArenaReplay::writeStatuses(const Value& state) {
    for (size_t side = 0; side < _mechs.size(); ++side) {
        const int32_t step = state[SIDES[side]]["currentStep"].toInt();
        _statuses[side] += statusOf(state[SIDES[side]], _mechs[side], _isMirrored ? _lastStep - step : step);
    }
}

// Actions are led by the acting side's number from 1, as in "1-FW-S-2_2-MV-W".
void ArenaReplay::write(size_t side, std::string_view action, const Value& state) {
    if (!_actions.empty()) _actions += "_";
    _actions += std::to_string(side + 1) + "-" + std::string(action);
    writeStatuses(state);
}

void ArenaReplay::add(const Battle::Call& call) {
    std::string action = actionOf(call);
    // What a skipped call changed, such as regenerated energy, shows in the statuses of the next
    // action that is written.
    if (action.empty()) return;
    for (const Value& ability : call.fields["specialAbilities"].items()) action += "+" + ability.toText();
    // The state comes from the call and not from the battle, which may already have gone on to
    // later calls.
    const Value& state = call.fields["syncData"];
    const auto onField = [&](size_t side) { return state[SIDES[side]]["mechID"].toUint(); };
    // A switch must be known before write(), so that its status already describes the mech that
    // came.
    if (call.name == "KRV_BATTLE_SWITCH_MECH") _mechs[call.side] = onField(call.side);
    write(call.side, action, state);

    // Whoever was destroyed is seen to fall before the next one comes.
    const size_t other = 1 - call.side;
    // The action above was written with the old number in _mechs, so its status shows the
    // destroyed mech. Now the number changes, and an "OS" entry repeats the same state with the
    // next mech. It carries the number of the side that acted, not of the one that lost a mech.
    if (onField(other) == _mechs[other]) return;
    _mechs[other] = onField(other);
    write(call.side, "OS-" + std::to_string(_mechs[other]), state);
}

// Nothing is added to the statuses, as quitting changes neither side.
void ArenaReplay::addQuit(size_t side) { _actions += (_actions.empty() ? "" : "_") + std::to_string(side + 1) + "-QU"; }

Value ArenaReplay::texts() const {
    return Value::object({{"actions", _actions}, {"status1", _statuses[0]}, {"status2", _statuses[1]}, {"floorBuffs", _floors}});
}

std::string ArenaReplay::structure(std::span<const std::vector<Value>> mechs, const Value& skills) {
    std::string text;
    for (size_t mech = 0; mech < mechs.size(); ++mech) {
        // The first mech has no heading; the second one's items follow "M2_".
        if (mech > 0) text += "M" + std::to_string(mech + 1) + "_";
        for (const Value& item : mechs[mech]) {
            const std::string slot = item["slotName"].toText();
            const auto part = std::ranges::find_if(PARTS, [&](const Part& known) { return slot.starts_with(known.slot); });
            if (part == std::end(PARTS)) continue;
            // Item 41 in "sideWeapon2" with colour 3 becomes "SW-2-41-3_", and item 7 in "drone"
            // becomes "DR-7_".
            text += std::string(part->code) + "-" + (part->isNumbered ? std::string(1, slot.back()) + "-" : "") + item["itemID"].toText();
            text += (part->isPainted ? "-" + std::to_string(item["colorID"].toInt()) : "") + "_";
        }
    }
    if (skills.size() > 0) text += "SK";
    // Levels of 0 are written too, since a skill is known by its position alone: 3, 0 and 5 give
    // "SK_3_0_5".
    for (const Value& level : skills.items()) text += "_" + std::to_string(level.toInt());
    return text;
}
