/*
 * Works out how many mechs the player may use and, after a campaign mission, which mech that
 * mission has opened. Progress through the server's chapters and the player's level are counted
 * separately, and the larger count wins. No result is kept here: each answer is worked out afresh
 * from the settings, the profile and the campaign's progress. The sequence for a new mech starts
 * from the answer about the last mission and only queues tasks for the screens director, in the
 * order in which the user is to see them.
 */
#include "client/mech/KrUnlockedMechSlotsResolver.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/mech/MechSettings.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/ColourText.h"
#include "client/workshop/KrMechBuildsManager.h"

#include <ranges>

namespace {
using Campaign = KrSinglePlayerManager;
constexpr uint32_t STORY = Campaign::STORY_ID_CAMPAIGN_2V2, MODE = Campaign::MISSION_MODE_NORMAL;
constexpr uint32_t MOST_WITH_BUILDS = 3;

// An entry's total is the number of mechs open from its level on, so the highest total reached
// counts and totals are not added up. With a total of 2 at level 5 and 3 at level 9, a player of
// level 7 gets 2.
uint32_t unlockedByLevel(const KrDataManager& data) {
    uint32_t unlocked = 1;
    for (const auto& [slot, unlock] : data.playerLevels->equipmentUnlockDB)
        if (slot.starts_with("mech") && int32_t(unlock.level) <= data.myProfile()->level) unlocked = std::max(unlocked, unlock.total);
    return std::min(unlocked, data.mechSettings->inventoryMaxMechs);
}

std::string presentationOf(uint32_t slot) {
    if (slot == 2)
        return "<BR>" + coloured(KrToolTip::TEXT_DAMAGE_ENERGY_COLOR, "Energy") +
               " Mech unlocked!<BR><BR>Energy mechs can disable opponents' weapons and deal extra damage";
    if (slot == 3)
        return "<BR>" + coloured(KrToolTip::TEXT_DAMAGE_HEAT_COLOR, "Heat") +
               " Mech unlocked!<BR><BR>Heat mechs can overheat opponents, causing them to lose actions";
    return "";
}
}

// The place in the list decides the mech: the first chapter opens mech 2, the next one mech 3. An
// empty setting gives an empty list, which means that the campaign opens nothing.
std::vector<int32_t> KrUnlockedMechSlotsResolver::chapters() {
    const std::string list = KrDataManager::gi()->getGeneralSetting("unlockedMechsByMissionChapters", nullptr).toText();
    std::vector<int32_t> chapters;
    if (list.empty()) return chapters;
    for (const auto chapter : list | std::views::split(',')) chapters.push_back(Value(std::string(chapter.begin(), chapter.end())).toInt());
    return chapters;
}

bool KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign() { return !chapters().empty(); }

int32_t KrUnlockedMechSlotsResolver::getChapterRequiredToCompleteForMechSlot(uint32_t slot) {
    constexpr uint32_t FIRST_LISTED = 2;
    const auto list = chapters();
    // This comes before the look at the slot, so even slot 1 throws without a list. Callers ask
    // areMechSlotsUnlockedByCampaign first.
    if (list.empty()) throw std::logic_error("getChapterRequiredToCompleteForMechSlot code should not have gotten here");
    // Must precede the subtraction below, which is unsigned: slot 1 would wrap to a huge index and
    // be reported as impossible to unlock.
    if (slot < FIRST_LISTED) return 0;
    return slot - FIRST_LISTED < list.size() ? list[slot - FIRST_LISTED] : CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION;
}

uint32_t KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() {
    const KrDataManager& data = *KrDataManager::gi();
    if (KrTutorialManager::gi()->isTutorialActive()) return 1;
    uint32_t byCampaign = 1;
    // Chapters count only in unbroken order. With the list "2,4", finishing chapter 4 but not 2
    // still leaves one mech. At most two entries are read, so the campaign alone gives no more
    // than three.
    for (const int32_t chapter : chapters() | std::views::take(2)) {
        if (chapter <= 0 || !data.singlePlayerM->didCompleteChapter(STORY, uint32_t(chapter), MODE)) break;
        ++byCampaign;
    }
    const uint32_t unlocked = std::max(byCampaign, unlockedByLevel(data));
    return data.mechBuildsM->isEnabled() ? std::min(unlocked, MOST_WITH_BUILDS) : unlocked;
}

uint32_t KrUnlockedMechSlotsResolver::getMechSlotJustUnlockedThroughCampaign() {
    const KrDataManager& data = *KrDataManager::gi();
    const int32_t missionSlot = data.myProfile()->campaign->currentMissionSlot();
    const auto list = chapters();
    // Only the first completion of a mission can open a mech; a repeated one gives 0.
    if (list.empty() || missionSlot < 0 || !data.singlePlayerM->finishMissionForFirstTime) return 0;
    const auto mission = data.singlePlayerM->getSpecificMissionDB(STORY, missionSlot);
    if (!mission || !mission->isBossMission()) return 0;
    const auto chapter = int32_t(mission->chapterID);
    if (std::ranges::count(list, chapter) == 0) return 0;
    // Listed chapters up to this one are counted, plus the first mech. With "2,4", the boss of
    // chapter 4 gives 1 + 2 = 3. This matches the places in the list as long as its chapters
    // ascend.
    return 1 + uint32_t(std::ranges::count_if(list, [=](int32_t listed) { return listed <= chapter; }));
}

void KrUnlockedMechSlotsResolver::activateUnlockMechSlotSequence() {
    using Task = KrScreensDirectorTask;
    const uint32_t slot = getMechSlotJustUnlockedThroughCampaign();
    if (slot == 0) return;
    KrScreensDirector& director = *KrScreensManager::gi()->screensDirector;
    director.addSequenceTask(Task::SEQUENCE_WAIT, 1.5);
    director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addSequenceTask(Task::SEQUENCE_MAIN_MENU_SELECT_MECH, 1.5,
                             Value::object({{"mechID", slot}, {"forceLockedVisualEffect", true}}));
    director.addSequenceTask(Task::SEQUENCE_MAIN_MENU_POINT_ON_MECH);
    director.addUserActionTask(Task::USER_ACTION_MAIN_MENU_CLICK_ON_MECH);
    director.addSequenceTask(Task::SEQUENCE_MAIN_MENU_REMOVE_SHADOW_FROM_MECH);
    director.addSequenceTask(Task::SEQUENCE_WAIT, 0.5);
    director.addSequenceTask(Task::SEQUENCE_MAIN_MENU_MECH_DANCE, 1.3);
    // Slots other than 2 and 3 get an empty message here, so a further mech needs its own text in
    // presentationOf.
    director.addSequenceTask(Task::SEQUENCE_GENERAL_MESSAGE, 0.1, Value::object({{"message", presentationOf(slot)}}));
    director.addUserActionTask(Task::USER_ACTION_CLOSE_CONFIRMATION_SCREEN);
    director.addLocationTask(Task::LOCATION_CAMPAIGN_WORLD, Value::object({{"storyID", STORY}}));
}
