#pragma once

#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <memory>
#include <span>

typedef struct _cairo cairo_t;
class Node;
class Picture;
template<class T> class Ref;

/// Draws shapes by code. Fill and line count for the shapes that follow. A fill with alpha 0 isn't seen, but takes touches and masks fully.
class Graphics {
public:
    explicit Graphics(Node& node); ///< whom to tell of changes
    ~Graphics();

    Graphics& fill(Colour colour, double alpha = 1);
    Graphics& fill(const Ref<Picture>& picture, const Matrix& matrix = {}); ///< repeated, without smoothing
    Graphics& noFill();
    Graphics& line(double width, Colour colour, double alpha = 1);
    Graphics& noLine();

    Graphics& rect(double x, double y, double width, double height, double corner = 0);
    Graphics& rect(const Rect& box) { return rect(box.x, box.y, box.width, box.height); }
    Graphics& circle(double x, double y, double radius);
    Graphics& polygon(std::span<const Point> corners);
    Graphics& moveTo(double x, double y);
    Graphics& lineTo(double x, double y);
    void clear();
    bool isEmpty() const;

    Rect bounds(const Matrix& matrix, bool withOutlines) const;
    bool isHitBy(Point point) const;
    void draw(cairo_t* cairo) const;

private:
    struct Step;
    Node& _node;
    std::vector<Step> _steps;
};
