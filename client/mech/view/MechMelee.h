#pragma once

#include "client/mech/view/MechAnimation.h"

/// Blows with what a side weapon or the leg is. Each calls back when it hits.
class MechMelee final : public MechAnimation {
public:
    explicit MechMelee(KrMechView& owner) : MechAnimation(owner) {}

    void activateSword(uint32_t sideWeapon, Answer<> hit = {}, bool resumeBreathing = true);
    void activateWand(uint32_t sideWeapon, Answer<> ended = {}, bool resumeBreathing = true);
    void activateStomp(Answer<> hit = {});

    // Every tick.
    void swordHandler();
    void wandHandler();
    void stompHandler();
};
