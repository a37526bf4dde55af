/*
 * Checks the writing and reading of numbers and prices, the splitting and balancing of rows, and
 * the choice of fonts. The font tests set languageID on the shared KrDataManager, so they end with
 * forgetSingletons to leave no language behind for the next test.
 */
#include "client/utils/TextUtils.h"
#include "client/game/KrDataManager.h"
#include "runtime/text/TextField.h"

#include <gtest/gtest.h>

TEST(TextUtils, writesAndReadsNumbers) {
    // A number beyond 32 bits, such as 12345678901, gets no commas, and the minus sign doesn't
    // count as a digit, so -100 has none either.
    const std::pair<double, std::string> separated[]{
        {999, "999"},
        {1000, "1,000"},
        {1000000, "1,000,000"},
        {-1234567, "-1,234,567"},
        {1234567890, "1,234,567,890"},
        {12345678901, "12345678901"},
        {-100, "-100"},
    };
    for (const auto& [number, text] : separated) EXPECT_EQ(TextUtils::getNumberWithComma(number), text);

    // 125 is in tenths of a percent. 0.19 is cut to one decimal and not rounded, and a whole
    // number shows no decimals.
    EXPECT_EQ(TextUtils::convertNumberToString(125, true, 1, true), "12.5%");
    EXPECT_EQ(TextUtils::convertNumberToString(0.19, false, 1, false), "0.1");
    EXPECT_EQ(TextUtils::convertNumberToString(3, false, 1, false), "3");

    EXPECT_EQ(TextUtils::getPriceWithoutCurrency("4,99 €"), 4.99);
    EXPECT_EQ(TextUtils::getPriceWithoutCurrency("free"), 0);
    // A comma is read as the decimal point, so a price that has a thousands point as well is no
    // number.
    EXPECT_TRUE(std::isnan(TextUtils::getPriceWithoutCurrency("1.234,50")));
    EXPECT_EQ(TextUtils::getCurrency("4,99 €"), "€");
    EXPECT_EQ(TextUtils::getCurrency("US$ 4.99"), "US$");
    EXPECT_EQ(TextUtils::getCurrency("us$ 4.99", true), "US");
}

TEST(TextUtils, splitsAtTheBlankNearestToTheMiddle) {
    // Positions count characters, not bytes. The Russian text has 10, so its blanks at 3 and 7 are
    // equally near to 5, and the later one wins; in bytes the first blank, 6 of 18, would be
    // nearer to the middle. A leading blank is no place to split.
    const std::pair<std::string, std::pair<std::string, std::string>> cases[]{
        {"ab cd ef", {"ab cd", "ef"}}, {"a bc d", {"a bc", "d"}}, {"Ещё раз да", {"Ещё раз", "да"}},
        {"alone", {"alone", ""}},      {"x", {"x", ""}},          {"", {"", ""}},
        {" abcde", {" abcde", ""}},
    };
    for (const auto& [text, lines] : cases) EXPECT_EQ(TextUtils::splitStringToTwoLines(text), lines) << text;
}

TEST(TextUtils, rowsBecomeEvenWithoutBreakingAWord) {
    // The blank stays at the end of its row. A long name keeps a row to itself even if the rows
    // stay uneven, and text without blanks breaks between characters: 15 become 8 and 7.
    const std::pair<std::string, std::vector<std::string>> cases[]{
        {"the pack that you have bought is yours", {"the pack that you ", "have bought is yours"}},
        {"Wolfsrudel_von_Nordwestfalen has left", {"Wolfsrudel_von_Nordwestfalen ", "has left"}},
        {"升级你的武器升级你的武器升级你", {"升级你的武器升级", "你的武器升级你"}},
    };
    for (const auto& [text, expected] : cases) {
        TextField field;
        field.setDefaultFormat({.font = "American Captain Eternal", .size = 20});
        field.setWraps(true);
        field.setWidth(250);
        field.setText(text);
        TextUtils::balanceRows(field);
        std::vector<std::string> rows;
        for (int row = 0; row < field.rowCount(); ++row) rows.push_back(field.rowText(row));
        EXPECT_EQ(rows, expected);
    }
}

TEST(TextUtils, addressesKeepTheirSmallLetters) {
    for (const uint32_t language : {1u, 3u}) {
        KrDataManager::gi()->languageID = language;
        TextField field;
        // asWritten also has to escape the <, which the markup would otherwise take for the start
        // of a tag. "Saved to " has 9 characters, so 9 to 13 is the address.
        field.setMarkup("Saved to " + TextUtils::asWritten("/a<b"));
        TextUtils::updateTextFormatNew(field);
        EXPECT_EQ(field.text(), "Saved to /a<b");
        EXPECT_NE(field.format(0, 9).font, "Open Sans Semibold");
        EXPECT_EQ(field.format(9, 13).font, "Open Sans Semibold");
    }
    forgetSingletons();
}

TEST(TextUtils, directFittingAndMarkupUseTheDeviceFontInFewerLanguages) {
    struct {
        uint32_t language;
        std::string font;
        double size;
        std::string tags;
    } const cases[]{
        {2, "American Captain Eternal", 20, "<FONT FACE='American Captain Eternal' SIZE = '9'>"},
        {9, "_sans", 18, "<FONT FACE='_sans' SIZE = '9'><B><TEXTFORMAT LEADING='-1.5'>"},
    };
    // Language 2 shows the difference: updateTextFormat and getTextFont give it the game's font,
    // while getTextFont_short already answers _sans.
    for (const auto& expected : cases) {
        KrDataManager::gi()->languageID = expected.language;
        TextField field;
        field.setText("OK");
        field.setPosition(0, 5);
        TextUtils::updateTextFormat(field);
        EXPECT_EQ(field.format().font, expected.font);
        EXPECT_EQ(field.format().size, expected.size);
        EXPECT_EQ(field.y(), 5);
        EXPECT_EQ(TextUtils::getTextFont(9, -1.5), expected.tags);
        EXPECT_EQ(TextUtils::getTextFont_short(), "_sans");
    }
    // The language is still 9 here, so it is the argument that brings the other font.
    EXPECT_EQ(TextUtils::getTextFont_short(5), "American Captain Eternal");
    forgetSingletons();
}
