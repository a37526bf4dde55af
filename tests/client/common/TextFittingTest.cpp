#include "client/common/KrClip.h"
#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/TextUtils.h"

#include <gtest/gtest.h>

namespace {
using Languages = KrLanguageManager;

struct Panel final : KrClip {
    using KrClip::updateTextAndFit;
    using KrClip::updateTextAndFormat;
    using KrClip::updateTextColor;
};

/// A field of 100 × 30 at (10, 50), designed at size 20, and the clip that fills it.
struct TextFitting : testing::Test {
    TextFitting() {
        field->setPosition(10, 50);
        field->setSize(100, 30);
        field->setDefaultFormat({.font = "American Captain Eternal", .size = 20, .colour = 0x112233, .bold = false});
        field->setText("designed");
    }
    ~TextFitting() override { forgetSingletons(); }

    static void speak(uint32_t languageID) { KrDataManager::gi()->languageID = languageID; }
    void show(std::string_view text, double size = -1) { panel->updateTextAndFormat(*field, text, size); }

    const Ref<Panel> panel = make<Panel>();
    const Ref<TextField> field = make<TextField>();
    const std::string tooLong = std::string(200, 'W');
};

TEST_F(TextFitting, neverDrifts) {
    struct {
        uint32_t language;
        std::string text;
        double size;
        double expectedSize, movedDown;
    } const cases[]{
        {Languages::LANGUAGE_GERMAN, tooLong, -1, 7, 6},         {Languages::LANGUAGE_GERMAN, tooLong, -1, 7, 6},
        {Languages::LANGUAGE_GERMAN, "OK", -1, 20, 0},           {Languages::LANGUAGE_GERMAN, tooLong, 24, 24, -3},
        {Languages::LANGUAGE_RUSSIAN, "OK", 0, 18, 2},           {Languages::LANGUAGE_ENGLISH, "OK", 24, 24, -3},
        {Languages::LANGUAGE_ENGLISH, tooLong, -1, 20, 0},       {Languages::LANGUAGE_CHINESE, "<B>OK</B>", 0, 18, 2},
        {Languages::LANGUAGE_RUSSIAN, "<B>" + tooLong, 0, 7, 6},
    };
    for (const auto& expected : cases) {
        speak(expected.language);
        show(expected.text, expected.size);
        EXPECT_EQ(field->format().size, expected.expectedSize) << expected.language << " " << expected.text;
        EXPECT_EQ(field->position(), Point(10, 50 + expected.movedDown)) << expected.language << " " << expected.text;
        EXPECT_EQ(field->width(), 100);
        EXPECT_EQ(field->height(), 30);
        EXPECT_EQ(field->format().bold, !TextUtils::getTextFont_short().starts_with("American")) << expected.language;
    }
}

TEST_F(TextFitting, showsMarkupAndColours) {
    show("");
    EXPECT_EQ(field->text(), " ");
    show("5 < 6");
    EXPECT_EQ(field->text(), "5 < 6");
    EXPECT_EQ(field->format().colour, 0x112233u);

    panel->updateTextColor(*field, 0xFF0000);
    EXPECT_EQ(field->format().colour, 0x112233u) << "only from the next text on";
    show("plain");
    EXPECT_EQ(field->format().colour, 0xFF0000u);
    show("red, <FONT COLOR='#00FF00'>green</FONT>");
    EXPECT_EQ(field->format(0, 1).colour, 0xFF0000u);
    EXPECT_EQ(field->format(6, 7).colour, 0x00FF00u) << "also after a plain text";
    show("plain");
    EXPECT_EQ(field->format().colour, 0xFF0000u);

    const auto coloured = make<TextField>();
    panel->updateTextColor(*coloured, 0xFF0000); // lost: this one was never fitted
    panel->updateTextAndFormat(*coloured, "<FONT COLOR='#00FF00'>green</FONT>");
    EXPECT_EQ(coloured->format().colour, 0x00FF00u);
}

TEST_F(TextFitting, aNewOriginKeepsTheLayoutOfNow) {
    speak(Languages::LANGUAGE_GERMAN);
    show(tooLong);
    panel->updateTextAndFormat(*field, "OK", -1, true);
    EXPECT_EQ(field->format().size, 7);
    EXPECT_EQ(field->y(), 56);
}

TEST_F(TextFitting, aTextsOwnSizeEndsWithIt) {
    panel->updateTextAndFit(*field, "<FONT SIZE='11'>OK", 30);
    panel->updateTextAndFit(*field, "OK", 30);
    EXPECT_EQ(field->format().size, 20);
}

TEST_F(TextFitting, savingARowNeverMakesTextsTiny) {
    field->setDefaultFormat({.size = 12});
    field->setWraps(true);
    for (int width = 120; width <= 200; ++width) {
        field->setSize(width, 200);
        panel->updateTextAndFit(*field, "Makes an epic item, or a legendary one if you are lucky", 45);
        EXPECT_GE(*field->format().size, 10) << width;
    }
}
}
