#pragma once

#include "runtime/sound/Sound.h"

#include <functional>

/// An effect or a piece of music: it plays as soon as its file is there, and can fade.
class KrSoundInstance final : public Object {
public:
    using Removed = std::function<void(KrSoundInstance& instance, std::string nextTrack)>;
    ~KrSoundInstance() override;

    /// What doesn't begin at its beginning fades in. `nextTrack` is what follows, "" for nothing.
    void initialize(const Ref<Sound>& sound, double volume, Removed removed, std::string_view nextTrack = "", double startPosition = 0);
    void setVolume(double volume, bool immediate, bool removeWhenReached = false);
    void onEnterFrameTrigger();
    void removeMe(bool chain = true);

    double getPosition() const { return _channel ? _channel->position() : 0; } ///< milliseconds
    bool isLeaving() const { return _isFading && _removeWhenReached; }
    uint32_t getTotalFrames() const { return _totalFrames; } ///< ticks since it was made

private:
    void play();
    void ended() { removeMe(); }

    Ref<Sound> _sound;
    Ref<SoundChannel> _channel;
    Removed _removed;
    std::string _nextTrack;
    double _startPosition = 0;
    double _volume = 1;
    double _targetVolume = 1;
    bool _isFading = false;
    bool _removeWhenReached = false;
    uint32_t _totalFrames = 0;
};
