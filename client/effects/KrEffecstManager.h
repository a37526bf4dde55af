#pragma once

#include "client/common/Singleton.h"
#include "client/effects/BeamEffects.h"
#include "client/effects/ClipEffects.h"
#include "client/effects/ExplosionEffects.h"
#include "client/effects/FlameEffects.h"
#include "client/effects/OrbEffects.h"
#include "client/effects/ShotEffects.h"
#include "client/effects/SmallEffects.h"
#include "client/effects/SparkEffects.h"
#include "client/kit/widgets/KrMovingImage.h"

class KrFlyingNumber;

/// All visual effects, reached as `effectsM`. Whoever wants one says where; positions are those of the holder that it is put into. No
/// screen steps or removes effects.
class KrEffecstManager final : public Object,
                               public Singleton<KrEffecstManager>,
                               public SparkEffects,     // sparks, debris, charges
                               public ClipEffects,      // clips that play once
                               public ShotEffects,      // bullets, grenades, rockets, shells
                               public OrbEffects,       // orbs, bombs, shock waves
                               public ExplosionEffects, // of every size
                               public FlameEffects,     // flame thrower, fire
                               public BeamEffects,      // beams, shields that are hit
                               public SmallEffects {    // teleports, electricity, coins and more
public:
    KrEffecstManager();
    ~KrEffecstManager() override;
    void initialize();
    void onEnterFrameTrigger(); ///< steps all effects, but for a paused replay

    void addEffect(const Ref<KrEffect>& effect);
    void showEffect(Container& holder, const Ref<KrEffect>& effect); ///< puts it into its holder, too
    void clearAllEffects();                                          ///< not what is still to come, nor clips that play once
    void setAllEffectsForDeletionAndDeleteThem(bool generalEffects); ///< what is still to come as well
    void setAllSparksAndDebriesForDeletion() { _sweepsParticles = true; }
    bool areParticleEffectsAllowed() const; ///< not on devices that are too slow

    /// Creates a small effect in one of the next ticks.
    struct LaterEffect {
        std::string effectName;
        Ref<Container> holder;
        Point at;
        double rotation = 0;
    };
    void addCreateOnNextFrameData(size_t ticksAhead, const LaterEffect& effect);

    // Numbers and kits of battles, and pictures that fly to where they belong.
    /// Colours are "red", "green", "orange", "yellow" and "blue".
    KrFlyingNumber& createFlyingNumber(Container& holder, Point at, std::string_view text, std::string_view colour, double viewScale = 1);
    void createFlyingKit(Container& holder, Point at, const Ref<Clip>& kit);
    /// A copy of the source pops up, waits to be let go, and flies to it.
    void createMovingImage(const Node& source, Point origin, Container& holder, Answer<> arrived = {}, bool newID = true,
                           MovingImageFrames frames = {});
    void allowMovingImageMotion(int32_t id);
    int32_t movingImageIDCounter = 0; ///< images with the same one fly off together

private:
    void createLaterEffects();
    void deleteSetForDeletions();

    std::vector<Ref<KrEffect>> _effects;
    std::vector<std::vector<LaterEffect>> _createOnNextFrames; // of the next tick first
    bool _sweepsParticles = false;
};
