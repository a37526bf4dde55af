#pragma once

#include <atomic>
#include <memory>
#include <span>
#include <vector>
#include <vorbis/vorbisfile.h>

/// What the sound device plays of one channel. The device's thread reads it, the program only sets the atomic fields.
struct Voice {
    explicit Voice(std::shared_ptr<const std::vector<char>> file);
    ~Voice();
    Voice(const Voice&) = delete;

    double length(); ///< milliseconds
    double left();   ///< milliseconds that the device hasn't taken yet
    void seek(double milliseconds);
    /// Adds the next samples (left, right, left, …) to `output`.
    void mixInto(std::span<float> output, float overallVolume);

    std::atomic<float> volume = 1;
    std::atomic<bool> isStopped = false;
    std::shared_ptr<Voice> follows; ///< begins on the sample after the last one of this
    size_t endedAt = NOT_ENDED;     ///< place in the device's current buffer

    static constexpr size_t NOT_ENDED = size_t(-1);
    static constexpr int RATE = 44100;

private:
    std::shared_ptr<const std::vector<char>> _file;
    size_t _place = 0;
    OggVorbis_File _decoder{};
    float _lastVolume = -1;
};
