/*
 * Flies a bitmap copy of a node from an origin to the node's middle. Each runFrame does one step
 * of growing, shrinking, waiting or moving, chosen by the counters of frames done. After the wait
 * the copy stays put until motionAllowed is set from outside. On arrival the callback is called
 * before the effect ends.
 */
#include "client/kit/widgets/KrMovingImage.h"

#include "client/utils/ImageUtils.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr double LARGEST_SCALE = 1.2;
}

KrMovingImage::KrMovingImage() = default;
KrMovingImage::~KrMovingImage() = default;

void KrMovingImage::initialize(int32_t id, const Node& source, Point origin, Container& holder, Answer<> arrived,
                               MovingImageFrames frames) {
    const MovingImageFrames usual;
    movingImageID = id;
    // A 0 in a field means the usual length, so no part can be left out this way, and the
    // divisions in runFrame have no zero divisor.
    _frames = {.grow = frames.grow ? frames.grow : usual.grow,
               .shrink = frames.shrink ? frames.shrink : usual.shrink,
               .wait = frames.wait ? frames.wait : usual.wait,
               .motion = frames.motion ? frames.motion : usual.motion};
    _arrived = std::move(arrived);
    _sourceWidth = source.width();
    _sourceHeight = source.height();
    _origin = origin;
    // The middle, since the copy is centred on this clip's position. It is in the coordinates of
    // the source's parent, so the holder has to share them.
    _target = {source.x() + _sourceWidth / 2, source.y() + _sourceHeight / 2};

    _copy = make<PictureNode>(ImageUtils::getClipAsBitmap(source));
    // Centred on the origin, so that scaling makes it grow from its middle.
    _copy->setPosition(-_copy->width() / 2, -_copy->height() / 2);
    addChild(_copy);
    setPosition(origin);
    showAtScale(0);
    holder.addChild(this);
}

void KrMovingImage::removeMe() {
    removeChildren();
    _copy = nullptr;
    removeFromParent();
}

// Works from the source's size and not the present one, so the scales of successive frames don't
// multiply.
void KrMovingImage::showAtScale(double scale) { setSize(_sourceWidth * scale, _sourceHeight * scale); }

void KrMovingImage::runFrame() {
    const auto isSamePlace = [](double a, double b) { return std::ceil(a) == std::ceil(b); };
    if (_popFrames < _frames.grow) {
        // With 12 frames the scale goes from 0 to 1.1 in steps of 0.1; the shrinking then begins
        // at the full 1.2 and passes 1.133 and 1.067 in its 3 frames.
        showAtScale(LARGEST_SCALE * _popFrames++ / _frames.grow);
    } else if (_popFrames < _frames.grow + _frames.shrink) {
        const uint32_t left = _frames.grow + _frames.shrink - _popFrames++;
        showAtScale(1 + (LARGEST_SCALE - 1) * left / _frames.shrink);
    } else if (isSamePlace(_origin.x, _target.x) && isSamePlace(_origin.y, _target.y)) {
        arrive();
    } else if (_waitFrames < _frames.wait) {
        _waitFrames++;
        showAtScale(1);
    } else if (motionAllowed && _motionFrames <= _frames.motion) {
        const double way = double(_motionFrames++) / _frames.motion;
        setPosition(_origin.x + (_target.x - _origin.x) * way, _origin.y + (_target.y - _origin.y) * way);
    } else if (motionAllowed) {
        arrive();
    }
}

void KrMovingImage::arrive() {
    setPosition(_target);
    _arrived();
    end();
}
