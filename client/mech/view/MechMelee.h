#pragma once

#include "client/mech/view/MechAnimation.h"

/// Blows with what a side weapon or the leg is. Each calls back when it hits.
class MechMelee final : public MechAnimation {
public:
    explicit MechMelee(KrMechView& owner) : MechAnimation(owner) {}

    void activateSword(uint32_t sideWeapon, Answer<> hit = {}, bool resumeBreathing = true);
    void activateWand(uint32_t sideWeapon, Answer<> hit = {}, bool resumeBreathing = true);
    void activateStomp(Answer<> hit = {}); ///< not while one is under way

    /// The mech stands at rest again: an arm that has struck already isn't on its way back any more.
    void endAfterBlow();

    // Every tick.
    void swordHandler();
    void wandHandler();
    void stompHandler();

private:
    struct Blow;      // how an arm strikes
    struct Striking { // an arm that does
        uint32_t arm;
        Answer<> hit;
        bool resumesBreathing;
        int tick = 0;
    };
    void strike(std::string_view name, std::optional<Striking>& state, Striking striking);
    void step(std::string_view name, std::optional<Striking>& state, const Blow& blow);

    std::optional<Striking> _sword, _wand;
    std::optional<int> _stomp;
    Answer<> _stompHit;
};
