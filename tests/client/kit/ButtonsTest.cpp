/*
 * Tests the buttons of the client, from the bare KrButtonCore to picture buttons, selectable ones
 * and battle actions. The fixtures put a button on a stage, move and press a pointer there, and
 * collect the handlers' calls as words in a list. Reading that list empties it, so each check sees
 * what happened since the last one. Two outside forces can block a button, the tasks of the
 * screens director and the tutorial's onlyClickableClip, and both are reached through singletons.
 */
#include "client/battle/controls/KrButtonBattle.h"
#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// A stage to press buttons on. Whatever a button calls is noted.
struct Buttons : testing::Test {
    Buttons() { KrScreensManager::gi()->screensDirector = make<KrScreensDirector>(); }
    // Without this a tutorial restriction or a director's task would still block the buttons of
    // the next test. It runs before the members are destroyed.
    ~Buttons() override { forgetSingletons(); }

    struct Notes final : Object {
        std::vector<std::string> list;
        // The text is copied into the function, since the argument is gone by the time a button
        // calls it.
        Handler<> note(std::string what) {
            return {this, [this, what] { list.push_back(what); }};
        }
        void hit() { list.push_back("hit"); }
    };
    // A call whose result is dropped serves to forget what came before.
    std::vector<std::string> noted() const { return std::exchange(notes->list, {}); }

    void press(Point at) {
        // The pointer has to arrive before it presses, so a first press also causes "over".
        stage->pointerMove(at);
        stage->pointerDown(at);
    }
    void click(Point at) {
        press(at);
        stage->pointerUp(at);
    }
    static void giveDirectorTasks(bool tasks) {
        KrScreensDirector& director = *KrScreensManager::gi()->screensDirector;
        tasks ? director.addSequenceTask("seq_wait") : director.dropAllTasks();
    }

    // Declared first, so the loop exists before the stage and the buttons and is destroyed after
    // them.
    Loop loop{Loop::Time::Virtual};
    const std::vector<Ref<Library>> assets = Library::openLoose("assets");
    const Ref<Stage> stage = make<Stage>();
    const Ref<Notes> notes = make<Notes>();
    static constexpr Point INSIDE{20, 20}, OUTSIDE{300, 300};
};

/// A core over a square of 100, with all overlays and handlers, that listens for itself.
struct ButtonCores : Buttons {
    ButtonCores() {
        hitArea->graphics().fill(0, 0).rect(0, 0, 100, 100);
        stage->addChild(hitArea);
        core->initialize(hitArea, {notes->note("click"), notes->note("down"), notes->note("up"), notes->note("over"), notes->note("out")},
                         false);
        // The overlays may be set only after initialize; before that the core refuses them and
        // writes to the log.
        core->setSelectedEffect(selected);
        core->setMouseOverEffect(over);
        core->setDisabledEffect(disabled);
        core->activateSoundFunctions(notes->note("click sound"), notes->note("rollover sound"));
    }
    // In the order selected, over, disabled.
    std::vector<bool> shown() const { return {selected->isVisible(), over->isVisible(), disabled->isVisible()}; }

    const Ref<Container> hitArea = make<Container>(), selected = make<Container>(), over = make<Container>(), disabled = make<Container>();
    const Ref<KrButtonCore> core = make<KrButtonCore>();
};

TEST_F(ButtonCores, tellsWhatThePointerDoes) {
    press(INSIDE);
    // The click sound belongs to pressing and not to the finished click, which is told after "up"
    // on release.
    EXPECT_THAT(noted(), ElementsAre("over", "rollover sound", "down", "click sound"));
    EXPECT_THAT(shown(), ElementsAre(true, true, false));
    stage->pointerUp(INSIDE);
    EXPECT_THAT(noted(), ElementsAre("up", "click"));
    EXPECT_THAT(shown(), ElementsAre(false, true, false));
    stage->pointerMove(OUTSIDE);
    EXPECT_THAT(noted(), ElementsAre("out"));
    EXPECT_THAT(shown(), ElementsAre(false, false, false));

    core->removeMe();
    click(INSIDE);
    EXPECT_THAT(noted(), IsEmpty());
}

TEST_F(ButtonCores, disabledOnesOnlyLetGo) {
    press(INSIDE);
    noted();
    // Disabled in the middle of a press: the release still takes the selected overlay away, or it
    // would stay lit, but no handler hears of it.
    core->disableMe(true);
    EXPECT_THAT(shown(), ElementsAre(true, true, true));
    stage->pointerUp(INSIDE);
    EXPECT_THAT(shown(), ElementsAre(false, true, true));
    click(INSIDE);
    EXPECT_THAT(noted(), IsEmpty());

    // Lets "up" through while disabled, but neither "down" nor "click".
    core->enableMouseUpWhileDisabled();
    click(INSIDE);
    EXPECT_THAT(noted(), ElementsAre("up"));

    core->enableMe();
    EXPECT_FALSE(disabled->isVisible());
    // The argument says whether the disabled overlay is shown. The second call changes nothing, as
    // the core is disabled already and keeps its first choice.
    core->disableMe(false);
    core->disableMe(true); // it is disabled already
    EXPECT_FALSE(disabled->isVisible());
}

TEST_F(ButtonCores, theDirectorAndTheTutorialStandInTheWay) {
    press(INSIDE);
    noted();
    giveDirectorTasks(true);
    EXPECT_FALSE(core->isButtonClickable());
    // While the director has tasks even the release is ignored, so the selected overlay stays.
    stage->pointerUp(INSIDE);
    EXPECT_THAT(noted(), IsEmpty());
    EXPECT_TRUE(selected->isVisible());
    core->ignoreScreensDirectorTasks();
    EXPECT_TRUE(core->isButtonClickable());

    KrTutorialManager& tutorial = *KrTutorialManager::gi();
    // The tutorial has to name the core itself; its hit area isn't enough. The press is still felt
    // and heard, but "click" is missing. There is no "over" because the pointer never left.
    tutorial.onlyClickableClip = hitArea;
    EXPECT_FALSE(core->isButtonClickable());
    click(INSIDE);
    EXPECT_THAT(noted(), ElementsAre("down", "click sound", "up"));
    tutorial.onlyClickableClip = core;
    EXPECT_TRUE(core->isButtonClickable());
}

TEST_F(ButtonCores, overlaysWaitForTheBeginning) {
    const auto early = make<KrButtonCore>();
    const auto overlay = make<Container>();
    early->setSelectedEffect(overlay);
    // The refused overlay is left as it was, and so remains visible.
    EXPECT_TRUE(overlay->isVisible());
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("KrButtonCore >> cannot call setSelectedEffect() before initialize()"));
    EXPECT_FALSE(early->isButtonClickable());
}

TEST_F(Buttons, phoneModeShowsPictures) {
    const auto button = make<KrButton>();
    button->initialize("", "green");
    TextField& caption = button->child("txtButtonName");
    // An empty caption becomes a blank and is hidden.
    EXPECT_EQ(caption.text(), " ");
    EXPECT_FALSE(caption.isVisible());

    button->changeFontSize(34);
    EXPECT_EQ(button->width(), 155) << "nothing changes before the next caption";
    // The new size of 34 takes effect with this caption, which also loses its markup.
    button->setButtonName("<FONT COLOR='#FF0000'>GO</FONT>");
    EXPECT_EQ(caption.text(), "GO");
    EXPECT_EQ(caption.format().size, 34);

    // The background's picture shows what it showed.
    const auto shown = [&] {
        const auto picture = make<Picture>(155, 51);
        picture->draw(*button);
        return picture->pixel(30, 30);
    };
    const uint32_t green = shown();
    // In phone mode the background has been drawn to a picture, so a new colour doesn't show.
    // Disabling does change the look, and enabling brings the green back.
    button->setBackground("red");
    EXPECT_EQ(shown(), green);
    button->disableMe();
    EXPECT_NE(shown(), green);
    button->enableMe();
    EXPECT_EQ(shown(), green);
}

TEST_F(Buttons, picturesFillTheirPlace) {
    for (const bool phone : {true, false}) {
        const auto button = makeClip("KrButton_picture");
        auto& picture = dynamic_cast<KrButton&>(*button);
        Container& holder = button->child("pictureHolder");
        picture.initialize("", "", makeClip("interface_V"), {}, phone);
        const auto replacement = makeClip("interface_back2");
        picture.replacePicture(replacement);
        // The new picture takes the place of the old one instead of lying on top of it.
        EXPECT_EQ(holder.childCount(), 1);
        EXPECT_EQ(replacement->width(), 36);
        EXPECT_EQ(holder.effects().filters.size(), phone ? 0u : 1u) << "the border stays where pictures aren't drawn";
    }
    // This kind of button has no place for a picture, which is logged rather than thrown.
    make<KrButton>()->initialize("", "", makeClip("interface_V"));
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("KrButton error : cannot add a picture"));
}

TEST_F(Buttons, everyKindFitsItsPlace) {
    for (const char* kind :
         {"regular", "regular3", "arrowLeft", "pictureA", "pictureE", "pictureN", "plus2", "battle", "emote", "workbench"}) {
        const auto button = makeButton(kind, 120, 40);
        ASSERT_TRUE(button) << kind;
        EXPECT_NEAR(button->width(), 120, 0.01) << kind;
        EXPECT_NEAR(button->height(), 40, 0.01) << kind;
    }
    // An unknown kind gives null, so a caller has to test the result.
    EXPECT_FALSE(makeButton("unheard of", 120, 40));
}

struct BasicButtons : Buttons {
    BasicButtons() {
        stage->addChild(button);
        button->on(HIT, notes.get(), &Notes::hit);
    }
    std::string_view state() const { return button->currentLabel(); }

    const Ref<Clip> made = makeClip("textChoice");
    // Points into the clip that made holds, and is therefore declared after it.
    KrBasicSelectable* const button = &dynamic_cast<KrBasicSelectable&>(*made);
};

TEST_F(BasicButtons, showTheirState) {
    click(INSIDE);
    EXPECT_THAT(noted(), ElementsAre("hit"));
    EXPECT_EQ(state(), "hit");
    stage->pointerMove(OUTSIDE);
    EXPECT_EQ(state(), "up");
    button->setSelected(true);
    EXPECT_EQ(state(), "selected");
    // A selected button returns to "selected" when the pointer leaves, where an ordinary one
    // returns to "up".
    click(INSIDE);
    stage->pointerMove(OUTSIDE);
    EXPECT_EQ(state(), "selected");

    button->disableMe();
    // Forgets the hit of the click above, so the list shows what the disabled button sends.
    noted();
    click(INSIDE);
    button->injectClick();
    stage->pointerMove(OUTSIDE);
    EXPECT_EQ(state(), "disabled");
    EXPECT_THAT(noted(), IsEmpty());
    button->enableMe();
    EXPECT_EQ(state(), "selected");
}

TEST_F(BasicButtons, areBlockedWithTheirContainer) {
    KrTutorialManager& tutorial = *KrTutorialManager::gi();
    // The stage contains the button, so the click counts. A child of the button doesn't let it
    // through, so the two clicks make one hit.
    tutorial.onlyClickableClip = stage;
    click(INSIDE);
    tutorial.onlyClickableClip = button->childAt(0);
    click(INSIDE);
    EXPECT_THAT(noted(), ElementsAre("hit"));
    tutorial.onlyClickableClip = nullptr;

    giveDirectorTasks(true);
    click(INSIDE);
    // A click made by code is held back by the director like one of the pointer.
    button->injectClick();
    EXPECT_THAT(noted(), IsEmpty());
    button->ignoreScreensDirectorTasks();
    button->injectClick();
    EXPECT_THAT(noted(), ElementsAre("hit"));
}

TEST_F(BasicButtons, keepTheScaleOfTheirText) {
    TextField& title = button->child("txtTitle");
    button->setTextScale(0.8);
    EXPECT_EQ(title.format().size, 21);
    // An empty text becomes a blank and leaves the display, but the scaled size has to outlast it.
    button->setText("");
    EXPECT_EQ(title.text(), " ");
    EXPECT_EQ(title.format().size, 21);
    EXPECT_FALSE(title.isOnDisplay());
}

TEST_F(Buttons, aTabsLockStandsInThePlaceOfItsTitle) {
    const auto made = makeClip("tab");
    KrBasicSelectable& tab = dynamic_cast<KrBasicSelectable&>(*made);
    const Node& lock = *made->find("mcLocked");
    for (const bool isLocked : {false, true, false}) {
        // Setting a text also unlocks: in the third round the lock of the second is gone without
        // another call.
        tab.setText("2 VS 2");
        if (isLocked) tab.lock();
        EXPECT_EQ(lock.isVisible(), isLocked);
        EXPECT_EQ(made->child("txtTitle").operator TextField&().text(), isLocked ? " " : "2 VS 2");
    }
}

TEST_F(Buttons, actionsSayWhyTheyCantBeUsed) {
    const auto action = make<KrButtonBattle>();
    action->initialize("btn3", 3, "sideWeapon", 2, {notes.get(), [this](uint32_t id, const std::string& type, uint32_t equipment) {
                                                        notes->list.push_back(std::to_string(id) + type + std::to_string(equipment));
                                                    }});
    EXPECT_EQ(action->name(), "btn3");
    action->showGeneralBlock();
    action->showOutOfRangeBlock();
    action->showNotEnoughEnergyBlock();
    // The general and the range icon share one place, and the energy icon moves 24 to the left to
    // stand beside them.
    EXPECT_EQ(action->find("mcBlockedIcon")->x(), 57);
    EXPECT_EQ(action->find("mcRange")->x(), 57);
    EXPECT_EQ(action->find("mcEnergy")->x(), 33);
    action->injectClick();
    EXPECT_THAT(noted(), IsEmpty());

    action->removeBlocks();
    // Blocks the action without the dark background, and a press still shows the selected effect.
    action->showMechDestroyedBlock();
    EXPECT_TRUE(action->isButtonBlocked());
    EXPECT_FALSE(action->find("mcBlockedBackground")->isVisible());
    action->buttonCore->hitAreaMouseDownSub();
    EXPECT_TRUE(action->find("selectedEffect")->isVisible());

    action->removeBlocks();
    // Changed after initialize, where it was 2. The handler gets the value of the moment of the
    // click.
    action->equipmentID = 1;
    action->injectClick();
    EXPECT_THAT(noted(), ElementsAre("3sideWeapon1"));

    action->showUses(1, 3);
    const auto pip = [&](const char* name) {
        const auto* clip = action->find<Clip>(name);
        return clip->isVisible() ? std::string(clip->currentLabel()) : "hidden";
    };
    // With three uses in all the fourth pip is hidden, and of the others the third shows as used
    // first.
    EXPECT_EQ(pip("mcUses2"), "available");
    EXPECT_EQ(pip("mcUses3"), "used");
    EXPECT_EQ(pip("mcUses4"), "hidden");
}

TEST_F(Buttons, picturesOfActionsKeepTheirProportions) {
    struct {
        Size picture;
        double margin;
        Rect expected; // in the designed place of 68 × 60
    } const cases[]{
        {{100, 50}, 0, {0, 13, 68, 34}},
        {{50, 100}, 0, {19, 0, 30, 60}},
        {{30, 30}, 2, {6, 2, 56, 56}},
        {{100, 50}, 2, {2, 14, 64, 32}},
    };
    const auto action = make<KrButtonBattle>();
    for (const auto& [size, margin, expected] : cases) {
        const auto picture = make<Clip>();
        // The offset of 7 and -5 must not show in the result, so setPicture has to go by the drawn
        // bounds and not by the origin.
        picture->graphics().fill(0).rect(7, -5, size.width, size.height); // drawn beside its origin
        action->setPicture(picture, margin);
        const Rect box = picture->bounds(picture->parent());
        EXPECT_NEAR(box.x, expected.x, 1e-9);
        EXPECT_NEAR(box.y, expected.y, 1e-9);
        EXPECT_NEAR(box.width, expected.width, 1e-9);
        EXPECT_NEAR(box.height, expected.height, 1e-9);
    }
}
}
