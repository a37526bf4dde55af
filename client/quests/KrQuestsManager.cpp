/*
 * Holds the quest catalogue and the player's quests, applies what the server reports about them,
 * and tells the open screens. Catalogue and player data arrive separately and are joined by
 * questID only when someone asks. Reports first change the stored records and then call
 * onQuestDataUpdated, so screens that read back see the new state. A claim runs in two halves:
 * claimQuestReward puts up a loading message and sends the request, and onClaimReward takes the
 * message down and books the reward. The daily part works out reset times and remembers on the
 * device which daily quests were already seen.
 */
#include "client/quests/KrQuestsManager.h"

#include "client/account/session/KrGoogleGamesManager.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/quests/QuestRequests.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/OvLogger.h"
#include "runtime/store/Store.h"

namespace {
constexpr double DAY = 86'400;
constexpr std::string_view LAST_SEEN = "lastPlayerQuestId";

template<class Key, class Record> Ref<Record> find(const std::map<Key, Ref<Record>>& records, Key id) {
    const auto found = records.find(id);
    return found != records.end() ? found->second : nullptr;
}
}

KrQuestsManager::KrQuestsManager() : _store(Store::open("KrQuestsManager")) { generateSingletonClassesPointers(); }
KrQuestsManager::~KrQuestsManager() = default;
// Goes through the normal parsing with nothing in it, which empties the player's side and leaves
// the catalogue in place.
void KrQuestsManager::forgetPlayer() { parsePlayerQuestData({}, {}, {}, {}); }

// From the server.

void KrQuestsManager::loadQuestData() { remoteM->socketM->quests->getQuestsData(); }

void KrQuestsManager::parseQuestData(const Value& quests) {
    // The catalogue is replaced, not merged. Player quests refer to it by number, so they find the
    // new records without being parsed again.
    _quests.clear();
    for (const auto& [questID, entry] : numberedValues(quests)) _quests[questID] = make<KrQuestData>(questID, entry);
}

void KrQuestsManager::parsePlayerQuestData(const Value& progress, const Value& dailyQuests, const Value& achievements,
                                           const Value& saleQuest) {
    // Each call brings the player's full state, so whatever the new data doesn't mention is
    // dropped.
    _playerQuestsByQuest.clear();
    _dailyQuests.clear();
    _achievements.clear();
    _progress.clear();
    for (const auto& [playerQuestID, entry] : numberedValues(dailyQuests)) {
        const auto playerQuest = make<KrPlayerQuestData>(int32_t(playerQuestID), entry);
        // Both maps share one record: a flag set through the player quest's ID is also seen by
        // those who look it up by questID.
        _dailyQuests[playerQuest->playerQuestID] = _playerQuestsByQuest[playerQuest->questID] = playerQuest;
    }
    for (const auto& [playerQuestID, entry] : numberedValues(achievements))
        addAchievementPlayerQuest(make<KrPlayerQuestData>(int32_t(playerQuestID), entry));
    _saleQuest = saleQuest.isNothing() ? nullptr : make<KrPlayerQuestData>(saleQuest["playerQuestID"].toInt(), saleQuest);
    // Comes last, so for a questID that is also in another list the lookup by quest finds the
    // sale's record.
    if (_saleQuest) _playerQuestsByQuest[_saleQuest->questID] = _saleQuest;
    for (const auto& [questID, count] : numberedValues(progress)) _progress[questID] = count.toUint();
}

void KrQuestsManager::addAchievementPlayerQuest(const Ref<KrPlayerQuestData>& playerQuest) {
    // The same sharing as for daily quests; an entry with the same ID or questID is replaced.
    _achievements[playerQuest->playerQuestID] = _playerQuestsByQuest[playerQuest->questID] = playerQuest;
}

void KrQuestsManager::handleQuestCompleted(int32_t playerQuestID) {
    const auto playerQuest = getPlayerQuest(playerQuestID);
    if (!playerQuest) return;
    // Has to be set before the screens are told, because they read the state back from here.
    playerQuest->completed = true;
    OvLogger::log("Quest Completed: " + std::to_string(playerQuestID));
    onQuestDataUpdated();
    const auto quest = playerQuest->data();
    // A quest that has left the catalogue still counts as completed and the screens are refreshed;
    // only the notice and the platform achievement are left out.
    if (!quest) return;
    const bool isDaily = quest->type == TYPE_DAILY_QUEST;
    showQuestStatus({.title = getSpecificText(isDaily ? "quests_missionCompleted" : "quests_achievementUnlocked"),
                     .body = quest->body(),
                     .isCompleted = true,
                     .questID = quest->questID});
    if (quest->type == TYPE_ACHIEVEMENT_QUEST) KrGoogleGamesManager::gi()->unlockAchievement(quest->questID);
}

void KrQuestsManager::handleQuestProgressChanged(uint32_t questID, uint32_t progress) {
    // A quest without a count so far gets one of 0 first, so its first report is compared with 0.
    const uint32_t before = std::exchange(_progress[questID], progress);
    onQuestDataUpdated();
    const auto quest = getQuest(questID);
    if (!quest || !entersNewSlice(*quest, before, progress)) return;
    showQuestStatus({.body = quest->body(),
                     .lastProgress = before,
                     .currentProgress = progress,
                     .progressRequired = uint32_t(quest->requiredProgress),
                     .questID = questID});
}

bool KrQuestsManager::entersNewSlice(const KrQuestData& quest, uint32_t before, uint32_t now) const {
    // Notices are off unless the general setting switches them on, and a quest with 0 slices never
    // gives one. The second test also keeps the division below from dividing by 0.
    if (dataM->getGeneralSetting("showQuestProgress", 0).toInt() == 0 || quest.slicesToUpdateProgress == 0) return false;
    // A requirement of 10 in 4 slices makes slices of 2.5. Going from 2 to 3 passes from slice 0
    // to slice 1 and gives a notice; from 3 to 4 stays in slice 1 and gives none. A jump over
    // several slices gives one notice, a falling count none.
    const double slice = double(quest.requiredProgress) / quest.slicesToUpdateProgress;
    return std::floor(before / slice) < std::floor(now / slice);
}

void KrQuestsManager::showQuestStatus(const KrQuestStatusUpdateData& status) {
    // The screen has to be there before it is told. Elsewhere tellIfOpened is used instead, since
    // a mere refresh shouldn't open anything.
    if (!screensM->isScreenOpened(SCR_QUEST_STATUS_UPDATE)) screensM->addScreen(SCR_QUEST_STATUS_UPDATE);
    screensM->tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", status);
}

// The catalogue, and what the player has.

Ref<KrQuestData> KrQuestsManager::getQuest(uint32_t questID) const { return find(_quests, questID); }

std::vector<Ref<KrQuestData>> KrQuestsManager::getQuestsOfTypes(const std::vector<uint32_t>& types) const {
    std::vector<Ref<KrQuestData>> shown;
    for (const auto& [questID, quest] : _quests)
        if (isOneOf(quest->type, types) && quest->isVisible()) shown.push_back(quest);
    // The map hands the quests over by rising questID and the sort is stable, so quests with equal
    // keys keep that order and don't change places between refreshes.
    std::ranges::stable_sort(shown, {}, [](const auto& quest) { return quest->getSortingKey(); });
    return shown;
}

Ref<KrPlayerQuestData> KrQuestsManager::getPlayerQuestForQuestID(uint32_t questID) const { return find(_playerQuestsByQuest, questID); }

Ref<KrPlayerQuestData> KrQuestsManager::getPlayerQuest(int32_t playerQuestID) const {
    // The sale's fixed ID is answered first and may give nothing. The sale's own number from the
    // server is tried only after the daily quests and achievements, which win if they have the
    // same number.
    if (playerQuestID == SALE_QUEST_PLAYER_QUEST_ID) return _saleQuest;
    if (const auto daily = find(_dailyQuests, playerQuestID)) return daily;
    if (const auto achievement = find(_achievements, playerQuestID)) return achievement;
    return _saleQuest && _saleQuest->playerQuestID == playerQuestID ? _saleQuest : nullptr;
}

uint32_t KrQuestsManager::getQuestProgress(uint32_t questID) const {
    const auto found = _progress.find(questID);
    return found != _progress.end() ? found->second : 0;
}

uint32_t KrQuestsManager::getNumOfCompletedQuests(uint32_t type) const {
    // Any type other than the achievements is counted among the daily quests.
    const PlayerQuests& playerQuests = type == TYPE_ACHIEVEMENT_QUEST ? _achievements : _dailyQuests;
    // Counts what waits to be claimed: a quest drops out as soon as it is rewarded.
    return uint32_t(std::ranges::count_if(playerQuests, [](const auto& entry) { return entry.second->isReadyToClaim(); }));
}

uint32_t KrQuestsManager::getNumOfCompletedAll() const {
    return getNumOfCompletedQuests(TYPE_ACHIEVEMENT_QUEST) + getNumOfCompletedQuests(TYPE_DAILY_QUEST);
}

// Rewards.

void KrQuestsManager::claimQuestReward(int32_t playerQuestID) {
    OvLogger::log("KrQuestsManager::claimQuestReward " + std::to_string(playerQuestID));
    // One reward at a time: while the last one is still on display nothing is sent, and the quest
    // stays ready for another tap.
    if (screensM->isScreenOpened(SCR_DISPLAY_REWARD)) {
        OvLogger::log("KrQuestsManager::claimQuestReward suppressing reward claim because the previous one is still active");
        return;
    }
    // Stays up until onClaimReward removes the confirmation screen.
    screensM->screenConfirmation()->displayCustomLoading(getSpecificText("quests_claiming"));
    remoteM->socketM->quests->claimQuestReward(playerQuestID);
}

void KrQuestsManager::onClaimReward(int32_t playerQuestID, const Ref<KrRewardData>& reward) {
    OvLogger::log("KrQuestsManager::onClaimReward " + std::to_string(playerQuestID));
    // Done before the lookup, so the loading message also goes away when the player quest is no
    // longer known.
    screensM->removeScreen(SCR_CONFIRMATION);
    const auto playerQuest = getPlayerQuest(playerQuestID);
    if (!playerQuest) return;
    // Set first so that the refresh already shows the quest as claimed and, in a chain, lets the
    // next step appear.
    playerQuest->rewarded = true;
    onQuestDataUpdated();
    screensM->tellIfOpened(SCR_QUEST_STATUS_UPDATE, "forgetQuest", playerQuest->questID);
    KrPlayerProfile& player = *dataM->myProfile(); // what the pop-up doesn't count
    // A negative amount is taken as 0; turned into an unsigned number it would add billions.
    player.arenaCoins += uint32_t(std::max(reward->arenaCoins, 0));
    player.nukes += uint32_t(std::max(reward->nukes, 0));
    dataM->rewards->giveRewardPopup(reward);
}

void KrQuestsManager::onQuestDataUpdated() {
    screensM->tellIfOpened(SCR_QUESTS, "onQuestsDataUpdated");
    screensM->tellIfOpened(SCR_MAIN_MENU, "onQuestsDataUpdated"); // for its panel
    screensM->tellIfOpened(SCR_MISSION_WORLD_MAP, "onQuestsDataUpdated");
    // An open daily quest without progress can have nothing to announce, so a notice still waiting
    // for it is withdrawn. This runs at every update, not just after a reset.
    for (const auto& [playerQuestID, daily] : _dailyQuests) // what was done yesterday isn't announced today
        if (!daily->completed && getQuestProgress(daily->questID) == 0)
            screensM->tellIfOpened(SCR_QUEST_STATUS_UPDATE, "forgetQuest", daily->questID);
}

void KrQuestsManager::syncPlatformAchievements() {
    for (const auto& [questID, quest] : _quests)
        if (quest->type == TYPE_ACHIEVEMENT_QUEST && quest->getCompleteAmount() == 1)
            KrGoogleGamesManager::gi()->unlockAchievement(questID);
}

// Days.

double KrQuestsManager::dailyQuestsNextResetTime() const { return dailyQuestsLastResetTime + DAY; }
// Counts whole days since the stored reset, for when that is more than a day old. With a reset at
// 1,000,000 and the time at 1,200,000, 2.31 days become 2, which gives 1,172,800. A clock that is
// behind the stored reset counts as 0 days.
double KrQuestsManager::latestDailyReset() const {
    const double days = std::floor((dataM->currentTime() - dailyQuestsLastResetTime) / DAY);
    return dailyQuestsLastResetTime + std::max(days, 0.0) * DAY;
}
double KrQuestsManager::nextDailyReset() const { return latestDailyReset() + DAY; }
// Measured to the end of the stored day, not to nextDailyReset, so it turns negative once that day
// has passed and until a new reset time is stored.
int32_t KrQuestsManager::dailyQuestsSecLeft() const { return toInt32(dailyQuestsNextResetTime() - dataM->currentTime()); }

// The map is sorted, so its first key is the lowest player quest ID, which stands for the whole
// set of daily quests. Any difference from the stored ID counts as new; an empty set never does.
bool KrQuestsManager::hasNew() const { return !_dailyQuests.empty() && _store->data[LAST_SEEN].toInt() != _dailyQuests.begin()->first; }

void KrQuestsManager::resetNew() {
    // Also guards the next step: hasNew is false for an empty map, which has no first entry to
    // read.
    if (!hasNew()) return;
    _store->data.set(LAST_SEEN, _dailyQuests.begin()->first);
    _store->flush();
}
