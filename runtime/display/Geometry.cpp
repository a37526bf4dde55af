/*
 * Computes with upright rectangles and with matrices that scale, turn and move, and returns new
 * values without changing its operands. A turned rectangle is given as the upright box around it,
 * so applying two matrices one by one can give a larger box than applying their product.
 */
#include "runtime/display/Geometry.h"

bool Rect::touches(const Rect& other) const { return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom(); }

Rect Rect::united(const Rect& other) const {
    // A flat one, say of width 0 and height 5, isn't empty and does widen the result.
    if (isEmpty()) return other;
    if (other.isEmpty()) return *this;
    const double left = std::min(x, other.x);
    const double top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Rect Rect::cutTo(const Rect& other) const {
    const double left = std::max(x, other.x);
    const double top = std::max(y, other.y);
    const double width = std::min(right(), other.right()) - left;
    const double height = std::min(bottom(), other.bottom()) - top;
    // Rectangles that merely share an edge have no area in common and give the empty one at (0,
    // 0).
    return width > 0 && height > 0 ? Rect{left, top, width, height} : Rect{};
}

Matrix Matrix::of(double x, double y, double scaleX, double scaleY, double degrees) {
    if (degrees == 0) return {scaleX, 0, 0, scaleY, x, y};
    double cosine = std::cos(degrees * M_PI / 180);
    double sine = std::sin(degrees * M_PI / 180);
    if (std::fmod(degrees, 90) == 0) { // quarter turns keep edges exactly upright
        cosine = std::round(cosine);
        sine = std::round(sine);
    }
    return {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, x, y};
}

Matrix Matrix::after(const Matrix& first) const {
    return {a * first.a + c * first.b, b * first.a + d * first.b,        a * first.c + c * first.d,
            b * first.c + d * first.d, a * first.tx + c * first.ty + tx, b * first.tx + d * first.ty + ty};
}

Matrix Matrix::inverse() const {
    const double area = a * d - b * c;
    // A scale of 0 leads here, where the division below would give no usable numbers.
    if (area == 0) return {0, 0, 0, 0, 0, 0};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Rect Matrix::apply(const Rect& rect) const {
    const Point corner = apply(Point{rect.x, rect.y});
    // The sides can point left or up: a quarter turn of 10 by 20 gives alongY 10 and downX -20, so
    // the box starts 20 left of the corner and is 20 by 10.
    const double alongX = a * rect.width, alongY = b * rect.width;
    const double downX = c * rect.height, downY = d * rect.height;
    return {corner.x + std::min(alongX, 0.0) + std::min(downX, 0.0), corner.y + std::min(alongY, 0.0) + std::min(downY, 0.0),
            std::abs(alongX) + std::abs(downX), std::abs(alongY) + std::abs(downY)};
}
