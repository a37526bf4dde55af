/*
 * Feeds keyboard and text events into SDL's queue and checks what a text field makes of them, and
 * that events of the window reach the application. The fixture puts a focused input field on a
 * stage in a window without a screen; the events wait in the queue until the loop is advanced. Key
 * and text are separate events in SDL, so most cases here are about which text belongs to which
 * key and to which field.
 */
#include "runtime/device/Window.h"
#include "runtime/device/Application.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"
#include "tests/runtime/Witness.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {
struct InWindow : testing::Test {
    // Though written first, this body runs after all the members below have been made, in the
    // order of their declaration.
    InWindow() {
        field->setInput(true);
        field->setSize(200, 30);
        stage->addChild(field);
        stage->setFocus(field.get());
    }
    // The event names no modifiers, so a held Ctrl is known only from its own key-down event.
    static void key(uint32_t type, SDL_Keycode symbol, SDL_Scancode place) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = symbol;
        event.key.keysym.scancode = place;
        SDL_PushEvent(&event);
    }
    static void write(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }
    // Keeps the order of a real key: down, its text if it has any, up. Only then does the loop
    // run, so all of them are handled together.
    void press(SDL_Keycode symbol, SDL_Scancode place, const char* written) {
        key(SDL_KEYDOWN, symbol, place);
        if (*written) write(written);
        key(SDL_KEYUP, symbol, place);
        loop.advance(100);
    }

    Loop loop{Loop::Time::Virtual};
    // A member only so that it is set before the window is made: SDL reads the hint when its video
    // part starts.
    const bool isUnseen = SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const Ref<Stage> stage = make<Stage>();
    const Ref<TextField> field = make<TextField>();
    const Ref<Window> window = make<Window>(stage, "Test", 800, 480);
};

TEST_F(InWindow, theGameHearsOfIt) {
    const auto witness = make<Witness>();
    auto& application = Application::current();
    application.follow(*window);
    witness->listenTo(application, APP_ACTIVATED, APP_DEACTIVATED, APP_EXITING);
    for (const char* event : {WINDOW_DEACTIVATED, WINDOW_ACTIVATED, WINDOW_CLOSED}) window->dispatch(event);
    EXPECT_EQ(witness->heard(), "appDeactivated appActivated appExiting");

    EXPECT_TRUE(application.isSeen());
    // SDL numbers its windows from 1.
    SDL_HideWindow(SDL_GetWindowFromID(1));
    EXPECT_FALSE(application.isSeen());
}

// The codes of these signs are 46, 39 and 35, which many key tables use for Delete, right arrow
// and End. Taken for those, they would remove the b or move the caret, and the text would come out
// differently.
TEST_F(InWindow, signsAreWrittenWhereTheCaretStands) {
    field->setText("abcd");
    field->setCaret(1);
    press(SDLK_PERIOD, SDL_SCANCODE_PERIOD, "."); // has the number of the delete key
    press(SDLK_QUOTE, SDL_SCANCODE_APOSTROPHE, "'");
    press(SDLK_HASH, SDL_SCANCODE_NONUSHASH, "#");
    EXPECT_EQ(field->text(), "a.'#bcd");
}

// Three signs come in one text event, yet the field has to report three changes, one for each.
TEST_F(InWindow, aWordThatAKeyboardWritesAtOnceIsTypedAndNotPasted) {
    struct Counter final : Object {
        void count() { ++changes; }
        int changes = 0;
    };
    const auto counter = make<Counter>();
    field->on(TEXT_CHANGED, counter.get(), &Counter::count);
    press(SDLK_SPACE, SDL_SCANCODE_SPACE, "很高兴");
    EXPECT_EQ(field->text(), "很高兴");
    EXPECT_EQ(counter->changes, 3);
}

TEST_F(InWindow, aWordIsWrittenBeforeTheKeyThatEndsIt) {
    // The space comes first, as key and as text, and the syllables that it ended come after it.
    // All wait in the queue together, and the field must still put the space last.
    key(SDL_KEYDOWN, SDLK_SPACE, SDL_SCANCODE_SPACE);
    write(" ");
    write("안");
    write("녕");
    loop.advance(100);
    EXPECT_EQ(field->text(), "안녕 ");

    struct Sender final : Object {
        void send(const KeyEvent& event) {
            // Reads the text at the very moment Enter is told, when the two syllables queued after
            // the key must already stand in it.
            if (event.key == Key::ENTER) sent = field->text();
        }
        TextField* field = nullptr;
        std::string sent;
    };
    const auto sender = make<Sender>();
    sender->field = field.get();
    field->on(KEY_DOWN, sender.get(), &Sender::send);
    key(SDL_KEYDOWN, SDLK_RETURN, SDL_SCANCODE_RETURN);
    write("하");
    write("이");
    loop.advance(100);
    EXPECT_EQ(sender->sent, "안녕 하이");
}

TEST_F(InWindow, aWordThatWasBegunIsFinishedInItsFieldAlsoWhenThatHasBeenLeft) {
    field->setText("राम ");
    // The end of the text: three Devanagari signs and a space, though they take 10 bytes.
    field->setCaret(4);
    stage->setFocus(nullptr);
    write("सिंह");
    loop.advance(20);
    EXPECT_EQ(field->text(), "राम सिंह");

    const auto next = make<TextField>();
    next->setInput(true);
    stage->addChild(next);
    stage->setFocus(field.get());
    stage->setFocus(next.get());
    // Here a key comes with the text, so it is new input for the focused field and no rest of a
    // word from the one just left.
    press(SDLK_a, SDL_SCANCODE_A, "a");
    EXPECT_EQ(next->text(), "a");

    next->setSize(200, 30);
    next->setPosition({0, 50});
    stage->setFocus(field.get());
    // Tab moves the focus on before the text comes, so the text goes to the next field even
    // without a key of its own.
    key(SDL_KEYDOWN, SDLK_TAB, SDL_SCANCODE_TAB);
    loop.advance(20);
    write("ก"); // SDL tells of no key for it
    loop.advance(20);
    EXPECT_EQ(next->text(), "aก");
}

// Shortcuts go by the place of the key, as the letters are ф, с and м where A, C and V lie. Ctrl+A
// and Ctrl+C take the first ф, one paste replaces it with itself and the second adds another; the
// м after Ctrl is released is plain text. A single paste would look the same as none.
TEST_F(InWindow, aCyrillicKeyboardCopiesWithTheSameKeysAndWritesNoLetterThen) {
    constexpr SDL_Keycode EF = 0x444, ES = 0x441, EM = 0x43c;
    press(EF, SDL_SCANCODE_A, "ф");
    key(SDL_KEYDOWN, SDLK_LCTRL, SDL_SCANCODE_LCTRL);
    press(EF, SDL_SCANCODE_A, "ф");
    press(ES, SDL_SCANCODE_C, "с");
    press(EM, SDL_SCANCODE_V, "м");
    press(EM, SDL_SCANCODE_V, "м");
    key(SDL_KEYUP, SDLK_LCTRL, SDL_SCANCODE_LCTRL);
    press(EM, SDL_SCANCODE_V, "м");
    EXPECT_EQ(field->text(), "ффм");
}
}
