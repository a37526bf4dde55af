/*
 * Turns the server's raid data into the fields of RaidState and answers questions about day,
 * mission and rewards from them. updateRaidData either applies an answer at once or parks it in
 * _pending, from where updateRaidPendingData applies it later. addEnemies derives the preview from
 * the layout and the mechs of the same answer, while missionBegins and missionGivenUp change the
 * status locally between updates. Leaderboards are kept apart: ranks are noted when the current
 * board is dropped and compared when rows arrive again.
 */
#include "client/clans/raid/KrRaidData.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/raid/KrRaidNotificationsHelper.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/MissionRequests.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Loop.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr uint32_t DAY_OF_REST = 6;
constexpr char WON = Campaign::MAP_PROGRESS_COMPLETE, NOT_WON = Campaign::MAP_PROGRESS_INCOMPLETE,
               FIRST_RUN = Campaign::MAP_PROGRESS_IN_PROGRESS, ANOTHER_RUN = Campaign::MAP_PROGRESS_REPLAY;

/// A kind of enemies: its name among them, and the codes that it may have in a layout. The first one that is there counts.
constexpr struct {
    std::string_view name;
    std::array<std::string_view, 4> codes;
} KINDS[]{
    {"JP", {"JP", "J1", "J2", "J3"}}, {"TK", {"TK", "T1", "T2", "T3"}}, {"ME", {"ME", "M1", "M2", "M3"}}, {"BS", {"BS", "B1", "B2", "B3"}}};

/// "JP_3_8|BS_20" has two jeeps.
uint32_t countIn(std::string_view layout, std::span<const std::string_view> codes) {
    // Each code is tried over the whole layout before the next: in "J1_4|JP_3_8" JP wins and the
    // result is 2, though J1 stands first.
    for (const std::string_view code : codes) {
        for (size_t start = 0; start < layout.size();) {
            const std::string_view group = layout.substr(start, layout.find('|', start) - start);
            // Each enemy adds one '_' to its group, so counting them is enough. The '_' required
            // after the code keeps it from matching a longer one.
            if (group.starts_with(code) && group.substr(code.size()).starts_with('_')) return uint32_t(std::ranges::count(group, '_'));
            start += group.size() + 1;
        }
    }
    return 0;
}

bool is(std::string_view status, char mark) { return status.size() == 1 && status.front() == mark; }
// One mech is an array itself, so it takes a second level of nesting to tell a list of mechs from
// a single one.
bool isList(const Value& mechs) { return !mechs[0][0].isNothing(); }
}

KrRaidData::KrRaidData() = default;
KrRaidData::~KrRaidData() = default;

void KrRaidData::forgetPlayer() {
    static_cast<RaidState&>(*this) = {};
    reset();
}

// What it means.

bool KrRaidData::areRaidsEnabled() const {
    return !KrTutorialManager::gi()->isTutorialActive() && KrDataManager::gi()->getGeneralSetting("raidEnabled", 0) == 1;
}
// Day 0 gives 6, day 5 gives 1. The min keeps later days at 0, where the unsigned subtraction
// would wrap around.
uint32_t KrRaidData::raidDaysLeft() const { return areRaidsEnabled() ? DAY_OF_REST - std::min(day, DAY_OF_REST) : 0; }
int32_t KrRaidData::secondsToNextMission() const {
    constexpr int32_t SECONDS_OF_A_DAY = 86'400;
    // One day left means day 5, with the day of rest next: 3,600 seconds to the reset become
    // 90,000.
    return KrDataManager::gi()->questsManager->dailyQuestsSecLeft() + (raidDaysLeft() == 1 ? SECONDS_OF_A_DAY : 0);
}

bool KrRaidData::isInProgress(std::string_view status) { return is(status, FIRST_RUN) || is(status, ANOTHER_RUN); }
bool KrRaidData::isRaidInProgress() const { return areRaidsEnabled() && isInProgress(missionStatus); }

bool KrRaidData::hasPendingReward() const {
    return areRaidsEnabled() && lastRaidReward && (lastRaidReward->gold > 0 || lastRaidReward->tokens > 0);
}

bool KrRaidData::showCallToActionBadge() const {
    // Without the setting, 999 keeps the badge from players below that level. Further down,
    // cmp_less compares signed with unsigned by value, so an attemptedLevel of -1 would count as
    // below tier 0, not as a huge number.
    const int32_t fromLevel = KrDataManager::gi()->getGeneralSetting("raidMinLevelForCallToActionBadge", 999).toInt();
    return areRaidsEnabled() && day != DAY_OF_REST && KrDataManager::gi()->myProfile()->level >= fromLevel &&
           std::cmp_less(attemptedLevel, currentLevel);
}

uint32_t KrRaidData::bestScoreOfToday() const { return std::max(currentLevelHighestScore, _pending["currentLevelHighestScore"].toUint()); }

uint32_t KrRaidData::getEnemiesColor() const {
    if (currentLevel <= 1) return Campaign::MISSION_COLOR_NORMAL;
    return currentLevel <= 3 ? Campaign::MISSION_COLOR_HARD : Campaign::MISSION_COLOR_INSANE;
}

// From the server.

void KrRaidData::reloadRaidData() { KrRemoteManager::gi()->socketM->missions->raid_getData(); }

void KrRaidData::updateRaidData(const Value& raid, bool applyNow) {
    // Data without a score changes nothing, which also lets updateRaidPendingData run when nothing
    // waits.
    if (!areRaidsEnabled() || !raid.has("currentLevelHighestScore")) return;
    if (!applyNow) {
        _pending = raid;
        return;
    }
    attemptedLevel = raid["attemptedLevel"].toInt();
    currentLevelHighestScore = raid["currentLevelHighestScore"].toUint();
    currentLevel = raid["currentLevel"].toUint();
    missionStatus = raid["missionStatus"].toText();
    mechsPerPlayer = raid["mechsPerPlayer"].isNothing() ? 1 : raid["mechsPerPlayer"].toUint();
    day = raid["raidDay"].toUint();
    layout = raid["mapLayout"]["layout"]["layout"].toText();
    themeID = raid["mapLayout"]["themeID"].toUint();
    lastRaidReward = raid["lastRaidReward"].isNothing() ? nullptr : make<KrRewardData>(raid["lastRaidReward"]);
    lastRaidRank = raid["lastRaidRank"].toUint();
    lastRaidLevel = raid["lastRaidLevel"].toUint();
    reward = make<KrRewardData>(raid["reward"]);
    // Has to come after layout is set, since the enemies are counted in it.
    addEnemies(raid["enemies"]);
    if (KrNotificationsManager::hasInstance()) KrRaidNotificationsHelper::updateLocalNotifications(*KrNotificationsManager::gi());
}

void KrRaidData::addEnemies(const Value& enemies) {
    previewEnemiesCount.clear();
    previewMechStructures.clear();
    for (const auto& kind : KINDS) {
        const Value& mechs = enemies[kind.name];
        const uint32_t count = mechs.isNothing() ? 0 : countIn(layout, kind.codes);
        // A kind without mechs or without a group in the layout adds to neither list, so both
        // follow the order of KINDS. With one mech per kind the indexes match; with two for each,
        // those of kind i start at 2 * i.
        if (count == 0) continue;
        previewEnemiesCount.push_back(count);
        if (!isList(mechs)) previewMechStructures.push_back(KrMechStructure::parseMechStructureFromArray(mechs));
        if (isList(mechs))
            for (const Value& mech : mechs.items()) previewMechStructures.push_back(KrMechStructure::parseMechStructureFromArray(mech));
    }
}

// Empties _pending before applying it, so the same answer isn't applied twice.
void KrRaidData::updateRaidPendingData() { updateRaidData(std::exchange(_pending, {})); }

void KrRaidData::reset() {
    _pending = {};
    currentWeekLeaderboard.reset();
    lastWeekLeaderboard.reset();
}

// A mission.

void KrRaidData::missionBegins() { missionStatus = is(missionStatus, NOT_WON) ? FIRST_RUN : ANOTHER_RUN; }
// Goes by the score, as missionBegins has replaced the earlier mark: a first run with score 0
// returns to not won, a replay after a victory to won.
void KrRaidData::missionGivenUp() { missionStatus = didCompleteCurrentLevelRaid() ? WON : NOT_WON; }

// Boards.

void KrRaidData::resetCurrentWeekLeaderboardData() {
    constexpr double LEAST_TIME_BETWEEN = 10'000;
    const double now = Loop::current().now();
    // The first call passes, as the last reset starts at minus infinity. A call that comes too
    // soon leaves the board as it is.
    if (now - _lastLeaderboardReset < LEAST_TIME_BETWEEN) return;
    _lastLeaderboardReset = now;
    // Noted before the board goes, because setLeaderboardData compares with them. Players who
    // aren't on this board keep the rank noted earlier.
    if (currentWeekLeaderboard)
        for (const RaidLeaderboardData& player : *currentWeekLeaderboard) _lastRanks[player.playerID] = player.rank;
    currentWeekLeaderboard.reset();
}

void KrRaidData::setLeaderboardData(const Value& rows, bool isCurrent) {
    Leaderboard& board = (isCurrent ? currentWeekLeaderboard : lastWeekLeaderboard).emplace();
    for (const Value& row : rows.items()) {
        RaidLeaderboardData& player = board.emplace_back(RaidLeaderboardData{.playerID = row["playerID"].toUint(),
                                                                             .rank = row["rank"].toUint(),
                                                                             .score = row["score"].toUint(),
                                                                             .raidLevel = row["level"].toUint(),
                                                                             .name = TextChanges::getCensoredString(row["name"].toText()),
                                                                             .ladderProgress = row["ladderProgress"].toUint(),
                                                                             .clanID = row["clanID"].toUint(),
                                                                             .gold = row["gold"].toUint(),
                                                                             .tokens = row["tokens"].toUint(),
                                                                             .geo = row["geo"].toText()});
        const auto last = _lastRanks.find(player.playerID);
        // Each comparison counts as 0 or 1: from rank 5 to 3 gives 1 - 0 = 1, from 3 to 5 gives 0
        // - 1 = -1, an equal rank 0. Without a noted rank it stays 0.
        if (last != _lastRanks.end()) player.progression = (player.rank < last->second) - (player.rank > last->second);
    }
}
