/*
 * Plays one sound from loading to removal, fading it tick by tick. The owner must call
 * onEnterFrameTrigger for a fade to move, and learns through the Removed callback that the
 * instance is finished and which track follows.
 */
#include "client/sound/KrSoundInstance.h"

namespace {
constexpr double FADE_STEP = 0.011, FADE_END = 0.05; // a whole fade takes 88 ticks
}

KrSoundInstance::~KrSoundInstance() {
    if (_channel) _channel->stop();
}

void KrSoundInstance::initialize(const Ref<Sound>& sound, double volume, Removed removed, std::string_view nextTrack,
                                 double startPosition) {
    _sound = sound;
    _removed = std::move(removed);
    _nextTrack = nextTrack;
    _startPosition = startPosition;
    setVolume(volume, true);
    if (sound->isLoaded())
        play();
    else
        sound->on(SOUND_LOADED, this, &KrSoundInstance::play);
}

void KrSoundInstance::play() {
    _channel = _sound->play(_startPosition, _volume);
    // Without a channel no end would be reported, so it leaves at once and names no follower.
    if (!_channel) return removeMe(false);
    _channel->on(SOUND_ENDED, this, &KrSoundInstance::ended);
    if (_startPosition == 0) return;
    setVolume(0, true);
    setVolume(1, false);
}

void KrSoundInstance::setVolume(double volume, bool immediate, bool removeWhenReached) {
    if (immediate) {
        _volume = volume;
        if (_channel) _channel->setVolume(volume);
        return;
    }
    _targetVolume = volume;
    _isFading = true;
    _removeWhenReached = removeWhenReached;
    // A sound that is faded out must not start its successor.
    if (removeWhenReached) _nextTrack.clear();
}

void KrSoundInstance::onEnterFrameTrigger() {
    _totalFrames++;
    if (!_channel || !_isFading) return;
    // From 0 to 1, 87 steps of 0.011 reach 0.957; the next tick finds less than 0.05 left and sets
    // the target exactly.
    if (const double left = _targetVolume - _volume; std::abs(left) > FADE_END)
        return setVolume(_volume + std::copysign(FADE_STEP, left), true);
    _isFading = false;
    setVolume(_targetVolume, true);
    if (_removeWhenReached) removeMe();
}

void KrSoundInstance::removeMe(bool chain) {
    const Ref<KrSoundInstance> self(this); // the manager lets go of it
    if (_channel) _channel->stop();
    _channel = nullptr;
    // The callback is taken out before it runs, so a second removeMe can't report the removal
    // again.
    if (const auto removed = std::exchange(_removed, nullptr)) removed(*this, chain ? _nextTrack : "");
}
