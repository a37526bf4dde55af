/*
 * Turns the texts of a replay into a record with the logged-in user as side 1. readReplay first
 * finds out whether the sides have to be swapped, because names, mechs, actions and steps depend
 * on it, then reads structures, actions and statuses and derives the winner from the last two. The
 * readers share a Cursor that moves forward through a view of the text, and they look codes up in
 * the tables beside them. readFloorBuffs works later, from the finished record, and mirrors its
 * steps in the same way.
 */
#include "client/battle/replays/ReplayReader.h"

#include "client/account/LoginData.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"

#include <ranges>

namespace {
using Game = KrDataManager;
using Mech = KrMechStructure;

// Limits the mechs read from a structure, the digit of a mech switch and the number of mechs a
// side.
constexpr uint32_t MOST_MECHS = 3;

/// Goes through a text. Behind its end there is nothing.
class Cursor {
public:
    // Keeps a view, not a copy: the text has to outlive the cursor and the parts taken from it.
    explicit Cursor(std::string_view text) : _text(text) {}
    bool isAtEnd() const { return _text.empty(); }
    // front() of an empty view is undefined, so the end is told by a zero character instead.
    char next() const { return isAtEnd() ? '\0' : _text.front(); }
    std::string_view take(size_t size) {
        // substr shortens the size to what is left, and just that much is removed, so asking for
        // more than there is gives a shorter or empty part.
        const std::string_view taken = _text.substr(0, size);
        _text.remove_prefix(taken.size());
        return taken;
    }
    /// Up to a character, which is skipped; the rest where there is none.
    std::string_view takeUntil(char end) {
        // Where the character is missing, find returns npos and the minimum turns it into the
        // remaining length; take(1) then has nothing to skip. Up to '-', "3-D1_" gives "3" and
        // leaves "D1_".
        const std::string_view taken = take(std::min(_text.find(end), _text.size()));
        take(1);
        return taken;
    }
    std::string_view rest() const { return _text; }

private:
    std::string_view _text;
};

int32_t numberOf(std::string_view text) { return Value(text).toInt(); }

/// A digit from 1 to the most there are, else 0.
uint32_t digitOf(std::string_view text, uint32_t most) {
    // With a most of 3, "2" gives 2, while "0" and "4" give 0, which is also what the action's
    // fields hold by default.
    const int32_t digit = numberOf(text);
    return digit > 0 && uint32_t(digit) <= most ? uint32_t(digit) : 0;
}

// Steps count from 0, so an inverted map is mirrored around its middle: of 10 steps, step 2
// becomes 10 - 1 - 2 = 7. The 64 bits keep an extreme step from overflowing. The result may lie
// outside the map, which both callers deal with in their own way.
int64_t stepFromServer(const KrReplayData& record, int32_t step) {
    return record.replayInverted ? int64_t(record.mapStepsTotal) - 1 - step : step;
}

// Mechs.

// clang-format off
constexpr struct { std::string_view code, itemType; bool isNumbered, isColoured; } MECH_PARTS[]{
    {"TO", Mech::TORSO,       false, true},
    {"LE", Mech::LEG,         false, true},
    {"SW", Mech::SIDE_WEAPON, true,  true},
    {"TW", Mech::TOP_WEAPON,  true,  true},
    {"SL", Mech::SHIELD,      false, false},
    {"DR", Mech::DRONE,       false, false},
    {"TP", Mech::TELEPORT,    false, false},
    {"CH", Mech::CHARGE,      false, false},
    {"HR", Mech::HARPOON,     false, false},
    {"PR", Mech::PERK,        false, false},
    {"KI", Mech::KIT,         true,  false},
    {"MO", Mech::MODULE,      true,  false},
};
// clang-format on

/// The mechs and skills of a side.
class StructureReader {
public:
    // No marker stands in front of the first mech, so it is begun here; "M2" and "M3" begin the
    // later ones.
    StructureReader(const Game& data, uint32_t side) : _data(data), _side(side) { startMech(); }

    void read(const std::string& text) {
        Cursor cursor(text);
        while (!cursor.isAtEnd() && _mech->mechID <= MOST_MECHS) {
            // Asked before the token is taken, because takeUntil returns an unclosed rest as well.
            // A tail without "_" ends the reading, and the mech that was open is not stored.
            const bool isClosed = cursor.rest().find('_') != std::string_view::npos;
            const std::string_view token = cursor.takeUntil('_'), code = token.substr(0, 2);
            if (!isClosed) return;
            // Skills come last: all that follows "SK_" is levels, so the open mech is stored and
            // the reading ends. "SK_5_0_2" leaves K, 5, 0, 2 in skills.
            if (code == "SK") {
                skills.emplace_back("K"); // the code's end, in front of the levels
                for (const auto level : cursor.rest() | std::views::split('_')) skills.emplace_back(level.begin(), level.end());
                return endMech();
            }
            // Either marker just moves on to the next mech, since startMech does the counting. A
            // fourth mech would be begun but not read, as the loop's condition stops there.
            if (code == "M2" || code == "M3") {
                endMech();
                startMech();
                continue;
            }
            // Two characters of code and one separator come before the value. The minimum matters
            // for shorter tokens, where substr would throw for a start behind the end.
            mount(code, token.substr(std::min<size_t>(3, token.size())));
            // A text without skills has no other place where its last mech would be stored.
            if (cursor.isAtEnd()) endMech();
        }
    }

    SparseList<Ref<Mech>> mechs;
    std::vector<std::string> skills;

private:
    void startMech() {
        _mech = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
        // Raised before it is used, so the mechs are numbered from 1.
        _mech->initialize(_side, ++_lastMechID);
    }
    void endMech() { mechs.set(_mech->mechID, _mech); }

    // Splits a value into slot, item and colour. For "SW", the value "2-105-3" means the second
    // side weapon slot, item 105 and colour 3; for "TO", "105-3" has no slot digit. An unknown
    // code is passed over, and the rest of the mech is still read.
    void mount(std::string_view code, std::string_view value) {
        const auto part = std::ranges::find(MECH_PARTS, code, [](const auto& known) { return known.code; });
        if (part == std::end(MECH_PARTS)) return;
        std::string slotName(part->itemType);
        if (part->isNumbered) {
            slotName += value.substr(0, 1);
            // Drops the slot's digit and the separator behind it; removing more than the view
            // holds would be undefined.
            value.remove_prefix(std::min<size_t>(2, value.size()));
        }
        // Without a colour this is npos, and substr(0, npos) below is then the whole value.
        const size_t colour = part->isColoured ? value.rfind('-') : std::string_view::npos;
        const int32_t itemID = numberOf(value.substr(0, colour));
        _mech->setSlot(slotName, uint32_t(itemID));
        if (colour != std::string_view::npos) _mech->setColorID(slotName, colorOf(itemID, numberOf(value.substr(colour + 1))));
    }
    /// Without one of its own, an item shows its level.
    uint32_t colorOf(int32_t itemID, int32_t colorID) const {
        // The database is asked first, so an item that it doesn't know keeps colour 0 and isn't
        // looked up.
        return colorID == 0 && _data.itemsDB.has(itemID) ? _data.getItemIDPowerColorID(itemID) : uint32_t(colorID);
    }

    const Game& _data;
    uint32_t _side;
    Ref<Mech> _mech;
    uint32_t _lastMechID = 0;
};

// Actions.

enum class Operand { None, Weapon, Kit, Motion, Mech };
// clang-format off
constexpr struct { std::string_view code, name; Operand operand; } ACTIONS[]{
    {"FW", "fire",                              Operand::Weapon},
    {"SH", "shutDown",                          Operand::None},
    {"KI", "useKit",                            Operand::Kit},
    {"MV", "moveMechToStep",                    Operand::Motion},
    {"TP", "teleport",                          Operand::None},
    {"CH", "charge",                            Operand::None},
    {"HR", "harpoon",                           Operand::None},
    {"DA", "activateDrone",                     Operand::None},
    {"DD", "deactivateDrone",                   Operand::None},
    {"SA", "activateShield",                    Operand::None},
    {"SD", "deactivateShield",                  Operand::None},
    {"SW", "switchMech",                        Operand::Mech},
    {"OS", "opponentSwitchMechAfterLosingMech", Operand::Mech},
    {"QU", "quit",                              Operand::None},
};
// Where slots is 0, no digit follows the letter: "S-1" is a side weapon in slot 1, "D" is complete
// by itself.
constexpr struct { std::string_view letter, type; uint32_t slots; } WEAPONS[]{
    {"S", Mech::SIDE_WEAPON, MAX_SIDE_WEAPONS},
    {"T", Mech::TOP_WEAPON,  MAX_TOP_WEAPONS},
    {"D", Mech::DRONE,       0},
    {"L", Mech::LEG,         0},
};
// clang-format on

/// Reads the actions of a battle. Every part ends with a separator: "-", or "+" before a special ability, or "_" before the next action.
class ActionReader {
public:
    explicit ActionReader(std::string_view text) : _cursor(text) {}

    std::vector<Ref<KrReplayAction>> read(bool isInverted) {
        std::vector<Ref<KrReplayAction>> actions;
        // Each round takes at least one character, so the loop also ends on a text that makes no
        // sense.
        while (!_cursor.isAtEnd()) {
            if (_cursor.next() == 'X')
                _cursor.take(1);
            else
                actions.push_back(readAction(isInverted));
        }
        return actions;
    }

private:
    /// A part of so many characters, and its separator.
    std::string_view take(size_t size) {
        const std::string_view part = _cursor.take(size);
        // Describes the part taken last. readAction goes by it to see whether abilities follow or
        // the action is over, so each part of an action has to be taken through this method and
        // not straight from the cursor.
        _separator = _cursor.take(1);
        return part;
    }

    // Reads "1-FW-S-1+A_" as side 1, "fire", side weapon 1 and the ability "A"; the "_" then ends
    // the loop over abilities.
    Ref<KrReplayAction> readAction(bool isInverted) {
        const auto action = make<KrReplayAction>();
        // Comparing with isInverted swaps the sides: "1" stays player 1 in a replay kept as sent
        // and becomes player 2 in an inverted one.
        action->playerNumber = (take(1) == "1") != isInverted ? 1 : 2;
        const std::string_view code = take(2);
        const auto known = std::ranges::find(ACTIONS, code, [](const auto& entry) { return entry.code; });
        if (known == std::end(ACTIONS)) {
            // Skips what belongs to the unknown action. If its code already ended with "_",
            // skipping would swallow the next action. The nameless action stays in the list, so
            // that later ones keep their places beside the statuses.
            if (_separator != "_") _cursor.takeUntil('_');
            return action;
        }
        action->actionName = known->name;
        readOperand(*action, known->operand);
        while (_separator == "+" && !_cursor.isAtEnd()) {
            // An ability is one character, or two when the second is a digit: "A2+B_" gives "A2"
            // and "B". The cast is needed because isdigit is undefined for negative characters.
            const std::string_view rest = _cursor.rest();
            action->specialAbilities.emplace_back(take(rest.size() > 1 && std::isdigit(uint8_t(rest[1])) ? 2 : 1));
        }
        return action;
    }

    void readOperand(KrReplayAction& action, Operand operand) {
        switch (operand) {
        case Operand::None:
            return;
        case Operand::Weapon:
            return readWeapon(action);
        case Operand::Kit:
            action.equipmentID = digitOf(take(1), MAX_KITS);
            return;
        case Operand::Motion:
            // Anything but "W" counts as a jump.
            action.motionType = take(1) == "W" ? "walk" : "jump";
            return;
        case Operand::Mech:
            action.mechID = digitOf(take(1), MOST_MECHS);
            return;
        }
    }
    void readWeapon(KrReplayAction& action) {
        const std::string_view letter = take(1);
        const auto weapon = std::ranges::find(WEAPONS, letter, [](const auto& known) { return known.letter; });
        if (weapon == std::end(WEAPONS)) return;
        action.equipmentType = weapon->type;
        if (weapon->slots > 0) action.equipmentID = digitOf(take(1), weapon->slots);
    }

    Cursor _cursor;
    std::string_view _separator;
};

// Statuses.

std::vector<KrReplayStatus> readStatuses(const KrReplayData& record, const std::string& text) {
    std::vector<KrReplayStatus> statuses;
    for (const auto part : text | std::views::split('X')) {
        Cursor cursor(std::string_view(part.begin(), part.end()));
        if (cursor.isAtEnd()) continue; // behind the last one
        // Each call moves past one number, so the sequence of calls below decides which field a
        // number lands in.
        const auto next = [&cursor] { return numberOf(cursor.takeUntil('_')); };
        KrReplayStatus& status = statuses.emplace_back();
        for (int32_t KrReplayStatus::*field : {&KrReplayStatus::AP, &KrReplayStatus::HP, &KrReplayStatus::heat, &KrReplayStatus::energy,
                                               &KrReplayStatus::bullets, &KrReplayStatus::rockets, &KrReplayStatus::step})
            status.*field = next();
        // Mirrored first, then forced onto the map: of 10 steps, a step of 12 in a replay that
        // isn't inverted becomes 9. The inner maximum keeps the upper bound from falling below 0,
        // which clamp doesn't allow.
        status.step = int32_t(std::clamp<int64_t>(stepFromServer(record, status.step), 0, std::max(record.mapStepsTotal, 1) - 1));
        status.shield = next() != 0;
        status.drone = next() != 0;
        for (int32_t KrReplayStatus::*field : {&KrReplayStatus::resist1, &KrReplayStatus::resist2, &KrReplayStatus::resist3})
            status.*field = next();
    }
    return statuses;
}

// Counts moments, not mechs: a mech that is down in two statuses counts twice.
auto timesDown(const std::vector<KrReplayStatus>& statuses) {
    return std::ranges::count_if(statuses, [](const KrReplayStatus& status) { return status.HP <= 0; });
}

// After a quit, wonPlayerID stays 0. Otherwise the side that was down more often has lost: 3
// against 1 makes player 2 the winner. An equal count goes to player 1.
void findWinner(KrReplayData& record) {
    const auto quit = std::ranges::find(record.actions, "quit", [](const auto& action) { return action->actionName; });
    if (quit != record.actions.end())
        record.quitPlayerID = (*quit)->playerNumber == 1 ? record.playerID1 : record.playerID2;
    else
        record.wonPlayerID = timesDown(record.status1) > timesDown(record.status2) ? record.playerID2 : record.playerID1;
}

// The floor.

// clang-format off
constexpr struct { std::string_view code, type; uint32_t subType; } FLOOR_BUFFS[]{
    {"D1", "damage",             1},
    {"D2", "damage",             2},
    {"D3", "damage",             3},
    {"DH", "damageHeat",         0},
    {"DE", "damageEnergy",       0},
    {"ER", "energyRegeneration", 0},
    {"HC", "heatCooling",        0},
    {"IR", "ignoreResistance",   0},
    {"RI", "resistanceIncrease", 0},
    {"RD", "resistanceDecrease", 0},
    {"RH", "regenHP",            0},
};
// clang-format on
}

Ref<KrReplayData> readReplay(const Value& replay, const KrDataManager& data) {
    const auto record = make<KrReplayData>();
    // For a user who fought on neither side this is false, and the sides stay as sent.
    record->replayInverted = replay["playerID2"].toUint() == data.loginData->userID;
    const std::string first = record->replayInverted ? "2" : "1", second = record->replayInverted ? "1" : "2";

    record->replayID = replay["replayID"].toUint();
    record->tsCreated = replay["tsCreated"].toReal(0);
    record->playerID1 = replay["playerID" + first].toUint();
    record->playerID2 = replay["playerID" + second].toUint();
    record->playerName1 = replay["name" + first].toText();
    record->playerName2 = replay["name" + second].toText();
    record->level1 = replay["level" + first].toInt();
    record->level2 = replay["level" + second].toInt();
    record->flag1 = replay["flag" + first].toText();
    record->flag2 = replay["flag" + second].toText();
    record->mapStepsTotal = replay["mapStepsTotal"].toInt();
    record->floorBuffs = replay["floorBuffs"].toText();
    record->numberOfTurns = replay["numberOfTurns"].toUint();
    // A count of 0 becomes 1, and one of 7 becomes 3.
    record->zelmoraPerPlayer = std::clamp(replay["mechsPerPlayer"].toUint(), 1u, MOST_MECHS);

    StructureReader side1(data, 1), side2(data, 2);
    side1.read(replay["structure" + first].toText());
    side2.read(replay["structure" + second].toText());
    record->player1MechStructures = side1.mechs;
    record->player2MechStructures = side2.mechs;
    record->player1Skills = side1.skills;
    record->player2Skills = side2.skills;

    // Both sides share one text of actions, so they are swapped action by action; structures and
    // statuses have a text for each side and are swapped by their keys.
    record->actions = ActionReader(replay["actions"].text()).read(record->replayInverted);
    // Needs mapStepsTotal and replayInverted, which is why the statuses are read after them.
    record->status1 = readStatuses(*record, replay["status" + first].toText());
    record->status2 = readStatuses(*record, replay["status" + second].toText());
    findWinner(*record);
    return record;
}

FloorBuffs readFloorBuffs(const KrReplayData& replay) {
    FloorBuffs buffs;
    for (Cursor cursor(replay.floorBuffs); !cursor.isAtEnd();) {
        // In an inverted replay of 10 steps, "2-D3_" puts a damage buff of sub type 3 on step 7.
        const int64_t step = stepFromServer(replay, numberOf(cursor.takeUntil('-')));
        const std::string_view code = cursor.takeUntil('_');
        const auto known = std::ranges::find(FLOOR_BUFFS, code, [](const auto& buff) { return buff.code; });
        // A buff outside the map is dropped, not moved to the edge as a status is. Of two buffs on
        // one step, the later one stays.
        if (known != std::end(FLOOR_BUFFS) && step >= 0 && step < replay.mapStepsTotal)
            buffs.insert_or_assign(int32_t(step), FloorBuff{int32_t(step), std::string(known->type), known->subType});
    }
    return buffs;
}
