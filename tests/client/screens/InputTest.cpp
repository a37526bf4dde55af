/*
 * Drives the keyboard and dragging managers with key and pointer events sent to a bare Stage,
 * without starting a whole client. For the keyboard, events go from the stage through the manager
 * to a callback that keeps the latest output and counts the calls. The dragging test steps its
 * manager's frames by hand. Both managers are singletons, so each test ends by forgetting them;
 * otherwise state would leak into the next test.
 */
#include "client/items/KrItem.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/staff/StaffSettings.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"

#include <gtest/gtest.h>

namespace {
struct Keyboard : testing::Test {
    Keyboard() {
        StaffSettings::ours().debuggerSequence = "torva2026";
        keyboard->initialize();
        keyboard->setStagePointer(*stage);
        keyboard->setKeyboardOutputFunction({stage.get(), [this](const KeyboardOutput& output) {
                                                 last = output;
                                                 outputs++;
                                             }});
        keyboard->activateMe("test");
    }
    ~Keyboard() override {
        StaffSettings::ours() = {};
        forgetSingletons();
    }
    KeyboardOutput hold(std::initializer_list<uint32_t> keys) {
        for (const uint32_t key : keys) stage->keyDown(key, 0);
        // The copy is taken while the keys are still down. After the return, `last` already shows
        // the releases, so tests can check both states.
        const auto held = last;
        for (const uint32_t key : keys) stage->keyUp(key, 0);
        return held;
    }
    void type(std::string_view text) {
        // The key code is the capital and the character code the letter as typed: 't' arrives as
        // key 84 with character 116.
        for (const char character : text) stage->keyDown(uint32_t(std::toupper(character)), uint32_t(character));
    }

    const Ref<Stage> stage = make<Stage>();
    KrKeyboardManager* const keyboard = KrKeyboardManager::gi();
    KeyboardOutput last;
    int outputs = 0;
};

TEST_F(Keyboard, tellsWhichKeysAreHeld) {
    EXPECT_EQ(hold({Key::RIGHT, Key::LEFT}).xAxis, "left");
    EXPECT_EQ(last.xAxis, "none");
    EXPECT_EQ(hold({Key::DOWN}).yAxis, "down");
    EXPECT_TRUE(hold({Key::ENTER}).enter);
    EXPECT_EQ(hold({'7', '3'}).numberKey, 3);
    EXPECT_EQ(hold({'0'}).numberKey, 10);
    EXPECT_EQ(hold({101}).numberKey, 5) << "of the keypad";
    EXPECT_EQ(last.numberKey, -1);
}

TEST_F(Keyboard, opensTheDebuggerForWhoKnowsHow) {
    // Characters typed before the sequence do no harm, a key release keeps the debugger active,
    // and one further character ends it.
    type("..torva2026");
    EXPECT_TRUE(last.debuggerActivated);
    stage->keyUp('6', '6');
    EXPECT_TRUE(last.debuggerActivated);
    type("x");
    EXPECT_FALSE(last.debuggerActivated);
    type("torva2");
    // The two halves would join to the full sequence, but a key without a character between them
    // breaks it.
    hold({Key::LEFT});
    type("026");
    EXPECT_FALSE(last.debuggerActivated);

    StaffSettings::ours() = {};
    keyboard->initialize();
    type("torva2026");
    EXPECT_FALSE(last.debuggerActivated) << "without a sequence it stays locked";
}

TEST_F(Keyboard, belongsToWhoActivatedItLast) {
    stage->keyDown(Key::LEFT, 0);
    keyboard->activateMe("other");
    stage->keyDown(Key::ENTER, 0);
    EXPECT_EQ(last.xAxis, "none");
    // Two presses give two outputs. LEFT is still down, yet it isn't carried over to the new
    // activator.
    EXPECT_EQ(outputs, 2);
    keyboard->deactivateMe();
    stage->keyDown(Key::ENTER, 0);
    EXPECT_EQ(outputs, 2);
    EXPECT_EQ(keyboard->activator(), "");
}

TEST(Dragging, followsThePointer) {
    const auto stage = make<Stage>();
    KrScreensManager::gi()->screenLayers->stagePointer = stage;
    KrDraggingManager& dragging = *KrDraggingManager::gi();
    dragging.initialize();
    stage->addChild(&dragging);

    dragging.activateDragging(make<KrItem>(), true);
    // Without a pointer movement the position is unknown, so a frame must not show the item yet.
    dragging.onEnterFrameTrigger();
    EXPECT_EQ(dragging.childCount(), 0);
    stage->pointerMove({30, 40});
    stage->pointerMove({50, 60});
    dragging.onEnterFrameTrigger();
    EXPECT_EQ(dragging.item()->position(), (Point{50, 60}));
    dragging.deactivateDragging();
    EXPECT_EQ(dragging.childCount(), 0);

    dragging.activateDragging(make<KrItem>(), true);
    dragging.deactivateDragging();
    // This drag ended before its first movement, so a late one must not bring the item back.
    stage->pointerMove({70, 80});
    EXPECT_EQ(dragging.childCount(), 0);
    EXPECT_FALSE(dragging.item());
    dragging.removeFromParent();
    forgetSingletons();
}
}
