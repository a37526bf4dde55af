#pragma once

#include "runtime/display/Clip.h"

/// Moves every clip that plays on by one frame, before others hear of the display frame.
class Timelines final : public Object {
public:
    static Timelines& all();

    void add(Clip* clip);
    /// The number of the picture that is painted next. Whatever a clip has entered for it is seen before it plays on.
    uint64_t nextPicture() const { return _nextPicture; }

private:
    void step();
    void painted() { ++_nextPicture; }

    Weak<EventSource> _frames; // of the loop that drives us
    std::vector<Weak<Clip>> _playing;
    uint64_t _nextPicture = 1;
};
