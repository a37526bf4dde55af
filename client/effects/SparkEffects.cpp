#include "client/effects/SparkEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"

void SparkEffects::createSparksMC(Container&, const Sparks&) { unbuilt("KrEffecstManager.createSparksMC"); }
void SparkEffects::createDebries(Point, uint32_t, std::string_view, Container&) { unbuilt("KrEffecstManager.createDebries"); }
void SparkEffects::createGetHitSparks(Point, Container&, uint32_t, double) { unbuilt("KrEffecstManager.createGetHitSparks"); }
void SparkEffects::createEnergyChargeMC(Container&, const EnergyCharge&, Answer<> ended) {
    effectsM->endOnNextTick("createEnergyChargeMC", std::move(ended));
}
