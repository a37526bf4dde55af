/*
 * Holds a node's place, look, mask and flags, and works out its size, matrices and hits from them.
 * Setters of what can be seen end in changed(), which marks the node and climbs through its
 * containers, so that the marks lead from the root down to what differs. What few nodes need lies
 * in Extras, made when first needed. Bounds and hit tests rest on matrixTo(), which leads
 * coordinates from one node to another.
 */
#include "runtime/display/Node.h"

#include "runtime/base/Turn.h"
#include "runtime/display/PaintedNode.h"
#include "runtime/display/Stage.h"

#include <unordered_set>

struct Node::Extras {
    Effects effects;
    Ref<Node> mask;
    MaskKind maskKind = MaskKind::Shape;
    Node* masked = nullptr; // the node that this one masks
    Value fields;
    std::string madeUpName;
};

namespace {
/// Designed clips name thousands of nodes with few names, which are kept once for good.
const std::string* sharedName(std::string_view name) {
    static std::unordered_set<std::string> names;
    // The set keeps its strings at fixed addresses even when it grows, so nodes can hold bare
    // pointers to them.
    return &*names.emplace(name).first;
}
} // namespace

Node::Node() = default;

Node::~Node() {
    // The mask may outlive this node, and its `masked` pointer would then lead to freed memory.
    if (mask()) setMask(nullptr);
}

Node::Extras& Node::extras() const {
    if (!_extras) _extras = std::make_unique<Extras>();
    return *_extras;
}

const std::string& Node::name() const {
    if (_name) return *_name;
    static uint64_t count = 0;
    std::string& name = extras().madeUpName;
    // Kept, so that a nameless node answers the same from then on; hasName() looks without making
    // one up.
    if (name.empty()) name = "node" + std::to_string(++count);
    return name;
}

bool Node::hasName(std::string_view name) const { return _name ? *_name == name : _extras && _extras->madeUpName == name; }

void Node::setName(std::string_view name) { _name = sharedName(name); }

Stage* Node::stage() const {
    Node* outermost = const_cast<Node*>(this);
    while (outermost->_parent) outermost = outermost->_parent;
    return dynamic_cast<Stage*>(outermost);
}

bool Node::isInside(const Node* container) const {
    const Node* node = this;
    while (node && node != container) node = node->_parent;
    return node;
}

void Node::removeFromParent() {
    if (_parent) _parent->removeChild(this);
}

/// A number that is none, as from a division by 0, would leave the whole picture unpainted.
void Node::place(double& field, double value) {
    if (value == field || !std::isfinite(value)) return;
    field = value;
    changed(Change::Place);
}

void Node::setPosition(double x, double y) {
    place(_x, x);
    place(_y, y);
}

void Node::setScale(double x, double y) {
    place(_scaleX, x);
    place(_scaleY, y);
}

void Node::setRotation(double degrees) { place(_rotation, degrees); }

void Node::setAlpha(double alpha) { place(_alpha, alpha); }

double Node::width() const { return contentBounds(matrix(), Outlines::Count).width; }

double Node::height() const { return contentBounds(matrix(), Outlines::Count).height; }

void Node::setWidth(double width) { scaleTo(width, true); }

void Node::setHeight(double height) { scaleTo(height, false); }

void Node::setSize(double width, double height) {
    setWidth(width);
    setHeight(height);
}

/// Scales the axis that lies nearer to the wanted size; when the node is turned, the other axis gives a part of it.
void Node::scaleTo(double size, bool isWidth) {
    const Rect content = ownBounds();
    const Matrix turn = Matrix::of(0, 0, 1, 1, _rotation);
    const double along = std::max(std::abs(turn.a), std::abs(turn.b));
    const double across = std::min(std::abs(turn.a), std::abs(turn.b));
    // Turned by 90 degrees, the width comes from the content's height, so setting the width then
    // changes scaleY.
    const bool isX = isWidth == (std::abs(turn.a) >= std::abs(turn.b));
    const double length = isX ? content.width : content.height;
    const double fromOther = across * std::abs(isX ? _scaleY * content.height : _scaleX * content.width);
    if (length <= 0) return;
    double& scale = isX ? _scaleX : _scaleY;
    // Content of 100 by 50, turned by 30 degrees with scaleY 1, is to be 200 wide: the height
    // gives 0.5 * 50 = 25, so scaleX becomes (200 - 25) / (100 * 0.866), about 2.02. Below 25 it
    // becomes 0, and copysign keeps the sign even there, as -0.0.
    place(scale, std::copysign(std::max(size - fromOther, 0.0) / (length * along), scale));
}

Rect Node::bounds(const Node* inside, Outlines outlines) const { return contentBounds(matrixTo(inside), outlines); }

Matrix Node::matrixTo(const Node* other) const {
    // Only as far up as the two have in common: a container above may be scaled to nothing.
    Matrix up;
    const Node* common = this;
    // `up` leads to the coordinates of `common`, whose own matrix isn't in it yet. Without `other`
    // the climb runs past the outermost node, so that its matrix counts too.
    for (; common && !(other && other->isInside(common)); common = common->_parent) up = common->matrix().after(up);
    if (common == other) return up;
    Matrix down;
    for (const Node* node = other; node != common; node = node->_parent) down = node->matrix().after(down);
    // Siblings at x 10 and x 30 give 10 for `up` and 30 for `down`, so this node's 0 lies at -20
    // in the other.
    return down.inverse().after(up);
}

bool Node::isHitBy(Point global, bool byShape) const {
    return bounds(nullptr).contains(global) && (!byShape || contentIsHitBy(fromGlobal(global)));
}

const Effects& Node::effects() const {
    static const Effects none;
    return _extras ? _extras->effects : none;
}

void Node::setEffects(Effects effects) {
    if (effects == this->effects()) return;
    extras().effects = std::move(effects);
    changed(Change::Look);
}

Node* Node::mask() const { return _extras ? _extras->mask.get() : nullptr; }

MaskKind Node::maskKind() const { return _extras ? _extras->maskKind : MaskKind::Shape; }

void Node::setMask(Node* mask, MaskKind kind) {
    if (mask == this->mask() && kind == maskKind()) return;
    // Refuses the node itself too, since isInside() counts it; no mask has changed yet when this
    // throws.
    if (mask && isInside(mask)) throw std::logic_error("\"" + name() + "\" can't be masked by what holds it");
    if (Node* old = this->mask()) {
        old->extras().masked = nullptr;
        old->setFlag(IS_MASK, false);
    }
    if (mask) {
        if (Node* other = mask->extras().masked; other && other != this) other->setMask(nullptr);
        // Must be set before the flag: setFlag() calls changed(), which at once follows `masked`
        // of a node with IS_MASK.
        mask->extras().masked = this;
        mask->setFlag(IS_MASK, true);
    }
    extras().mask = mask;
    extras().maskKind = kind;
    changed(Change::Look);
}

Value& Node::fields() { return extras().fields; }

void Node::setFlag(uint32_t flag, bool on) {
    if (hasFlag(flag) == on) return;
    _flags ^= flag;
    if (flag & (VISIBLE | IS_MASK)) changed(Change::Place);
}

void Node::changed(Change change) {
    _flags |= uint32_t(change);
    for (Node* node = this;;) {
        if (node->hasFlag(IS_MASK)) node->extras().masked->changed(Change::Look);
        node = node->_parent;
        // A container that knows already has told those above it, so a second change below it ends
        // here.
        if (!node || node->hasFlag(CHANGED_BELOW)) return;
        node->_flags |= CHANGED_BELOW;
    }
}

Node::Path Node::path() {
    Path path;
    // The path holds references, so nodes that a listener removes stay alive until the dispatch is
    // over.
    for (Node* node = this; node; node = node->_parent) path.emplace_back(node);
    return path;
}

void Node::dispatchAlong(const Path& path, const Event& event) {
    const Turn turn;
    // An event that has a target keeps it; without one, the path must hold at least one node.
    if (!event.target) event.target = path.front();
    for (const auto& node : path) {
        node->dispatch(event);
        if (event.isStopped) return;
    }
}

std::optional<Point> Node::pointInside(Point outside) const {
    // A scale of 0 is sorted out before the next line, because such a matrix has no inverse.
    if (!isVisible() || hasFlag(IS_MASK) || _scaleX == 0 || _scaleY == 0) return {};
    const Point own = matrix().inverse().apply(outside);
    if (const Node* mask = this->mask(); mask && !mask->contentIsHitBy(matrixTo(mask).apply(own))) return {};
    return own;
}

Node* Node::inputAt(Point own) {
    // A picture in a container answers with that container, provided that both take input.
    Node* taker = hasFlag(IS_NO_SKIN) || !_parent ? this : _parent;
    return takesInput() && taker->takesInput() && contentIsHitBy(own) ? taker : nullptr;
}

void Node::collect(std::vector<Ref<Node>>& subtree) { subtree.emplace_back(this); }

void Node::tellDisplay() {
    if (hasFlag(KNOWS_DISPLAY) == isOnDisplay()) return;
    const Turn turn;
    std::vector<Ref<Node>> subtree;
    collect(subtree);
    for (const auto& node : subtree) { // a listener may have moved the next one meanwhile
        const bool isOn = node->isOnDisplay();
        if (node->hasFlag(KNOWS_DISPLAY) == isOn) continue;
        // Flipped before the dispatch, so that a listener that leads back into tellDisplay()
        // doesn't make this node hear the same news twice.
        node->_flags ^= KNOWS_DISPLAY;
        node->dispatch(isOn ? "added" : "removed");
    }
}
