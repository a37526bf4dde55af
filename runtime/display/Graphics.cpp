/*
 * Collects shapes in a drawing, each with the fill and line that are set when it is added, and
 * tells the node when its look changes. Successive calls of lineTo extend one shape, until a new
 * style, another shape or moveTo ends it.
 */
#include "runtime/display/Graphics.h"

#include "runtime/display/Node.h"
#include "runtime/display/Picture.h"

Graphics::Graphics(Node& node) : _node(node) {}

Graphics& Graphics::fill(Colour colour, double alpha) { return setStyle(Paint{colour, float(alpha)}, _line); }

Graphics& Graphics::fill(const Ref<Picture>& picture, const Matrix& matrix) {
    return setStyle(Paint{0, 1, make<Texture>(*picture, matrix)}, _line);
}

Graphics& Graphics::noFill() { return setStyle({}, _line); }

Graphics& Graphics::line(double width, Colour colour, double alpha) { return setStyle(_fill, Line{{colour, float(alpha)}, width}); }

Graphics& Graphics::noLine() { return setStyle(_fill, {}); }

Graphics& Graphics::rect(double x, double y, double width, double height, double corner) {
    return add(std::move(Path().rect({x, y, width, height}, corner)));
}

Graphics& Graphics::circle(double x, double y, double radius) { return add(std::move(Path().circle({x, y}, radius))); }

Graphics& Graphics::polygon(std::span<const Point> corners) { return add(std::move(Path().lines(corners).close())); }

Graphics& Graphics::moveTo(double x, double y) {
    _pen = {x, y};
    _isDrawingLines = false;
    return *this;
}

Graphics& Graphics::lineTo(double x, double y) {
    // The pen is moved by moveTo, lineTo and clear alone, so lines after a rect or circle start
    // where the pen was before it.
    if (!_isDrawingLines) add(std::move(Path().moveTo(_pen)));
    // Has to follow add, which resets it.
    _isDrawingLines = true;
    _pen = {x, y};
    _drawing.extendLine(_pen);
    _node.changed(Node::Change::Look);
    return *this;
}

void Graphics::clear() {
    _drawing.clear();
    _pen = {};
    // This also ends the running lines: the next lineTo must add a shape, as none is left to
    // extend.
    setStyle({}, {});
    _node.changed(Node::Change::Look);
}

Graphics& Graphics::setStyle(std::optional<Paint> fill, std::optional<Line> line) {
    _fill = std::move(fill);
    _line = std::move(line);
    // A shape has a single style, so the next lineTo starts another one at the pen.
    _isDrawingLines = false;
    return *this;
}

Graphics& Graphics::add(Path path) {
    _drawing.add(Drawing::Shape{std::move(path), _fill, _line});
    _isDrawingLines = false;
    _node.changed(Node::Change::Look);
    return *this;
}
