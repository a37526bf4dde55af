#pragma once

#include "runtime/display/Effects.h"
#include "runtime/display/Path.h"

#include <string_view>

// What the attributes of a drawing say. Whatever can't be read throws a runtime_error that quotes it.

double svgNumber(std::string_view text); ///< "px" may follow
std::vector<double> svgNumbers(std::string_view text);
Colour svgColour(std::string_view text); ///< #RGB or #RRGGBB

struct SvgTransform {
    Matrix matrix;
    double turned = 0; ///< degrees; a matrix alone can't tell half a turn from a mirrored scale
};
SvgTransform svgTransform(std::string_view text);

Path svgPath(std::string_view data);
Path svgPolygon(std::string_view points, bool isClosed);
