/*
 * Draws a tree of nodes through cairo, going down from drawShown to draw, which cuts by the mask,
 * to drawUnmasked, which picks the cheapest way to show the node, and to drawContent, which calls
 * drawShown for the children. Brushes are copied and the copy altered wherever the target, the
 * area or the rules change, while the cairo context and the session are shared by pointer. With a
 * session, each node drawn must already have its PaintedNode filled in by Changes for this paint,
 * because bounds, covers and kept pictures are read from it. Without one, bounds are worked out
 * from the tree and nothing is kept.
 */
#include "runtime/display/Brush.h"

#include "runtime/display/Container.h"
#include "runtime/display/Drawing.h"

namespace {
// Kept is what takes longer to draw than to copy. The more levels of children it has, the longer it must have stayed the same.
constexpr double COPY_TIME = 0.5, SCALED_COPY_TIME = 1.2, TURNED_COPY_TIME = 7; // nanoseconds a pixel
// A window of 1920 by 1080 asks for 6 * 2073600 * 4, about 50 million bytes, so this least room of
// 67 million holds; one of 3840 by 2160 gets about 199 million.
constexpr size_t LEAST_ROOM = 64 << 20;                                         // bytes, for all that is kept; a large window needs more
constexpr size_t WINDOWS_KEPT = 6;
constexpr double MOSTLY_HIDDEN = 1.5; // times what can be seen: the rest, beyond the window, isn't kept

/// Where a screen's own background finds no room, it is drawn anew in every frame.
size_t roomFor(const PixelBox& window) { return std::max(LEAST_ROOM, WINDOWS_KEPT * size_t(window.area()) * 4); }

// The tolerances absorb rounding from multiplied matrices: a move by 12.004 counts as 12, one by
// 12.3 doesn't. What passes can be copied pixel by pixel without blurring.
bool isWholeMove(const Matrix& m) {
    const auto isNear = [](double value, double wanted, double tolerance) { return std::abs(value - wanted) < tolerance; };
    return isNear(m.a, 1, 1e-6) && isNear(m.d, 1, 1e-6) && isNear(m.b, 0, 1e-6) && isNear(m.c, 0, 1e-6) &&
           isNear(m.tx, std::round(m.tx), 1e-2) && isNear(m.ty, std::round(m.ty), 1e-2);
}

// Compares exactly, and turning counts as another scale too. Only a mere move leaves all four
// numbers alone.
bool hasSameScale(const Matrix& one, const Matrix& other) {
    return one.a == other.a && one.b == other.b && one.c == other.c && one.d == other.d;
}

/// Pictures are shown a little smaller than they are, never larger.
bool isSlightlySmaller(const Matrix& way) {
    // The lower limit belongs to nextLargerStep: a picture drawn there is shown at 1/√2, about
    // 0.707, or more, so it serves until the scale has fallen by a whole step.
    const auto fits = [](double scale) { return scale > 0.7 && scale < 1.01; };
    return fits(std::hypot(way.a, way.b)) && fits(std::hypot(way.c, way.d));
}

/// Upright, at the next larger step of √2.
Matrix nextLargerStep(const Matrix& matrix) {
    // A scale of 1.2 gives log2 of 0.263, doubled 0.526, rounded up 1, halved 0.5, and so 1.414.
    // Turning is dropped here and comes back when the picture is copied, so a node that turns
    // without growing can go on using one picture.
    const auto step = [](double x, double y) { return std::exp2(std::ceil(std::log2(std::hypot(x, y)) * 2) / 2); };
    return {step(matrix.a, matrix.b), 0, 0, step(matrix.c, matrix.d), 0, 0};
}

// Drawing must take more than twice as long as copying. For 10000 pixels the limit is 10000
// nanoseconds at rest or in a mere move, 24000 when scaled upright and 140000 when turned. Filters
// need a layer in any case, so they skip the sum.
bool isQuickerToCopy(const Node& node, const PaintedNode& painted, const Matrix& matrix, double area) {
    if (!node.effects().filters.empty()) return true;
    const double scaledTime = matrix.b == 0 && matrix.c == 0 ? SCALED_COPY_TIME : TURNED_COPY_TIME;
    return painted.work > 2 * area * (painted.isScaling ? scaledTime : COPY_TIME);
}

std::span<const Ref<Node>> childrenOf(const Node& node) {
    const auto* container = dynamic_cast<const Container*>(&node);
    return container ? container->children() : std::span<const Ref<Node>>();
}

// An overlay child mixes with whatever is already on the target. Its parent therefore gets a layer
// of its own, so that the child mixes with its parent's content alone.
bool hasOverlay(const Node& node) {
    const auto children = childrenOf(node);
    return std::any_of(children.begin(), children.end(), [](const auto& child) { return child->effects().blend == Blend::Overlay; });
}

/// Nearly all masks are one upright box, as the frame of a list. It is cut at whole pixels.
std::optional<PixelBox> boxOf(const Node& mask, const Matrix& matrix) {
    // Goes down through holders that have a single child and no shapes of their own, gathering
    // matrices on the way. An empty answer isn't a failure: draw then cuts with a layer, which
    // works for other outlines too.
    const auto children = childrenOf(mask);
    const Drawing* shapes = mask.shapes();
    const bool hasShapes = shapes && !shapes->isEmpty();
    if (children.size() == 1 && !hasShapes) return boxOf(*children[0], matrix.after(children[0]->matrix()));
    const std::optional<Rect> box = hasShapes && children.empty() ? shapes->asBox() : std::nullopt;
    if (!box || (matrix.b != 0 && matrix.a != 0)) return {};
    return PixelBox::nearest(matrix.apply(*box));
}
} // namespace

bool Painter::Brush::isShown(const Node& node) { return node.isVisible() && node.alpha() > 0 && !node.hasFlag(Node::IS_MASK); }

// Walks the whole subtree. The margin of the effects comes last, because filters work on the node
// together with its children.
Ink Painter::Brush::inkOf(const Node& node) {
    Ink ink{node.drawnBounds()};
    for (const auto& child : childrenOf(node))
        if (isShown(*child)) ink.add(shownInk(*child, inkOf(*child)));
    ink.margin += marginOf(node.effects());
    return ink;
}

// The mask's bounds are taken in the coordinates of the node's parent, by way of the node. The
// margin is passed on as it is, since it counts in units of the stage and not in the node's own.
Ink Painter::Brush::shownInk(const Node& node, const Ink& own) {
    const Rect box = node.matrix().apply(own.box);
    const Node* mask = node.mask();
    return {mask ? box.cutTo(mask->contentBounds(node.matrix().after(mask->matrixTo(&node)), Node::Outlines::Count)) : box, own.margin};
}

// Too small a box only costs some needless drawing, but too large a one would leave holes. So a
// turned cover hides nothing.
PixelBox Painter::Brush::hiddenBy(const Rect& cover, const Matrix& toTarget) {
    return isUpright(toTarget) ? PixelBox::within(toTarget.apply(cover)) : PixelBox();
}

PixelBox Painter::Brush::pixelsOf(const Node& node, const Matrix& matrix) const {
    return (_session ? node._painted->ink : inkOf(node)).pixels(matrix, _scale);
}

// Flat matrices must stop here, before cairo is given one. The test against the area is made only
// with a session; without it, every level would walk its whole subtree again for the bounds.
void Painter::Brush::drawShown(const Node& node, const Matrix& parent) {
    const Matrix matrix = parent.after(node.matrix());
    if (!isShown(node) || isFlat(matrix) || (_session && !pixelsOf(node, matrix).touches(_area))) return;
    draw(node, matrix, {std::min(node.alpha(), 1.0), node.effects().blend, node.effects().colours});
}

// A mask that is an upright box becomes a clip, which needs no layer. Other masks are drawn into a
// second layer that cuts the first.
void Painter::Brush::draw(const Node& node, const Matrix& matrix, const Look& look) {
    const Node* mask = node.mask();
    if (!mask) return drawUnmasked(node, matrix, look);
    const Matrix maskMatrix = matrix.after(mask->matrixTo(&node));
    if (isFlat(maskMatrix)) return; // nothing is left
    if (const auto box = node.maskKind() == MaskKind::Shape ? boxOf(*mask, maskMatrix) : std::nullopt) {
        cairo_save(_cairo);
        // The box is in pixels of the target, so the matrix must be out of the way while the clip
        // is set. Later changes of the matrix don't move the clip, and the restore below lifts it.
        cairo_identity_matrix(_cairo);
        cairo_rectangle(_cairo, box->x, box->y, box->width, box->height);
        cairo_clip(_cairo);
        Brush inside(*this);
        inside._area = _area.cutTo(*box);
        inside.drawUnmasked(node, matrix, look);
        return cairo_restore(_cairo);
    }
    const PixelBox box = pixelsOf(node, matrix).cutTo(_area);
    // Only the colours go in here. Alpha and blend wait for the final show, or they would count
    // twice: 0.5 would come out as 0.25.
    Layer layer = drawLayer(box, [&](Brush& brush) { brush.drawUnmasked(node, matrix, {.colours = look.colours}); });
    layer.cutTo(drawLayer(box, [&](Brush& brush) {
        brush._session = nullptr; // masks aren't shown, so nothing is known of them
        // drawShown can't be used for the mask, as isShown refuses masks. The empty look leaves
        // out the mask's own alpha, blend and colours.
        node.maskKind() == MaskKind::Shape ? brush.drawShapes(*mask, maskMatrix) : brush.draw(*mask, maskMatrix, {});
    }));
    show(layer, Matrix(), look);
}

// Tries the ways in order of cost: a kept picture, straight onto the target, faded shapes, and
// last a layer. Alpha below 1 can't simply be handed to the children, since where two of them
// overlap the lower one would shine through the upper.
void Painter::Brush::drawUnmasked(const Node& node, const Matrix& matrix, const Look& look) {
    // The kept picture already has the node's filters and colours in it, so show adds only alpha
    // and blend.
    if (const KeptPicture* kept = _session ? keptPicture(node, matrix) : nullptr) return show(kept->layer(), kept->wayTo(matrix), look);
    const bool isPlain = look.blend == Blend::Normal && look.colours == ColourChange() && node.effects().filters.empty();
    if (isPlain && look.alpha >= 1 && !hasOverlay(node)) return drawContent(node, matrix);
    if (isPlain && drawFaded(node, matrix, look.alpha)) return;
    const PixelBox box = pixelsOf(node, matrix).cutTo(_area);
    if (!box.isEmpty()) show(render(node, matrix, box, look.colours), Matrix(), look);
}

/// Without a layer, where nothing lies over anything else.
bool Painter::Brush::drawFaded(const Node& node, const Matrix& matrix, double alpha) {
    // A node with shown children or without shapes leaves this null. The answer is then false, and
    // the caller goes on to a layer.
    const Drawing* shapes =
        std::ranges::none_of(childrenOf(node), [](const auto& child) { return isShown(*child); }) ? node.shapes() : nullptr;
    const cairo_matrix_t toTarget = toCairo(matrix);
    cairo_set_matrix(_cairo, &toTarget);
    return shapes && shapes->drawFaded(_cairo, alpha);
}

void Painter::Brush::drawContent(const Node& node, const Matrix& matrix) {
    // While cover is set, the node's own content and the children before the cover are skipped;
    // the loop clears it on reaching that child and draws from there on. The cover must therefore
    // still be among the children, or nothing would be drawn.
    const Node* cover = _session ? coverIn(node, matrix) : nullptr;
    if (!cover) {
        const cairo_matrix_t toTarget = toCairo(matrix);
        cairo_set_matrix(_cairo, &toTarget);
        node.drawContent(_cairo);
    }
    for (const auto& child : childrenOf(node)) {
        if (child.get() == cover) cover = nullptr;
        if (!cover) drawShown(*child, matrix);
    }
}

/// The top-most child that hides all beneath it, as far as is drawn.
const Node* Painter::Brush::coverIn(const Node& node, const Matrix& matrix) const {
    // Covers are stored in this node's coordinates, so its own matrix takes them to the target. A
    // cover counts only if it hides the whole area; several that do so together aren't noticed.
    const auto& children = node._painted->children;
    const auto found = std::find_if(children.rbegin(), children.rend(),
                                    [&](const PaintedNode::Child& child) { return hiddenBy(child.cover, matrix).contains(_area); });
    return found == children.rend() ? nullptr : found->node;
}

/// Everything opaque.
void Painter::Brush::drawShapes(const Node& mask, const Matrix& matrix) {
    // Unlike drawShown, this doesn't ask whether children are visible or what alpha and effects
    // they have: their outlines all count.
    if (isFlat(matrix)) return;
    const cairo_matrix_t toTarget = toCairo(matrix);
    cairo_set_matrix(_cairo, &toTarget);
    if (const Drawing* shapes = mask.shapes())
        shapes->drawMask(_cairo);
    else
        mask.drawContent(_cairo);
    for (const auto& child : childrenOf(mask)) drawShapes(*child, matrix.after(child->matrix()));
}

void Painter::Brush::show(const Layer& layer, const Matrix& way, const Look& look) {
    const bool isWhole = isWholeMove(way);
    // The matrix must be set before the source, because cairo fixes a source to the matrix in
    // force at that moment. The filter belongs to the new source and so has to follow it.
    const cairo_matrix_t toTarget = toCairo(isWhole ? Matrix{1, 0, 0, 1, std::round(way.tx), std::round(way.ty)} : way);
    cairo_set_matrix(_cairo, &toTarget);
    cairo_set_source_surface(_cairo, layer.surface(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(_cairo), isWhole ? CAIRO_FILTER_NEAREST : CAIRO_FILTER_BILINEAR);
    cairo_set_operator(_cairo, look.blend == Blend::Overlay ? CAIRO_OPERATOR_OVERLAY : CAIRO_OPERATOR_OVER);
    cairo_paint_with_alpha(_cairo, look.alpha);
    // Copies of the brush share this context and expect the normal operator.
    cairo_set_operator(_cairo, CAIRO_OPERATOR_OVER);
}

template<class Content> Layer Painter::Brush::drawLayer(const PixelBox& box, Content content) const {
    Layer layer(box);
    const Context cairo = layer.draw();
    cairo_set_antialias(cairo.get(), cairo_get_antialias(_cairo));
    // The copy keeps scale, session and flags, but draws into the layer and takes its box as the
    // area. The content may alter the copy without touching this brush.
    Brush brush(*this);
    brush._cairo = cairo.get();
    brush._area = box;
    content(brush);
    return layer;
}

/// The node's content with filters and colours, as far as it lies in the box.
Layer Painter::Brush::render(const Node& node, const Matrix& matrix, const PixelBox& box, const ColourChange& colours) const {
    // Reaches add up, because each filter looks at what the one before has made. Two that reach 4
    // units at a scale of 2 need 16 more pixels on every side.
    double seen = 0; // filters look at what lies around
    for (const Filter& filter : node.effects().filters) seen += reachOf(filter) * _scale;
    const PixelBox around = pixelsOf(node, matrix).cutTo(box.grownBy(int(std::ceil(seen))));
    // Calling drawContent and not drawUnmasked keeps the node from looking for its own kept
    // picture while that is being made.
    Layer layer = drawLayer(around, [&](Brush& brush) { brush.drawContent(node, matrix); });
    for (const Filter& filter : node.effects().filters) layer.apply(filter, _scale);
    if (colours != ColourChange()) layer.change(colours);
    return layer;
}

/// The picture that shows a node as it is now; nothing where drawing it is as quick.
const KeptPicture* Painter::Brush::keptPicture(const Node& node, const Matrix& matrix) {
    PaintedNode& painted = *node._painted;
    // A node may be drawn several times in one paint, once for each area. Only the first time
    // compares matrices; a second comparison would be with the matrix just stored, and a moving
    // node would seem at rest.
    if (painted.seenAt != _session->time) {
        painted.isResting = painted.seenAt == 0 || painted.matrix == matrix;
        painted.isScaling = !painted.isResting && !hasSameScale(painted.matrix, matrix);
        painted.matrix = matrix;
        painted.seenAt = _session->time;
    }
    const bool mayBeRough = _mayBeRough && !painted.isResting;
    const PixelBox needed = pixelsOf(node, matrix).cutTo(_area);
    // A whole picture fits after any move by whole pixels, but a part must still contain all that
    // is needed. Scaled or turned copies are allowed only while the node moves.
    const auto fits = [&](const KeptPicture* kept) {
        if (!kept || (kept->kind().isRough && !mayBeRough)) return false;
        const Matrix way = kept->wayTo(matrix);
        if (isWholeMove(way))
            return !kept->kind().isPart || kept->layer().box().movedBy(int(std::round(way.tx)), int(std::round(way.ty))).contains(needed);
        return mayBeRough && !kept->kind().isPart && isSlightlySmaller(way) &&
               isQuickerToCopy(node, painted, matrix, double(kept->layer().box().area()));
    };
    if (!fits(painted.picture.get())) {
        // While an outer picture is being made, pictures its children already have are used but no
        // new ones are made, since the outer one will hold those pixels.
        if (_isKeeping) return nullptr;
        keep(node, matrix, mayBeRough, needed);
        if (!painted.picture) return nullptr;
    }
    KeptPicture& kept = *painted.picture;
    kept.use(_session->time);
    // Left out while keeping, because matrix and area then belong to the picture being made and
    // not to the window.
    if (!_isKeeping && (kept.kind().isRough || !isWholeMove(kept.wayTo(matrix))))
        _session->unsettled.push_back(pixelsOf(node, matrix).cutTo(_area));
    return &kept;
}

void Painter::Brush::keep(const Node& node, const Matrix& matrix, bool isRough, const PixelBox& needed) {
    PaintedNode& painted = *node._painted;
    // Each early return below leaves this empty, which is how keptPicture learns that nothing was
    // kept.
    painted.picture.reset();
    Brush brush(*this);
    brush._isKeeping = true;
    brush._mayBeRough = isRough;
    Matrix drawn = matrix;
    if (isRough && painted.isScaling) {
        drawn = nextLargerStep(matrix);
        // Filters must grow with the picture. For a scale of 1.2 drawn at 1.414 the factor is the
        // root of 2 / 1.44, about 1.18, which is 1.414 / 1.2.
        brush._scale *= std::sqrt(drawn.a * drawn.d / std::abs(matrix.a * matrix.d - matrix.b * matrix.c));
    }
    const PixelBox whole = painted.ink.pixels(drawn, brush._scale);
    const PixelBox seen = whole.cutTo(_session->window);
    // What moves may be seen in the next frame.
    const bool isPart =
        painted.isResting && _session->window.contains(needed) && double(whole.area()) > MOSTLY_HIDDEN * double(seen.area());
    // Of a resting list of 400 by 3000 pixels with 400 by 800 in the window, 1200000 is more than
    // 1.5 * 320000, so only the seen part is kept.
    const PixelBox& box = isPart ? seen : whole;
    const size_t bytes = size_t(box.area()) * 4;
    if (std::max(box.width, box.height) > Layer::LONGEST_SIDE) return;
    const size_t room = roomFor(_session->window);
    if (box.isEmpty() || bytes > room / 2 || !isWorthKeeping(node, matrix, double(whole.area()))) return;
    if (!KeptPicture::makeRoom(bytes, room, _session->time)) return;
    const KeptPicture::Kind kind{.isRough = isRough, .isPart = isPart};
    painted.picture = std::make_unique<KeptPicture>(painted.picture, brush.render(node, drawn, box, node.effects().colours), drawn, kind);
}

bool Painter::Brush::isWorthKeeping(const Node& node, const Matrix& matrix, double area) const {
    const PaintedNode& painted = *node._painted;
    const Effects& effects = node.effects();
    if (!effects.filters.empty()) return true;
    // The shift asks for 0, 1, 2, 4, 8 or 16 paints without change at 0 to 5 levels. A node
    // without children may thus be kept at once, while a deep one, likelier to change somewhere,
    // has to wait.
    if (_session->time - painted.changedAt < (1u << painted.levels >> 1) || !isQuickerToCopy(node, painted, matrix, area)) return false;
    if (painted.levels == 0) return true;
    // Of a long list, or of a screen behind something small that moves, little is painted: children are kept one by one.
    if (area > 2 * double(pixelsOf(node, matrix).cutTo(_area).area())) return false;
    // The only child can keep the same pixels itself. A holder that changes colours is different,
    // as its picture saves doing that again in each paint.
    const bool isMereHolder = painted.children.size() == 1 && painted.own.isEmpty() && effects.colours == ColourChange();
    return !isMereHolder;
}
