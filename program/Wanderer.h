#pragma once

#include "client/events/KrPubSub.h"
#include "program/Driver.h"

#include <random>

/// Somebody who knows nothing of the game and taps everywhere, while the server has its troubles. What they do is written down as a script
/// that `drive` can play.
///
/// The game has to bear it: no error leaves its code, and whatever is open, there is a way to a screen from which the game goes on.
class Wanderer final : public Object {
public:
    /// `notes` counts what was visited, over several starts of the game.
    Wanderer(Game& game, Driver& driver, uint64_t seed, std::ostream& script, Value& notes);
    void wander(double seconds); ///< until then, or until the game is left; an error tells what the game can't bear

private:
    using Habit = void (Wanderer::*)();
    struct Place {
        Rect box;
        std::string name;
    };

    // What they do.
    void touch();
    void touchAnywhere();
    void press();
    void drag();
    void type();
    void pressKey();
    void goBack();
    void followPlan();
    void lookElsewhere();
    void makeTrouble();
    void loseLink();
    void heal();
    void pushMessage();
    void findWayOn();

    void act(const std::string& command);
    void noteMemory();
    void count(const char* kind, std::string_view name);
    std::vector<Place> places() const;
    void gameFailed(const std::string& error);
    void leave() { _isLeft = true; }

    int pick(int below) { return int(_dice() % uint64_t(below)); }
    template<class List> const auto& pickFrom(const List& list) { return *std::next(std::begin(list), pick(int(std::size(list)))); }

    Game& _game;
    Driver& _driver;
    std::mt19937_64 _dice; // not the game's
    std::ostream& _script;
    Value& _notes;
    double _healTime = std::numeric_limits<double>::infinity();
    std::string _error;
    bool _isLeft = false;
};
