/*
 * Lists the visible stories and lets the player enter one. initialize turns each story into a
 * CampaignMenuItem through itemOf and gives them to the scroller, which reports a choice to
 * storySelected. That method ignores locked stories and counts how many of the needed mechs are
 * ready, then closes the screen and either shows a notice or calls the handler received through
 * setEnterCampaignFunction.
 */
#include "client/campaign/KrScreenCampaignsMenu.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/TextChanges.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Screen = KrScreenCampaignsMenu;
const ScreenClass<Screen> KR_SCREEN_CAMPAIGNS_MENU;
constexpr uint32_t LAST_FIRST_CHAPTER = KrWorldMapLocationData::LAST_CHAPTER - 1; // two are shown
}

KrScreenCampaignsMenu::KrScreenCampaignsMenu() {
    handler("setEnterCampaignFunction", &Screen::setEnterCampaignFunction);
    handler("backClicked", &Screen::backClicked);
    btnClose.on(HIT, this, &Screen::backClicked);
}

void KrScreenCampaignsMenu::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("campaignsMenu");
    updateTextAndFormat(txtTitle, getScreenText("title"));
    std::vector<Argument> items;
    for (const uint32_t storyID : dataM->singlePlayerM->storyIDsForCampaignsMenu())
        if (dataM->singlePlayerM->isStoryVisible(storyID)) items.push_back(itemOf(storyID));
    using Scroller = KrHorizontalItemsScroller;
    itemsScroller.setViewClass<KrCampaignMenuButton>();
    // Without the 3V3 campaign the list doesn't scroll.
    itemsScroller.activateScrolling(dataM->singlePlayerM->is3V3CampaignEnabled() ? Scroller::Navigation::FingerScrolling
                                                                                 : Scroller::Navigation::None,
                                    Scroller::Direction::Vertical);
    itemsScroller.setItemSelectedFunction({this, &Screen::storySelected});
    itemsScroller.setItems(items);
}

CampaignMenuItem KrScreenCampaignsMenu::itemOf(uint32_t storyID) const {
    const Campaign& campaign = *dataM->singlePlayerM;
    CampaignMenuItem item{
        .storyID = storyID, .completionRatio = campaign.getStoryCompletionRatio(storyID), .locked = campaign.isStoryLocked(storyID)};
    // Begins with the chapter after the last completed one, held back so that a second chapter
    // always follows: nothing completed gives 1, and from the last chapter but one onwards it
    // stays at LAST_FIRST_CHAPTER.
    item.firstChapter = std::min(campaign.getHighestChapterCompleted(storyID, Campaign::MISSION_MODE_NORMAL) + 1, LAST_FIRST_CHAPTER);
    const int32_t next = campaign.getHighestPlayableMissionSlot(storyID, Campaign::MISSION_MODE_NORMAL);
    // Goes from the next playable slot to the next boss's place, then to the boss. If either
    // lookup finds nothing, the structure stays null and the entry shows no mech.
    if (const auto place = campaign.getSpecificMissionDB(storyID, campaign.getNextBossLocationID(storyID, next)))
        if (const auto boss = campaign.getMissionBossData(storyID, place->campaignID, place->bossID, Campaign::MISSION_MODE_NORMAL))
            item.bossMechStructure = boss->getBossMechStructure();
    if (item.locked)
        item.unlockMessage = TextChanges::replaceStringInText(getScreenText("reachLevelXToUnlock"), "%LEVEL%",
                                                              std::to_string(campaign.getStoryLevelRequired(storyID)));
    return item;
}

void KrScreenCampaignsMenu::storySelected(uint32_t storyID) {
    if (dataM->singlePlayerM->isStoryLocked(storyID)) return;
    const uint32_t mechs = Campaign::MECHS_PER_STORY_ID.at(storyID);
    const auto& order = screensM->screenTransitionsManager()->mechOrderToSave; // they are turned on the way into the campaign
    // Gives the index at which a place stands in the saved order: with {0, 2, 1}, place 1 gives 2
    // and place 2 gives 1. An empty order leaves the place unchanged.
    const auto mechAt = [&](uint32_t place) { return order.empty() ? place : uint32_t(std::ranges::find(order, place) - order.begin()); };
    // Counts ready mechs from the first place and stops at the first that isn't, so ready + 1
    // names that place. If a story needs 3 and the second isn't ready, ready is 1 and the notice
    // gets 2.
    uint32_t ready = 0;
    while (ready < mechs && dataM->playerMechs->isMechReadyForBattle(mechAt(ready + 1))) ++ready;
    // The screen closes in both cases, before the notice or the campaign opens.
    removeMe();
    if (ready < mechs)
        screensM->screenConfirmation()->displayQuestionOrNotification("mechIsNotReady", ready + 1);
    else
        _enterCampaign(storyID);
}

void KrScreenCampaignsMenu::backClicked() {
    screensM->touchDispatch->disableNextClickForMobile = true; // it mustn't reach the menu beneath
    removeMe();
}
