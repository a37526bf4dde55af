#include "runtime/display/PictureNode.h"

#include "runtime/display/Cairo.h"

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
    cairo_set_source_surface(cairo, _picture->surface(), 0, 0);
    cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD); // sharp edges at any scale
    const bool isSmooth = cairo_get_antialias(cairo) != CAIRO_ANTIALIAS_NONE;
    cairo_pattern_set_filter(cairo_get_source(cairo), isSmooth ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_NEAREST);
    cairo_rectangle(cairo, 0, 0, box.width, box.height);
    cairo_fill(cairo);
}
