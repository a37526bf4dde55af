#include "runtime/display/PictureNode.h"

#include "runtime/display/Cairo.h"

namespace {
constexpr double SAME_SCALE = 1e-3; // more would show over the width of a picture

/// Pictures that are shown pixel by pixel go to whole pixels: between them, texts would blur.
void goToWholePixels(cairo_matrix_t& matrix) {
    const double difference = std::max({std::abs(matrix.xx - 1), std::abs(matrix.yy - 1), std::abs(matrix.xy), std::abs(matrix.yx)});
    if (difference > SAME_SCALE) return;
    cairo_matrix_init_translate(&matrix, std::round(matrix.x0), std::round(matrix.y0));
}

/// The best filter takes 20 times as long. It pays where pixels would be left out, as what is drawn here is mostly kept.
cairo_filter_t filterFor(const cairo_matrix_t& matrix, cairo_antialias_t antialias) {
    if (antialias == CAIRO_ANTIALIAS_NONE) return CAIRO_FILTER_NEAREST;
    return std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx) < 0.25 ? CAIRO_FILTER_GOOD : CAIRO_FILTER_BILINEAR;
}
} // namespace

PictureNode::PictureNode(Ref<Picture> picture) { setPicture(std::move(picture)); }

PictureNode::~PictureNode() {
    if (_picture) std::erase(_picture->_shownBy, this);
}

void PictureNode::setPicture(Ref<Picture> picture) {
    if (picture == _picture) return;
    if (_picture) std::erase(_picture->_shownBy, this);
    _picture = std::move(picture);
    if (_picture) _picture->_shownBy.push_back(this);
    changed(Change::Look);
}

Rect PictureNode::contentBounds(const Matrix& matrix, Outlines) const {
    if (!_picture || _picture->width() == 0 || _picture->height() == 0) return {};
    return matrix.apply(Rect{0, 0, double(_picture->width()), double(_picture->height())});
}

bool PictureNode::contentIsHitBy(Point own) const { return ownBounds().contains(own); }

void PictureNode::drawContent(cairo_t* cairo) const {
    const Rect box = ownBounds();
    if (box.isEmpty()) return;
    const Matrix toPixels = _picture->fromSurface().inverse();
    const cairo_matrix_t fromPixels = toCairo(_picture->fromSurface());
    cairo_matrix_t matrix;
    cairo_transform(cairo, &fromPixels);
    cairo_get_matrix(cairo, &matrix);
    goToWholePixels(matrix);
    cairo_set_matrix(cairo, &matrix);
    cairo_set_source_surface(cairo, _picture->surface(), 0, 0);
    cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD); // sharp edges at any scale
    cairo_pattern_set_filter(cairo_get_source(cairo), filterFor(matrix, cairo_get_antialias(cairo)));
    cairo_rectangle(cairo, 0, 0, box.width * toPixels.a, box.height * toPixels.d);
    cairo_fill(cairo);
}
