/*
 * Checks how clips are found by name in libraries, and that the program's own assets fit together.
 * Loose libraries are opened from folders, either the real "assets" or a few files that
 * WrittenAssets puts into a temporary folder; packed ones are loaded from zip archives while the
 * loop runs and report by events, which Loading collects. makeClip() finds a clip by name just as
 * long as its library is held, so the tests keep the libraries in a variable even where they don't
 * use it again. The paths are relative, so the tests need the project's folder as working
 * directory. Some tests draw the animated backgrounds frame by frame to find jumps in their
 * movement.
 */
#include "runtime/clips/Library.h"

#include "runtime/clips/ClipReader.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Loop.h"

#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <pugixml.hpp>

/// As docs/clips.md has it.
struct FirstWindow final : Clip {
    // The listeners can be added here because btnFire, a member with an initializer, is bound
    // before this body runs.
    FirstWindow() {
        btnFire.on(POINTER_DOWN, this, &FirstWindow::pressed);
        btnFire.on(POINTER_CLICK, this, &FirstWindow::fire);
    }
    void pressed() { btnFire.stopAt("down"); }
    // A click comes after the pointer is up again, so the button gets back its normal look before
    // the window plays its shot.
    void fire() {
        btnFire.stopAt("up");
        playFrom("fire");
    }

    Clip& btnFire = child("btnFire");
};

struct TestBar : Clip {
    Clip& fill = child("mcFill");
};
// The tests below get a TestBar from files, by data-class or by a file with the name of the class.
// TestPanel, which is made directly with make(), has no such constant.
const ClipClass<TestBar> TEST_BAR;

// Each reference demands that the child already is a TestBar: own gets its class from the element
// itself, shared from the file that its image shows.
struct TestPanel : Clip {
    TestBar& own = child("own");
    TestBar& shared = child("shared");
};

namespace {

std::vector<std::filesystem::path> drawings() {
    std::vector<std::filesystem::path> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets"))
        if (entry.path().extension() == ".svg") found.push_back(entry.path());
    return found;
}

// A file that can't be opened gives an empty text, not an error.
std::string contentOf(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

TEST(Assets, allLoad) {
    const auto libraries = Library::openLoose("assets");
    for (const auto& file : drawings()) {
        // Caught for each file, so that one run reports every drawing that fails and not just the
        // first.
        try {
            makeClip(readClip(file.stem().string(), contentOf(file)));
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
    }
}

/// Clips find each other by name alone, browsers by the whole path.
TEST(Assets, meanTheFilesTheyName) {
    const auto libraries = Library::openLoose("assets");
    for (const auto& file : drawings()) {
        pugi::xml_document document;
        document.load_file(file.c_str());
        for (const auto image : document.select_nodes("//*[local-name()='image']")) {
            // The path as a browser follows it, starting at the folder of the drawing that holds
            // the image.
            const std::filesystem::path named = file.parent_path() / image.node().attribute("href").value();
            const std::string* found = findFile(named.filename().string());
            // The contents are compared because two folders may hold files of the same name: the
            // search by name could then give another one than the path does.
            EXPECT_TRUE(found && *found == contentOf(named)) << file << " shows " << named;
        }
    }
}

TEST(Assets, haveAFirstWindowThatAnswers) {
    Loop loop(Loop::Time::Virtual);
    const auto libraries = Library::openLoose("assets");
    const auto stage = make<Stage>();
    const auto window = make<FirstWindow>();
    stage->addChild(window);
    loop.advance(500);
    // The window waits in its first frame until it is clicked, although half a second has passed.
    EXPECT_EQ(window->currentFrame(), 1);
    stage->pointerDown({400, 435});
    EXPECT_EQ(window->btnFire.currentLabel(), "down");
    stage->pointerUp({400, 435});
    EXPECT_EQ(window->btnFire.currentLabel(), "up");
    loop.advance(500);
    // A child that belongs to certain frames has no parent outside of them, so the parent shows
    // that the window has reached the blast.
    EXPECT_EQ(window->find("mcBlast")->parent(), window.get()) << "the shot has hit";
    loop.advance(3000);
    EXPECT_EQ(window->currentFrame(), 1);
}

/// What falls or flies in the worlds of the battles goes on for ever: one step after its last frame it looks as in its first.
TEST(Assets, haveWeatherThatDriftsWithoutASeam) {
    constexpr int WIDTH = 480, HEIGHT = 176;
    const auto libraries = Library::openLoose("assets");
    for (const char* world : {"Grp_background_2", "Grp_background_3", "Grp_background_4", "Grp_background_5", "Grp_background_6"}) {
        const auto background = makeClip(world);
        const Clip& weather = background->child("mcWeather");
        int drifting = 0;
        for (const auto& child : weather.children()) {
            auto* layer = dynamic_cast<Clip*>(child.get());
            if (!layer || layer->totalFrames() == 1) continue; // the mask
            ++drifting;
            const auto first = make<Picture>(WIDTH, HEIGHT), next = make<Picture>(WIDTH, HEIGHT);
            // Draws at half size and 40 pixels to the right, so that more of the layer fits into
            // the picture.
            const Matrix whole{0.5, 0, 0, 0.5, 40, 0};
            first->draw(*layer, whole);
            Node& things = *layer->children()[0];
            layer->stopAt(layer->totalFrames() - 1);
            // The last two frames give the length of a step. The first frame has been drawn
            // before, as the jumps change the layer.
            const Point before = things.position();
            layer->stopAt(layer->totalFrames());
            const Point last = things.position();
            EXPECT_NE(last, before) << world;
            // One step beyond the end is last + (last - before): from 96 and 98 it goes to 100.
            // Drawn there, the layer must look as it did in its first frame, or the repetition
            // would show.
            things.setPosition(2 * last.x - before.x, 2 * last.y - before.y);
            next->draw(*layer, whole);
            int seen = 0, changed = 0;
            for (int y = 0; y < HEIGHT; ++y)
                for (int x = 0; x < WIDTH; ++x) {
                    const int was = int(first->pixel(x, y) >> 24), is = int(next->pixel(x, y) >> 24);
                    seen += was > 0;
                    // Counts opacity alone and ignores differences up to 32 of 255, since things
                    // that lie between two pixels get slightly different edges.
                    changed += std::abs(was - is) > 32;
                }
            // Without this an empty picture would pass, because nothing in it changes.
            EXPECT_GT(seen, 100) << world << ' ' << layer->name();
            EXPECT_EQ(changed, 0) << world << ' ' << layer->name();
        }
        EXPECT_GT(drifting, 0) << world;
    }
}

/// Whirlwind and lava move for ever: from the last frame to the first they take a step like all others.
TEST(Assets, haveMovingLandmarksWithoutAJump) {
    constexpr int WIDTH = 260, HEIGHT = 340;
    const auto libraries = Library::openLoose("assets");
    for (const auto& [world, name] : {std::pair{"Grp_background_5", "mcStream"}, {"Grp_background_6", "mcTwister"}}) {
        const auto background = makeClip(world);
        Clip& landmark = background->child(name);
        const auto drawn = [&](int frame) {
            landmark.stopAt(frame);
            const auto picture = make<Picture>(WIDTH, HEIGHT);
            // Puts the landmark's origin in the middle and 20 pixels above the lower edge, so
            // there is room on both sides and upwards.
            picture->draw(landmark, {1, 0, 0, 1, WIDTH / 2.0, HEIGHT - 20.0});
            return picture;
        };
        std::vector<int> changes; // how many pixels each step changes
        // Starting with the last frame makes the first comparison the step from the end back to
        // the beginning, the one that could jump.
        auto before = drawn(landmark.totalFrames());
        for (int frame = 1; frame <= landmark.totalFrames(); ++frame) {
            const auto next = drawn(frame);
            changes.push_back(0);
            for (int y = 0; y < HEIGHT; ++y)
                for (int x = 0; x < WIDTH; ++x) changes.back() += next->pixel(x, y) != before->pixel(x, y);
            before = next;
        }
        std::ranges::sort(changes);
        // After sorting, the smallest change comes first and the median lies in the middle. No
        // step may stand still, and none may change half as much again as the median: with a
        // median of 2000 pixels the largest must stay below 3000.
        EXPECT_GT(changes.front(), 100) << name;
        EXPECT_LT(changes.back(), 1.5 * changes[changes.size() / 2]) << name;
    }
}

/// Assets that a test writes.
class WrittenAssets {
public:
    // Everything must be written before openLoose() reads the folder. Each stream is a temporary
    // object, so its file is closed and complete at the end of its statement.
    explicit WrittenAssets(const std::map<std::string, std::string>& clips) {
        std::filesystem::create_directories(_folder / "clips");
        std::ofstream(_folder / "libraries.txt") << "# name and folders\ntest clips\n";
        for (const auto& [name, content] : clips) std::ofstream(_folder / "clips" / name) << content;
        _libraries = Library::openLoose(_folder);
    }

private:
    TemporaryFolder _folder;
    // Declared after the folder and so destroyed before it: the libraries are gone when their
    // files are deleted.
    std::vector<Ref<Library>> _libraries;
};

TEST(LooseLibrary, makesObjectsOfTheProgramsClasses) {
    const WrittenAssets assets(
        {{"TestBar.svg", "<svg><g id='mcFill'/></svg>"},
         {"redBar.svg", "<svg data-class='TestBar'><g id='mcFill'/></svg>"},
         {"TestPanel.svg", "<svg><g id='own' data-class='TestBar'><g id='mcFill'/></g><image id='shared' href='redBar.svg'/></svg>"},
         {"ring.svg", "<svg><image href='ring.svg'/></svg>"}});
    EXPECT_TRUE(dynamic_cast<TestBar*>(makeClip("redBar").get()));
    EXPECT_TRUE(dynamic_cast<TestBar*>(makeClip("TestBar").get()));
    // The child is called "shared" in the panel, but its design is the file that the image names.
    EXPECT_EQ(make<TestPanel>()->shared.designName(), "redBar");
    EXPECT_THROW(makeClip("none"), UnknownClip);
    // ring.svg shows itself, which has to end with an error and not in endless nesting.
    EXPECT_THROW(makeClip("ring"), ClipFileError) << "a clip can't be a part of itself";
}

/// Notes what a library tells.
struct Loading final : Object {
    // Has to be called before the loop runs on, or the events would be over before anybody
    // listens.
    void follow(Library& library) {
        library.on(LIBRARY_PROGRESS, this, &Loading::progress);
        library.on(LIBRARY_LOADED, this, &Loading::loaded);
        library.on(LIBRARY_FAILED, this, &Loading::failed);
    }
    // Keeps the latest share, so after loading it must be exactly 1.
    void progress(const Event& event) { share = event.data["loaded"].toReal() / event.data["total"].toReal(); }
    void loaded() { notes += "loaded "; }
    void failed(const Event& event) { notes += event.data["problem"].toText(); }

    double share = 0;
    // Collects the events in their order. The exact text "loaded " therefore also proves that the
    // event came once and that no failure came with it.
    std::string notes;
};

TEST(PackedLibrary, isReadInTheBackground) {
    Loop loop(Loop::Time::Virtual);
    const auto loading = make<Loading>();
    {
        const auto library = Library::load("build/libraries/itemsLibrary1.zip");
        loading->follow(*library);
        // Loading has been started but the loop hasn't run, so the clip isn't known yet.
        EXPECT_FALSE(hasClip("torso1"));
        loop.settle();
        EXPECT_EQ(loading->notes, "loaded ");
        EXPECT_EQ(loading->share, 1);
        EXPECT_GT(makeClip("torso1")->width(), 50);
        EXPECT_TRUE(library->hasClip("torso1"));
        // Asked directly, a library answers for its own clips, and this one isn't among them.
        EXPECT_THROW(library->makeClip("sword1"), UnknownClip);
    }
    // The block has let go of the only reference, and the names of the library went with it.
    EXPECT_FALSE(hasClip("torso1")) << "nobody holds it any more";
}

TEST(PackedLibrary, saysWhyItCantBeRead) {
    Loop loop(Loop::Time::Virtual);
    // Waits until the loop has nothing left to do and returns what was reported. A failure leaves
    // the library unloaded and arrives as an event, not as an exception from load().
    const auto problemOf = [&](const Ref<Library>& library) {
        const auto loading = make<Loading>();
        loading->follow(*library);
        loop.settle();
        EXPECT_FALSE(library->isLoaded());
        return loading->notes;
    };
    EXPECT_EQ(problemOf(Library::load("build/libraries/none.zip")), "\"build/libraries/none.zip\" can't be read");
    EXPECT_THAT(problemOf(Library::load(std::vector<uint8_t>{'n', 'o'})), testing::HasSubstr("zip archive"));
}

} // namespace
