/*
 * Holds effects and music in lists until they end, and each instance is erased through its Removed
 * callback. Only music gets ticks, so only music can fade. Music starts in pairs: a track and what
 * follows it. A track cut short can be resumed once in place of the next request, for which _last,
 * _lastTicks, _lastPosition and _resumes carry over from one start to the next.
 */
#include "client/sound/KrSoundManager.h"

#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundInstance.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/Application.h"

namespace {
constexpr double EFFECTS_VOLUME = 0.4;
constexpr uint32_t SHORT_TICKS = 1500;           // a track stopped earlier is resumed
constexpr uint32_t PLAYED_TO_ITS_END = 99999999; // and isn't
constexpr uint32_t MOST_RESUMES = 1;
}

KrSoundManager::KrSoundManager() = default;
KrSoundManager::~KrSoundManager() = default;

void KrSoundManager::initialize() {
    Application::current().on(APP_ACTIVATED, this, &KrSoundManager::unmute);
    Application::current().on(APP_DEACTIVATED, this, &KrSoundManager::mute);
}

void KrSoundManager::onEnterFrameTrigger() {
    // A copy is walked, because a tick can finish a fade and erase the instance from _music.
    for (const auto& instance : Instances(_music)) instance->onEnterFrameTrigger();
}

void KrSoundManager::mute() {
    if (std::exchange(_isMuted, true)) return; // what is remembered would be the silence
    _volumeBeforeMute = overallVolume();
    setOverallVolume(0);
}

void KrSoundManager::unmute() {
    if (std::exchange(_isMuted, false)) setOverallVolume(_volumeBeforeMute);
}

/// A story's film may have ended with its player. The next one has switched nothing off, and hears the game as after a start: the opening
/// film has its own music, and not what a short battle has left.
void KrSoundManager::forgetPlayer() {
    removeAllMusic();
    // Must follow removeAllMusic, which records the ticks and position of what it stops.
    resetMusicTrackParameters();
    _soundIsOn = _musicIsOn = true;
}

// Effects.

void KrSoundManager::createSound(std::string_view name, double volume) {
    if (!_soundIsOn) return;
    Ref<Sound> sound;
    try {
        sound = KrExternalAssetsManager::gi()->getSound(name);
    } catch (const std::exception&) {
        return OvLogger::log("ERROR: sound '" + std::string(name) + "' doesn't exist");
    }
    // The instance is in the list before it starts, since a sound that gets no channel can be
    // removed during initialize.
    const auto instance = _effects.emplace_back(make<KrSoundInstance>());
    instance->initialize(sound, EFFECTS_VOLUME * volume,
                         [this](KrSoundInstance& ended, const std::string&) { std::erase(_effects, &ended); });
}

// Music.

void KrSoundManager::createMusic(std::string_view track, std::string_view nextTrack) {
    startMusic({std::string(track), std::string(nextTrack)}, false);
}

void KrSoundManager::startMusic(Pair pair, bool isChained) {
    if (!_musicIsOn) return;
    // Track A, stopped after 900 ticks, comes back when B is asked for, at its old position and
    // with _resumes at 1. The request after that starts afresh.
    if (!_last.track.empty() && _lastTicks < SHORT_TICKS && _resumes < MOST_RESUMES) {
        pair = _last;
        _resumes++;
    } else {
        _lastPosition = 0;
        _resumes = 0;
        if (!isChained) KrScreensManager::gi()->tellIfOpened(SCR_BATTLE, "increaseMusicTrack");
    }
    _last = pair;
    loadMusic(pair);
    const auto instance = _music.emplace_back(make<KrSoundInstance>());
    const auto removed = [this](KrSoundInstance& ended, const std::string& nextTrack) {
        std::erase(_music, &ended);
        if (!nextTrack.empty()) musicEnded(nextTrack);
    };
    // A position other than 0 makes the instance fade in; the exchange lets it serve for one start
    // only.
    instance->initialize(_musicFiles[pair.track], 1, removed, pair.next, std::exchange(_lastPosition, 0));
}

void KrSoundManager::musicEnded(const std::string& nextTrack) {
    // Far above SHORT_TICKS, so the follower isn't taken for a resume. It is its own successor and
    // repeats until it is stopped.
    _lastTicks = PLAYED_TO_ITS_END;
    startMusic({nextTrack, nextTrack}, true);
}

void KrSoundManager::loadMusic(const Pair& pair) {
    auto earlier = std::exchange(_musicFiles, {});
    for (const std::string& track : {pair.track, pair.next}) {
        if (track.empty() || _musicFiles.contains(track)) continue;
        // Files of the new pair are reused if already held; others drop out of the map.
        const Ref<Sound>& file = earlier[track];
        _musicFiles[track] = file ? file : Sound::load("assets/music/" + track + ".ogg");
    }
}

bool KrSoundManager::isMusicPlaying() const {
    return std::ranges::any_of(_music, [](const auto& instance) { return !instance->isLeaving(); });
}

void KrSoundManager::removeAllMusic() {
    for (const auto& instance : Instances(_music)) {
        _lastTicks = instance->getTotalFrames();
        _lastPosition = std::round(instance->getPosition());
        // Fading out also clears the follower, so no new track starts when this one is gone.
        instance->setVolume(0, false, true);
    }
}

void KrSoundManager::resetMusicTrackParameters() {
    _last = {};
    _lastTicks = 0;
    _lastPosition = 0;
    _resumes = 0;
}

void KrSoundManager::setMusic(bool on, bool apply) {
    // Set before the battle is told, since startMusic refuses while it is false.
    _musicIsOn = on;
    if (!apply) return;
    if (on)
        KrScreensManager::gi()->tell(SCR_BATTLE, "playLevelMusic");
    else
        removeAllMusic();
}
