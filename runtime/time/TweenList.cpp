/*
 * Moves a group of tweens along a common time. A long move is cut at the moments where a tween
 * starts or ends, and at each of these stops the tweens run in order of their times.
 */
#include "runtime/time/TweenList.h"

#include "runtime/base/Turn.h"

void TweenList::add(Moment at, Ref<RunningTween> tween) {
    // Goes behind entries of the same time, so these run in the order they were added.
    const auto later = std::find_if(_entries.begin(), _entries.end(), [&](const Entry& entry) { return entry.at > at; });
    _entries.insert(later, {at, std::move(tween)});
}

void TweenList::remove(const Ref<RunningTween>& tween) {
    std::erase_if(_entries, [&](const Entry& entry) { return entry.tween == tween; });
}

void TweenList::removeDone() {
    std::erase_if(_entries, [](const Entry& entry) { return !entry.tween->isAlive(); });
}

Moment TweenList::duration() const {
    Moment duration = 0;
    for (const auto& [at, tween] : _entries) duration = std::max(duration, at + tween->length());
    return duration;
}

void TweenList::moveTo(Moment position) {
    _isHalted = false;
    while (!_isHalted) {
        // If one tween ends at 300 and the next starts there, a move from 0 to 1000 stops at 300
        // first, then at 1000.
        Moment next = position;
        for (const auto& [at, tween] : _entries)
            for (const Moment moment : {at + tween->delay, at + tween->length()})
                if (moment > _position) next = std::min(next, moment);
        // The position never moves back here; only a rewind does that.
        _position = std::max(_position, next);
        run(_position < position);
        if (_position >= position) return;
    }
}

void TweenList::run(bool isPassing) {
    for (const auto& [at, tween] : std::vector(_entries)) { // what is called may add more
        if (_isHalted || at > _position) return;
        // Stopped after a failure, so that it isn't tried again at the next stop.
        if (!guarded([&] { tween->moveTo(_position - at, isPassing); })) tween->stop();
    }
}

void TweenList::rewind() {
    // Backwards, so that the earliest start value is written last: after x went from 0 to 100 and
    // on to 50, this sets 100, then 0.
    for (auto entry = _entries.rbegin(); entry != _entries.rend(); ++entry) entry->tween->rewind();
    _position = 0;
}
