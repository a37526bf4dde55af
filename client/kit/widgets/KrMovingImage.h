#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Container.h"

class PictureNode;

/// How many ticks each part of the flight takes.
struct MovingImageFrames {
    uint32_t grow = 12, shrink = 3, wait = 10, motion = 10;
};

/// A copy of something shown that pops up and flies to where the original is. Stepped by the effects manager.
class KrMovingImage final : public Container {
public:
    KrMovingImage();
    ~KrMovingImage() override;
    void initialize(int32_t movingImageID, const Node& source, Point origin, Container& holder, Handler<uint32_t> ended, Handler<> arrived,
                    MovingImageFrames frames = {});
    void runFrame(uint32_t slot); ///< its place in the effects manager's list
    void removeMe();

    int32_t movingImageID = 0; ///< those with the same one fly off together
    bool motionAllowed = false;

private:
    void showAtScale(double scale);
    void arrive(uint32_t slot);

    Ref<PictureNode> _copy;
    Point _origin, _target;
    double _sourceWidth = 0;
    double _sourceHeight = 0;
    MovingImageFrames _frames;
    uint32_t _popFrames = 0;    // done
    uint32_t _waitFrames = 0;   // done
    uint32_t _motionFrames = 0; // done
    Handler<uint32_t> _ended;
    Handler<> _arrived;
};
