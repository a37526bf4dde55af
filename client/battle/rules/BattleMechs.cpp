/*
 * Builds the figures with which a mech enters a battle: hit points, energy, heat, ammunition,
 * resistances and starting step. createMechBattleData first computes them from the mech's
 * equipment and then lets the source that fits the battle replace some: a replay, the clan's boss,
 * the campaign's enemy or the state that a mission has left. The easing for single player battles
 * comes last and sets the hit points again. Later steps overwrite or scale what earlier ones have
 * set, so their order matters. Nearly all input is read from the shared KrDataManager, which must
 * already hold the battle state, the profile and the players' data.
 */
#include "client/battle/rules/BattleMechs.h"

#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/rules/MovementRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/mech/MechSettings.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Data = KrDataManager;
using Campaign = KrSinglePlayerManager;

bool isTutorial() { return KrTutorialManager::gi()->isTutorialActive(); }
bool isOpponent(const MechFigures& mech) { return mech.playerID == Data::gi()->player2PlayerID; }

void takeFromReplay(MechFigures& mech) {
    const auto replay = Data::gi()->battleState->battle_replayData;
    const auto& statuses = Fight::sideOf(mech.playerID) == 1 ? replay->status1 : replay->status2;
    const KrReplayStatus& first = statuses.at(0);
    // The first record serves as the full state, so current and maximum values are both taken from
    // it and replace what was computed from the equipment.
    mech.HP = mech.HPMax = first.HP;
    mech.energy = mech.energyMax = first.energy;
    mech.bullets = mech.bulletsMax = first.bullets;
    mech.rockets = mech.rocketsMax = first.rockets;
    mech.resist1 = first.resist1;
    mech.resist2 = first.resist2;
    mech.resist3 = first.resist3;
    mech.dataSetByReplay = true;
}

void takeFromClanBoss(KrMechBattleData& mech) {
    const PlayerClan& clan = *Data::gi()->myProfile()->clan;
    const KrClanBossData& boss = *clan.clanBossData;
    mech.HP = std::max(int32_t(clan.clanBossHP()), 1); // others may have beaten it since the server let this battle begin
    // Keeps the maximum from falling below the current hit points, which are at least 1.
    mech.HPMax = std::max(int32_t(boss.hpMax), mech.HP);
    mech.energy = mech.energyMax = boss.energy;
    mech.energyRegeneration = boss.energyRegeneration;
    mech.heatMax = boss.heat;
    mech.heatCooling = boss.heatCooling;
    mech.resist1 = boss.resist1;
    mech.resist2 = boss.resist2;
    mech.resist3 = boss.resist3;
    mech.applyDifficultyMutliplier(boss.damageMultiplier, true);
    mech.useHeatBombExplosionOnDeath = true;
}

/// The user's mechs come as the mission has left them.
void takeFromMission(MechFigures& mech) {
    const auto& mechs = Data::gi()->myProfile()->campaign->mission_mechStats;
    // mechID counts from 1 and the list from 0. A mech without an entry keeps the figures computed
    // from its equipment.
    if (mech.mechID < 1 || mech.mechID > mechs.size() || !mechs[mech.mechID - 1]) return;
    const KrMissionMechStats& stats = *mechs[mech.mechID - 1];
    // Hit points and ammunition can only go down here: with 300 computed, 180 left gives 180,
    // while 350 would still give 300. HPMax stays, so the damage remains visible as a difference.
    // Energy and heat are simply replaced.
    mech.HP = std::min(mech.HP, toInt32(stats.hp));
    mech.energy = mech.energyMax = toInt32(stats.energy);
    mech.energyRegeneration = toInt32(stats.energyRegeneration);
    mech.heatMax = toInt32(stats.heat);
    mech.heatCooling = toInt32(stats.heatCooling);
    mech.bullets = std::min(mech.bullets, toInt32(stats.bullets));
    mech.rockets = std::min(mech.rockets, toInt32(stats.rockets));
}

void takeFromBoss(KrMechBattleData& mech, const PlayerCampaign& progress, uint32_t storyID) {
    const Campaign& campaign = *Campaign::gi();
    const auto mission = campaign.currentMissionDB();
    if (!mission) return;
    const auto boss = campaign.getMissionBossData(storyID, mission->campaignID, mission->bossID, progress.currentMissionMode());
    // A fixed value of 0 means that nothing is fixed, and the computed figure stays. A fixed_hp of
    // 500 sets both HPMax and HP to 500.
    const auto fix = [](uint32_t fixed, std::initializer_list<int32_t*> values) {
        if (fixed > 0)
            for (int32_t* value : values) *value = int32_t(fixed);
    };
    if (boss) {
        fix(boss->fixed_hp, {&mech.HPMax, &mech.HP});
        fix(boss->fixed_energyBase, {&mech.energyMax, &mech.energy});
        fix(boss->fixed_energyAddon, {&mech.energyRegeneration});
        fix(boss->fixed_heatBase, {&mech.heatMax});
        fix(boss->fixed_heatAddon, {&mech.heatCooling});
        fix(boss->fixed_bullets, {&mech.bulletsMax, &mech.bullets});
        fix(boss->fixed_rockets, {&mech.rocketsMax, &mech.rockets});
        fix(boss->fixed_resist1, {&mech.resist1});
        fix(boss->fixed_resist2, {&mech.resist2});
        fix(boss->fixed_resist3, {&mech.resist3});
    }
    // Holds even for a mission without boss data; once the slot has been completed in this mode,
    // the flag is no longer set here.
    if (!campaign.didCompleteSlot(storyID, progress.currentMissionSlot(), progress.currentMissionMode()))
        mech.useHeatBombExplosionOnDeath = true;
}

void takeFromEnemy(KrMechBattleData& mech) {
    const Data& data = *Data::gi();
    const PlayerCampaign& progress = *data.myProfile()->campaign;
    // A negative ID becomes 0 before the cast, since -1 would turn into 4294967295.
    const auto storyID = uint32_t(std::max(0, progress.currentStoryID));
    if (data.battleState->battleSubType == "boss" && !data.raidData->isRaidInProgress()) takeFromBoss(mech, progress, storyID);
    if (!isTutorial()) {
        double multiplier = data.computerBattles->computerDifficultyMultiplier;
        const auto mission = Campaign::gi()->currentMissionDB();
        // NaN stands for a multiplier that nobody has set. It is then derived from the mission and
        // its difficulty, or is 1 without a mission.
        if (std::isnan(multiplier))
            multiplier = mission ? Campaign::gi()->getBaseDifficultyMultiplier(storyID, mission->campaignID, progress.currentMissionMode(),
                                                                               progress.mission_difficulty)
                                 : 1;
        mech.applyDifficultyMutliplier(multiplier);
    }
    // Whatever the steps above have made of energyMax, the enemy starts with full energy.
    mech.energy = mech.energyMax;
}

/// Beginners meet opponents whom they can beat.
void easeFirstBattles(MechFigures& mech) {
    const Data& data = *Data::gi();
    const KrPlayerProfile& user = *data.myProfile();
    constexpr std::array<int32_t, 5> FIRST_HIT_POINTS{50, 80, 100, 60, 120};
    // The number of wins against the computer is the index: 50 hit points before the first win,
    // 120 after four. From the fifth win on, this table no longer applies.
    if (user.battles->winsVSComputer < FIRST_HIT_POINTS.size()) {
        mech.HPMax = FIRST_HIT_POINTS[user.battles->winsVSComputer];
    } else if (data.battleState->battleType == Campaign::BATTLE_TYPE_MISSION && data.battleState->battleSubType == "mech" &&
               user.level <= 4) {
        const int64_t percent = user.level <= 3 ? 65 : 75;
        // Adding 499 before dividing by 500 rounds up. At level 3, 203 hit points give 203 * 65 =
        // 13195, then 13694 / 500 = 27, and so 135. The 64-bit percent keeps the product from
        // overflowing.
        mech.HPMax = int32_t((mech.HPMax * percent + 499) / 500 * 5); // to the next five
    }
    // Also runs when nothing was eased, so any current hit points set earlier are replaced by the
    // maximum.
    mech.HP = mech.HPMax;
    if (!Campaign::gi()->isFightingDamagedEnemy()) return;
    // The cap keeps the remainder from becoming negative. A reduction of 30 leaves 70 percent: 135
    // hit points become (9450 + 99) / 100 = 95, rounded up.
    const auto left = 100 - int64_t(std::min(100U, data.missionExplosiveChainDamageReduction()));
    mech.HP = int32_t((mech.HP * left + 99) / 100);
}
}

Ref<KrMechBattleData> createMechBattleData(Fight& fight, uint32_t playerID, uint32_t mechID) {
    const Data& data = *Data::gi();
    const auto mech = make<KrMechBattleData>();
    mech->initialize();
    mech->playerID = playerID;
    mech->mechID = mechID;
    mech->mechStructure = getMechStructure(playerID, mechID);
    mech->mechStructure->updateEquipmentIndicators();
    mech->currentStepCode = mech->currentStepVisual = getPlayerInitialStep(playerID, int32_t(mech->mechStructure->torso));
    // The setters take no arguments, so the IDs and the structure have to be in the mech before
    // they run.
    mech->setHPMax();
    mech->setEnergyMaxAndRegeneration();
    mech->setHeatMaxAndCooling();
    mech->setBulletsMax();
    mech->setRocketsMax();
    mech->setUses();
    mech->setAllResistances();
    mech->setMovementParameters();

    // Recorded before a boss or the difficulty can change them, so the statistics hold the
    // resistances that come from the equipment.
    if (!isTutorial() && data.playingVSComputer() && isOpponent(*mech))
        fight.statistics.opponentResistances = {mech->resist1, mech->resist2, mech->resist3};
    // A shield that costs energy per block is of the energy type, any other of the heat type.
    // Without a shield the type is not set.
    if (const auto shield = fight.itemOf(*mech, KrMechStructure::SHIELD)) mech->shieldType = shield->energyPerBlock > 0 ? "energy" : "heat";
    if (data.gameType == Data::GAME_TYPE_REPLAY && mechID == 1) takeFromReplay(*mech);

    const bool isClanBoss = data.battleState->battleType == Campaign::BATTLE_TYPE_CLAN_BOSS;
    if (isClanBoss && isOpponent(*mech)) takeFromClanBoss(*mech);
    if (data.battleState->battleType == Campaign::BATTLE_TYPE_MISSION) isOpponent(*mech) ? takeFromEnemy(*mech) : takeFromMission(*mech);
    const bool isSinglePlayer = data.gameType == Data::GAME_TYPE_TUTORIAL_PVE || data.gameType == Data::GAME_TYPE_PVE ||
                                data.gameType == Data::GAME_TYPE_PVE_ON_SERVER || data.gameType == Data::GAME_TYPE_CLAN_WAR;
    // The clan's boss is left out because easing would refill it to HPMax and lose the damage that
    // the clan has already done.
    if (!isClanBoss && isSinglePlayer && Fight::sideOf(playerID) == 2) easeFirstBattles(*mech);
    fight.mechBattleDatas[Fight::getMechSlot(playerID, mechID)] = mech;
    return mech;
}

Ref<KrMechStructure> getMechStructure(uint32_t playerID, uint32_t mechID) {
    const Data& data = *Data::gi();
    const BattleData::Side& side =
        playerID == data.player1PlayerID ? data.battleState->battleData.player1 : data.battleState->battleData.player2;
    // mechID is first a position in the side's selection: with 4 and 2 chosen, 1 means mech 4 and
    // 2 means mech 2. A number outside the selection is used as the mech's own ID.
    if (mechID >= 1 && mechID <= side.chosenMechIDs.size()) mechID = side.chosenMechIDs[mechID - 1];
    return data.playersData[playerID]->mechStructures[mechID];
}

int32_t getPlayerInitialStep(uint32_t playerID, int32_t torsoItemID) {
    const Data& data = *Data::gi();
    // The torso is only looked up when the battle is not against the clan's boss. torsoItemID
    // finds the item among the player's own, and that item's itemID is compared with the list; a
    // torso that is not found counts as movable.
    const bool isBoss = playerID == data.player2PlayerID && (data.battleState->battleType == Campaign::BATTLE_TYPE_CLAN_BOSS || [&] {
                            const auto torso = data.playersData[playerID]->getItemBy(uint32_t(torsoItemID));
                            return torso && std::ranges::count(data.mechSettings->noneMovableTorsoItemIDs, torso->itemID) > 0;
                        }());
    // Steps count from 0, so on a map of 10 such an opponent stands on step 9, whatever starting
    // step the battle data gives.
    if (isBoss) return data.battleState->battleData.map.stepsTotal - 1;
    return Fight::sideOf(playerID) == 1 ? data.battleState->battleData.player1.currentStep
                                        : data.battleState->battleData.player2.currentStep;
}
