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
    Picture(int width, int height);                  ///< transparent
    explicit Picture(std::span<const uint8_t> file); ///< a PNG file's bytes; damaged ones are an error
    ~Picture() override;

    int width() const;
    int height() const;
    uint32_t pixel(int x, int y) const; ///< 0xAARRGGBB, not premultiplied; 0 outside
    void clear();
    void free(); ///< gives the memory back; whoever shows it shows nothing from then on

    /// Draws a node with its children in its own coordinates: its own place, alpha, colours and blending are ignored, what lies left of or
    /// above the origin is cut. Later changes of the node don't show.
    void draw(const Node& node, const Matrix& matrix = {}, bool smooth = true);

    std::vector<uint8_t> png() const;
    void save(const std::filesystem::path& file) const;

    cairo_surface_t* surface() const { return _surface; }

private:
    friend class PictureNode;
    void changed();

    cairo_surface_t* _surface;
    std::vector<PictureNode*> _shownBy;
};
