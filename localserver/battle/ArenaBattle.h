#pragma once

#include "localserver/battle/ArenaMech.h"

#include <vector>

/// What a player does in a turn. Steps are the server's.
struct ArenaAction {
    enum class Kind { ShutDown, Walk, Jump, Fire, Teleport, Charge, Harpoon, Shield, Drone, SwitchMech };
    Kind kind = Kind::ShutDown;
    std::string slot = {}; ///< of what is fired: "sideWeapon2", "leg"
    int32_t step = 0;      ///< to go to
    uint32_t mech = 0;     ///< to bring, from 1
    bool isOn = true;      ///< of shield and drone
};

/// A battle between two players. It knows the rules and nothing of who plays, or how it is shown.
///
/// Everything that happens is written down as a call: what clients are to show, with the whole state after it. An action often brings
/// several, since the end of a turn, a drone's shot and the cooling of an overheated mech need nobody's order.
class ArenaBattle {
public:
    enum class Refusal { None, NotYourTurn, NotInRange, NotAllowed, NoUsesLeft, NotEnoughResources, NoShield, NoSuchItem };

    struct Side {
        std::vector<ArenaMech> mechs; ///< in the order of battle; the first begins
        size_t onField = 0;
        int32_t step = 0;
        int32_t actionPoints = 2;
        ArenaMech& mech() { return mechs.at(onField); }
        const ArenaMech& mech() const { return mechs.at(onField); }
        bool isBeaten() const;
    };

    ArenaBattle(int32_t steps, Side first, Side second); ///< the first one begins, with a single action
    static ArenaBattle somewhere(std::vector<ArenaMech> first, std::vector<ArenaMech> second); ///< field and places are left to chance
    Refusal act(size_t side, const ArenaAction& action);
    void timeIsUp(); ///< whoever has the turn does nothing more in it

    struct Call {
        std::string name;
        Value fields; ///< with `syncData`
        size_t side;  ///< whose turn it is
    };
    std::vector<Call> takeCalls() { return std::exchange(_calls, {}); }
    Value state() const;

    const Side& side(size_t side) const { return _sides.at(side); }
    int32_t steps() const { return _steps; }
    size_t current() const { return _current; }
    int32_t turn() const { return _turn; }
    bool isOver() const { return _sides[0].isBeaten() || _sides[1].isBeaten(); }
    size_t winner() const { return _sides[0].isBeaten() ? 1 : 0; }

    // What could be done, for whoever chooses.
    int32_t distance() const { return std::abs(_sides[0].step - _sides[1].step); }
    Refusal mayFire(const std::string& slot) const;
    int32_t reachable(int32_t from, int32_t to, bool jumps) const; ///< the last free step on the way, or -1

private:
    Side& own() { return _sides[_current]; }
    Side& other() { return _sides[1 - _current]; }
    const Side& own() const { return _sides[_current]; }
    const Side& other() const { return _sides[1 - _current]; }

    Refusal perform(const ArenaAction& action);
    Refusal move(const ArenaAction& action);
    Refusal useSpecial(const std::string& slot, const ArenaAction& action);
    Refusal switchMech(uint32_t number);
    void fire(const std::string& slot, bool hits = true);
    void hit(const ArenaItem& weapon);
    int32_t blockedBy(ArenaMech& defender, int32_t damage, int32_t energyDamage) const;
    int32_t pushed(const Side& moved, const Side& from, int32_t amount) const;
    void coolDown(int32_t actionPoints);
    void replaceDestroyed();
    void write(std::string name, Value fields = Value::object());
    void goOn();
    void fireDrone();
    void beginTurn();

    const int32_t _steps;
    std::array<Side, 2> _sides;
    size_t _current = 0;
    int32_t _turn = 0;
    std::vector<Call> _calls;
};
