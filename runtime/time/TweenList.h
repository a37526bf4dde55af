#pragma once

#include "runtime/time/RunningTween.h"

#include <vector>

/// Tweens, each from its own time on.
///
/// However far it is moved at once, each of them starts and ends at its own moment: one that follows another starts from where that ended.
class TweenList {
public:
    struct Entry {
        Moment at;
        Ref<RunningTween> tween;
    };

    void add(Moment at, Ref<RunningTween> tween);
    void remove(const Ref<RunningTween>& tween);
    void removeDone();
    const std::vector<Entry>& entries() const { return _entries; }
    Moment duration() const;

    Moment position() const { return _position; }
    void moveTo(Moment position);
    void halt() { _isHalted = true; } ///< also in the middle of a move
    void rewind();

private:
    void run(bool isPassing);

    std::vector<Entry> _entries; // in order of time
    Moment _position = 0;
    bool _isHalted = false;
};
