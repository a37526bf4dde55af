#pragma once

#include "runtime/display/Drawing.h"

class Node;

/// Draws shapes by code. Fill and line count for the shapes that follow. A fill with alpha 0 isn't seen, but takes touches and masks fully.
class Graphics {
public:
    explicit Graphics(Node& node); ///< whom to tell of changes

    Graphics& fill(Colour colour, double alpha = 1);
    Graphics& fill(const Ref<Picture>& picture, const Matrix& matrix = {}); ///< repeated, without smoothing
    Graphics& noFill();
    Graphics& line(double width, Colour colour, double alpha = 1); ///< width 0 is as thin as can be seen
    Graphics& noLine();

    Graphics& rect(double x, double y, double width, double height, double corner = 0); ///< `corner` is the radius of its corners
    Graphics& rect(const Rect& box) { return rect(box.x, box.y, box.width, box.height); }
    Graphics& circle(double x, double y, double radius);
    Graphics& polygon(std::span<const Point> corners);
    Graphics& moveTo(double x, double y);
    Graphics& lineTo(double x, double y); ///< what the lines surround is filled
    void clear();                         ///< fill and line, too

    const Drawing& drawing() const { return _drawing; }

private:
    Graphics& setStyle(std::optional<Paint> fill, std::optional<Line> line);
    Graphics& add(Path path);

    Node& _node;
    Drawing _drawing;
    std::optional<Paint> _fill;
    std::optional<Line> _line;
    Point _pen;
    bool _isDrawingLines = false; // the last shape is the one that `lineTo` goes on with
};
