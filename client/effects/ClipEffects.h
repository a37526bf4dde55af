#pragma once

#include "client/common/Handler.h"
#include "client/common/ManagerAccess.h"
#include "runtime/display/Geometry.h"

class Container;

/// Designed clips that play once. They run on display frames, also while a replay is paused.
class ClipEffects : protected virtual ManagerAccess {
public:
    struct Placement {
        double scale = 1; ///< a negative one mirrors
        double rotation = 0;
        double travelDistance = 0; ///< along its rotation, while it plays
        uint32_t delayFrames = 0;
    };
    void addAnimatedEffect(std::string_view clipName, Container& holder, Point at, const Placement& placement);
    void addAnimatedEffect(std::string_view clipName, Container& holder, Point at) { addAnimatedEffect(clipName, holder, at, {}); }

    struct GeneralEffect {
        bool flipped = false;
        double width = 0, height = 0; ///< 0 for its own
        double rotation = 0;
        Handler<> trigger = {}, trigger2 = {}; ///< called by the clip's own frames
    };
    void createGeneralEffect(Container& holder, std::string_view clipName, Point at, const GeneralEffect& effect);
    void abortGeneralEffects();

protected:
    void onEnterFrameTrigger_frameBased(); ///< every display frame
};
