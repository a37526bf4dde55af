/*
 * Runs the main menu: it decides which buttons are seen, closes them while the tutorial leads, and
 * passes taps on to other screens. `initialize` binds buttons and messages; the first
 * `refreshScreen` then adds the top bar, the mechs and the arrow, and later ones only renew what
 * is there. Mechs, badges and scenery are left to three helpers that work on this screen. What
 * can't be changed in place goes through `rebuild`, which removes the menu and opens a new one,
 * but waits while quests or the Kin store are open.
 */
#include "client/menu/KrScreenMainMenu.h"

#include "client/account/AccountRequests.h"
#include "client/account/PlayerAccount.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrForceBuyPremiumBoxTutorialManager.h"
#include "client/campaign/KrMultiplayerCallToActionHelper.h"
#include "client/campaign/KrNukesResolver.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/menu/KrPremiumTimer.h"
#include "client/menu/KrScreenTopBar.h"
#include "client/menu/MenuBadges.h"
#include "client/menu/MenuScenery.h"
#include "client/menu/MenuTurntable.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinManager.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "runtime/clips/Library.h"
#include "runtime/time/Tween.h"

namespace {
const ScreenClass<KrScreenMainMenu> KR_SCREEN_MAIN_MENU;

// The two rooms are the distances by which neighbours move when the raid or the clan button comes
// or goes.
constexpr double RUSSIAN_TEXT_SIZE = 0.8, ROOM_FOR_RAID = 60, ROOM_FOR_CLAN = 78;
constexpr uint32_t TICKS_TO_ARENA_ARROW = 10;
constexpr Point BESIDE_SMALL_UPGRADE_BUTTON{438, 306};
constexpr double UPWARDS = -90;

/// After the tutorial, too: to the premium box.
bool isLedToShop() { return KrDataManager::gi()->singlePlayerM->premiumBoxTutorialManager->leadsToShop(); }
}

KrScreenMainMenu::KrScreenMainMenu()
    : turntable(std::make_unique<MenuTurntable>(*this)), badges(std::make_unique<MenuBadges>(*this)),
      scenery(std::make_unique<MenuScenery>(*this)) {
    // Reached by name, so a caller need not hold this object, which a rebuild replaces. The
    // campaign menu's callback below calls `enterCampaign` in this way.
    handler("refreshButtonsForTutorial", &KrScreenMainMenu::refreshButtonsForTutorial, {0});
    handler("levelUpClosed", &KrScreenMainMenu::levelUpClosed);
    handler("onCampaignButtonHitSub", &KrScreenMainMenu::onCampaignButtonHitSub);
    handler("enterCampaign", &KrScreenMainMenu::enterCampaign);
    handler("raidClickedSub", &KrScreenMainMenu::raidClickedSub);
    handler("showQuestsScreen", &KrScreenMainMenu::showQuestsScreen, {1, -1});
    handler("onHideQuestsScreen", &KrScreenMainMenu::onHideQuestsScreen);
    handler("onQuestsDataUpdated", &KrScreenMainMenu::onQuestsDataUpdated);
    handler("showOffers", &KrScreenMainMenu::showOffers);
    // These names go straight to the helpers, without a method of this class in between.
    operation("activateSelectedMechTaunt", *turntable, &MenuTurntable::activateSelectedMechTaunt);
    operation("selectMech", *turntable, &MenuTurntable::selectMech, {false});
    operation("pointOnMech", *turntable, &MenuTurntable::pointOnMech);
    operation("removeShadowFromMech", *turntable, &MenuTurntable::removeShadowFromMech);
    operation("refreshFreePackagesCounter", *badges, &MenuBadges::refreshFreePackagesCounter);
    operation("refreshStarterPackMechCounter", *badges, &MenuBadges::refreshStarterPackMechCounter);
    operation("refreshUpgradeCounter", *badges, &MenuBadges::refreshUpgradeCounter);
    operation("refreshClanBadges", *badges, &MenuBadges::refreshClanBadges);
}
KrScreenMainMenu::~KrScreenMainMenu() = default;

void KrScreenMainMenu::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("mainMenu");
    // Both upgrade buttons share one way, since `chooseWhatIsShown` shows at most one of them.
    const std::pair<KrBasicButton&, void (KrScreenMainMenu::*)()> ways[]{{mcArenaButton, &KrScreenMainMenu::arenaClicked},
                                                                         {mcWorkshopButton, &KrScreenMainMenu::workshopClicked},
                                                                         {mcShopButton, &KrScreenMainMenu::shopClicked},
                                                                         {mcCampaignButton, &KrScreenMainMenu::onCampaignButtonHitSub},
                                                                         {mcUpgradeButton, &KrScreenMainMenu::upgradeClicked},
                                                                         {mcUpgradeSmallButton, &KrScreenMainMenu::upgradeClicked},
                                                                         {mcBaseButton, &KrScreenMainMenu::baseClicked},
                                                                         {mcClanButton, &KrScreenMainMenu::clanClicked},
                                                                         {mcRaidButton, &KrScreenMainMenu::raidClicked},
                                                                         {mcKinButton, &KrScreenMainMenu::kinClicked},
                                                                         {exitBetaBtn, &KrScreenMainMenu::exitBetaClicked},
                                                                         {mcSupportBtn, &KrScreenMainMenu::supportClicked},
                                                                         {mcResetAccountBtn, &KrScreenMainMenu::resetAccountClicked}};
    for (const auto& [button, way] : ways) button.on(HIT, this, way);
    mcKinButton.setContent(makeClip("currency_kin"));
    // Has to come before the lines below, which ask for the tutorial's state and for the base.
    tutorialM->reviveTutorialLastState(); // in the tutorial, there is a base
    // Keeps what the menu was built for. `newPlayerData` compares it with the present state to
    // notice that the tutorial has ended.
    _isOfTutorial = tutorialM->isTutorialActive();
    chooseWhatIsShown();
    badges->initialize();

    sub(MESSAGE_KIN_READY_FOR_DISPLAY, &KrScreenMainMenu::kinReady);
    sub(MESSAGE_MECH_EQUIPMENT_CHANGED, &KrScreenMainMenu::rebuild);
    sub(MESSAGE_FREE_PACKAGES_UPDATED, &KrScreenMainMenu::freePackagesUpdated);
    sub(MESSAGE_SHOP_CLOSED, &KrScreenMainMenu::shopClosed);
    sub(MESSAGE_APP_ACTIVAED, &KrScreenMainMenu::appActivated);
    sub(MESSAGE_SECOND_PASSED, &KrScreenMainMenu::secondPassed);
    // While the black screen is active the checks wait for its message, so that no popup comes up
    // during it.
    if (screensM->screenBlack()->isActive())
        sub(MESSAGE_BLACK_SCREEN_INACTIVE, &KrScreenMainMenu::runEntryChecks);
    else
        runEntryChecks();
    scenery->initialize();
    // From here on only the offers service is served. Other setup belongs above this line.
    if (!dataM->gameOfWhalesM->isEnabled()) return;
    dataM->gameOfWhalesM->updateUserProfile();
    dataM->gameOfWhalesM->getOffers();
}

void KrScreenMainMenu::chooseWhatIsShown() {
    using namespace FeatureFlags;
    const bool isTutorial = tutorialM->isTutorialActive(), hasBase = dataM->baseBuildingManager->isEnabled();
    mcArenaButton.setVisible(!BLOCK_PVP);
    mcWorkshopButton.setVisible(!BLOCK_WORKSHOP);
    mcShopButton.setVisible(!BLOCK_SHOP);
    mcCampaignButton.setVisible(!BLOCK_CAMPAIGN);
    // With a base, the small upgrade button replaces the large one, which makes room for the base
    // button.
    mcUpgradeButton.setVisible(!hasBase && !BLOCK_UPGRADE);
    mcUpgradeSmallButton.setVisible(hasBase && !BLOCK_UPGRADE);
    mcBaseButton.setVisible(hasBase);
    showWhatServerAllows();
    exitBetaBtn.setVisible(!isTutorial && dataM->myProfile()->account->didOptInToBeta);
    mcSupportBtn.setVisible(MAIN_SCREEN_FEEDBACK_BUTTON);
    mcResetAccountBtn.setVisible(MAIN_SCREEN_RESET_ACCOUNT_BUTTON);
    // The counter follows the button that is shown. Without a base it keeps the place it has in
    // the clip.
    if (hasBase) find("mcUpgradeCounter")->setPosition(BESIDE_SMALL_UPGRADE_BUTTON);
}

/// Each login may change it.
void KrScreenMainMenu::showWhatServerAllows() {
    const bool hasRaid = dataM->raidData->areRaidsEnabled() && !FeatureFlags::BLOCK_RAID;
    const bool hasClan = !tutorialM->isTutorialActive() && dataM->getGeneralSetting("showClanButtonInMainMenu", 0).toInt() != 0;
    mcClanButton.setVisible(hasClan);
    mcRaidButton.setVisible(hasRaid);
    mcKinButton.setVisible(dataM->kinM->isEnabled());
    // `moveBy` is relative, so the nodes may move only when the answer changes. When the clan
    // button appears, the raid button and its badge move by 78; a login with the same answer moves
    // nothing; when it goes, they move back by 78.
    if (std::exchange(_hasRoomForClan, hasClan) != hasClan) {
        for (const auto* name : {"mcRaidButton", "mcRaidBadge"}) find(name)->moveBy(0, hasClan ? ROOM_FOR_CLAN : -ROOM_FOR_CLAN);
    }
    // The same for the raid: its coming moves the two nodes by -60, its going by 60. The early
    // return makes this the last step.
    if (std::exchange(_hasRoomForRaid, hasRaid) == hasRaid) return;
    for (const auto* name : {"mcPremiumTimer", "mcVIPSubscriptionIndicator"})
        find(name)->moveBy(0, hasRaid ? -ROOM_FOR_RAID : ROOM_FOR_RAID);
}

/// Of several things that the player should hear of when he comes in, the first one. Who is led through the menu hears of it next time.
void KrScreenMainMenu::runEntryChecks() {
    const auto profile = dataM->myProfile();
    // In the tutorial a new level is left to `refreshButtonsForTutorial`.
    if (profile->hasPandingLevelUp() && !tutorialM->isTutorialActive()) return KrLevelUpManager::gi()->displayLevelUpPopUp();
    if (KrScreensDirector::isBusy()) return; // and no button but his would work
    if (profile->clan->isInClan() && profile->isClanLeader() && profile->clan->clanFlag().empty()) return clanClicked(); // to choose one
    if (dataM->baseBuildingManager->shouldShowEnableBaseBuildingDialogInMainMenu())
        return dataM->baseBuildingManager->showEnableBaseBuildingDialog();
    // The note is cleared as it is read, so the message comes once. If an earlier check has
    // returned, the note stays set for the next time.
    if (std::exchange(dataM->screenNotes->mainMenu_clanDefeatedBoss, false))
        return screensM->screenConfirmation()->displayCustomMessage(getSpecificText("clanBoss_bossDefeated"));
    KrNukesResolver::gi()->displayNukesMaxedPopup();
}

void KrScreenMainMenu::refreshScreen() {
    // Must be first: what follows talks to the top bar and may use the arrow, and both are made
    // there. The flag is cleared before the call, so it runs once for each menu.
    if (std::exchange(_isFirstRefresh, false)) openFirstTime();
    // True up to and including this tutorial level; the top bar is told with each refresh.
    const bool countsExperience = dataM->myProfile()->tutorialLevel <= KrTutorialManager::TUTORIAL_LEVEL_MECH3;
    screensM->tell(SCR_TOP_BAR, "refreshScreen", countsExperience);
    badges->refresh();
    refreshButtonsForTutorial();
    setTexts();
    badges->checkForMarketingGifts();
    badges->showDailyReward();
    badges->tryToShowVIPSubscriptionPopup();
    // Has to follow `refreshButtonsForTutorial`, which hides the arrow. Nobody is sent to the
    // arena while the premium box leads to the shop, as there is one arrow for both.
    if (!isLedToShop() && KrMultiplayerCallToActionHelper::shouldDirectPlayerToMultiplayer())
        showArrow({mcArenaButton.x() + mcArenaButton.width() / 2, mcArenaButton.y() + mcArenaButton.height() / 3}, UPWARDS,
                  TICKS_TO_ARENA_ARROW);
    dataM->clanWarsM->setLocalNotifications();
}

void KrScreenMainMenu::openFirstTime() {
    dataM->setGameTypeAndPlayersToDefault();
    screensM->addScreen(SCR_TOP_BAR, true, "KrScreenTopBarClone");
    turntable->initMechs();
    scenery->playLightFlicker();
    mcTutorialArrow.stopAt("animOn");
    // Frames and hiding may come before this, so `onEnterFrameTrigger` and `hideArrow` test for
    // it.
    _arrow = make<KrTutorialArrowController>(&mcTutorialArrow);
    sub(VIP_ACCOUNT_UPDATED, &KrScreenMainMenu::vipUpdated);
    // During the tutorial no offer is put up, and the starter pack's way back is not set.
    if (tutorialM->isTutorialActive()) return;
    dataM->screenNotes->starterPack_goBackToScreen = "mainMenu";
    showOffers();
}

void KrScreenMainMenu::showOffers() {
    // The old banner goes first, so this can be called at each login without leaving two. In the
    // tutorial it only removes.
    KrSpecialOffersManager::gi()->removeSpecialOffer();
    if (!tutorialM->isTutorialActive()) KrSpecialOffersManager::gi()->showSmallBanner(child("mcSpecialOfferPos"));
}

void KrScreenMainMenu::setTexts() {
    // Set in both cases, so that a change away from Russian brings the captions back to full size
    // at the next refresh.
    const double size = dataM->languageID == KrLanguageManager::LANGUAGE_RUSSIAN ? RUSSIAN_TEXT_SIZE : 1;
    const std::pair<KrBasicButton&, std::string> captions[]{{mcArenaButton, getScreenText("arena")},
                                                            {mcWorkshopButton, getScreenText("workshop")},
                                                            {mcShopButton, getScreenText("shop")},
                                                            {mcCampaignButton, getScreenText("campaign")},
                                                            {mcUpgradeButton, getScreenText("upgrade")},
                                                            {mcUpgradeSmallButton, getScreenText("upgrade")},
                                                            {mcBaseButton, getSpecificText("baseBuilding_base")},
                                                            {mcClanButton, getGeneralText("clanCaps")},
                                                            {mcRaidButton, getSpecificText("raid_title")}};
    for (const auto& [button, caption] : captions) {
        button.setTextScale(size);
        button.setText(caption);
    }
    // These two captions are fixed and in no language table, and they are not scaled.
    mcSupportBtn.setText("FEEDBACK");
    exitBetaBtn.setText("EXIT BETA");
}

void KrScreenMainMenu::onEnterFrameTrigger() {
    turntable->onEnterFrameTrigger();
    if (_arrow) _arrow->runFrame();
    // Tries a postponed rebuild again with each frame until the screens over the menu are closed.
    // It stands last, because it may remove this screen.
    if (_isOutdated) rebuild();
}

// Takes in new data from the server. Whatever depends on how the menu was built is tested first
// and leads to a rebuild; only if nothing calls for one are visibility, timer, texts and offers
// renewed in place. If the rebuild has to wait, the renewal is left out too, since the new menu
// will read everything again.
void KrScreenMainMenu::newPlayerData() {
    if (mcBaseButton.isVisible() != dataM->baseBuildingManager->isEnabled()) return rebuild(); // with a base, there is another button
    if (_isOfTutorial && !tutorialM->isTutorialActive()) return rebuild();                     // it lacks the options and the quests
    // An order still held in `mechOrderToSave` counts as not sent and calls for no rebuild by
    // itself. With nothing held there, an order left on the turntable does.
    const bool isOrderSent = screensM->screenTransitionsManager()->mechOrderToSave.empty();
    if (isOrderSent && !turntable->getCurrentMechOrder().empty()) return rebuild(); // the server may have it; its answer is lost
    if (turntable->isOutdated()) return rebuild();                                  // a bought mech may have come with the login
    showWhatServerAllows();
    find<KrPremiumTimer>("mcPremiumTimer")->refreshScreen();
    refreshScreen();
    showOffers();
    onQuestsDataUpdated();
}

void KrScreenMainMenu::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    turntable->removeMechs();
    scenery->remove();
    badges->remove();
    // The fades of the quests panel and of the banner are started in this screen's name, so they
    // end with it.
    stopTweensOf(this);
    // The top bar, the quests and the offer are screens of their own, opened from here, and would
    // otherwise outlast the menu.
    screensM->removeScreen(SCR_TOP_BAR);
    screensM->removeScreen(SCR_QUESTS);
    KrSpecialOffersManager::gi()->removeSpecialOffer();
}

/// The mechs have changed. It is called by this screen's own subscription, and ends it. Quests that are open would go with it, and
/// the Kin store would lie beneath the new menu.
void KrScreenMainMenu::rebuild() {
    // Either open screen puts the rebuild off, and the flag remembers that it is due. Once both
    // are closed the flag is false again and the work goes on.
    _isOutdated = screensM->isScreenOpened(SCR_QUESTS) || screensM->isScreenOpened(SCR_KIN_SHOP);
    if (_isOutdated) return;
    // Taken before the removal, after which this object may be gone. No member may be used from
    // there on.
    KrScreensManager& screens = *screensM.get();
    screens.removeScreen(SCR_MAIN_MENU);
    screens.openRefreshed(SCR_MAIN_MENU);
}

// What the bus tells, the badges show.
void KrScreenMainMenu::freePackagesUpdated() {
    badges->refreshFreePackagesCounter();
    badges->refreshClanBadges(); // boxes that the clan has won
}
void KrScreenMainMenu::shopClosed() { badges->shopClosed(); }
void KrScreenMainMenu::appActivated() { badges->checkForMarketingGifts(); }
void KrScreenMainMenu::secondPassed() {
    badges->refreshBaseBadges();
    badges->refreshFreePackagesCounter(); // the next free box comes by itself
}
void KrScreenMainMenu::vipUpdated() { badges->tryToShowVIPSubscriptionPopup(); }
// The answer may come after `initialize` has already hidden the button.
void KrScreenMainMenu::kinReady() { mcKinButton.setVisible(dataM->kinM->isEnabled()); }

// The tutorial.

/// All but one way are closed while the tutorial leads, and all of them until a new level has been shown.
void KrScreenMainMenu::refreshButtonsForTutorial(uint32_t destination) {
    // Zero means that the caller names no destination. Then the premium box may supply the shop,
    // even when the tutorial is over.
    if (destination == 0 && isLedToShop()) destination = KrTutorialManager::TUTORIAL_DESTINATION_SHOP;
    const bool isLed = tutorialM->isTutorialActive() || destination > 0;
    hideArrow();
    // First all are closed or opened alike. If the player is led, at most one is opened again
    // further down.
    for (KrBasicButton* button : _areaButtons) isLed ? button->disableMe() : button->enableMe();
    // In a menu built for the tutorial the panel stays hidden even after the tutorial has ended,
    // until `newPlayerData` has the menu rebuilt.
    mcQuestsMiniPanel.setVisible(!isLed && !_isOfTutorial);
    if (!isLed) return;
    // A new level goes before the tutorial's own destination, but not before one that was given or
    // set above. The buttons stay closed until `levelUpClosed` calls this method again.
    if (destination == 0 && dataM->myProfile()->hasPandingLevelUp()) {
        // If the top bar will announce the level itself, a popup from here would show it twice.
        if (!screensM->ask<bool>(SCR_TOP_BAR, "willAnnounceLevelUp")) KrLevelUpManager::gi()->displayLevelUpPopUp();
        return;
    }
    if (destination == 0) destination = tutorialM->getTutorialDestination();
    const bool hasBase = dataM->baseBuildingManager->isEnabled();
    const std::map<uint32_t, KrBasicButton*> ways{
        {KrTutorialManager::TUTORIAL_DESTINATION_MECH, &mcWorkshopButton},
        {KrTutorialManager::TUTORIAL_DESTINATION_LONE_BATTLE, &mcWorkshopButton}, // where it begins
        {KrTutorialManager::TUTORIAL_DESTINATION_FUSION, hasBase ? &mcUpgradeSmallButton : &mcUpgradeButton},
        {KrTutorialManager::TUTORIAL_DESTINATION_SHOP, &mcShopButton},
        {KrTutorialManager::TUTORIAL_DESTINATION_MISSION, &mcCampaignButton},
        {KrTutorialManager::TUTORIAL_DESTINATION_BASE, &mcBaseButton}};
    const auto way = ways.find(destination);
    // A destination without a button in this menu leaves them all closed and shows no arrow.
    if (way == ways.end()) return;
    KrBasicButton& button = *way->second;
    button.enableMe();
    // With a base, a workshop button at x 100 and 200 wide gets its arrow at 250; other buttons of
    // that size get it in the middle, at 200.
    const double across = hasBase && &button == &mcWorkshopButton ? 0.75 : 0.5; // beside the small upgrade button above it
    // In the upper half of the stage the arrow goes to the button's right edge, at half its
    // height. In the lower half it goes to the top edge.
    if (button.y() < STAGE_HEIGHT / 2)                                          // above it is the top bar
        showArrow({button.x() + button.width(), button.y() + button.height() / 2}, 0);
    else
        showArrow({button.x() + button.width() * across, button.y()}, UPWARDS);
}

void KrScreenMainMenu::levelUpClosed() {
    badges->refresh(); // some begin at a certain level
    // Opens the buttons that were closed for the new level, or the one to which the tutorial leads
    // next.
    refreshButtonsForTutorial();
}

// Relies on the controller made in `openFirstTime`, so it must not be called before the first
// refresh.
void KrScreenMainMenu::showArrow(Point at, double rotation, uint32_t delayFrames) {
    _arrow->activateTutorialArrow(*this, at, rotation, delayFrames);
}
void KrScreenMainMenu::hideArrow() {
    if (_arrow) _arrow->deactivateTutorialArrow();
}

// Ways on.

void KrScreenMainMenu::arenaClicked() {
    trackButtonClick("Arena");
    screensM->screenTransitionsManager()->multiplayerLadderClicked();
}
void KrScreenMainMenu::workshopClicked() {
    // While the top bar is showing a new level, a tap does nothing and is not counted.
    if (screensM->ask<bool>(SCR_TOP_BAR, "isLevelUpDisplayInProgress")) return;
    trackButtonClick("Workshop");
    screensM->screenTransitionsManager()->hangerMechClicked();
}
void KrScreenMainMenu::shopClicked() {
    trackButtonClick("Shop");
    KrShopManager::gi()->showItemBoxes("MainMenu");
}
void KrScreenMainMenu::upgradeClicked() {
    if (FeatureFlags::BLOCK_UPGRADE) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    trackButtonClick("Upgrade");
    screensM->screenTransitionsManager()->upgrade();
}
void KrScreenMainMenu::baseClicked() { screensM->screenTransitionsManager()->baseBuildingClicked(); }
void KrScreenMainMenu::clanClicked() { screensM->screenTransitionsManager()->communityClanClicked(); }
void KrScreenMainMenu::raidClicked() { screensM->screenTransitionsManager()->raidMenuClicked(); }
void KrScreenMainMenu::raidClickedSub() { screensM->openRefreshed(SCR_RAID_MENU); }
void KrScreenMainMenu::kinClicked() { screensM->openRefreshed(SCR_KIN_SHOP, std::string("shop")); }
void KrScreenMainMenu::exitBetaClicked() { dataM->outsideLinks->goToDownloadOldClintPage(); }
void KrScreenMainMenu::supportClicked() { dataM->outsideLinks->openSupportForm("In Game Torvane Beta Feedback"); }
void KrScreenMainMenu::resetAccountClicked() {
    // The callback holds the remote manager and not this screen, so the answer still works if the
    // menu has been rebuilt meanwhile. Only a yes sends the request.
    screensM->screenConfirmation()->displayCustomYesNoQuestion("Are you sure you want to reset your account?<BR>All progress will be lost!",
                                                               [remote = remoteM](bool confirmed) {
                                                                   if (confirmed) remote->socketM->account->beta_resetAccount();
                                                               });
}

void KrScreenMainMenu::onCampaignButtonHitSub() {
    if (FeatureFlags::BLOCK_CAMPAIGN) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    // Without a menu of campaigns there is nothing to choose, and the 1v1 story is entered at
    // once.
    if (!dataM->singlePlayerM->showCampaignMenu()) return enterCampaign(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1);
    screensM->addScreen(SCR_CAMPAIGNS_MENU);
    const auto enter = [screens = screensM.get()](uint32_t storyID) { // by then this menu may have been rebuilt
        screens->tell(SCR_MAIN_MENU, "enterCampaign", storyID);
    };
    // The screen has to be added before it can be told. The handler is bound to the screens
    // manager, which stays when this menu is replaced.
    screensM->tell(SCR_CAMPAIGNS_MENU, "setEnterCampaignFunction", Handler<uint32_t>(screensM.get(), enter));
}

void KrScreenMainMenu::enterCampaign(uint32_t storyID) {
    // A clan boss reward that has not been collected bars the campaign. The click is counted only
    // when the way is open.
    if (!dataM->myProfile()->clan->hasClanBossReward()) {
        trackButtonClick("Campaign");
        return screensM->screenTransitionsManager()->singlePlayerClicked(false, storyID);
    }
    // Whatever the answer is, it leads to the clan, where the reward waits.
    const auto collect = [screens = screensM](bool) { screens->screenTransitionsManager()->communityClanClicked(); };
    screensM->screenConfirmation()->displayCustomMessage(getSpecificText("clanBoss_mustCollectClanCoins"), collect);
}

// Quests, over the menu.

void KrScreenMainMenu::showQuestsScreen(int32_t tab, int32_t questID) {
    screensM->addScreen(SCR_QUESTS);
    // The tab and the quest are passed on unchanged; the screen must have been added by then.
    screensM->tell(SCR_QUESTS, "doOpenAnim", tab, questID);
    // The panel, the level display and the offer give way to the quests. `onHideQuestsScreen`
    // brings all three back.
    tween(mcQuestsMiniPanel, this).seconds(0.5).to(ALPHA, 0);
    screensM->tell(SCR_TOP_BAR, "hideLvlAndXp");
    fadeOffer(false);
}

void KrScreenMainMenu::onHideQuestsScreen() {
    tween(mcQuestsMiniPanel, this).seconds(0.3).to(ALPHA, 1);
    screensM->tell(SCR_TOP_BAR, "showLvlAndXp");
    fadeOffer(true);
}

void KrScreenMainMenu::fadeOffer(bool show) {
    // Without an open offer there is nothing to fade.
    if (!screensM->isScreenOpened(SCR_SPECIAL_OFFERS)) return;
    const auto banner = screensM->getScreen(SCR_SPECIAL_OFFERS);
    // The fade changes only the alpha, so a hidden banner must be made visible before it can fade
    // in.
    if (show) banner->setVisible(true);
    // Fading in waits 0.1 seconds and takes 0.2, so it ends together with the panel's 0.3. Fading
    // out starts at once, and the banner is hidden only when that is done.
    tween(*banner, this).seconds(0.2).delay(show ? 0.1 : 0).to(ALPHA, show ? 1 : 0).then([banner, show] { banner->setVisible(show); });
}
