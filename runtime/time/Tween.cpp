/*
 * Fills in a running tween through chained calls and stops tweens by target, property or owner.
 * The constructor already puts the tween into the list of single ones, and the calls after it
 * change that same shared object, so the chain should be complete before the list moves on.
 * Properties with a partner are handled by going along the partner pointers.
 */
#include "runtime/time/Tween.h"

#include "runtime/time/Tweens.h"

namespace {
void each(const std::function<void(RunningTween&)>& function) {
    if (Loop::exists()) Tweens::current().each(function); // at the program's end the loop goes first
}

void eachOf(const Object& target, const std::function<void(RunningTween&)>& function) {
    each([&](RunningTween& tween) {
        if (tween.target.get() == &target) function(tween);
    });
}
} // namespace

Tween::Tween(Object& target, Object* owner) : _running(make<RunningTween>(target, owner)) {
    Tweens::current().single.add(Tweens::now(), _running);
}

Tween& Tween::seconds(double seconds) {
    _running->duration = toMoment(seconds);
    return *this;
}

Tween& Tween::delay(double seconds) {
    _running->delay = toMoment(seconds);
    return *this;
}

Tween& Tween::ease(Ease::Function ease) {
    _running->ease = std::move(ease);
    return *this;
}

Tween& Tween::to(const Property& property, double value) {
    _running->changeOf(property).to = value;
    // SCALE to 2 makes two changes, one for each axis.
    return property.partner ? to(*property.partner, value) : *this;
}

Tween& Tween::by(const Property& property, double change) {
    // Until the start this holds the difference; starting adds the start value to it.
    _running->changeOf(property).to = change;
    _running->changeOf(property).isRelative = true;
    return property.partner ? by(*property.partner, change) : *this;
}

Tween& Tween::from(const Property& property, double value) {
    Object& target = *_running->target.get();
    auto& change = _running->changeOf(property);
    // Has to be read before the setter below overwrites it. From 0 at a present x of 100 the tween
    // leads back to 100, unless an end value is already there or a later `to` replaces it.
    if (!change.to) change.to = property.get(target);
    change.from = value;
    property.set(target, value);
    return property.partner ? from(*property.partner, value) : *this;
}

Tween& Tween::count(double from, double to, std::function<void(int)> eachWhole) {
    // The last number is shared because the setter is copied at every step, and all copies must
    // know what was reported.
    const auto report = [eachWhole = std::move(eachWhole), last = std::make_shared<std::optional<int>>()](Object&, double value) {
        const int whole = int(value);
        // Nothing is stored at first, which differs from any number, so the first value is
        // reported too. Values of 0, 0.4, 1.2 and 1.9 report 0 and 1.
        if (std::exchange(*last, whole) != whole) eachWhole(whole);
    };
    // Without a name it is never the same as another property, so no other tween can take it away.
    // It needs no getter, as its start value is given.
    _running->changes.push_back({{.set = report}, from, to});
    return *this;
}

Tween& Tween::repeat(int times, bool reversed, double pause) {
    _running->times = times;
    _running->isReversed = reversed;
    _running->pause = toMoment(pause);
    return *this;
}

Tween& Tween::eachStep(Loop::Work step) {
    _running->step = std::move(step);
    return *this;
}

Tween& Tween::then(Loop::Work completed) {
    _running->then = std::move(completed);
    return *this;
}

void Tween::stop() {
    // A default Tween has nothing to stop.
    if (_running) _running->stop();
}

bool Tween::isRunning() const { return _running && _running->isAlive(); }

void stopTweens(const Object& target) { eachOf(target, &RunningTween::stop); }

void stopTween(const Object& target, const Property& property) {
    // Tweens that also change something else go on with the rest; those left without properties
    // stop.
    for (const Property* part = &property; part; part = part->partner) eachOf(target, [part](RunningTween& tween) { tween.drop(*part); });
}

void stopTweensOf(const Object* owner) {
    each([owner](RunningTween& tween) {
        if (tween.owner.get() == owner) tween.stop();
    });
}

void stopAllTweens() { each(&RunningTween::stop); }

bool isTweening(const Object& target) {
    bool is = false;
    // Tweens still waiting for their delay count as well.
    eachOf(target, [&is](const RunningTween& tween) { is = is || tween.isAlive(); });
    return is;
}
