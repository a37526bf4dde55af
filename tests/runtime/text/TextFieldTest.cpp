/*
 * Sets texts in a field and checks its formats, its rows, the size of its box, the places of its
 * characters and the pixels it draws. Most tests share one field that is 200 wide, with a margin
 * of 2 on each side of the text, hence the many "+ 4". Positions count characters of the shown
 * text, not bytes and not markup. How a text looks is tested by drawing it into a picture and
 * comparing pixels or whole images.
 */
#include "runtime/text/TextField.h"

#include "runtime/display/Picture.h"
#include "runtime/text/Capitals.h"
#include "runtime/text/Fonts.h"

#include <ctime>
#include <fstream>
#include <gmock/gmock.h>

namespace {

constexpr const char* DISPLAY_FONT = "American Captain Eternal";

struct Text : testing::Test {
    Text() {
        // The format comes before any text, as later texts start out with it.
        field.setDefaultFormat({.font = DISPLAY_FONT, .size = 20});
        field.setSize(200, 30);
    }
    std::vector<std::string> rows() {
        std::vector<std::string> rows;
        for (int i = 0; i < field.rowCount(); ++i) rows.push_back(field.rowText(i));
        return rows;
    }
    TextField field;
};

TEST_F(Text, formatsCarryOnlyWhatIsSet) {
    field.setText("Rüstung");
    field.setFormat({.colour = 0xFF0000, .bold = true}, 0, 3);
    field.setFormat({.size = 14});
    // Colour and boldness differ between the characters, so both are unset for the whole. The size
    // was set for all and left the other fields alone.
    EXPECT_EQ(field.format(), (TextFormat{DISPLAY_FONT, 14, {}, {}, false, 0, Align::Left}));
    EXPECT_EQ(field.format(1, 3).colour, 0xFF0000);
    // Character 2 is bold and character 3 is not, so the two have no common answer.
    EXPECT_EQ(field.format(2, 4).bold, std::nullopt);
    EXPECT_EQ(field.format(3, 4).bold, false);

    field.setFormat({});
    EXPECT_EQ(field.format(0, 1).colour, 0xFF0000);
    // A new text forgets what was set for parts of the old one.
    field.setText("new");
    EXPECT_EQ(field.format(), field.defaultFormat());
    field.setText("");
    EXPECT_EQ(field.format().size, 20) << "an empty text has the format that the next one will have";
}

TEST_F(Text, boxFollowsTheTextFromItsAnchor) {
    const struct {
        std::optional<Align> anchor;
        double left; // as parts of the width that was free
        double right;
    } cases[] = {{Align::Left, 0, 1}, {Align::Justify, 0, 1}, {Align::Centre, 0.5, 0.5}, {Align::Right, 1, 0}, {std::nullopt, 0, 0}};
    for (const auto& [anchor, left, right] : cases) {
        TextField box;
        box.setPosition(100, 50);
        box.setSize(200, 30);
        box.setText("Level 4");
        box.setAutoSize(anchor);
        // The box shrinks to the text and its margins. With a text 60 wide, 136 are free: centred,
        // the box goes from 168 to 232; anchored at the right, from 236 to 300. Without an anchor
        // it keeps its size.
        const double free = anchor ? 200 - box.textWidth() - 4 : 0;
        EXPECT_NEAR(box.x(), 100 + left * free, 1e-9);
        EXPECT_NEAR(box.x() + box.width(), 300 - right * free, 1e-9);
        EXPECT_EQ(box.y(), 50);
    }
}

TEST_F(Text, boxThatWrapsGrowsDownwardsOnly) {
    field.setWraps(true);
    field.setAutoSize(Align::Centre);
    field.setText("Auto deactivates when Energy is depleted, or when the Mech is overheated");
    // With wrapping the width is given and only the height follows the rows, whatever the anchor
    // is.
    EXPECT_EQ(field.width(), 200);
    EXPECT_EQ(field.rowCount(), 3);
    EXPECT_DOUBLE_EQ(field.height(), 3 * field.rowHeight(0) + 4);
}

TEST_F(Text, widthResizesTheBoxAndScalesNothing) {
    field.setScale(2, 1);
    field.setText("Level");
    const double textWidth = field.textWidth();
    field.setSize(300, 40);
    EXPECT_EQ(field.width(), 300);
    // The size is meant as seen from outside: 300 at a scale of 2 are 150 of the field's own
    // units. The letters don't grow with it.
    EXPECT_EQ(field.ownBounds(), (Rect{0, 0, 150, 40}));
    EXPECT_EQ(field.textWidth(), textWidth);
    // A width that is no number is ignored.
    field.setWidth(std::nan(""));
    EXPECT_EQ(field.width(), 300);
}

TEST_F(Text, breaksIntoRows) {
    const struct {
        const char* text;
        double width;
        // A blank at a break stays at the end of the upper row, and a line break at the very end
        // opens an empty row. A word wider than the box is broken within, and Chinese may break
        // between any two of the characters here.
        std::vector<std::string> rows;
    } cases[] = {
        {"", 100, {""}},
        {"one\n\ntwo\n", 100, {"one", "", "two", ""}},
        {"the slag cleaver is hot", 100, {"the slag ", "cleaver is hot"}},
        {"incomprehensibilities", 80, {"incompreh", "ensibilities"}},
        {"升级你的武器", 70, {"升级你", "的武器"}},
    };
    field.setWraps(true);
    for (const auto& [text, width, expected] : cases) {
        field.setWidth(width);
        field.setText(text);
        EXPECT_EQ(rows(), expected) << text;
    }
    field.setWraps(false);
    EXPECT_EQ(field.rowCount(), 1);
}

/// Time that this program has worked, whatever else the machine does.
double secondsOfWork() { return double(std::clock()) / CLOCKS_PER_SEC; }

TEST_F(Text, aWordMayBeAsLongAsItLikes) {
    field.setWraps(true);
    std::string word;
    // Every third letter takes two bytes in UTF-8, so counting bytes in place of characters would
    // show.
    for (int i = 0; i < 600; ++i) word += i % 3 ? "W" : "ü";
    field.setText("Before " + word + " behind it");
    const std::vector<std::string> whole = rows();
    field.setText("Before " + word + word + word + " behind it"); // is set in pieces
    const std::vector<std::string> pieces = rows();
    // The last two rows of the shorter text are left out, since its word ends there and other
    // words follow. Up to there both must break alike, though the longer word is set in pieces.
    EXPECT_TRUE(std::equal(whole.begin(), whole.end() - 2, pieces.begin()));
    std::string together;
    // Joined again, the rows must give the whole text, with nothing lost or doubled where pieces
    // meet.
    for (const std::string& row : pieces) together += row;
    EXPECT_EQ(together, field.text());
    EXPECT_EQ(field.rowOf(field.length()), field.rowCount() - 1);

    const double start = secondsOfWork();
    field.setText(std::string(200'000, 'x'));
    EXPECT_GT(field.rowCount(), 1000);
    EXPECT_LT(secondsOfWork() - start, 30);
}

TEST_F(Text, scrollsByRows) {
    // Room for three rows and the upper margin.
    field.setSize(200, 3 * field.rowHeight(0) + 2);
    for (int i = 0; i < 10; ++i) field.appendMarkup("<FONT COLOR='#FF9900'>row " + std::to_string(i) + "<BR>");
    // The last <BR> opens an empty row, so there are 11. Three are visible, which makes 11 - 3 = 8
    // the last row that can be first; asking for 100 gives 8.
    EXPECT_EQ(field.rowCount(), 11);
    EXPECT_EQ(field.lastFirstRow(), 8);
    field.setFirstVisibleRow(100);
    EXPECT_EQ(field.firstVisibleRow(), 8);
    // Each row has 6 characters with its line break, so row 8 begins at 48. To the right of a
    // row's text there is no character, hence -1.
    EXPECT_EQ(field.positionAt({5, 5}), 8 * 6);
    EXPECT_EQ(field.positionAt({190, 5}), -1);
    EXPECT_EQ(field.rowOf(8 * 6), 8);
    field.setText("short");
    EXPECT_EQ(field.firstVisibleRow(), 0);
}

TEST_F(Text, fitsIntoOneRowInEveryLanguage) {
    const char* texts[] = {"Upgrade your weapon, win 1,250 tokens", "Größere Rüstung für Überläufer aller Klassen",
                           "Улучшите оружие и щит до завтра",       "升级你的武器！获得 1,250 代币和更多的奖励",
                           "قم بترقية سلاحك الآن واحصل على المزيد", "अपना हथियार उन्नत करें और जीतें क्षत्रिय"};
    for (const char* font : {DISPLAY_FONT, "_sans", "Open Sans Semibold"}) {
        for (const char* text : texts) {
            // The text has to be set again after the default format, or it would keep the size
            // from the round before.
            field.setDefaultFormat({.font = font, .size = 24});
            field.setText(text);
            const double size = field.sizeForOneRow(200, 7);
            EXPECT_EQ(size, std::floor(size));
            field.setFormat({.size = size});
            EXPECT_LE(field.textWidth() + 4, 200.02) << font << text;
            // The size found must be the largest whole one: it fits, and one more is too wide.
            field.setFormat({.size = size + 1});
            EXPECT_GT(field.textWidth() + 4, 200) << font << text;
        }
    }
}

TEST_F(Text, keepsItsSizeWhereNothingIsToBeFitted) {
    field.setText("OK");
    // The text fits, so its size of 20 stays. The long one ends at the lower limit of 7 though it
    // is still too wide, and a limit of 25 doesn't make it larger than it was.
    EXPECT_EQ(field.sizeForOneRow(200, 7), 20);
    field.setText(std::string(500, 'W'));
    EXPECT_EQ(field.sizeForOneRow(200, 7), 7);
    EXPECT_EQ(field.sizeForOneRow(200, 25), 20);
    // A field that wraps needs no fitting into one row.
    field.setWraps(true);
    EXPECT_EQ(field.sizeForOneRow(200, 7), 20);
    field.setWraps(false);
    field.setMarkup("<FONT SIZE='10'>small</FONT> and <FONT SIZE='40'>large");
    EXPECT_EQ(field.sizeForOneRow(200, 7), 10) << "all of it at the size of its first character";
}

TEST_F(Text, knowsWhereItsLinksAre) {
    field.setMarkup("read <A HREF='https://example.com'>the terms</A>");
    // Character 7 of "read the terms" is the "e" of "the", within the link.
    const Rect link = field.characterBounds(7);
    EXPECT_EQ(field.linkAt({link.x + 1, link.y + 5}), "https://example.com");
    EXPECT_EQ(field.linkAt({5, 5}), "");
    EXPECT_EQ(field.linkAt({199, 5}), "");
}

TEST_F(Text, placesCharactersByAlignmentAndDirection) {
    field.setText("ab");
    field.setFormat({.align = Align::Right});
    // The width of 200 less the margin of 2.
    EXPECT_NEAR(field.characterBounds(1).right(), 198, 0.01);
    field.setFormat({.align = Align::Centre});
    // Equal gaps on both sides: if the text begins at 90, it ends at 110.
    EXPECT_NEAR(field.characterBounds(0).x + field.characterBounds(1).right(), 200, 0.01);
    field.setDefaultFormat({.font = "_sans"});
    field.setText("سلاح");
    // Arabic runs from right to left, so the first letter is further right than the last.
    EXPECT_GT(field.characterBounds(0).x, field.characterBounds(3).x);
    EXPECT_EQ(field.characterBounds(4).x, field.characterBounds(3).x) << "behind the last letter";
    field.setText("     +10 سلاح");
    EXPECT_GT(field.characterBounds(5).x, 10) << "blanks in front keep room for an icon at the left";
    // After four letters and a blank, the 3 is character 5 and the 10 begins at 9. The bold
    // figures split the text into several runs and must keep the same order.
    for (const char* figures : {"سلاح 3 / 10", "سلاح 3 - 10", "سلاح <B>3</B> / <B>10</B>"}) {
        field.setMarkup(figures);
        EXPECT_LT(field.characterBounds(5).x, field.characterBounds(9).x) << "3 of 10 doesn't become 10 of 3 behind Arabic letters";
    }
}

TEST_F(Text, thickLettersHaveRoomUnlessALineJoinsThem) {
    const auto width = [&](const char* text) {
        field.setMarkup(text);
        return field.textWidth();
    };
    EXPECT_GT(width("<B>LEVEL 12</B>"), width("LEVEL 12") + 1);
    // A line along the top joins the letters of a Hindi word, and wider gaps would tear it. The
    // figures in the next text have no such line and do get room.
    EXPECT_NEAR(width("<B>नया खिलाड़ी</B>"), width("नया खिलाड़ी"), 0.01);
    EXPECT_GT(width("<B>लेवल 12, नया</B>"), width("लेवल 12, नया") + 1);
}

TEST_F(Text, thickLettersKeepTheirMarks) {
    const auto ink = [&](const char* text) {
        field.setMarkup(text);
        Picture picture(40, 30);
        picture.draw(field);
        double sum = 0;
        // Adds up the opacity of all pixels, which is the top byte of each.
        for (int at = 0; at < 40 * 30; ++at) sum += picture.pixel(at % 40, at / 40) >> 24;
        return sum;
    };
    // The two letters differ by the mark on top, so the difference is the ink of that mark. The
    // bold one must keep at least nine tenths of it.
    EXPECT_GT(ink("<B>Й</B>") - ink("<B>И</B>"), 0.9 * (ink("Й") - ink("И"))) << "they are two letters, and often two words";
}

TEST_F(Text, isDrawnInItsColoursWithinItsBox) {
    field.setSize(60, 20);
    field.setBackground(0x0000FF);
    field.setMarkup("<FONT COLOR='#FF0000'>IIIIII</FONT><FONT COLOR='#00FF00'>IIIIIIIIIIIIIIIIIIIIIIII");
    Picture picture(100, 40);
    picture.draw(field);
    int red = 0;
    int green = 0;
    for (int x = 0; x < 100; ++x) {
        const uint32_t pixel = picture.pixel(x, 12);
        // Only pixels in the pure colour count; those at the edges of letters are mixed with the
        // background.
        red += pixel == 0xFFFF0000;
        green += pixel == 0xFF00FF00;
        // The background fills the box and the text is too long for it, so the drawing must end
        // exactly at 60 and leave the rest of the picture empty.
        EXPECT_EQ(pixel == 0, x >= 60);
    }
    EXPECT_GT(red, 5);
    EXPECT_GT(green, 3);
}

/// How some text looks.
struct Look : Text {
    // Gives the picture as PNG data, so two texts look the same if the bytes are equal.
    std::vector<uint8_t> drawn(const char* text) {
        field.setText("");
        field.setMarkup(text);
        Picture picture(100, 40);
        picture.draw(field);
        return picture.png();
    }
};

TEST_F(Look, lettersThatTheFontLacksAreCapitalsAmongCapitals) {
    // Only the small letters that the display font lacks turn into capitals; the "c" is the same
    // in both texts. A font with small letters of its own shows them, as the next line checks.
    EXPECT_EQ(drawn("Đức їв λ"), drawn("ĐỨc Їв Λ"));
    EXPECT_NE(drawn("<FONT FACE='Open Sans'>Đức"), drawn("<FONT FACE='Open Sans'>ĐỨc"));
}

TEST_F(Look, turkishCapitalsKeepTheirDot) {
    learnTurkishWords("Bir iki, ışık; bir!");
    // This switch is shared by the whole program. The looks are therefore compared first, and it
    // is put back before anything is checked.
    capitalOfIHasDot = true;
    const bool isDotted = drawn("iki <B>ışık</B> bir") == drawn("İkİ <B>ışık</B> bİr");
    // This name was not among the learned words, but its "ş" gives it away as Turkish. "Phil" has
    // neither sign.
    const bool isDottedInTurkishName = drawn("Şimşek") == drawn("Şİmşek");
    const bool isAlsoName = drawn("Phil") == drawn("Phİl");
    const bool isAlsoProse = drawn("<FONT FACE='Open Sans'>iki") == drawn("<FONT FACE='Open Sans'>İkİ");
    capitalOfIHasDot = false;
    EXPECT_TRUE(isDotted);
    EXPECT_TRUE(isDottedInTurkishName);
    EXPECT_FALSE(isAlsoName) << "other names aren't Turkish";
    EXPECT_FALSE(isAlsoProse) << "small letters stay small";
    EXPECT_NE(drawn("iki"), drawn("İkİ")) << "in other languages";
}

TEST(Fonts, namesThePackagesThatAreMissing) {
    const std::string list = testing::TempDir() + "fonts.txt";
    std::ofstream(list) << "American Captain Eternal | Bebas Neue | 1 0.3 700 fonts-bebas-neue /nowhere/BebasNeue-Bold.otf\n"
                        << "_sans | Noto Sans | 1 0.3 400 fonts-noto-core /nowhere/NotoSans-Regular.ttf\n";
    // Neither file exists. The error has to name the packages of both fonts at once, in the order
    // of the list, and not stop at the first.
    EXPECT_THAT([&] { Fonts fonts(list); },
                testing::ThrowsMessage<MissingFonts>("fonts are missing; install the packages fonts-bebas-neue fonts-noto-core"));
}

} // namespace
