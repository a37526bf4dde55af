/*
 * Looks for an equipped item that the recommended materials would raise by enough levels, and
 * offers it to the player on a screen. showBoostRecommendation asks for such an item, which spends
 * the permission granted beforehand, and opens the screen only if one is found. If the player
 * accepts, the item and the origin are stored and the upgrade screen follows.
 */
#include "client/upgrade/KrMechBoostRecommender.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/MechSettings.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "client/upgrade/KrUpgradeManager.h"

bool KrMechBoostRecommender::isRecommendationDue() {
    // The permission is spent even if a later condition fails, so one grant leads to one check at
    // most.
    if (!std::exchange(_isNextRecommendationAllowed, false)) return false;
    const auto properties = dataM->mechSettings->oneClickBoostData;
    return properties && !tutorialM->isTutorialActive() && !dataM->getRecommendedBoostMaterialPlayerItemIDs().empty() &&
           dataM->myProfile()->level <= int64_t(properties->recommendationMaxLevel);
}

uint32_t KrMechBoostRecommender::getRecommendedPlayerItemIDForBoost() {
    if (!isRecommendationDue()) return NO_RECOMMENDATION;
    const KrOneClickBoostProperties& properties = *dataM->mechSettings->oneClickBoostData;
    const auto kits = dataM->getRecommendedBoostMaterialPlayerItemIDs();
    // The order of types decides first: an item of an earlier type wins over one of a later type,
    // however much the latter would gain. Within a type the first match in the player's list wins.
    for (const std::string& type : properties.itemTypesRecommendationOrder)
        for (const auto& owned : dataM->myPlayerData()->items) {
            const auto item = dataM->itemsDB[owned->itemID];
            if (owned->equipped != 1 || !item || item->type != type) continue;
            const auto boost = KrUpgradeManager::gi()->getPotentialBoostInfo(owned->playerItemID, kits);
            // With a minimum of 3, an item at level 10 qualifies if the kits bring it to 13 or
            // more.
            if (boost.targetItemDisplayLevelAfterBoost >= int64_t(item->displayLevel) + properties.minBoostLevelsForBoost)
                return owned->playerItemID;
        }
    return NO_RECOMMENDATION;
}

void KrMechBoostRecommender::showBoostRecommendation(uint32_t origin) {
    // This comes before the search, so the permission is still there for the next refresh.
    if (dataM->myProfile()->hasPandingLevelUp()) return; // which comes first; another refresh will do
    const uint32_t playerItemID = getRecommendedPlayerItemIDForBoost();
    if (playerItemID == NO_RECOMMENDATION) return;
    const Answer<uint32_t> accepted([self = Ref(this), origin](uint32_t acceptedID) {
        self->setActiveRecommendation(acceptedID, origin);
        self->screensM->screenTransitionsManager()->upgrade();
    });
    screensM->addScreen(SCR_BOOST_ITEM_RECOMMENDATION);
    screensM->tell(SCR_BOOST_ITEM_RECOMMENDATION, "displayRecommendation", accepted, dataM->getPlayerItemData(0, playerItemID));
}

void KrMechBoostRecommender::setActiveRecommendation(uint32_t playerItemID, uint32_t origin) {
    _activeRecommendationPlayerItemID = playerItemID;
    _recommendationOrigin = origin;
}
