#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Geometry.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <vector>

typedef struct _cairo_surface cairo_surface_t;
class Node;
class PictureNode;

/// Pixels that many nodes can show.
class Picture final : public Object {
public:
    Picture(int width, int height); ///< transparent
    static constexpr int MOST_PIXELS = 8192 * 8192;
    explicit Picture(std::span<const uint8_t> file, int mostPixels = MOST_PIXELS); ///< PNG or JPEG; damaged or larger ones are an error
    ~Picture() override;

    int width() const { return _width; }
    int height() const { return _height; }
    uint32_t pixel(int x, int y) const; ///< 0xAARRGGBB, not premultiplied; 0 outside
    void clear();
    void free(); ///< gives the memory back; whoever shows it shows nothing from then on

    /// Draws a node with its children in its own coordinates: its own place, alpha, colours and blending are ignored, what lies left of or
    /// above the origin is cut. Later changes of the node don't show.
    void draw(const Node& node, const Matrix& matrix = {}, bool smooth = true);

    std::vector<uint8_t> png() const;
    void save(const std::filesystem::path& file) const;

    // New pictures hold as many pixels as the window shows, so that texts drawn into them stay as sharp as others. Nobody else notices.
    static void setDensity(double windowPixels); ///< for each pixel of a picture, at least 1
    static double density();
    cairo_surface_t* surface() const { return _surface; }
    Matrix fromSurface() const { return {1 / _density, 0, 0, 1 / _density}; }

private:
    friend class PictureNode;
    void changed();

    double _density = 1;
    cairo_surface_t* _surface;
    int _width;
    int _height;
    std::vector<PictureNode*> _shownBy;
};
