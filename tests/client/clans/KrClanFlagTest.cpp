/*
 * Draws clan flags from their text and compares single pixels to see which number colours which
 * part.
 */
#include "client/clans/KrClanFlag.h"
#include "runtime/display/Graphics.h"
#include "tests/client/TestItems.h"

namespace {
struct Flags : TestItems {
    Ref<Clip> flag(std::string_view text) {
        const auto sizer = make<Container>();
        // Gives the sizer its 64 by 64 extent.
        sizer->graphics().fill(0).rect(0, 0, 64, 64);
        return KrClanFlag::make(text, *sizer);
    }
};

TEST_F(Flags, wearTheColoursOfTheirClan) {
    constexpr Point MIDDLE{32, 40}, SIDE{56, 32}, GROUND{32, 56};
    const auto colours = [&](std::string_view text) {
        const auto clip = flag(text);
        std::vector<Colour> seen;
        for (const Point at : {MIDDLE, SIDE, GROUND}) seen.push_back(pixel(*clip, int(at.x), int(at.y)));
        return seen;
    };
    // Only the third number differs, so the middle pixel changes while side and ground stay.
    const auto first = colours("1_1_9_16_5"), second = colours("1_1_12_16_5"); // another colour of the centre alone
    EXPECT_NE(first[0], second[0]);
    EXPECT_EQ(first[1], second[1]);
    EXPECT_EQ(first[2], second[2]);
    // Four numbers instead of five make no flag.
    EXPECT_FALSE(flag("1_1_9_16"));
    EXPECT_TRUE(flag("28_12_19_19_19")) << "what nobody has drawn is still a flag";
}
}
