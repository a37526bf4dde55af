/*
 * Plays tweens and calls at set times on a list of its own, with pauses, jumps and repetitions.
 * While it plays it is entered in the shared list of plans, and `step` turns the present time into
 * a position by subtracting the start time. Playing and jumping therefore set that start anew.
 */
#include "runtime/time/TweenPlan.h"

#include "runtime/time/Tweens.h"

TweenPlan::TweenPlan(Object* owner) : _owner(owner), _list(std::make_unique<TweenList>()) {}

TweenPlan::~TweenPlan() = default;

void TweenPlan::add(double at, const Tween& tween) {
    // Its constructor entered it among the single tweens; left there, two lists would move it.
    Tweens::current().single.remove(tween._running);
    _list->add(toMoment(at), tween._running);
}

void TweenPlan::add(double at, Loop::Work call) {
    // A tween without properties serves as the call. Nothing is added once the owner has gone.
    if (const Ref<Object> owner = _owner.get()) add(at, Tween(*owner, owner.get()).then(std::move(call)));
}

double TweenPlan::duration() const { return _list->duration() / 1e6; }

void TweenPlan::addLabel(std::string label, double at) { _labels[std::move(label)] = at; }

double TweenPlan::timeOf(std::string_view label) const {
    const auto found = _labels.find(label);
    if (found == _labels.end()) throw std::out_of_range("a plan has no label \"" + std::string(label) + "\"");
    return found->second;
}

bool TweenPlan::isPlaying() const {
    const auto& plans = Tweens::current().plans;
    return std::find(plans.begin(), plans.end(), this) != plans.end();
}

void TweenPlan::play() {
    if (isPlaying()) return;
    // Set back by what has already been played: at 5 seconds with a position of 2 the start is 3,
    // so a paused plan goes on where it was.
    _start = Tweens::now() - _list->position();
    Tweens::current().plans.emplace_back(this);
}

void TweenPlan::pause() {
    // Needed when a call of this plan pauses it in the middle of a move.
    _list->halt();
    std::erase_if(Tweens::current().plans, [this](const auto& plan) { return plan == this; });
}

void TweenPlan::jumpTo(double at) {
    _list->moveTo(toMoment(at));
    _start = Tweens::now() - _list->position();
}

void TweenPlan::repeat(int times, double pause) {
    _times = times;
    _pause = toMoment(pause);
}

bool TweenPlan::step(Moment now) {
    const Moment round = _list->duration() + _pause;
    if (_times != 0 && now - _start >= round) {
        // Finishes the round before the next begins. With a round of 2 seconds, a step at 2.5
        // moves to 2, rewinds and then moves to 0.5. A negative number of repetitions is not
        // counted down and goes on for ever.
        _list->moveTo(round);
        if (!isPlaying()) return false; // a call has paused it
        _list->rewind();
        _start += round;
        if (_times > 0) --_times;
    }
    _list->moveTo(now - _start);
    const auto& entries = _list->entries();
    // Finished tweens count while repetitions are left, as a rewind wakes them; stopped ones
    // don't.
    return _owner && std::any_of(entries.begin(), entries.end(), [this](const auto& entry) {
               return entry.tween->isAlive() || (_times != 0 && entry.tween->state == RunningTween::State::Over);
           });
}
