/*
 * Keeps a stage's picture in an image surface and repaints the boxes that differ. paint() gathers
 * them in Changes, from a full repaint that is due, from boxes left unsettled last time and from a
 * search of the stage, then draws each through a clipped Brush. The session carries the paint's
 * number in and the new unsettled boxes out. drawNode() stands apart and uses no painter's state.
 */
#include "runtime/display/Painter.h"

#include "runtime/display/Brush.h"
#include "runtime/display/Changes.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Stage.h"

namespace {
uint32_t paints = 0; // of all painters: what they remember lies with the nodes

/// The fast way takes two thirds of the time, and one has to look closely.
cairo_antialias_t antialiasFor(Stage::Quality quality) {
    return quality <= Stage::Quality::Medium ? CAIRO_ANTIALIAS_FAST : CAIRO_ANTIALIAS_DEFAULT;
}

PixelBox boxOf(cairo_surface_t* surface) { return {0, 0, cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface)}; }
} // namespace

struct Painter::State {
    Stage& stage;
    Surface surface;
    bool isUnpainted = true;
    Stage::Quality quality = Stage::Quality::High;
    std::vector<PixelBox> unsettled; // to be painted again, exactly where it rests by then
    uint64_t paintedPixels = 0;

    void paint(const PixelBox& box, const PixelBox& visible, const Matrix& toWindow, Brush::Session& session);
};

Painter::Painter(Stage& stage, int width, int height) : _state(new State{stage}) { resize(width, height); }

Painter::~Painter() = default;

void Painter::resize(int width, int height) {
    _state->surface.reset(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width, 1), std::max(height, 1)));
    _state->isUnpainted = true;
    // Has to follow the new surface, whose size stageToWindow() reads.
    Picture::setDensity(stageToWindow().a);
}

std::vector<Rect> Painter::paint() {
    const Stage& stage = _state->stage;
    if (std::exchange(_state->quality, stage.quality()) != stage.quality()) {
        // Pictures drawn at the former quality would otherwise stand beside new ones. This drops
        // those of other painters too.
        KeptPicture::dropAll();
        _state->isUnpainted = true;
    }
    const Matrix toWindow = stageToWindow();
    const PixelBox window = boxOf(surface());
    const PixelBox visible = PixelBox::nearest(toWindow.apply(Rect{0, 0, STAGE_WIDTH, STAGE_HEIGHT}));
    // The first paint is number 1, which sets it apart from the 0 that a PaintedNode starts with.
    Brush::Session session{++paints, visible};

    Changes changes(window, toWindow.a, session.time);
    if (std::exchange(_state->isUnpainted, false)) changes.add(window);
    for (const PixelBox& box : _state->unsettled) changes.add(box);
    changes.search(stage, toWindow, visible);

    std::vector<Rect> painted;
    for (const PixelBox& box : changes.boxes()) {
        _state->paint(box, visible, toWindow, session);
        painted.push_back({double(box.x), double(box.y), double(box.width), double(box.height)});
    }
    // The old boxes have gone into this paint's changes, so the list can be replaced.
    _state->unsettled = std::move(session.unsettled);
    return painted;
}

void Painter::State::paint(const PixelBox& box, const PixelBox& visible, const Matrix& toWindow, Brush::Session& session) {
    const Context cairo(cairo_create(surface.get()));
    cairo_set_antialias(cairo.get(), antialiasFor(quality));
    cairo_rectangle(cairo.get(), box.x, box.y, box.width, box.height);
    cairo_clip(cairo.get());
    // A new context paints opaque black. The clip that follows narrows the first one, so the stage
    // can't draw on the border beside it, which stays black.
    cairo_paint(cairo.get());
    cairo_rectangle(cairo.get(), visible.x, visible.y, visible.width, visible.height);
    cairo_clip(cairo.get());
    Brush(cairo.get(), box.cutTo(visible), toWindow.a, &session).drawShown(stage, toWindow);
    paintedPixels += uint64_t(box.area());
}

cairo_surface_t* Painter::surface() const { return _state->surface.get(); }

Matrix Painter::stageToWindow() const {
    const PixelBox window = boxOf(surface());
    const double scale = std::min(window.width / STAGE_WIDTH, window.height / STAGE_HEIGHT);
    // A window as high as the stage and twice as wide gets scale 1 and a border of half a stage's
    // width on each side.
    return {scale, 0, 0, scale, (window.width - scale * STAGE_WIDTH) / 2, (window.height - scale * STAGE_HEIGHT) / 2};
}

Painter::Figures Painter::figures() const { return {_state->paintedPixels, KeptPicture::bytes()}; }

void Painter::drawNode(const Node& node, cairo_surface_t* target, const Matrix& matrix, bool smooth) {
    const Context cairo(cairo_create(target));
    cairo_set_antialias(cairo.get(), smooth ? CAIRO_ANTIALIAS_DEFAULT : CAIRO_ANTIALIAS_NONE);
    // The root of the area that one unit covers: scales of 2 and 8 give 4. A matrix that flattens
    // gives 0, and nothing is drawn.
    const double scale = std::sqrt(std::abs(matrix.a * matrix.d - matrix.b * matrix.c));
    if (scale > 0) Brush(cairo.get(), boxOf(target), scale).draw(node, matrix, {});
}
