#pragma once

#include "robots/Driver.h"
#include "robots/Ways.h"

#include <limits>
#include <random>

/// Somebody who knows nothing of the game and taps everywhere, while the server has its troubles. What they do is written down as a script
/// that `drive` can play.
///
/// The game has to bear it: no error of its own leaves a handler, whatever is open there is a way on, and nothing piles up.
class Wanderer final : public Object {
public:
    /// The same seed leads the same way. The notes count what was visited, over several starts of the game.
    Wanderer(Game& game, Driver& driver, uint64_t seed, std::ostream& script, Value& notes);
    void beginAnywhere(); ///< somebody who has just installed the game
    bool isLeft() const { return _isLeft; }
    void wander(double seconds); ///< until then, or until the game is left; an error tells what it can't bear
    void goHome();               ///< to where the game begins; an error when there is no way
    void compareBooks();         ///< an error when the player doesn't see what the server says

private:
    struct Habit {
        int weight;
        void (Wanderer::*follow)();
    };
    static const Habit HABITS[];

    // What the player does.
    void touch();
    void touchWhatIsShown();
    void touchAnywhere();
    void press();
    void drag();
    void type();
    void pressKey();
    void goBack();
    void followWay();
    void follow(const Ways::Lines& lines);
    void lookElsewhere();

    // What the server does.
    void makeTrouble();
    void loseLink();
    void pushMessage();
    void heal();
    void healWithin(int minutes);

    // What has to hold.
    void mendMech();
    void findWayOn();
    void checkWhatWasKept();
    void checkBooks();
    void checkMemory();
    void gameFailed(const std::string& error);
    void leave() { _isLeft = true; }

    void act(const std::string& command);
    void screenOpened(const Value& message);
    void count(const char* kind, std::string_view name);
    Point anywhere();
    int pick(int below) { return int(_dice() % uint64_t(below)); }
    template<class List> const auto& pickFrom(const List& list) { return *std::next(std::begin(list), pick(int(std::size(list)))); }

    static constexpr double NEVER = std::numeric_limits<double>::infinity();
    Game& _game;
    Driver& _driver;
    const Ways _ways;
    std::mt19937_64 _dice; // not the game's own
    std::ostream& _script;
    Value& _notes;
    double _healTime = NEVER;
    std::string _error;
    bool _isLeft = false, _isPushing = false;
    bool _isSeekingWay = false; ///< nothing else goes wrong then
    bool _isCalm = false;       ///< nor until the next look at the books: what the player sees by then comes from answers alone
};
