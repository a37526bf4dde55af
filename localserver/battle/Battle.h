#pragma once

#include "localserver/battle/BattleGround.h"
#include "localserver/battle/BattleShot.h"
#include "localserver/battle/BattleSide.h"

/// What a player does in a turn. Steps are the server's.
struct TurnAction {
    enum class Kind { ShutDown, Walk, Jump, Fire, Teleport, Charge, Harpoon, Shield, Drone, Kit, SwitchMech };
    Kind kind = Kind::ShutDown;
    std::string slot = {}; ///< of what is fired or used: "sideWeapon2", "leg", "kit1"
    int32_t step = 0;      ///< to go to
    uint32_t mech = 0;     ///< to bring, from 1
    bool isOn = true;      ///< of shield and drone
};

/// A battle of two sides, in the arena as on the map of a mission. It knows the rules and nothing of who plays, or how it is shown.
///
/// Everything that happens is written down as a call: what clients are to show, with the whole state after it. An action often brings
/// several, since the end of a turn, a drone's shot and the cooling of an overheated mech need nobody's order.
class Battle {
public:
    enum class Refusal { None, NotYourTurn, NotInRange, NotAllowed, NoUsesLeft, NotEnoughResources, NoShield, NoSuchItem };

    using Side = BattleSide;

    Battle(BattleGround field, Side first, Side second);                                    ///< the first one begins, with a single action
    static Battle somewhere(std::vector<BattleMech> first, std::vector<BattleMech> second); ///< field and places are left to chance
    Refusal act(size_t side, const TurnAction& action);
    void timeIsUp(); ///< whoever has the turn does nothing more in it

    struct Call {
        std::string name;
        Value fields; ///< with `syncData`
        size_t side;  ///< whose turn it is
    };
    std::vector<Call> takeCalls() { return std::exchange(_calls, {}); }
    Value state() const;

    const Side& side(size_t side) const { return _sides.at(side); }
    const BattleGround& field() const { return _field; }
    int32_t steps() const { return _field.steps(); }
    size_t current() const { return _current; }
    int32_t turn() const { return _turn; }
    bool isOver() const { return _sides[0].isBeaten() || _sides[1].isBeaten(); }
    size_t winner() const { return _sides[0].isBeaten() ? 1 : 0; }

    // What could be done, for whoever chooses.
    int32_t distance() const { return std::abs(_sides[0].step - _sides[1].step); }
    Refusal mayFire(const std::string& slot) const;
    Refusal mayMove(const TurnAction& action) const;

private:
    Side& own() { return _sides[_current]; }
    Side& other() { return _sides[1 - _current]; }
    const Side& own() const { return _sides[_current]; }
    const Side& other() const { return _sides[1 - _current]; }

    using Abilities = std::vector<BattleAbility>;
    Refusal perform(const TurnAction& action);
    Refusal move(const TurnAction& action);
    Refusal useSpecial(const std::string& slot, const TurnAction& action);
    Refusal switchShield(bool isOn);
    Refusal switchDrone(bool isOn);
    Refusal useKit(const std::string& slot);
    Refusal switchMech(uint32_t number);
    Abilities fire(const std::string& slot, bool hits = true);
    void spendAction(Abilities& abilities);
    bool happens(BattleAbility ability, Abilities& abilities) const; ///< to the mech whose turn it is
    void replaceDestroyed();
    void write(std::string name, Value fields = Value::object(), const Abilities& abilities = {});
    void goOn();
    void coolDown(int32_t actionPoints, std::string call);
    void coolOverheated();
    void fireDrone();
    void endTurn();
    void beginTurn();

    const BattleGround _field;
    std::array<Side, 2> _sides;
    size_t _current = 0;
    int32_t _turn = 0;
    std::vector<Call> _calls;
};
