#pragma once

#include <compare>

struct Point {
    double x = 0;
    double y = 0;
    bool operator==(const Point&) const = default;
};

struct Size {
    double width;
    double height;
    auto operator<=>(const Size&) const = default;
};

/// Right and bottom edge lie outside of it. One without width and height is empty and adds nothing to others.
struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 && height <= 0; }
    bool contains(Point point) const { return point.x >= x && point.y >= y && point.x < right() && point.y < bottom(); }
    bool touches(const Rect& other) const;
    Rect united(const Rect& other) const;
    Rect cutTo(const Rect& other) const;
    Rect grownBy(double margin) const { return {x - margin, y - margin, width + 2 * margin, height + 2 * margin}; }
    bool operator==(const Rect&) const = default;
};

/// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    static Matrix of(double x, double y, double scaleX, double scaleY, double degrees); ///< scale first, then rotation, then move
    Matrix after(const Matrix& first) const;                                            ///< the matrix that does `first`, then this
    Matrix inverse() const; ///< one that can't be turned back gives a matrix that leads to (0, 0)
    Point apply(Point point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    Rect apply(const Rect& rect) const; ///< the upright box around the turned one
    bool operator==(const Matrix&) const = default;
};
