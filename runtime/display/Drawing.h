#pragma once

#include "runtime/display/Path.h"
#include "runtime/display/Texture.h"

#include <memory>
#include <optional>
#include <variant>

/// What a shape is filled or outlined with: a colour, or a texture in its place.
struct Paint {
    Colour colour = 0;
    float alpha = 1;
    Ref<const Texture> texture;
};

struct Line {
    Paint paint;
    double width = 1; ///< 0 is as thin as can be seen at any scale
    bool hasRoundEnds = true;
    bool hasRoundCorners = true;
};

/// Shapes that can be drawn again and again, be it those that code draws or those of a designed clip. Once finished, many nodes can share
/// one. Fully transparent shapes count in its bounds, take hits and mask.
class Drawing {
public:
    struct Shape {
        Path path;
        std::optional<Paint> fill;
        std::optional<Line> line;
        bool isEvenOdd = false; ///< where it crosses itself, every second area is a hole
    };
    struct Group; ///< a drawing within this one

    void add(Shape shape);
    void add(Group group);
    void clear();
    bool isEmpty() const { return _parts.empty(); }
    void extendLine(Point to); ///< the last shape goes on to there

    Rect bounds(const Matrix& matrix, bool withOutlines) const;
    std::optional<Rect> asBox() const; ///< when it is nothing but a filled rectangle
    Rect opaqueBox() const;            ///< the largest upright rectangle in it that nothing shines through
    int shapeCount() const;
    bool isHitBy(Point point) const;
    void draw(cairo_t* cairo) const;
    bool drawFaded(cairo_t* cairo, double alpha) const; ///< only a single area of one colour; answers whether it is that
    void drawMask(cairo_t* cairo) const;                ///< every shape opaque, whatever its own look

private:
    using Part = std::variant<Shape, std::unique_ptr<Group>>;
    std::vector<Part> _parts;
    mutable std::optional<Rect> _bounds; // untransformed, with outlines
};

struct Drawing::Group {
    Drawing content;
    Matrix matrix;
    double alpha = 1;
    Path clip; ///< none leaves everything; in the group's own coordinates
};
