/*
 * Builds the index of achievement ids by type and level, and the sentence that describes one
 * achievement. The index is rebuilt as a whole from achievementsDB, so sortAchievements has to run
 * again whenever that table changes.
 */
#include "client/quests/Achievements.h"

#include "client/arena/LadderRanks.h"
#include "client/game/KrDataManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"

namespace {
/// Those whose first level has a text without a number.
constexpr std::string_view WITH_SINGULAR[]{"chargeKills",   "droneKills",  "teleportKills",    "harpoonKills",      "swordCombos",
                                           "shotgunCombos", "stompCombos", "machineGunCombos", "flameThrowerCombos"};
}

void Achievements::sortAchievements() {
    achievementsSortedDB.clear();
    for (const auto& [id, achievement] : achievementsDB) achievementsSortedDB[achievement.type].set(achievement.level, id);
}

std::string Achievements::getAchievmentDescriptionText(const Achievement& achievement) const {
    const std::string key = "achievements_" + achievement.type;
    // Requirements of 0 and 1 return before a number is filled in: chargeKills at 1 reads
    // "achievements_chargeKills_1", and at 5 "achievements_chargeKills" with 5 put in.
    if (achievement.requirement <= 1) return getSpecificText(std::ranges::count(WITH_SINGULAR, achievement.type) ? key + "_1" : key);
    const bool isRank = achievement.type == "highestLadderProgress";
    // Here the requirement is a progress value, so the rank that belongs to it is shown instead.
    const uint32_t amount = isRank ? dataM->ladderRanks->getLadderRankByProgress(achievement.requirement) : achievement.requirement;
    return TextChanges::replaceStringInText(getSpecificText(key), "%AMOUNT%", TextUtils::getNumberWithComma(amount));
}
