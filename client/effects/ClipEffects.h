#pragma once

#include "client/common/Handler.h"
#include "client/common/ManagerAccess.h"
#include "runtime/display/Clip.h"

#include <vector>

class KrEffectGeneral;

/// Designed clips that play once. They run on display frames, also while a replay is paused.
class ClipEffects : protected virtual ManagerAccess {
public:
    ClipEffects();
    ~ClipEffects();

    struct Placement {
        double scale = 1; ///< a negative one mirrors
        double rotation = 0;
        double travelDistance = 0; ///< along its rotation, while it plays
        uint32_t delayFrames = 0;
    };
    /// A child "mcCenter" of the clip lies on the point; others lie there with their origin.
    void addAnimatedEffect(std::string_view clipName, Container& holder, Point at, const Placement& placement);
    void addAnimatedEffect(std::string_view clipName, Container& holder, Point at) { addAnimatedEffect(clipName, holder, at, {}); }

    struct GeneralEffect {
        bool flipped = false;
        double width = 0, height = 0; ///< 0 for its own
        double rotation = 0;
        Handler<> trigger = {}, trigger2 = {}; ///< called at the clip's labels "trigger" and "trigger2"
    };
    void createGeneralEffect(Container& holder, std::string_view clipName, Point at, const GeneralEffect& effect);
    void abortGeneralEffects(); ///< their triggers aren't called any more
    void removeGeneralEffect(KrEffectGeneral& effect);

protected:
    void onEnterFrameTrigger_frameBased(); ///< every display frame

private:
    void addAnimatedEffectSub(const Ref<Clip>& clip, Container& holder, Point at, const Placement& placement);
    void addPendingAnimatedEffects();
    void deleteAnimatedEffects();

    struct Pending {
        std::string clipName;
        Ref<Container> holder;
        Point at;
        Placement placement;
    };
    struct Animated {
        Ref<Container> wrapper;
        Ref<Clip> clip;
    };
    std::vector<Pending> _animatedEffectsForCreation;
    std::vector<Animated> _animatedEffects;
    std::vector<Ref<KrEffectGeneral>> _generalEffects;
};
