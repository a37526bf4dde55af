#pragma once

#include "client/effects/KrEffect.h"

/// An effect that moves the parts of one designed clip by a schedule, which counts its ticks from 0.
class ScheduledEffect : public KrEffect {
public:
    void runFrame() final { step(_tick++); }

protected:
    ScheduledEffect(std::string_view clipName, Point at, bool flipped = false);
    virtual void step(int tick) = 0;

    // Parts that a clip lacks are left out.
    template<class Change> void change(std::string_view part, Change change) {
        if (Node* node = clip->find(part)) change(*node);
    }
    void show(std::string_view part, bool visible = true);
    void lift(std::string_view part, double pixels);
    void turn(std::string_view part, double degrees);
    void fade(std::string_view part, double share);
    void shrink(std::string_view part, double scale);        ///< on both axes, not below nothing
    void shrinkPixels(std::string_view part, double pixels); ///< its width and height

    const Ref<Clip> clip;

private:
    int _tick = 0;
};

std::string numbered(std::string_view name, int number); ///< "mcFire" and 3 are "mcFire3"
