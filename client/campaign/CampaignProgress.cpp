/*
 * Works out from the stored map progress what the player has completed, what is open next and what
 * the screens should point to. didCompleteSlot answers for one slot and mode, and nextOnPath and
 * lastOnPath walk the main path; most other questions are built on these. Nothing is cached: the
 * answers are derived anew from the user's campaign and the mission lists. Modes run from 0 to 2,
 * and slots are indexes into a story's list, which may have empty entries.
 */
#include "client/campaign/CampaignProgress.h"

#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/MissionNotes.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
constexpr char COMPLETE = KrSinglePlayerManager::MAP_PROGRESS_COMPLETE, REPLAY = KrSinglePlayerManager::MAP_PROGRESS_REPLAY;
constexpr uint32_t MODES = 3;
constexpr uint32_t STORIES[]{0, 1, 3}; // those with progress

PlayerCampaign& user() { return *KrDataManager::gi()->myProfile()->campaign; }
const KrMissionDefinitionRepository& missions() { return *KrDataManager::gi()->campaignSettings->campaignMissionRewardsRepository; }
bool isOn(std::string_view setting) { return KrDataManager::gi()->getGeneralSetting(setting, 0).toInt() == 1; }

const PlayerCampaign::MapProgress& progressOf(uint32_t storyID, uint32_t mode) { return user().getMapProgress(storyID, mode); }
int32_t lastSlot(const PlayerCampaign::MapProgress& progress) { return int32_t(progress.size()) - 1; }
}

// What is done.

bool CampaignProgress::didCompleteSlot(uint32_t storyID, int32_t slot, uint32_t mode) const {
    // An empty entry counts as not completed. Dungeons keep their progress by location, other
    // missions by slot, and a mission open for replay counts as completed too.
    const auto location = getSpecificMissionDB(storyID, slot);
    if (!location) return false;
    const char progress =
        location->isDungeon() ? user().getDungeonProgress(storyID, location->locationID, mode) : progressOf(storyID, mode)[slot];
    return progress == COMPLETE || progress == REPLAY;
}

std::array<bool, 3> CampaignProgress::getSlotCompleteState(uint32_t storyID, int32_t slot) const {
    return {didCompleteSlot(storyID, slot, 0), didCompleteSlot(storyID, slot, 1), didCompleteSlot(storyID, slot, 2)};
}

bool CampaignProgress::didCompleteChapter(uint32_t storyID, uint32_t chapterID, uint32_t mode) const {
    return didCompleteSlot(storyID, getBossSlotForChapter(storyID, chapterID), mode);
}

// With slots 0, 1 and 4 on the main path, 1 leads to 4, and 4 leads to NO_LOCATION_ID.
int32_t CampaignProgress::nextOnPath(uint32_t storyID, int32_t after) const {
    const auto end = int32_t(getMissionsDB(storyID).size());
    for (int32_t slot = after + 1; slot < end; ++slot)
        if (const auto location = getSpecificMissionDB(storyID, slot); location && location->mainPath) return slot;
    return NO_LOCATION_ID;
}

int32_t CampaignProgress::lastOnPath(uint32_t storyID) const {
    int32_t last = NO_LOCATION_ID;
    // Starting from NO_LOCATION_ID reaches slot 0 because that constant has to be -1;
    // getTotalMissionsCompleted relies on the same value.
    for (int32_t next = nextOnPath(storyID, last); next != NO_LOCATION_ID; next = nextOnPath(storyID, next)) last = next;
    return last;
}

// Searches back for the last completed mission that is no dungeon and takes the next slot on the
// main path. If 4 is the last one and 5 lies off the path, the result is 6. At the end of the path
// the completed slot itself is returned, and with nothing completed slot 0. Here COMPLETE alone
// counts, not REPLAY.
int32_t CampaignProgress::getHighestPlayableMissionSlot(uint32_t storyID, uint32_t mode) const {
    const auto& progress = progressOf(storyID, mode);
    for (int32_t slot = lastSlot(progress); slot >= 0; --slot) {
        const auto location = getSpecificMissionDB(storyID, slot);
        const bool isMission = location && location->type == KrWorldMapLocationData::TYPE_MISSION && !location->isDungeon();
        if (progress[slot] != COMPLETE || !isMission) continue;
        const int32_t next = nextOnPath(storyID, slot);
        return next == NO_LOCATION_ID ? slot : next;
    }
    return 0;
}

int32_t CampaignProgress::getHighestMissionCompletedSlot(uint32_t storyID, uint32_t mode) const {
    const auto& progress = progressOf(storyID, mode);
    // The playable slot is usually still open, so the search goes down from it: with 6 playable, 5
    // open and 4 completed, the result is 4. If nothing is completed it ends at -1.
    int32_t slot = getHighestPlayableMissionSlot(storyID, mode);
    while (slot >= 0 && progress[slot] != COMPLETE) --slot;
    return slot;
}

uint32_t CampaignProgress::getHighestChapterCompleted(uint32_t storyID, uint32_t mode) const {
    // The chapter of the playable slot counts only once its boss is beaten. If that slot lies in
    // chapter 3 and the boss is still open, the result is 2.
    const uint32_t chapterID = getChapterForSlot(storyID, getHighestPlayableMissionSlot(storyID, mode));
    return didCompleteChapter(storyID, chapterID, mode) ? chapterID : chapterID - 1;
}

uint32_t CampaignProgress::getTotalMissionsCompleted(uint32_t storyID, uint32_t mode) const {
    const int32_t slot = getHighestMissionCompletedSlot(storyID, mode);
    // Takes the number of the highest completed mission and doesn't count the completed ones.
    return slot == NO_LOCATION_ID ? 0 : getSpecificMissionDB(storyID, slot)->missionNumber;
}

uint32_t CampaignProgress::getStoryCompletionRatio(uint32_t storyID) const {
    uint32_t completed = 0;
    for (uint32_t mode = 0; mode < MODES; ++mode) completed += getTotalMissionsCompleted(storyID, mode);
    const uint32_t all = MODES * getTotalMissions(storyID);
    // Percent over all three modes, rounded down: with 20 missions and 20, 5 and 0 completed, 25 *
    // 100 / 60 gives 41. A story without missions gives 0 and avoids dividing by zero.
    return all ? completed * 100 / all : 0;
}

uint32_t CampaignProgress::getAllCampaignsProgress() const {
    int32_t progress = -1; // the first slot of the first story counts nothing
    // A story without a completed mission gives -1 + 1 and adds nothing. Highest slots of 4, -1
    // and -1 make -1 + 5 + 0 + 0 = 4.
    for (const uint32_t storyID : STORIES) progress += getHighestMissionCompletedSlot(storyID, 0) + 1;
    return uint32_t(std::max(progress, 0));
}

int32_t CampaignProgress::getLastCompleteMissionSlotOnPath(uint32_t storyID, uint32_t mode) const {
    // The loop ends above slot 0, so 0 comes back whether slot 0 is completed or not.
    for (int32_t slot = lastSlot(progressOf(storyID, mode)); slot > 0; --slot) {
        const auto location = getSpecificMissionDB(storyID, slot);
        if (location && location->mainPath && didCompleteSlot(storyID, slot, mode)) return slot;
    }
    return 0;
}

bool CampaignProgress::didCompleteCampaign(uint32_t storyID, uint32_t mode) const {
    // The end of the main path decides alone; open missions before it or beside the path don't
    // matter.
    return getLastCompleteMissionSlotOnPath(storyID, mode) == lastOnPath(storyID);
}

// What is next.

int32_t CampaignProgress::getRecommendedMissionSlot(uint32_t storyID, int32_t onlyMode) const {
    const int32_t last = lastOnPath(storyID);
    for (uint32_t mode = 0; mode < MODES; ++mode) {
        const int32_t completed = getLastCompleteMissionSlotOnPath(storyID, mode);
        // A negative onlyMode admits all modes, and the easiest unfinished one wins. If the path
        // ends at 20, with mode 0 completed up to 20 and mode 1 up to 6, the result is the slot on
        // the path after 6. The mode itself isn't returned.
        if ((onlyMode < 0 || std::cmp_equal(onlyMode, mode)) && completed < last) return nextOnPath(storyID, completed);
    }
    return last;
}

int32_t CampaignProgress::getNextMissionSlot(uint32_t storyID, int32_t after, uint32_t mode) const {
    // Unlike nextOnPath, this also passes over missions already completed in the mode.
    int32_t slot = nextOnPath(storyID, after);
    while (slot != NO_LOCATION_ID && didCompleteSlot(storyID, slot, mode)) slot = nextOnPath(storyID, slot);
    return slot;
}

int32_t CampaignProgress::getFocusedMissionSlot(uint32_t storyID) const {
    return user().currentMissionSlot() != NO_LOCATION_ID ? user().currentMissionSlot() : getRecommendedMissionSlot(storyID);
}

bool CampaignProgress::isMissionOnMainPath(uint32_t storyID, int32_t slot) const {
    // Stories above 1 get no location here, so the answer for them is false.
    const auto location = storyID <= 1 ? getSpecificMissionDB(storyID, slot) : nullptr;
    return location && location->mainPath;
}

uint32_t CampaignProgress::getMissionStartState(uint32_t storyID, int32_t slot, uint32_t mode) const {
    // Mode 0 must be settled here, since the checks below look at mode - 1, which would wrap
    // around for 0.
    if (mode == 0)
        return getHighestPlayableMissionSlot(storyID, mode) < slot ? MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION
                                                                   : MISSION_START_STATE_CAN_START;
    const auto location = getSpecificMissionDB(storyID, slot);
    // The order decides which reason the player is given: first the boss of the chapter in the
    // mode below, then this mission in the mode below, and last the mission before it in the same
    // mode.
    if (!didCompleteChapter(storyID, location->chapterID, mode - 1)) return MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MODE_CHAPTER;
    if (!didCompleteSlot(storyID, slot, mode - 1)) return MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION_DIFFICULTY;
    if (!location->mainPath || location->displayNumber <= 1) return MISSION_START_STATE_CAN_START;
    // Side missions are passed over: for slot 8, with 6 and 7 off the path, slot 5 has to be
    // completed.
    int32_t before = slot - 1;
    while (!getSpecificMissionDB(storyID, before)->mainPath) --before;
    return didCompleteSlot(storyID, before, mode) ? MISSION_START_STATE_CAN_START : MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION;
}

int32_t CampaignProgress::getNextBossLocationID(uint32_t storyID, int32_t fromSlot, uint32_t chapterID) const {
    const auto end = int32_t(getMissionsDB(storyID).size());
    if (fromSlot >= end - 1 || didCompleteCampaign(storyID, 0)) return NO_LOCATION_ID;
    // -1 asks for a search from the recommended mission; the starting slot itself may be the boss.
    if (fromSlot == -1) fromSlot = getRecommendedMissionSlot(storyID);
    for (int32_t slot = fromSlot; slot < end; ++slot) {
        const auto location = getSpecificMissionDB(storyID, slot);
        if (!location || !location->isBossMission()) continue;
        // The first boss found decides, and its slot is returned. If it stands at 9 in chapter 2,
        // a call for chapter 1 gets NO_LOCATION_ID, while chapterID 0 accepts a boss of whatever
        // chapter.
        return chapterID > 0 && location->chapterID != chapterID ? NO_LOCATION_ID : slot;
    }
    return NO_LOCATION_ID;
}

int32_t CampaignProgress::getTauntBossLocationID(uint32_t storyID) const {
    const bool isQuiet = KrTutorialManager::gi()->isTutorialActive() || !tauntBossesOnCampaignMapEnabled();
    return isQuiet ? NO_LOCATION_ID : getNextBossLocationID(storyID);
}

bool CampaignProgress::tauntBossesOnCampaignMapEnabled() const { return isOn("showTauntBossesOnCampaignMap"); }

std::optional<CampaignProgress::MissionChoice> CampaignProgress::getAvailableMissionWithMostClanBossTickets(int32_t onlyStory) const {
    constexpr MissionChoice FIRST_WITH_TICKETS{.storyID = 0, .slot = 3, .mode = 0};
    std::optional<MissionChoice> best;
    double most = 0;
    for (uint32_t storyID = 0; storyID <= 1; ++storyID) {
        if (onlyStory >= 0 && std::cmp_not_equal(onlyStory, storyID)) continue;
        for (int32_t slot = 0; std::cmp_less(slot, getMissionsDB(storyID).size()); ++slot) {
            for (uint32_t mode = 0; mode < MODES; ++mode) {
                const double tickets = didCompleteSlot(storyID, slot, mode) ? getMissionClanBossTickets(storyID, uint32_t(slot), mode) : 0;
                // On equal tickets the later choice replaces the earlier one, so of 3, 5 and 5 the
                // last is kept. Missions without tickets or not completed are left out.
                if (tickets <= 0 || tickets < most) continue;
                most = tickets;
                best = {storyID, slot, mode};
            }
        }
    }
    // If story 1 alone was asked for and has nothing to offer, the result is empty; a search in
    // story 0 or in both falls back to the fixed mission.
    return best || onlyStory > 0 ? best : FIRST_WITH_TICKETS;
}

// What the user is shown.

std::vector<CampaignProgress::VisualMission>
CampaignProgress::getVisualMissionsDataByChapterIDs(uint32_t storyID, const std::set<uint32_t>& chapterIDs) const {
    std::vector<VisualMission> all;
    int32_t slot = -1;
    for (const auto& location : getMissionsDB(storyID)) {
        // Counted before entries are skipped, so that the number stays the slot in the list.
        ++slot;
        if (!location || location->type != KrWorldMapLocationData::TYPE_MISSION || !chapterIDs.contains(location->chapterID)) continue;
        VisualMission& mission = all.emplace_back(VisualMission{.slot = slot, .xPos = location->xPos, .yPos = location->yPos});
        // The highest completed mode sets the stars: mode 2 gives 3, even if a lower one were
        // open.
        for (uint32_t mode = 0; mode < MODES; ++mode)
            if (didCompleteSlot(storyID, slot, mode)) mission.stars = mode + 1;
    }
    return all;
}

bool CampaignProgress::shouldUserBeExposedToMissionModes() const {
    constexpr int32_t LAST_TUTORIAL_SLOT = 2;
    return didCompleteSlot(0, LAST_TUTORIAL_SLOT, 0);
}

bool CampaignProgress::allowNextMissionButtonInBattleResult() const { return isOn("allowNextMissionButtonInBattleResult"); }

// What the server says about a mission.

uint32_t CampaignProgress::getMissionFirstClearBonusTokens(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return missions().getMissionFirstClearRewardTokens(storyID, campaignID, mode);
}

double CampaignProgress::getMissionClanBossTickets(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return missions().getMissionClanBossTickets(storyID, campaignID, mode);
}

int32_t CampaignProgress::getMissionBoxFragmentsGachaMachineID(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    // Without data for the mission, the defaults of MissionBoxFragments are returned.
    return missions().getMissionBoxFragmentsData(storyID, campaignID, mode).value_or(MissionBoxFragments()).gachaMachineID;
}

uint32_t CampaignProgress::getMissionBoxFragmentsMax(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return missions().getMissionBoxFragmentsData(storyID, campaignID, mode).value_or(MissionBoxFragments()).amount;
}

double CampaignProgress::getBaseDifficultyMultiplier(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t difficulty) const {
    return missions().getMissionDifficultyMultiplier(storyID, campaignID, mode, difficulty);
}

uint32_t CampaignProgress::getCurrentMissionPosition() const {
    const MissionNotes& notes = *KrDataManager::gi()->missionNotes;
    // Squares are numbered from 1 row by row: with 5 columns, row 3 and column 2 give 2 * 5 + 2 =
    // 12.
    return (notes.mission_battleRow - 1) * user().mission_columns + notes.mission_battleColumn;
}
