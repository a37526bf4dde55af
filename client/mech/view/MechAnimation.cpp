#include "client/mech/view/MechAnimation.h"

#include "client/mech/view/MechBreathing.h"

void MechAnimation::begin(std::string_view name, bool withShutdownAddons) {
    view.breathing->pauseBreathingAndRemoveTeasers(withShutdownAddons);
    view.addActiveAnimation(name);
}

void MechAnimation::end(std::string_view name) {
    view.removeActiveAnimation(name);
    view.breathing->resumeBreathing();
}
