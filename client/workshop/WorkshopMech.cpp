/*
 * Shows the current mech with its number and weight, and plays a glow on it that is counted in
 * ticks. refreshMechView makes the view the first time and afterwards rebuilds the same one, until
 * removeMe drops it and the next refresh makes another. onEnterFrameTrigger drives both the view
 * and the glow; without a view it does nothing, so a glow that was started waits.
 */
#include "client/workshop/WorkshopMech.h"

#include "client/game/KrDataManager.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechTeases.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrScreenWorkshop.h"

using Slots = KrMechStructure;

WorkshopMech::WorkshopMech(KrScreenWorkshop& screen) : WorkshopSubject(screen) {}
WorkshopMech::~WorkshopMech() = default;

void WorkshopMech::refreshMechView() {
    constexpr double SIZE = 0.58;
    if (!_mechView) {
        _mechView = make<KrMechView>();
        _mechView->initialize(dataM->player1PlayerID, "hanger", Slots::ITEM_TYPE_PLAYER_ITEM_ID, SIZE, true);
        workshop.mechViewHolder.addChild(_mechView);
    }
    // exchange stores the new perk and returns the one shown before, so the torso is forced only
    // when the perk has changed. Going from perk 1 to 2 forces it once; the next refresh compares
    // 2 with 2.
    _mechView->forceRebuildingTorso = std::exchange(_perk, mech().perk) != mech().perk;
    // The callback keeps its own reference to the view, because removeMe may have emptied
    // _mechView by the time it runs.
    _mechView->buildMech(mech(), [view = _mechView] {
        view->breathing->removeTeasers();
        view->breathing->activateBreathing();
    });
    refreshWeight(mech().mechWeight);
    refreshMechNumber();
}

bool WorkshopMech::hasTorso() const { return _mechView && _mechView->mechStructure() && _mechView->mechStructure()->torso; }

void WorkshopMech::removeMe() {
    // The field is emptied first, so a second call finds nothing to remove.
    if (const auto view = std::exchange(_mechView, nullptr)) view->removeMe();
}

void WorkshopMech::refreshMechNumber() {
    TextHolder& number = workshop.mechNumber;
    number.setVisible(KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() > 1);
    number.setText(std::to_string(workshop.currentMechID()));
}

/// Up to the limit, above it at the cost of hit points, or too heavy for any battle.
void WorkshopMech::refreshWeight(uint32_t weight) {
    const uint32_t limit = dataM->mechSettings->weightMax;
    // With a limit of 1000 and an allowed overload of 10, 1000 is still normal, 1001 to 1010 is
    // overload and 1011 is overweight. The two are never true together.
    const bool isOverweight = weight > limit + dataM->weightOverload(), isOverload = weight > limit && !isOverweight;
    const bool isHeavy = weight >= WEIGHT_EMPHASIZE_VAL;
    const std::string_view colour = isOverweight ? KrDataManager::COLOR_BAD : isOverload ? "FF6600" : isHeavy ? "FFFFFF" : "666666";

    workshop.mcWeightBackground.stopAt(isOverweight ? "overweight" : isOverload ? "overload" : "default");
    workshop.showText(workshop.txtWeightOverweight, isOverweight ? getScreenText("overweight") : "");
    workshop.showText(workshop.txtWeightOverloadTitle, isOverload ? getScreenText("overload") : "");
    workshop.showText(workshop.txtWeightOverloadPenalty,
                      isOverload ? "-" + std::to_string(dataM->playerMechs->getOverloadHPPenaltyForWeight(weight)) : "");
    workshop.mcWeightOverloadHPIcon.setVisible(isOverload);
    workshop.mcWeightIcon.stopAt(isHeavy ? 2 : 1);
    workshop.showText(workshop.txtWeight,
                      TextUtils::brightenMarkup(
                          coloured(colour, std::to_string(weight)) +
                          coloured(weight < WEIGHT_EMPHASIZE_VAL && !isOverweight ? "666666" : "FFFFFF", " / " + std::to_string(limit))));
    workshop.addChild(&workshop.mcItemComparisonHolder); // in front of everything
}

// The mech is glad.

void WorkshopMech::activateGlow(Answer<> then) {
    // Starts the count, or starts it over if a glow is running; the new answer then replaces the
    // earlier one.
    _glowTick = 0;
    _afterGlow = std::move(then);
}

void WorkshopMech::onEnterFrameTrigger() {
    if (!_mechView) return;
    _mechView->onEnterFrameTrigger();
    // A negative tick means that no glow is running.
    if (_glowTick >= 0) glow();
}

void WorkshopMech::glow() {
    constexpr int32_t TEASE = 20, FIRST = 22, LAST = 55, EVERY = 6, END = 58;
    const int32_t tick = ++_glowTick;
    if (tick == TEASE) _mechView->teases->activateTease(2);
    // The glow goes on at ticks 22, 28, 34, 40, 46 and 52 and off three ticks after each, at 25 up
    // to 55. LAST has to take in that final removal, or the glow would stay on the mech.
    if (tick >= FIRST && tick <= LAST && (tick - FIRST) % EVERY == 0)
        for (const std::string_view slot : {Slots::TORSO, Slots::LEG, Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2})
            _mechView->glows->addItemStaticGlow(slot, "lightGreen");
    if (tick >= FIRST && tick <= LAST && (tick - FIRST) % EVERY == EVERY / 2) _mechView->glows->removeAllItemsStaticGlow();
    if (tick < END) return;
    // Ends the counting, so that the answer is called once for a glow.
    _glowTick = -1;
    _afterGlow();
}
