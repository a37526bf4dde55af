#include "runtime/display/Drawing.h"

#include "runtime/display/Cairo.h"
#include "runtime/display/Picture.h"

namespace {
constexpr double ARC_HANDLE = 0.5522847498307936; // a quarter of a circle as one curve: the length of its handles
constexpr double MITER_LIMIT = 4;                 // sharper corners are cut off

struct Range {
    double least = INFINITY;
    double most = -INFINITY;

    void add(double value) {
        least = std::min(least, value);
        most = std::max(most, value);
    }

    /// Where a curve turns back, its slope is 0.
    void addCurve(double from, double leaving, double arriving, double to) {
        add(to);
        if (std::min(leaving, arriving) >= least && std::max(leaving, arriving) <= most) return;
        const double a = to - from + 3 * (leaving - arriving);
        const double b = 2 * (from - 2 * leaving + arriving);
        const double c = leaving - from;
        const double root = std::sqrt(std::max(b * b - 4 * a * c, 0.0));
        for (const double t : {a == 0 ? -c / b : (-b + root) / (2 * a), a == 0 ? -1 : (-b - root) / (2 * a)}) {
            if (!(t > 0 && t < 1)) continue;
            const double u = 1 - t;
            add(u * u * u * from + 3 * u * u * t * leaving + 3 * u * t * t * arriving + t * t * t * to);
        }
    }
};

struct Extent {
    Range x;
    Range y;

    void add(Point point) {
        x.add(point.x);
        y.add(point.y);
    }
    Rect box() const { return x.least <= x.most ? Rect{x.least, y.least, x.most - x.least, y.most - y.least} : Rect{}; }
};

Point direction(Point from, Point to) {
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    return length > 0 ? Point{(to.x - from.x) / length, (to.y - from.y) / length} : Point{};
}

/// How far a sharp corner reaches beyond its point, as a multiple of half the line's width; nothing where it is cut off.
Point cornerTip(Point arriving, Point leaving) {
    const double cosine = arriving.x * leaving.x + arriving.y * leaving.y;
    if (2 / (1 + cosine) > MITER_LIMIT * MITER_LIMIT) return {};
    const double side = arriving.x * leaving.y - arriving.y * leaving.x > 0 ? 1 : -1;
    return {side * (arriving.y + leaving.y) / (1 + cosine), -side * (arriving.x + leaving.x) / (1 + cosine)};
}

/// For questions about paths that need no picture.
cairo_t* scratch() {
    static cairo_t* const cairo = [] {
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, 1, 1);
        cairo_t* made = cairo_create(surface);
        cairo_surface_destroy(surface);
        return made;
    }();
    cairo_new_path(cairo);
    return cairo;
}

void usePaint(cairo_t* cairo, const Paint& paint) {
    if (paint.texture) return paint.texture->use(cairo);
    cairo_set_source_rgba(cairo, channel(paint.colour, 16), channel(paint.colour, 8), channel(paint.colour, 0), paint.alpha);
}

bool isSeen(const Paint& paint) { return paint.texture || paint.alpha > 0; }

void useLine(cairo_t* cairo, const Line& line) {
    double thinnest = 1;
    double other = 0;
    if (line.width <= 0) {
        cairo_device_to_user_distance(cairo, &thinnest, &other);
        thinnest = std::hypot(thinnest, other);
    }
    cairo_set_line_width(cairo, line.width > 0 ? line.width : thinnest);
    cairo_set_line_cap(cairo, line.hasRoundEnds ? CAIRO_LINE_CAP_ROUND : CAIRO_LINE_CAP_BUTT);
    cairo_set_line_join(cairo, line.hasRoundCorners ? CAIRO_LINE_JOIN_ROUND : CAIRO_LINE_JOIN_MITER);
    cairo_set_miter_limit(cairo, MITER_LIMIT);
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
    cairo_set_source_rgb(cairo, 0, 0, 0);
    if (shape.fill) {
        cairo_set_fill_rule(cairo, ruleOf(shape));
        cairo_fill_preserve(cairo);
    }
    if (shape.line) {
        useLine(cairo, *shape.line);
        cairo_stroke_preserve(cairo);
    }
    cairo_new_path(cairo);
}

bool isShapeHit(const Drawing::Shape& shape, Point point) {
    cairo_t* cairo = scratch();
    shape.path.trace(cairo);
    cairo_set_fill_rule(cairo, ruleOf(shape));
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

/// Draws what is in a group through its matrix, clip and alpha.
template<class Content> void drawGroup(cairo_t* cairo, const Drawing::Group& group, double alpha, Content content) {
    if (alpha <= 0 || isFlat(group.matrix)) return;
    const cairo_matrix_t matrix = toCairo(group.matrix);
    cairo_save(cairo);
    cairo_transform(cairo, &matrix);
    if (!group.clip.isEmpty()) {
        group.clip.trace(cairo);
        cairo_clip(cairo);
    }
    if (alpha < 1) cairo_push_group(cairo);
    content();
    if (alpha < 1) {
        cairo_pop_group_to_source(cairo);
        cairo_paint_with_alpha(cairo, alpha);
    }
    cairo_restore(cairo);
}
} // namespace

Path& Path::moveTo(Point to) {
    _steps.push_back(Step::Move);
    _points.push_back(to);
    return *this;
}

Path& Path::lineTo(Point to) {
    _steps.push_back(Step::Line);
    _points.push_back(to);
    return *this;
}

Path& Path::curveTo(Point leaving, Point arriving, Point to) {
    _steps.push_back(Step::Curve);
    _points.insert(_points.end(), {leaving, arriving, to});
    return *this;
}

Path& Path::close() {
    _steps.push_back(Step::Close);
    return *this;
}

Path& Path::rect(const Rect& box, double corner) {
    const double x = box.x, y = box.y, right = box.right(), bottom = box.bottom();
    const double r = std::clamp(corner, 0.0, std::min(std::abs(box.width), std::abs(box.height)) / 2);
    if (r == 0) return moveTo({x, y}).lineTo({right, y}).lineTo({right, bottom}).lineTo({x, bottom}).close();
    const double h = r * (1 - ARC_HANDLE);
    return moveTo({x + r, y})
        .lineTo({right - r, y})
        .curveTo({right - h, y}, {right, y + h}, {right, y + r})
        .lineTo({right, bottom - r})
        .curveTo({right, bottom - h}, {right - h, bottom}, {right - r, bottom})
        .lineTo({x + r, bottom})
        .curveTo({x + h, bottom}, {x, bottom - h}, {x, bottom - r})
        .lineTo({x, y + r})
        .curveTo({x, y + h}, {x + h, y}, {x + r, y})
        .close();
}

Path& Path::circle(Point centre, double radius) {
    const auto at = [&](double x, double y) { return Point{centre.x + x * radius, centre.y + y * radius}; };
    return moveTo(at(1, 0))
        .curveTo(at(1, ARC_HANDLE), at(ARC_HANDLE, 1), at(0, 1))
        .curveTo(at(-ARC_HANDLE, 1), at(-1, ARC_HANDLE), at(-1, 0))
        .curveTo(at(-1, -ARC_HANDLE), at(-ARC_HANDLE, -1), at(0, -1))
        .curveTo(at(ARC_HANDLE, -1), at(1, -ARC_HANDLE), at(1, 0))
        .close();
}

/// Calls `visit(step, points)`.
template<class Visitor> void Path::eachStep(Visitor visit) const {
    const Point* points = _points.data();
    for (const Step step : _steps) {
        visit(step, points);
        points += step == Step::Curve ? 3 : step == Step::Close ? 0 : 1;
    }
}

void Path::trace(cairo_t* cairo) const {
    eachStep([&](Step step, const Point* p) {
        switch (step) {
        case Step::Move:
            return cairo_move_to(cairo, p->x, p->y);
        case Step::Line:
            return cairo_line_to(cairo, p->x, p->y);
        case Step::Curve:
            return cairo_curve_to(cairo, p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
        case Step::Close:
            return cairo_close_path(cairo);
        }
    });
}

Rect Path::bounds(const Matrix& matrix) const {
    Extent extent;
    Point from;
    eachStep([&](Step step, const Point* p) {
        if (step == Step::Close) return;
        const Point first = matrix.apply(p[0]);
        if (step != Step::Curve) {
            extent.add(from = first);
            return;
        }
        const Point second = matrix.apply(p[1]);
        const Point to = matrix.apply(p[2]);
        extent.x.addCurve(from.x, first.x, second.x, to.x);
        extent.y.addCurve(from.y, first.y, second.y, to.y);
        from = to;
    });
    return extent.box();
}

Rect Path::bounds(const Matrix& matrix, double lineWidth, bool isRounded) const {
    if (_points.empty()) return {};
    const double half = lineWidth / 2;
    const double marginX = half * std::hypot(matrix.a, matrix.c);
    const double marginY = half * std::hypot(matrix.b, matrix.d);
    const Rect path = bounds(matrix);
    Extent extent;
    extent.add({path.x - marginX, path.y - marginY});
    extent.add({path.right() + marginX, path.bottom() + marginY});
    if (isRounded) return extent.box();

    Point start, at, firstLeaving, arriving;
    const auto addCorner = [&](Point leaving) {
        const Point tip = cornerTip(arriving, leaving);
        extent.add(matrix.apply(Point{at.x + tip.x * half, at.y + tip.y * half}));
    };
    bool isFirst = true;
    const auto go = [&](Point leavingTo, Point arrivingFrom, Point to) {
        const Point leaving = direction(at, leavingTo);
        if (isFirst)
            firstLeaving = leaving;
        else
            addCorner(leaving);
        isFirst = false;
        arriving = direction(arrivingFrom, to);
        at = to;
    };
    eachStep([&](Step step, const Point* p) {
        switch (step) {
        case Step::Move:
            start = at = *p;
            isFirst = true;
            return;
        case Step::Line:
            return go(*p, at, *p);
        case Step::Curve:
            return go(p[0], p[1], p[2]);
        case Step::Close:
            if (at != start) go(start, at, start);
            addCorner(firstLeaving);
            isFirst = true;
            return;
        }
    });
    return extent.box();
}

bool Path::isBox() const {
    static const std::vector box{Step::Move, Step::Line, Step::Line, Step::Line, Step::Close};
    const auto& p = _points;
    return _steps == box && p[0].y == p[1].y && p[1].x == p[2].x && p[2].y == p[3].y && p[3].x == p[0].x;
}

Texture::Texture(Point from, Point to, std::span<const Stop> stops, const Matrix& matrix)
    : _gradient(cairo_pattern_create_linear(from.x, from.y, to.x, to.y)) {
    setStops(stops, matrix);
}

Texture::Texture(Point centre, double radius, Point focus, std::span<const Stop> stops, const Matrix& matrix)
    : _gradient(cairo_pattern_create_radial(focus.x, focus.y, 0, centre.x, centre.y, radius)) {
    setStops(stops, matrix);
}

Texture::Texture(const Picture& picture, const Matrix& matrix)
    : _picture(&picture), _matrix(isFlat(matrix) ? Matrix() : matrix.inverse()) {}

Texture::~Texture() { cairo_pattern_destroy(_gradient); }

void Texture::setStops(std::span<const Stop> stops, const Matrix& matrix) {
    for (const Stop& stop : stops)
        cairo_pattern_add_color_stop_rgba(_gradient, stop.at, channel(stop.colour, 16), channel(stop.colour, 8), channel(stop.colour, 0),
                                          stop.alpha);
    if (isFlat(matrix)) return; // it fills something without an area
    const cairo_matrix_t back = toCairo(matrix.inverse());
    cairo_pattern_set_matrix(_gradient, &back);
}

void Texture::use(cairo_t* cairo) const {
    if (_gradient) return cairo_set_source(cairo, _gradient);
    cairo_set_source_surface(cairo, _picture->surface(), 0, 0);
    cairo_pattern_t* pattern = cairo_get_source(cairo);
    const cairo_matrix_t back = toCairo(_picture->fromSurface().inverse().after(_matrix));
    cairo_pattern_set_matrix(pattern, &back);
    cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
    cairo_pattern_set_filter(pattern, CAIRO_FILTER_NEAREST);
}

void Drawing::add(Shape shape) {
    _parts.push_back(std::move(shape));
    _bounds.reset();
}

void Drawing::add(Group group) {
    _parts.push_back(std::make_unique<Group>(std::move(group)));
    _bounds.reset();
}

void Drawing::clear() {
    _parts.clear();
    _bounds.reset();
}

void Drawing::extendLine(Point to) {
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
            box = box.united(group.clip.isEmpty() ? content : content.cutTo(group.clip.bounds(through)));
        }
        return box;
    };
    // Widths and heights are asked for all the time, mostly of unturned shapes.
    if (!withOutlines || matrix.b != 0 || matrix.c != 0) return measure(matrix);
    if (!_bounds) _bounds = measure(Matrix());
    return _bounds->isEmpty() ? Rect() : matrix.apply(*_bounds);
}

std::optional<Rect> Drawing::asBox() const {
    const auto* shape = _parts.size() == 1 ? std::get_if<Shape>(&_parts[0]) : nullptr;
    if (!shape || !shape->fill || shape->line || !shape->path.isBox()) return {};
    return shape->path.bounds(Matrix());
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

void Drawing::drawMask(cairo_t* cairo) const {
    for (const Part& part : _parts) {
        if (const auto* shape = std::get_if<Shape>(&part)) {
            maskShape(cairo, *shape);
            continue;
        }
        const Group& group = *std::get<std::unique_ptr<Group>>(part);
        drawGroup(cairo, group, 1, [&] { group.content.drawMask(cairo); });
    }
}
