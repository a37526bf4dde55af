#pragma once

#include "runtime/base/Event.h"

#include <filesystem>

struct Voice;
class SoundChannel;

constexpr const char* SOUND_LOADED = "soundLoaded";
constexpr const char* SOUND_ENDED = "soundEnded";

/// An effect or a piece of music, an Ogg Vorbis file that is decoded while it plays.
class Sound final : public EventSource {
public:
    /// Read in the background; dispatches "soundLoaded" when it can be played. A file that is missing or damaged never is, and is reported.
    static Ref<Sound> load(const std::filesystem::path& file);
    static Ref<Sound> read(std::string_view file); ///< the file's bytes, ready at once; damaged ones are an error
    bool isLoaded() const { return _length > 0; }
    double length() const { return _length; } ///< milliseconds, 0 until it is loaded

    /// Answers nothing when no channel is free. Started by a listener of "soundEnded", it begins on the very next sample.
    Ref<SoundChannel> play(double fromMilliseconds = 0, double volume = 1);

private:
    std::shared_ptr<std::vector<char>> _file = std::make_shared<std::vector<char>>();
    double _length = 0;
};

/// A sound that plays. It goes on when nobody holds it. Dispatches "soundEnded" at its end, but not after `stop()`.
class SoundChannel final : public EventSource {
public:
    SoundChannel(std::shared_ptr<Voice> voice, double from, double length);

    double position() const; ///< milliseconds
    double volume() const { return _volume; }
    void setVolume(double volume);
    void stop();

private:
    double delay() const;
    void end();

    std::shared_ptr<Voice> _voice;
    double _start; // the moment at which position 0 was or would have been
    double _length;
    double _volume = 1;
    uint64_t _endCall;
    Ref<SoundChannel> _self; // while it plays
};

// The machine's sound device. Without one, as in tests, everything takes the same time in silence.
void openSoundDevice();
void closeSoundDevice();
double overallVolume();
void setOverallVolume(double volume);
