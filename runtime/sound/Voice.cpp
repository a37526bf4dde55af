/*
 * Decodes an Ogg Vorbis file held in memory and adds it to the device's buffer, piece by piece.
 * The decoder pulls its bytes through callbacks that move `_place`; `mixInto()` pulls samples from
 * the decoder and records in `endedAt` where they ran out, which is where a voice that follows
 * begins.
 */
#include "runtime/sound/Voice.h"

#include <stdexcept>

Voice::Voice(std::shared_ptr<const std::vector<char>> file) : _file(std::move(file)) {
    const ov_callbacks readMemory{
        [](void* to, size_t size, size_t count, void* source) {
            auto& voice = *static_cast<Voice*>(source);
            const size_t bytes = std::min(size * count, voice._file->size() - voice._place);
            std::memcpy(to, voice._file->data() + voice._place, bytes);
            voice._place += bytes;
            return size ? bytes / size : 0;
        },
        [](void* source, ogg_int64_t offset, int from) {
            auto& voice = *static_cast<Voice*>(source);
            const ogg_int64_t size = ogg_int64_t(voice._file->size());
            const ogg_int64_t place = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? ogg_int64_t(voice._place) : size);
            if (place < 0 || place > size) return -1;
            voice._place = size_t(place);
            return 0;
        },
        nullptr, [](void* source) { return long(static_cast<Voice*>(source)->_place); }};
    // The decoder keeps `this` for its callbacks, so a Voice has to stay where it was made.
    if (ov_open_callbacks(this, &_decoder, nullptr, 0, readMemory) != 0) throw std::runtime_error("not a sound file");
    const vorbis_info* info = ov_info(&_decoder, -1);
    if (info->rate != RATE || info->channels > 2) {
        // No destructor runs when a constructor throws.
        ov_clear(&_decoder);
        throw std::runtime_error("sounds must have 44100 samples a second and one or two channels");
    }
}

Voice::~Voice() { ov_clear(&_decoder); }

double Voice::length() { return ov_time_total(&_decoder, -1) * 1000; }

double Voice::left() { return length() - ov_time_tell(&_decoder) * 1000; }

void Voice::seek(double milliseconds) { ov_time_seek(&_decoder, milliseconds / 1000); }

void Voice::mixInto(std::span<float> output, float overallVolume) {
    endedAt = NOT_ENDED;
    size_t place = 0;
    if (follows) {
        if (!follows->isStopped) {
            // The one before plays through this whole buffer. It must be mixed first, or its
            // `endedAt` isn't up to date.
            if (follows->endedAt == NOT_ENDED) return;
            // If it ended at 600 of 2048, this one's first sample goes to 600.
            place = follows->endedAt;
        }
        follows = nullptr;
    }
    // Volume moves within the buffer: steps would click.
    const float target = volume * overallVolume;
    // Nothing has played yet, so there is no volume to move from.
    if (_lastVolume < 0) _lastVolume = target;
    // From 1 to 0.5 over 2048 places, place 1024 gets 0.75.
    const float step = (target - _lastVolume) / float(output.size());
    while (place < output.size()) {
        float** samples = nullptr;
        int section = 0;
        const long count = ov_read_float(&_decoder, &samples, int((output.size() - place) / 2), &section);
        if (count == OV_HOLE) continue;
        // If the last samples just fill a buffer, this is met in the next one, with `endedAt` 0.
        if (count <= 0) {
            endedAt = place;
            break;
        }
        const bool isStereo = ov_info(&_decoder, -1)->channels == 2;
        for (long i = 0; i < count; ++i, place += 2) {
            const float now = _lastVolume + step * float(place);
            output[place] += samples[0][i] * now;
            output[place + 1] += samples[isStereo ? 1 : 0][i] * now;
        }
    }
    _lastVolume = target;
}
