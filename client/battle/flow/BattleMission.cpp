#include "client/battle/flow/BattleMission.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/MissionNotes.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/TweenPlan.h"

namespace {
using Task = KrScreensDirectorTask;

/// What an upgrade raises in the user's half of the upper bar.
struct Gauge {
    std::string_view upgrade, refresh, target; ///< the icon flies to the target
};
constexpr Gauge GAUGES[]{{"upgradeHP", "refreshHP", "player1HPBar"},
                         {"upgradeHeat", "refreshHeat", "mcPlayer1Icon_heat"},
                         {"upgradeEnergy", "refreshEnergy", "mcPlayer1Icon_energy"}};
const Gauge* gaugeOf(std::string_view upgrade) {
    const auto* gauge = std::ranges::find(GAUGES, upgrade, &Gauge::upgrade);
    return gauge == std::end(GAUGES) ? nullptr : gauge;
}

void raise(int32_t& value, double least) { value = std::max(value, toInt32(least)); }
}

void BattleMission::initHiddenBaseMission() {
    constexpr int32_t NOT_ON_THE_FIELD = -1;
    const uint32_t user = dataM->player1PlayerID;
    dataM->battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    dataM->battleState->battleData.player1.currentStep = NOT_ON_THE_FIELD;
    fight.currentPlayerID = user;
    fight.opponentPlayerID = dataM->player2PlayerID;
    battle.setup->initPlayerData(user);
    battle.setup->showPlayer(user);
    battle.setup->resetBottomInterface();
    battle.setup->playerDataAndMechsCreated = true;
    _hiddenBaseMission = true;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "createTextsBitmapForMobile", 1);
}

// A wave.

bool BattleMission::isToWaitForDirector() {
    _waveWaitsForDirector = screensM->screensDirector->hasTasks();
    if (!_waveWaitsForDirector) announceWave();
    return _waveWaitsForDirector;
}

void BattleMission::screensDirectorFinishedAllTasks() {
    if (std::exchange(_waveWaitsForDirector, false)) battle.setup->startNewBattleSuccessSub();
}

void BattleMission::announceWave() {
    _recentUpgrades.clear();
    const auto destroyed = screensM->ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesDestroyed"),
               total = screensM->ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesTotal");
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_BEFORE_BATTLE_WAVE, 1,
                                               Value::object({{"currentWave", destroyed + 1}, {"wavesTotal", total}}));
    screensM->screenBlack()->unBlockOpeningScreen();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "resetDestroyMechBadges");
}

void BattleMission::initWaveText(uint32_t currentWave, uint32_t wavesTotal) {
    constexpr uint32_t WHITE = 0xFFFFFF;
    constexpr double SECONDS = 1.8, SCALE = 0.75;
    constexpr bool WIGGLE = false;
    if (wavesTotal <= 1) return;
    const std::string wave = TextChanges::replaceStringInText(getSpecificText("announcer_wave"), "%WAVE%", std::to_string(currentWave));
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", wave + " / " + std::to_string(wavesTotal), WHITE, SECONDS, SCALE, WIGGLE);
}

/// The battle screen stays for the next one.
void BattleMission::beginEndBattleSequencesForHiddenBases() {
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_WAIT, 1);
    dataM->missionNotes->mission_battleEnded_playerWon = fight.lastPlayerLostID != dataM->player1PlayerID;
    screensM->tell(SCR_MISSION_BASE_MAP, "battleEndedForHiddenBase");
}

void BattleMission::hiddenBaseMissionCompleted() { battle.turns->disableInterface("hiddenBaseMissionCompleted"); }

// Upgrades.

void BattleMission::baseUpgradeUsed(std::string_view upgradeName, const Ref<KrMissionMechStats>& mechStats) {
    const auto mech = fight.getMechBattleData(dataM->player1PlayerID, dataM->myProfile()->campaign->missionCurrentMechID);
    if (!mech) return;
    if (mechStats) {
        raise(mech->HP, mechStats->hp);
        raise(mech->heatMax, mechStats->heat);
        raise(mech->heatCooling, mechStats->heatCooling);
        raise(mech->energyMax, mechStats->energy);
        raise(mech->energyRegeneration, mechStats->energyRegeneration);
    }
    if (!_recentUpgrades.emplace(upgradeName).second) return;
    if (screensM->screenBlack()->isActive()) {
        mech->energy = mech->energyMax;
        upgradeArrived(upgradeName);
    } else {
        screensM->screensDirector->addSequenceTask(Task::SEQUENCE_AFTER_BATTLE_UPGRADE, 2, Value::object({{"upgradeType", upgradeName}}));
    }
}

/// Its icon comes from the mech that has just been destroyed, swells, and flies to the bar.
void BattleMission::initUpgradeAnimation(const std::string& upgradeName) {
    constexpr double BORN = 0.01, LARGEST = 1.15, ARRIVED = 0.1, START_Y = 200;
    constexpr double GROWS = 0.4, SETTLES = 0.1, RESTS = 0.5, FLIES = 0.3;
    const Gauge* gauge = gaugeOf(upgradeName);
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    const Node* target = gauge && top ? top->getMember(gauge->target) : nullptr;
    if (!target) return;
    const auto icon = makeClip("icon_" + upgradeName);
    const auto start = battle.hits->lastDestroyedMechScreenPosition;
    top->addChild(icon);
    icon->setPosition(start ? top->fromGlobal(*start) : Point{STAGE_WIDTH / 2, START_Y});
    icon->setScale(BORN);
    const Rect place = target->bounds(top.get());
    const auto scaled = [&](double seconds, double scale) { return tween(*icon, &battle).seconds(seconds).to(SCALE, scale); };
    const auto plan = make<TweenPlan>(&battle);
    plan->add(0, scaled(GROWS, LARGEST));
    plan->add(GROWS, scaled(SETTLES, 1));
    plan->add(GROWS + SETTLES + RESTS,
              scaled(FLIES, ARRIVED).to(X, place.x + place.width / 2).to(Y, place.y + place.height / 2).then([this, icon, upgradeName] {
                  icon->removeFromParent();
                  upgradeArrived(upgradeName);
              }));
    plan->play();
    soundM->createSound("kitUsed");
}

void BattleMission::upgradeArrived(std::string_view upgradeName) {
    constexpr bool ANIMATE = true;
    if (const Gauge* gauge = gaugeOf(upgradeName))
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, gauge->refresh, dataM->player1PlayerID, ANIMATE);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "createTextsBitmapForMobile", 1);
}
