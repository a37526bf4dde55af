/*
 * Gives sequences a plan and the means to put motions and sounds on it; the plan exists only after
 * initialize, so that has to run first.
 */
#include "client/campaign/sequences/SequenceScreen.h"

#include "client/sound/KrSoundManager.h"

void SequenceScreen::initialize() {
    KrBaseScreen::initialize();
    plan = make<TweenPlan>(this);
}

void SequenceScreen::setDialog(std::string_view scene, std::string_view text) {
    const Clip& clip = child(scene);
    updateTextAndFormat(clip.child("txtDialog"), text);
}

void SequenceScreen::move(Node& scene, const Motion& motion) {
    plan->add(motion.at, tween(scene, this).seconds(motion.seconds).ease(motion.ease).to(motion.property, motion.to));
}

void SequenceScreen::playSound(double at, std::string_view name, double volume) {
    // The name is copied, since the text behind the view may be gone when the sound is due.
    plan->add(at, [this, name = std::string(name), volume] { soundM->createSound(name, volume); });
}
