#pragma once

#include "runtime/display/Node.h"

#include <span>

class Graphics;

/// Thrown when a designed child is missing, with the names of clip and child.
struct MissingChild : std::runtime_error {
    using runtime_error::runtime_error;
};

/// A node that holds others, the last on top. What is drawn by code lies beneath them.
class Container : public Node {
public:
    Container();
    ~Container() override;

    // A child that is here already moves to the top; one of another parent leaves it and keeps its x and y. Positions are cut to what is
    // possible.
    void addChild(const Ref<Node>& child);
    void addChildAt(const Ref<Node>& child, int position);
    void removeChild(Node* child); ///< nothing happens when it isn't here
    void removeChildAt(int position);
    void removeChildren();
    void replaceChild(Node* child, const Ref<Node>& by); ///< at the same position in the order
    void swapChildren(Node* one, Node* other);

    std::span<const Ref<Node>> children() const { return _children; }
    int childCount() const { return int(_children.size()); }
    Node* childAt(int position) const;       ///< an error beyond the end
    int positionOf(const Node* child) const; ///< -1 when it isn't here

    /// Children by name, in the order of the display. `find` answers nothing for a missing or other kind of child.
    template<class T = Node> T* find(std::string_view name) const { return dynamic_cast<T*>(findNode(name)); }

    bool childrenTakeInput() const { return hasFlag(CHILDREN_TAKE_INPUT); }
    void setChildrenTakeInput(bool take) { setFlag(CHILDREN_TAKE_INPUT, take); }

    Graphics& graphics(); ///< for drawing by code

    Rect contentBounds(const Matrix& matrix, Outlines outlines) const override;
    bool contentIsHitBy(Point own) const override;
    void drawContent(cairo_t* cairo) const override;
    Rect drawnBounds() const override;
    const Drawing* shapes() const override;
    Node* inputAt(Point own) override;

protected:
    virtual Node* findNode(std::string_view name) const;
    void collect(std::vector<Ref<Node>>& subtree) override;

private:
    std::vector<Ref<Node>> _children;
    std::unique_ptr<Graphics> _graphics;
};
