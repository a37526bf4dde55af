#pragma once

#include "robots/Driver.h"
#include "robots/Sight.h"

#include <random>

/// Somebody who only wants to get back to where the game begins, and taps what can be seen. Phones have no back key, so there has to be a
/// way without one.
class HomeGoer {
public:
    HomeGoer(Game& game, Driver& driver);

    bool goHome(); ///< false when so many taps lead nowhere
    /// From home on, as from anywhere: the first tap that changes what is open, or "" when none does.
    std::string wayOn();
    std::string helpfulTap();
    void act(const std::string& command);
    void tryTaps(const std::vector<std::string>& things, double pause);
    const std::string& lastTap() const { return _lastTap; }

private:
    void takeStep();
    void comeBack();
    std::vector<Point> waysOut(const std::vector<TouchablePlace>& places) const;
    int pick(size_t below) { return int(_dice() % below); }

    struct Leaver final : Object {
        bool isLeft = false;
        void leave() { isLeft = true; }
    };
    Game& _game;
    Driver& _driver;
    std::mt19937_64 _dice{1}; // not the game's own
    const Ref<Leaver> _leaver = make<Leaver>();
    std::string _lastTap;
};
