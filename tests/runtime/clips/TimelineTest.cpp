/*
 * Lets clips with several frames run on virtual time and checks which frame they show, which
 * scripts they call and where their children are. Each test uses the Timeline fixture: pass()
 * moves its loop by whole frames, and errors that the runtime reports instead of throwing are
 * collected in errors. The first frame that passes after a clip is made or jumps still shows the
 * frame it starts with, so the numbers expected here begin with that one. The later tests are
 * about children that belong to certain frames, move between key frames or change with a state.
 */
#include "runtime/base/Turn.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"
#include "tests/runtime/clips/Drawn.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

struct Timeline : testing::Test {
    Timeline() {
        // The hook is global and holds this fixture, so the destructor must take it away before
        // errors is gone.
        setErrorHook([this](std::exception_ptr error) { errors.push_back(describeError(error)); });
    }
    ~Timeline() override { setErrorHook({}); }

    void pass(int frames) { loop.advance(frames * 1000 / FRAMES_PER_SECOND); }

    // A member, so it is there before a test makes its clips and outlives the variables of the
    // test.
    Loop loop{Loop::Time::Virtual};
    std::vector<std::string> errors;
};

TEST_F(Timeline, playsStopsAndJumps) {
    struct {
        const char* attributes;
        std::function<void(Clip&)> act;
        // Read after each single frame. With stops at 1 and 4, play() leaves the first stop and
        // gives 1, 2, 3, 4, 4; playFrom(5) passes the end and halts at the stop in frame 1, which
        // gives 5, 1, 1. States are frames that stop one by one, so "over" stays at 2.
        std::vector<int> frames; // that are seen one after another
    } cases[] = {
        {"data-frames='3'", [](Clip&) {}, {1, 2, 3, 1, 2}},
        {"", [](Clip& clip) { clip.play(); }, {1, 1}},
        {"data-frames='5' data-stops='1 4'", [](Clip&) {}, {1, 1}},
        {"data-frames='5' data-stops='1 4'", [](Clip& clip) { clip.play(); }, {1, 2, 3, 4, 4}},
        {"data-frames='5' data-stops='1 4'", [](Clip& clip) { clip.playFrom(4); }, {4, 4}},
        {"data-frames='5' data-stops='1 4'", [](Clip& clip) { clip.playFrom(5); }, {5, 1, 1}},
        {"data-frames='5' data-labels='fire:3'", [](Clip& clip) { clip.playFrom("fire"); }, {3, 4, 5, 1}},
        {"data-frames='5' data-labels='fire:3'", [](Clip& clip) { clip.stopAt("fire"); }, {3, 3}},
        {"data-frames='3'", [](Clip& clip) { clip.stop(); }, {1, 1}},
        {"data-frames='3'", [](Clip& clip) { clip.previousFrame(); }, {1, 1}},
        {"data-frames='3'", [](Clip& clip) { clip.stopAt(3), clip.nextFrame(); }, {3, 3}},
        {"data-states='up over down'", [](Clip&) {}, {1, 1}},
        {"data-states='up over down'", [](Clip& clip) { clip.playFrom("over"); }, {2, 2}},
        {"data-frames='3'", [](Clip& clip) { clip.playFrom("nowhere"), clip.stopAt(4), clip.stopAt(0); }, {1, 2, 3}},
    };
    for (const auto& one : cases) {
        const auto clip = drawn("", one.attributes);
        one.act(*clip);
        std::vector<int> seen;
        for (size_t i = 0; i < one.frames.size(); ++i) {
            pass(1);
            seen.push_back(clip->currentFrame());
        }
        EXPECT_EQ(seen, one.frames) << one.attributes;
    }
    // These come from the last case, in the order of its calls. A jump to a frame that doesn't
    // exist is reported and changes nothing, so that clip simply plays 1, 2, 3.
    EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("no frame \"nowhere\""), testing::HasSubstr("no frame 4"),
                                             testing::HasSubstr("0")));
}

TEST_F(Timeline, knowsItsLabels) {
    const auto clip = drawn("", "data-frames='9' data-labels='fire:6 idle:2'");
    EXPECT_EQ(clip->currentLabel(), "");
    clip->stopAt(5);
    // The current label is the nearest one at or before the frame, and the order in which they are
    // written doesn't matter: idle holds from 2 to 5, fire from 6 on. Before the first label it is
    // empty.
    EXPECT_EQ(clip->currentLabel(), "idle");
    clip->stopAt(9);
    EXPECT_EQ(clip->currentLabel(), "fire");
    EXPECT_TRUE(clip->hasLabel("idle"));
    EXPECT_FALSE(clip->hasLabel("Idle"));
    EXPECT_EQ(clip->totalFrames(), 9);
}

/// A screen whose clip calls it.
struct Screen final : Clip {
    Screen() {
        film->setScript(3, this, &Screen::third);
        film->setScript(4, this, &Screen::fourth);
        addChild(film);
    }
    // Notes the call before anything can interrupt it. After removeFromParent() it still reads
    // members, so the screen has to live until its script has ended, even if its parent held the
    // last reference.
    void third() {
        calls += '3';
        if (closes) removeFromParent();
        if (jumps) film->stopAt(1);
        if (fails) throw std::runtime_error("a script failed");
    }
    void fourth() { calls += '4'; }

    // Made before the constructor's body, which sets the scripts on it.
    Ref<Clip> film = drawn("", "data-frames='4'");
    std::string calls;
    bool closes = false;
    bool jumps = false;
    bool fails = false;
};

TEST_F(Timeline, runsScriptsWheneverItEntersAFrame) {
    const auto screen = make<Screen>();
    pass(8);
    // Eight frames are two rounds of four, and each round calls both scripts once.
    EXPECT_EQ(screen->calls, "3434") << "by playing";
    screen->film->stopAt(3);
    screen->film->stopAt(3);
    EXPECT_EQ(screen->calls, "34343") << "by a jump, but not by staying";

    screen->fails = true;
    screen->film->stopAt(4);
    // Jumping to 4 and back to 3 calls one script each. The one in frame 3 throws, yet the film
    // plays on and calls the one in frame 4 as well.
    screen->film->playFrom(3);
    pass(2);
    EXPECT_EQ(screen->calls, "34343434") << "an error ends that script only";
    EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("a script failed")));

    screen->fails = false;
    screen->jumps = true;
    pass(10);
    // Just one more call in ten frames: the script in frame 3 sends the film to frame 1 and stops
    // it there, so frame 4 is no longer reached.
    EXPECT_EQ(screen->calls, "343434343");
    EXPECT_EQ(screen->film->currentFrame(), 1);
}

TEST_F(Timeline, letsAScriptRemoveItsOwnScreen) {
    const auto stage = make<Container>();
    std::string calls;
    {
        const auto screen = make<Screen>();
        screen->closes = true;
        stage->addChild(screen);
    }
    // A weak reference, taken after the block has released its own, so that the stage alone keeps
    // the screen alive.
    const Weak<Node> screen(stage->childAt(0));
    pass(10);
    EXPECT_EQ(stage->childCount(), 0);
    EXPECT_FALSE(screen) << "nobody else holds it";
}

TEST_F(Timeline, startsClipsThatAppearWithAFrame) {
    const auto clip = drawn("<g id='mcBase'/>"
                            "<g id='mcBlast' data-on='3-' data-frames='9'><g id='mcSpark' data-frames='9'/></g>"
                            "<g id='mcLamp' data-on='3-' data-states='off on'/>"
                            "<g id='mcTop'/>",
                            "data-frames='6'");
    Clip& blast = clip->child("mcBlast"); // there from the start, wherever its frames are
    Clip& spark = blast.child("mcSpark");
    Clip& lamp = clip->child("mcLamp");
    // Chosen while the lamp isn't shown yet; the choice must outlast its appearing and
    // disappearing.
    lamp.stopAt("on");
    pass(2);
    EXPECT_EQ(blast.parent(), nullptr);
    EXPECT_EQ(blast.currentFrame(), 1) << "it rests until then";
    pass(3);
    // mcBase stays at 0 and mcTop above it, although the blast is added later than both.
    EXPECT_EQ(clip->positionOf(&blast), 1) << "in its place between the others";
    // The clip is now in frame 5. The blast appeared in frame 3 with its own frame 1 and has taken
    // two steps since.
    EXPECT_EQ(blast.currentFrame(), 3);
    EXPECT_EQ(spark.currentFrame(), 3);
    clip->stop();
    pass(2);
    EXPECT_EQ(blast.currentFrame(), 5) << "it goes on while the one around it stands still";
    // Frame 1 takes the blast away and frame 4 brings it back. It then begins again, and so does
    // the spark within it.
    clip->stopAt(1);
    clip->stopAt(4);
    EXPECT_EQ(blast.currentFrame(), 1);
    EXPECT_EQ(spark.currentFrame(), 1);
    EXPECT_EQ(lamp.currentLabel(), "on") << "what the program has chosen stays";
    pass(2);
    EXPECT_EQ(spark.currentFrame(), 2);
}

TEST_F(Timeline, movesChildrenBetweenKeyFrames) {
    struct {
        const char* child;
        // Between two keys the values run evenly: x goes from 10 in frame 1 to 50 in frame 5 and
        // is 30 in frame 3. A key also fixes what it doesn't mention, so alpha starts to fall at 5
        // and is 0.5 at 7. With "hold" nothing moves until the next key; with "out" the way begins
        // fast, so halfway from 40 to 0 x is already 10. After the last key the values stay.
        int frame;
        double x, y, scale, rotation, alpha;
    } cases[] = {
        {"<g id='mc' transform='translate(10 20)' data-keys='5 x=50 rotate=40; 9 alpha=0'/>", 3, 30, 20, 1, 20, 1},
        {"<g id='mc' transform='translate(10 20)' data-keys='5 x=50 rotate=40; 9 alpha=0'/>", 7, 50, 20, 1, 40, 0.5},
        {"<g id='mc' transform='translate(10 20)' data-keys='5 x=50 rotate=40; 9 alpha=0'/>", 10, 50, 20, 1, 40, 0},
        {"<g id='mc' data-keys='1 hold; 5 x=40 scale=3 out; 9 x=0'/>", 4, 0, 0, 1, 0, 1},
        {"<g id='mc' data-keys='1 hold; 5 x=40 scale=3 out; 9 x=0'/>", 7, 10, 0, 3, 0, 1},
        {"<g id='mc' data-keys='late y=8'/>", 6, 0, 8, 1, 0, 1},
        {"<g transform='translate(100 0)'><rect id='mc' x='5' width='9' height='9' data-keys='5 x=25'/></g>", 3, 115, 0, 1, 0, 1},
    };
    for (const auto& one : cases) {
        const auto clip = drawn(one.child, "data-frames='10' data-labels='late:6'");
        clip->stopAt(one.frame);
        const Node& child = *clip->find("mc");
        EXPECT_THAT((std::vector{child.x(), child.y(), child.scaleX(), child.rotation(), child.alpha()}),
                    testing::Pointwise(testing::DoubleNear(1e-9), {one.x, one.y, one.scale, one.rotation, one.alpha}))
            << one.child << " at " << one.frame;
    }
}

TEST_F(Timeline, leavesToTheProgramWhatItHasMoved) {
    const auto clip = drawn("<g id='mc' data-keys='9 x=80 y=80'/>", "data-frames='9'");
    clip->stopAt(5);
    Node& child = *clip->find("mc");
    // From now on x belongs to the program, while y, which it hasn't touched, still follows its
    // keys to 80.
    child.setX(7);
    clip->stopAt(9);
    EXPECT_EQ(child.position(), (Point{7, 80}));
}

TEST_F(Timeline, hasOneLookForEachState) {
    const auto clip = drawn("<text id='txtName' x='2' y='20' data-width='100' data-keys='wide x=12 width=300'>Name</text>"
                            "<rect width='50' height='50' data-on='regular'/><rect width='90' height='50' data-on='wide' display='none'/>",
                            "data-states='small regular wide'");
    TextField& name = clip->child("txtName");
    const double left = name.x();
    clip->stopAt("regular");
    // States don't blend: between small and wide the width would be 200 here, but it stays 100
    // until its own state comes.
    EXPECT_EQ(name.width(), 100);
    EXPECT_EQ(clip->childAt(1)->width(), 50);
    clip->stopAt("wide");
    EXPECT_EQ(name.width(), 300);
    // The key moves x from 2 to 12. The field doesn't begin exactly at the x of the text, so the
    // difference is compared.
    EXPECT_EQ(name.x(), left + 10);
    EXPECT_EQ(clip->childCount(), 2);
    // For a shape with data-on the state decides: this one is shown although it also says
    // display='none'.
    EXPECT_EQ(clip->childAt(1)->width(), 90);
}

} // namespace
