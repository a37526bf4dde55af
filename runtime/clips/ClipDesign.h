#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Drawing.h"
#include "runtime/text/TextFormat.h"
#include "runtime/time/Ease.h"

#include <bitset>
#include <variant>

class ClipClassBase;
class Node;

/// Some of a clip's frames; all when nothing else is said. Frames count from 1.
class FrameSet {
public:
    void add(int first, int last) { _ranges.emplace_back(first, last); }
    bool isAll() const { return _ranges.empty(); }
    bool has(int frame) const;
    bool operator==(const FrameSet&) const = default;

private:
    std::vector<std::pair<int, int>> _ranges;
};

/// Where and how a child stands, property by property.
struct Pose {
    enum Property { X, Y, SCALE_X, SCALE_Y, ROTATION, ALPHA, WIDTH, HEIGHT, COUNT };
    std::array<double, COUNT> values{0, 0, 1, 1, 0, 1, 0, 0};

    double& operator[](Property property) { return values[property]; }
    double operator[](Property property) const { return values[property]; }
};

/// How a child moves from one key frame to the next.
struct Track {
    struct Key {
        int frame;
        Ease::Function ease; // on the way to the next one; none stays until then
        Pose pose;
    };
    std::vector<Key> keys;
    std::bitset<Pose::COUNT> moving; // what differs between them

    double value(Pose::Property property, int frame) const;
    /// What the program has changed meanwhile is left alone.
    void move(Node& node, int from, int to) const;
};

/// What a clip file, or a named group in one, says: shapes, children and a timeline. Read once, shared by all clips made from it.
struct ClipDesign final : Object {
    struct Text {
        std::string text;
        TextFormat format;
        double width;
        double height;
        bool wraps;
    };
    using Shapes = std::shared_ptr<Drawing>;
    struct Child {
        std::variant<Ref<const ClipDesign>, Text, Shapes> what;
        std::string name; // "" gets a made-up one
        Pose pose;
        FrameSet on;
        Track track;
        Effects effects;
        bool isVisible = true;
        bool takesInput = true;
        int startFrame = 1; // of a clip with states
    };
    struct Label {
        std::string name;
        int frame;
    };

    std::string name;
    const ClipClassBase* programClass = nullptr; // that clips are made as
    Rect box;                                    // what a browser shows
    bool isTemplate = false;                     // can be had in any size

    Shapes ground;               // beneath all children; none in some clips
    std::vector<Child> children; // from back to front
    int mask = -1;               // the child that masks the whole clip
    MaskKind maskKind = MaskKind::Shape;

    int frames = 1;
    std::vector<Label> labels;     // in the order of their frames
    std::optional<FrameSet> stops; // where the timeline stands until somebody plays it on

    bool stopsAt(int frame) const { return stops && stops->has(frame); }
    bool hasStates() const { return stops && stops->isAll(); } ///< the program chooses the frame; nothing plays
    int frameOf(std::string_view label) const;                 ///< 0 when there is none
};
