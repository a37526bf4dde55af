/*
 * Reads the timeline of a clip and the key frames of its children from attributes. `readTimeline`
 * has to run first: it sets the number of frames and the labels, against which `readFrame` checks
 * each frame that is named later. `readFrames` and `readTrack` build on `readFrame`, so labels and
 * numbers work alike in stops, ranges and keys. Anything that can't be understood ends in an
 * exception that quotes it or says what is wrong.
 */
#include "runtime/clips/ClipFrames.h"

#include "runtime/base/Words.h"
#include "runtime/clips/SvgShape.h"
#include "runtime/clips/SvgValues.h"
#include "runtime/value/Numbers.h"

namespace {
using Element = pugi::xml_node;
constexpr int MOST_FRAMES = 10000;

[[noreturn]] void fail(const char* problem, std::string_view what) {
    throw std::runtime_error(std::string(problem) + " \"" + std::string(what) + '"');
}

Ease::Function easeOf(std::string_view name) {
    // "hold" has no function on purpose: `Track::value` then keeps the pose until the next key.
    // Unknown names are told from it by the search, not by the empty function.
    static const std::map<std::string_view, Ease::Function> eases{
        {"ease", Ease::quadraticBoth}, {"in", Ease::quadraticIn}, {"out", Ease::quadraticOut}, {"back", Ease::backOut}, {"hold", nullptr},
    };
    const auto found = eases.find(name);
    if (found == eases.end()) fail("there is no way to move named", name);
    return found->second;
}

// The answer lies in a static map, so the reference stays good. One name may stand for several
// properties, as "scale" does.
const std::vector<Pose::Property>& propertiesOf(std::string_view name) {
    static const std::map<std::string_view, std::vector<Pose::Property>> names{
        {"x", {Pose::X}},
        {"y", {Pose::Y}},
        {"scaleX", {Pose::SCALE_X}},
        {"scaleY", {Pose::SCALE_Y}},
        {"scale", {Pose::SCALE_X, Pose::SCALE_Y}},
        {"rotate", {Pose::ROTATION}},
        {"alpha", {Pose::ALPHA}},
        {"width", {Pose::WIDTH}},
        {"height", {Pose::HEIGHT}},
    };
    const auto found = names.find(name);
    if (found == names.end()) fail("key frames can't change", name);
    return found->second;
}

/// "x" means the element's own attribute, wherever the coordinates of the child begin.
Point placeOf(Element element) {
    // An element without x or y is placed by the shift in its transform.
    const Matrix written = svgTransform(element.attribute("transform").value()).matrix;
    return {svgAttribute(element, "x", written.tx), svgAttribute(element, "y", written.ty)};
}

/// Takes up one word of a key frame: a way to move, or a property as "x=20". `first` is the child's pose at its own `place`.
void changeKey(Track::Key& key, std::string_view word, const Pose& first, Point place) {
    const size_t equals = word.find('=');
    if (equals == word.npos) {
        key.ease = easeOf(word);
        return;
    }
    const double value = svgNumber(word.substr(equals + 1));
    for (const auto property : propertiesOf(word.substr(0, equals))) {
        // WIDTH and HEIGHT are the last properties, so the comparison covers both. A size of 0 in
        // the first pose marks a child that has none.
        if (property >= Pose::WIDTH && first[property] == 0) throw std::runtime_error("only texts and rectangles have a size of their own");
        // The distance between the written place and the pose is kept. A text with x="10" may have
        // its pose at 8 because of its margin; "x=20" then gives 8 - 10 + 20 = 18. Other
        // properties take the value as it is.
        const double origin = property == Pose::X ? first[property] - place.x : property == Pose::Y ? first[property] - place.y : 0;
        key.pose[property] = origin + value;
    }
}
} // namespace

// Answers 0 for ids that aren't "frame" and digits: "frame12" gives 12, while "frame" and
// "frame1a" give 0.
int frameNumber(Element element) {
    const std::string_view id = element.attribute("id").value();
    if (!id.starts_with("frame") || id.size() == 5 || id.find_first_not_of("0123456789", 5) != id.npos) return 0;
    // Capped just above the limit, so that the conversion to int can't overflow and `readTimeline`
    // still refuses the number.
    return int(std::min(svgNumber(id.substr(5)), MOST_FRAMES + 1.0));
}

void readTimeline(Element element, ClipDesign& design) {
    const auto states = words(element.attribute("data-states").value());
    // Each state is a label with a frame of its own: "up over down" become frames 1, 2 and 3.
    for (const auto state : states) design.labels.push_back({std::string(state), int(design.labels.size()) + 1});
    const double frames = states.empty() ? svgAttribute(element, "data-frames", 1) : double(states.size());
    // Written as a negated range, so that a value that isn't a number fails as well.
    if (!(frames >= 1 && frames <= MOST_FRAMES)) throw std::runtime_error("so many frames are impossible");
    design.frames = int(frames);
    // A group for a later frame makes the timeline longer, so the limit is checked once more.
    for (const Element child : element.children()) design.frames = std::max(design.frames, frameNumber(child));
    if (design.frames > MOST_FRAMES) throw std::runtime_error("so many frames are impossible");

    for (const auto label : words(element.attribute("data-labels").value())) {
        const size_t colon = label.find(':');
        if (colon == label.npos) fail("the frame is missing after", label);
        // `readFrame` knows the labels added so far, so a label may name an earlier one in place
        // of a number.
        design.labels.push_back({std::string(label.substr(0, colon)), readFrame(label.substr(colon + 1), design)});
    }
    // Labels of the same frame keep the order in which they were written.
    std::stable_sort(design.labels.begin(), design.labels.end(), [](const auto& a, const auto& b) { return a.frame < b.frame; });
    // An empty `FrameSet` means all frames, which is what marks a clip with states. For other
    // clips an empty data-stops reads the same way, so it leaves `stops` unset; else the clip
    // would count as one with states.
    if (!states.empty()) {
        design.stops.emplace();
    } else if (const auto stops = readFrames(element.attribute("data-stops").value(), design); !stops.isAll()) {
        design.stops = stops;
    }
}

int readFrame(std::string_view text, const ClipDesign& design) {
    // Labels go before numbers, so a label that looks like a number wins.
    if (const int labelled = design.frameOf(text)) return labelled;
    const auto number = parseNumber(text);
    if (!number || !(*number >= 1 && *number <= design.frames) || *number != std::floor(*number)) fail("there is no frame", text);
    return int(*number);
}

FrameSet readFrames(std::string_view text, const ClipDesign& design) {
    FrameSet frames;
    for (const auto word : words(text)) {
        // A label may contain a dash itself, so the whole word is tried as a label before it is
        // split. "3-" runs from frame 3 to the last one.
        const size_t dash = design.frameOf(word) ? word.npos : word.find('-');
        const int first = readFrame(word.substr(0, dash), design);
        const auto last = dash == word.npos ? word : word.substr(dash + 1);
        frames.add(first, last.empty() ? design.frames : readFrame(last, design));
    }
    return frames;
}

Track readTrack(Element element, const ClipDesign& design, const Pose& pose) {
    Track track;
    const auto keys = partsOf(element.attribute("data-keys").value(), ';');
    if (keys.empty()) return track;
    const Ease::Function usual = design.hasStates() ? nullptr : Ease::linear;
    // The child's own pose is the key at frame 1, so a track with keys has a first one and
    // `back()` below is valid.
    track.keys.push_back({1, usual, pose});
    for (const auto written : keys) {
        const auto parts = words(written);
        // `partsOf` drops blank entries, so there is at least one word here.
        const int frame = readFrame(parts[0], design);
        if (frame < track.keys.back().frame) throw std::runtime_error("the key frames aren't in their order");
        // A new key starts from the pose before it, so a property stays as it was until it is
        // named again: in "5 x=20; 9 alpha=0", x is still 20 at frame 9. An entry for the frame of
        // the last key changes that key instead.
        if (frame > track.keys.back().frame) track.keys.push_back({frame, usual, track.keys.back().pose});
        for (const auto part : std::span(parts).subspan(1)) changeKey(track.keys.back(), part, pose, placeOf(element));
    }
    // Properties that are equal in all keys stay unmarked, and `Track::move` leaves them to the
    // program.
    for (const auto& key : track.keys)
        for (int i = 0; i < Pose::COUNT; ++i)
            if (key.pose.values[i] != track.keys[0].pose.values[i]) track.moving.set(i);
    return track;
}
