#pragma once

#include "runtime/display/Geometry.h"

#include <cstdint>
#include <memory>
#include <vector>

typedef struct _cairo_surface cairo_surface_t;
class Node;
class Stage;

/// Paints a stage, in a window as in tests. What doesn't change is drawn once and kept as a picture; a still stage is not painted at all.
/// One painter at a time hears of a stage's changes.
class Painter {
public:
    Painter(Stage& stage, int width, int height); ///< the window's size in pixels
    ~Painter();

    void resize(int width, int height);
    /// Brings the window's picture up to date; answers the boxes that were painted again, in pixels. What has moved is painted once more
    /// when it rests, exactly.
    std::vector<Rect> paint();
    cairo_surface_t* surface() const;
    Matrix stageToWindow() const;

    struct Figures {
        uint64_t paintedPixels = 0;
        uint64_t keptBytes = 0;
    };
    Figures figures() const;

    /// Draws a node with its children once, without keeping anything.
    static void drawNode(const Node& node, cairo_surface_t* target, const Matrix& matrix, bool smooth = true);

private:
    class Brush;
    class Changes;
    struct State;
    std::unique_ptr<State> _state;
};
