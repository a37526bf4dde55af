#include "runtime/sound/Sound.h"

#include "runtime/store/TemporaryFolder.h"
#include "tests/runtime/Witness.h"

#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace {
struct Device {
    explicit Device(const char* driver) {
        SDL_setenv("SDL_AUDIODRIVER", driver, 1);
        openSoundDevice();
    }
    ~Device() {
        closeSoundDevice();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};
}

/// Else a battle's next piece of music would wait behind one that nobody can fade any more, and that goes on in the menu.
TEST(Sound, hasntEndedWhileTheDeviceStoodStill) {
    Loop loop(Loop::Time::Virtual);
    const Device device("dummy");
    std::ifstream file("assets/sounds/levelUp.ogg", std::ios::binary);
    const Ref<Sound> sound = Sound::read(std::string(std::istreambuf_iterator<char>(file), {}));
    const Ref<SoundChannel> channel = sound->play();
    const auto witness = make<Witness>();
    witness->listenTo(*channel, SOUND_ENDED);

    loop.advance(sound->length()); // in no time
    EXPECT_EQ(witness->heard(), "");
    std::string heard;
    for (int waits = 0; heard.empty() && waits < 200; ++waits) { // a busy machine's device takes longer
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        loop.advance(sound->length());
        heard = witness->heard();
    }
    EXPECT_NE(heard, "");
}

/// One that writes to a file ends when the disk is full.
TEST(Sound, goesOnWithTheNextDeviceWhenOneHasGone) {
    const TemporaryFolder folder;
    const auto next = folder.path() / "next";
    Loop loop(Loop::Time::Virtual);
    SDL_setenv("SDL_DISKAUDIOFILE", "/dev/full", 1);
    const Device device("disk");
    SDL_setenv("SDL_DISKAUDIOFILE", next.c_str(), 1);
    for (int waits = 0; !std::filesystem::exists(next) && waits < 200; ++waits) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        loop.advance(2000);
    }
    EXPECT_TRUE(std::filesystem::exists(next));
}
