/*
 * Keeps the list of running effects and drives it once a tick: effects that are due get created,
 * each one follows its mech and runs, ended ones are taken out, and the flame thrower comes last.
 * Effects leave the list only between runs or by a clearing, and references hold them meanwhile,
 * so their callbacks may add effects or clear everything. Effects for later ticks wait in a queue
 * with one slot per tick.
 */
#include "client/effects/KrEffecstManager.h"

#include "client/battle/BattleState.h"
#include "client/battle/field/KrFlyingKit.h"
#include "client/battle/field/KrFlyingNumber.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrMovingImage.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"

void KrEffect::followMech(const Node& view) {
    _mech = &view;
    _mechX = view.x();
}

void KrEffect::keepUp() {
    // Moves by what the mech has moved since the last call: from 100 to 112 gives 12. Once the
    // mech is gone the effect stays where it is.
    if (const Node* mech = _mech.get()) moveBy(mech->x() - std::exchange(_mechX, mech->x()), 0);
}

KrEffecstManager::KrEffecstManager() = default;
KrEffecstManager::~KrEffecstManager() = default;

void KrEffecstManager::initialize() {
    OvLogger::log("KrEffecstManager initialized");
    generateSingletonClassesPointers("effectsManager");
    effectsM = this;
    everyFrame(this, &KrEffecstManager::onEnterFrameTrigger_frameBased);
}

// Every tick.

void KrEffecstManager::onEnterFrameTrigger() {
    if (dataM->battleState->battle_gamePaused) return;
    createLaterEffects();
    // The index and the size read anew survive a list that grows or empties, and the reference
    // keeps the current effect alive. Effects added meanwhile run in this same tick. Without
    // clipParticleEffects, particles still follow their mech but don't run.
    for (size_t next = 0; next < _effects.size(); ++next) { // what they call may add others, or clear all
        const Ref<KrEffect> effect = _effects[next];
        effect->keepUp();
        if (dataM->gameOptions->clipParticleEffects || effect->kind() != KrEffect::Kind::Particle) guarded([&] { effect->runFrame(); });
    }
    deleteSetForDeletions();
    flameThrowerHandler();
}

void KrEffecstManager::deleteSetForDeletions() {
    const bool sweeps = std::exchange(_sweepsParticles, false);
    // A requested sweep counts for one call and takes everything that isn't Ordinary, ended or
    // not. The partition is stable, so the rest keep their running order.
    const auto remains = std::ranges::stable_partition(_effects, [&](const Ref<KrEffect>& effect) {
        return !effect->hasEnded() && !(sweeps && effect->kind() != KrEffect::Kind::Ordinary);
    });
    // The list is already shortened when removeMe is called, so whatever that does to _effects
    // can't disturb this loop.
    const std::vector<Ref<KrEffect>> gone(remains.begin(), remains.end());
    _effects.erase(remains.begin(), remains.end());
    for (const auto& effect : gone) {
        effect->removeMe();
        effect->removeFromParent();
    }
}

void KrEffecstManager::addEffect(const Ref<KrEffect>& effect) { _effects.push_back(effect); }

void KrEffecstManager::showEffect(Container& holder, const Ref<KrEffect>& effect) {
    holder.addChild(effect);
    addEffect(effect);
}

void KrEffecstManager::clearAllEffects() {
    stopFlameThrower();
    // The list is emptied first, so effects added by a removeMe are kept and not cleared here.
    for (const auto& effect : std::exchange(_effects, {})) {
        effect->removeMe();
        effect->removeFromParent();
    }
}

// The waiting effects go too, or they would still appear in later ticks. General effects are
// aborted only on request.
void KrEffecstManager::setAllEffectsForDeletionAndDeleteThem(bool generalEffects) {
    _createOnNextFrames.clear();
    clearAllEffects();
    if (generalEffects) abortGeneralEffects();
}

bool KrEffecstManager::areParticleEffectsAllowed() const {
    const double least = dataM->getGeneralSetting("fpsToRemoveParticleEffects", 0).toReal();
    // A setting of 0 or less allows particles at any frame rate. With 20, they are allowed at 20
    // frames a second but not at 19.
    return least <= 0 || screensM->ask<int32_t>(SCR_FPS_TRACKER, "getFPS") >= least;
}

// Effects of later ticks.

void KrEffecstManager::addCreateOnNextFrameData(size_t ticksAhead, const LaterEffect& effect) {
    // Slot 0 is for the next call of createLaterEffects. With ticksAhead 3 the queue grows to at
    // least 4 slots, and the fourth call creates the effect. Paused ticks don't count.
    if (_createOnNextFrames.size() <= ticksAhead) _createOnNextFrames.resize(ticksAhead + 1);
    _createOnNextFrames[ticksAhead].push_back(effect);
}

void KrEffecstManager::createLaterEffects() {
    if (_createOnNextFrames.empty()) return;
    // The slot is taken out before anything is created, so what is added meanwhile with 0 ticks
    // ahead comes in the next tick.
    const auto due = std::move(_createOnNextFrames.front());
    _createOnNextFrames.erase(_createOnNextFrames.begin());
    for (const auto& [name, holder, at, rotation] : due) {
        if (name == "smallExplosionAnim1")
            createExplosion(at, *holder, {.count = 1});
        else if (name == "electricityRedBig1" || name == "electricityBig1")
            createElectricity(*holder, name, at);
        else
            createGeneralEffect(*holder, name, at, {.rotation = rotation});
    }
}

// Those of other rooms.

KrFlyingNumber& KrEffecstManager::createFlyingNumber(Container& holder, Point at, std::string_view text, std::string_view colour,
                                                     double viewScale) {
    const auto number = make<KrFlyingNumber>();
    number->initialize({.text = std::string(text), .colour = colour, .viewScale = viewScale});
    number->setPosition(at);
    // Divides by the view's scale, which mustn't be 0: a width of 60 at viewScale 1.5 becomes 40,
    // and a holder drawn at 1.5 shows it as 60 again.
    number->setSize(number->width() / viewScale, number->height() / viewScale);
    holder.addChild(number);
    addEffect(number);
    return *number;
}

void KrEffecstManager::createFlyingKit(Container& holder, Point at, const Ref<Clip>& kit) {
    const auto flying = make<KrFlyingKit>();
    flying->initialize(kit);
    flying->setPosition(at);
    holder.addChild(flying);
    addEffect(flying);
}

void KrEffecstManager::createMovingImage(const Node& source, Point origin, Container& holder, Answer<> arrived, bool newID,
                                         MovingImageFrames frames) {
    // Without a new ID the image joins the group of the one before, and allowMovingImageMotion
    // then releases them together.
    if (newID) ++movingImageIDCounter;
    const auto image = make<KrMovingImage>();
    image->initialize(movingImageIDCounter, source, origin, holder, std::move(arrived), frames);
    addEffect(image);
}

void KrEffecstManager::allowMovingImageMotion(int32_t id) {
    for (const auto& effect : _effects)
        if (auto* image = dynamic_cast<KrMovingImage*>(effect.get()); image && image->movingImageID == id) image->motionAllowed = true;
}
