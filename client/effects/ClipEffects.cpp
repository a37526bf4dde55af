/*
 * Plays clips from the "general" assets in two ways. Animated effects are plain clips in a wrapper
 * that may start late and travel; each call of onEnterFrameTrigger_frameBased counts down the
 * delays, creates what is due and sweeps away what has played out. General effects are held by a
 * KrEffectGeneral, which calls its triggers at labelled frames and has itself taken off the list
 * at the end, unless abortGeneralEffects stops it first.
 */
#include "client/effects/ClipEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/time/Tween.h"

/// Holds a clip that tells at its own frames what it has come to.
class KrEffectGeneral final : public Clip {
public:
    KrEffectGeneral(const Ref<Clip>& clip, const ClipEffects::GeneralEffect& effect)
        : _clip(clip), _trigger(effect.trigger), _trigger2(effect.trigger2) {
        setTakesInput(false);
        setChildrenTakeInput(false);
        addChild(clip);
        if (clip->hasLabel("trigger")) clip->setScript("trigger", this, &KrEffectGeneral::triggerMe);
        if (clip->hasLabel("trigger2")) clip->setScript("trigger2", this, &KrEffectGeneral::triggerMe2);
        // A clip of one frame gets no script on its last frame and is removed one frame later
        // instead.
        if (clip->totalFrames() > 1)
            clip->setScript(clip->totalFrames(), this, &KrEffectGeneral::removeMe);
        else
            afterFrames(1, this, [this] { removeMe(); });
    }
    void triggerMe() {
        if (!_aborted) _trigger();
    }
    void triggerMe2() {
        if (!_aborted) _trigger2();
    }
    void removeMe() {
        _clip->stop();
        _clip->removeFromParent();
        // Must stay the last step: the list may hold the last Ref, and this object is gone once
        // that is erased.
        KrEffecstManager::gi()->removeGeneralEffect(*this);
    }
    void abortEffect() {
        _aborted = true;
        _clip->stop();
        removeFromParent();
    }

private:
    Ref<Clip> _clip;
    Handler<> _trigger, _trigger2;
    bool _aborted = false;
};

ClipEffects::ClipEffects() = default;
ClipEffects::~ClipEffects() = default;

// Animated effects.

void ClipEffects::addAnimatedEffect(std::string_view clipName, Container& holder, Point at, const Placement& placement) {
    if (placement.delayFrames > 0)
        return void(_animatedEffectsForCreation.push_back({std::string(clipName), Ref<Container>(&holder), at, placement}));
    addAnimatedEffectSub(externalAssetsM->getAsset("general", clipName), holder, at, placement);
}

void ClipEffects::addAnimatedEffectSub(const Ref<Clip>& clip, Container& holder, Point at, const Placement& placement) {
    const auto wrapper = make<Container>();
    wrapper->setTakesInput(false);
    wrapper->setChildrenTakeInput(false);
    wrapper->setPosition(at);
    wrapper->setRotation(placement.rotation);
    // A negative scale mirrors left to right but not upside down: -2 gives -2 and 2.
    wrapper->setScale(placement.scale, std::abs(placement.scale));
    // Puts the clip's marked centre on the wrapper's origin, so that it turns and scales around
    // that point.
    if (const Node* centre = clip->find("mcCenter")) clip->moveBy(-centre->x(), -centre->y());
    clip->playFrom(1);
    wrapper->addChild(clip);
    holder.addChild(wrapper);
    if (placement.travelDistance > 0) {
        const Point way = Matrix::of(0, 0, 1, 1, placement.rotation).apply(Point{placement.travelDistance, 0});
        // Timed to the clip's length, so it arrives as the clip ends.
        tween(*wrapper, wrapper.get()).seconds(clip->totalFrames() / FRAMES_PER_SECOND).to(X, at.x + way.x).to(Y, at.y + way.y);
    }
    _animatedEffects.push_back({wrapper, clip});
}

void ClipEffects::onEnterFrameTrigger_frameBased() {
    addPendingAnimatedEffects();
    deleteAnimatedEffects();
}

void ClipEffects::addPendingAnimatedEffects() {
    std::vector<Pending> due;
    std::erase_if(_animatedEffectsForCreation, [&](Pending& pending) {
        // A delay of 2 is counted down in two calls and the effect appears in the third. What is
        // due is created after the sifting, with a delay of 0, so it is not queued again.
        if (pending.placement.delayFrames > 0) return --pending.placement.delayFrames, false;
        due.push_back(std::move(pending));
        return true;
    });
    for (const auto& [clipName, holder, at, placement] : due) addAnimatedEffect(clipName, *holder, at, placement);
}

void ClipEffects::deleteAnimatedEffects() {
    std::erase_if(_animatedEffects, [](const Animated& effect) {
        if (effect.wrapper->parent() && effect.clip->currentFrame() < effect.clip->totalFrames()) return false;
        effect.wrapper->removeFromParent();
        return true;
    });
}

// General effects.

void ClipEffects::createGeneralEffect(Container& holder, std::string_view clipName, Point at, const GeneralEffect& effect) {
    const auto clip = externalAssetsM->getAsset("general", clipName, effect.width, effect.height);
    clip->setRotation(effect.rotation);
    // Negated rather than set to -1, because the asked-for width may already have scaled the clip.
    if (effect.flipped) clip->setScaleX(-clip->scaleX());
    clip->playFrom(1);
    const auto general = make<KrEffectGeneral>(clip, effect);
    general->setPosition(at);
    holder.addChild(general);
    _generalEffects.push_back(general);
}

void ClipEffects::removeGeneralEffect(KrEffectGeneral& effect) {
    effect.removeFromParent();
    std::erase(_generalEffects, Ref<KrEffectGeneral>(&effect));
}

void ClipEffects::abortGeneralEffects() {
    // The list is emptied first, so nothing that happens during an abort can change what is being
    // walked.
    for (const auto& effect : std::exchange(_generalEffects, {})) effect->abortEffect();
}
