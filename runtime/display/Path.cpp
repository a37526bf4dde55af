/*
 * Holds outlines as a list of steps beside a list of points, hands them to cairo and measures
 * their boxes. eachStep() walks both lists together, and trace() and the two bounds() build on it.
 * Boxes are gathered in an Extent, with a Range for each axis. For a stroked line, the second
 * bounds() widens the plain box by the pen and adds the tips of sharp corners.
 */
#include "runtime/display/Path.h"

#include "runtime/display/Cairo.h"

namespace {
constexpr double ARC_HANDLE = 0.5522847498307936; // a quarter of a circle as one curve: the length of its handles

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
        // A curve stays within the hull of its ends and handles, so handles inside the range can't
        // widen it.
        if (std::min(leaving, arriving) >= least && std::max(leaving, arriving) <= most) return;
        const double a = to - from + 3 * (leaving - arriving);
        const double b = 2 * (from - 2 * leaving + arriving);
        const double c = leaving - from;
        // Below 0 the curve doesn't turn back; the t taken instead still gives a point of the
        // curve, which can't make the box too large.
        const double root = std::sqrt(std::max(b * b - 4 * a * c, 0.0));
        // From 0 with handles at 10 and 10 back to 0: a = 0, b = -20, c = 10, so t = 0.5, and the
        // curve reaches 7.5, not 10.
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
    // Comparing squares saves a root. At a right angle the cosine is 0 and the tip reaches 1.41
    // times as far as half the width; a line that turns straight back gives 2 / 0, infinity, and
    // is cut off.
    if (2 / (1 + cosine) > Path::MITER_LIMIT * Path::MITER_LIMIT) return {};
    const double side = arriving.x * leaving.y - arriving.y * leaving.x > 0 ? 1 : -1;
    // Going right and then down, (1, 0) and (0, 1), gives side 1 and the tip (1, -1), on the outer
    // side of the bend.
    return {side * (arriving.y + leaving.y) / (1 + cosine), -side * (arriving.x + leaving.x) / (1 + cosine)};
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

Path& Path::lines(std::span<const Point> corners) {
    for (size_t i = 0; i < corners.size(); ++i) i == 0 ? moveTo(corners[i]) : lineTo(corners[i]);
    return *this;
}

Path& Path::rect(const Rect& box, double corner) {
    const double x = box.x, y = box.y, right = box.right(), bottom = box.bottom();
    // A box of 100 by 20 with corner 30 gets 10, so that arcs on the same side meet but don't
    // cross.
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

Path& Path::ellipse(Point centre, double radiusX, double radiusY) {
    const auto at = [&](double x, double y) { return Point{centre.x + x * radiusX, centre.y + y * radiusY}; };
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
        // Close has no point of its own, so a visitor mustn't read `points` there: it may stand
        // past the end.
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
        // The matrix comes before the measuring, so a turned curve gets a tight box rather than
        // the box of a turned box.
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
    // The margins below would otherwise give a box to a path that has nothing in it.
    if (_points.empty()) return {};
    const double half = lineWidth / 2;
    // How far a round pen reaches after the matrix: a line of 10 at scale 2 gets 5 * 2 = 10 on
    // each side.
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
        // Tips are found in the path's own coordinates, where the line's width counts, and led
        // through the matrix afterwards.
        extent.add(matrix.apply(Point{at.x + tip.x * half, at.y + tip.y * half}));
    };
    bool isFirst = true;
    const auto go = [&](Point leavingTo, Point arrivingFrom, Point to) {
        const Point leaving = direction(at, leavingTo);
        // The first step after a Move has no corner behind it; its direction waits for Close.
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
            // go() adds the line back with the corner where it begins; the corner at the start is
            // left to addCorner().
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
    // Equal steps guarantee four points, so the indices hold. The first side must be level: a box
    // begun along an upright side answers false.
    return _steps == box && p[0].y == p[1].y && p[1].x == p[2].x && p[2].y == p[3].y && p[3].x == p[0].x;
}
