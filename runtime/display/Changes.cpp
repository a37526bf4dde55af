#include "runtime/display/Changes.h"

#include "runtime/display/Brush.h"
#include "runtime/display/Container.h"
#include "runtime/display/Drawing.h"

namespace {
constexpr size_t MOST_BOXES = 12; // each costs a walk through the tree
constexpr int MOST_LEVELS = 5;    // to tell apart

// What drawing takes, in nanoseconds: measured, and only good for deciding what to keep.
constexpr double SHAPE_TIME = 30000;
constexpr double OTHER_TIME = 50000;   // a text, mostly
constexpr double OTHER_PIXEL_TIME = 3; // a scaled picture

double drawingTime(const Node& node, const Rect& shown) {
    if (const Drawing* shapes = node.shapes()) return (SHAPE_TIME + 0.3 * shown.width * shown.height) * shapes->shapeCount();
    return shown.isEmpty() ? 0 : OTHER_TIME + OTHER_PIXEL_TIME * shown.width * shown.height;
}

/// The part of a child that nothing beneath it shines through, in the coordinates of its parent.
Rect shownCover(const Node& child, const PaintedNode& painted) {
    const Effects& effects = child.effects();
    const bool isOpaque = child.alpha() >= 1 && !child.mask() && effects.blend == Blend::Normal && effects.filters.empty() &&
                          effects.colours.multiply[3] == 1 && effects.colours.add[3] == 0;
    return isOpaque && isUpright(child.matrix()) ? child.matrix().apply(painted.cover) : Rect();
}
} // namespace

void Painter::Changes::search(const Node& stage, const Matrix& toWindow, const PixelBox& visible) {
    const bool isMoved = stage.hasFlag(Node::PLACE_CHANGED);
    if (visit(stage, {toWindow.after(stage.matrix()), visible, isMoved}) || isMoved) add(visible);
    for (const PixelBox& box : _found) add(box);
}

void Painter::Changes::add(PixelBox box) {
    box = box.cutTo(_window);
    if (box.isEmpty()) return;
    const auto growth = [&](const PixelBox& other) { return other.united(box).area() - other.area() - box.area(); };
    const auto nearest =
        std::min_element(_boxes.begin(), _boxes.end(), [&](const auto& one, const auto& other) { return growth(one) < growth(other); });
    if (nearest == _boxes.end() || (growth(*nearest) > 0 && _boxes.size() < MOST_BOXES)) return _boxes.push_back(box);
    const PixelBox both = nearest->united(box);
    _boxes.erase(nearest);
    add(both); // may now reach others
}

void Painter::Changes::add(const Ink& ink, const Place& place) {
    if (place.isCovered) return;
    const PixelBox box = ink.pixels(place.matrix, _scale).cutTo(place.visible).cutTo(_window);
    if (!box.isEmpty()) _found.push_back(box);
}

/// Nobody sees what has changed beneath something opaque. When that goes, or lets through what lies beneath, it tells its own box.
void Painter::Changes::dropCovered(size_t first, size_t end, const PixelBox& cover) {
    if (first == end || cover.isEmpty()) return;
    const auto begin = _found.begin();
    _found.erase(std::remove_if(begin + long(first), begin + long(end), [&](const PixelBox& box) { return cover.contains(box); }),
                 begin + long(end));
}

uint32_t Painter::Changes::takeChanges(const Node& node) {
    constexpr uint32_t ALL = Node::PLACE_CHANGED | Node::LOOK_CHANGED | Node::CHILDREN_CHANGED | Node::CHANGED_BELOW;
    const uint32_t changes = node._flags & ALL;
    node._flags &= ~ALL;
    return changes;
}

/// For masks, which aren't shown: the next change must be heard again. One that is shown later starts anew.
void Painter::Changes::forget(const Node& node) {
    const uint32_t changes = takeChanges(node);
    if (changes) node._painted.reset();
    const auto* container = dynamic_cast<const Container*>(&node);
    if (!(changes & Node::CHANGED_BELOW) || !container) return;
    for (const auto& child : container->children()) forget(*child);
}

/// Answers whether all of the node has to be painted again, where it was and where it is now.
bool Painter::Changes::visit(const Node& node, const Place& place) {
    const bool isNew = !node._painted;
    if (isNew) node._painted = std::make_unique<PaintedNode>();
    const uint32_t changes = takeChanges(node);
    if (!isNew && !(changes & ~Node::PLACE_CHANGED)) return false;

    PaintedNode& painted = *node._painted;
    painted.picture.reset();
    painted.changedAt = _time;
    const bool looksOther = isNew || changes & Node::LOOK_CHANGED;
    const bool hadEffects = std::exchange(painted.hasEffects, node.mask() || node.effects() != Effects());
    // Filters spread what changes somewhere in them.
    const bool isWhole = !node.effects().filters.empty() || (looksOther && (hadEffects || painted.hasEffects));

    const Place inside{place.matrix, place.visible, place.isCovered || isWhole};
    const size_t first = _found.size();
    if (looksOther) {
        add({painted.own}, inside);
        painted.own = node.drawnBounds();
        painted.ownCover = node.shapes() ? node.shapes()->opaqueBox() : Rect();
        add({painted.own}, inside);
        if (const Node* mask = node.mask()) forget(*mask);
    }
    painted.ink = {painted.own};
    painted.cover = painted.ownCover;
    painted.levels = 0;
    painted.work = drawingTime(node, place.matrix.apply(painted.own));
    if (const auto* container = dynamic_cast<const Container*>(&node)) visitChildren(*container, painted, inside, first);
    painted.ink.margin += marginOf(node.effects());
    return isWhole;
}

void Painter::Changes::visitChildren(const Container& container, PaintedNode& painted, const Place& place, size_t first) {
    std::vector<PaintedNode::Child> before;
    before.swap(painted.children);
    painted.children.reserve(before.size());
    auto next = before.begin();
    const auto leaveUpTo = [&](auto end) {
        for (; next != end; ++next) add(next->ink, place);
    };
    for (const auto& child : container.children()) {
        if (!Brush::isShown(*child)) continue;
        const auto found = std::find_if(next, before.end(), [&](const auto& entry) { return entry.node == child.get(); });
        const bool wasHere = found != before.end(); // and so were, in this order, those that come before it
        if (wasHere) {
            leaveUpTo(found);
            ++next;
        }
        const bool isMoved = !wasHere || child->hasFlag(Node::PLACE_CHANGED);
        Place inside{place.matrix.after(child->matrix()), place.visible, place.isCovered || isMoved};
        if (const Node* mask = child->mask()) {
            const Matrix matrix = inside.matrix.after(mask->matrixTo(child.get()));
            inside.visible = inside.visible.cutTo(PixelBox::around(mask->contentBounds(matrix, Node::Outlines::Count)));
        }
        const size_t beneath = _found.size();
        const bool isWhole = visit(*child, inside) || isMoved;
        const Ink ink = Brush::shownInk(*child, child->_painted->ink);
        const Rect cover = shownCover(*child, *child->_painted);
        dropCovered(first, beneath, Brush::hiddenBy(cover, place.matrix));
        painted.cover = larger(painted.cover, cover);
        if (isWhole && wasHere) add(found->ink, place);
        if (isWhole) add(ink, place);
        painted.children.push_back({child.get(), ink, cover});
        painted.ink.add(ink);
        painted.work += child->_painted->work;
        painted.levels = std::clamp(child->_painted->levels + (container.childCount() > 1), std::max(painted.levels, 1), MOST_LEVELS);
    }
    leaveUpTo(before.end());
}
