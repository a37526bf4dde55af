#pragma once

#include "runtime/display/PaintedNode.h"
#include "runtime/display/Painter.h"

class Container;

/// Finds out which boxes of the window have to be painted again, and brings up to date what the painter remembers of nodes.
class Painter::Changes {
public:
    Changes(const PixelBox& window, double scale, uint32_t time) : _window(window), _scale(scale), _time(time) {}

    void search(const Node& stage, const Matrix& toWindow, const PixelBox& visible);
    void add(PixelBox box);
    const std::vector<PixelBox>& boxes() const { return _boxes; }

private:
    /// Where a node is shown.
    struct Place {
        Matrix matrix;
        PixelBox visible; // what masks leave of the window
        bool isCovered;   // all of it is painted again anyway
    };
    static uint32_t takeChanges(const Node& node);
    static void forget(const Node& node);
    bool visit(const Node& node, const Place& place);
    void visitChildren(const Container& container, PaintedNode& painted, const Place& place, size_t first);
    void add(const Ink& ink, const Place& place);
    void dropCovered(size_t first, size_t end, const PixelBox& cover);

    PixelBox _window;
    double _scale;
    uint32_t _time;
    std::vector<PixelBox> _found; // from the back to the front
    std::vector<PixelBox> _boxes;
};
