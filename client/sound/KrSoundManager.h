#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/Singleton.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

class KrSoundInstance;
class Sound;

/// Sound effects and music, reached as `soundM`.
class KrSoundManager final : public Object, public Singleton<KrSoundManager>, public HoldsPlayerData {
public:
    KrSoundManager();
    ~KrSoundManager() override;
    void initialize();
    void onEnterFrameTrigger();
    void forgetPlayer() override;

    void createSound(std::string_view name, double volume = 1);
    void createMusic(std::string_view track, std::string_view nextTrack); ///< or goes on with the last one, if it was short
    bool isMusicPlaying() const;                                          ///< and not only fading out
    void removeAllMusic();                                                ///< fades out
    void resetMusicTrackParameters();                                     ///< the next music starts from its beginning

    bool sound() const { return _soundIsOn; }
    void setSound(bool on) { _soundIsOn = on; }
    bool music() const { return _musicIsOn; }
    void setMusic(bool on, bool apply = false);                  ///< `apply` also to what is playing
    const std::string& lastTrack() const { return _last.track; } ///< the one that started last

private:
    struct Pair {
        std::string track;
        std::string next; ///< plays when the track has ended, and then again and again
    };
    using Instances = std::vector<Ref<KrSoundInstance>>;

    void startMusic(Pair pair, bool isChained);
    void musicEnded(const std::string& nextTrack);
    void loadMusic(const Pair& pair);
    void mute();
    void unmute();

    Instances _effects, _music;
    std::map<std::string, Ref<Sound>> _musicFiles; // of the track that plays, and of the next one, which follows without a gap
    Pair _last;
    uint32_t _lastTicks = 0;  // that the last stopped track had played
    double _lastPosition = 0; // where it was, in milliseconds
    uint32_t _resumes = 0;    // since the last new track
    bool _soundIsOn = true;
    bool _musicIsOn = true;
    bool _isMuted = false;
    double _volumeBeforeMute = 1;
};
