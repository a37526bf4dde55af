/*
 * Checks how placeholders in texts are filled and offensive words masked.
 */
#include "client/texts/TextChanges.h"

#include <gtest/gtest.h>

TEST(TextChanges, fillsPlaceholders) {
    // Each filling replaces one occurrence, so two for "%C%" leave the third standing. Their order
    // needn't be that of the text, and what was filled in isn't searched again.
    const struct {
        std::string_view text;
        std::vector<TextChanges::Filling> fillings;
        std::string_view filled;
    } cases[]{
        {"%NAME% beats %OTHER%, 100%", {{"%OTHER%", "Bo"}, {"%NAME%", "Ann"}}, "Ann beats Bo, 100%"},
        {"%NAME% beats %OTHER%", {{"%NAME%", "%OTHER%"}, {"%OTHER%", "%NAME%"}}, "%OTHER% beats %NAME%"}, // players may be called so
        {"%C%a%C%b%C%c", {{"%C%", "1"}, {"%C%", "2"}}, "1a2b%C%c"},
        {"", {{"%C%", "1"}}, ""},
        {"%NAME% won", {{"%NAME%", "محمد"}}, "\u200Eمحمد\u200E won"}, // and not "won", then who
        {"فاز %NAME%", {{"%NAME%", "محمد"}}, "فاز محمد"},
    };
    for (const auto& [text, fillings, filled] : cases) EXPECT_EQ(TextChanges::fillText(text, fillings), filled);
    EXPECT_EQ(TextChanges::replaceStringInText("%VALUE% of %VALUE%", "%VALUE%", "3"), "3 of %VALUE%");
}

TEST(TextChanges, masksOffensiveWords) {
    // A masked word becomes "###" whatever its length or case.
    EXPECT_EQ(TextChanges::getCensoredString("holy BULLShit, ÄRGER, MISTSTÜCK"), "holy ###, ÄRGER, ###");
    EXPECT_EQ(TextChanges::getCensoredString(""), "");
}
