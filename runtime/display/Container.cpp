/*
 * Keeps an ordered list of children and answers questions about the whole subtree by passing them
 * down in each child's own coordinates. The list owns its children by reference, while each child
 * points back with a plain `_parent`, so both sides have to change together. Adding and removing
 * may run listeners that change the tree again, which is why these methods hold their own
 * references and look at the parent anew.
 */
#include "runtime/display/Container.h"

#include "runtime/display/Graphics.h"

#include <climits>

static_assert(sizeof(Container) <= 200, "screens hold tens of thousands of them");

Container::Container() { setFlag(IS_NO_SKIN, true); }

Container::~Container() {
    // Others may still hold a child, and its plain pointer would then lead to a container that is
    // gone.
    for (const auto& child : _children) child->_parent = nullptr;
}

void Container::addChild(const Ref<Node>& child) { addChildAt(child, INT_MAX); }

void Container::addChildAt(const Ref<Node>& child, int position) {
    const Ref<Node> added = child; // `child` may be an entry of the list that changes here
    // Checked before anything changes, so a refused child stays where it was. A cycle would send
    // the walks through the tree round without end.
    if (isInside(&*added)) throw std::logic_error("\"" + added->name() + "\" can't be put into itself");
    if (added->_parent == this) {
        // The position counts in the list without the child: in A, B, C, putting A at 2 leaves B,
        // C and then gives B, C, A.
        _children.erase(_children.begin() + positionOf(added.get()));
    } else {
        added->removeFromParent();
        if (added->_parent) return; // a listener has found another place for it
        added->_parent = this;
    }
    // `INT_MAX` from `addChild` is cut to the end of the list, and negative positions to 0.
    _children.insert(_children.begin() + std::clamp(position, 0, childCount()), added);
    added->changed(Change::Place);
    changed(Change::Children);
    // Comes last, when list and parent agree again.
    added->tellDisplay();
}

void Container::removeChild(Node* child) {
    if (!child || child->_parent != this) return;
    // The list may hold the last reference, and the child is still needed after it has left.
    const Ref<Node> removed(child);
    _children.erase(_children.begin() + positionOf(child));
    child->_parent = nullptr;
    child->changed(Change::Place); // it may be a mask
    changed(Change::Children);
    child->tellDisplay();
}

void Container::removeChildAt(int position) { removeChild(childAt(position)); }

void Container::removeChildren() {
    // Walks over a copy, as each removal changes the list. A child that a listener has moved away
    // meanwhile is left alone by `removeChild`.
    for (const auto& child : std::vector(_children)) removeChild(child.get());
}

void Container::replaceChild(Node* child, const Ref<Node>& by) {
    const int position = positionOf(child);
    if (position < 0 || by == child) return;
    // The new child pushes the old one up by one: replacing B by X in A, B, C gives A, X, B, C,
    // then A, X, C.
    addChildAt(by, position);
    removeChild(child);
}

void Container::swapChildren(Node* one, Node* other) {
    const int first = positionOf(one);
    const int second = positionOf(other);
    if (first < 0 || second < 0) return;
    std::swap(_children[first], _children[second]);
    changed(Change::Children);
}

// `at` throws for a negative position too, which turns into a huge index.
Node* Container::childAt(int position) const { return _children.at(position).get(); }

int Container::positionOf(const Node* child) const {
    const auto found = std::find(_children.begin(), _children.end(), child);
    return found == _children.end() ? -1 : int(found - _children.begin());
}

Node* Container::findNode(std::string_view name) const {
    const auto found = std::find_if(_children.begin(), _children.end(), [&](const auto& child) { return child->hasName(name); });
    return found == _children.end() ? nullptr : found->get();
}

Graphics& Container::graphics() {
    if (!_graphics) _graphics = std::make_unique<Graphics>(*this);
    return *_graphics;
}

Rect Container::contentBounds(const Matrix& matrix, Outlines outlines) const {
    Rect box = _graphics ? _graphics->drawing().bounds(matrix, outlines == Outlines::Count) : Rect();
    for (const auto& child : _children)
        if (child->countsInParentBounds()) box = box.united(child->contentBounds(matrix.after(child->matrix()), outlines));
    return box;
}

bool Container::contentIsHitBy(Point own) const {
    return (_graphics && _graphics->drawing().isHitBy(own)) || std::any_of(_children.begin(), _children.end(), [&](const auto& child) {
               const auto inside = child->pointInside(own);
               return inside && child->contentIsHitBy(*inside);
           });
}

void Container::drawContent(cairo_t* cairo) const {
    if (_graphics) _graphics->drawing().draw(cairo);
}

Rect Container::drawnBounds() const { return _graphics ? _graphics->drawing().bounds(Matrix(), true) : Rect(); }

const Drawing* Container::shapes() const { return _graphics ? &_graphics->drawing() : nullptr; }

Node* Container::inputAt(Point own) {
    if (!childrenTakeInput()) return Node::inputAt(own);
    // From the top down, so the child that lies over the others is asked first; the container's
    // own drawing beneath them comes last.
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) {
        const auto inside = (*child)->pointInside(own);
        if (Node* taker = inside ? (*child)->inputAt(*inside) : nullptr) return taker;
    }
    return takesInput() && _graphics && _graphics->drawing().isHitBy(own) ? this : nullptr;
}

void Container::collect(std::vector<Ref<Node>>& subtree) {
    Node::collect(subtree);
    for (const auto& child : _children) child->collect(subtree);
}
