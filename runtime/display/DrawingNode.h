/*
 * Hands the questions about bounds, hits and drawing on to one shared, constant drawing, so this
 * node can't alter what others show; the pointer is followed unchecked and must not be null.
 */
#pragma once

#include "runtime/display/Drawing.h"
#include "runtime/display/Node.h"

/// Shows a drawing that many nodes can share.
class DrawingNode final : public Node {
public:
    explicit DrawingNode(std::shared_ptr<const Drawing> drawing) : _drawing(std::move(drawing)) {}

    Rect contentBounds(const Matrix& matrix, Outlines outlines) const override {
        return _drawing->bounds(matrix, outlines == Outlines::Count);
    }
    bool contentIsHitBy(Point own) const override { return _drawing->isHitBy(own); }
    void drawContent(cairo_t* cairo) const override { _drawing->draw(cairo); }
    const Drawing* shapes() const override { return _drawing.get(); }

private:
    std::shared_ptr<const Drawing> _drawing;
};
