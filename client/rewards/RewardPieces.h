#pragma once

#include "client/common/KrClip.h"

#include <vector>

class KrBar;
class KrDisplayRewardData;

/// Comes up small, grows beyond its size, and settles.
class GrowIn {
public:
    void restart() { _tick = 0; }
    bool step(Node& piece); ///< a tick; true once it stands
private:
    uint32_t _tick = 0;
    int _tenths = 0;
};

/// A crate that waits to be opened, and its pieces as they fly apart.
class RewardCrate {
public:
    explicit RewardCrate(Container& holder);
    void hide();
    void setDifficulty(uint32_t difficulty); ///< that of the mission, from 1; it has the look
    void start();                            ///< its entrance is next
    bool enter();                            ///< a tick; true once it stands
    void shake();                            ///< now and then, while it waits
    void open();
    void fly(); ///< a tick of the pieces, until they are gone

private:
    const Ref<Clip> _whole, _centre, _left, _right;
    GrowIn _growth;
    uint32_t _waited = 0, _flown = 0;
    double _distance = 0;
    bool _isShaking = false, _isFlying = false;
};

/// Piles of coins with their mirror images. The topmost coins leave first.
class RewardCoins {
public:
    explicit RewardCoins(Clip& screen);
    void pile(uint32_t gold);
    void clear();
    bool shrink();                          ///< a tick of leaving all at once; true when nothing is left
    bool collect(const Node& flyingHolder); ///< a tick of flying off, one after another; true when the last has gone

private:
    struct Coin {
        Ref<Clip> coin, reflection;
    };
    std::vector<Coin> _coins;
    bool _hasRisen = false;
    Container &_front, &_back, &_frontReflection, &_backReflection;
};

/// Fragments of an item box. They are counted one by one into a bar that says how many the next box still needs.
class RewardFragments {
public:
    explicit RewardFragments(Clip& screen);
    void initialize();
    void start(const KrDisplayRewardData& reward);
    bool count();  ///< a tick; true when all are in the bar
    void finish(); ///< all are there at once
    void hide();

private:
    void show(uint32_t amount, bool animate);

    KrBar& mcBar;
    TextField& txtBarAmount;
    uint32_t _before = 0, _amount = 0, _most = 0;
    uint32_t _ticks = 0, _counted = 0;
};
