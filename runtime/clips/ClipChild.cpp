/*
 * Turns one element of a clip file into a child of a design: a text field, or an instance of
 * another clip, with its pose and effects. `readText` and `readInstance` first work out the box in
 * the stretched clip, then pass a place without stretch to `setPose`, which splits the matrix into
 * position, scale and rotation. What a child can't express, such as a slant or an unknown filter,
 * ends in an exception.
 */
#include "runtime/clips/ClipChild.h"

#include "runtime/base/Words.h"
#include "runtime/clips/ClipFrames.h"
#include "runtime/clips/Library.h"
#include "runtime/clips/SvgValues.h"
#include "runtime/text/Fonts.h"

namespace {
using Element = pugi::xml_node;
constexpr double TEXT_MARGIN = 2; // between a text field's box and its letters

/// Takes a matrix apart, so that the program can turn and scale the child.
Pose poseOf(const Matrix& matrix, double turned) {
    // Each try turns the matrix back by an angle and checks that nothing but scale is left. The
    // given angle goes first, because the matrix alone is ambiguous: a child mirrored from left to
    // right, with a = -1 and d = 1, keeps rotation 0 and scale -1, 1, where the angle from `atan2`
    // would make it 180 and 1, -1. X and Y are left to the caller.
    Pose pose;
    const auto take = [&](double degrees) {
        const Matrix scale = Matrix::of(0, 0, 1, 1, -degrees).after(matrix);
        pose[Pose::ROTATION] = degrees;
        pose[Pose::SCALE_X] = scale.a;
        pose[Pose::SCALE_Y] = scale.d;
        return std::abs(scale.b) + std::abs(scale.c) <= 1e-6 * (std::abs(scale.a) + std::abs(scale.d));
    };
    if (!take(turned) && !take(std::atan2(matrix.b, matrix.a) * 180 / M_PI)) throw std::runtime_error("a child can't be slanted");
    return pose;
}

Matrix matrixOf(const Pose& pose) {
    return Matrix::of(pose[Pose::X], pose[Pose::Y], pose[Pose::SCALE_X], pose[Pose::SCALE_Y], pose[Pose::ROTATION]);
}

/// Rows are written as one <tspan> each.
std::string writtenText(Element element) {
    std::string text;
    for (const Element part : element.children()) {
        // A row's break goes before it, and not while the text is still empty: rows "A" and "B"
        // become "A\nB". An empty row in the middle is kept, one at the very beginning isn't.
        if (!text.empty() && part.type() == pugi::node_element) text += '\n';
        text += part.type() == pugi::node_element ? part.text().get() : part.value();
    }
    return text;
}

TextFormat formatOf(const SvgLook& look, const Fonts::Font& font) {
    TextFormat format;
    format.font = font.name;
    format.size = look.number(SvgLook::FONT_SIZE);
    format.colour = svgColour(look[SvgLook::FILL]);
    // A font that is as heavy as the look asks for isn't made bolder on top.
    format.bold = look.fontWeight() > font.weight;
    format.align = look.is(SvgLook::TEXT_ANCHOR, "middle") ? Align::Centre
                   : look.is(SvgLook::TEXT_ANCHOR, "end")  ? Align::Right
                                                           : Align::Left;
    return format;
}
} // namespace

Stretch setPose(ClipDesign::Child& child, const SvgPlace& place, Point origin) {
    // The origin is moved first and the element's matrix applied after it, so the origin is in the
    // element's own coordinates.
    const Matrix matrix = place.matrix.after({1, 0, 0, 1, origin.x, origin.y});
    const Point moved = place.toClip(origin);
    child.pose = poseOf(matrix, place.turned);
    child.pose[Pose::X] = moved.x;
    child.pose[Pose::Y] = moved.y;
    // The pose needs its X and Y by now, since the matrix made from it is compared with the
    // written one.
    return place.stretch.inside(matrix, matrixOf(child.pose));
}

void readText(Element element, const SvgPlace& place, ClipDesign::Child& child) {
    const Fonts::Font& font = Fonts::ours().named(place.look[SvgLook::FONT_FAMILY]);
    ClipDesign::Text text;
    text.text = writtenText(element);
    text.format = formatOf(place.look, font);

    const RowRoom room = font.room.scaled(*text.format.size);
    const double rows = svgAttribute(element, "data-rows", 1);
    const double width = svgAttribute(element, "data-width");
    // In SVG, x is the point the text is anchored to, while a field begins at its left edge. With
    // a width of 100 the edge lies 2, 50 or 98 before that point, for left, centre and right.
    const double left = text.format.align == Align::Centre  ? width / 2
                        : text.format.align == Align::Right ? width - TEXT_MARGIN
                                                            : TEXT_MARGIN;
    const double height = rows * room.height() + 2 * TEXT_MARGIN;
    // The written y is the baseline of the first row, so the top of the box lies higher by the
    // room above the letters and the margin.
    const Point corner{svgAttribute(element, "x") - left, svgAttribute(element, "y") - room.above - TEXT_MARGIN};
    // In a stretched template the box grows to the sides, and stays as high around its middle.
    const Rect middle = place.stretched({corner.x, corner.y + height / 2, width, 0});
    SvgPlace unstretched = place;
    // `middle` is stretched already; with the stretch left in, it would count twice.
    unstretched.stretch = {};
    setPose(child, unstretched, {middle.x, middle.y - height / 2});
    text.wraps = rows > 1;
    text.width = child.pose[Pose::WIDTH] = middle.width;
    text.height = child.pose[Pose::HEIGHT] = height;
    child.what = std::move(text);
}

void readInstance(Element element, const SvgPlace& place, ClipDesign::Child& child) {
    std::string_view file = svgLink(element);
    // Without a slash, `npos` + 1 is 0 and the whole link stays. "a/button.svg" leads to the
    // design "button".
    file.remove_prefix(file.find_last_of('/') + 1);
    const std::string_view name = upTo('.', file);
    const Rect own = findDesign(name)->box;
    double width = svgAttribute(element, "width"), height = svgAttribute(element, "height");
    // A missing size follows from the other one in the clip's own proportions: a clip of 100 by 50
    // with height 100 gets width 200. Width is settled first, so with both missing the next line
    // arrives at the clip's own height.
    if (width <= 0) width = height > 0 && own.height > 0 ? own.width * height / own.height : own.width;
    if (height <= 0) height = own.width > 0 ? own.height * width / own.width : own.height;
    const Rect box = place.stretched({svgAttribute(element, "x"), svgAttribute(element, "y"), width, height});

    // Asked for again with the size it shall fill, as a template can be had in any. The scale is
    // measured against the box of this design, which may differ from `own`.
    const auto design = findDesign(name, Size{box.width, box.height});
    double scaleX = design->box.width > 0 ? box.width / design->box.width : 1;
    double scaleY = design->box.height > 0 ? box.height / design->box.height : 1;
    // Unless the file says "none", the smaller scale serves both directions, so the clip keeps its
    // proportions and fits inside the box.
    if (element.attribute("preserveAspectRatio").value() != std::string_view("none")) scaleX = scaleY = std::min(scaleX, scaleY);
    SvgPlace fitted = place;
    fitted.stretch = {};
    // What is left of the box is shared equally by both sides: a design of 50 by 50 in a box of
    // 200 by 100 gets scale 2 and moves 50 to the right. The scaled `own.x` and `own.y` are taken
    // off because a clip's box needn't begin at 0, 0.
    fitted.matrix = place.matrix.after({scaleX, 0, 0, scaleY, box.x + (box.width - design->box.width * scaleX) / 2 - own.x * scaleX,
                                        box.y + (box.height - design->box.height * scaleY) / 2 - own.y * scaleY});
    setPose(child, fitted, {});
    setDesign(child, element, design);
}

void setDesign(ClipDesign::Child& child, Element element, const Ref<const ClipDesign>& design) {
    // The design must be complete here, since its labels and number of frames decide which names
    // are valid. Without the attribute the child keeps its start frame.
    if (const auto frame = element.attribute("data-frame")) child.startFrame = readFrame(frame.value(), *design);
    child.what = design;
}

Effects readEffects(const SvgDocument& document, Element element) {
    Effects effects;
    const auto blend = document.property(element, "mix-blend-mode");
    if (blend == "overlay")
        effects.blend = Blend::Overlay;
    else if (!blend.empty() && blend != "normal")
        throw std::runtime_error("clips blend as \"normal\" or \"overlay\" only");
    const auto filter = document.property(element, "filter");
    if (filter.empty() || filter == "none") return effects;
    constexpr std::string_view shadow = "drop-shadow(";
    // The limit keeps `substr` from throwing when the filter is shorter than the prefix, which is
    // itself checked on the next line. Words are parted by blanks, so a colour written with blanks
    // makes more than four and is refused.
    const auto parts = words(filter.substr(std::min(shadow.size(), filter.size()), filter.find(')') - shadow.size()));
    if (!filter.starts_with(shadow) || parts.size() != 4) throw std::runtime_error("the only filter is drop-shadow(X Y BLUR COLOUR)");
    const Point away{svgNumber(parts[0]), svgNumber(parts[1])};
    const double distance = std::hypot(away.x, away.y), blur = 2 * svgNumber(parts[2]);
    const Colour colour = svgColour(parts[3]);
    constexpr double FIRM = 12; // an outline, and not a glow
    // Without a distance there is no direction, so the shadow becomes a glow around the shape.
    // Otherwise X and Y become a length and an angle: 3 and 4 give 5 at about 53 degrees.
    effects.filters.push_back(distance == 0 ? Filter::glow(colour, 1, blur, blur, FIRM)
                                            : Filter::shadow(distance, std::atan2(away.y, away.x) * 180 / M_PI, colour, 1, blur));
    return effects;
}
