#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <memory>
#include <optional>
#include <span>
#include <variant>
#include <vector>

typedef struct _cairo cairo_t;
typedef struct _cairo_pattern cairo_pattern_t;
class Picture;

/// Lines and curves: what surrounds a fill, or carries a line.
class Path {
public:
    Path& moveTo(Point to);
    Path& lineTo(Point to);
    Path& curveTo(Point leaving, Point arriving, Point to); ///< a cubic curve and its two handles
    Path& close();
    Path& rect(const Rect& box, double corner = 0); ///< `corner` is the radius of its corners
    Path& circle(Point centre, double radius);

    bool isEmpty() const { return _steps.empty(); }
    void trace(cairo_t* cairo) const; ///< adds it to the path of a Cairo context
    Rect bounds(const Matrix& matrix) const;
    bool isBox() const; ///< upright, with sharp corners
    /// With a line of that width; the tips of corners that aren't rounded count.
    Rect bounds(const Matrix& matrix, double lineWidth, bool isRounded) const;

private:
    enum class Step : uint8_t { Move, Line, Curve, Close };
    template<class Visitor> void eachStep(Visitor visit) const;

    std::vector<Step> _steps;
    std::vector<Point> _points;
};

/// A gradient or a repeated picture, shared by the shapes that are filled with it.
class Texture final : public Object {
public:
    struct Stop {
        double at; // 0 to 1
        Colour colour;
        double alpha = 1;
    };
    Texture(Point from, Point to, std::span<const Stop> stops, const Matrix& matrix = {});
    Texture(Point centre, double radius, Point focus, std::span<const Stop> stops, const Matrix& matrix = {});
    explicit Texture(const Picture& picture, const Matrix& matrix = {}); ///< without smoothing
    ~Texture() override;

    void use(cairo_t* cairo) const; ///< as the source of what is drawn next

private:
    void setStops(std::span<const Stop> stops, const Matrix& matrix);

    cairo_pattern_t* _gradient = nullptr;
    Ref<const Picture> _picture;
    Matrix _matrix; // back from where the picture is shown
};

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
    int shapeCount() const;
    bool isHitBy(Point point) const;
    void draw(cairo_t* cairo) const;
    void drawMask(cairo_t* cairo) const; ///< every shape opaque, whatever its own look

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
