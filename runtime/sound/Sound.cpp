#include "runtime/sound/Sound.h"

#include "runtime/sound/Voice.h"
#include "runtime/time/Timer.h"

#include <SDL.h>
#include <fstream>
#include <mutex>

namespace {
constexpr size_t CHANNELS = 32;
constexpr double LOOK_AHEAD = 80;     // milliseconds by which the end is told early, so that what follows is ready in time
constexpr double DEVICE_CHECK = 2000; // milliseconds between two looks whether it is still there

std::mutex lock;
auto& voices = *new std::vector<std::shared_ptr<Voice>>;
float volumeOfAll = 1;
SDL_AudioDeviceID device = 0;
Loop::CallId deviceCheck = 0;
size_t playing = 0;
std::shared_ptr<Voice> ending; // the voice whose listeners hear of its end right now

void mix(void*, uint8_t* bytes, int size) {
    const std::span<float> output(reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float));
    std::fill(output.begin(), output.end(), 0.f);
    const std::lock_guard guard(lock);
    for (const auto& voice : voices) voice->mixInto(output, volumeOfAll);
    std::erase_if(voices, [](const auto& voice) { return voice->isStopped || voice->endedAt != Voice::NOT_ENDED; });
    for (float& sample : output) sample = std::clamp(sample, -1.f, 1.f);
}

/// 0 if there is none.
SDL_AudioDeviceID openDevice() {
    SDL_AudioSpec wanted{};
    wanted.freq = Voice::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024; // a touch is heard within 24 milliseconds; with half of it, PulseAudio runs dry and crackles
    wanted.callback = mix;
    const SDL_AudioDeviceID opened = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (opened) SDL_PauseAudioDevice(opened, 0);
    return opened;
}

/// Headphones are pulled out, and the system's sound service starts anew. The device that has gone takes the sounds on in silence until
/// there is another one.
void keepDevice() {
    if (SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED)
        if (const SDL_AudioDeviceID next = openDevice()) SDL_CloseAudioDevice(std::exchange(device, next));
    deviceCheck = Loop::current().callAt(Loop::current().now() + DEVICE_CHECK, keepDevice);
}
} // namespace

Ref<Sound> Sound::load(const std::filesystem::path& path) {
    auto sound = make<Sound>();
    auto length = std::make_shared<double>(0);
    Loop::current().background(
        [file = sound->_file, length, path] {
            std::ifstream stream(path, std::ios::binary);
            if (!stream) throw std::runtime_error("the sound " + path.string() + " can't be read");
            file->assign(std::istreambuf_iterator<char>(stream), {});
            *length = Voice(file).length();
        },
        [sound, length] {
            sound->_length = *length;
            if (sound->isLoaded()) sound->dispatch(SOUND_LOADED);
        });
    return sound;
}

Ref<Sound> Sound::read(std::string_view file) {
    auto sound = make<Sound>();
    sound->_file->assign(file.begin(), file.end());
    sound->_length = Voice(sound->_file).length();
    return sound;
}

Ref<SoundChannel> Sound::play(double from, double volume) {
    if (!isLoaded() || playing >= CHANNELS) return nullptr;
    auto voice = std::make_shared<Voice>(_file);
    if (from > 0) voice->seek(from);
    auto channel = make<SoundChannel>(voice, from, _length);
    channel->setVolume(volume);
    if (device) {
        const std::lock_guard guard(lock);
        voice->follows = ending;
        voices.push_back(voice);
    }
    return channel;
}

SoundChannel::SoundChannel(std::shared_ptr<Voice> voice, double from, double length)
    : _voice(std::move(voice)), _start(Loop::current().now() - from + (ending ? LOOK_AHEAD : 0)), _length(length), _self(this) {
    ++playing;
    _endCall = Loop::current().callAt(_start + _length - (device ? LOOK_AHEAD : 0), [this] { end(); });
}

double SoundChannel::position() const { return std::clamp(Loop::current().now() - _start, 0.0, _length); }

void SoundChannel::setVolume(double volume) {
    _volume = volume;
    _voice->volume = float(volume);
}

void SoundChannel::stop() {
    if (!_self) return;
    _voice->isStopped = true;
    cancel(_endCall);
    --playing;
    _self = nullptr;
}

/// What a device plays that has stood still, as for an app that was put away, ends as much later.
double SoundChannel::delay() const {
    if (!device) return 0;
    const std::lock_guard guard(lock);
    const double delay = _voice->left() - LOOK_AHEAD;
    return delay > LOOK_AHEAD ? delay : 0;
}

void SoundChannel::end() {
    if (const double late = delay(); late > 0) {
        _start += late;
        _endCall = Loop::current().callAt(Loop::current().now() + late, [this] { end(); });
        return;
    }
    const Ref<SoundChannel> self = std::exchange(_self, nullptr);
    --playing;
    if (device) ending = _voice;
    dispatch(SOUND_ENDED);
    ending = nullptr;
}

void openSoundDevice() {
    if (device || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    device = openDevice();
    if (device) keepDevice();
}

void closeSoundDevice() {
    if (device) {
        cancel(deviceCheck);
        SDL_CloseAudioDevice(std::exchange(device, 0));
    }
    voices.clear();
}

double overallVolume() { return volumeOfAll; }

void setOverallVolume(double volume) {
    const std::lock_guard guard(lock);
    volumeOfAll = float(volume);
}
