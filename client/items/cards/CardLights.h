#pragma once

#include "client/screens/ScreenSubject.h"

#include <vector>

class Clip;
class KrItemCard;
class KrScreenItemCards;

/// The light behind rare cards, and the sparks on those that are still face down.
class CardLights : public ScreenSubject {
public:
    explicit CardLights(KrScreenItemCards& screen);
    ~CardLights() override;
    void reset() override;
    void setScale(double scale); ///< that of the cards
    void createItemCardLight(size_t card);
    void step();
    void stepSparks();

private:
    struct Light {
        Ref<Clip> clip;
        size_t card;
        double scaleMax;
        bool isHidden = false;
    };
    void breathe(const Light& light, bool isGrowing);
    void addSpark(const KrItemCard& card);

    KrScreenItemCards& _screen;
    Clip &mcLightsHolder, &mcEffectsHolder;
    std::vector<Light> _lights;
    std::vector<Ref<Clip>> _sparks;
};
