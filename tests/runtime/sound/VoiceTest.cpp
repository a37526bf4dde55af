/*
 * Mixes voices into small buffers as a sound device would and joins the buffers into one row of
 * samples. That shows whether a voice that follows another begins without a gap or an overlap, and
 * whether its length is right.
 */
#include "runtime/sound/Voice.h"

#include <fstream>

namespace {
std::shared_ptr<const std::vector<char>> fileOf(const char* path) {
    std::ifstream stream(path, std::ios::binary);
    return std::make_shared<std::vector<char>>(std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>());
}

/// What the device would play until all are silent.
std::vector<float> played(const std::vector<std::shared_ptr<Voice>>& voices) {
    std::vector<float> all;
    for (bool goesOn = true; goesOn;) {
        // Every voice mixes into the same buffer, which therefore starts out silent.
        std::array<float, 1024> buffer{};
        for (const auto& voice : voices) voice->mixInto(buffer, 1);
        // The last voice decides when it is over. Its endedAt is a place in the current buffer:
        // with 100, only the first 100 values of this round are kept.
        goesOn = voices.back()->endedAt == Voice::NOT_ENDED;
        all.insert(all.end(), buffer.begin(), goesOn ? buffer.end() : buffer.begin() + ptrdiff_t(voices.back()->endedAt));
    }
    return all;
}
} // namespace

TEST(Voice, beginsOnTheVeryNextSampleAfterAnother) {
    const auto file = fileOf("assets/sounds/buttonClick.ogg");
    const auto first = std::make_shared<Voice>(file), second = std::make_shared<Voice>(file);
    second->follows = first;
    // A voice moves on as it is mixed, so this one is made anew.
    const std::vector<float> once = played({std::make_shared<Voice>(file)});
    std::vector<float> twice = once;
    twice.insert(twice.end(), once.begin(), once.end());
    // The length is in milliseconds and each moment has two values, left and right: 500 ms make
    // RATE values. The tolerance of 2 is one such pair.
    EXPECT_NEAR(double(once.size()), Voice(file).length() / 1000 * Voice::RATE * 2, 2);
    EXPECT_TRUE(played({first, second}) == twice);
}

TEST(Voice, refusesWhatIsNoSound) { EXPECT_THROW(Voice(fileOf("assets/libraries.txt")), std::runtime_error); }
