/*
 * Runs a mission whose fights follow each other as waves on one battle screen. Entering it
 * prepares the battle state and subscribes once to the director's message that its tasks are done;
 * a fight either waits for that message or queues its wave announcement. The map screen supplies
 * the counts of enemies from which the wave number and the question of further waves are worked
 * out. Pickups raise the figures of the player's mech at once, while the bars follow either
 * directly or when an icon has flown to them.
 */
#include "client/battle/flow/BattleMission.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/Fight.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/events/KrPubSub.h"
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
#include "runtime/display/Stage.h"
#include "runtime/time/Tween.h"

namespace {
using Task = KrScreensDirectorTask;

// Ties the name that a pickup comes with to the icon's frame, the message that refreshes the bar,
// and the node of the top interface where the icon lands.
struct Upgrade {
    std::string_view name, frame, bar, target;
};
/// What the map's pickups raise, and where their sign flies to.
constexpr Upgrade UPGRADES[]{
    {"upgradeHP", "hp", "refreshHP", "player1HPBar"},
    {"upgradeHeat", "heat", "refreshHeat", "mcPlayer1Icon_heat"},
    {"upgradeEnergy", "energy", "refreshEnergy", "mcPlayer1Icon_energy"},
};

// Null for a name that is not in the table; callers have to check before they use the result.
const Upgrade* findUpgrade(std::string_view name) {
    const auto* found = std::ranges::find(UPGRADES, name, &Upgrade::name);
    return found != std::end(UPGRADES) ? found : nullptr;
}

// Never lowers a figure: 120 stays 120 when least is 100, and becomes 150 when least is 150.
template<class Number> void raise(Number& value, double least) { value = std::max(value, Number(least)); }
}

void BattleMission::initHiddenBaseMission() {
    dataM->battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    fight.currentPlayerID = dataM->player1PlayerID;
    fight.opponentPlayerID = dataM->player2PlayerID;
    dataM->battleState->battleData.player1.chosenMechIDs.clear(); // those of the last battle in the arena
    battle.setup->preparePlayerForWaves();
    // The exchange gives back the old value, so a second call renews the state above but does not
    // subscribe again, which would run the handler twice for each message.
    if (std::exchange(_hiddenBaseMission, true)) return;
    KrPubSub::sub(MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS,
                  [this, screen = Weak<KrScreenBattle>(&battle)](std::string_view, const Argument&) {
                      // The subscription is not ended here and may outlast the screen. The weak
                      // reference is asked first, so that a late message does not reach through a
                      // screen that is gone.
                      if (screen.get()) screensDirectorFinishedAllTasks();
                  });
}

// True puts the fight off: the flag remembers it, and screensDirectorFinishedAllTasks starts it
// later. False means that the director was idle; the upgrades of the last wave are then forgotten
// and the new wave is announced.
bool BattleMission::isToWaitForDirector() {
    KrScreensDirector& director = *screensM->screensDirector;
    _startNewBattleSuccessSubDelayed = director.hasTasks();
    if (_startNewBattleSuccessSubDelayed) return true;
    _recentBaseUpgrades.clear();
    // Waves count from one: with 0 of 3 enemies destroyed, this is wave 1 of 3.
    const auto wave = screensM->ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesDestroyed") + 1;
    const auto waves = screensM->ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesTotal");
    director.addSequenceTask(Task::SEQUENCE_BEFORE_BATTLE_WAVE, 1, Value::object({{"currentWave", wave}, {"wavesTotal", waves}}));
    screensM->screenBlack()->unBlockOpeningScreen();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "resetDestroyMechBadges");
    return false;
}

/// Whoever has just been beaten is still on the map.
bool BattleMission::hasMoreWaves() const {
    if (!_hiddenBaseMission) return false;
    const auto ask = [this](std::string_view number) { return screensM->ask<uint32_t>(SCR_MISSION_BASE_MAP, number); };
    // The one just beaten is not yet in the count, hence the added one. Of 3 enemies with 1
    // counted, 3 > 2 means another wave; with 2 counted, 3 > 3 ends it.
    return ask("getEnemiesTotal") > ask("getEnemiesDestroyed") + 1;
}

void BattleMission::screensDirectorFinishedAllTasks() {
    // The message also comes when no fight is waiting. Clearing the flag while testing it lets one
    // delayed start through, once.
    if (std::exchange(_startNewBattleSuccessSubDelayed, false)) battle.setup->startNewBattleSuccessSub();
}

void BattleMission::initWaveText(uint32_t currentWave, uint32_t wavesTotal) {
    constexpr uint32_t WHITE = 0xFFFFFF;
    constexpr double SECONDS = 1.8, SCALE = 0.75;
    constexpr bool WIGGLES = true;
    if (wavesTotal <= 1) return;
    const std::string wave = std::to_string(currentWave) + " / " + std::to_string(wavesTotal);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText",
                   TextChanges::replaceStringInText(getSpecificText("announcer_wave"), "%WAVE%", wave), WHITE, SECONDS, SCALE, !WIGGLES);
}

// What the map's pickups do for the mech on the field.

void BattleMission::baseUpgradeUsed(std::string_view upgradeName, const Ref<KrMissionMechStats>& mechStats) {
    const auto mech = fight.getMechBattleData(dataM->player1PlayerID, dataM->myProfile()->campaign->missionCurrentMechID);
    const Upgrade* upgrade = findUpgrade(upgradeName);
    if (!mech || !upgrade) return;
    if (mechStats) {
        raise(mech->HP, mechStats->hp);
        raise(mech->heatMax, mechStats->heat);
        raise(mech->heatCooling, mechStats->heatCooling);
        raise(mech->energyMax, mechStats->energy);
        raise(mech->energyRegeneration, mechStats->energyRegeneration);
    }
    // A name that comes again in the same wave has raised the figures above, but gets no second
    // sign.
    if (!_recentBaseUpgrades.emplace(upgradeName).second) return;
    // Under the black screen a flying icon would not be seen, so the bar is refreshed straight
    // away. This branch also fills the energy up to its new maximum.
    if (screensM->screenBlack()->isActive()) {
        mech->energy = mech->energyMax;
        return upgradeArrived(std::string(upgradeName), false);
    }
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_AFTER_BATTLE_UPGRADE, 2, Value::object({{"upgradeType", upgradeName}}));
}

/// Its sign pops up where the last enemy stood, and flies to what has grown.
void BattleMission::initUpgradeAnimation(const std::string& upgradeName) {
    const Upgrade* upgrade = findUpgrade(upgradeName);
    const auto bars = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    const Node* target = upgrade && bars ? bars->find(upgrade->target) : nullptr;
    if (!target) return;
    const auto icon = makeClip("BattleBonusIcon");
    icon->stopAt(upgrade->frame);
    icon->setScale(0.01);
    const auto& lastDestroyed = battle.hits->lastDestroyedMechScreenPosition;
    // Without a recorded position the icon starts at half the stage's width, 200 down.
    icon->setPosition(lastDestroyed.value_or(Point{STAGE_WIDTH / 2, 200}));
    bars->addChild(icon);
    const Point end{target->x() + target->width() / 2, target->y() + target->height() / 2};

    // The delays all count from now: the icon grows until 0.4 s, settles to its full size by 0.5,
    // rests until 1.0 and lands at 1.3.
    constexpr double GROWTH = 0.4, REST = 0.1, PAUSE = 0.5, FLIGHT = 0.3;
    tween(*icon, &battle).seconds(GROWTH).to(SCALE, 1.15);
    tween(*icon, &battle).delay(GROWTH).seconds(REST).to(SCALE, 1);
    tween(*icon, &battle)
        .delay(GROWTH + REST + PAUSE)
        .seconds(FLIGHT)
        .to(X, end.x)
        .to(Y, end.y)
        .to(SCALE, 0.1)
        .then([this, icon, upgradeName] {
            // The bar is refreshed only on landing, so that it seems to grow from the icon.
            icon->removeFromParent();
            upgradeArrived(upgradeName, true);
        });
    soundM->createSound("kitUsed");
}

// The table entry is used without a check, because both callers have already found the name; a new
// caller has to do the same.
void BattleMission::upgradeArrived(const std::string& upgradeName, bool animated) {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, findUpgrade(upgradeName)->bar, dataM->player1PlayerID, animated);
}

// Between two fights, and after the last one.

void BattleMission::beginEndBattleSequencesForHiddenBases() {
    // While the director still has tasks, isToWaitForDirector holds back the next fight. The note
    // on who won is written before the map is told, so that it is up to date when the map reacts.
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_WAIT, 1);
    dataM->missionNotes->mission_battleEnded_playerWon = fight.getPlayerLostID() != dataM->player1PlayerID;
    screensM->tell(SCR_MISSION_BASE_MAP, "battleEndedForHiddenBase");
}

void BattleMission::hiddenBaseMissionCompleted() { battle.turns->disableInterface("hiddenBaseMissionCompleted"); }
