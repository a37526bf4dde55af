#pragma once

#include "runtime/clips/Stretch.h"
#include "runtime/clips/SvgDocument.h"
#include "runtime/display/Drawing.h"

/// Where an element stands in the clip that is being read, and what it takes over from the groups around it.
struct SvgPlace {
    Matrix matrix;
    double turned = 0; ///< degrees, for telling half a turn from a mirrored scale
    SvgLook look;
    Stretch stretch; ///< of the clip's coordinates

    void enter(const SvgDocument& document, pugi::xml_node element); ///< takes up its transform and look
    Point toClip(Point own) const { return stretch.map(matrix.apply(own)); }
    Rect stretched(const Rect& own) const; ///< in the element's own coordinates still
};

double svgAttribute(pugi::xml_node element, const char* name, double otherwise = 0);
std::string_view svgLink(pugi::xml_node element); ///< what it shows: a file, or a part of this one

/// Where an element's own coordinates begin when it is a child: a rectangle's at its corner, a circle's in its middle.
Point svgOrigin(pugi::xml_node element);

/// A path, rect, circle, ellipse, polygon, polyline or line, in the clip's coordinates.
Drawing::Shape readShape(const SvgDocument& document, pugi::xml_node element, const SvgPlace& place);
