/*
 * Holds a picture as a list of parts from back to front: shapes, and groups that carry a drawing
 * of their own with a matrix, a clip and an alpha. Painting, masking, measuring and hit tests each
 * walk this list and go down into the groups. Painting works on the caller's Cairo context, while
 * hit tests use a small shared one. Methods that change the parts also drop the box kept in
 * `_bounds`.
 */
#include "runtime/display/Drawing.h"

#include "runtime/display/Layer.h"

namespace {
/// For questions about paths that need no picture.
cairo_t* scratch() {
    static cairo_t* const cairo = [] {
        // One pixel is enough, since Cairo's fill and stroke tests take no account of the size of
        // the surface.
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, 1, 1);
        cairo_t* made = cairo_create(surface);
        // The context holds its own reference, so the surface stays with it.
        cairo_surface_destroy(surface);
        return made;
    }();
    cairo_new_path(cairo);
    return cairo;
}

void usePaint(cairo_t* cairo, const Paint& paint) {
    // A texture wins over the colour, and the paint's alpha then plays no part; `isOpaque` and
    // `isSeen` follow the same rule.
    if (paint.texture) return paint.texture->use(cairo);
    cairo_set_source_rgba(cairo, channel(paint.colour, 16), channel(paint.colour, 8), channel(paint.colour, 0), paint.alpha);
}

bool isOpaque(const Paint& paint) { return paint.texture ? paint.texture->isOpaque() : paint.alpha >= 1; }

bool isSeen(const Paint& paint) { return paint.texture || paint.alpha > 0; }

void useLine(cairo_t* cairo, const Line& line) {
    double thinnest = 1;
    double other = 0;
    if (line.width <= 0) {
        // A line without width becomes one device pixel thick: at a scale of 4, one pixel is 0.25
        // units. So the matrix must be in place before this is called.
        cairo_device_to_user_distance(cairo, &thinnest, &other);
        thinnest = std::hypot(thinnest, other);
    }
    cairo_set_line_width(cairo, line.width > 0 ? line.width : thinnest);
    cairo_set_line_cap(cairo, line.hasRoundEnds ? CAIRO_LINE_CAP_ROUND : CAIRO_LINE_CAP_BUTT);
    cairo_set_line_join(cairo, line.hasRoundCorners ? CAIRO_LINE_JOIN_ROUND : CAIRO_LINE_JOIN_MITER);
    cairo_set_miter_limit(cairo, Path::MITER_LIMIT);
}

cairo_fill_rule_t ruleOf(const Drawing::Shape& shape) { return shape.isEvenOdd ? CAIRO_FILL_RULE_EVEN_ODD : CAIRO_FILL_RULE_WINDING; }

void drawShape(cairo_t* cairo, const Drawing::Shape& shape) {
    const bool hasFill = shape.fill && isSeen(*shape.fill);
    const bool hasLine = shape.line && isSeen(shape.line->paint);
    if (!hasFill && !hasLine) return;
    shape.path.trace(cairo);
    if (hasFill) {
        usePaint(cairo, *shape.fill);
        cairo_set_fill_rule(cairo, ruleOf(shape));
        // The path is kept if a line follows, which is then drawn over the edge of the fill.
        hasLine ? cairo_fill_preserve(cairo) : cairo_fill(cairo);
    }
    if (hasLine) {
        usePaint(cairo, shape.line->paint);
        useLine(cairo, *shape.line);
        cairo_stroke(cairo);
    }
}

void maskShape(cairo_t* cairo, const Drawing::Shape& shape) {
    shape.path.trace(cairo);
    // Only the form counts for a mask, so even a fill with an alpha of 0 covers here, though
    // `drawShape` would leave it out.
    cairo_set_source_rgb(cairo, 0, 0, 0);
    if (shape.fill) {
        cairo_set_fill_rule(cairo, ruleOf(shape));
        cairo_fill_preserve(cairo);
    }
    if (shape.line) {
        useLine(cairo, *shape.line);
        cairo_stroke_preserve(cairo);
    }
    // The calls above keep the path, so it has to be dropped here.
    cairo_new_path(cairo);
}

bool isShapeHit(const Drawing::Shape& shape, Point point) {
    cairo_t* cairo = scratch();
    shape.path.trace(cairo);
    cairo_set_fill_rule(cairo, ruleOf(shape));
    // Paint isn't looked at: a fill that can't be seen is hit as well.
    if (shape.fill && cairo_in_fill(cairo, point.x, point.y)) return true;
    if (!shape.line) return false;
    useLine(cairo, *shape.line);
    return cairo_in_stroke(cairo, point.x, point.y);
}

Rect shapeBounds(const Drawing::Shape& shape, const Matrix& matrix, bool withOutlines) {
    if (!shape.fill && !shape.line) return {};
    if (!shape.line || !withOutlines) return shape.path.bounds(matrix);
    return shape.path.bounds(matrix, shape.line->width, shape.line->hasRoundCorners);
}

/// Draws nowhere else from now on. A sheet that Cairo lays over the target is no larger than that.
void cutTo(cairo_t* cairo, const Rect& box) {
    cairo_matrix_t matrix;
    cairo_get_matrix(cairo, &matrix);
    const PixelBox pixels = PixelBox::around(Matrix{matrix.xx, matrix.yx, matrix.xy, matrix.yy, matrix.x0, matrix.y0}.apply(box));
    // The rectangle is in device pixels, so the matrix is set aside while it is laid down. The
    // clip stays until the caller restores the context.
    cairo_identity_matrix(cairo);
    cairo_rectangle(cairo, pixels.x, pixels.y, pixels.width, pixels.height);
    cairo_clip(cairo);
    cairo_set_matrix(cairo, &matrix);
}

/// Draws what is in a group through its matrix, clip and alpha.
template<class Content> void drawGroup(cairo_t* cairo, const Drawing::Group& group, double alpha, Content content) {
    // Cairo can't invert a matrix without area and would put the whole context into an error
    // state.
    if (alpha <= 0 || isFlat(group.matrix)) return;
    const cairo_matrix_t matrix = toCairo(group.matrix);
    cairo_save(cairo);
    // Comes before the clip, whose path is in the group's own coordinates.
    cairo_transform(cairo, &matrix);
    if (!group.clip.isEmpty()) {
        group.clip.trace(cairo);
        cairo_clip(cairo);
    }
    // Parts are first drawn at full strength on a sheet, which is then faded once. Fading each of
    // two overlapping opaque shapes by 0.5 would cover the overlap by 0.75 and let the lower one
    // shine through.
    if (alpha < 1) {
        cutTo(cairo, group.content.bounds(Matrix(), true));
        cairo_push_group(cairo);
    }
    content();
    if (alpha < 1) {
        cairo_pop_group_to_source(cairo);
        cairo_paint_with_alpha(cairo, alpha);
    }
    // Takes back the matrix and both clips.
    cairo_restore(cairo);
}
} // namespace

void Drawing::add(Shape shape) {
    _parts.push_back(std::move(shape));
    _bounds.reset();
}

void Drawing::add(Group group) {
    // A group contains a drawing, so it lies behind a pointer; the type couldn't hold itself
    // directly.
    _parts.push_back(std::make_unique<Group>(std::move(group)));
    _bounds.reset();
}

void Drawing::clear() {
    _parts.clear();
    _bounds.reset();
}

void Drawing::extendLine(Point to) {
    // The last part must be a shape: `get` throws for a group, and an empty drawing has no last
    // part.
    std::get<Shape>(_parts.back()).path.lineTo(to);
    _bounds.reset();
}

Rect Drawing::bounds(const Matrix& matrix, bool withOutlines) const {
    const auto measure = [&](const Matrix& matrix) {
        Rect box;
        for (const Part& part : _parts) {
            if (const auto* shape = std::get_if<Shape>(&part)) {
                box = box.united(shapeBounds(*shape, matrix, withOutlines));
                continue;
            }
            const Group& group = *std::get<std::unique_ptr<Group>>(part);
            const Matrix through = matrix.after(group.matrix);
            const Rect content = group.content.bounds(through, withOutlines);
            // The clip counts by its box, so the result may be larger than what is really seen,
            // for instance with a round clip.
            box = box.united(group.clip.isEmpty() ? content : content.cutTo(group.clip.bounds(through)));
        }
        return box;
    };
    // Widths and heights are asked for all the time, mostly of unturned shapes.
    if (!withOutlines || matrix.b != 0 || matrix.c != 0) return measure(matrix);
    // Kept in the drawing's own coordinates and with outlines, which is enough for scaling and
    // moving. Turned drawings are measured afresh, as a turned box is too large: a circle 10 wide
    // would come out at about 14 when turned by 45 degrees.
    if (!_bounds) _bounds = measure(Matrix());
    return _bounds->isEmpty() ? Rect() : matrix.apply(*_bounds);
}

std::optional<Rect> Drawing::asBox() const {
    const auto* shape = _parts.size() == 1 ? std::get_if<Shape>(&_parts[0]) : nullptr;
    // The paint may still be translucent; `opaqueBox` is the one that looks at it.
    if (!shape || !shape->fill || shape->line || !shape->path.isBox()) return {};
    return shape->path.bounds(Matrix());
}

Rect Drawing::opaqueBox() const {
    Rect largest;
    for (const Part& part : _parts) {
        if (const auto* shape = std::get_if<Shape>(&part)) {
            // Boxes are compared and not united, since the box around two of them could take in
            // gaps between them.
            if (shape->fill && isOpaque(*shape->fill) && shape->path.isBox()) largest = larger(largest, shape->path.bounds(Matrix()));
            continue;
        }
        const Group& group = *std::get<std::unique_ptr<Group>>(part);
        // A clip could cut holes, and a turned box is no longer upright, so such groups are left
        // out. The answer may be too small for that reason.
        if (group.alpha >= 1 && group.clip.isEmpty() && isUpright(group.matrix))
            largest = larger(largest, group.matrix.apply(group.content.opaqueBox()));
    }
    return largest;
}

int Drawing::shapeCount() const {
    int count = 0;
    for (const Part& part : _parts) {
        const auto* group = std::get_if<std::unique_ptr<Group>>(&part);
        count += group ? (*group)->content.shapeCount() : 1;
    }
    return count;
}

bool Drawing::isHitBy(Point point) const {
    return std::any_of(_parts.begin(), _parts.end(), [&](const Part& part) {
        if (const auto* shape = std::get_if<Shape>(&part))
            return shapeBounds(*shape, Matrix(), true).contains(point) && isShapeHit(*shape, point);
        const Group& group = *std::get<std::unique_ptr<Group>>(part);
        // Takes the point into the group's coordinates, where both its clip and its content are
        // described.
        const Point inside = group.matrix.inverse().apply(point);
        return (group.clip.isEmpty() || isShapeHit({group.clip, Paint()}, inside)) && group.content.isHitBy(inside);
    });
}

void Drawing::draw(cairo_t* cairo) const {
    for (const Part& part : _parts) {
        if (const auto* shape = std::get_if<Shape>(&part)) {
            drawShape(cairo, *shape);
            continue;
        }
        const Group& group = *std::get<std::unique_ptr<Group>>(part);
        drawGroup(cairo, group, group.alpha, [&] { group.content.draw(cairo); });
    }
}

bool Drawing::drawFaded(cairo_t* cairo, double alpha) const {
    const auto* shape = _parts.size() == 1 ? std::get_if<Shape>(&_parts[0]) : nullptr;
    // Without a line or a second part nothing overlaps, so fading the paint looks the same as
    // fading a sheet. On false nothing has been drawn, and the caller has to fade it in another
    // way.
    if (!shape || !shape->fill || shape->fill->texture || shape->line) return false;
    Paint faded = *shape->fill;
    // A fill of 0.5 drawn at 0.5 comes out at 0.25.
    faded.alpha *= float(alpha);
    shape->path.trace(cairo);
    usePaint(cairo, faded);
    cairo_set_fill_rule(cairo, ruleOf(*shape));
    cairo_fill(cairo);
    return true;
}

void Drawing::drawMask(cairo_t* cairo) const {
    for (const Part& part : _parts) {
        if (const auto* shape = std::get_if<Shape>(&part)) {
            maskShape(cairo, *shape);
            continue;
        }
        const Group& group = *std::get<std::unique_ptr<Group>>(part);
        // The 1 stands in place of the group's alpha, so a faded group masks as fully as any
        // other; its matrix and clip still apply.
        drawGroup(cairo, group, 1, [&] { group.content.drawMask(cairo); });
    }
}
