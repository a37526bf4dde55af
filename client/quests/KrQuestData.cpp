/*
 * Turns a catalogue entry into a quest and works out its texts, progress, place in a list and
 * visibility. The object holds only the catalogue's side; the player's side is asked of the quests
 * manager at each call, so answers change with the manager's data while this object stays as it
 * is. Lists filter by isVisible and then order by getSortingKey, and both build on the same player
 * quest lookup.
 */
#include "client/quests/KrQuestData.h"

#include "client/game/KrDataManager.h"
#include "client/quests/KrPlayerQuestData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"

namespace {
KrQuestsManager& quests() { return *KrDataManager::gi()->questsManager; }

/// "ID:1040": the text of quest 1040. Anything else is none.
int32_t copiedQuest(const Value& entry) {
    constexpr std::string_view PREFIX = "ID:";
    const std::string text = entry.toText();
    const bool isReference =
        text.size() > PREFIX.size() && text.starts_with(PREFIX) && text.find_first_not_of("0123456789", PREFIX.size()) == std::string::npos;
    // Digits have to follow the prefix to the very end: "ID:" alone and "ID:12a" both give -1 and
    // so count as no reference.
    return isReference ? Value(text.substr(PREFIX.size())).toInt() : -1;
}
}

KrQuestData::KrQuestData(uint32_t questID, const Value& entry)
    : questID(questID), type(entry["type"].toUint()), subType(entry["subType"].toText()), icon(entry["icon"].toText()),
      storyID(entry["storyID"].toUint()), requiredProgress(entry["requiredProgress"].toInt()), order(entry["order"].toInt()),
      previousQuestID(entry["previousQuestID"].toInt()), nextQuestID(entry["nextQuestID"].toInt()),
      slicesToUpdateProgress(entry["slicesToUpdateProgress"].toUint()), copyQuestIDTitle(copiedQuest(entry["title"])),
      copyQuestIDBody(copiedQuest(entry["body"])) {
    // getCompleteAmount and the manager's slices divide by this, so 0 may not stay.
    if (requiredProgress == 0) requiredProgress = 1;
    if (!entry["reward"].isNothing()) reward = make<KrRewardData>(entry["reward"]);
}
KrQuestData::~KrQuestData() = default;

// Texts.

std::string KrQuestData::title() const { return text(copyQuestIDTitle, "_title"); }
std::string KrQuestData::body() const { return text(copyQuestIDBody, "_body"); }

std::string KrQuestData::text(int32_t copyQuestID, std::string_view part) const {
    const KrLanguageManager& language = *KrLanguageManager::gi();
    // Only the wording is borrowed. The placeholders below are filled from this quest's own
    // requirement, so quests can share a text and differ in their number.
    const int64_t id = copyQuestID != -1 ? copyQuestID : int64_t(questID);
    // For a text with a chapter placeholder, requiredProgress is the chapter's number, not an
    // amount.
    const std::string chapter = language.getText("missionWorldMap_chapter" + std::to_string(requiredProgress));
    const std::string raw = language.getText("questsData_" + std::to_string(id) + std::string(part));
    const std::string filled = TextChanges::fillText(
        raw, {{"%CHAPTER%", chapter}, {"%CHAPTERSHORT%", chapter}, {"%TARGET_PROGRESS%", TextUtils::getNumberWithComma(requiredProgress)}});
    if (filled.empty()) OvLogger::log("WARNING: Problems looking up string for quest " + std::to_string(questID));
    return filled;
}

// What the player has of it.

Ref<KrPlayerQuestData> KrQuestData::getPlayerQuestData() const { return quests().getPlayerQuestForQuestID(questID); }
uint32_t KrQuestData::getProgress() const { return quests().getQuestProgress(questID); }

double KrQuestData::getCompleteAmount() const {
    const auto playerQuest = getPlayerQuestData();
    // The completed flag outranks the counter, so a completed quest stays at 1 even if its
    // progress is lower or absent. Otherwise 3 of 12 gives 0.25.
    return playerQuest && playerQuest->completed ? 1 : double(getProgress()) / requiredProgress;
}

bool KrQuestData::isRewarded() const {
    const auto playerQuest = getPlayerQuestData();
    return playerQuest && playerQuest->rewarded;
}

uint32_t KrQuestData::getNumOfStars() const {
    const auto playerQuest = getPlayerQuestData();
    // Stars earned by earlier steps: none at the start of a chain, two at its end, one in between.
    // In a chain of three, the last step shows 2 stars while it is open and 3 once it is
    // completed.
    const uint32_t before = previousQuestID == 0 ? 0 : nextQuestID == 0 ? 2 : 1;
    return before + (playerQuest && (playerQuest->completed || playerQuest->rewarded));
}

uint32_t KrQuestData::getSortingKey() const {
    // The weights are far apart so that each outranks the smaller ones, as long as order stays
    // small. With order 5, a half-done daily quest gets 50,005, a completed one 5 and a rewarded
    // one 10,000,005.
    constexpr int64_t REWARDED = 10'000'000, ALL_DAILY_QUESTS = 1'000'000, INCOMPLETE = 100'000;
    if (type == KrQuestsManager::TYPE_SALE_QUEST) return 0;
    const auto playerQuest = getPlayerQuestData();
    int64_t key = order;
    if (isRewarded()) key += REWARDED;
    if (type == KrQuestsManager::TYPE_ACHIEVEMENT_QUEST) {
        // Unfinished achievements weigh the same however far they are, so they keep their
        // catalogue order while progress grows.
        if (!playerQuest || !playerQuest->completed) key += INCOMPLETE;
    } else {
        if (subType == COMPLETE_ALL_DAILY_QUESTS) key += ALL_DAILY_QUESTS;
        // Progress beyond the requirement would make this negative; the limit of 0 keeps it from
        // moving a quest ahead of its order.
        key += int64_t(std::max(1 - getCompleteAmount(), 0.0) * INCOMPLETE);
    }
    return uint32_t(std::max<int64_t>(key, 0));
}

bool KrQuestData::isVisible() const {
    if (type == KrQuestsManager::TYPE_SALE_QUEST) {
        const auto saleQuest = quests().getPlayerQuest(KrQuestsManager::SALE_QUEST_PLAYER_QUEST_ID);
        return saleQuest && saleQuest->questID == questID;
    }
    if (!hasStars()) return true;
    // A rewarded step gives way to the next one; the last has no successor and stays as the
    // chain's final state.
    if (isRewarded()) return nextQuestID == 0;
    const auto previous = previousQuestID ? quests().getPlayerQuestForQuestID(uint32_t(previousQuestID)) : nullptr;
    // The previous step has to be rewarded, not just completed. Until its reward is claimed that
    // step stays visible, and this one would otherwise stand beside it.
    return previousQuestID == 0 || (previous && previous->rewarded);
}
