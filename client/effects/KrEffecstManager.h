#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/kit/widgets/KrMovingImage.h"
#include "runtime/base/Answer.h"

/// All visual effects, reached as `effectsM`.
class KrEffecstManager final : public Object, public Singleton<KrEffecstManager>, protected ManagerAccess {
public:
    void initialize() { unbuilt("KrEffecstManager.initialize"); }
    void onEnterFrameTrigger() { unbuilt("KrEffecstManager.onEnterFrameTrigger"); }
    bool areParticleEffectsAllowed() const { return unbuilt("KrEffecstManager.areParticleEffectsAllowed"); }

    /// A copy of the source pops up and flies to it. Without effects it arrives at once.
    void createMovingImage(const Node&, Point, Container&, Answer<> arrived = {}, bool newID = true, MovingImageFrames = {}, bool = false) {
        unbuilt("KrEffecstManager.createMovingImage");
        if (newID) movingImageIDCounter++;
        arrived();
    }
    void allowMovingImageMotion(int32_t) { unbuilt("KrEffecstManager.allowMovingImageMotion"); }
    int32_t movingImageIDCounter = 0; ///< images with the same one fly off together
};
