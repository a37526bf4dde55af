/*
 * Gathers from the manager's figures what one place of the base shows and which actions it offers.
 * The constructor takes one of two ways, for an empty place or for a structure, and the flags of
 * the other way keep their defaults. For a structure, the countdown and what can be collected are
 * settled first, because the question of upgrading depends on both.
 */
#include "client/base/KrBaseBuildingStructureData.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/tutorial/KrTutorialManager.h"

#include <algorithm>

namespace {
using Data = KrBaseBuildingStructureData;
using Rules = KrBaseBuildingDB;
// In the tutorial, position 3 and those above it can't be built on yet.
constexpr uint32_t LAST_PLACE_IN_TUTORIAL = 2;

const KrBaseBuildingManager& base() { return *KrDataManager::gi()->baseBuildingManager; }

// Some gold below the minimum gives GOLD_0, which can be collected but isn't worth a sign. From
// the minimum on, the bounds are tested from the top down: 70 percent gives GOLD_3, 100 gives
// GOLD_FULL.
Data::CollectType collectTypeOfMine(uint32_t position) {
    const uint32_t percent = base().getGoldPercentReadyToBeCollected(position);
    if (percent < BaseFigures::MIN_MINED_GOLD_PERCENT_FOR_COLLECTION)
        return base().getGoldReadyToBeCollected(position) > 0 ? Data::COLLECT_TYPE_GOLD_0 : Data::COLLECT_TYPE_NONE;
    if (percent >= 100) return Data::COLLECT_TYPE_GOLD_FULL;
    if (percent >= 66) return Data::COLLECT_TYPE_GOLD_3;
    return percent >= 33 ? Data::COLLECT_TYPE_GOLD_2 : Data::COLLECT_TYPE_GOLD_1;
}

Data::CollectType collectTypeOfFactory(uint32_t position) {
    const uint32_t ready = base().getNumberOfItemsReadyToBeCollected(position);
    // Counts on the four item types being numbered in a row: 1 item gives 20, 3 give 22, and 7 are
    // cut to 4 and give 23.
    return ready == 0 ? Data::COLLECT_TYPE_NONE : Data::CollectType(Data::COLLECT_TYPE_ITEMS_1 + std::min(ready, 4u) - 1);
}

/// Three stages of every structure are drawn, and of an item factory also without smoke and light.
uint32_t frameOf(uint32_t type, uint32_t level, bool isResting) {
    // Level 6 is in the first stage, 7 in the second and 14 in the third. The resting frames
    // follow the three others, so a resting factory of level 7 shows frame 2 + 3 = 5.
    constexpr uint32_t SECOND_STAGE = 7, THIRD_STAGE = 14, STAGES = 3;
    const uint32_t stage = level >= THIRD_STAGE ? 3 : level >= SECOND_STAGE ? 2 : 1;
    return type == Rules::STRUCTURE_TYPE_ITEM_FACTORY && isResting ? stage + STAGES : stage;
}
}

KrBaseBuildingStructureData::KrBaseBuildingStructureData(uint32_t position) : position(position) {
    base().state.getStructureState(position) ? fillStructure() : fillPlace();
}

uint32_t KrBaseBuildingStructureData::skipCostTokens() const { return canSkip ? base().getCostTokensToSkipStructure(position) : 0; }

void KrBaseBuildingStructureData::fillPlace() {
    canBuild = !base().getStructureTypesThatCanBeBuilt().empty();
    buildDisabled = canBuild && (base().isAnyStructureUpgrading() ||
                                 (KrTutorialManager::gi()->isTutorialActive() && position > LAST_PLACE_IN_TUTORIAL));
}

void KrBaseBuildingStructureData::fillStructure() {
    // Found for certain, as the constructor comes here only when the place has a structure.
    const auto& structure = *base().state.getStructureState(position);
    type = structure.type;
    level = structure.level;
    hasInfo = true;
    isUnderConstruction = base().isStructureUpgrading(position);
    // Keeps a copy of the position and not `this`, so the countdown still works when this object
    // has been copied or is gone.
    if (isUnderConstruction) timerProvider = [place = position] { return base().getSecondsLeftToUpgradeStructure(place); };
    if (base().getSecondsLeftToFinishProducingItems(position) > 0)
        timerProvider = [place = position] { return base().getSecondsLeftToFinishProducingItems(place); };
    canSkip = bool(timerProvider);

    if (type == Rules::STRUCTURE_TYPE_GOLD_MINE) collectType = collectTypeOfMine(position);
    if (type == Rules::STRUCTURE_TYPE_ITEM_FACTORY) {
        canProduce = true;
        produceDisabled = isUnderConstruction;
        collectType = collectTypeOfFactory(position);
        isIdle = !isUnderConstruction && base().getNumberOfItemsStillInQueue(position) == 0;
    }
    // Asks the manager for the level, because `level` already names the coming one during
    // construction.
    structureViewFrame = frameOf(type, base().getStructureLevel(position), isIdle || isUnderConstruction);
    // While something is running, no upgrade is offered and all its flags stay false.
    if (!canSkip) fillUpgrade();
}

void KrBaseBuildingStructureData::fillUpgrade() {
    const auto upgradeState = base().getStructureUpgradeState(position);
    canUpgrade = upgradeState != BaseFigures::STRUCTURE_UPGRADE_STATE_MAX_LEVEL;
    highlightUpgrade = upgradeState == BaseFigures::STRUCTURE_UPGRADE_STATE_CAN_UPGRADE;
    const bool isOnlyGoldMissing = upgradeState == BaseFigures::STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD;
    // Missing gold alone doesn't disable the button, but resources worth collecting do, even if
    // the upgrade could be paid. `collectType` therefore has to be set before.
    upgradeDisabled = canUpgrade && (isWorthCollecting() || !(highlightUpgrade || isOnlyGoldMissing));
}
