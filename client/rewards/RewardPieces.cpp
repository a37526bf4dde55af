/*
 * Holds the moving pieces of the reward screen: growth, the crate, the pile of coins and the bar
 * for fragments. Each is set up once per reward and then moved on by one call a tick, keeping its
 * own counters between calls. Those that return a bool give true when they are through, and the
 * caller goes on from there. The crate's shake() and fly() return nothing: the first repeats while
 * it is called, the second ends by hiding the crate.
 */
#include "client/rewards/RewardPieces.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/SmallEffects.h"
#include "client/kit/widgets/KrBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"

namespace {
Ref<Clip> addAsset(Container& holder, std::string_view name) {
    const auto clip = KrExternalAssetsManager::gi()->getAsset("general", name, 0, 0, true);
    holder.addChild(clip);
    return clip;
}
}

// Overshoots and settles: the tenths go 1, 3, 5, 7, 9, 11, 13, then 12, 11, 10, and the 11th call
// returns true. Whole tenths keep the comparisons exact.
bool GrowIn::step(Node& piece) {
    constexpr uint32_t GROWING_TICKS = 6;
    constexpr int FIRST = 1, GROWTH = 2, FULL = 10; // tenths of its size
    if (_tick == 0) {
        _tenths = FIRST;
        piece.setVisible(true);
    } else if (_tick <= GROWING_TICKS) {
        _tenths += GROWTH;
    } else if (_tenths > FULL) {
        --_tenths;
    } else {
        piece.setScale(1);
        return true;
    }
    ++_tick;
    piece.setScale(_tenths / 10.);
    return false;
}

// The crate.

RewardCrate::RewardCrate(Container& holder)
    : _whole(addAsset(holder, "icon_lootBig")), _centre(addAsset(holder, "icon_lootCenter")), _left(addAsset(holder, "icon_lootLeft")),
      _right(addAsset(holder, "icon_lootRight")) {
    hide();
}

void RewardCrate::hide() {
    for (const auto& piece : {_whole, _centre, _left, _right}) piece->setVisible(false);
    _isFlying = false;
}

void RewardCrate::setDifficulty(uint32_t difficulty) {
    // Frames count from 1, so a difficulty of 0 shows the first and one too high the last. The
    // halves get the same frame as the whole crate, to match it when it bursts.
    for (const auto& piece : {_whole, _left, _right}) piece->stopAt(std::clamp(int(difficulty), 1, piece->totalFrames()));
}

void RewardCrate::start() {
    hide();
    _growth.restart();
    _waited = 0;
    _isShaking = false;
    _whole->setPosition(0, 0);
}

bool RewardCrate::enter() { return _growth.step(*_whole); }

void RewardCrate::shake() {
    constexpr uint32_t PATIENCE = 120, SHORTER_BY = 80;
    constexpr double DISTANCE = 20;
    ++_waited;
    // After 120 ticks the crate jumps from side to side, by 20 at first and one less each tick,
    // until it rests at 0 after 21 ticks.
    if (!_isShaking && _waited >= PATIENCE) {
        _isShaking = true;
        _distance = DISTANCE;
    }
    if (!_isShaking) return;
    _whole->setX(_waited % 2 == 0 ? _distance : -_distance);
    if (_distance-- > 0) return;
    _whole->setX(0);
    _isShaking = false;
    // A head start for the next wait, so that the shakes don't come evenly: a chance of .5 gives
    // 40, which leaves 80 ticks.
    _waited = uint32_t(std::ceil(chance() * SHORTER_BY));
}

void RewardCrate::open() {
    _whole->setVisible(false);
    // The three pieces take the place of the whole crate, and are put back to the middle because
    // an earlier flight has moved the halves.
    for (const auto& piece : {_centre, _left, _right}) {
        piece->setPosition(0, 0);
        piece->setVisible(true);
    }
    if (_centre->hasLabel("animOn")) _centre->playFrom("animOn");
    KrSoundManager::gi()->createSound("fireBullet1", 1);
    _isFlying = true;
    _flown = 0;
}

void RewardCrate::fly() {
    constexpr double SPEED = 50;
    constexpr uint32_t TICKS = 7;
    if (!_isFlying) return;
    _left->moveBy(-SPEED, 0);
    _right->moveBy(SPEED, 0);
    // After 7 ticks the halves are 350 away on either side. hide() also ends the flight, so
    // further calls do nothing.
    if (++_flown == TICKS) hide();
}

// The coins.

RewardCoins::RewardCoins(Clip& screen)
    : _front(screen.child("mcGoldCoinsFrontHolder")), _back(screen.child("mcGoldCoinsBackHolder")),
      _frontReflection(screen.child("mcGoldCoinsFrontHolder_reflection")),
      _backReflection(screen.child("mcGoldCoinsBackHolder_reflection")) {}

void RewardCoins::clear() {
    for (Container* holder : {&_front, &_back, &_frontReflection, &_backReflection}) {
        holder->removeChildren();
        holder->setScale(1);
    }
    _coins.clear();
    // A pile cleared between the two ticks of a coin would otherwise leave the next pile to start
    // with the second.
    _hasRisen = false;
}

void RewardCoins::pile(uint32_t gold) {
    constexpr uint32_t GOLD_OF_A_COIN = 50, FEWEST = 7, MOST = 26;
    constexpr double HEIGHT = 11, SIDE = 40, REFLECTED_AT = 10;
    struct Column {
        bool isFront;
        double x;
        uint32_t mirrored; // its lowest coins
        uint32_t coins = 0;
    };
    clear();
    Column centre{true, 0, 5}, left{false, -SIDE, 6}, right{false, SIDE, 6};
    // Of six coins, three go to the centre, two to the left and one to the right. The index starts
    // at 1, so 7 coins make columns of 4, 2 and 1.
    Column* const order[]{&centre, &centre, &centre, &left, &left, &right}; // by the remainder
    // One coin for each 50 begun, within limits: 1000 gold makes 20 coins, 100 makes 7 and 5000
    // makes 26.
    const uint32_t coins = std::clamp((gold + GOLD_OF_A_COIN - 1) / GOLD_OF_A_COIN, FEWEST, MOST);
    for (uint32_t i = 0; i < coins; ++i) {
        Column& column = *order[(i + 1) % 6];
        Coin coin{addAsset(column.isFront ? _front : _back, "mcGoldCoin"), {}};
        coin.coin->setPosition(column.x, -HEIGHT * column.coins);
        if (column.coins < column.mirrored) {
            Container& mirror = column.isFront ? _frontReflection : _backReflection;
            coin.reflection = makeClip("mcGoldCoin");
            // Coins go up by 11 from 0 and their reflections down by 11 from 10, so the second
            // coin at -11 is mirrored at 21.
            coin.reflection->setPosition(column.x, REFLECTED_AT - coin.coin->y());
            mirror.addChildAt(coin.reflection, 0); // the lowest coin's lies on top
        }
        ++column.coins;
        _coins.push_back(std::move(coin));
    }
}

bool RewardCoins::shrink() {
    constexpr double STEP = .15, GONE = .1;
    // One holder speaks for all four, as clear() sets them to the same scale and they shrink
    // together.
    if (_back.scaleX() <= GONE) return true;
    for (Container* holder : {&_front, &_back, &_frontReflection, &_backReflection})
        holder->setScale(std::max(0., holder->scaleX() - STEP));
    return false;
}

bool RewardCoins::collect(const Node& flyingHolder) {
    constexpr double RISE = 4, ABOVE = 30;
    if (_coins.empty()) return true;
    // The last coin added is the top one of its column, so the pile is taken from above.
    const Coin& last = _coins.back();
    // Each coin takes two calls: it stretches upwards on the first and flies off on the second, so
    // 10 coins take 20 ticks.
    if (!std::exchange(_hasRisen, !_hasRisen)) {
        if (last.reflection) last.reflection->removeFromParent();
        last.coin->moveBy(0, -RISE);
        last.coin->setScaleY(last.coin->scaleY() + 1);
        return false;
    }
    // Worked out while the coin still has a parent, before it is removed below.
    const Point from = last.coin->parent()->matrixTo(&flyingHolder).apply(last.coin->position());
    KrEffecstManager::gi()->createFlyingGoldCoinEffect({from.x, from.y - ABOVE});
    last.coin->removeFromParent();
    _coins.pop_back();
    return _coins.empty();
}

// Fragments.

RewardFragments::RewardFragments(Clip& screen) : mcBar(screen.child("mcBar")), txtBarAmount(screen.child("txtBarAmount")) {}

void RewardFragments::initialize() {
    mcBar.initialize(KrBar::COLOR_BLUE);
    TextUtils::outline(txtBarAmount);
}

void RewardFragments::start(const KrDisplayRewardData& reward) {
    _before = reward.fillAnim_amountBefore;
    _amount = reward.amount;
    _most = reward.fillAnim_amountMax;
    _ticks = _counted = 0;
    mcBar.setFill(_most ? double(_before) / _most : 0);
    mcBar.setVisible(true);
}

bool RewardFragments::count() {
    constexpr uint32_t TICKS_APPEARING = 10, TICKS_BEFORE_COUNT = 20, LONGEST_COUNT = 25, SLOWEST_STEP = 5;
    const uint32_t tick = _ticks++;
    if (tick <= TICKS_APPEARING) mcBar.setAlpha(double(tick) / TICKS_APPEARING);
    if (tick == TICKS_APPEARING) show(0, false);
    if (tick < TICKS_BEFORE_COUNT) return false;
    // Few fragments are counted slowly and many quickly: 5 take a step every 5 ticks, 10 every 2,
    // and more than 25 one each tick. An amount of 0 must not be divided by and is through on the
    // first tick after the wait.
    const uint32_t step = _amount ? std::clamp(LONGEST_COUNT / _amount, 1u, SLOWEST_STEP) : 1;
    if (tick % step == 0 && _counted < _amount) show(++_counted, true);
    return _counted >= _amount;
}

void RewardFragments::finish() {
    mcBar.setAlpha(1);
    // The count itself stays where it was, so a count() afterwards would show lower numbers again.
    show(_amount, true);
}

void RewardFragments::hide() {
    txtBarAmount.setText("");
    mcBar.setVisible(false);
    mcBar.setAlpha(0);
}

void RewardFragments::show(uint32_t amount, bool animate) {
    // Without a maximum the bar stays empty instead of dividing by zero. With 20 before, 5 added
    // and a maximum of 50, it is half full and the text says 25 / 50.
    mcBar.setFill(_most ? double(_before + amount) / _most : 0, animate);
    txtBarAmount.setText(std::to_string(_before + amount) + " / " + std::to_string(_most));
}
