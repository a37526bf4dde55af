#pragma once

#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <string_view>
#include <vector>

// What the attributes of a drawing say. Whatever can't be read throws a runtime_error that quotes it.

double svgNumber(std::string_view text); ///< "px" may follow
std::vector<double> svgNumbers(std::string_view text);
Colour svgColour(std::string_view text); ///< #RGB or #RRGGBB

struct SvgTransform {
    Matrix matrix;
    double turned = 0; ///< degrees; a matrix alone can't tell half a turn from a mirrored scale
};
SvgTransform svgTransform(std::string_view text);

/// A step of an outline, in absolute coordinates; only curves have all three points, two handles and their end.
struct OutlineStep {
    enum class Kind : uint8_t { Move, Line, Curve, Close } kind;
    Point to;
    Point leaving;
    Point arriving;
};
using Outline = std::vector<OutlineStep>;
Outline svgPath(std::string_view data);
Outline svgRect(const Rect& box, double radius);
Outline svgEllipse(Point centre, double radiusX, double radiusY);
Outline svgPolygon(std::string_view points, bool isClosed);
