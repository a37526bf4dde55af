/*
 * Moves one tween to a given time, counted from its place in a list: it works out how far the
 * present repetition has come and sets the properties between their start and end values. The
 * first move that reaches the end of the delay starts it, which fixes the start values and takes
 * its properties away from other started tweens of the same target. Rewinding makes a started or
 * finished tween wait again.
 */
#include "runtime/time/RunningTween.h"

#include "runtime/time/Tweens.h"

RunningTween::Change& RunningTween::changeOf(const Property& property) {
    const auto found =
        std::find_if(changes.begin(), changes.end(), [&](const Change& change) { return change.property.isSameAs(property); });
    // The reference points into the vector, so it holds only until a change is added or dropped.
    return found == changes.end() ? changes.emplace_back(Change{property}) : *found;
}

void RunningTween::drop(const Property& property) {
    const auto dropped = std::erase_if(changes, [&](const Change& change) { return change.property.isSameAs(property); });
    // A tween that never had properties is a delayed call and must go on.
    if (dropped && changes.empty()) stop();
}

void RunningTween::moveTo(Moment time, bool isPassing) {
    if (!isAlive() || time < delay) return;
    // Held until the end, since setters and callbacks may release the last other reference.
    const Ref<Object> heldTarget = target.get(), heldOwner = owner.get();
    if (!heldTarget || !heldOwner) return stop();
    if (state == State::Waiting) start(*heldTarget);

    const Moment round = duration + pause;
    const Moment elapsed = time - delay;
    const bool isLast = !isEndless() && time >= length();
    const Moment rounds = isLast ? times : round > 0 ? elapsed / round : 0;
    const Moment inRound = elapsed - rounds * round;
    // With a duration of 300, a pause of 100 and 2 repetitions the length is 1100. Time 500 is 100
    // into the second round, a third of the way, or two thirds when reversed. A duration of 0
    // gives 1 without dividing.
    const double way = isLast || inRound >= duration ? 1 : double(inRound) / double(duration);
    apply(*heldTarget, isReversed && rounds % 2 ? 1 - way : way);
    if (step && (isLast || !isPassing)) step();
    // The step may have stopped the tween, and then it doesn't complete.
    if (!isLast || !isAlive()) return;
    state = State::Over;
    if (then) then();
}

void RunningTween::rewind() {
    const Ref<Object> heldTarget = target.get();
    if (!heldTarget || (state != State::Started && state != State::Over)) return;
    apply(*heldTarget, 0);
    state = State::Waiting;
}

void RunningTween::start(Object& object) {
    state = State::Started;
    for (Change& change : changes) {
        if (!change.from) change.from = change.property.get(object);
        // The mark is cleared so that a start after a rewind doesn't add again: 5 more than 10
        // stays 15.
        if (std::exchange(change.isRelative, false)) *change.to += *change.from;
    }
    Tweens::current().each([this](RunningTween& other) {
        // Waiting tweens keep their properties and take them over when they start themselves.
        if (&other == this || other.state != State::Started || !other.target.isSameAs(target)) return;
        for (const Change& change : changes) other.drop(change.property);
    });
}

void RunningTween::apply(Object& object, double way) {
    // The ends bypass the easing, so the exact start and end values are reached.
    const double eased = way <= 0 || way >= 1 ? way : ease(way);
    for (size_t i = 0; i < changes.size();) {
        const size_t before = changes.size();
        const auto set = changes[i].property.set; // it may drop properties from this tween
        set(object, std::lerp(*changes[i].from, *changes[i].to, eased));
        if (changes.size() == before) ++i; // else the next one has moved to this place
    }
}
