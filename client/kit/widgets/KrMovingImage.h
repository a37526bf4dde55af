#pragma once

#include "client/effects/KrEffect.h"
#include "runtime/base/Answer.h"

class PictureNode;

/// How many ticks each part of the flight takes.
struct MovingImageFrames {
    uint32_t grow = 12, shrink = 3, wait = 10, motion = 10;
};

/// A copy of something shown that pops up and flies to where the original is.
class KrMovingImage final : public KrEffect {
public:
    KrMovingImage();
    ~KrMovingImage() override;
    void initialize(int32_t movingImageID, const Node& source, Point origin, Container& holder, Answer<> arrived,
                    MovingImageFrames frames = {});
    void runFrame() override;
    void removeMe() override;

    int32_t movingImageID = 0; ///< those with the same one fly off together
    bool motionAllowed = false;

private:
    void showAtScale(double scale);
    void arrive();

    Ref<PictureNode> _copy;
    Point _origin, _target;
    double _sourceWidth = 0;
    double _sourceHeight = 0;
    MovingImageFrames _frames;
    uint32_t _popFrames = 0;    // done
    uint32_t _waitFrames = 0;   // done
    uint32_t _motionFrames = 0; // done
    Answer<> _arrived;
};
