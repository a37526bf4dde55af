/*
 * Leads the player through a fixed chain of screens: back to the main menu, into the shop, then to
 * the box's details. startTutorial takes the first step and subscribes to screen openings; after
 * that screenOpened compares each opened screen with the one that the current stage awaits, and
 * advance raises _stage and prepares the next step. beginTrackingUserProgress has to run before
 * the first chapter is finished, because shouldStartTutorial compares the present progress with
 * the value stored then.
 */
#include "client/campaign/KrForceBuyPremiumBoxTutorialManager.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
constexpr int32_t PREMIUM_BOX_CARD = 1; // in the shop's row
}

uint32_t KrForceBuyPremiumBoxTutorialManager::highestChapter() const {
    return KrSinglePlayerManager::gi()->getHighestChapterCompleted(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1,
                                                                   KrSinglePlayerManager::MISSION_MODE_NORMAL);
}

KrForceBuyPremiumBoxTutorialManager::~KrForceBuyPremiumBoxTutorialManager() {
    // 0 stands for no subscription. A live one points at this object and mustn't outlast it.
    if (_subscription) KrPubSub::remove(_subscription);
}

void KrForceBuyPremiumBoxTutorialManager::beginTrackingUserProgress() { _highestChapterWhenStartedTracking = highestChapter(); }

bool KrForceBuyPremiumBoxTutorialManager::shouldStartTutorial() {
    generateSingletonClassesPointers();
    if (_stage != TUTORIAL_STAGE_START || dataM->getGeneralSetting("forceBuyPremiumBoxAfterClearingFirstChapter", 0).toInt() == 0)
        return false;
    // Passes only if the first chapter was finished since tracking began: 0 then and 1 now will
    // do, 1 then and 2 now won't.
    if (_highestChapterWhenStartedTracking > 0 || highestChapter() == 0) return false;
    const auto box = dataM->shopTables->gachaMachinesDB[PREMIUM_BOX_GACHA_ID];
    // Compares by value even if the two types differ in sign, where a plain <= could turn a
    // negative number into a huge one.
    return box && box->isInShop && std::cmp_less_equal(box->costTokens, dataM->myProfile()->tokens);
}

void KrForceBuyPremiumBoxTutorialManager::startTutorial() {
    advance();
    _subscription = KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &KrForceBuyPremiumBoxTutorialManager::screenOpened);
}

void KrForceBuyPremiumBoxTutorialManager::screenOpened(const Value& data) {
    const std::string screen = data["screen"].toText();
    // Screens other than the awaited one are ignored, so a detour leaves the stage as it is.
    const std::string_view awaited = _stage == TUTORIAL_STAGE_CLICK_ON_BACK_TO_MAIN_MENU ? SCR_MAIN_MENU
                                     : _stage == TUTORIAL_STAGE_CLICK_ON_SHOP            ? SCR_GLOBAL_SHOP
                                                                                         : SCR_SHOP_ITEM_INFO;
    if (screen == awaited) advance();
}

void KrForceBuyPremiumBoxTutorialManager::advance() {
    // Lifts the last step's restriction first; only the shop step sets a new one, and only if the
    // main menu is there.
    tutorialM->onlyClickableClip = nullptr;
    switch (++_stage) {
    case TUTORIAL_STAGE_CLICK_ON_BACK_TO_MAIN_MENU:
        return screensM->tell(SCR_MISSION_WORLD_MAP, "forceUserToExitScreen");
    case TUTORIAL_STAGE_CLICK_ON_SHOP:
        screensM->tell(SCR_MAIN_MENU, "refreshButtonsForTutorial", KrTutorialManager::TUTORIAL_DESTINATION_SHOP);
        if (const auto menu = screensM->getScreen(SCR_MAIN_MENU)) tutorialM->onlyClickableClip = menu->getMember("mcShopButton");
        return;
    case TUTORIAL_STAGE_CLICK_PREMIUM_BOX:
        screensM->tell(SCR_MAIN_MENU, "refreshButtonsForTutorial");
        screensM->tell(SCR_GLOBAL_SHOP, "showTutorialArrow", PREMIUM_BOX_CARD, true);
        return;
    default:
        // Zeroing the handle keeps the destructor from removing the same subscription again.
        KrPubSub::remove(std::exchange(_subscription, 0));
        KrShopManager::gi()->refresh(); // the other cards are dark and dead
    }
}
