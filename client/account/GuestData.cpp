/*
 * Collects a guest's results on this device into one object that an account can take over.
 * getGuestData works on the local player: it first turns a waiting gold package into gold, which
 * changes the profile, then condenses the campaign map, lists the items and puts everything under
 * fixed names. isGameOnDevice answers separately whether a game of that kind is being played, and
 * changes nothing.
 */
#include "client/account/GuestData.h"

#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr uint32_t STORY = Campaign::STORY_ID_CAMPAIGN_1V1;
constexpr uint32_t GOLD_PACKAGE = 2;
constexpr uint32_t DIFFICULTY_HARD = 2, DIFFICULTY_INSANE = 3;

struct GuestProgress {
    std::string mapProgress; ///< up to the last complete place
    uint32_t missionsHard = 0, missionsInsane = 0, itemBoxes = 0;

    // Loot places count as boxes and leave at the second line. Missions of other difficulties add
    // to neither counter.
    void count(const KrWorldMapLocationData& location) {
        if (location.type == KrWorldMapLocationData::TYPE_LOOT) ++itemBoxes;
        if (location.type != KrWorldMapLocationData::TYPE_MISSION) return;
        if (location.difficulty == DIFFICULTY_HARD) ++missionsHard;
        if (location.difficulty == DIFFICULTY_INSANE) ++missionsInsane;
    }
};

// Markers after the last complete place are held in `incomplete` and joined only when another
// complete one follows, so open places at the end are dropped. With C for complete and i for
// incomplete, "CiCii" becomes "CiC", and a map without a complete place gives "".
GuestProgress campaignProgress(KrPlayerProfile& profile) {
    GuestProgress progress;
    std::string incomplete;
    int32_t slot = 0;
    for (const char marker : profile.campaign->getNormalMapProgress(STORY)) {
        if (marker == Campaign::MAP_PROGRESS_COMPLETE) {
            progress.mapProgress += std::exchange(incomplete, "") + marker;
            // A complete place that the mission table doesn't know stays in the map text but isn't
            // counted.
            if (const auto location = KrDataManager::gi()->singlePlayerM->getSpecificMissionDB(STORY, slot)) progress.count(*location);
        } else {
            incomplete += Campaign::MAP_PROGRESS_INCOMPLETE;
        }
        // Advances for incomplete places too, since the slot is the place's position on the map.
        ++slot;
    }
    return progress;
}

Value ownedItems(const KrPlayerData& player) {
    Value items = Value::list();
    for (const auto& item : player.items) {
        items.add(Value::object({{"itemID", item->itemID},
                                 {"equipped", item->equipped},
                                 {"slotName", item->equipped > 0 ? item->getSlotName() : ""},
                                 {"power", item->power}}));
    }
    return items;
}

/// The package is gone then: a request that has to be repeated doesn't credit it again.
void openGoldPackage(KrPlayerProfile& profile) {
    if (profile.shop->getFreePackageAmount(GOLD_PACKAGE) != 1) return;
    profile.gold += int32_t(KrDataManager::gi()->shopTables->boostsDB[GOLD_PACKAGE]->bonusGold);
    profile.shop->removeFreePackage(GOLD_PACKAGE);
}
}

bool isGameOnDevice() {
    const KrDataManager& data = *KrDataManager::gi(); // asked for before everything has been started, too
    // The profile is asked for last, so it matters only in the two tutorial types; without one the
    // answer is no.
    return (data.gameType == KrDataManager::GAME_TYPE_TUTORIAL || data.gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE) &&
           data.myProfile();
}

Value getGuestData() {
    const KrDataManager& data = *KrDataManager::gi();
    // Needs the local player to be set up: his profile and items are used without asking whether
    // they exist.
    KrPlayerProfile& profile = *data.playersProfile[KrDataManager::LOCAL_PLAYER_ID];
    // Must come before the object is built, or "gold" would lack the bonus.
    openGoldPackage(profile);
    const GuestProgress campaign = campaignProgress(profile);
    return Value::object({{"gold", profile.gold},
                          {"xp", profile.XP()},
                          {"bonusTokens", profile.tokens},
                          {"battlesVSComputer", profile.battles->battlesVSComputer},
                          {"winsVSComputer", profile.battles->winsVSComputer},
                          {"items", ownedItems(*data.playersData[KrDataManager::LOCAL_PLAYER_ID])},
                          {"tutorialLevel", profile.tutorialLevel},
                          {"mapProgress", campaign.mapProgress},
                          {"missionsCompleted", profile.campaign->missionsCompleted},
                          {"missionsCompleted_hard", campaign.missionsHard},
                          {"missionsCompleted_insane", campaign.missionsInsane},
                          {"itemBoxesPickedUp", campaign.itemBoxes},
                          {"itemBoxesBought", profile.shop->itemBoxesBought_guest},
                          {"name", profile.playerName}});
}
