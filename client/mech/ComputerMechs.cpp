/*
 * Fills inventories with mechs that the client makes up. A mech comes from a tutorial set, from
 * the battle's prepared list or from the random builder, and its items are then added slot by
 * slot, marked with the mech's number. In a mission the power range for random items follows the
 * mission and, where it is new, the player's own mech. An opponent's mechs go into one inventory,
 * which mech 1 starts, so that mech has to be made first.
 */
#include "client/mech/ComputerMechs.h"

#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/mech/RandomMech.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Helper = KrCampaignMechsHelper;
using Mech = KrMechStructure;
using PowerRatings = ComputerMechs::PowerRatings;

/// In the order in which a mech's items come into an inventory.
// clang-format off
constexpr std::array<std::string_view, 24> SLOTS{
    Mech::TORSO, Mech::LEG, Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,
    Mech::TOP_WEAPON_2, Mech::DRONE, Mech::SHIELD, Mech::TELEPORT, Mech::CHARGE, Mech::HARPOON, "kit1", "kit2", Mech::MODULE_1,
    Mech::MODULE_2, Mech::MODULE_3, Mech::MODULE_4, Mech::MODULE_5, Mech::MODULE_6, Mech::MODULE_7, Mech::MODULE_8, Mech::PERK};
// clang-format on

// The computer's strength.

uint32_t missionPowerRating(const KrDataManager& data) {
    const KrPlayerProfile& profile = *data.myProfile();
    const KrMissionDefinitionRepository& missions = *data.campaignSettings->campaignMissionRewardsRepository;
    const auto storyID = uint32_t(profile.campaign->currentStoryID);
    const uint32_t campaignID = profile.campaign->getCurrentMission(storyID)->campaignID, mode = profile.campaign->currentMissionMode();
    const uint32_t powerRating = missions.getMissionEnemyPowerRating(storyID, campaignID, mode);
    // Even when another mode is being played, this asks about the normal one. The player's own
    // strength counts only in normal mode and only until the slot has been completed there.
    const bool isRepeated =
        data.singlePlayerM->didCompleteSlot(storyID, profile.campaign->currentMissionSlot(), Campaign::MISSION_MODE_NORMAL);
    if (mode != Campaign::MISSION_MODE_NORMAL || isRepeated) return powerRating;
    // What is new mustn't be too easy for a strong mech.
    const double multiplier = missions.getMissionDifficultyMultiplier(storyID, campaignID, mode, profile.campaign->mission_difficulty);
    // Own power is divided by the difficulty multiplier, so a higher multiplier lowers the floor.
    // With own power 20, multiplier 2 and ratio 0.5 the floor is 5: a mission rated 4 is raised to
    // 5, one rated 8 stays at 8.
    const double ownPower = data.myPlayerData()->getMechPowerRating(1, true) / multiplier;
    return std::max(powerRating, uint32_t(std::ceil(ownPower * data.campaignSettings->minimalCampaignOpponentPowerRatingRatio)));
}

PowerRatings computerPowerRatings(const KrDataManager& data) {
    // Clan bosses, raids and battles that aren't missions skip the mission lookup and get the
    // range 1 to 1.
    const bool isMission =
        data.battleState->battleType == Campaign::BATTLE_TYPE_MISSION && data.battleState->battleSubType != Campaign::ENEMY_TYPE_CLAN_BOSS;
    const auto maximum = isMission && !data.raidData->isRaidInProgress() ? int32_t(missionPowerRating(data)) : 1;
    // The range widens with the maximum: 2 gives 2 to 2, 3 gives 2 to 3, 7 gives 5 to 7 and 13
    // gives 10 to 13. The steps are placed so that the minimum doesn't drop when the maximum
    // grows: 12 and 13 both start at 10.
    const int32_t spread = maximum >= 13 ? 3 : maximum >= 7 ? 2 : maximum >= 3 ? 1 : 0;
    return {maximum - spread, maximum};
}

// Its looks.

uint32_t computerColorID(const KrDataManager& data, uint32_t playerID, const KrMechStructure& mech) {
    const KrPlayerProfile& user = *data.myProfile();
    // A boss lends its torso's colour to the whole mech; other mission enemies take the colour
    // stored with the campaign.
    if (data.battleState->battleType == Campaign::BATTLE_TYPE_MISSION)
        return data.battleState->battleSubType == Campaign::ENEMY_TYPE_BOSS ? mech.torso_colorID : user.campaign->mission_colorID;
    if (data.battleState->battleType == Campaign::BATTLE_TYPE_CLAN_BOSS) return user.clan->clanBossData->colorID;
    return ComputerMechs::getComputerColorID(data.playersProfile[playerID]->level - user.levelByItems);
}

// The online opponent is the computer only in a PvE game. Otherwise the colours in its structure
// are kept.
bool isComputer(const KrDataManager& data, uint32_t playerID) {
    return playerID == KrDataManager::LOCAL_OPPONENT_ID ||
           (playerID == KrDataManager::ONLINE_OPPONENT_ID && data.gameType == KrDataManager::GAME_TYPE_PVE);
}
}

void ComputerMechs::createPlayerInventoryLocally() {
    dataM->startInventory(KrDataManager::LOCAL_PLAYER_ID);
    dataM->addMultipleInventoryItems(KrDataManager::LOCAL_PLAYER_ID, Helper::getTutorialItems_hanger1());
}

void ComputerMechs::createComputerOpponentInventoryLocally(uint32_t opponentPlayerID, uint32_t mechID) {
    // Later mechs join the inventory that mech 1 started; starting it for each would break up the
    // set.
    if (mechID == 1) dataM->startInventory(opponentPlayerID);
    if (tutorialM->isTutorialActive()) return addTutorialOpponent(opponentPlayerID);
    const auto& mechs = dataM->computerBattles->computerMechStructures;
    // Mechs are numbered from 1, the list from 0. With two prepared mechs, mech 2 takes the second
    // and mech 3 is a random one. The prepared ones pass an empty range, since it is read only
    // when a mech has to be built.
    if (mechID <= mechs.size())
        createMechStructures_playerItemBased(opponentPlayerID, mechID, mechs[mechID - 1], {});
    else
        createMechStructures_playerItemBased(opponentPlayerID, mechID, nullptr, computerPowerRatings(*dataM.get()));
}

void ComputerMechs::addTutorialOpponent(uint32_t opponentPlayerID) {
    const KrPlayerProfile& user = *dataM->myProfile();
    const std::string_view enemy = dataM->battleState->battleSubType;
    if (enemy == Campaign::ENEMY_TYPE_TANK) {
        // Tank weapons are limited to power rating 1, without swords, and to the damage types the
        // campaign has reached.
        const auto weapons = [this](std::string_view type) {
            return getReleventItemIDsFromItemsDB(type, {1, 1}, false, getEnemyAllowedDamageTypesInCampaign());
        };
        const auto tank = Helper::getCampaignEnemyTank(weapons(Mech::SIDE_WEAPON), weapons(Mech::TOP_WEAPON));
        dataM->addMultipleInventoryItems(opponentPlayerID, tank, user.campaign->mission_colorID);
    } else if (enemy == Campaign::ENEMY_TYPE_JEEP) {
        dataM->addMultipleInventoryItems(opponentPlayerID, Helper::getTutorialEnemyJeep_mission2(), user.campaign->mission_colorID);
    } else if (enemy == Campaign::ENEMY_TYPE_MECH || enemy == Campaign::ENEMY_TYPE_BOSS || enemy == Campaign::ENEMY_TYPE_CLAN_BOSS) {
        // There are sets for the first two missions only; once two are completed, nothing is added
        // here.
        if (user.campaign->missionsCompleted > 1) return;
        const auto mech =
            user.campaign->missionsCompleted == 0 ? Helper::getTutorialEnemyMech_mission1() : Helper::getTutorialEnemyMech_mission2();
        dataM->addMultipleInventoryItems(opponentPlayerID, mech, Campaign::MISSION_COLOR_NORMAL);
    }
}

void ComputerMechs::createMechStructures_playerItemBased(uint32_t playerID, uint32_t mechID, Ref<KrMechStructure> mech,
                                                         PowerRatings powerRatings) {
    // The power range matters only here, when no mech was given.
    if (!mech) mech = createSpecificMechStructure_ItemBased(powerRatings);
    // Stays 0 for anyone but the computer, and the drone takes this colour instead of the one in
    // its structure.
    uint32_t droneColorID = 0;
    if (isComputer(*dataM.get(), playerID)) {
        droneColorID = computerColorID(*dataM.get(), playerID, *mech);
        // This paints the structure that was passed in, not a copy, so a prepared mech keeps the
        // colour afterwards. Slots without a colour of their own, such as the shield, ignore the
        // call and still report 0 below.
        for (const std::string_view slotName : SLOTS) mech->setColorID(slotName, droneColorID);
    }
    for (const std::string_view slotName : SLOTS) {
        // Empty slots are handed on as well, with item ID 0.
        KrPlayerItemDataTemplate item{.itemID = int32_t(mech->getSlot(slotName)), .equipped = mechID};
        item.colorID = slotName == Mech::DRONE ? droneColorID : mech->getColorID(slotName);
        item.setSlotName(slotName);
        dataM->addInventoryItem(playerID, item);
    }
}

Ref<KrMechStructure> ComputerMechs::createSpecificMechStructure_ItemBased(PowerRatings powerRatings) const {
    return RandomMech(*dataM.get(), powerRatings).build();
}

std::vector<int32_t> ComputerMechs::getReleventItemIDsFromItemsDB(std::string_view equipmentType, PowerRatings powerRatings,
                                                                  bool swordsAllowed,
                                                                  const std::vector<int32_t>& allowedDamageTypes) const {
    // Damage type 0 passes whatever types are allowed. Swords are recognised by the start of their
    // animation's name, not by their equipment type.
    const auto isRelevant = [&](int32_t itemID) {
        const auto item = dataM->itemsDB[itemID];
        if (!item || std::ranges::count(dataM->mechSettings->notReleasedItemChainIDs, item->chainID) > 0) return false;
        if (!swordsAllowed && item->animation.starts_with("sword")) return false;
        return item->damageType == 0 || std::ranges::count(allowedDamageTypes, item->damageType) > 0;
    };
    std::vector<int32_t> relevant;
    const auto byPowerRating = dataM->itemCatalogues->itemsByTypeAndPowerRating.find(equipmentType);
    if (byPowerRating == dataM->itemCatalogues->itemsByTypeAndPowerRating.end()) return relevant;
    for (const auto& [powerRating, itemIDs] : byPowerRating->second) {
        // These comparisons respect the sign, so a minimum of -1 lies below every rating from 0
        // up, even if the ratings are unsigned. Both ends belong to the range; the default of -1
        // to -1 finds none of those ratings.
        const bool isWanted =
            std::cmp_greater_equal(powerRating, powerRatings.minimum) && std::cmp_less_equal(powerRating, powerRatings.maximum);
        if (isWanted) std::ranges::copy_if(itemIDs, std::back_inserter(relevant), isRelevant);
    }
    return relevant;
}

std::vector<int32_t> ComputerMechs::getEnemyAllowedDamageTypesInCampaign() const {
    constexpr uint32_t STORY = Campaign::STORY_ID_CAMPAIGN_1V1;
    const auto profile = dataM->myProfile();
    if (profile->campaign->currentStoryID != int32_t(STORY)) return {1, 2, 3};
    // Made signed before the subtraction: an empty progress list gives -2 and so the first
    // chapter's types, where an unsigned size would wrap to a huge number and allow all three. If
    // the first boss slot were 10, a list of 11 gives 9 and type 1 only, a list of 12 gives 10 and
    // types 1 and 2.
    const int64_t progress = int64_t(profile->campaign->getNormalMapProgress(STORY).size()) - 2;
    if (progress < dataM->singlePlayerM->getBossSlotForChapter(STORY, 1)) return {1};
    if (progress < dataM->singlePlayerM->getBossSlotForChapter(STORY, 2)) return {1, 2};
    return {1, 2, 3};
}

uint32_t ComputerMechs::getComputerColorID(double levelDifference) {
    if (levelDifference < 0) return 3;
    if (levelDifference > 3) return 9;
    // Only whole differences have a row: 2 gives colour 8, while 1.5 finds nothing and gives 0.
    static const std::map<double, uint32_t> colours{{0, 4}, {1, 1}, {2, 8}, {3, 5}};
    const auto colour = colours.find(levelDifference);
    return colour != colours.end() ? colour->second : 0;
}
