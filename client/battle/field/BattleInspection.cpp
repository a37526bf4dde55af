/*
 * Shows details of what a resting finger points at: an item of the opponent's mech with its glow,
 * tooltip and reach, or a floor buff. On each tick the handler asks mayInspect(), finds the
 * nearest item and compares it with the one on show, so glows and tooltips change only when the
 * target does. Items and floor buffs keep separate memories, _shown and _lastFloorBuffStep. show()
 * always goes through hide() first, which takes back everything that show() had put up.
 */
#include "client/battle/field/BattleInspection.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/field/KrFloorBuff.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechEntries.h"
#include "client/mech/view/MechGlows.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Stage.h"

namespace {
using Slots = KrMechStructure;
constexpr double INSPECT_OPPONENT_WEAPONS_RANGE = 225; // pixels on the screen
// Apart from FIELD_TOP, which is on the screen, these are field coordinates. Y grows downwards, so
// -120 lies above 40.
constexpr double FIELD_TOP = 108, LOWEST_Y = 40, HIGHEST_BUFF_Y = -120, BUFF_RANGE = 100;
constexpr Rect EMOTES{220, 0, 361, 181};

double distance(Point from, Point to) { return std::hypot(from.x - to.x, from.y - to.y); }
}

void BattleInspection::reset() {
    _shown = {};
    _lastFloorBuffStep = -1;
    ignoreLegTooltip = false;
}

void BattleInspection::opponentMechTooltipHandler() {
    const std::string_view type = dataM->battleState->battleType;
    // In other types of battle neither items nor floor buffs are inspected.
    if (type != KrSinglePlayerManager::BATTLE_TYPE_REGULAR && type != KrSinglePlayerManager::BATTLE_TYPE_MISSION) return;
    const Point finger = screensM->screenLayers->stagePointer->pointer();
    const Point onField = battle.holder_main.fromGlobal(finger);
    const bool inspects = mayInspect(finger);
    const Item item = inspects && onField.y < LOWEST_Y ? nearestItem(onField) : Item{};
    // The comparison includes the mech's ID, so the same slot on the next mech counts as a new
    // item and is shown afresh.
    if (item != _shown) item.type.empty() ? hide() : show(item);
    // Called even when inspecting is not allowed, as this is how a floor buff's tooltip disappears
    // once the finger is lifted.
    inspectFloorBuffs(onField, inspects);
}

// Besides the finger's place and how long it has rested, this makes sure that both mechs exist and
// have views. nearestItem() and show() use these without checking again.
bool BattleInspection::mayInspect(Point finger) const {
    const TouchDispatch& touch = *screensM->touchDispatch;
    if (!touch.mobileMouseDown || touch.mobileMouseDownFrames < TouchDispatch::MOBILE_MOUSE_DOWN_FRAMES_FOR_BATTLE_TOOLTIP) return false;
    const bool isOnEmotes = EMOTES.contains(finger) && screensM->isScreenOpened(SCR_BATTLE_INTERFACE_EMOTES);
    if (finger.y <= FIELD_TOP || isOnEmotes || screensM->screenNavigation->secondaryBattleScreensOpened) return false;
    // Inspection stays off until the player has won the tutorial battles.
    if (dataM->myProfile()->battles->winsVSComputer < KrDataManager::TUTORIAL_BATTLES) return false;
    // While a step is being chosen, a finger on the field means a target and not a question about
    // an item.
    if (screensM->ask<bool>(SCR_BATTLE_INTERFACE_BOTTOM, "isMoveMechToStepActive")) return false;
    const auto mine = fight.getMechBattleData(dataM->player1PlayerID), theirs = fight.getMechBattleData(dataM->player2PlayerID);
    return mine && mine->mechView && theirs && theirs->mechView && theirs->HP > 0 && theirs->mechView->isVisible() &&
           !theirs->mechView->entries->entryAnimationActive();
}

// Items.

BattleInspection::Item BattleInspection::nearestItem(Point onField) const {
    const auto mech = fight.getMechBattleData(dataM->player2PlayerID);
    const KrMechView& view = *mech->mechView;
    const auto distanceTo = [&](const Node& node) {
        const Rect bounds = node.bounds(&battle.holder_main);
        return distance(onField, {bounds.x + bounds.width / 2, bounds.y + bounds.height / 2});
    };
    // The limit is in screen pixels while distances are measured on the field, so it grows as the
    // view shrinks: at a scale of 0.5 it is 450. Beyond it no item is looked for, however near one
    // may be.
    if (distanceTo(*view.holder(Slots::TORSO)) >= INSPECT_OPPONENT_WEAPONS_RANGE / battle.camera->viewScale()) return {};

    Item nearest;
    double least = std::numeric_limits<double>::max();
    const auto consider = [&](std::string_view type, uint32_t equipmentID, const Node& picture) {
        const double to = distanceTo(picture);
        // On a tie the item considered first stays: side weapons, then top weapons, the legs, and
        // last the drone.
        if (to >= least) return;
        least = to;
        nearest = {std::string(type), equipmentID, mech->mechID};
    };
    const auto considerWeapons = [&](std::string_view type, uint32_t most) {
        for (uint32_t number = 1; number <= most; ++number) {
            const std::string slot = Slots::getEquipmentSlotByTypeAndID(type, number);
            // Empty slots are passed over, so a holder without a weapon cannot win.
            if (mech->mechStructure->getSlot(slot)) consider(type, number, *view.holder(slot));
        }
    };
    considerWeapons(Slots::SIDE_WEAPON, MAX_SIDE_WEAPONS);
    considerWeapons(Slots::TOP_WEAPON, MAX_TOP_WEAPONS);
    // The legs count as one item, measured at the first leg.
    if (!ignoreLegTooltip) consider(Slots::LEG, 1, *view.holder("leg1"));
    if (mech->droneActive && mech->drone && mech->drone->droneGrp) consider(Slots::DRONE, 1, *mech->drone->droneGrp);
    return nearest;
}

// Undoes both kinds of glow: the animated one on the player's mech and the static ones on the
// opponent's items and drone. Either mech or its view may already be gone, as hide() can run after
// a mech has left.
void BattleInspection::clearGlows() const {
    const auto mine = fight.getMechBattleData(dataM->player1PlayerID), theirs = fight.getMechBattleData(dataM->player2PlayerID);
    if (mine && mine->mechView) mine->mechView->glows->removeAnimatedGlow();
    if (!theirs) return;
    if (theirs->mechView) theirs->mechView->glows->removeAllItemsStaticGlow();
    theirs->removeDroneStaticGlow();
}

void BattleInspection::show(const Item& item) {
    constexpr std::string_view GLOW = "lightGreen";
    const auto mech = fight.getMechBattleData(dataM->player2PlayerID);
    const std::string slot = Slots::getEquipmentSlotByTypeAndID(item.type, item.equipmentID);
    const auto record = fight.itemOf(*mech, slot);
    // Leaves before hide(), so an item without a record changes nothing and the earlier one stays
    // on show.
    if (!record) return;
    // Has to come before _shown is set, because hide() empties it and would otherwise clear the
    // new item.
    hide();
    _shown = item;
    if (item.type == Slots::DRONE)
        mech->addDroneStaticGlow(GLOW);
    else
        mech->mechView->glows->addItemStaticGlow(slot, GLOW);
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "displayToolTips", dataM->player2PlayerID, item.type, item.equipmentID);
    showReach(item);
    // The player's own mech glows as well when the range check passes for this item.
    if (isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, record->itemID))
        fight.getMechBattleData(dataM->player1PlayerID)->mechView->glows->addAnimatedGlow();
}

void BattleInspection::hide() {
    // Without this, tooltips opened by something else would be closed although no item is on show
    // here.
    if (_shown.type.empty()) return;
    _shown = {};
    clearGlows();
    battle.actionRange->hideMe();
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "hideToolTips");
}

// Works from the opponent towards the player. With the opponent on 8, the player on 3, a base of 1
// and an addon of 3, the distances are 2 to 4, so the result starts at step 4 and has 3 steps. If
// both stand on the same step, the reach goes to the right.
BattleInspection::Reach BattleInspection::getOpponentReach(int32_t opponentStep, int32_t playerStep, int32_t rangeBase, int32_t rangeAddon,
                                                           int32_t stepsTotal) {
    // An unlimited range gives no steps, and showReach() then marks nothing.
    if (rangeAddon >= RANGE_EVERYWHERE) return {};
    const int32_t nearest = rangeBase + 1, farthest = rangeBase + rangeAddon;
    const bool toLeft = opponentStep > playerStep;
    const int32_t first = toLeft ? std::max(0, opponentStep - farthest) : opponentStep + nearest;
    const int32_t last = toLeft ? opponentStep - nearest : std::min(stepsTotal - 1, opponentStep + farthest);
    // The difference turns negative when even the nearest step lies off the field: from step 1 to
    // the left with a base of 2, last is -2 and first is 0. The lower limit makes that zero steps.
    return {first, std::max(0, last - first + 1)};
}

void BattleInspection::showReach(const Item& item) const {
    const MechFigures &theirs = fight.mech(dataM->player2PlayerID), &mine = fight.mech(dataM->player1PlayerID);
    // Used without a check, which holds because show() has found the same record just before.
    const auto record = fight.itemOf(theirs, Slots::getEquipmentSlotByTypeAndID(item.type, item.equipmentID));
    const int32_t from = theirs.currentStepVisual, to = mine.currentStepVisual;
    const Reach reach = getOpponentReach(from, to, record->rangeBase, record->rangeAddon, dataM->battleState->battleData.map.stepsTotal);
    if (reach.steps == 0) return;
    // With a base of 0 the reach begins right beside the opponent, so the border on the opponent's
    // side is left out and only the far one is drawn.
    const bool isMelee = record->rangeBase == 0;
    battle.actionRange->displayRange(
        {.firstStep = reach.firstStep, .steps = reach.steps, .leftBorder = !isMelee || from > to, .rightBorder = !isMelee || from <= to});
}

// Floor buffs.

void BattleInspection::inspectFloorBuffs(Point onField, bool mayInspect) {
    const int32_t step = int32_t(std::floor(onField.x / KrScreenBattle::FLOOR_STEP_SIZE));
    // The finger must be within 100 pixels of the middle of the step and within the height band
    // around the floor.
    const bool isNear = mayInspect && onField.y < LOWEST_Y && onField.y > HIGHEST_BUFF_Y &&
                        std::abs(onField.x - KrScreenBattle::stepCentre(step)) < BUFF_RANGE;
    KrFloorBuff* buff = isNear ? battle.floorBuffs->at(step) : nullptr;
    const int32_t shown = buff ? step : -1;
    // A finger resting on the same buff, or on none, ends here, so the tooltip is not built anew
    // every tick.
    if (shown == _lastFloorBuffStep) return;
    if (KrFloorBuff* last = battle.floorBuffs->at(_lastFloorBuffStep)) last->deactivateMouseOverEffect();
    _lastFloorBuffStep = shown;
    if (!buff) return tooltip->hideToolTip();
    buff->activateMouseOverEffect();
    tooltip->showToolTip("floorBuff", buff->type, buff->subType);
}
