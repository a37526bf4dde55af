/*
 * Gathers from the base's state and rules what the rows of one factory's list show. Each kind gets
 * its texts, price and lock, and the one in the queue also gets its amounts, its end time and a
 * way to ask for the skip price.
 */
#include "client/base/KrItemFactoryItemTypeData.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"

std::vector<KrItemFactoryItemTypeData> getItemFactoryItemTypesData(uint32_t position) {
    constexpr uint32_t NEXT_LEVELS = 2;
    const KrBaseBuildingManager& base = *KrDataManager::gi()->baseBuildingManager;
    const KrLanguageManager& language = *KrLanguageManager::gi();
    std::vector<KrItemFactoryItemTypeData> types;
    const auto* factory = base.state.getStructureState(position);
    // An empty place or another structure gives an empty list.
    if (!factory || factory->type != KrBaseBuildingDB::STRUCTURE_TYPE_ITEM_FACTORY) return types;

    const uint32_t highest = base.db.getStructureMaxLevel(factory->type);
    const bool isProducing = base.getSecondsLeftToFinishProducingItems(position) > 0;
    for (uint32_t level = 1; level <= highest; ++level) {
        // Leaves a gap before the best one: at factory level 3 of 20 the list holds 1 to 5 and 20.
        // From level 17 on there is no gap, and the best is still listed once.
        if (level > factory->level + NEXT_LEVELS && level < highest) continue;
        KrItemFactoryItemTypeData& type = types.emplace_back();
        const bool isInQueue = level == factory->itemFactoryItemTypeInQueue;
        type.level = level;
        type.title = language.getText(base.db.getItemFactoryLevelTitle(level));
        type.desc = language.getText(base.db.getItemFactoryLevelDescription(level));
        type.visualID = uint32_t(base.db.getItemFactoryLevelVisualID(level));
        type.goldCost = base.getItemFactoryProductionPriceForPlayer(level);
        type.locked = factory->level < level;
        type.lockedLevel = type.locked ? level : 0;
        // While something is being made, only its own row stays usable; the other open ones wait.
        type.interactable = !type.locked && (!isProducing || isInQueue);
        if (!isInQueue) continue;
        // A function and not a number, so that the row gets the present price each time it asks.
        // It refers to the manager, which must outlive the rows.
        type.tokensCost = [&base, position] { return base.getCostTokensToSkipStructure(position); };
        type.amountInQueue = factory->itemFactoryItemsInQueue;
        type.amountReady = base.getNumberOfItemsReadyToBeCollected(position);
        // Turned from seconds left into a point in time, so the row can count down without new
        // data.
        type.endBuildTime = base.now() + base.getSecondsLeftToItemFactoryNextItemReadyTime(position);
    }
    return types;
}
