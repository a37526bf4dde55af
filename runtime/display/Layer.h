#pragma once

#include "runtime/display/Cairo.h"

/// Whole pixels of the window, or of another target.
struct PixelBox {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    static PixelBox around(const Rect& rect);  ///< and one more on each side, for smoothed edges
    static PixelBox nearest(const Rect& rect); ///< with each edge at the nearest whole pixel
    static PixelBox within(const Rect& rect);  ///< pixels that it covers fully
    int right() const { return x + width; }
    int bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    int64_t area() const { return isEmpty() ? 0 : int64_t(width) * height; }
    bool touches(const PixelBox& other) const { return !cutTo(other).isEmpty(); }
    PixelBox cutTo(const PixelBox& other) const;
    PixelBox united(const PixelBox& other) const;
    bool contains(const PixelBox& other) const { return other.isEmpty() || cutTo(other) == other; }
    PixelBox movedBy(int right, int down) const { return {x + right, y + down, width, height}; }
    PixelBox grownBy(int margin) const { return {x - margin, y - margin, width + 2 * margin, height + 2 * margin}; }
    bool operator==(const PixelBox&) const = default;
};

/// A transparent sheet over a part of the target, in whose coordinates it is drawn on. Effects change what has been drawn.
class Layer {
public:
    static constexpr int LONGEST_SIDE = 32767; ///< no surface is larger
    explicit Layer(const PixelBox& box);

    const PixelBox& box() const { return _box; }
    size_t bytes() const { return size_t(_box.area()) * 4; }
    Context draw() const { return Context(cairo_create(_surface.get())); }
    cairo_surface_t* surface() const { return _surface.get(); } ///< as a source, it lies where its box is

    void change(const ColourChange& change);
    void apply(const Filter& filter, double scale); ///< `scale`: pixels in a unit of blur and distance
    void cutTo(const Layer& mask);                  ///< leaves as much as the mask is opaque

private:
    template<class Change> void eachPixel(Change change);

    PixelBox _box;
    Surface _surface;
};

// In the units of the filters.
double reachOf(const Filter& filter);    ///< how far away a pixel can matter
double marginOf(const Effects& effects); ///< how far they leave pixels outside of what is drawn
