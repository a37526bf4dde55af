#pragma once

#include "runtime/display/Geometry.h"

#include <cstdint>
#include <span>
#include <vector>

typedef struct _cairo cairo_t;

/// Lines and curves: what surrounds a fill, or carries a line.
class Path {
public:
    Path& moveTo(Point to);
    Path& lineTo(Point to);
    Path& curveTo(Point leaving, Point arriving, Point to); ///< a cubic curve and its two handles
    Path& close();
    Path& lines(std::span<const Point> corners);    ///< from the first to the last
    Path& rect(const Rect& box, double corner = 0); ///< `corner` is the radius of its corners
    Path& ellipse(Point centre, double radiusX, double radiusY);
    Path& circle(Point centre, double radius) { return ellipse(centre, radius, radius); }
    template<class Map> void map(Map map) { ///< moves each point, handles included
        for (Point& point : _points) point = map(point);
    }

    bool isEmpty() const { return _steps.empty(); }
    void trace(cairo_t* cairo) const; ///< adds it to the path of a Cairo context
    Rect bounds(const Matrix& matrix) const;
    bool isBox() const; ///< upright, with sharp corners
    /// With a line of that width; the tips of corners that aren't rounded count.
    Rect bounds(const Matrix& matrix, double lineWidth, bool isRounded) const;
    static constexpr double MITER_LIMIT = 4; ///< sharper corners of a line are cut off

private:
    enum class Step : uint8_t { Move, Line, Curve, Close };
    template<class Visitor> void eachStep(Visitor visit) const;

    std::vector<Step> _steps;
    std::vector<Point> _points;
};
