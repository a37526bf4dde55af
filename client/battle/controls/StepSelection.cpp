/*
 * Runs the choice of a target step on the field, from the marking of the steps to the order that
 * moves the mech. start() stores the mode, zooms out and marks the reachable steps; fieldClicked()
 * turns a tap into a step, checks it against the rules, and then ends the choice before it gives
 * the order. The mode string is the only state: while it is empty, taps and end() do nothing.
 */
#include "client/battle/controls/StepSelection.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/MovementRules.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "runtime/display/Stage.h"

StepSelection::StepSelection(KrScreenBattleInterfaceBottom& bar) : ScreenSubject(bar, "battleInterfaceBottom"), bar(bar) {}

Ref<KrScreenBattle> StepSelection::battle() const { return screensM->getScreen<KrScreenBattle>(SCR_BATTLE); }

void StepSelection::start(std::string_view mode) {
    _mode = mode;
    battle()->movement->activateManualZoomOut();
    // Reads _mode to find the reach, so the mode must be stored before this.
    showSteps();
    bar.showSpecificInterfaceType("moveToStepSelection");
}

void StepSelection::end() {
    // Makes a second call harmless: without it the bar would be sent back to its menu although no
    // choice was open.
    if (_mode.empty()) return;
    _mode.clear();
    bar.setNextInterfaceType("menu");
    battle()->movement->teleportCanceled();
    battle()->actionRange->hideMe();
}

void StepSelection::showSteps() const {
    const Fight& fight = battle()->fight;
    const MechFigures& mech = fight.attacker();
    const int32_t last = dataM->battleState->battleData.map.stepsTotal - 1, step = mech.currentStepCode,
                  other = fight.defender().currentStepCode;
    // A teleport gets the whole field as its reach, since no step is farther away than the last
    // index. Any mode other than "teleport" and "walk" uses the jump's reach.
    const int32_t reach = _mode == "teleport" ? last : _mode == "walk" ? mech.stepsPerWalk : mech.stepsPerJump;
    int32_t from = std::max(0, step - reach), to = std::min(last, step + reach);
    // Walking cannot pass the other mech, so the range stops one step before it. With the mech on
    // 3, a reach of 2 and the opponent on 4, the range 1 to 5 becomes 1 to 3; step 3 is then
    // skipped as the mech's own, which leaves 1 and 2.
    if (_mode == "walk") (other < step ? from : to) = other < step ? std::max(from, other + 1) : std::min(to, other - 1);
    battle()->actionRange->displayRange({.firstStep = from, .steps = to - from + 1, .skipped = {step, other}, .colour = "green"});
}

void StepSelection::fieldClicked() {
    if (_mode.empty()) return;
    const auto battle = this->battle();
    const Fight& fight = battle->fight;
    const MechFigures& mech = fight.attacker();
    const Point at = battle->holder_effects->fromGlobal(screensM->screenLayers->stagePointer->pointer());
    const int32_t last = dataM->battleState->battleData.map.stepsTotal - 1;
    // A tap beside the field counts as its first or last step, so the index stays valid for the
    // rules.
    const int32_t step = std::clamp(int32_t(std::floor(at.x / KrScreenBattle::FLOOR_STEP_SIZE)), 0, last);
    const int32_t distance = std::abs(step - mech.currentStepCode);
    const auto reaches = [&](std::string_view motion) {
        return getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, step, motion) == step;
    };
    const std::string mode = _mode;
    // The rules must return exactly the tapped step, not a nearer one. Walking and jumping also
    // have their distance limits; a teleport has none here. An invalid tap leaves the choice open
    // for another try.
    const bool isValid =
        reaches(mode) && (mode != "walk" || distance <= mech.stepsPerWalk) && (mode != "walkAndJump" || distance <= mech.stepsPerJump);
    if (!isValid) return;
    // In "walkAndJump" a step that can be walked to is walked to, and the jump is kept for the
    // rest. This is settled before end(), which clears _mode; the copy in mode is needed for the
    // same reason.
    const bool walks = mode == "walk" || (distance <= mech.stepsPerWalk && reaches("walk"));
    end();
    if (mode == "teleport")
        battle->specials->teleportLocationClicked(step);
    else
        battle->movement->moveMechToStep(walks ? "walk" : "jump", step);
}
