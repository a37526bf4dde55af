/*
 * Reports cleared squares and the finished mission to the server, shows what comes back, and runs
 * the banner at the end. checkIfMissionIsComplete() starts a chain of states that
 * missionCompletedHandler() advances every tick: a wait, the halves moving in, a second wait in
 * which the completion is reported, and the halves moving out. The second wait lasts until
 * missionCompletedSuccess() marks the rewards as received. In the tutorial neither progress nor
 * completion is sent; the rewards are put together here instead.
 */
#include "client/missions/map/MapReports.h"

#include "client/battle/results/BattleResults.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapPickups.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Location = KrWorldMapLocationData;

constexpr double BEYOND = 200; // the edge of the display
constexpr uint32_t REPORT_AFTER = 40, MOST_REPORTS = 3;

Value loot(std::string_view type, int32_t amount) { return Value::object({{"type", type}, {"amount", amount}}); }
}

// The halves' heights are read as targets before reset() moves them off the display. The targets
// are initialised from the clip references, so the references must stay declared before them in
// the class.
MapReports::MapReports(KrScreenMissionBaseMap& screen)
    : MapSubject(screen), mcCompleted1(screen.child("mcCompleted1")), mcCompleted2(screen.child("mcCompleted2")),
      _target1(mcCompleted1.y()), _target2(mcCompleted2.y()) {
    for (Clip* half : {&mcCompleted1, &mcCompleted2}) {
        half->setTakesInput(false);
        half->setChildrenTakeInput(false);
    }
}

// The report count is left alone: it has to outlast a reset to limit repeated reports, and is
// zeroed only by a success or when the limit is passed.
void MapReports::reset() {
    _missionCompleted = false;
    enter(Status::None);
    mcCompleted1.setVisible(false);
    mcCompleted2.setVisible(false);
    mcCompleted1.setY(-BEYOND);
    mcCompleted2.setY(STAGE_HEIGHT + BEYOND);
}

// Progress.

void MapReports::addProgress(int32_t position) {
    // Position 0 sends the mech values alone and is not added to the list of cleared squares.
    // Outside the tutorial, saving stays switched on until progressAdded() ends it.
    if (!tutorialM->isTutorialActive()) remoteM->socketM->missions->mission_addProgress(position, map.mission().mission_mechStats);
    if (position > 0) map.mission().mission_progress.push_back(position);
    if (tutorialM->isTutorialActive())
        dataM->localStores->saveGuestData("missionBaseMap addProgress");
    else
        map.activateSaving();
}

/// What it gives appears where something is being destroyed, and only when that has gone.
void MapReports::progressAdded(const std::string& upgrade, uint32_t goldReward, uint32_t xpReward) {
    const MissionNotes& notes = *dataM->missionNotes;
    const MapSquare square{int32_t(notes.mission_destroyingMapObjectRow), int32_t(notes.mission_destroyingMapObjectColumn)};
    map.deactivateSaving(false);
    // An upgrade is looked at only when there is neither gold nor experience. While the object is
    // still being destroyed, the reward is just noted as expected and nothing is created here.
    if (goldReward > 0 || xpReward > 0) {
        map.pickups->expectRewards(goldReward, xpReward, square);
        if (notes.mission_destroyingMapObjectActive) return;
        map.pickups->createGoldReward();
        map.pickups->createXpReward();
    } else if (!upgrade.empty()) {
        map.mechValues->expectUpgrade(upgrade, square);
        const bool isForAutopilot = upgrade == "HP" || upgrade == "HT" || upgrade == "EN";
        // The autopilot pauses for these three upgrades even when the icon itself has to wait for
        // the destruction to end.
        if (map.autopilot->autopilotActive() && isForAutopilot) map.autopilot->waitAfterImportantAction();
        if (!notes.mission_destroyingMapObjectActive) map.mechValues->createUpgrade();
    }
}

uint32_t MapReports::getEnemiesTotal() const {
    // Counts by the first code of each square, while getEnemiesRemained() counts by the present
    // code. The difference is the number destroyed: 8 at first and 3 now give 5. It is unsigned,
    // so the remaining count must not exceed the total.
    return uint32_t(
        std::ranges::count_if(grid.squares(), [&](MapSquare square) { return MissionGrid::isEnemyCode(grid.firstCodeAt(square)); }));
}

uint32_t MapReports::getEnemiesRemained() const {
    return uint32_t(std::ranges::count_if(grid.squares(), [&](MapSquare square) { return MissionGrid::isEnemyCode(grid.codeAt(square)); }));
}

// The mission's end.

void MapReports::checkIfMissionIsComplete() {
    // Structures and crates don't hold up the end; only enemies and loot do.
    const bool isSomethingLeft = std::ranges::any_of(grid.squares(), [&](MapSquare square) {
        const std::string_view type = grid.typeAt(square);
        return type == "enemy" || type == "loot";
    });
    if (!isSomethingLeft) {
        // Later calls stop here, so a mission that is already complete doesn't start the banner
        // and the report again.
        if (_missionCompleted) return;
        map.enableAbortButtons(false);
        map.autopilot->disableButtons();
        map.playSound("missionComplete", 1);
        _missionCompleted = true;
        _missionCompletedGotRewardsData = false;
        enter(map.useAnimations() ? Status::Wait1 : Status::Wait2);
        // Without animations the first report goes out on the next tick, as the handler raises 39
        // to 40. After an earlier report that brought no success the full 40 ticks pass again,
        // which spaces the attempts. This must follow enter(), which zeroes the counter.
        if (!map.useAnimations() && _reports == 0) _missionCompletedFrameCounter = REPORT_AFTER - 1;
    } else if (std::exchange(map.mission().abortCurrentMission, false)) {
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
        map.abortDueToCheating();
    }
}

void MapReports::enter(Status status) {
    _missionCompletedStatus = status;
    // Every state counts its own ticks; the handler adds one before it looks, so a state first
    // sees 1.
    _missionCompletedFrameCounter = 0;
}

void MapReports::missionCompletedHandler() {
    constexpr uint32_t FIRST_WAIT = 50;
    if (!_missionCompleted) return;
    ++_missionCompletedFrameCounter;
    switch (_missionCompletedStatus) {
    case Status::None:
        return;
    case Status::Wait1:
        if (_missionCompletedFrameCounter < FIRST_WAIT) return;
        mcCompleted1.setVisible(true);
        mcCompleted2.setVisible(true);
        return enter(Status::In);
    case Status::In:
        return moveIn();
    case Status::Wait2:
        // The test for equality sends one report per stay in this state, after which the state
        // just waits. In the tutorial the rewards are marked within this call, so the banner
        // leaves on the same tick.
        if (_missionCompletedFrameCounter == REPORT_AFTER) reportCompletion();
        if (!_missionCompletedGotRewardsData) return;
        screensM->removeScreen(SCR_CONFIRMATION);
        return enter(Status::Out);
    case Status::Out:
        moveOut();
    }
}

void MapReports::moveIn() {
    constexpr double PART = 0.3, NEAR = 2;
    // Each tick closes 30 percent of the remaining gap: 300 becomes 210, then 147, and falls below
    // 2 after 15 ticks. Only the first half is measured; the second is set to its target along
    // with it.
    mcCompleted1.moveBy(0, PART * (_target1 - mcCompleted1.y()));
    mcCompleted2.moveBy(0, PART * (_target2 - mcCompleted2.y()));
    if (std::abs(_target1 - mcCompleted1.y()) >= NEAR) return;
    mcCompleted1.setY(_target1);
    mcCompleted2.setY(_target2);
    enter(Status::Wait2);
}

void MapReports::moveOut() {
    // The speed grows with the counter: 2, 4, 6 and so on, which makes 110 after 10 ticks. The
    // first half leaves at the bottom and the second at the top, each opposite to where it came
    // in. Without animations they travel the same way, still hidden.
    mcCompleted1.moveBy(0, 2.0 * _missionCompletedFrameCounter);
    mcCompleted2.moveBy(0, -2.0 * _missionCompletedFrameCounter);
    if (mcCompleted1.y() < STAGE_HEIGHT + BEYOND) return;
    mcCompleted1.setVisible(false);
    mcCompleted2.setVisible(false);
    enter(Status::None);
}

/// When the server says each time that something is left, the player can do no more here.
void MapReports::reportCompletion() {
    if (tutorialM->isTutorialActive()) return completeTutorialMission();
    // Three reports may go out; the fourth attempt zeroes the count and gives the mission up as
    // failed.
    if (++_reports > MOST_REPORTS) {
        _reports = 0;
        return map.missionDataFailed();
    }
    const bool isRaid = dataM->raidData->isRaidInProgress();
    const int32_t slot = isRaid ? map.mission().currentMissionSlot() : int32_t(dataM->singlePlayerM->currentMissionDB()->locationID);
    const uint32_t campaign = isRaid ? 0 : completedCampaign();
    // Tracked before the report is sent, since the event asks whether the slot was completed
    // earlier.
    trackMissionEvent("Complete");
    remoteM->socketM->missions->mission_complete(uint32_t(slot), campaign);
}

/// The difficulty that this mission finishes, or 0.
uint32_t MapReports::completedCampaign() const {
    const auto storyID = uint32_t(map.mission().currentStoryID);
    const auto& progress = map.mission().getNormalMapProgress(storyID);
    const auto current = dataM->singlePlayerM->currentMissionDB();
    int32_t slot = -1;
    for (const auto& location : dataM->singlePlayerM->getMissionsDB(storyID)) {
        // Raised before the tests, so that empty entries and dungeons keep their place in the
        // numbering.
        ++slot;
        // The present mission is left out, because its completion is only now being reported. If
        // slots 0, 1 and 2 share difficulty 2 and slot 2 is being played, the result is 2 when 0
        // and 1 are complete, and 0 otherwise.
        const bool counts = location && location->type == Location::TYPE_MISSION && !location->isDungeon() &&
                            location->difficulty == current->difficulty && slot != map.mission().currentMissionSlot();
        if (counts && std::as_const(progress)[slot] != Campaign::MAP_PROGRESS_COMPLETE) return 0;
    }
    return current->difficulty;
}

void MapReports::completeTutorialMission() {
    using Helper = KrCampaignMechsHelper;
    const int32_t slot = map.mission().currentMissionSlot();
    // Slot 0 gives 2500 gold and 50 experience, slot 1 gives 1500 and 65 plus a box of two items,
    // and other slots give an empty list.
    const int32_t gold = slot == 0 ? 2500 : slot == 1 ? 1500 : 0, xp = slot == 0 ? 50 : slot == 1 ? 65 : 0;
    Value rewards = Value::list();
    if (gold > 0) rewards = Value::list({loot("gold", gold), loot("xp", xp)});
    if (slot == 1) {
        const auto item = [](int32_t itemID) { return Value::object({{"itemID", itemID}, {"playerItemID", 0}}); };
        rewards.add(Value::object(
            {{"type", "itemBox"},
             {"items", Value::list({item(Helper::getTutorial_hanger5_torso()), item(Helper::getTutorial_hanger5_drone())})}}));
    }
    ++map.mission().missionsCompleted;
    missionCompletedSuccess(rewards, tutorialM->calcLevelUp(xp));
}

void MapReports::missionCompletedSuccess(const Value& lootData, const Ref<KrLevelUpData>& levelUpData) {
    // This releases the second wait of missionCompletedHandler(). The callback below holds this
    // object, which must still exist whenever the results screen asks about the button.
    _missionCompletedGotRewardsData = true;
    _reports = 0;
    dataM->battleResults->missionCompletedSuccess(uint32_t(map.mission().currentStoryID), lootData, {}, levelUpData,
                                                  [this] { return shouldShowNextMissionButtonInMissionCompleteScreen(); });
}

/// A mech that was unlocked is presented in the main menu, so that there is no way straight on.
bool MapReports::shouldShowNextMissionButtonInMissionCompleteScreen() const {
    return getNextMissionRecommendationSlot() > 0 && !KrUnlockedMechSlotsResolver::wasNewMechSlotJustUnlockedThroughCampaign();
}

/// Chapters can be played in any order in the harder modes, so the way goes on from here, not from the furthest mission that is done.
int32_t MapReports::getNextMissionRecommendationSlot() const {
    constexpr int32_t NONE = -1;
    const Campaign& campaign = *dataM->singlePlayerM;
    const auto storyID = uint32_t(map.mission().currentStoryID);
    const uint32_t mode = map.mission().currentMissionMode();
    // Nothing is recommended in the tutorial, when the setting forbids it, on a repeated mission
    // or off the main path.
    if (tutorialM->isTutorialActive() || !campaign.allowNextMissionButtonInBattleResult() || !campaign.finishMissionForFirstTime ||
        !campaign.isMissionOnMainPath(storyID, map.mission().currentMissionSlot()))
        return NONE;
    const int32_t next = campaign.getNextMissionSlot(storyID, map.mission().currentMissionSlot(), mode);
    if (next == NONE) return NONE;
    if (campaign.isChapterLocked(storyID, campaign.getChapterForSlot(storyID, next))) return NONE;                  // still to come
    if (campaign.getMissionStartState(storyID, next, mode) != Campaign::MISSION_START_STATE_CAN_START) return NONE; // not in this mode yet
    const uint32_t price = dataM->campaignSettings->campaignMissionRewardsRepository->getMissionBattleCreditsCost(
        storyID, uint32_t(next), mode, campaign.getMissionDifficulty(storyID, next));
    // Credits that just cover the price are enough: a price of 5 passes with 5 credits, a price of
    // 6 doesn't.
    return price > dataM->myProfile()->battleCredits ? NONE : next;
}

void MapReports::missionFailedClicked() { map.exit->abortClickedSub(); }

void MapReports::trackMissionEvent(std::string_view action) {
    constexpr int32_t PRIORITY = 3;
    const PlayerCampaign& mission = map.mission();
    const int32_t isAutopilot = map.autopilot->autopilotActive() ? 1 : 0;
    const auto track = [&](std::string_view label, double value, std::string_view name, bool isFirstTime) {
        dataM->analytics->trackEvent(PRIORITY, "Mission", action, label, value, {name, isFirstTime ? 1 : 0, isAutopilot});
    };
    // A raid has no location to look up, so it is tracked under the label 0 with its level as the
    // value, and counts as a first time while the highest score of that level is 0.
    if (dataM->raidData->isRaidInProgress()) {
        const KrRaidData& raid = *dataM->raidData;
        return track("0", raid.currentLevel, "Raid", raid.currentLevelHighestScore == 0);
    }
    const auto location = dataM->singlePlayerM->currentMissionDB();
    const bool isDone =
        dataM->singlePlayerM->didCompleteSlot(uint32_t(mission.currentStoryID), mission.currentMissionSlot(), mission.currentMissionMode());
    track(std::to_string(mission.currentMissionMode()), location->locationID, location->name, !isDone);
}
