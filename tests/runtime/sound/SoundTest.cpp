#include "runtime/sound/Sound.h"

#include "tests/runtime/Witness.h"

#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

/// Else a battle's next piece of music would wait behind one that nobody can fade any more, and that goes on in the menu.
TEST(Sound, hasntEndedWhileTheDeviceStoodStill) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    openSoundDevice();
    Loop loop(Loop::Time::Virtual);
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
    closeSoundDevice();
}
