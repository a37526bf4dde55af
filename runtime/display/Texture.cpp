/*
 * Wraps a Cairo gradient or a picture as a source for filling. Gradients are built once, in the
 * constructor; a picture's surface is fetched at each `use`, since `Picture::free` replaces it.
 * Both need the inverse matrix, because Cairo's patterns map from the drawing back to the pattern.
 */
#include "runtime/display/Texture.h"

#include "runtime/display/Cairo.h"
#include "runtime/display/Picture.h"

Texture::Texture(Point from, Point to, std::span<const Stop> stops, const Matrix& matrix)
    : _gradient(cairo_pattern_create_linear(from.x, from.y, to.x, to.y)) {
    setStops(stops, matrix);
    // Only a linear gradient can be reported as opaque: its end colours go on beyond both points.
    // The other kinds keep false.
    _isOpaque = from != to && !stops.empty() && !isFlat(matrix) &&
                std::all_of(stops.begin(), stops.end(), [](const Stop& stop) { return stop.alpha >= 1; });
}

Texture::Texture(Point centre, double radius, Point focus, std::span<const Stop> stops, const Matrix& matrix)
    : _gradient(cairo_pattern_create_radial(focus.x, focus.y, 0, centre.x, centre.y, radius)) {
    setStops(stops, matrix);
}

Texture::Texture(const Picture& picture, const Matrix& matrix)
    : _picture(&picture), _matrix(isFlat(matrix) ? Matrix() : matrix.inverse()) {}

Texture::~Texture() { cairo_pattern_destroy(_gradient); }

void Texture::setStops(std::span<const Stop> stops, const Matrix& matrix) {
    for (const Stop& stop : stops)
        cairo_pattern_add_color_stop_rgba(_gradient, stop.at, channel(stop.colour, 16), channel(stop.colour, 8), channel(stop.colour, 0),
                                          stop.alpha);
    if (isFlat(matrix)) return; // it fills something without an area
    const cairo_matrix_t back = toCairo(matrix.inverse());
    cairo_pattern_set_matrix(_gradient, &back);
}

void Texture::use(cairo_t* cairo) const {
    if (_gradient) return cairo_set_source(cairo, _gradient);
    cairo_set_source_surface(cairo, _picture->surface(), 0, 0);
    cairo_pattern_t* pattern = cairo_get_source(cairo);
    // First back to picture units, then to surface pixels: at a density of 2, unit 3 is read at 6.
    const cairo_matrix_t back = toCairo(_picture->fromSurface().inverse().after(_matrix));
    cairo_pattern_set_matrix(pattern, &back);
    cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
    cairo_pattern_set_filter(pattern, CAIRO_FILTER_NEAREST);
}
