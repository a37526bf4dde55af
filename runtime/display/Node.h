#pragma once

#include "runtime/base/Event.h"
#include "runtime/display/Effects.h"
#include "runtime/display/Geometry.h"

#include <optional>

typedef struct _cairo cairo_t;
class Container;
class Drawing;
class Stage;
struct PaintedNode;

/// Anything that can be shown: a picture, a text, a shape, or a container of others.
///
/// A node keeps everything while it is off the display, and can be measured, hit and drawn there. Place and size count in its parent's
/// coordinates. Listeners hear of "added" and "removed" when a node comes to or leaves the display, alone or with a container further up,
/// and of the pointer (runtime/input/PointerEvent.h).
class Node : public EventSource {
public:
    ~Node() override;

    const std::string& name() const; ///< every node has one; made up when nobody gave it
    bool hasName(std::string_view name) const;
    void setName(std::string_view name);
    Container* parent() const { return _parent; }
    Stage* stage() const; ///< nothing while off the display
    bool isOnDisplay() const { return stage(); }
    bool isInside(const Node* container) const; ///< also true for the container itself
    void removeFromParent();

    // Place: scaled first, then turned, then moved.
    double x() const { return _x; }
    double y() const { return _y; }
    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    double rotation() const { return _rotation; } ///< degrees, clockwise
    Point position() const { return {_x, _y}; }
    void setX(double x) { setPosition(x, _y); }
    void setY(double y) { setPosition(_x, y); }
    void setPosition(double x, double y);
    void setPosition(Point point) { setPosition(point.x, point.y); }
    void moveBy(double x, double y) { setPosition(_x + x, _y + y); }
    void setScaleX(double scale) { setScale(scale, _scaleY); }
    void setScaleY(double scale) { setScale(_scaleX, scale); }
    void setScale(double scale) { setScale(scale, scale); }
    void setScale(double x, double y);
    void setRotation(double degrees);
    Matrix matrix() const { return Matrix::of(_x, _y, _scaleX, _scaleY, _rotation); }

    // Size as displayed. Setting it scales the node, each axis by itself, from its unscaled content: one set to 0 can grow again, a
    // mirrored one stays mirrored. Text fields change their box instead.
    double width() const;
    double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);
    void setSize(double width, double height);

    // Boxes count fully transparent shapes, invisible children and what a mask hides, but no filters. `inside` is any node, also one off
    // the display; none is the space that the outermost container stands in: for everything on the display, the stage.
    enum class Outlines { Count, Leave };
    Rect bounds(const Node* inside, Outlines outlines = Outlines::Count) const;
    Rect ownBounds(Outlines outlines = Outlines::Count) const { return contentBounds(Matrix(), outlines); } ///< in its own coordinates
    Matrix matrixTo(const Node* other) const; ///< from this node's coordinates to another's
    Point toGlobal(Point own) const { return matrixTo(nullptr).apply(own); }
    Point fromGlobal(Point global) const { return matrixTo(nullptr).inverse().apply(global); }
    bool isHitBy(Point global, bool byShape = false) const; ///< in its box or, by shape, on something drawn; whatever its visibility

    // Look. `effects()` has tint, colours, blending and filters; a change is told by `setEffects`.
    double alpha() const { return _alpha; } ///< as it was set, also beyond 0 and 1
    void setAlpha(double alpha);
    bool isVisible() const { return _flags & VISIBLE; }
    void setVisible(bool visible) { setFlag(VISIBLE, visible); } ///< an invisible node takes no input, a transparent one does
    const Effects& effects() const;
    void setEffects(Effects effects);
    template<class Change> void changeEffects(Change change) {
        Effects changed = effects();
        change(changed);
        setEffects(std::move(changed));
    }
    Node* mask() const;
    MaskKind maskKind() const;
    /// Nothing takes it away. The mask itself isn't shown and takes no input; it masks one node only. It belongs into that node or beside
    /// it: when another container carries it along, the display doesn't follow.
    void setMask(Node* mask, MaskKind kind = MaskKind::Shape);

    // A node that refuses input lets what lies beneath have it. Pictures and shapes are the skin of their container: it gets what falls on
    // them.
    bool takesInput() const { return _flags & TAKES_INPUT; }
    void setTakesInput(bool takes) { setFlag(TAKES_INPUT, takes); }
    bool countsInParentBounds() const { return _flags & COUNTS_IN_BOUNDS; }
    void setCountsInParentBounds(bool counts) { setFlag(COUNTS_IN_BOUNDS, counts); }

    Value& fields(); ///< free extra fields, as designed clips carry them

    using Path = std::vector<Ref<Node>>;
    Path path(); ///< this node, then every container further up
    /// Dispatches on one after the other until a listener stops the event. What listeners move meanwhile changes nothing.
    static void dispatchAlong(const Path& path, const Event& event);
    void dispatchUpwards(const Event& event) { dispatchAlong(path(), event); }

    // For kinds of nodes: what they hold, through a matrix that leads to the coordinates asked for.
    virtual Rect contentBounds(const Matrix& matrix, Outlines outlines) const = 0;
    virtual bool contentIsHitBy(Point own) const = 0;         ///< on something drawn
    virtual void drawContent(cairo_t* cairo) const = 0;       ///< what it draws itself, without children, in its own coordinates
    virtual Rect drawnBounds() const { return ownBounds(); }  ///< of what it draws itself, in its own coordinates
    virtual const Drawing* shapes() const { return nullptr; } ///< what it draws itself, where that is shapes and nothing else
    virtual Node* inputAt(Point own);                         ///< who gets a pointer there: itself, a child, or nobody

protected:
    Node();

    enum Flag : uint32_t {
        VISIBLE = 1,
        TAKES_INPUT = 2,
        CHILDREN_TAKE_INPUT = 4,
        COUNTS_IN_BOUNDS = 8,
        IS_MASK = 16,
        IS_NO_SKIN = 32, ///< gets the pointer itself, as containers and text fields do
        KNOWS_DISPLAY = 64,
        PLACE_CHANGED = 256,
        LOOK_CHANGED = 512,
        CHILDREN_CHANGED = 1024,
        CHANGED_BELOW = 2048,
    };
    bool hasFlag(uint32_t flag) const { return _flags & flag; }
    void setFlag(uint32_t flag, bool on);

    /// Must be called by whoever changes what is to be seen: the painter keeps pictures of what doesn't change.
    ///
    /// The node remembers what changed, and every container above it that something CHANGED_BELOW; a climb ends at the first that knows
    /// already. So whoever clears that flag clears it on the way down from the root, and looks into all that had it. Invisible nodes can be
    /// left alone: showing one is a change of its place. What changes in a mask is a change of look for the node that it masks.
    enum class Change : uint32_t {
        Place = PLACE_CHANGED,       ///< where and how its finished picture is shown: place, alpha, visibility
        Look = LOOK_CHANGED,         ///< what it draws itself, its effects or its mask
        Children = CHILDREN_CHANGED, ///< which children it has, or their order
    };
    void changed(Change change);

    virtual void collect(std::vector<Ref<Node>>& subtree); ///< adds itself, and then what it holds

private:
    friend class Container;
    friend class Graphics;
    friend class Painter;
    struct Extras; // what few nodes have

    Extras& extras() const;
    void scaleTo(double size, bool isWidth);
    void place(double& field, double value);
    std::optional<Point> pointInside(Point outside) const; // nothing where it can't be hit: invisible, a mask, or masked away
    void tellDisplay();                                    // "added" or "removed", to the whole subtree

    Container* _parent = nullptr;
    double _x = 0;
    double _y = 0;
    double _scaleX = 1;
    double _scaleY = 1;
    double _rotation = 0;
    double _alpha = 1;
    mutable uint32_t _flags = VISIBLE | TAKES_INPUT | CHILDREN_TAKE_INPUT | COUNTS_IN_BOUNDS;
    const std::string* _name = nullptr; // shared between nodes
    mutable std::unique_ptr<Extras> _extras;
    mutable std::unique_ptr<PaintedNode> _painted; // what the painter remembers
};
