#include "runtime/clips/ClipDesign.h"

#include "runtime/display/Node.h"

namespace {
struct Access {
    double (Node::*get)() const;
    void (Node::*set)(double);
};
constexpr Access ACCESS[Pose::COUNT] = {
    {&Node::x, &Node::setX},
    {&Node::y, &Node::setY},
    {&Node::scaleX, &Node::setScaleX},
    {&Node::scaleY, &Node::setScaleY},
    {&Node::rotation, &Node::setRotation},
    {&Node::alpha, &Node::setAlpha},
    {&Node::width, &Node::setWidth},
    {&Node::height, &Node::setHeight},
};
} // namespace

bool FrameSet::has(int frame) const {
    return isAll() || std::any_of(_ranges.begin(), _ranges.end(), [&](const auto& range) { return frame >= range.first && frame <= range.second; });
}

double Track::value(Pose::Property property, int frame) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.frame > frame; });
    if (next == keys.begin()) return next->pose[property];
    const Key& key = next[-1];
    const double from = key.pose[property];
    if (next == keys.end() || !key.ease) return from;
    return from + (next->pose[property] - from) * key.ease(double(frame - key.frame) / (next->frame - key.frame));
}

void Track::move(Node& node, int from, int to) const {
    for (int i = 0; i < Pose::COUNT; ++i) {
        const auto property = Pose::Property(i);
        if (!moving[i] || std::abs((node.*ACCESS[i].get)() - value(property, from)) > 1e-6) continue;
        (node.*ACCESS[i].set)(value(property, to));
    }
}

int ClipDesign::frameOf(std::string_view label) const {
    const auto found = std::find_if(labels.begin(), labels.end(), [&](const Label& entry) { return entry.name == label; });
    return found == labels.end() ? 0 : found->frame;
}
