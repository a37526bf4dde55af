// Painting may take 1.2 times as long as Cairo alone, and 1.2 pixels for each in the old and the new box of what moves.
#include "runtime/display/Cairo.h"
#include "runtime/display/Container.h"
#include "runtime/display/DrawingNode.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"

#include <benchmark/benchmark.h>
#include <random>

namespace {
constexpr int WIDTH = 1280;
constexpr int HEIGHT = 720;

/// Something like a part of a mech: plates with ink around them.
Drawing::Shape plate(std::mt19937& random, double size) {
    // Each call takes from the shared generator, so the order of calls decides the pictures.
    // Another order would change what is painted, and the results couldn't be compared with
    // earlier ones.
    const auto real = [&](double least, double most) { return std::uniform_real_distribution(least, most)(random); };
    Path path;
    const Point centre{real(0, size), real(0, size)};
    const double radius = real(size / 20, size / 5);
    // Eight corners, 45 degrees apart, each pulled in to between 0.7 and 1 of the radius. For a
    // size of 60 the radius lies between 3 and 12, and a plate near the edge reaches beyond the
    // box.
    for (int i = 0; i < 8; ++i) {
        const double angle = i * M_PI / 4;
        const double reach = radius * real(0.7, 1);
        const Point corner{centre.x + reach * std::cos(angle), centre.y + reach * std::sin(angle)};
        i ? path.lineTo(corner) : path.moveTo(corner);
    }
    return {std::move(path.close()), Paint{Colour(random() & 0xFFFFFF)}, Line{{0x1A1317}, 3}};
}

/// As a designed clip: ten shapes in each of its children.
Ref<Container> clip(std::mt19937& random, int shapes, double size) {
    const auto clip = make<Container>();
    while (shapes > 0) {
        const auto drawing = std::make_shared<Drawing>();
        // 25 shapes become children of 10, 10 and 5; none give an empty container.
        for (int i = 0; i < 10 && shapes > 0; ++i, --shapes) drawing->add(plate(random, size));
        clip->addChild(make<DrawingNode>(drawing));
    }
    return clip;
}

// The surface comes first, as the context is made from it and is destroyed before it.
struct Window {
    Surface surface{cairo_image_surface_create(CAIRO_FORMAT_ARGB32, WIDTH, HEIGHT)};
    Context cairo{cairo_create(surface.get())};
};

constexpr int CLIPS = 200;
constexpr double CLIP_SIZE = 60;

// Twenty clips in a row, with a small shift that repeats after 35 frames. Clip 45 stands in column
// 5 of row 2, at 190, 88; in frame 8 it is at 191.3, 90.1.
Point placeOf(int clip, int frame) { return {clip % 20 * 38 + frame % 7 * 1.3, clip / 20 * 44 + frame % 5 * 0.7}; }
// Remainder 1 is turned here and remainder 2 scaled below, so no clip is both.
double rotationOf(int clip) { return clip % 4 == 1 ? 30 : 0; }
double scaleOf(int clip) { return clip % 4 == 2 ? 0.7 : 1; }

/// 200 pictures that all move, a quarter of them turned, a quarter scaled.
void movingPicturesByCairo(benchmark::State& state) {
    // The same seed as in movingPictures, so that both paint the same clips.
    std::mt19937 random(1);
    Window window;
    const auto stage = make<Stage>();
    // This painter is made just to learn the matrix from the stage to a window of this size.
    const Matrix toWindow = Painter(*stage, WIDTH, HEIGHT).stageToWindow();
    std::vector<Surface> pictures;
    // The clip's size in window pixels with 4 more on each side, for ink beyond its box. At a
    // scale of 1.5 that is 90 + 8 = 98.
    const int size = int(CLIP_SIZE * toWindow.a) + 8;
    for (int i = 0; i < CLIPS; ++i) {
        pictures.emplace_back(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size));
        // Drawn once before the timing, at the window's scale and moved in by the margin of 4. The
        // loop then only copies pictures.
        Painter::drawNode(*clip(random, 10, CLIP_SIZE), pictures.back().get(), {toWindow.a, 0, 0, toWindow.a, 4, 4});
    }
    int frame = 0;
    for (auto _ : state) {
        cairo_identity_matrix(window.cairo.get());
        cairo_set_source_rgb(window.cairo.get(), 0, 0, 0);
        cairo_paint(window.cairo.get());
        for (int i = 0; i < CLIPS; ++i) {
            const Point place = placeOf(i, frame);
            // Read from the last factor to the first: the picture, already at the window's scale,
            // is brought back to the clip's units, then placed, scaled and turned as the clip,
            // then taken to the window.
            const cairo_matrix_t matrix = toCairo(toWindow.after(Matrix::of(place.x, place.y, scaleOf(i), scaleOf(i), rotationOf(i)))
                                                      .after({1 / toWindow.a, 0, 0, 1 / toWindow.a}));
            cairo_set_matrix(window.cairo.get(), &matrix);
            // Takes the margin off again, so that the clip's origin, not the picture's corner,
            // lands on its place.
            cairo_set_source_surface(window.cairo.get(), pictures[size_t(i)].get(), -4, -4);
            // The filter belongs to the source, which the line before has replaced, so it must be
            // set for each picture.
            cairo_pattern_set_filter(cairo_get_source(window.cairo.get()), CAIRO_FILTER_BILINEAR);
            cairo_paint(window.cairo.get());
        }
        ++frame;
    }
}
BENCHMARK(movingPicturesByCairo)->Unit(benchmark::kMillisecond);

void movingPictures(benchmark::State& state) {
    std::mt19937 random(1);
    const auto stage = make<Stage>();
    Painter painter(*stage, WIDTH, HEIGHT);
    for (int i = 0; i < CLIPS; ++i) {
        stage->addChild(clip(random, 10, CLIP_SIZE));
        stage->childAt(i)->setRotation(rotationOf(i));
        stage->childAt(i)->setScale(scaleOf(i));
    }
    int frame = 0;
    const auto next = [&] {
        for (int i = 0; i < CLIPS; ++i) stage->childAt(i)->setPosition(placeOf(i, frame));
        ++frame;
        painter.paint();
    };
    // Ten frames go by unmeasured, so that what only the first paintings have to do doesn't count.
    for (int i = 0; i < 10; ++i) next();
    for (auto _ : state) next();
}
BENCHMARK(movingPictures)->Unit(benchmark::kMillisecond);

constexpr int SCREEN_CLIPS = 60;
constexpr int SCREEN_SHAPES = 2500;

Ref<Container> screenClip(std::mt19937& random, int i) {
    // 2,500 shapes for 60 clips are 41 each and 40 left over: the first 40 clips get 42, the other
    // 20 get 41.
    const auto made = clip(random, SCREEN_SHAPES / SCREEN_CLIPS + (i < SCREEN_SHAPES % SCREEN_CLIPS), 100);
    // Ten in a row, 75 apart: clip 34 goes to 300, 225.
    made->setPosition(i % 10 * 75, i / 10 * 75);
    return made;
}

void newShapesByCairo(benchmark::State& state) {
    std::mt19937 random(1);
    Window window;
    const auto stage = make<Stage>();
    const cairo_matrix_t matrix = toCairo(Painter(*stage, WIDTH, HEIGHT).stageToWindow());
    for (int i = 0; i < SCREEN_CLIPS; ++i) stage->addChild(screenClip(random, i));
    for (auto _ : state) {
        cairo_identity_matrix(window.cairo.get());
        cairo_set_source_rgb(window.cairo.get(), 0, 0, 0);
        cairo_paint(window.cairo.get());
        cairo_set_matrix(window.cairo.get(), &matrix);
        for (const auto& clip : stage->children()) {
            cairo_save(window.cairo.get());
            // Moving is enough, as screenClip gives its clips a position but no turn or scale.
            cairo_translate(window.cairo.get(), clip->x(), clip->y());
            // The cast holds because all children of this stage come from screenClip. Their own
            // children are DrawingNodes, so each has shapes to draw.
            for (const auto& shapes : static_cast<Container&>(*clip).children()) shapes->shapes()->draw(window.cairo.get());
            cairo_restore(window.cairo.get());
        }
    }
}
BENCHMARK(newShapesByCairo)->Unit(benchmark::kMillisecond);

void newShapes(benchmark::State& state) {
    const auto stage = make<Stage>();
    Painter painter(*stage, WIDTH, HEIGHT);
    for (auto _ : state) {
        state.PauseTiming();
        // Seeded anew in each round, so that the same shapes come back as new objects.
        std::mt19937 random(1);
        stage->removeChildren();
        // Paints the emptied stage before the timing goes on, or clearing away the old clips would
        // count as painting the new ones.
        painter.paint();
        for (int i = 0; i < SCREEN_CLIPS; ++i) stage->addChild(screenClip(random, i));
        state.ResumeTiming();
        painter.paint();
    }
}
BENCHMARK(newShapes)->Unit(benchmark::kMillisecond);

/// Pixels painted again when one of many clips moves, for each pixel of its old and its new box.
void oneMovingClip(benchmark::State& state) {
    std::mt19937 random(1);
    const auto stage = make<Stage>();
    Painter painter(*stage, WIDTH, HEIGHT);
    for (int i = 0; i < SCREEN_CLIPS; ++i) stage->addChild(screenClip(random, i));
    // Paints until a painting has nothing left to do, so that the first pictures don't count for
    // the moving clip.
    while (!painter.paint().empty()) {
    }
    Node& node = *stage->childAt(30);
    // The clip's box in window pixels, the unit in which the painter counts.
    const auto area = [&] {
        const Rect box = painter.stageToWindow().apply(node.bounds(nullptr));
        return box.width * box.height;
    };
    const uint64_t before = painter.figures().paintedPixels;
    double boxes = 0;
    int frame = 0;
    for (auto _ : state) {
        // Added once before the move and once after it, for the old and the new box. Where they
        // overlap, pixels count twice, so the result may fall below 1.
        boxes += area();
        node.setPosition(300 + frame % 200, 200 + frame % 90 * 1.7);
        ++frame;
        boxes += area();
        painter.paint();
    }
    // The painter's count runs on from its beginning, hence the difference. 24,000 pixels painted
    // for two boxes of 10,000 give 1.2.
    state.counters["painted"] = double(painter.figures().paintedPixels - before) / boxes;
    painter.paint(); // at rest
    // Read after a painting that takes in the last move, so that the next one meets an unchanged
    // stage.
    const uint64_t still = painter.figures().paintedPixels;
    painter.paint();
    state.counters["paintedWhenStill"] = double(painter.figures().paintedPixels - still);
}
BENCHMARK(oneMovingClip)->Unit(benchmark::kMillisecond);
} // namespace
