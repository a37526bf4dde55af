#pragma once

#include "runtime/display/Geometry.h"

/// Draws a template out to another size: what lies near its edges keeps its form, what lies between is stretched.
class Stretch {
public:
    struct Margins {
        double left = 0;
        double top = 0;
        double right = 0;
        double bottom = 0;
    };

    Stretch() = default; ///< leaves everything as it is
    Stretch(const Rect& box, const Margins& margins, Size wanted);

    Point map(Point point) const;
    /// The same for the coordinates of a child, which stands at `matrix`; `moved` is where it stands afterwards.
    Stretch inside(const Matrix& matrix, const Matrix& moved) const;

private:
    struct Axis {
        double begin = 0;
        double end = 0;
        double near = 0; // the margins
        double far = 0;
        double grown = 0;

        double map(double value) const;
    };

    bool _isActive = false;
    Axis _x;
    Axis _y;
    Matrix _toTemplate;    // from a child's coordinates
    Matrix _fromStretched; // back into them
};
