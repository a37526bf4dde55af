/*
 * Walks the elements of an SVG text and builds a tree of designs from them. For each element,
 * readElement chooses between a child of its own (readChild), a transparent or clipped drawing
 * (readGroup) and plain shapes that join the design around it (readInside). A Place is handed down
 * by copy, so what an element changes reaches its content but not its siblings. Parts and children
 * are added in file order, which is also the order in which they lie on each other. The counters
 * for elements and depth run through the whole reading, so a Reader serves one file.
 */
#include "runtime/clips/ClipReader.h"

#include "runtime/clips/ClipChild.h"
#include "runtime/clips/ClipFrames.h"
#include "runtime/clips/SvgValues.h"
#include "runtime/display/Clip.h"

namespace {
using Element = pugi::xml_node;
constexpr int MOST_ELEMENTS = 20'000; // <use> could multiply them without end, and
constexpr int DEEPEST = 100;          // put them into themselves

struct Place : SvgPlace {
    FrameSet on;
};

/// Reads one file. Groups without an id are no more than a way to write: what they hold belongs to the clip around them.
class Reader {
public:
    Reader(std::string_view name, std::string_view svg) : _name(name), _document(name, svg) {}

    Ref<const ClipDesign> read(std::optional<Size> size) {
        const Element root = _document.root();
        return _document.within(root, [&] {
            const auto design = make<ClipDesign>();
            design->name = _name;
            checkData(root);
            Place place;
            // The root doesn't pass through readElement, so the look that it hands down is taken
            // up here.
            place.look = place.look.inside(_document, root);
            readBox(root, size, *design, place.stretch);
            // Set before readClip, so that a data-class at the root can still replace the class
            // found by name.
            design->programClass = ClipClassBase::find(_name);
            readClip(root, *design, place);
            return design;
        });
    }

private:
    // Takes the box from a viewBox of four numbers, otherwise from width and height at 0, 0.
    // Numbers in data-stretch make the design a template, and one number stands for all sides,
    // four for left, top, right and bottom. Without them a wanted size has no effect.
    void readBox(Element root, std::optional<Size> size, ClipDesign& design, Stretch& stretch) const {
        const auto view = svgNumbers(root.attribute("viewBox").value());
        design.box = view.size() == 4 ? Rect{view[0], view[1], view[2], view[3]}
                                      : Rect{0, 0, svgAttribute(root, "width"), svgAttribute(root, "height")};
        const auto margins = svgNumbers(root.attribute("data-stretch").value());
        design.isTemplate = !margins.empty();
        if (!size || margins.empty()) return;
        if (margins.size() != 1 && margins.size() != 4) throw std::runtime_error("data-stretch has one number or four");
        const auto margin = [&](size_t side) { return margins.size() == 1 ? margins[0] : margins[side]; };
        // Needs the box as it is drawn, so it comes before the new size is put in: a box 100 wide
        // and a wanted width of 200 give a growth of 100, which would be 0 the other way round.
        stretch = Stretch(design.box, {margin(0), margin(1), margin(2), margin(3)}, *size);
        design.box.width = size->width;
        design.box.height = size->height;
    }

    // The timeline has to come before the content, because data-on and data-keys inside are read
    // against the frames and labels of the design.
    void readClip(Element element, ClipDesign& design, const Place& place) {
        readClass(element, design);
        readTimeline(element, design);
        readContent(element, design, place);
    }

    /// A class that this program doesn't have, as in tools, is no error: whoever binds the child will say what it lacks.
    static void readClass(Element element, ClipDesign& design) {
        if (const auto name = element.attribute("data-class")) design.programClass = ClipClassBase::find(name.value());
    }

    // The depth also grows when a <use> leads back into a group or a mask holds further groups,
    // which the nesting of the file alone doesn't show. A group that uses itself therefore ends in
    // an error here instead of exhausting the stack.
    void readContent(Element element, ClipDesign& design, const Place& place) {
        if (++_depth > DEEPEST) throw std::runtime_error("there is too much in this file");
        for (const Element child : element.children())
            if (child.type() == pugi::node_element) _document.within(child, [&] { readElement(child, design, place); });
        --_depth;
    }

    void readElement(Element element, ClipDesign& design, const Place& around) {
        const std::string_view kind = element.name();
        if (isDefinition(kind)) return;
        if (++_elements > MOST_ELEMENTS) throw std::runtime_error("there is too much in this file");
        checkData(element);
        // Looks at the group around, before the element's own transform is entered. In a group
        // with translate(20, 5), a, b, c and d are still those of the identity and key frames are
        // accepted; scale(2) makes a and d 2 and is refused.
        if (const Matrix& m = around.matrix; element.attribute("data-keys") && Matrix{m.a, m.b, m.c, m.d} != Matrix())
            throw std::runtime_error("what has key frames can't lie in a group that is turned or scaled and has no id");
        Place place = around;
        place.enter(_document, element);
        const int frame = frameNumber(element);
        // The frames replace those inherited from around and aren't intersected with them. A
        // data-on at the same element comes last and wins.
        if (frame) (place.on = {}).add(frame, frame);
        if (const auto on = element.attribute("data-on")) place.on = readFrames(on.value(), design);

        // A frame group has an id but doesn't become a child: its content goes into the design
        // around it, limited to that frame.
        const bool isNamed = element.attribute("id") && !frame;
        if (isNamed || kind == "image" || kind == "text" || needsNode(element)) return readChild(element, design, place);
        // Hidden and unnamed, it could not be shown later, so it is left out. When frames limit an
        // element they alone decide, and display is ignored.
        if (place.on.isAll() && _document.property(element, "display") == "none") return;
        const auto clip = _document.property(element, "clip-path");
        if (opacity(element) == 1 && clip.empty()) return readInside(element, design, place);
        readGroup(element, design, place, clip.empty() ? Path() : clipPath(element, clip, place));
    }

    /// What others refer to, or what drawing programs leave behind.
    static bool isDefinition(std::string_view kind) {
        // They are skipped where they stand, before they count as elements, but a reference can
        // still reach them through the document's find.
        constexpr std::array<std::string_view, 9> kinds{"defs",           "style",          "title",    "desc", "metadata",
                                                        "linearGradient", "radialGradient", "clipPath", "mask"};
        return kind.find(':') != kind.npos || std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
    }

    /// Misspelt or misplaced, our own attributes would be ignored in silence.
    static void checkData(Element element) {
        const std::string_view kind = element.name();
        // A group named "frame3" isn't a clip, so data-class or data-labels on it is an error.
        const bool isClip = kind == "svg" || (element.attribute("id") && !frameNumber(element));
        std::string known = kind == "svg" ? " data-stretch " : " data-on data-keys ";
        if (kind == "text")
            known += "data-width data-rows ";
        else if (kind == "image")
            known += "data-frame ";
        else if (isClip)
            known += "data-class data-frames data-states data-labels data-stops data-frame ";
        for (const auto attribute : element.attributes()) {
            const std::string name = attribute.name();
            // The spaces on both sides make it a comparison of whole words: "data-key" would
            // otherwise be found within "data-keys" and pass.
            if (name.starts_with("data-") && known.find(' ' + name + ' ') == known.npos)
                throw std::runtime_error('"' + name + "\" means nothing here");
        }
    }

    // These work on a node as a whole, so an element that has one becomes a child even without an
    // id. A clip-path isn't among them, as readGroup can do it within a drawing.
    bool needsNode(Element element) const {
        const auto has = [&](const char* property) { return !_document.property(element, property).empty(); };
        return element.attribute("data-keys") || has("mask") || has("filter") || has("mix-blend-mode");
    }

    /// What an element or, for a <use>, the one that it names adds to a clip. `place` has entered the element.
    void readInside(Element element, ClipDesign& design, Place place) {
        element = meantBy(element, place);
        if (element.name() == std::string_view("g")) return readContent(element, design, place);
        addPart(design, place.on, readShape(_document, element, place));
    }

    // Follows a chain of <use> to the element at its end and gathers each step in `place`. The x
    // and y act inside the transform of the <use>, and the transform of the target acts inside
    // both. Each step counts as an element, so a <use> that names itself runs into the limit
    // instead of looping forever.
    Element meantBy(Element element, Place& place) {
        while (element.name() == std::string_view("use")) {
            if (++_elements > MOST_ELEMENTS) throw std::runtime_error("there is too much in this file");
            place.matrix = place.matrix.after({1, 0, 0, 1, svgAttribute(element, "x"), svgAttribute(element, "y")});
            element = _document.find(svgLink(element), element);
            place.enter(_document, element);
        }
        return element;
    }

    /// Shapes that are transparent, or clipped, as a whole.
    void readGroup(Element element, ClipDesign& design, const Place& place, const Path& clip) {
        ClipDesign content;
        // Needed by data-on within the group, whose numbers and labels are those of the clip
        // around.
        content.frames = design.frames;
        content.labels = design.labels;
        readInside(element, content, place);
        const auto take = [&](const FrameSet& on, ClipDesign::Shapes& shapes) {
            addPart(design, on, Drawing::Group{std::move(*shapes), {}, opacity(element), clip});
        };
        if (content.ground) take({}, content.ground);
        for (auto& child : content.children) {
            auto* shapes = std::get_if<ClipDesign::Shapes>(&child.what);
            if (!shapes) throw std::runtime_error("a transparent or clipped group with children in it needs an id");
            take(child.on, *shapes);
        }
    }

    // `place` has already entered the clipped element, so the path lies in the same coordinates as
    // the shapes that it cuts.
    Path clipPath(Element element, std::string_view reference, Place place) const {
        const Element shape = _document.find(reference, element).first_child();
        if (shape.next_sibling()) throw std::runtime_error("what is clipped by several shapes needs an id");
        place.enter(_document, shape);
        return readShape(_document, shape, place).path;
    }

    /// Shapes that lie together become one drawing. What lies beneath all children belongs to the clip itself.
    template<class Part> static void addPart(ClipDesign& design, const FrameSet& on, Part part) {
        if (design.children.empty() && on.isAll()) {
            if (!design.ground) design.ground = std::make_shared<Drawing>();
            return design.ground->add(std::move(part));
        }
        const auto isOpen = [&](const ClipDesign::Child& last) {
            return std::holds_alternative<ClipDesign::Shapes>(last.what) && last.on == on;
        };
        // Only the last child may take the part, since an earlier one lies beneath what came after
        // it. A rect, a child "ball" and two more rects become the ground, "ball" and one drawing
        // with both rects.
        if (design.children.empty() || !isOpen(design.children.back())) {
            ClipDesign::Child child;
            child.what = std::make_shared<Drawing>();
            child.on = on;
            design.children.push_back(std::move(child));
        }
        std::get<ClipDesign::Shapes>(design.children.back().what)->add(std::move(part));
    }

    // Children.

    void readChild(Element element, ClipDesign& design, const Place& place) {
        const std::string_view kind = element.name();
        ClipDesign::Child child;
        child.name = element.attribute("id").value();
        child.on = place.on;
        child.isVisible = !place.on.isAll() || _document.property(element, "display") != "none";
        if (kind == "text")
            readText(element, place, child);
        else if (kind == "image")
            readInstance(element, place, child);
        else
            readOwnClip(element, place, child);
        // Opacity has to be in the pose before the track is read, as readTrack starts from that
        // pose. If there are key frames, the first one then becomes the pose in which the child
        // begins.
        child.pose[Pose::ALPHA] = opacity(element);
        child.effects = readEffects(_document, element);
        child.track = readTrack(element, design, child.pose);
        if (!child.track.keys.empty()) child.pose = child.track.keys[0].pose;
        // Unnamed children, among them the runs of shapes from addPart, may occur as often as they
        // like.
        if (!child.name.empty() &&
            std::any_of(design.children.begin(), design.children.end(), [&](const auto& other) { return other.name == child.name; }))
            throw std::runtime_error("there are two children named \"" + child.name + '"');
        design.children.push_back(std::move(child));
    }

    // Gives the element a design with its own origin. With an origin of 30, 40 the matrix moves
    // the point 30, 40 of the file to 0, 0, while setPose gets the place of the element itself.
    // The frames around stay with the child: `inside` starts without them, because the new design
    // has its own timeline.
    void readOwnClip(Element element, const Place& place, ClipDesign::Child& child) {
        const auto design = make<ClipDesign>();
        const Point origin = svgOrigin(element);
        Place inside;
        inside.stretch = setPose(child, place, origin);
        inside.matrix = {1, 0, 0, 1, -origin.x, -origin.y};
        inside.look = place.look;

        design->name = _name + '/' + child.name;
        const Element content = meantBy(element, inside);
        if (content.name() == std::string_view("g"))
            readClip(content, *design, inside);
        else
            readOwnShape(content, inside, *design, child);
        // Comes after the content, so that a data-class at a <use> wins over the one at the group
        // that it names.
        readClass(element, *design);
        // What an unnamed group holds counts as part of the clip around it, but here named
        // children would end up one level deeper.
        if (child.name.empty() &&
            std::any_of(design->children.begin(), design->children.end(), [](const auto& inner) { return !inner.name.empty(); }))
            throw std::runtime_error("a group that moves or has an effect, with children in it, needs an id");
        // The mask is added as a child, and after the first child addPart no longer puts shapes
        // into the ground. So the content must be complete by now.
        readMask(element, *design, inside);
        if (element.name() == std::string_view("rect")) {
            const Rect box = place.stretched({origin.x, origin.y, svgAttribute(element, "width"), svgAttribute(element, "height")});
            child.pose[Pose::WIDTH] = box.width;
            child.pose[Pose::HEIGHT] = box.height;
        }
        setDesign(child, element, design);
    }

    /// A named shape without fill and line is a placeholder: it has a place and a size, and lets touches through.
    void readOwnShape(Element element, const Place& inside, ClipDesign& design, ClipDesign::Child& child) {
        Drawing::Shape shape = readShape(_document, element, inside);
        // Has to be settled before the fill is put in, or each placeholder would take input.
        child.takesInput = shape.fill || shape.line;
        if (!child.takesInput) shape.fill = Paint{0, 0, {}};
        addPart(design, {}, std::move(shape));
    }

    void readMask(Element element, ClipDesign& design, const Place& inside) {
        for (const auto& [property, kind] : {std::pair("clip-path", MaskKind::Shape), std::pair("mask", MaskKind::Alpha)}) {
            const auto reference = _document.property(element, property);
            if (reference.empty() || reference == "none") continue;
            const Element mask = _document.find(reference, element);
            const auto shapes = make<ClipDesign>();
            shapes->name = _name + '/' + mask.attribute("id").value();
            readContent(mask, *shapes, inside);
            // The index of the child that is pushed below.
            design.mask = int(design.children.size());
            design.maskKind = kind;
            ClipDesign::Child child;
            child.name = mask.attribute("id").value();
            child.what = Ref<const ClipDesign>(shapes);
            design.children.push_back(std::move(child));
        }
    }

    // SvgLook doesn't hand opacity down, so it is applied once, at the element that has it, and
    // not again at everything inside.
    double opacity(Element element) const {
        const auto text = _document.property(element, "opacity");
        return text.empty() ? 1 : svgNumber(text);
    }

    std::string _name;
    SvgDocument _document;
    int _elements = 0;
    int _depth = 0;
};
} // namespace

Ref<const ClipDesign> readClip(std::string_view name, std::string_view svg, std::optional<Size> size) {
    return Reader(name, svg).read(size);
}
