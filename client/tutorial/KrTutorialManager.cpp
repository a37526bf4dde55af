/*
 * Keeps the player's place in the tutorial as one number in the profile and derives from it the
 * destination to which the player is led. Raising the number stores it, hands out the items of the
 * new step or, with no step left, refreshes the special offers, and then saves the guest data.
 * Whether the tutorial is active follows from the destination, which is none unless the game runs
 * on the device. Touches are filtered by separate state: a clip that, once set, holds back clicks
 * elsewhere, with a few exceptions.
 */
#include "client/tutorial/KrTutorialManager.h"

#include "client/account/GuestData.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Analytics.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/MiscUtils.h"
#include "runtime/display/Clip.h"

#include <algorithm>

namespace {
constexpr int32_t COMPLETED_OFFSET = 100; // a completed tutorial is stored with it
constexpr int32_t ANALYTICS_PRIORITY = 3;

// The name serves the debug output; the destination decides where the player is sent and whether
// the tutorial counts as active.
struct Level {
    std::string_view name;
    uint32_t destination;
};
using Tutorial = KrTutorialManager;
// Indexed directly by the stored level, so the rows must keep the order of the TUTORIAL_LEVEL
// constants, from 0 to 13. The last row has no destination: while the name is being chosen the
// tutorial already counts as inactive.
constexpr Level LEVELS[]{
    {"not set", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"mech 1", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"lone battle 1", Tutorial::TUTORIAL_DESTINATION_LONE_BATTLE},
    {"mech 2", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"lone battle 2", Tutorial::TUTORIAL_DESTINATION_LONE_BATTLE},
    {"mech 3", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"mission 1", Tutorial::TUTORIAL_DESTINATION_MISSION},
    {"shop 1", Tutorial::TUTORIAL_DESTINATION_SHOP},
    {"mech 4", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"mission 2", Tutorial::TUTORIAL_DESTINATION_MISSION},
    {"mech 5", Tutorial::TUTORIAL_DESTINATION_MECH},
    {"fusion", Tutorial::TUTORIAL_DESTINATION_FUSION},
    {"mission 3", Tutorial::TUTORIAL_DESTINATION_MISSION},
    {"choose a name", Tutorial::TUTORIAL_DESTINATION_NONE},
};

/// They come at any time, and nothing goes on before they are answered.
constexpr std::string_view NEVER_HELD[]{SCR_CONFIRMATION, SCR_YES_NO_POPUP, SCR_LOST_CONNECTION, SCR_SUPPORT_TICKET};

/// Standard buttons ask by their core, which is never on the display. What takes all touches has no others.
bool isNeverHeld(const Node& target) {
    // A target on the display is judged by its place in the tree alone, since the list of touched
    // screens then stays empty.
    const KrScreensManager& screens = *KrScreensManager::gi();
    const auto touched = target.isOnDisplay() ? std::vector<std::string_view>() : screens.touchDispatch->getTargetScreens();
    return std::ranges::any_of(NEVER_HELD, [&](std::string_view name) {
        const auto screen = screens.getScreen(name);
        return screen && (target.isInside(screen.get()) || std::ranges::find(touched, name) != touched.end());
    });
}

/// What a guide points at has to be on the display, and nothing may have opened over it.
bool canBeFollowed(const Node& shown) {
    const KrScreensManager& screens = *KrScreensManager::gi();
    const auto isIn = [&](const std::string& name) { return shown.isInside(screens.getScreen(name).get()); };
    const auto opened = screens.getOpenedScreens();
    const auto screen = std::ranges::find_if(opened, isIn);
    // A clip outside the opened screens has no screen that could be covered, so being on the
    // display is enough.
    if (screen == opened.end()) return shown.isOnDisplay();
    return shown.isOnDisplay() && screens.touchDispatch->isInReach(*screen);
}

// The range check also does the work of recognising a finished tutorial: 114, as stored on
// completion, lies past the 14 rows and yields no destination.
Level levelOf(int32_t stored) {
    if (stored >= 0 && stored < int32_t(std::size(LEVELS))) return LEVELS[stored];
    return {"completed", Tutorial::TUTORIAL_DESTINATION_NONE};
}
}

// The step and account parts reach the manager through tutorialM, so it is set before either can
// be used.
KrTutorialManager::KrTutorialManager() { tutorialM = this; }
KrTutorialManager::~KrTutorialManager() = default;

void KrTutorialManager::forgetPlayer() { onlyClickableClip = nullptr; }
void KrTutorialManager::initialize() {
    generateSingletonClassesPointers("tutorialManager");
    invisibleClip = make<Clip>();
}

uint32_t KrTutorialManager::getTutorialDestination(bool ignoreBase) const {
    if (!isGameOnDevice()) return TUTORIAL_DESTINATION_NONE;
    const KrDataManager& data = *KrDataManager::gi();
    const Ref<KrPlayerProfile> profile = data.myProfile();
    const uint32_t destination = levelOf(profile->tutorialLevel).destination;
    // The shop step leads to the base instead where base building is enabled. Callers that merely
    // ask whether the tutorial is active pass ignoreBase, as both answers differ from none.
    const bool isAtBase = destination == TUTORIAL_DESTINATION_SHOP && !ignoreBase && data.baseBuildingManager->isEnabled();
    return isAtBase ? TUTORIAL_DESTINATION_BASE : destination;
}

void KrTutorialManager::setTutorialLevel(int32_t level, std::string_view label, bool force) {
    const Ref<KrPlayerProfile> profile = dataM->myProfile();
    // Makes repeated calls harmless: a step may set its own level on each refresh without a second
    // event, gift or save.
    if (profile->tutorialLevel >= level && !force) return;
    dataM->analytics->trackEvent(ANALYTICS_PRIORITY, "Tutorial", "SetLevel", label, level);
    // Completion, 14, becomes 114, which is above each regular level, so an unforced call cannot
    // lead back into the tutorial. The event above reports the plain 14.
    profile->tutorialLevel = level == TUTORIAL_LEVEL_COMPLETED ? level + COMPLETED_OFFSET : level;
    // Both branches depend on the level written just before, and the save comes last so that it
    // includes items given here.
    isTutorialActive() ? giveItemsOfStep() : KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
    dataM->localStores->saveGuestData("KrTutorialManager.setTutorialLevel");
}

/// Who has finished the tutorial on the device, but whose game no account has yet, is led to the choice of a name again.
void KrTutorialManager::reviveTutorialLastState() {
    // Force is needed because the stored level, 13 or 114, is higher than the 12 it goes back to.
    if (isGameOnDevice() && !isTutorialActive()) setTutorialLevel(TUTORIAL_LEVEL_MISSION3, "reviveTutorialLastState", true);
}

Ref<KrLevelUpData> KrTutorialManager::calcLevelUp(int32_t xpGain) const {
    constexpr int32_t GOLD = 1500;
    constexpr uint32_t INVENTORY_SLOTS = 10;
    static const std::map<int32_t, uint32_t> battleCreditsMax{{2, 12}, {3, 16}}; // by the new level

    const Ref<KrPlayerProfile> profile = dataM->myProfile();
    const int32_t level = profile->level + 1;
    const int32_t needed = dataM->playerLevels->levelUpDB[level];
    // Covers a rise to level 2 or 3, one level per call; otherwise the result is empty. If level 2
    // needed 100 XP, a player with 80 would get it for a gain of 20, but not of 19.
    if (!battleCreditsMax.contains(level) || needed == 0 || profile->XP() + xpGain < needed) return {};
    const auto reward = make<KrRewardData>();
    reward->gold = GOLD;
    return make<KrLevelUpData>(reward, battleCreditsMax.at(level), INVENTORY_SLOTS, uint32_t(level));
}

bool KrTutorialManager::isAllowedToClickOnClip(const Node* target) const {
    // Outside the tutorial a clip that can no longer be followed gives up its hold, so a guide
    // left behind cannot block the game. During the tutorial the hold stays.
    return !onlyClickableClip || target->isInside(onlyClickableClip.get()) || isNeverHeld(*target) ||
           (!isTutorialActive() && !canBeFollowed(*onlyClickableClip));
}

// For developers.

void KrTutorialManager::traceTutorialDestination() const { MiscUtils::traceObject(levelOf(dataM->myProfile()->tutorialLevel).name); }

void KrTutorialManager::printTutorialState() const {
    const Ref<KrPlayerProfile> profile = dataM->myProfile();
    traceTutorialDestination();
    MiscUtils::traceObject(Value::object({{"tutorialLevel", profile->tutorialLevel}, {"level", profile->level}, {"XP", profile->XP()}}));
    for (const auto& [id, item] : dataM->playersInventory[dataM->player1PlayerID])
        MiscUtils::traceObject(Value::object({{"playerItemID", id}, {"itemID", item->itemID}, {"equipped", item->equipped}}));
}
