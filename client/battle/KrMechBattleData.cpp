/*
 * Works out a mech's battle figures from its mounted items and passes its movements and effects on
 * to the objects that show them. The setters add up item values by slot and, for hit points,
 * energy, heat and resistances, send the sum through KrMechStatsResolver. Pushes, charges, crashes
 * and destruction go to _motions, so initialize has to run before them and before the first frame.
 * The view and the drone are optional in many places, and the figures don't depend on them.
 */
#include "client/battle/KrMechBattleData.h"

#include "client/battle/KrMechStatsResolver.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/field/MechMotions.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/GameTypes.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/MechSettings.h"
#include "client/mech/view/MechHarpoon.h"
#include "client/mech/view/MechShield.h"
#include "client/missions/KrMissionMechStats.h"

KrMechBattleData::KrMechBattleData() = default;
KrMechBattleData::~KrMechBattleData() = default;

void KrMechBattleData::initialize() { _motions = std::make_unique<MechMotions>(*this); }

void KrMechBattleData::onEnterFrameTrigger() {
    const Ref<KrMechBattleData> self = this; // a destruction may end the battle
    // The view and the drone are tested after the tick, because a motion that ends here may have
    // led to their removal.
    _motions->tick();
    if (mechView) mechView->onEnterFrameTrigger();
    if (drone && mechStructure->drone) drone->onEnterFrameTrigger();
}

void KrMechBattleData::removeMe() {
    // The member is emptied before the view is told to go, so a call of removeMe from within finds
    // nothing left to remove.
    if (const auto view = std::exchange(mechView, nullptr)) view->removeMe();
    if (const auto flying = std::exchange(drone, nullptr)) flying->removeMe();
}

// Statistics.

namespace {
using Skills = KrMechStatsResolver;
constexpr int MODULES = 8;
constexpr std::string_view SLOTS_WITH_USES[]{"sideWeapon1", "sideWeapon2", "sideWeapon3", "sideWeapon4", "topWeapon1", "topWeapon2",
                                             "teleport",    "charge",      "harpoon",     "drone",       "leg"};

// Gives null for an empty slot. Otherwise the structure's item type decides what the number means:
// an entry of the item database, or an item that the mech's player owns.
Ref<KrItemData> itemIn(const MechFigures& mech, std::string_view slotName) {
    const KrDataManager& data = *KrDataManager::gi();
    const uint32_t id = mech.mechStructure->getSlot(slotName);
    if (id == 0) return nullptr;
    return mech.mechStructure->itemType() == KrMechStructure::ITEM_TYPE_ITEM_ID ? data.itemsDB[int32_t(id)]
                                                                                : data.playersData[mech.playerID]->getItemBy(id);
}

// The member pointer selects the figure to add up over the torso and module1 to module8; empty
// slots add nothing. The leg counts only on request, which the setters make for hit points and
// resistances but not for energy, heat or ammunition.
int32_t sumOf(const MechFigures& mech, int32_t KrItemData::*field, bool withLeg = false) {
    int32_t sum = 0;
    const auto add = [&](std::string_view slotName) {
        if (const auto item = itemIn(mech, slotName)) sum += (*item).*field;
    };
    add(KrMechStructure::TORSO);
    if (withLeg) add(KrMechStructure::LEG);
    for (int module = 1; module <= MODULES; ++module) add("module" + std::to_string(module));
    return sum;
}

/// A mission remembers what its mechs can bear; 0 without one.
int32_t hitPointsOfMission(const MechFigures& mech) {
    const KrDataManager& data = *KrDataManager::gi();
    if (mech.playerID != data.myPlayerID() || !data.hasPlayerProfile() || data.myProfile()->campaign->missionID <= 0) return 0;
    const auto& mechs = data.myProfile()->campaign->mission_mechStats;
    // Mech IDs start at 1 and the list at 0, so mech 1 reads entry 0. A missing entry gives 0, and
    // setHPMax then calculates from the items.
    return mech.mechID >= 1 && mech.mechID <= mechs.size() && mechs[mech.mechID - 1] ? toInt32(mechs[mech.mechID - 1]->hpMax) : 0;
}

// Player 1's mechs pay for overload in every game type, the other player's only in PvP. With a
// weight of 1010, a maximum of 1000 and a penalty of 15 per unit, it is 150 points.
int32_t overloadPenalty(const MechFigures& mech) {
    const KrDataManager& data = *KrDataManager::gi();
    if (mech.playerID != data.player1PlayerID && data.gameType != GameTypes::GAME_TYPE_PVP) return 0;
    // The signed 64-bit difference lets a mech below the maximum come out negative, which the max
    // below turns into no penalty.
    const auto overload = int64_t(mech.mechStructure->mechWeight) - data.mechSettings->weightMax;
    return int32_t(std::max<int64_t>(0, overload) * data.mechSettings->weightOverloadHPPenalty);
}
}

void KrMechBattleData::setHPMax() {
    HPMax = hitPointsOfMission(*this);
    // Hit points from a mission are taken as they are; the penalty and the resolver apply only
    // when there are none.
    if (HPMax <= 0) HPMax = Skills::getHPMax(sumOf(*this, &KrItemData::HPBase, true) - overloadPenalty(*this), playerID);
    HP = HPMax;
}
void KrMechBattleData::setEnergyMaxAndRegeneration() {
    energy = energyMax = Skills::getEnergyBase(sumOf(*this, &KrItemData::energyBase), playerID);
    energyRegeneration = Skills::getEnergyAddon(sumOf(*this, &KrItemData::energyAddon), playerID);
}
void KrMechBattleData::setHeatMaxAndCooling() {
    heatMax = Skills::getHeatBase(sumOf(*this, &KrItemData::heatBase), playerID);
    heatCooling = Skills::getHeatAddon(sumOf(*this, &KrItemData::heatAddon), playerID);
    heat = 0;
}
void KrMechBattleData::setBulletsMax() { bullets = bulletsMax = sumOf(*this, &KrItemData::bullets); }
void KrMechBattleData::setRocketsMax() { rockets = rocketsMax = sumOf(*this, &KrItemData::rockets); }
void KrMechBattleData::setMovementParameters() {
    const auto leg = itemIn(*this, KrMechStructure::LEG);
    // Without a leg both reaches are 0, so the mech has no step to walk or jump to.
    stepsPerWalk = leg ? leg->stepsPerWalk : 0;
    stepsPerJump = leg ? leg->stepsPerJump : 0;
}
// uses starts at 0 for each filled slot, beside the item's own number in usesMax. Slots without an
// item get no entry in either.
void KrMechBattleData::setUses() {
    uses.clear();
    usesMax.clear();
    for (const std::string_view slotName : SLOTS_WITH_USES) {
        const auto item = itemIn(*this, slotName);
        if (!item) continue;
        usesMax.emplace(slotName, item->uses);
        uses.emplace(slotName, 0);
    }
}
void KrMechBattleData::setAllResistances() {
    for (const int32_t damageType : {1, 2, 3}) setSpecificResistanc(damageType);
}
void KrMechBattleData::setSpecificResistanc(int32_t damageType) {
    const auto set = [&](int32_t& resistance, int32_t KrItemData::*field) {
        resistance = Skills::getResistance(damageType, sumOf(*this, field, true), playerID);
    };
    // A damage type other than 2 or 3 is stored in resist1, though the resolver still gets the
    // number itself.
    if (damageType == 2)
        set(resist2, &KrItemData::resist2);
    else if (damageType == 3)
        set(resist3, &KrItemData::resist3);
    else
        set(resist1, &KrItemData::resist1);
}
void KrMechBattleData::resetDrone() {
    droneActive = false;
    uses["drone"] = 0;
}
// The damage ratios are overwritten, but the maxima are scaled in place, so a second call would
// multiply them again. Current HP and energy stay as they are; a caller that wants them full has
// to set them afterwards.
void KrMechBattleData::applyDifficultyMutliplier(double multiplier, bool damageOnly) {
    generalDamageRatio = stompDamageRatio = multiplier;
    if (damageOnly) return;
    // Rounds halves up: 125 * 1.5 is 187.5 and becomes 188.
    for (int32_t* maximum : {&HPMax, &heatMax, &heatCooling, &energyMax, &energyRegeneration})
        *maximum = toInt32(std::floor(*maximum * multiplier + 0.5));
}

// Motions.

void KrMechBattleData::createDrone(KrMechStructure::ItemType itemType) {
    const uint32_t id = mechStructure->drone;
    const auto torso = mechView ? mechView->holder(KrMechStructure::TORSO)->item : nullptr;
    // The drone is fitted to the torso's graphics, so the view has to carry a torso before this is
    // called; otherwise nothing happens.
    if (id == 0 || !drone || !torso) return;
    const KrDataManager& data = *KrDataManager::gi();
    uint32_t colour = 0;
    if (itemType == KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID) {
        const auto owned = data.getPlayerItemData(playerID, id);
        colour = owned ? uint32_t(owned->colorID) : 0;
        // A colour of 0 counts as not set, and the item's power colour takes its place.
        if (colour == 0) colour = data.getItemPowerColorID(playerID, id);
    }
    if (const auto item = itemIn(*this, KrMechStructure::DRONE))
        drone->initialize(item->grp(), *this, *torso->itemGrp, mechView->sizeRatio(), colour);
}
void KrMechBattleData::addDroneStaticGlow(std::string_view colour) {
    if (drone) drone->addStaticGlow(colour);
}
void KrMechBattleData::removeDroneStaticGlow() {
    if (drone) drone->removeStaticGlow();
}
void KrMechBattleData::autoDeactivateDroneInXFrames(uint32_t ticks) { _motions->deactivateDroneIn(ticks); }
void KrMechBattleData::activateShield() {
    // The flag is set even without a view, so the state doesn't depend on whether the mech is
    // shown.
    shieldActive = true;
    if (mechView) mechView->shield->activateShield_mobile(shieldType);
}
void KrMechBattleData::deactivateShield() {
    shieldActive = false;
    if (mechView) mechView->shield->deactivateShield_mobile();
}

void KrMechBattleData::launchHarpoon(std::string_view kind, double reach, double pullDistance, std::string_view direction,
                                     const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended) {
    // A push that is still running has to end before the harpoon starts. Unlike the shield, the
    // harpoon needs a view, because its callbacks are handed to it.
    endCurrentPush();
    mechView->harpoon->launchHarpoon(kind, reach, pullDistance, direction, target, std::move(reached), std::move(ended));
}

void KrMechBattleData::pushMe(double distance, bool fromBehind, Answer<> ended) { _motions->push(distance, fromBehind, std::move(ended)); }
void KrMechBattleData::endCurrentPush() { _motions->endPush(); }
bool KrMechBattleData::mechBeingPushed() const { return _motions->isPushed(); }
void KrMechBattleData::destroyMech(uint32_t destruction, uint32_t delayTicks, Answer<> ended) {
    _motions->destroy(destruction, delayTicks, std::move(ended));
}
void KrMechBattleData::charge(double targetX, Answer<> arrived) { _motions->charge(targetX, std::move(arrived)); }
void KrMechBattleData::crash(double targetX, Answer<> arrived) { _motions->crash(targetX, std::move(arrived)); }
