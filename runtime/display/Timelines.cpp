#include "runtime/display/Timelines.h"

#include "runtime/time/Loop.h"

Timelines& Timelines::all() {
    static const auto& timelines = *new Ref(make<Timelines>()); // never destroyed: clips live until the very end
    return *timelines;
}

void Timelines::add(Clip* clip) {
    _playing.emplace_back(clip);
    if (_frames || !Loop::exists()) return;
    EventSource& frames = Loop::current().frames();
    frames.on("frameStart", this, &Timelines::step);
    frames.on("frameEnd", this, &Timelines::painted);
    _frames = &frames;
}

void Timelines::step() {
    const size_t count = _playing.size(); // scripts may add more, which play on from the next frame
    for (size_t i = 0; i < count; ++i)
        if (const Ref<Clip> clip = _playing[i].get()) clip->playOn();
    std::erase_if(_playing, [](const auto& clip) { return !clip || !clip->staysListed(); });
}
