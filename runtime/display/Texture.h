#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <span>

typedef struct _cairo cairo_t;
typedef struct _cairo_pattern cairo_pattern_t;
class Picture;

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

    void use(cairo_t* cairo) const;             ///< as the source of what is drawn next
    bool isOpaque() const { return _isOpaque; } ///< certainly, and everywhere

private:
    void setStops(std::span<const Stop> stops, const Matrix& matrix);

    cairo_pattern_t* _gradient = nullptr;
    Ref<const Picture> _picture;
    Matrix _matrix; // back from where the picture is shown
    bool _isOpaque = false;
};
