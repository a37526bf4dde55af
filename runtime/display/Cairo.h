#pragma once

#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <cairo.h>
#include <cmath>
#include <memory>

// What the files that draw have in common.

inline cairo_matrix_t toCairo(const Matrix& m) { return {m.a, m.b, m.c, m.d, m.tx, m.ty}; }
/// Cairo refuses matrices that can't be turned back, and draws nothing more from then on.
inline bool isFlat(const Matrix& m) { return !(std::abs(m.a * m.d - m.b * m.c) > 1e-12); }
inline bool isUpright(const Matrix& m) { return (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0); } ///< it leaves upright boxes upright
inline const Rect& larger(const Rect& one, const Rect& other) { return other.width * other.height > one.width * one.height ? other : one; }
inline double channel(Colour colour, int shift) { return (colour >> shift & 255) / 255.0; }

struct CairoDeleter {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};
using Surface = std::unique_ptr<cairo_surface_t, CairoDeleter>;
using Context = std::unique_ptr<cairo_t, CairoDeleter>;
