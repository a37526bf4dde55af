/*
 * Answers what a design holds for a given frame, and moves nodes along their tracks. `Track::move`
 * goes through the table of `Node` getters and setters, and takes the values for both frames from
 * `Track::value`.
 */
#include "runtime/clips/ClipDesign.h"

#include "runtime/display/Node.h"

namespace {
struct Access {
    Pose::Property property;
    double (Node::*get)() const;
    void (Node::*set)(double);
};
constexpr Access ACCESS[] = {
    {Pose::X, &Node::x, &Node::setX},
    {Pose::Y, &Node::y, &Node::setY},
    {Pose::SCALE_X, &Node::scaleX, &Node::setScaleX},
    {Pose::SCALE_Y, &Node::scaleY, &Node::setScaleY},
    {Pose::ROTATION, &Node::rotation, &Node::setRotation},
    {Pose::ALPHA, &Node::alpha, &Node::setAlpha},
    {Pose::WIDTH, &Node::width, &Node::setWidth},
    {Pose::HEIGHT, &Node::height, &Node::setHeight},
};
} // namespace

bool FrameSet::has(int frame) const {
    return isAll() ||
           std::any_of(_ranges.begin(), _ranges.end(), [&](const auto& range) { return frame >= range.first && frame <= range.second; });
}

// Needs at least one key, and keys in the order of their frames. Before the first key its pose
// holds, after the last one that one's. Between x = 0 at frame 1 and x = 100 at frame 11, a linear
// ease gives 50 at frame 6.
double Track::value(Pose::Property property, int frame) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.frame > frame; });
    if (next == keys.begin()) return next->pose[property];
    const Key& key = next[-1];
    const double from = key.pose[property];
    if (next == keys.end() || !key.ease) return from;
    return from + (next->pose[property] - from) * key.ease(double(frame - key.frame) / (next->frame - key.frame));
}

void Track::move(Node& node, int from, int to) const {
    for (const Access& access : ACCESS) {
        // A node that no longer stands where the track had put it at `from` was moved by somebody
        // else. The tolerance allows for rounding in the getters.
        if (!moving[access.property] || std::abs((node.*access.get)() - value(access.property, from)) > 1e-6) continue;
        (node.*access.set)(value(access.property, to));
    }
}

int ClipDesign::frameOf(std::string_view label) const {
    const auto found = std::find_if(labels.begin(), labels.end(), [&](const Label& entry) { return entry.name == label; });
    // 0 can't be mistaken for a frame, as they count from 1.
    return found == labels.end() ? 0 : found->frame;
}
