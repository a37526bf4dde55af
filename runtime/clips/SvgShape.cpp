/*
 * Turns one drawing element into a Drawing::Shape in the clip's coordinates. An SvgPlace gathers
 * matrix, turn and look as enter is called from the outermost group inwards, and readShape then
 * uses the result. It first builds the path in the element's own coordinates and maps it through
 * the matrix and then the stretch. Fill and stroke come after that, because a gradient may be laid
 * out over the bounds of the finished path.
 */
#include "runtime/clips/SvgShape.h"

#include "runtime/clips/SvgValues.h"

namespace {
using Element = pugi::xml_node;

/// A share of something: "50%" or ".5".
double share(Element element, const char* name, double otherwise) {
    // Both "50%" and ".5" give 0.5. A missing or empty attribute gives `otherwise`; values beyond
    // 0 to 1 aren't clamped here.
    const std::string_view text = element.attribute(name).value();
    if (text.empty()) return otherwise;
    return text.ends_with('%') ? svgNumber(text.substr(0, text.size() - 1)) / 100 : svgNumber(text);
}

/// In the element's own coordinates.
Path writtenPath(Element element) {
    // A rect without rx takes its ry for the corners, and other missing lengths count as 0. An
    // element of another kind throws, which SvgDocument::within can tie to the element.
    const std::string_view kind = element.name();
    const auto value = [&](const char* name) { return svgAttribute(element, name); };
    Path path;
    if (kind == "path")
        path = svgPath(element.attribute("d").value());
    else if (kind == "rect")
        path.rect({value("x"), value("y"), value("width"), value("height")}, svgAttribute(element, "rx", value("ry")));
    else if (kind == "circle")
        path.circle(svgOrigin(element), value("r"));
    else if (kind == "ellipse")
        path.ellipse(svgOrigin(element), value("rx"), value("ry"));
    else if (kind == "polygon" || kind == "polyline")
        path = svgPolygon(element.attribute("points").value(), kind == "polygon");
    else if (kind == "line")
        path.moveTo({value("x1"), value("y1")}).lineTo({value("x2"), value("y2")});
    else
        throw std::runtime_error("clips know no <" + std::string(kind) + '>');
    return path;
}

Path pathOf(Element element, const SvgPlace& place) {
    Path path = writtenPath(element);
    const std::string_view kind = element.name();
    if (kind != "circle" && kind != "ellipse") {
        path.map([&](Point own) { return place.toClip(own); });
        return path;
    }
    // A bolt stays round in a wide panel: it moves as a whole.
    const Point middle = place.matrix.apply(svgOrigin(element));
    // Just the middle goes through the stretch, and the other points follow by the same distance.
    // If the middle moves from (10, 10) to (30, 10), each point moves 20 to the right and the
    // radius stays.
    const Point movedMiddle = place.stretch.map(middle);
    path.map([&](Point own) {
        const Point point = place.matrix.apply(own);
        return Point{point.x + movedMiddle.x - middle.x, point.y + movedMiddle.y - middle.y};
    });
    return path;
}

// `box` is the painted path's bounds in the clip's coordinates; `user` is the element's matrix.
// One of the two places the gradient.
Ref<const Texture> gradient(const SvgDocument& document, Element element, const Matrix& user, const Rect& box) {
    std::vector<Texture::Stop> stops;
    for (const Element stop : element.children("stop")) {
        const auto opacity = document.property(stop, "stop-opacity");
        stops.push_back(
            {share(stop, "offset", 0), svgColour(document.property(stop, "stop-color")), opacity.empty() ? 1 : svgNumber(opacity)});
    }
    // A missing attribute reads as "", so the box is the default. Then 0 to 1 spans the box: with
    // x 20 and width 100, an offset of 0.5 lands at 70. The gradient's own transform acts before
    // that.
    const bool isInBox = element.attribute("gradientUnits").value() != std::string_view("userSpaceOnUse");
    const Matrix matrix = (isInBox ? Matrix{box.width, 0, 0, box.height, box.x, box.y} : user)
                              .after(svgTransform(element.attribute("gradientTransform").value()).matrix);
    const auto point = [&](const char* x, const char* y, Point otherwise) {
        return Point{share(element, x, otherwise.x), share(element, y, otherwise.y)};
    };
    // Without coordinates the gradient runs from the left edge to the right one. Whatever isn't a
    // linearGradient is read as a radial one.
    if (element.name() == std::string_view("linearGradient"))
        return make<Texture>(point("x1", "y1", {0, 0}), point("x2", "y2", {1, 0}), stops, matrix);
    const Point centre = point("cx", "cy", {0.5, 0.5});
    // A missing fx or fy falls back to the centre's coordinate, each for itself.
    return make<Texture>(centre, share(element, "r", 0.5), point("fx", "fy", centre), stops, matrix);
}

// Nothing is returned for "none", so the shape goes without that fill or line. The opacity is kept
// beside the colour or texture, not mixed into it.
std::optional<Paint> paintOf(const SvgDocument& document, Element element, const SvgPlace& place, SvgLook::Property which,
                             SvgLook::Property opacity, const Path& path) {
    const std::string_view text = place.look[which];
    if (text == "none") return {};
    Paint paint{0, float(place.look.number(opacity)), {}};
    if (text.starts_with("url("))
        paint.texture = gradient(document, document.find(text, element), place.matrix, path.bounds({}));
    else
        paint.colour = svgColour(text);
    return paint;
}
} // namespace

void SvgPlace::enter(const SvgDocument& document, Element element) {
    const SvgTransform transform = svgTransform(element.attribute("transform").value());
    // The element's own transform acts on a point first, then those of the groups around it.
    // Entering a child before its parent would swap them.
    matrix = matrix.after(transform.matrix);
    turned += transform.turned;
    look = look.inside(document, element);
}

// Two opposite corners go out to the clip, through the stretch, and back through the inverse
// matrix. With a scale of 2, a width of 10 covers 20 in the clip; if the stretch makes that 50,
// the result is 25.
Rect SvgPlace::stretched(const Rect& own) const {
    const Matrix back = matrix.inverse();
    const Point near = back.apply(toClip({own.x, own.y}));
    const Point far = back.apply(toClip({own.right(), own.bottom()}));
    return {near.x, near.y, far.x - near.x, far.y - near.y};
}

// `otherwise` stands in for an absent attribute. One that is there but unreadable throws from
// svgNumber.
double svgAttribute(Element element, const char* name, double otherwise) {
    const auto attribute = element.attribute(name);
    return attribute ? svgNumber(attribute.value()) : otherwise;
}

// A plain href wins over xlink:href. The view points into the document's memory, so it mustn't
// outlive the document.
std::string_view svgLink(Element element) {
    return element.attribute("href") ? element.attribute("href").value() : element.attribute("xlink:href").value();
}

Point svgOrigin(Element element) {
    const std::string_view kind = element.name();
    if (kind == "rect") return {svgAttribute(element, "x"), svgAttribute(element, "y")};
    if (kind == "circle" || kind == "ellipse") return {svgAttribute(element, "cx"), svgAttribute(element, "cy")};
    return {};
}

Drawing::Shape readShape(const SvgDocument& document, Element element, const SvgPlace& place) {
    const SvgLook& look = place.look;
    Drawing::Shape shape{pathOf(element, place), {}, {}, look.is(SvgLook::FILL_RULE, "evenodd")};
    shape.fill = paintOf(document, element, place, SvgLook::FILL, SvgLook::FILL_OPACITY, shape.path);
    if (auto paint = paintOf(document, element, place, SvgLook::STROKE, SvgLook::STROKE_OPACITY, shape.path)) {
        const Matrix& m = place.matrix;
        // A line has one width, so an uneven scale is averaged by area: scale(2, 8) gives the root
        // of 16, and a stroke width of 1.5 becomes 6. The stretch has no part in it, so lines
        // don't thicken in a wide panel.
        const double scale = std::sqrt(std::abs(m.a * m.d - m.b * m.c));
        shape.line = Line{std::move(*paint), scale * look.number(SvgLook::STROKE_WIDTH), look.is(SvgLook::STROKE_LINECAP, "round"),
                          look.is(SvgLook::STROKE_LINEJOIN, "round")};
    }
    return shape;
}
