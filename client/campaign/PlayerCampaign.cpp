/*
 * Keeps one player's state in the campaign: progress by story and mode, the last choices on the
 * maps, and the running mission as the server reports it. Ordinary missions store their progress
 * by slot, dungeons by a text key, and the update and query methods pick the store by the
 * location's subType. Across a login goOnFrom() takes over choices and old progress first;
 * setMapProgress() then compares old with new to find a last boss whose defeat was never shown.
 */
#include "client/campaign/PlayerCampaign.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/missions/KrMissionServerToClientStats.h"

namespace {
using Campaign = KrSinglePlayerManager;

bool isDungeon(const KrWorldMapLocationData& location) { return location.subType == KrWorldMapLocationData::SUB_TYPE_MISSION_DUNGEON; }

// Location 12 in mode 1 gives "12_1". The server's dungeon keys are stored as they come, so they
// are found only if they have this form.
std::string dungeonKey(uint32_t locationID, uint32_t mode) { return std::to_string(locationID) + "_" + std::to_string(mode); }
}

PlayerCampaign::PlayerCampaign() = default;
PlayerCampaign::~PlayerCampaign() = default;

// Progress.

PlayerCampaign::MapProgress& PlayerCampaign::getMapProgress(uint32_t storyID, uint32_t mode) {
    // Leaves stories 0, 1 and 3. Raids, story 2, have no map progress and end in the exception, as
    // does a mode above 2.
    const bool isKnown = storyID <= Campaign::STORY_ID_CAMPAIGN_3V3 && storyID != Campaign::STORY_ID_RAID;
    if (!isKnown || mode > Campaign::MISSION_MODE_INSANE) throw std::invalid_argument("Invalid storyID or mode sent to getMapProgress");
    // The first request for a story and mode creates an empty entry.
    return _mapProgress[{storyID, mode}];
}

// Locations behind the last one that was visited have no progress.
void PlayerCampaign::setMapProgress(uint32_t storyID, std::string_view text, uint32_t mode) {
    // An empty text keeps the progress already held; it does not clear it.
    if (text.empty()) return;
    text = text.substr(0, Campaign::gi()->getMissionsDB(storyID).size());
    // "vvcxx" becomes "vvc". A text of nothing but 'x' becomes empty, because npos + 1 wraps to 0.
    text = text.substr(0, text.find_last_not_of(Campaign::MAP_PROGRESS_INCOMPLETE) + 1);
    MapProgress& mapProgress = getMapProgress(storyID, mode);
    mapProgress.clear();
    for (const char progress : text) mapProgress.add(progress);
    // Has to follow the loop, since the check reads the new progress from _mapProgress.
    if (hasWonLastBossUnheard(storyID, mode)) showEpilogueForMode = int32_t(mode);
}

/// The link was lost before the answer came, and the login that followed says that he is beaten.
bool PlayerCampaign::hasWonLastBossUnheard(uint32_t storyID, uint32_t mode) const {
    const auto before = _progressBeforeLogin.find({storyID, mode});
    const auto now = _mapProgress.find({storyID, mode});
    if (before == _progressBeforeLogin.end() || now == _mapProgress.end()) return false;
    int32_t slot = -1;
    return std::ranges::any_of(Campaign::gi()->getMissionsDB(storyID), [&](const auto& location) {
        // Counts before the null test, so that gaps in the list still advance the slot.
        ++slot;
        return location && location->isLastBossMission() && before->second[slot] == Campaign::MAP_PROGRESS_IN_PROGRESS &&
               now->second[slot] == Campaign::MAP_PROGRESS_COMPLETE;
    });
}

void PlayerCampaign::updateMissionProgress(uint32_t storyID, int32_t slot, char progress, uint32_t mode) {
    const auto location = Campaign::gi()->getSpecificMissionDB(storyID, slot);
    if (!location) return; // the clan boss has none
    // Dungeons leave here, before their slot could be written into the map progress of the
    // campaign that shares story 0.
    if (isDungeon(*location)) {
        dungeonProgress[storyID][dungeonKey(location->locationID, mode)] = progress;
        return;
    }
    // Stores the new progress and hands back the old one, which tells a first victory from a
    // replay: 'c' to 'v' counts, 'r' to 'v' does not.
    const char before = std::exchange(getMapProgress(storyID, mode).at(slot), progress);
    const bool isFirstTime = before == Campaign::MAP_PROGRESS_IN_PROGRESS && progress == Campaign::MAP_PROGRESS_COMPLETE;
    if (isFirstTime && location->isLastBossMission()) showEpilogueForMode = int32_t(mode);
}

void PlayerCampaign::updateCurrentMissionProgress(uint32_t storyID, char progress) {
    updateMissionProgress(storyID, _currentMissionSlot, progress, _currentMissionMode);
}

char PlayerCampaign::getCurrentMissionProgress(uint32_t storyID) {
    const auto location = getCurrentMission(storyID);
    // The result 0 stands for no progress at all, which differs from the character 'x'.
    if (!location) return 0;
    if (isDungeon(*location)) return getDungeonProgress(storyID, location->locationID, _currentMissionMode);
    return std::as_const(getMapProgress(storyID, _currentMissionMode))[_currentMissionSlot];
}

void PlayerCampaign::setDungeonsProgress(const Value& progress) {
    dungeonProgress.clear();
    for (const auto& [key, text] : progress.fields()) {
        // Only the first character counts; an entry with empty text is left out and later reads as
        // 0.
        if (!text.text().empty()) dungeonProgress[Campaign::STORY_ID_DUNGEON][std::string(key)] = text.text().front();
    }
}

char PlayerCampaign::getDungeonProgress(uint32_t storyID, uint32_t locationID, uint32_t mode) const {
    const auto story = dungeonProgress.find(storyID);
    if (story == dungeonProgress.end()) return 0;
    const auto progress = story->second.find(dungeonKey(locationID, mode));
    return progress != story->second.end() ? progress->second : 0;
}

// Choices on the maps.

void PlayerCampaign::resetMissionSlotAndMode() {
    // -1 means that no slot is chosen.
    _currentMissionSlot = -1;
    _currentMissionMode = 0;
}

Ref<KrWorldMapLocationData> PlayerCampaign::getCurrentMission(uint32_t storyID) const {
    return Campaign::gi()->getSpecificMissionDB(storyID, _currentMissionSlot);
}

int32_t PlayerCampaign::getLastSelectedMissionSlot(uint32_t storyID) const {
    const auto choice = _lastSelectedMissions.find(storyID);
    return choice != _lastSelectedMissions.end() ? choice->second.slot : -1;
}

uint32_t PlayerCampaign::getLastMissionMode(uint32_t storyID, int32_t slot) const {
    const auto choice = _lastSelectedMissions.find(storyID);
    // A story without any choice yet falls back to mode 0, normal.
    return choice != _lastSelectedMissions.end() ? choice->second.modes[slot] : 0;
}

void PlayerCampaign::setLastSelectedMissionSlotAndMode(uint32_t storyID, int32_t slot, uint32_t mode) {
    MissionChoice& choice = _lastSelectedMissions[storyID];
    choice.slot = slot;
    // The clan boss becomes the last selected slot, but the mode passed with it is dropped.
    if (slot != Campaign::CLAN_BOSS_MISSION_SLOT) choice.modes.set(slot, mode);
}

// Must run before setMapProgress() on this object: that method compares against
// _progressBeforeLogin, and a showEpilogueForMode it had set would be overwritten here.
void PlayerCampaign::goOnFrom(const PlayerCampaign& before) {
    _lastSelectedMissions = before._lastSelectedMissions;
    showEpilogueForMode = before.showEpilogueForMode;
    _progressBeforeLogin = before._mapProgress;
}

// The running mission.

void PlayerCampaign::updateMissionData(const KrMissionServerToClientStats& stats) {
    missionID = stats.missionID;
    mission_layout = stats.layout;
    mission_startingPosition = mission_playerPosition = stats.playerPosition;
    mission_themeID = stats.themeID;
    mission_flag = stats.flag;
    mission_rows = stats.rows;
    mission_columns = stats.columns;
    mission_progress = stats.progress;
    // When the server sends no list, the one from the previous update stays.
    if (stats.damagedEnemies) mission_damagedEnemies = *stats.damagedEnemies;
    mission_gold = stats.gold;
    mission_xp = stats.xp;
    mission_difficulty = stats.difficulty;
    mission_upgrades = stats.upgrades;
    // The server's mode also replaces the one chosen on the map, so later progress updates go to
    // the mode really being played.
    mission_mode = _currentMissionMode = stats.mode;
    mission_mechStats = stats.mechsStats;
    // Loot and computer items aren't part of these stats, so each update empties them; whatever
    // fills them has to come afterwards.
    mission_loot.clear();
    mission_computerItems.clear();
}

// What was collected stays: completing the mission pays for it afterwards.
void PlayerCampaign::clearMissionData() {
    missionID = 0;
    mission_layout.clear();
    mission_flag.clear();
    mission_startingPosition = mission_playerPosition = 0;
    mission_themeID = mission_rows = mission_columns = mission_colorID = 0;
    mission_mechStats.clear();
    mission_progress.clear();
    mission_loot.clear();
    mission_startPositions.clear();
    mission_damagedEnemies.clear();
    mission_computerItems.clear();
    if (currentStoryID != Campaign::STORY_ID_RAID) nextMissionBonus = Campaign::MISSION_BONUS_NONE; // raids make no use of it
}

Ref<KrMissionMechStats> PlayerCampaign::missionCurrentMechStats() const {
    // Mech IDs count from 1: with three mechs, ID 3 reads index 2, while 0 and 4 give null.
    const bool isThere = missionCurrentMechID > 0 && missionCurrentMechID <= mission_mechStats.size();
    return isThere ? mission_mechStats[missionCurrentMechID - 1] : nullptr;
}

uint32_t PlayerCampaign::missionMechsAlive() const {
    return uint32_t(std::ranges::count_if(mission_mechStats, [](const auto& mech) { return mech->hp > 0; }));
}

// Gives the 1-based ID of the first mech with hp left: hp of 0, 0 and 50 give 3. With none alive,
// or no mechs, it gives 1 as well, so missionMechsAlive() is needed to tell these cases apart.
uint32_t PlayerCampaign::getMissionLiveMechID() const {
    const auto alive = std::ranges::find_if(mission_mechStats, [](const auto& mech) { return mech->hp > 0; });
    return alive != mission_mechStats.end() ? uint32_t(alive - mission_mechStats.begin()) + 1 : 1;
}
