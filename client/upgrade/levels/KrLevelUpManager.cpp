/*
 * Takes a level-up from its arrival to its payment. keep puts it into the profile and on the
 * device, displayLevelUpPopUp shows it once the screens director has no tasks, and
 * applyLevelUpData pays it and clears both places. The copy on the device lets recall show a level
 * again after a new start, marked as paid so that nothing is credited twice. Two flags carry the
 * flow across messages: _isWaitingForDirector for a popup put off, _isRead for one that was
 * applied and may be followed by the next.
 */
#include "client/upgrade/levels/KrLevelUpManager.h"

#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopSettings.h"
#include "client/sound/KrSoundManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"

namespace {
constexpr std::string_view UNSEEN = "levelUp";

void recallLevel(const Value&) { KrLevelUpManager::gi()->recall(); }
const InitialDataArea LEVEL(InitialDataStep::Features, recallLevel);
}

KrLevelUpManager::KrLevelUpManager() {
    generateSingletonClassesPointers();
    KrPubSub::sub(MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS, this, &KrLevelUpManager::directorFinished);
    KrPubSub::sub(MESSAGE_SCREEN_CLOSED, this, &KrLevelUpManager::screenClosed);
}

void KrLevelUpManager::keep(const Ref<KrLevelUpData>& level) {
    if (!level || !level->hasContent()) return;
    if (level->reward) // the server may know items that this version lacks
        std::erase_if(level->reward->items, [this](const auto& item) { return !dataM->itemsDB[item->itemID]; });
    Ref<KrLevelUpData>& waiting = dataM->myProfile()->levelUpData;
    const bool isOnShow = screensM->isScreenOpened(SCR_LEVEL_UP_NEW); // and is paid when that closes
    // Only the newest level is held, so an unseen one hands over its reward: 10 gold waiting and
    // 20 arriving make 30. One that is on show is left out, because it will still be paid by
    // itself.
    if (waiting && waiting != level && !isOnShow) level->addRewardOf(*waiting);
    waiting = level;
    dataM->localStores->setUnseen(UNSEEN, level->toValue());
}

void KrLevelUpManager::expectNext(bool isExpected) {
    const KrPlayerProfile& profile = *dataM->myProfile();
    // A level that waits has its own record under the same key, which the guess below would
    // overwrite.
    if (profile.hasPandingLevelUp()) return;
    // A forecast from what is known here. At level 4 it says 5, and recall uses it only if the
    // profile is at 5 by then.
    const Value next = Value::object(
        {{"newLevel", profile.level + 1}, {"reward", Value::object({{"tokens", dataM->shopSettings->bonusTokensPerLevelUp}})}});
    dataM->localStores->setUnseen(UNSEEN, isExpected ? next : Value());
}

void KrLevelUpManager::recall() {
    KrPlayerProfile& profile = *dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    const auto level = KrLevelUpData::create(dataM->localStores->unseen(UNSEEN));
    if (level->newLevel == 0 || std::cmp_not_equal(level->newLevel, profile.level)) return; // he has played elsewhere since
    // The profile already stands at this level, so pay must not run for it again.
    level->isPaid = true;
    profile.levelUpData = level;
}

void KrLevelUpManager::fuelTold() {
    // pay then leaves the fuel alone instead of overwriting the amount the server has told.
    if (const auto level = dataM->myProfile()->levelUpData) level->isFuelThere = true;
}

void KrLevelUpManager::displayLevelUpPopUp() {
    if (screensM->screensDirector->hasTasks()) {
        _isWaitingForDirector = true;
        return;
    }
    const auto profile = dataM->myProfile();
    if (screensM->isScreenOpened(SCR_LEVEL_UP_NEW) || !profile->hasPandingLevelUp()) return;
    soundM->createSound("levelUp");
    screensM->addScreen(SCR_LEVEL_UP_NEW);
    screensM->tell(SCR_LEVEL_UP_NEW, "show", profile->levelUpData);
}

void KrLevelUpManager::directorFinished() {
    // The flag is cleared before the call, because displayLevelUpPopUp sets it again if new tasks
    // have come up.
    if (std::exchange(_isWaitingForDirector, false)) displayLevelUpPopUp();
}

/// Another level may have come while this one was read. A battle that has begun meanwhile comes first.
void KrLevelUpManager::screenClosed(const Value& message) {
    // The exchange runs only for the level-up screen; the closing of another screen leaves _isRead
    // as it is.
    if (message["screen"] != SCR_LEVEL_UP_NEW || !std::exchange(_isRead, false)) return;
    if (dataM->myProfile()->hasPandingLevelUp() && !screensM->screenNavigation->isBattleOpened()) displayLevelUpPopUp();
}

void KrLevelUpManager::refuel() {
    KrBattleCreditsManager& fuel = *dataM->battleCreditsManager;
    // Half of the maximum comes on top of what is left: 3 left and a maximum of 8 ask for 3 + 4 =
    // 7.
    if (dataM->getGeneralSetting("giveHalfBattleCreditsOnLevelUp", false).toBool())
        fuel.setBattleCredits(dataM->myProfile()->battleCredits + dataM->campaignSettings->battleCreditsMax / 2);
    else
        fuel.setBattleCreditsToMax();
}

void KrLevelUpManager::applyLevelUpData(const Ref<KrLevelUpData>& level) {
    // Paying has to come before reset, which replaces the reward with an empty one.
    if (!level->isPaid) pay(*level);
    level->reset();
    KrPlayerProfile& profile = *dataM->myProfile();
    _isRead = true;
    // keep may have put in a newer level while this one was on show; clearing the profile and the
    // record now would lose it.
    if (profile.levelUpData != level) return; // a newer one waits on
    profile.levelUpData = nullptr;
    dataM->localStores->setUnseen(UNSEEN, nullptr);
}

/// What the server left out stays as it is.
void KrLevelUpManager::pay(const KrLevelUpData& level) {
    KrPlayerProfile& profile = *dataM->myProfile();
    // Must be set before refuel, which fills up by this maximum.
    if (level.battleCreditsMax > 0) dataM->campaignSettings->battleCreditsMax = level.battleCreditsMax;
    if (!level.isFuelThere) refuel();
    if (level.newLevel > 0) profile.level = profile.lastLevel = int32_t(level.newLevel);
    int32_t& room = profile.shop->inventorySizeState.maxSize;
    room = std::max(room, int32_t(level.inventorySlots)); // nobody loses room

    if (const auto reward = level.reward) {
        for (const auto& item : reward->items) {
            profile.shop->newItemsPurchased.push_back(item->playerItemID);
            dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), item->itemID, item->playerItemID);
        }
        if (reward->hasBoxes()) {
            profile.shop->addFreePackages(reward->boxes);
            screensM->addScreen(SCR_GET_ITEMS_NO_SPACE);
        }
        // A negative amount counts as 0, so a level never takes gold or tokens away.
        profile.gold += std::max(reward->gold, 0);
        profile.addBonusTokens(std::max(reward->tokens, 0));
    }
}
