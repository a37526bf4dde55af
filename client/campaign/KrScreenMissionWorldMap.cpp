/*
 * Runs the campaign's world map, leaving its parts to nine helpers that are given a reference to
 * it, for scrolling, nodes, missions, harvests, bosses and so on. refresh() builds the fixed
 * pieces once and then sets the map up for one story; onEnterFrameTrigger() drives the helpers
 * frame by frame; removeMe() takes the map down again. Other screens reach the map by the names
 * registered in the constructor, some of which lead straight to a helper. A locked map holds back
 * leaving, and newPlayerData() unlocks it and rebuilds what depends on the profile.
 */
#include "client/campaign/KrScreenMissionWorldMap.h"

#include "client/account/KrLoginManager.h"
#include "client/account/session/LoginAsFlowTypes.h"
#include "client/campaign/KrBattleCreditsBar.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/UnseenVictory.h"
#include "client/campaign/map/WorldArrows.h"
#include "client/campaign/map/WorldBosses.h"
#include "client/campaign/map/WorldClanBoss.h"
#include "client/campaign/map/WorldHarvests.h"
#include "client/campaign/map/WorldItemBoxes.h"
#include "client/campaign/map/WorldMissions.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/map/WorldNukes.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/chat/KrMiniChat.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/PlayerClan.h"
#include "client/game/GameModes.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Adverts.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/Offers.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "runtime/time/Tween.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Map = KrScreenMissionWorldMap;
const ScreenClass<Map> KR_SCREEN_MISSION_WORLD_MAP;
}

// The helpers receive a map that is still being constructed, so they can keep the reference but
// must not use its unfinished members yet. C++ sets members up in the order of their declaration,
// whatever the order here.
KrScreenMissionWorldMap::KrScreenMissionWorldMap()
    : scrolling(std::make_unique<WorldScrolling>(*this)), nodes(std::make_unique<WorldNodes>(*this)),
      missions(std::make_unique<WorldMissions>(*this)), itemBoxes(std::make_unique<WorldItemBoxes>(*this)),
      harvests(std::make_unique<WorldHarvests>(*this)), nukes(std::make_unique<WorldNukes>(*this)),
      bosses(std::make_unique<WorldBosses>(*this)), clanBoss(std::make_unique<WorldClanBoss>(*this)),
      arrows(std::make_unique<WorldArrows>(*this)), screenMissionDifficulty(child("screenMissionDifficulty")),
      battleCreditsBar(child("battleCreditsBar")) {
    screenMissionDifficulty.worldMap = this;
    // Has to run while the panel still stands where the design put it, because it records that
    // place.
    screenMissionDifficulty.settle();
    member("btnBack", btnBack);
    handler("refreshScreen", &Map::refresh, {0});
    handler("backClicked", &Map::backClicked);
    handler("leave", &Map::leave, {false});
    handler("storyID", &Map::storyID);
    handler("isMapLocked", &Map::isMapLocked);
    handler("lockMap", &Map::lockMap);
    handler("unlockMap", &Map::unlockMap);
    handler("showWhatIsNew", &Map::showWhatIsNew);
    handler("onQuestsDataUpdated", &Map::onQuestsDataUpdated);
    handler("tokensUpdated", &Map::tokensUpdated);
    // These names are led to a helper, or to the panel at the end, without passing through a
    // method of the map: when the nukes' screen tells the map createNukeAnimationAndGiveRewards,
    // WorldNukes gets it.
    operation("enterMission", *missions, &WorldMissions::enterMission);
    operation("newMissionCreated", *missions, &WorldMissions::newMissionCreated);
    operation("notEnoughBattleCredits", *missions, &WorldMissions::notEnoughBattleCredits);
    operation("manuallySelectMission", *missions, &WorldMissions::manuallySelectMission, {-1});
    operation("unSelectMission", *missions, &WorldMissions::unSelectMission);
    operation("getBattleCreditsCost", *missions, &WorldMissions::getBattleCreditsCost, {0});
    operation("resetHarvestUI", *harvests, &WorldHarvests::resetHarvestUI);
    operation("createNukeAnimationAndGiveRewards", *nukes, &WorldNukes::createNukeAnimationAndGiveRewards);
    operation("manuallySelectBossMission", *clanBoss, &WorldClanBoss::manuallySelectBossMission);
    operation("enterClanBossBattle", *clanBoss, &WorldClanBoss::enterClanBossBattle);
    operation("clanBossInactive", *clanBoss, &WorldClanBoss::clanBossInactive);
    operation("forceUserToExitScreen", *arrows, &WorldArrows::forceUserToExitScreen);
    operation("onVideoWatched", screenMissionDifficulty, &KrScreenMissionDifficulty::onVideoWatched);
}
KrScreenMissionWorldMap::~KrScreenMissionWorldMap() = default;

void KrScreenMissionWorldMap::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("missionWorldMap");
}

void KrScreenMissionWorldMap::build() {
    createButton("btnBack", "pictureI", {.picture = "interface_back2"});
    for (const auto& layer : {terrainLayer, roadsLayer, nodesLayer, numbersLayer, starsLayer}) mcMapContentHolder->addChild(layer);
    mcMapHolder.addChild(mcMapContentHolder);
    // Kept because refresh() restores this height each time it runs.
    _hitAreaHeight = mcMouseHitArea.height();
    onQuestsDataUpdated();
    mcQuestCompleted.setTakesInput(false);
    mcQuestCompleted.setChildrenTakeInput(false);
    child("miniChat").operator KrMiniChat&().initialize();
}

void KrScreenMissionWorldMap::refresh(uint32_t storyID) {
    _storyID = storyID;
    // The first refresh builds the map; later ones reuse what build() made.
    if (!std::exchange(_isBuilt, true)) build();
    const Campaign& campaign = *dataM->singlePlayerM;
    PlayerCampaign& user = *dataM->myProfile()->campaign;
    const bool isTutorial = tutorialM->isTutorialActive();

    battleCreditsBar.setVisible(!isTutorial);
    scrolling->listen();
    // A lock left over from the last visit would otherwise block the way back.
    unlockMap();
    mcMouseHitArea.setHeight(_hitAreaHeight);
    _highestMissionAllowed = campaign.getHighestPlayableMissionSlot(storyID, Campaign::MISSION_MODE_NORMAL);
    scrolling->resetMapPositionToFocusedMission();
    scrolling->createMapTiles();
    harvests->createHarvestingUI();
    scrolling->refreshTilesVisibility();
    nodes->refreshMapObjects();
    bosses->addTauntBoss();
    clanBoss->initClanBoss();
    // The star is animated for a mission just won for the first time. leave() and removeMe() clear
    // the flag, so the animation does not come again at the next visit.
    if (user.currentMissionSlot() >= 0 && campaign.finishMissionForFirstTime && campaign.shouldUserBeExposedToMissionModes())
        nodes->doNewStarAnimation();
    scrolling->createTitle();
    bosses->createDialog();
    nodes->showMissionRollOverMarker(_highestMissionAllowed);
    if (isTutorial) arrows->activateTutorialArrows();
    btnBack->setVisible(!isTutorial || tutorialM->getTutorialDestination() != KrTutorialManager::TUTORIAL_DESTINATION_MISSION);
    nodes->initLockedChapterMessages();
    bosses->removeBossDialogMissionMarker();
    // The clan's boss comes back up if he was the last choice in this story; otherwise the dialog
    // is for the recommended mission.
    if (user.getLastSelectedMissionSlot(storyID) == Campaign::CLAN_BOSS_MISSION_SLOT)
        clanBoss->manuallySelectBossMission();
    else
        bosses->showBossDialog(campaign.getRecommendedMissionSlot(storyID));
    dataM->localStores->saveGuestData("missionWorldMap");
    if (isTutorial) askForName();
    // Read after the boss may have been selected and before showWhatIsNew() opens something
    // itself, so that both tests below go by the same answer.
    const bool isLedOn = KrScreensDirector::isBusy(); // to the clan's boss, for one: all else waits until he comes again
    if (!isLedOn) showWhatIsNew();
    const PlayerClan& clan = *dataM->myProfile()->clan;
    // The clan's data are asked for only when the player is in a clan and the boss is shown;
    // outside a clan showClanBoss() is not even called.
    if (clan.isInClan() && clanBoss->showClanBoss()) remoteM->socketM->clans->clan_getClanData(clan.clanID);
    if (!isLedOn && campaign.premiumBoxTutorialManager->shouldStartTutorial()) campaign.premiumBoxTutorialManager->startTutorial();
    dataM->gameOfWhalesM->updateUserProfile();
    dataM->gameOfWhalesM->getOffers();
}

/// The last step of the tutorial.
void KrScreenMissionWorldMap::askForName() {
    // At TUTORIAL_LEVEL_MISSION3 the level moves on, and the second test, which reads it again,
    // can ask for the name in the same call. A player who returns at the naming step goes straight
    // to the second test.
    if (dataM->myProfile()->tutorialLevel == KrTutorialManager::TUTORIAL_LEVEL_MISSION3) {
        tutorialM->setTutorialLevel(KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME);
        bosses->keepTauntBossOff();
    }
    if (dataM->myProfile()->tutorialLevel == KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME) tutorialM->doChooseName();
}

/// One thing at a time.
void KrScreenMissionWorldMap::showWhatIsNew() {
    // The order is the priority: an unseen victory, the ending, a new mech slot, and last the
    // offers. Whatever is shown ends the call, so the rest waits for another one.
    if (UnseenVictory::showMode()) return;
    if (const int32_t mode = UnseenVictory::endingDue(); mode >= 0) {
        screensM->addScreen(SCR_CAMPAIGN_ENDING_SEQUENCE);
        screensM->tell(SCR_CAMPAIGN_ENDING_SEQUENCE, "startAnimation", mode);
        return UnseenVictory::endingShown();
    }
    if (KrUnlockedMechSlotsResolver::wasNewMechSlotJustUnlockedThroughCampaign())
        return KrUnlockedMechSlotsResolver::activateUnlockMechSlotSequence();
    after(0, this, &KrScreenMissionWorldMap::showOffer); // what the player comes from is still there, and other things may open
}

void KrScreenMissionWorldMap::showOffer() {
    if (screenMissionDifficulty.isOpen()) return; // he is on his way to a battle
    // May open a screen of its own, which is why the next lines look at what is open now.
    dataM->mechBoostRecommender->showBoostRecommendation(KrMechBoostRecommender::ORIGIN_CAMPAIGN);
    if (screensM->isScreenOpened(SCR_CLAN_BOSS_MISSION_DETAILS) || dataM->myProfile()->hasPandingLevelUp()) return;
    // An open boost recommendation holds back the question about saving progress, while the offers
    // below are still tried.
    const bool isBoostProposed = screensM->isScreenOpened(SCR_BOOST_ITEM_RECOMMENDATION);
    const bool isLinked = loginM->isConnected(); // otherwise nobody knows the player's accounts
    if (!isBoostProposed && isLinked && dataM->isNeedToSaveProgress()) {
        loginM->startLoginAsFlow(LoginAsFlowTypes::SAVE_PROGRESS);
        dataM->localStores->setSaveProgressSeen(true);
        return;
    }
    if (dataM->offers->tryToShowStarterPackAfterMissions()) return;
    // The delayed advertisement is the last resort, tried when neither the starter pack nor a
    // one-time offer came up.
    if (!KrOneTimeSpecialOffersManager::gi()->tryShowOfferInCampaign()) dataM->adverts->showDelayedAdvertisement();
}

/// It brings fuel, which the player should have before he chooses a mission. Nothing else may be open, nor he on his way into one.
void KrScreenMissionWorldMap::showNewLevel() {
    if (!dataM->myProfile()->hasPandingLevelUp() || tutorialM->isTutorialActive()) return; // there the main menu shows it
    // A locked map means that the player is on his way into a mission, unless the lock belongs to
    // the arrows' forced exit; the pop-up waits in the first case.
    const bool isEntering = _mapLocked && !arrows->isExitForced();
    if (!isCovered() && !isEntering) KrLevelUpManager::gi()->displayLevelUpPopUp();
}

bool KrScreenMissionWorldMap::isCovered() const {
    // Covered means either a black screen or something above that keeps touches from reaching this
    // one.
    return screensM->screenBlack()->isActive() || !screensM->touchDispatch->isInReach(name());
}

void KrScreenMissionWorldMap::onEnterFrameTrigger() {
    if (!isOnDisplay() || !_isBuilt) return;
    // Asked frame by frame, so a level-up that had to wait is shown as soon as nothing covers the
    // map.
    showNewLevel();
    missions->leaveClosedPortal();
    arrows->refreshTutorialArrowsPosition();
    scrolling->mapMotionHandler();
    itemBoxes->itemBoxSparksHandler();
    arrows->countDown();
    nodes->resizingMapObjectsHandler();
    bosses->onEnterFrameTrigger();
    arrows->runBackArrow();
    bosses->stepDialog();
    clanBoss->clanBossHandler();
}

void KrScreenMissionWorldMap::backClicked() {
    // A forced exit must stay possible although the map is locked.
    if (_mapLocked && !arrows->isExitForced()) return;
    // One click closes one thing: the panel first, then the clan boss's details, and with neither
    // open it leaves the map.
    if (screenMissionDifficulty.isOpen()) return screenMissionDifficulty.backClicked();
    if (!screensM->tellIfOpened(SCR_CLAN_BOSS_MISSION_DETAILS, "close")) leave();
}

void KrScreenMissionWorldMap::leave(bool toUpgradeScreen) {
    // Checked again because leave() is also a handler that can be called without backClicked().
    if (_mapLocked && !arrows->isExitForced()) return;
    dataM->singlePlayerM->finishMissionForFirstTime = false;
    if (toUpgradeScreen)
        screensM->screenTransitionsManager()->upgrade();
    else
        screensM->screenTransitionsManager()->mainMenu();
}

void KrScreenMissionWorldMap::removeMe() {
    stopAllTweens();
    // Cleared here as well as in leave(), as the map can also be removed without it.
    dataM->singlePlayerM->finishMissionForFirstTime = false;
    for (const std::string_view dialog : {SCR_REGISTER_OFFER, SCR_CLAN_BOSS_MISSION_DETAILS, SCR_LAUNCH_NUKES, SCR_FILL_BATTLE_CREDITS})
        screensM->removeScreen(dialog); // a mech from the shop above them leads to the workshop
    KrSpecialOffersManager::gi()->removeSpecialOffer();
    tooltip->hideToolTip();
    bosses->removeTauntBoss();
    nodes->hideMissionRollOverMarker();
    scrolling->stopListening();
    scrolling->detachTiles();
    nodes->removeAll();
    arrows->deactivateTutorialArrows();
    nodes->removeLockedChapterMessages();
    KrBaseScreen::removeMe();
    bosses->removeDialog();
}

/// Boxes and harvests that were asked for, and the fuel. Nothing that was awaited comes any more.
void KrScreenMissionWorldMap::newPlayerData() {
    if (!_isBuilt) return;
    unlockMap();
    nukes->newPlayerData();
    _highestMissionAllowed = dataM->singlePlayerM->getHighestPlayableMissionSlot(_storyID, Campaign::MISSION_MODE_NORMAL);
    // The old nodes go before new ones are set up from the profile just received.
    nodes->removeAll();
    nodes->refreshMapObjects();
    harvests->createHarvestingUI();
    clanBoss->initClanBoss();
    screenMissionDifficulty.newPlayerData();
    battleCreditsBar.refresh();
    tutorialM->reviveTutorialLastState();                  // the link was lost at the last question, which has closed with it
    const bool isTutorial = tutorialM->isTutorialActive(); // it ends here, when the player's account has been made
    battleCreditsBar.setVisible(!isTutorial);
    if (!isTutorial) btnBack->setVisible(true);
    onQuestsDataUpdated();
    if (isTutorial) askForName();
    bosses->showPostponedDialog();
    // Comes last, after the map has been unlocked and rebuilt from the new data.
    missions->goOnWithRunningMission();
}

void KrScreenMissionWorldMap::onQuestsDataUpdated() {
    mcQuestCompleted.setVisible(!tutorialM->isTutorialActive() && dataM->questsManager->getNumOfCompletedAll() > 0);
}

void KrScreenMissionWorldMap::tokensUpdated() {
    battleCreditsBar.refresh();
    // The refill shows tokens too and may lie over the map; if it is closed, nothing is told.
    screensM->tellIfOpened(SCR_FILL_BATTLE_CREDITS, "refreshTokens");
}

void KrScreenMissionWorldMap::missionEntered(const KrWorldMapLocationData& mission) {
    trackButtonClick("Mission", mission.locationID, {mission.name});
}
