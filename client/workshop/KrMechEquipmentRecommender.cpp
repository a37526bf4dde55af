/*
 * Takes a list of the player's items and offers those that would improve the first mech, one
 * screen at a time. An item for which a suitable slot is found opens the recommendation screen and
 * halts the walk; the screen resumes it through checkRecommendationForNextItem() when the player
 * declines. Accepting either equips the item directly or queues a round trip through the workshop
 * with the screens director. The list, the position in it and the finish callback live in members,
 * because they have to outlast the wait for the player's answer.
 */
#include "client/workshop/KrMechEquipmentRecommender.h"

#include "client/common/Handler.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemComparisonLogic.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/shop/KrShopManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/IsOneOf.h"

namespace {
using Mech = KrMechStructure;
using Task = KrScreensDirectorTask;

constexpr uint32_t MECH = 1;
constexpr std::array EQUIPMENT_TYPES_TO_OPEN_WORKSHOP{Mech::TORSO, Mech::LEG, Mech::SIDE_WEAPON, Mech::TOP_WEAPON};
constexpr std::array NUMBERED_SLOTS{Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::MODULE};
constexpr std::array SINGLE_SLOTS{Mech::TORSO, Mech::LEG};
constexpr std::array UNLOCKED_SINGLE_SLOTS{Mech::DRONE, Mech::TELEPORT, Mech::CHARGE, Mech::HARPOON};

// Numbered types get their number appended, from 1 up to what is unlocked: with 3 unlocked, the
// type followed by 1, 2 and 3, and with 0 nothing. Torso and leg have their slot at any level,
// while the remaining types have one only when exactly 1 is unlocked. The order counts, since the
// caller prefers the earlier slot among equals.
std::vector<std::string> slotsFor(std::string_view type, uint32_t unlocked) {
    std::vector<std::string> slots;
    if (isOneOf(type, NUMBERED_SLOTS)) {
        for (uint32_t number = 1; number <= unlocked; ++number) slots.push_back(std::string(type) + std::to_string(number));
    } else if (isOneOf(type, SINGLE_SLOTS) || unlocked == 1) {
        slots.emplace_back(type);
    }
    return slots;
}
}

bool KrMechEquipmentRecommender::recommendEquippingBetterItems(std::vector<uint32_t> playerItemIDs, Answer<> onFinished,
                                                               bool blockEquipSequence) {
    // Stored before the level and tutorial checks, because finish() calls it on that early way out
    // too.
    _onFinishedCallback = std::move(onFinished);
    // Without the setting the limit is 0, so a player of level 1 is already past it and gets no
    // offers.
    const int32_t levelMax = dataM->getGeneralSetting("equipRecommendationMaxLevel", 0).toInt();
    if (tutorialM->isTutorialActive() || dataM->myProfile()->level > levelMax) return finish();
    _playerItemIDs = std::move(playerItemIDs);
    _currentPlayerItemSlot = 0;
    _blockEquipSequence = blockEquipSequence;
    return checkRecommendationForNextItem();
}

// Returns false so that callers can pass it straight on as "nothing is offered".
bool KrMechEquipmentRecommender::finish() {
    _onFinishedCallback();
    return false;
}

bool KrMechEquipmentRecommender::checkRecommendationForNextItem() {
    // The position moves on before the item is judged, so a later call starts behind the item just
    // offered. With three items of which only the second fits, the first call returns true with
    // the position at 2, and declining goes on with the third.
    while (_currentPlayerItemSlot < _playerItemIDs.size())
        if (recommend(_playerItemIDs[_currentPlayerItemSlot++])) return true;
    return finish();
}

/// The way through the workshop would end it.
bool KrMechEquipmentRecommender::isMissionRunning() const {
    // A finished mission doesn't count, even while its map is still open. The map is asked only
    // once it is known to be open.
    return screensM->isScreenOpened(SCR_MISSION_BASE_MAP) && !screensM->ask<bool>(SCR_MISSION_BASE_MAP, "isMissionComplete");
}

/// What it has to say lies over everything, also over a workshop.
bool KrMechEquipmentRecommender::isSeasonEnding() const {
    return screensM->isScreenOpened(SCR_LADDER_SEASON_END_REWARD) || screensM->isScreenOpened(SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS);
}

bool KrMechEquipmentRecommender::recommend(uint32_t playerItemID) {
    // An item that can't be found or that is already mounted somewhere is passed over without a
    // screen, and the walk goes on.
    const auto playerItem = dataM->getPlayerItemData(0, playerItemID);
    if (!playerItem || playerItem->equipped > 0) return false;
    const std::string slot = getRecommendedSlotForItemID(playerItem->itemID);
    if (slot == NO_RECOMMENDED_SLOT_FOUND) return false;

    // What the slot holds now, for the comparison. The screen takes a null here as an empty slot.
    const auto present = dataM->getPlayerItemData(0, dataM->myPlayerData()->mechStructures[MECH]->getSlot(slot));
    // Settled when the offer is made and captured by value, so the answer follows the situation in
    // which the question was asked. Types outside the list are equipped directly.
    const bool showsSequence = !_blockEquipSequence && !isMissionRunning() && !isSeasonEnding() &&
                               dataM->getGeneralSetting("equipRecommendationShowSequence", 1).toInt() == 1 &&
                               !screensM->screenNavigation->isBattleOpened() && !screensM->screenNavigation->isDailyLoginStreakBonus() &&
                               isOneOf(dataM->itemsDB[playerItem->itemID]->type, EQUIPMENT_TYPES_TO_OPEN_WORKSHOP);
    const Handler<uint32_t, uint32_t> action(this, [this, showsSequence](uint32_t acceptedID, uint32_t equipmentID) {
        if (showsSequence)
            initEquipSequence(acceptedID, equipmentID);
        else
            dataM->playerMechs->equipSpecificItem(acceptedID, equipmentID);
    });
    // The screen has to be there before it can be told what to display. The arguments must match
    // the parameters of its displayRecommendation() in order and type.
    screensM->addScreen(SCR_EQUIP_BETTER_ITEM_RECOMMENDATION);
    screensM->tell(SCR_EQUIP_BETTER_ITEM_RECOMMENDATION, "displayRecommendation", action, playerItem, slot, present);
    return true;
}

// Which slot.

bool KrMechEquipmentRecommender::canGetRecommendedSlotForItemID(int32_t itemID) {
    // Being static, this has no dataM member to use and goes through the singleton.
    const std::string& type = KrDataManager::gi()->itemsDB[itemID]->type;
    return isOneOf(type, NUMBERED_SLOTS) || isOneOf(type, SINGLE_SLOTS) || isOneOf(type, UNLOCKED_SINGLE_SLOTS);
}

/// An empty slot comes first, then the one with the lowest rarity. Nothing is proposed that the workshop would refuse, or
/// that the mech could never use.
std::string KrMechEquipmentRecommender::getRecommendedSlotForItemID(int32_t itemID) const {
    if (!canGetRecommendedSlotForItemID(itemID)) return std::string(NO_RECOMMENDED_SLOT_FOUND);
    const KrItemData& candidate = *dataM->itemsDB[itemID];
    const KrMechStructure& mech = *dataM->myPlayerData()->mechStructures[MECH];
    const PlayerMechs& mechs = *dataM->playerMechs;
    if (mechs.wouldFireJumpWithoutJumping(MECH, candidate) || mechs.wouldNeverHaveTheEnergy(MECH, candidate))
        return std::string(NO_RECOMMENDED_SLOT_FOUND);
    const uint32_t unlocked = dataM->playerLevels->getEquipmentUnlockByLevel(uint32_t(dataM->myProfile()->level), candidate.type);
    // The weight after the exchange, reckoned in signed 64 bits because the replaced weight is
    // subtracted first. A mech of 900 that swaps 100 for 250 comes to 1050 and fails a limit of
    // 1000; reaching the limit exactly is allowed.
    const auto isLightEnough = [&](uint32_t without) {
        return int64_t(mech.mechWeight) - without + candidate.weight <= dataM->mechSettings->weightMax;
    };
    std::string best(NO_RECOMMENDED_SLOT_FOUND);
    auto bestRarity = candidate.specialStatus; // what is replaced is always below
    // For a candidate of rarity 4 and slots holding 3, 2 and 2, the first is taken, then the
    // second for its lower rarity, and the third loses as an equal. An empty slot that can bear
    // the weight ends the search at once, even after a replacement was found.
    for (const std::string& slot : slotsFor(candidate.type, unlocked)) {
        if (mechs.isResistanceStacking(MECH, candidate, slot)) continue;
        const uint32_t present = mech.getSlot(slot);
        if (present == 0) {
            // Too heavy for an empty slot doesn't end the search, as a replacement also takes
            // weight away. At 950 of 1000, a candidate of 100 can't be added, but it can replace
            // an item of 80, which makes 970.
            if (isLightEnough(0)) return slot;
            continue;
        }
        const KrItemData& equipped = *dataM->getItemByPlayerItemID(present);
        if (equipped.specialStatus >= bestRarity || !isLightEnough(equipped.weight)) continue;
        // Lower rarity alone isn't enough; the item comparison must also favour the candidate.
        if (!KrItemComparisonLogic::shouldRecommendReplacingItem(equipped, candidate)) continue;
        best = slot;
        bestRarity = equipped.specialStatus;
    }
    return best;
}

// Through the workshop and back.

std::string_view KrMechEquipmentRecommender::currentLocation() const {
    // The order matters: several of these screens may be open together, and the first match
    // decides where the player returns to. Without a match it is the main menu.
    constexpr std::pair<std::string_view, std::string_view> LOCATIONS[]{
        {SCR_MULTIPLAYER_LADDER, Task::LOCATION_PVP_LOBBY},    {SCR_MISSION_WORLD_MAP, Task::LOCATION_CAMPAIGN_WORLD},
        {SCR_MISSION_BASE_MAP, Task::LOCATION_CAMPAIGN_WORLD}, {SCR_RANKING_LIST, Task::LOCATION_PVP_LOBBY},
        {SCR_HANGER_UPGRADE, Task::LOCATION_UPGRADE},          {SCR_BATTLE, Task::LOCATION_PVP_LOBBY},
    };
    for (const auto& [screen, location] : LOCATIONS)
        if (screensM->isScreenOpened(screen)) return location;
    return Task::LOCATION_MAIN_MENU;
}

// The place, the campaign and the shop category are noted before the first task is queued, because
// the trip itself leads away from them.
void KrMechEquipmentRecommender::initEquipSequence(uint32_t playerItemID, uint32_t equipmentID) {
    const std::string_view location = currentLocation();
    const Value wayBack = Value::object({{"storyID", screensM->screenTransitionsManager()->currentCampaign()}});
    const KrShopManager& shop = *KrShopManager::gi();
    const bool wasInShop = shop.isScreenOpened();
    const int32_t category = shop.currentCategory();
    KrScreensDirector& director = *screensM->screensDirector;
    director.addLocationTask(Task::LOCATION_WORKSHOP);
    director.addSequenceTask(Task::SEQUENCE_EQUIP_ITEM, 1, Value::object({{"playerItemID", playerItemID}, {"equipmentID", equipmentID}}));
    // Stands behind the equipping, so that there is a change to save, and ahead of the way back.
    director.addDataUpdateTask(Task::DATA_UPDATE_SAVE_MECH_CHANGES);
    director.addSequenceTask(Task::SEQUENCE_WORKSHOP_MECH_DANCE, 2);
    director.addLocationTask(location, wayBack);
    // The shop comes after the location, so the player first returns to where he was and then
    // finds the same category open again.
    if (wasInShop) director.addLocationTask(Task::LOCATION_SHOP, Value::object({{"category", category}}));
}
