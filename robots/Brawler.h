#pragma once

#include "robots/Driver.h"
#include "robots/Referee.h"

#include <random>

/// Fights one battle through the real screens as impatient people do: taps come twice, late or early, the autopilot goes on and off, the
/// clock runs out at any moment, and opponents leave. What happens is written down as a script that `drive` can play.
class Brawler final : public Object {
public:
    /// The seed chooses the kind of battle and everything in it.
    Brawler(Game& game, Driver& driver, uint64_t seed, std::ostream& script);
    void brawl(); ///< and back to the menu; an error tells what can't be right

    static std::string_view kindOf(uint64_t seed);
    static bool needsSecond(uint64_t seed);

private:
    struct Kind;
    struct Habit {
        int weight;
        void (Brawler::*follow)();
    };
    static const std::vector<Kind>& kinds();
    static const Habit IN_OWN_TURN[], IN_OTHERS_TURN[];

    // What the player does.
    void tapAction();
    void tapTwice();
    void tapAnyAction();
    void tapField();
    void switchAutopilot();
    void waitForClock();
    void askToLeave();
    void idle();

    // What the opponent does.
    void loseOpponent();
    void delayOpponent();

    void begin();
    void pickMechs();
    void fight();
    void leadOn();
    void goHome();
    void follow(std::span<const Habit> habits);

    struct Place {
        Point at;
        std::string type;
        bool isEnabled, isBlocked; ///< the bar may be locked for a moment; what is blocked stays so for longer
    };
    std::vector<Place> actions() const;
    void tap(const Place& place);
    bool isChoosingStep() const;

    void act(const std::string& command);
    void gameFailed(const std::string& error);
    int pick(int below) { return int(_dice() % uint64_t(below)); }

    Game& _game;
    Driver& _driver;
    const Kind& _kind;
    std::mt19937_64 _dice; // not the game's own
    std::ostream& _script;
    const Ref<Referee> _referee;
    std::string _error;
};
