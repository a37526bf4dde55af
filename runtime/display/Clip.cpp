/*
 * Builds a clip's designed children once, then lets a timeline put them on the display, move them
 * and take them off. The design's children, `_designed` and the timeline's `isPresent` share one
 * index, so their order must stay the same. Playing and jumping both go through `enter`, which
 * shows the frame, applies the design's own stop and then runs the scripts. A design reaches a
 * program's class through `waitingDesign`, which has to be set right before the object is
 * constructed.
 */
#include "runtime/display/Clip.h"

#include "runtime/base/Names.h"
#include "runtime/base/Turn.h"
#include "runtime/clips/ClipDesign.h"
#include "runtime/clips/Library.h"
#include "runtime/display/DrawingNode.h"
#include "runtime/display/Timelines.h"
#include "runtime/text/TextField.h"

#include <typeindex>

// Made on first need by `timeline`; a clip without one counts as stopped on frame 1.
struct Clip::Timeline {
    struct Script {
        int frame;
        Callback call;
    };

    int frame = 1;
    bool isPlaying = false;
    bool isListed = false;       // with all that play
    uint64_t firstPicture = 0;   // that shows the frame
    std::vector<bool> isPresent; // which designed children the frame has
    std::vector<Script> scripts;
};

namespace {
// The default constructor empties this before it builds, so clips made for the children don't find
// their parent's design here.
Ref<const ClipDesign> waitingDesign; // for the clip that is made next

std::map<std::string, const ClipClassBase*, std::less<>>& classes() {
    // Made at the first call, because `ClipClass` constants in other source files may register
    // before this file's own globals are set up.
    static std::map<std::string, const ClipClassBase*, std::less<>> all;
    return all;
}

Ref<Node> makeText(const ClipDesign::Text& text) {
    auto field = make<TextField>();
    field->setDefaultFormat(text.format);
    field->setWraps(text.wraps);
    field->setMultiline(text.wraps);
    field->setWidth(text.width);
    field->setHeight(text.height);
    field->setText(text.text);
    return field;
}

Ref<Node> makeChild(const ClipDesign::Child& child) {
    if (const auto* clip = std::get_if<Ref<const ClipDesign>>(&child.what)) {
        const auto made = makeClip(*clip);
        if (child.startFrame != 1) made->stopAt(child.startFrame);
        return made;
    }
    if (const auto* text = std::get_if<ClipDesign::Text>(&child.what)) return makeText(*text);
    return make<DrawingNode>(std::get<ClipDesign::Shapes>(child.what));
}

void setUp(Node& node, const ClipDesign::Child& child) {
    const Pose& pose = child.pose;
    if (!child.name.empty()) node.setName(child.name);
    node.setPosition(pose[Pose::X], pose[Pose::Y]);
    node.setScale(pose[Pose::SCALE_X], pose[Pose::SCALE_Y]);
    node.setRotation(pose[Pose::ROTATION]);
    node.setAlpha(pose[Pose::ALPHA]);
    if (!child.isVisible) node.setVisible(false);
    if (!child.takesInput) node.setTakesInput(false);
    if (child.effects != Effects()) node.setEffects(child.effects);
    // Comes after the position, which the auto size needs. The cast holds because `makeChild`
    // answers a design's text with a `TextField`.
    if (const auto* text = std::get_if<ClipDesign::Text>(&child.what); text && text->width == 0)
        static_cast<TextField&>(node).setAutoSize(text->format.align); // around the place it has now
}
} // namespace

Clip::Clip() : Clip(std::exchange(waitingDesign, {})) {}

Clip::Clip(Ref<const ClipDesign> design) : _design(std::move(design)) {
    if (_design) build();
}

Clip::~Clip() = default;

void Clip::prepare(const std::type_info& type) {
    if (type == typeid(Clip)) return;
    const std::string name = typeName(type);
    if (hasClip(name)) waitingDesign = findDesign(name);
}

void Clip::build() {
    // Works before any child exists, as the timeline takes its first `isPresent` from the design.
    if (_design->frames > 1 && !_design->stopsAt(1)) startPlaying();
    _designed.reserve(_design->children.size());
    for (const auto& child : _design->children) {
        const Ref<Node> node = makeChild(child);
        setUp(*node, child);
        _designed.push_back(node);
        // Children absent on frame 1 are made all the same and wait in `_designed`; a clip among
        // them has to rest, since its own `build` may have started it.
        if (child.on.has(1))
            addChild(node);
        else if (auto* clip = dynamic_cast<Clip*>(node.get()))
            clip->rest();
    }
    if (_design->mask >= 0) setMask(_designed[size_t(_design->mask)].get(), _design->maskKind);
}

const std::string& Clip::designName() const {
    static const std::string none;
    return _design ? _design->name : none;
}

Clip::Child Clip::child(std::string_view name) const {
    Node* node = findNode(name);
    const Child found(*this, name, node);
    if (!node) found.throwMissing(nullptr);
    return found;
}

Clip::Child Clip::optionalChild(std::string_view name) const { return Child(*this, name, findNode(name)); }

void Clip::Child::throwMissing(const std::type_info* type) const {
    const std::string clip = _clip.designName().empty() ? typeName(typeid(_clip)) : _clip.designName();
    const std::string child = '"' + std::string(_name) + '"';
    // Has to come first: `type` may be null when the node is missing.
    if (!_node) throw MissingChild("the clip \"" + clip + "\" has no child " + child);
    throw MissingChild("the child " + child + " of the clip \"" + clip + "\" is a " + typeName(typeid(*_node)) + ", no " + typeName(*type));
}

Node* Clip::findNode(std::string_view name) const {
    const auto found = std::find_if(_designed.begin(), _designed.end(), [&](const auto& node) { return node->hasName(name); });
    return found == _designed.end() ? Container::findNode(name) : found->get();
}

// The timeline.

Clip::Timeline& Clip::timeline() {
    if (_timeline) return *_timeline;
    // A new timeline stands on frame 1, so presence is taken from that frame too, which is what
    // `build` has put on the display.
    _timeline = std::make_unique<Timeline>();
    if (_design)
        for (const auto& child : _design->children) _timeline->isPresent.push_back(child.on.has(1));
    return *_timeline;
}

int Clip::currentFrame() const { return _timeline ? _timeline->frame : 1; }

int Clip::totalFrames() const { return _design ? _design->frames : 1; }

std::string_view Clip::currentLabel() const {
    std::string_view current;
    if (!_design) return current;
    // The last match wins, which relies on labels in the order of frames: with labels on 1 and 10,
    // frame 7 answers the one on 1.
    for (const auto& label : _design->labels)
        if (label.frame <= currentFrame()) current = label.name;
    return current;
}

bool Clip::hasLabel(std::string_view label) const { return _design && _design->frameOf(label); }

bool Clip::isPlaying() const { return _timeline && _timeline->isPlaying; }

void Clip::play() {
    if (totalFrames() > 1) startPlaying();
}

void Clip::startPlaying() {
    Timeline& timeline = this->timeline();
    timeline.isPlaying = true;
    timeline.firstPicture = Timelines::all().nextPicture();
    // A stopped clip may still be in the list, so the flag keeps it from being added twice.
    if (!std::exchange(timeline.isListed, true)) Timelines::all().add(this);
}

// The assignment is meant: a clip that no longer plays is marked as unlisted with the same answer,
// so that `startPlaying` can add it again.
bool Clip::staysListed() { return _timeline->isListed = _timeline->isPlaying; }

void Clip::stop() {
    if (_timeline) _timeline->isPlaying = false;
}

void Clip::playFrom(Frame frame) {
    const int number = frameOf(frame);
    if (number == 0) return;
    // Comes before `enter`, so that a stop in the design or in a script of that frame has the last
    // word.
    play();
    enter(number);
}

void Clip::stopAt(Frame frame) {
    const int number = frameOf(frame);
    if (number == 0) return;
    stop();
    enter(number);
}

int Clip::frameOf(Frame frame) const {
    const auto* label = std::get_if<std::string_view>(&frame);
    const int number = label ? (_design ? _design->frameOf(*label) : 0) : std::get<int>(frame);
    if (number >= 1 && number <= totalFrames()) return number;
    const std::string wanted = label ? '"' + std::string(*label) + '"' : std::to_string(number);
    // The error is reported and not thrown; callers take the 0 as a sign to do nothing.
    reportError(std::make_exception_ptr(std::out_of_range("the clip \"" + designName() + "\" has no frame " + wanted)));
    return 0;
}

/// Goes on by one frame, unless the current one hasn't been seen yet.
void Clip::playOn() {
    // A frame entered while the next picture is number 40 keeps 40 here and waits until the next
    // one is 41, so that it is shown at least once.
    if (!isPlaying() || _timeline->firstPicture >= Timelines::all().nextPicture()) return;
    // With 5 frames, 3 goes on to 4, and 5 % 5 + 1 leads back to 1.
    enter(_timeline->frame % totalFrames() + 1);
}

void Clip::enter(int frame) {
    // Past this line there is a design: without one the only valid frame is 1, which is also the
    // current one.
    if (frame == currentFrame()) return;
    const Turn turn;
    const Ref<Clip> self(this); // a script may remove its own screen
    showFrame(frame);
    if (_design->stopsAt(frame)) stop();
    const auto scripts = _timeline->scripts; // and one may set others
    for (const auto& script : scripts) {
        if (script.frame != frame || !script.call.isAlive()) continue;
        // Keeps the owner alive until its script has returned, even if the script drops the last
        // other reference.
        const Ref<Object> owner(script.call.owner());
        guarded([&] { script.call(Event("script")); });
    }
}

void Clip::showFrame(int frame) {
    Timeline& timeline = this->timeline();
    // Set before any child changes, so that listeners already read the new frame, and a nested
    // call can end the loop below.
    const int before = std::exchange(timeline.frame, frame);
    timeline.firstPicture = Timelines::all().nextPicture();
    for (size_t i = 0; i < _designed.size() && timeline.frame == frame; ++i) { // listeners may have gone on to another frame
        const auto& child = _design->children[i];
        const Ref<Node>& node = _designed[i];
        if (!child.track.keys.empty()) child.track.move(*node, before, frame);
        const bool isPresent = child.on.has(frame);
        // Compares with what the timeline did last, not with where the node is. A child on frames
        // 3 to 5 is added on 3 and left alone on 4 and 5, so one that the program has removed
        // meanwhile isn't put back there.
        if (timeline.isPresent[i] == isPresent) continue;
        // Noted before the display changes, because a listener may enter another frame from within
        // and must find this up to date.
        timeline.isPresent[i] = isPresent;
        auto* clip = dynamic_cast<Clip*>(node.get());
        if (isPresent) {
            if (clip) clip->rewind();
            addChildAt(node, positionFor(i));
        } else {
            if (clip) clip->rest();
            // Does nothing when the program has moved the node to another parent.
            removeChild(node.get());
        }
    }
}

/// Where a designed child belongs in the order of the display: above the one that the design has beneath it.
int Clip::positionFor(size_t designed) const {
    // Absent or moved children answer -1 and are passed over: if the first is at position 0 and
    // the second is absent, the third goes to 1. With none of them here, it goes to the bottom.
    while (designed-- > 0)
        if (const int position = positionOf(_designed[designed].get()); position >= 0) return position + 1;
    return 0;
}

/// What appears with a frame of its parent plays from its own first one; the states that the program has chosen stay.
void Clip::rewind() {
    if (_design && !_design->hasStates() && _design->frames > 1) {
        // Uses `showFrame` and not `enter`, so scripts of frame 1 don't run here; the design's
        // stop is therefore looked up again below.
        if (_timeline) showFrame(1);
        _design->stopsAt(1) ? stop() : startPlaying();
    }
    // Goes on even when this clip keeps its own frame, but passes over children that are off the
    // display or have moved elsewhere.
    for (const auto& node : _designed)
        if (auto* clip = dynamic_cast<Clip*>(node.get()); clip && clip->parent() == this) clip->rewind();
}

/// What has left with a frame of its parent doesn't play.
void Clip::rest() {
    stop();
    // Unlike `rewind`, this reaches designed clips wherever they are now.
    for (const auto& node : _designed)
        if (auto* clip = dynamic_cast<Clip*>(node.get())) clip->rest();
}

void Clip::setScript(Frame frame, Callback script) {
    // A frame may have several scripts, which run in the order they were set. One set for the
    // current frame waits until that frame is entered again.
    if (const int number = frameOf(frame)) timeline().scripts.push_back({number, std::move(script)});
}

// What it draws itself.

const Drawing* Clip::ground() const { return _design ? _design->ground.get() : nullptr; }

Rect Clip::contentBounds(const Matrix& matrix, Outlines outlines) const {
    const Rect box = Container::contentBounds(matrix, outlines);
    return ground() ? box.united(ground()->bounds(matrix, outlines == Outlines::Count)) : box;
}

bool Clip::contentIsHitBy(Point own) const { return Container::contentIsHitBy(own) || (ground() && ground()->isHitBy(own)); }

void Clip::drawContent(cairo_t* cairo) const {
    // Ground first, then what code has drawn; `inputAt` asks in the opposite order, so the topmost
    // answers.
    if (ground()) ground()->draw(cairo);
    Container::drawContent(cairo);
}

Rect Clip::drawnBounds() const {
    const Rect box = Container::drawnBounds();
    return ground() ? box.united(ground()->bounds(Matrix(), true)) : box;
}

const Drawing* Clip::shapes() const {
    const Drawing* drawnByCode = Container::shapes();
    if (!ground()) return drawnByCode;
    // One drawing can't stand for two, so null may also mean that both are there, not that nothing
    // is drawn.
    return drawnByCode ? nullptr : ground();
}

Node* Clip::inputAt(Point own) {
    if (Node* taker = Container::inputAt(own)) return taker;
    return takesInput() && ground() && ground()->isHitBy(own) ? this : nullptr;
}

// Making them by name.

ClipClassBase::ClipClassBase(const std::type_info& type) { classes()[typeName(type)] = this; }

const ClipClassBase* ClipClassBase::find(std::string_view name) {
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second;
}

Ref<Clip> makeClip(const Ref<const ClipDesign>& design) {
    if (!design->programClass) return make<Clip>(design);
    // `ClipClass::make` uses plain `new` and doesn't call `prepare`, so the class gets this very
    // design even if their names differ.
    waitingDesign = design;
    return design->programClass->make();
}

Ref<Clip> makeClip(std::string_view name) {
    // A design of that name comes first, and may itself name a class.
    const auto* programClass = hasClip(name) ? nullptr : ClipClassBase::find(name); // made by code alone
    return programClass ? programClass->make() : makeClip(findDesign(name));
}

Ref<Clip> makeClip(std::string_view name, double width, double height) { return makeClip(findDesign(name, Size{width, height})); }
