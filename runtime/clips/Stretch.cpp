/*
 * Moves the points of a template to where they belong in another size, each axis by itself. For a
 * child, points go into the template's coordinates first and then back into those of the moved
 * child.
 */
#include "runtime/clips/Stretch.h"

Stretch::Stretch(const Rect& box, const Margins& margins, Size wanted)
    : _isActive(true), _x{box.x, box.right(), margins.left, margins.right, wanted.width - box.width}, _y{box.y, box.bottom(), margins.top,
                                                                                                         margins.bottom,
                                                                                                         wanted.height - box.height} {}

// From 0 to 100 with margins of 10 and a growth of 100, 5 stays 5, 50 becomes 100 and 95 becomes
// 195. Without room between the margins, everything is scaled evenly.
double Stretch::Axis::map(double value) const {
    const double size = end - begin;
    const double between = size - near - far;
    if (between <= 0 || between + grown < 0) return begin + (value - begin) * (size + grown) / size; // no room for the margins
    const double inner = std::clamp(value - begin - near, 0.0, between);
    return value + grown * inner / between;
}

Point Stretch::map(Point point) const {
    if (!_isActive) return point;
    const Point there = _toTemplate.apply(point);
    return _fromStretched.apply(Point{_x.map(there.x), _y.map(there.y)});
}

Stretch Stretch::inside(const Matrix& matrix, const Matrix& moved) const {
    Stretch child = *this;
    child._toTemplate = _toTemplate.after(matrix);
    child._fromStretched = moved.inverse().after(_fromStretched);
    return child;
}
