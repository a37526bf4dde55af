/*
 * Lets up to two badges for each side slide down to the places they had in the bar when this was
 * constructed. reset has to come first, as it hides and lifts them; activate then only releases
 * one, and step moves it.
 */
#include "client/battle/controls/DestroyMechBadges.h"

#include "runtime/display/Clip.h"

namespace {
constexpr double HIDDEN_ABOVE = 65, SPEED = 0.3;
}

DestroyMechBadges::DestroyMechBadges(const Clip& bar) {
    for (size_t side = 0; side < 2; ++side)
        for (size_t number = 0; number < 2; ++number) {
            Clip& clip = bar.child("mcPlayer" + std::to_string(side + 1) + "DestroyMechBadge" + std::to_string(number + 1));
            _badges[side][number] = {&clip, clip.y()};
        }
}

void DestroyMechBadges::reset() {
    for (auto& badges : _badges)
        for (Badge& badge : badges) {
            badge.isActive = false;
            badge.clip->setVisible(false);
            badge.clip->setY(badge.restingY - HIDDEN_ABOVE);
        }
}

void DestroyMechBadges::activate(uint32_t side) {
    auto& badges = _badges.at(side - 1);
    Badge& badge = badges[badges[0].isActive ? 1 : 0];
    badge.isActive = true;
    badge.clip->setVisible(true);
}

void DestroyMechBadges::step() {
    for (auto& badges : _badges)
        for (const Badge& badge : badges) {
            // Each tick covers 30% of what is left, so the slide slows down: from 65 above it
            // moves 19.5, then 13.65. Below 1 it snaps into place, as it would otherwise only
            // creep nearer.
            const double left = badge.restingY - badge.clip->y();
            if (badge.isActive && left > 0) badge.clip->setY(left < 1 ? badge.restingY : badge.clip->y() + left * SPEED);
        }
}
