/*
 * Sends keys, typed text and pointer moves through a stage to a text field and reads back its
 * text, caret and selection. The fixture gives the field the focus, so that keys reach it, and
 * counts the changes it reports. Some tests take the focus away first, to see how a field at rest
 * answers a press. The blinking caret is tested without a stage, by a virtual clock and drawn
 * pixels.
 */
#include "runtime/display/Picture.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

namespace {

struct Typing : testing::Test {
    Typing() {
        field->setInput(true);
        field->setSize(200, 30);
        stage->addChild(field);
        stage->setFocus(field.get());
        field->on(TEXT_CHANGED, counter.get(), &Counter::count);
    }
    // All keys go down in order before the first comes up, so {CONTROL, 'A'} is a chord with the
    // modifier held, not two strokes.
    void press(std::initializer_list<uint32_t> keys) {
        for (const uint32_t key : keys) stage->keyDown(key, 0);
        for (const uint32_t key : keys) stage->keyUp(key, 0);
    }

    struct Counter final : Object {
        void count() { ++changes; }
        int changes = 0;
    };
    const Ref<Stage> stage = make<Stage>();
    const Ref<TextField> field = make<TextField>();
    const Ref<Counter> counter = make<Counter>();
};

TEST_F(Typing, takesWhatIsAllowed) {
    // An empty allowed list still drops tabs and line breaks, but a break between words becomes
    // one space. The escaped hyphen in "0-9\\-" and the last one in "a-f-" stand for themselves,
    // not for a range. The maximum counts characters, not bytes. The filter comes before the
    // limit: "a1b2c3d4" cut to three first would leave just "1".
    const struct {
        const char* allowed;
        const char* forbidden;
        int maximum;
        const char* typed;
        const char* expected;
    } cases[] = {
        {"", "", 0, "Größe 5\tkg\n", "Größe 5kg"},
        {"", "", 0, "\nbring\r\nrepair kits\n\n", "bring repair kits"},
        {"", "<>&", 0, "<B>Tom & Jerry</B>", "BTom  Jerry/B"},
        {"a-z 0-9", "", 0, "Level-42 x_y", "evel42 xy"},
        {"0-9\\-", "", 0, "2026-12-24 \\", "2026-12-24"},
        {"a-f-", "c", 0, "a-b-c-d", "a-b--d"},
        {"а-я", "", 0, "привет, Bob", "привет"},
        {"", "", 5, "Überläufer", "Überl"},
        {"0-9", "", 3, "a1b2c3d4", "123"},
    };
    for (const auto& [allowed, forbidden, maximum, typed, expected] : cases) {
        field->setText("");
        field->setAllowedCharacters(allowed);
        field->setForbiddenCharacters(forbidden);
        field->setMaximumLength(maximum);
        stage->typed(typed);
        EXPECT_EQ(field->text(), expected);
    }
}

TEST_F(Typing, tellsOfEachChangeByThePlayer) {
    field->setText("set by code");
    field->appendText("!");
    EXPECT_EQ(counter->changes, 0);
    stage->typed("a");
    stage->typed("pasted text");
    EXPECT_EQ(counter->changes, 2);
    field->setForbiddenCharacters("#");
    stage->typed("##");
    press({Key::DELETE});
    press({Key::LEFT});
    EXPECT_EQ(counter->changes, 2) << "nothing changed";
    // LEFT has put the caret before the last letter, so this takes the x out of "text".
    press({Key::BACKSPACE});
    EXPECT_EQ(counter->changes, 3);
    EXPECT_EQ(field->text(), "set by code!apasted tet");
}

TEST_F(Typing, replacesTheSelection) {
    field->setText("see you in the arena");
    field->select(8, 14);
    EXPECT_EQ(field->selectedText(), "in the");
    field->setMaximumLength(20);
    // Without the 6 selected characters 14 are left, so 6 of the 7 in "at some" fit into 20; the
    // caret ends at 8 + 6 = 14.
    stage->typed("at some");
    EXPECT_EQ(field->text(), "see you at som arena");
    EXPECT_EQ(field->caret(), 14);
    press({Key::SHIFT, Key::HOME});
    press({Key::DELETE});
    EXPECT_EQ(field->text(), " arena");
    press({Key::END});
    press({Key::SHIFT, Key::LEFT});
    press({Key::BACKSPACE});
    EXPECT_EQ(field->text(), " aren");
}

TEST_F(Typing, copiesAndPastesButNeverASecret) {
    field->setText("Iron");
    press({Key::CONTROL, 'A'});
    press({Key::CONTROL, 'X'});
    EXPECT_EQ(field->text(), "");
    press({Key::CONTROL, 'V'});
    press({Key::CONTROL, 'V'});
    EXPECT_EQ(field->text(), "IronIron");

    field->setMasked(true);
    field->setText("secret");
    press({Key::CONTROL, 'A'});
    press({Key::CONTROL, 'X'});
    // The clipboard still holds "Iron", as cutting from a masked field puts nothing there.
    press({Key::CONTROL, 'V'});
    EXPECT_EQ(field->text(), "Iron");
}

TEST_F(Typing, movesTheCaretAsTheEyeSeesIt) {
    field->setMultiline(true);
    field->setText("abc\nשלום\nxyz");
    // Position 3 is the end of the first row and 4 the start of the second; positions follow the
    // order of the text, not that of the screen.
    field->setCaret(3);
    press({Key::RIGHT});
    EXPECT_EQ(field->caret(), 4);
    press({Key::LEFT});
    EXPECT_EQ(field->caret(), 5) << "further into a word that runs to the left";
    field->setCaret(1);
    press({Key::DOWN});
    press({Key::DOWN});
    EXPECT_EQ(field->rowOf(field->caret()), 2);
    press({Key::ENTER});
    EXPECT_EQ(field->rowCount(), 4);
    field->setMultiline(false);
    EXPECT_FALSE(field->keyDown(Key::ENTER, false, false)) << "the screen may want it";
}

TEST_F(Typing, selectsWithThePointer) {
    field->setText("see you in the arena");
    // A point just inside the left edge of a character, so that a press there means the caret
    // position before it.
    const auto middle = [&](int position) {
        const Rect box = field->characterBounds(position);
        return Point{box.x + 0.1, box.y + 5};
    };
    stage->pointerDown(middle(4));
    stage->pointerMove(middle(7));
    stage->pointerUp(middle(7));
    stage->pointerMove(middle(12));
    EXPECT_EQ(field->selectedText(), "you");

    stage->pointerDown(middle(8));
    stage->pointerMove({-50, 90});
    stage->pointerUp({-50, 90});
    stage->pointerMove(middle(12));
    EXPECT_EQ(field->selectedText(), "see you ") << "who leaves the field selects up to its edge";
}

TEST_F(Typing, takesThePlaceOfAProposalThatIsTapped) {
    field->setText("Mason Kettle");
    stage->setFocus(nullptr);
    field->select(0, field->length());
    const auto tap = [&](int position) {
        const Rect box = field->characterBounds(position);
        stage->pointerDown({box.x + 0.1, box.y + 5});
        stage->pointerUp({box.x + 0.1, box.y + 5});
    };
    tap(2);
    tap(2);
    // Both taps have left the whole text selected. Had the second one picked out a word, "Leo
    // Kettle" would remain.
    field->type("Leo");
    EXPECT_EQ(field->text(), "Leo");
    tap(0);
    field->type("Mc");
    EXPECT_EQ(field->text(), "McLeo") << "what the player has written stays";
}

TEST_F(Typing, goesByWords) {
    field->setText("see you in");
    press({Key::CONTROL, Key::LEFT});
    EXPECT_EQ(field->caret(), 8);
    press({Key::CONTROL, Key::BACKSPACE});
    EXPECT_EQ(field->text(), "see in");
    press({Key::HOME});
    press({Key::CONTROL, Key::SHIFT, Key::RIGHT});
    EXPECT_EQ(field->selectedText(), "see ");
    field->setText("שלום עולם");
    press({Key::CONTROL, Key::RIGHT});
    EXPECT_EQ(field->caret(), 5) << "back, where a text runs to the left";

    field->setText("see you in");
    const Rect box = field->characterBounds(4);
    // Presses at one place add up: the first selects by characters, the second by words, the third
    // everything. The small move within each must not start the count again.
    for (const char* selected : {"y", "you", "see you in"}) {
        stage->pointerDown({box.x + 0.1, box.y + 5});
        stage->pointerMove({box.x + box.width, box.y + 5}); // a finger is never quite still
        stage->pointerUp({box.x + box.width, box.y + 5});
        EXPECT_EQ(field->selectedText(), selected);
    }
}

TEST_F(Typing, putsTheCaretWhereALongTextIsPressed) {
    field->setText("first words of " + std::string(200, 'm'));
    stage->setFocus(nullptr);
    const Rect box = field->characterBounds(6);
    // With the focus, the field scrolls to a caret at the end of the text. The press has to be
    // read against the beginning, which showed when the finger came down.
    stage->pointerDown({box.x + 0.1, box.y + 5});
    EXPECT_EQ(field->caret(), 6);
}

TEST_F(Typing, keepsTheCaretInSight) {
    field->setText(std::string(200, 'm'));
    // Position 200 is the place behind the last character, where the caret stands after setText.
    EXPECT_LT(field->characterBounds(200).x, 200);
    press({Key::HOME});
    EXPECT_EQ(field->characterBounds(0).x, 2);
    field->setCaret(200);
    stage->setFocus(nullptr);
    EXPECT_EQ(field->characterBounds(0).x, 2) << "at rest, the beginning shows";
}

TEST(Caret, blinksWhileItRests) {
    Loop loop(Loop::Time::Virtual);
    TextField field;
    field.setInput(true);
    const auto showsCaret = [&] {
        Picture picture(10, 20);
        picture.draw(field);
        return picture.pixel(2, 10) == 0xFFFFB23E;
    };
    EXPECT_FALSE(showsCaret());
    field.focusChanged(true);
    EXPECT_TRUE(showsCaret());
    loop.advance(600);
    EXPECT_FALSE(showsCaret());
    // Even a caret set to where it already stands begins its blinking anew, so it still shows 400
    // ms later.
    field.setCaret(0);
    EXPECT_TRUE(showsCaret());
    loop.advance(400);
    EXPECT_TRUE(showsCaret());
    field.focusChanged(false);
    EXPECT_FALSE(showsCaret());
    loop.advance(600);
    EXPECT_FALSE(showsCaret());
}

TEST_F(Typing, masksEveryCharacterAlike) {
    field->setText("ilW");
    field->setMasked(true);
    EXPECT_EQ(field->characterBounds(0).width, field->characterBounds(2).width);
    EXPECT_EQ(field->text(), "ilW");
}

} // namespace
