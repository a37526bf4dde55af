/*
 * Sets up battles against a computer opponent and creates missions on the client.
 * startBattleVSComputer writes the kind of battle, the field and the starting steps into
 * battleState, keeps the rest in _pendingStart and lets requestStart ask the server where that is
 * needed. The answer comes back through startedBattleVSComputer or startedBattleVSComputerFailed.
 * A success runs completeStart, which builds the opponent's profile, inventory and player data and
 * then calls started. fillInventory reads battleState and computerMechStructures, so both have to
 * be filled before completeStart runs.
 */
#include "client/battle/ComputerBattles.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/ComputerNames.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionServerToClientStats.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/NameGenerator.h"
#include "client/utils/OvLogger.h"
#include "client/utils/RandomUtils.h"
#include "client/utils/SyncRandom.h"
#include "runtime/base/Chance.h"

namespace {
using Battle = ComputerBattles::ComputerBattle;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;
using Helper = KrCampaignMechsHelper;
using Mech = KrMechStructure;

// The order decides: a tutorial or PvP game type that is already set wins over what the battle
// asks for. A clanWarOpponentID without onServer still gives GAME_TYPE_PVE.
uint32_t chooseGameType(const Data& data, const Battle& battle) {
    if (data.gameType == Data::GAME_TYPE_TUTORIAL || data.gameType == Data::GAME_TYPE_TUTORIAL_PVE) return Data::GAME_TYPE_TUTORIAL_PVE;
    if (data.gameType == Data::GAME_TYPE_PVP) return Data::GAME_TYPE_PVP; // a bot match
    if (!battle.onServer) return Data::GAME_TYPE_PVE;
    return battle.clanWarOpponentID > 0 ? Data::GAME_TYPE_CLAN_WAR : Data::GAME_TYPE_PVE_ON_SERVER;
}

// Both players stand equally far from their own end, in the table as in the computed fields:
// playerStep + opponentStep is stepsTotal - 1, as with 1 + 3 on 5 steps.
struct Field {
    int32_t stepsTotal, playerStep, opponentStep;
};

/// Beginners meet on short fields. Later ones are symmetric, with the two at one of several distances.
Field chooseField(const Data& data) {
    constexpr std::array<Field, 5> BY_WINS{{{5, 1, 3}, {6, 2, 3}, {6, 1, 4}, {7, 1, 5}, {7, 1, 5}}};
    constexpr int32_t LONG_FROM_LEVEL = 8;
    const auto user = data.myProfile();
    // The number of wins is the index, so the table ends with the fifth win.
    if (user->battles->winsVSComputer < BY_WINS.size()) return BY_WINS.at(user->battles->winsVSComputer);
    // A half of 4 gives 3 layouts, a half of 5 gives 4. The distance stays below layouts, which
    // keeps the player at step 1 or higher: with half 4, distance 0 gives {8, 3, 4} and distance 2
    // gives {8, 1, 6}.
    const int32_t half = user->level < LONG_FROM_LEVEL ? 4 : 5, layouts = half - 1;
    const bool isRaid = data.raidData->isRaidInProgress();
    // In a raid the distance follows from the mission position instead of chance. The max comes
    // before the remainder, because position -1 would give distance -1 and put the two past each
    // other, at {8, 4, 3}.
    const int32_t distance = isRaid ? std::max(int32_t(data.singlePlayerM->getCurrentMissionPosition()), 0) % layouts : chance(layouts);
    return {2 * half, half - 1 - distance, half + distance};
}

Ref<KrWorldMapBossData> missionBoss(const Data& data) {
    const auto user = data.myProfile();
    const auto storyID = uint32_t(user->campaign->currentStoryID);
    const auto mission = user->campaign->getCurrentMission(storyID);
    return data.singlePlayerM->getMissionBossData(storyID, mission->campaignID, mission->bossID, user->campaign->currentMissionMode());
}

// Enemies with a name of their own come first; a battle that matches none of these cases falls
// through to a random entry of computerNames.
std::string opponentName(const Data& data, const Battle& battle) {
    if (battle.type == Campaign::BATTLE_TYPE_CLAN_BOSS) return data.myProfile()->clan->clanBossData->name;
    if (battle.type == Campaign::BATTLE_TYPE_CLAN_WAR)
        return data.clanWarsM->getPlayerData(battle.clanWarOpponentID, KrClanWarsManager::ALIGNMENT_ENEMY_CLAN)->playerName;
    if (battle.type == Campaign::BATTLE_TYPE_MISSION) {
        const std::string_view enemy = battle.subType;
        if (enemy == Campaign::ENEMY_TYPE_TURRET || enemy == Campaign::ENEMY_TYPE_JEEP || enemy == Campaign::ENEMY_TYPE_TANK)
            return KrLanguageManager::gi()->getText("missionBaseMap_" + std::string(enemy));
        // Has to come before the plain boss test, which would otherwise take the name of the
        // mission's boss. Level 0 shows as MARK 1.
        if (enemy == Campaign::ENEMY_TYPE_BOSS && data.raidData->isRaidInProgress())
            return "BASE DEFENDER MARK " + std::to_string(data.raidData->currentLevel + 1);
        if (enemy == Campaign::ENEMY_TYPE_BOSS) return missionBoss(data)->name;
    }
    return std::string(computerNames.at(size_t(chance(int(computerNames.size())))));
}

int32_t opponentLevel(const Data& data, std::string_view battleType) {
    constexpr double SLOTS_TO_THE_TOP = 70;
    const auto user = data.myProfile();
    if (battleType != Campaign::BATTLE_TYPE_MISSION) return int32_t(user->levelByItems);
    const auto highest = int32_t(data.playerLevels->LEVEL_MAX);
    // Spreads the levels above 1 over 70 slots and rounds up. With a LEVEL_MAX of 30, slot 35
    // gives ceil(0.5 * 29) = 15 and so level 16, while slot 70 reaches 30.
    const double above = std::ceil(user->campaign->currentMissionSlot() / SLOTS_TO_THE_TOP * (highest - 1));
    // Slot 0 would give level 1 and is raised to 2. The inner min keeps the lower bound from
    // passing the upper one when highest is 1, which std::clamp doesn't allow.
    return std::clamp(1 + int32_t(above), std::min(2, highest), highest);
}

// What the opponent fights with.

/// The first two opponents ever.
Helper::Items beginnersOpponent(bool isFirst) {
    const auto mounted = [](int32_t itemID, std::string_view type, uint32_t equipmentID = 0) {
        return KrPlayerItemDataTemplate{.itemID = itemID, .equipmentType = std::string(type), .equipmentID = equipmentID, .equipped = 1};
    };
    Helper::Items items{mounted(isFirst ? Helper::getTutorial_opponent1_torso() : Helper::getTutorial_opponent2_torso(), Mech::TORSO),
                        mounted(Helper::getTutorial_opponent1_leg(), Mech::LEG),
                        mounted(Helper::getTutorial_opponent1_sideweapon(), Mech::SIDE_WEAPON, 1)};
    if (!isFirst) items.push_back(mounted(Helper::getTutorial_opponent1_sideweapon(), Mech::SIDE_WEAPON, 2));
    return items;
}

/// The same enemy of a mission has the same mech again.
const std::vector<Ref<KrPlayerItemData>>* knownItems(const Data& data, int32_t position) {
    // Clan wars, raids and battles without a position on the base map skip the memory, so
    // fillInventory goes on to its later branches.
    if (position < 0 || BattleTypeResolver::isClanWar() || data.raidData->isRaidInProgress()) return nullptr;
    const auto& known = data.myProfile()->campaign->mission_computerItems;
    const auto items = known.find(position);
    // The pointer leads into the campaign's own map, so use it at once and don't keep it across a
    // change to mission_computerItems.
    return items != known.end() ? &items->second : nullptr;
}

// The first source that applies is used: the beginners' mechs, the remembered items of this
// position, the boss's items, or else one newly created inventory for each mech.
void fillInventory(Data& data, uint32_t playerID, int32_t position) {
    const uint32_t wins = data.myProfile()->battles->winsVSComputer;
    data.startInventory(playerID);
    // Only wins count, so a beginner who loses meets the same opponent again.
    if (data.battleState->battleType == Campaign::BATTLE_TYPE_REGULAR && wins < 2 && data.battleState->zelmoraPerPlayer == 1) {
        data.addMultipleInventoryItems(playerID, beginnersOpponent(wins == 0), Campaign::MISSION_COLOR_NORMAL);
    } else if (const auto* items = knownItems(data, position)) {
        for (const auto& item : *items) data.addInventoryItem(playerID, *item);
    } else if (data.battleState->battleSubType == Campaign::ENEMY_TYPE_BOSS && data.computerBattles->computerMechStructures.empty()) {
        for (const auto& bossItem : missionBoss(data)->getPlayerItemsData()) {
            // The copy leaves the boss data unchanged while this item is marked as mounted on mech
            // 1.
            KrPlayerItemDataTemplate item = *bossItem;
            item.equipped = 1;
            data.addInventoryItem(playerID, item);
        }
    } else {
        for (uint32_t mechID = 1; mechID <= data.battleState->zelmoraPerPlayer; ++mechID)
            data.computerMechs->createComputerOpponentInventoryLocally(playerID, mechID);
    }
}

/// What the user's selected mech brings into a mission.
Ref<KrMissionMechStats> selectedMechStats(const KrDataManager& data) {
    const auto user = data.myPlayerData();
    const auto stats = make<KrMissionMechStats>();
    std::vector<Ref<KrPlayerItemData>> mounted;
    for (const auto& playerItem : user->items) {
        if (playerItem->equipped != user->selectedMechID) continue;
        // Added before the test of the type, because the overload penalty is worked out from all
        // mounted items, weapons included, while the sums below take only torso, leg and modules.
        mounted.push_back(playerItem);
        const auto item = data.itemsDB[playerItem->itemID];
        if (item->type != Mech::TORSO && item->type != Mech::LEG && item->type != Mech::MODULE) continue;
        stats->hpMax += item->HPBase;
        stats->energy += item->energyBase;
        stats->energyRegeneration += item->energyAddon;
        stats->heat += item->heatBase;
        stats->heatCooling += item->heatAddon;
        stats->bullets += item->bullets;
        stats->rockets += item->rockets;
    }
    // Runs from right to left: hpMax first loses the penalty, then hp takes the result. With 1000
    // points and a penalty of 150, both end at 850.
    stats->hp = stats->hpMax -= data.playerMechs->getOverloadHPPenalty(mounted, true);
    return stats;
}
}

// Keeps what completeStart needs until the answer is there. Name and level are worked out
// beforehand, so the ComputerBattle, whose texts are only views, needn't outlive the request.
struct ComputerBattles::PendingStart {
    uint32_t opponentPlayerID;
    std::string opponentName;
    int32_t opponentLevel;
    int32_t position;
    Answer<bool> started;
};

ComputerBattles::ComputerBattles() = default;
ComputerBattles::~ComputerBattles() = default;

// A waiting start is dropped without calling its started. If the server reports success later,
// startedBattleVSComputer finds no start and only logs it.
void ComputerBattles::forgetPlayer() {
    computerBattleID = 0;
    computerMechStructures.clear();
    computerActions.clear();
    _pendingStart.reset();
}

// The order matters: chooseGameType reads the old game type before setGameTypeAndPlayers replaces
// it, and requestStart comes last because it can finish the whole start within this call, as it
// does in the tutorial.
void ComputerBattles::startBattleVSComputer(const ComputerBattle& battle, Answer<bool> started) {
    const uint32_t gameType = chooseGameType(*dataM.get(), battle);
    const bool isBotMatch = gameType == KrDataManager::GAME_TYPE_PVP;
    dataM->setGameTypeAndPlayers(gameType, isBotMatch ? KrDataManager::GAME_SUB_TYPE_PVP_BOT : KrDataManager::GAME_SUB_TYPE_NONE,
                                 "startBattleVSComputer");
    dataM->battleState->battleType = battle.type;
    dataM->battleState->battleSubType = battle.subType;
    dataM->battleState->zelmoraPerPlayer = battle.type == Campaign::BATTLE_TYPE_MISSION ? getCurrentMissionMechsPerPlayer() : 1;
    const auto user = dataM->myProfile();
    // opponentLevel reads levelByItems for battles outside missions, so it is brought up to date
    // first.
    user->updateLevelByItems();
    ++user->battles->battlesVSComputer;

    // fillInventory takes an empty computerMechStructures as the sign that a boss needs its items
    // from the boss data, so mechs of the last battle mustn't remain.
    computerBattleID = 0;
    computerMechStructures.clear();
    computerDifficultyMultiplier = NOT_SET;
    computerActions.clear();
    dataM->battleState->battleData = {};
    if (isBotMatch) dataM->battleState->battleData.general = {.secondsInTurn = 30, .firstTurnSecondsAddon = 2};
    const Field field = chooseField(*dataM.get());
    dataM->battleState->battleData.map.stepsTotal = field.stepsTotal;
    placePlayers(field.playerStep, field.opponentStep);
    // Overrides the chosen field's steps only if the battle brings its own; with the default of -1
    // the call does nothing.
    placePlayers(battle.playerStep, battle.opponentStep);
    dataM->battleState->battle_clientInverted = false;
    dataM->battleState->battle_floorBuffsData.clear();

    // Has to be stored before requestStart, which may complete or fail at once. A start that was
    // still waiting is replaced without an answer.
    _pendingStart = std::make_unique<PendingStart>(PendingStart{dataM->player2PlayerID, opponentName(*dataM.get(), battle),
                                                                opponentLevel(*dataM.get(), battle.type), battle.position, started});
    requestStart(battle);
}

/// The tutorial needs no server, and a bot match was the server's idea.
void ComputerBattles::requestStart(const ComputerBattle& battle) {
    const bool isClanBoss = battle.subType == Campaign::ENEMY_TYPE_CLAN_BOSS;
    if (BattleTypeResolver::isTutorial()) return completeStart();
    // Nothing is sent, and _pendingStart stays until one of the two startedBattleVSComputer
    // methods picks it up.
    if (BattleTypeResolver::isLadderPvPBot()) return;
    if (!remoteM->socketM->isConnected()) return startedBattleVSComputerFailed(); // nobody would answer
    if (BattleTypeResolver::isPvEOnServer())
        return remoteM->socketM->battle->lobby_startedOnlineBattleVSComputer(
            battle.position, dataM->myProfile()->campaign->missionCurrentMechID, isClanBoss, battle.clanWarOpponentID);
    if (!_pendingStart->started) throw std::logic_error("startBattleVsComputer is asynchronous and requires a successHandler");
    if (isClanBoss) return remoteM->socketM->battle->lobby_startedClanBossBattle();
    remoteM->battle->lobby_startedBattleVSComputer(battle.position);
}

void ComputerBattles::startedBattleVSComputer(double battleID, const std::vector<Ref<KrMechStructure>>& computerMechs,
                                              double difficultyMultiplier, int32_t playerStep, int32_t opponentStep,
                                              const std::vector<std::string>& newComputerActions) {
    // Without a start, completeStart would have nothing to work on, so this test has to stay ahead
    // of it.
    if (!_pendingStart) return OvLogger::log("The server started a battle that nobody waits for");
    placePlayers(playerStep, opponentStep);
    computerBattleID = battleID;
    computerMechStructures = computerMechs;
    computerDifficultyMultiplier = difficultyMultiplier;
    computerActions = newComputerActions;
    dataM->battleState->battle_syncRandom = make<SyncRandom>(toInt32(battleID));
    // An empty list still counts as one opponent mech, whose items fillInventory then has to find.
    dataM->battleState->zelmoraPerPlayer = std::max(uint32_t(computerMechs.size()), 1u);
    for (const auto& mech : computerMechs) mech->playerID = KrDataManager::LOCAL_OPPONENT_ID;
    completeStart();
}

void ComputerBattles::startedBattleVSComputerFailed() {
    // Taking the start out first lets started begin another battle without losing the new
    // _pendingStart, and makes a second failure do nothing.
    const auto start = std::exchange(_pendingStart, nullptr);
    if (start && start->started) start->started(false);
}

// Needs a waiting start: requestStart runs right after one is stored, and startedBattleVSComputer
// tests for it. The profile has to exist before its levelByItems is set, the inventory is filled
// before createPlayerData, and started comes last, when both players are complete.
void ComputerBattles::completeStart() {
    const auto start = std::exchange(_pendingStart, nullptr);
    const uint32_t opponentID = start->opponentPlayerID;
    if (BattleTypeResolver::isLadderPvPBot()) start->opponentName = NameGenerator::GenerateName([] { return chance(); });
    dataM->createProfile(opponentID, start->opponentName, start->opponentLevel);
    dataM->playersProfile[opponentID]->levelByItems = start->opponentLevel;
    fillInventory(*dataM.get(), opponentID, start->position);
    dataM->playerMechs->createPlayerData(opponentID);
    dataM->myPlayerData()->battlePlayerID = 1;
    dataM->playersData[opponentID]->battlePlayerID = 2;
    start->started(true);
}

// Sets both steps or neither. Only playerStep is tested, so a caller that gives it has to give
// opponentStep too.
void ComputerBattles::placePlayers(int32_t playerStep, int32_t opponentStep) {
    if (playerStep < 0) return;
    dataM->battleState->battleData.player1.currentStep = playerStep;
    dataM->battleState->battleData.player2.currentStep = opponentStep;
}

// Missions.

uint32_t ComputerBattles::getCurrentMissionMechsPerPlayer() const {
    const auto storyID = uint32_t(dataM->myProfile()->campaign->currentStoryID);
    if (tutorialM->isTutorialActive()) return 1;
    if (storyID == Campaign::STORY_ID_RAID) return dataM->raidData->mechsPerPlayer;
    // The size test also catches negative story IDs, which the cast to uint32_t has made huge;
    // they get 1 instead of reading outside the table.
    return storyID < Campaign::MECHS_PER_STORY_ID.size() ? Campaign::MECHS_PER_STORY_ID[storyID] : 1;
}

// Slots 0 to 2 have one fixed layout each, later slots draw one at random from those of the
// difficulty. Both numbers are used as indexes, so they have to lie within their lists.
void ComputerBattles::createMissionLocally(int32_t missionSlot, uint32_t difficulty) {
    constexpr int32_t LAST_TUTORIAL_SLOT = 2;
    const Campaign& campaign = *dataM->singlePlayerM;
    const auto layout = missionSlot <= LAST_TUTORIAL_SLOT ? campaign.missionLayouts_tutorial()[missionSlot]
                                                          : RandomUtils::chooseRandomElement(campaign.missionLayouts_regular()[difficulty]);
    const auto mission = make<KrMissionServerToClientStats>();
    // Slot 0 becomes mission 1; hitPointsOfMission in KrMechBattleData.cpp takes a missionID of 0
    // or less as no mission.
    mission->missionID = missionSlot + 1;
    mission->difficulty = difficulty;
    mission->rows = layout.rows;
    mission->columns = layout.columns;
    mission->layout = layout.layout;
    mission->playerPosition = mission->startingPosition = layout.startLocation;
    mission->mechsStats = {selectedMechStats(*dataM.get())};

    const auto user = dataM->myProfile();
    user->campaign->setCurrentMissionSlot(missionSlot);
    user->campaign->updateMissionData(*mission);
    // Saved last, so that the new slot and the mission data are both set by then.
    dataM->localStores->saveGuestData("createMissionLocally");
}

ComputerBattles::BattleKind ComputerBattles::getTargetBattleType() { return {Campaign::BATTLE_TYPE_REGULAR, ""}; }
