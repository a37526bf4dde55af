#pragma once

#include "runtime/display/Container.h"

#include <variant>

struct ClipDesign;
class TextField;

/// A designed clip: children that were drawn and named in a file, and a timeline that may move them.
///
/// Made by name, `makeClip("cloud")`, or by its class, `make<KrScreenNews>()`: the design of the same name is there when the constructor
/// runs. Designed children are bound where they are declared, and stay until the clip goes, wherever they have been moved meanwhile:
///
///     TextField& txtTitle = child("txtTitle");            // missing: an error that names clip and child
///     Clip* mcChatRow = optionalChild("mcChatRow");       // missing: nothing
///
/// Timelines run on display frames, 30 a second, also off the display, and start again after the last frame. Frames count from 1. What
/// appears with a frame begins at its own frame 1; what the program has moved or changed, key frames leave alone.
class Clip : public Container {
public:
    Clip(); ///< empty, with one frame, unless a design is waiting
    explicit Clip(Ref<const ClipDesign> design);
    ~Clip() override;

    class Child; ///< turns into a reference or a pointer to the kind of node that is asked for
    Child child(std::string_view name) const;
    Child optionalChild(std::string_view name) const;
    const std::string& designName() const; ///< "" for a clip made by code

    using Frame = std::variant<int, std::string_view>; ///< a number or a label; an unknown one is logged, and nothing happens
    int currentFrame() const;
    int totalFrames() const;
    std::string_view currentLabel() const; ///< the last one at or before the current frame
    bool hasLabel(std::string_view label) const;
    bool isPlaying() const;
    void play();
    void stop();
    void playFrom(Frame frame);
    void stopAt(Frame frame);
    void nextFrame() { stopAt(std::min(currentFrame() + 1, totalFrames())); }
    void previousFrame() { stopAt(std::max(currentFrame() - 1, 1)); }

    /// Runs whenever the playhead enters the frame, by playing or by a jump from another one. It may remove its own screen.
    template<class Owner, class Class> void setScript(Frame frame, Owner* owner, void (Class::*method)()) {
        setScript(frame, Callback(owner, method));
    }
    void setScript(Frame frame, Callback script);

    static void prepare(const std::type_info& type); ///< called by `make`: fetches the design that bears the name of the class

    Rect contentBounds(const Matrix& matrix, Outlines outlines) const override;
    bool contentIsHitBy(Point own) const override;
    void drawContent(cairo_t* cairo) const override;
    Rect drawnBounds() const override;
    const Drawing* shapes() const override;
    Node* inputAt(Point own) override;

protected:
    Node* findNode(std::string_view name) const override; ///< designed children first, wherever they are now

private:
    friend class Timelines;
    struct Timeline; // only clips that play or have played have one

    void build();
    Timeline& timeline();
    int frameOf(Frame frame) const; // 0 when there is none
    void enter(int frame);
    void showFrame(int frame);
    int positionFor(size_t designed) const;
    void startPlaying();
    void playOn();
    bool staysListed(); // with all that play
    void rewind();
    void rest();
    const Drawing* ground() const; // the design's shapes beneath all children

    Ref<const ClipDesign> _design;
    std::vector<Ref<Node>> _designed; // one for each child of the design
    std::unique_ptr<Timeline> _timeline;
};

class Clip::Child {
public:
    template<class T> operator T&() const {
        if (!_node) throwMissing(nullptr);
        if (T* found = dynamic_cast<T*>(_node)) return *found;
        throwMissing(&typeid(T));
    }
    template<class T> operator T*() const { return dynamic_cast<T*>(_node); }

private:
    friend class Clip;
    Child(const Clip& clip, std::string_view name, Node* node) : _clip(clip), _name(name), _node(node) {}
    [[noreturn]] void throwMissing(const std::type_info* type) const;

    const Clip& _clip;
    std::string_view _name;
    Node* _node;
};

/// Makes a clip from the libraries by its name, as an object of the class that the design or the program names for it.
/// An unknown name is an error (`UnknownClip`).
Ref<Clip> makeClip(std::string_view name);
Ref<Clip> makeClip(std::string_view name, double width, double height); ///< a template, whose lines and corners keep their form in any size
Ref<Clip> makeClip(const Ref<const ClipDesign>& design);

/// Lets designs use a program's class by its name. A constant beside the class does it: `const ClipClass<KrBar> KR_BAR;`
class ClipClassBase {
public:
    virtual Ref<Clip> make() const = 0;
    static const ClipClassBase* find(std::string_view name); ///< nothing when no class has that name

protected:
    explicit ClipClassBase(const std::type_info& type);
    ~ClipClassBase() = default;
};
template<class T> class ClipClass final : public ClipClassBase {
public:
    ClipClass() : ClipClassBase(typeid(T)) {}
    Ref<Clip> make() const override { return Ref<Clip>::adopt(new T); }
};
