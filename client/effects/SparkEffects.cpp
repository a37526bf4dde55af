#include "client/effects/SparkEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"
#include "client/effects/PlayedEffect.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Chance.h"

/// Each flies its own way, falls, and fades.
void SparkEffects::createSparksMC(Container& holder, const Sparks& sparks) {
    constexpr double GRAVITY = 0.6, FASTEST = 14;
    const std::string colour =
        sparks.colour == "brown" || sparks.colour == "blue" || sparks.colour == "red" ? std::string(sparks.colour) : "orange";
    const auto count = uint32_t(std::ceil(sparks.countPerWave * dataM->gameOptions->clipParticleEffectsRatio));
    for (uint32_t spark = 0; effectsM->areParticleEffectsAllowed() && spark < count * sparks.waves; ++spark) {
        const std::string clip = sparks.type == "spark"    ? "Grp_energySpark_" + colour
                                 : sparks.type == "debrie" ? "debrie_general" + std::to_string(1 + chance(5))
                                                           : std::string(sparks.type);
        const double x = sparks.direction == "left" ? -chance() : sparks.direction == "right" ? chance() : 2 * chance() - 1;
        const auto effect =
            make<PlayedEffect>(externalAssetsM->getAsset("general", clip),
                               PlayedEffect::Motion{.delayTicks = spark / std::max(1U, count),
                                                    .ticks = sparks.lifeTicks / 2 + uint32_t(chance(int(sparks.lifeTicks / 2 + 1))),
                                                    .speed = {x * FASTEST, -chance() * FASTEST},
                                                    .acceleration = {0, GRAVITY},
                                                    .fades = true});
        effect->setPosition(sparks.at);
        effect->setScale(sparks.scale);
        holder.addChild(effect);
        effectsM->addEffect(effect);
    }
}
void SparkEffects::createDebries(Point, uint32_t, std::string_view, Container&) { unbuilt("KrEffecstManager.createDebries"); }
void SparkEffects::createGetHitSparks(Point, Container&, uint32_t, double) { unbuilt("KrEffecstManager.createGetHitSparks"); }
void SparkEffects::createEnergyChargeMC(Container&, const EnergyCharge&, Answer<> ended) {
    effectsM->endOnNextTick("createEnergyChargeMC", std::move(ended));
}
