#include "client/menu/KrScreenMainMenu.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/common/Unbuilt.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechTeases.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenMainMenu> KR_SCREEN_MAIN_MENU;
constexpr double FRONT_SIZE = 0.95, REAR_SIZE = 0.62;
constexpr uint32_t MECHS = 3;
}

KrScreenMainMenu::KrScreenMainMenu() {
    handler("backClicked", &KrScreenMainMenu::backClicked);
    handler("refreshButtonsForTutorial", &KrScreenMainMenu::refreshButtonsForTutorial, {0});
    handler("levelUpClosed", &KrScreenMainMenu::levelUpClosed);
    handler("onCampaignButtonHitSub", &KrScreenMainMenu::onCampaignButtonHitSub);
    handler("showQuestsScreen", &KrScreenMainMenu::showQuestsScreen, {1, -1});
    handler("activateSelectedMechTaunt", &KrScreenMainMenu::activateSelectedMechTaunt);
    handler("selectMech", &KrScreenMainMenu::selectMech, {false});
    handler("pointOnMech", &KrScreenMainMenu::pointOnMech);
    handler("removeShadowFromMech", &KrScreenMainMenu::removeShadowFromMech);
    handler("onQuestsDataUpdated", &KrScreenMainMenu::onQuestsDataUpdated);
    handler("refreshStarterPackMechCounter", &KrScreenMainMenu::refreshStarterPackMechCounter);
}
KrScreenMainMenu::~KrScreenMainMenu() = default;

void KrScreenMainMenu::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("mainMenu");
    const std::pair<KrBasicButton&, void (KrScreenMainMenu::*)()> ways[]{{mcArenaButton, &KrScreenMainMenu::arenaClicked},
                                                                         {mcCampaignButton, &KrScreenMainMenu::onCampaignButtonHitSub},
                                                                         {mcWorkshopButton, &KrScreenMainMenu::workshopClicked},
                                                                         {mcShopButton, &KrScreenMainMenu::shopClicked},
                                                                         {mcUpgradeButton, &KrScreenMainMenu::upgradeClicked},
                                                                         {mcBaseButton, &KrScreenMainMenu::baseClicked},
                                                                         {mcClanButton, &KrScreenMainMenu::clanClicked},
                                                                         {mcRaidButton, &KrScreenMainMenu::raidClicked},
                                                                         {btnOptions, &KrScreenMainMenu::backClicked}};
    for (const auto& [button, way] : ways) button.on(HIT, this, way);
    const bool isTutorial = tutorialM->isTutorialActive();
    mcBaseButton.setVisible(dataM->baseBuildingManager->isEnabled());
    mcClanButton.setVisible(!isTutorial && dataM->getGeneralSetting("showClanButtonInMainMenu", 0).toInt() != 0);
    mcRaidButton.setVisible(!isTutorial && dataM->getGeneralSetting("raidEnabled", 0).toInt() == 1);
    mcTutorialArrow.stopAt("animOn");
    _arrow = make<KrTutorialArrowController>(&mcTutorialArrow);
    tutorialM->reviveTutorialLastState();
}

void KrScreenMainMenu::refreshScreen() {
    if (_mechs.empty()) dataM->setGameTypeAndPlayersToDefault();
    const KrPlayerProfile& user = *dataM->myProfile();
    txtLevel.setText(getGeneralText("level") + " " + std::to_string(user.level));
    txtGold.setText(TextUtils::getNumberWithComma(user.gold));
    txtTokens.setText(TextUtils::getNumberWithComma(user.tokens));
    mcArenaButton.setText(getScreenText("arena"));
    mcCampaignButton.setText(getScreenText("campaign"));
    mcWorkshopButton.setText(getScreenText("workshop"));
    mcShopButton.setText(getScreenText("shop"));
    mcUpgradeButton.setText(getScreenText("upgrade"));
    mcBaseButton.setText(getSpecificText("baseBuilding_base"));
    mcClanButton.setText(getGeneralText("clanCaps"));
    mcRaidButton.setText(getSpecificText("raid_title"));
    showMechs();
    refreshButtonsForTutorial();
}

/// The first one stands in front.
void KrScreenMainMenu::showMechs() {
    for (const auto& view : std::exchange(_mechs, {})) view->removeMe();
    const uint32_t playerID = dataM->player1PlayerID;
    for (uint32_t mechID = 1; mechID <= MECHS; ++mechID) {
        const auto mech = dataM->playersData[playerID]->mechStructures[mechID];
        if (!mech || !mech->torso) continue;
        const auto view = make<KrMechView>();
        view->initialize(playerID, "hanger", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, mechID == 1 ? FRONT_SIZE : REAR_SIZE);
        Container& place = child("mcMech" + std::to_string(mechID));
        place.addChild(view);
        if (mechID == MECHS) view->setMechHorizontalScale(-1);
        view->buildMech(*mech, [view] { view->breathing->activateBreathing(); });
        _mechs.push_back(view);
    }
}

void KrScreenMainMenu::onEnterFrameTrigger() {
    for (const auto& mech : _mechs) mech->onEnterFrameTrigger();
    _arrow->runFrame();
}

void KrScreenMainMenu::removeMe() {
    for (const auto& view : std::exchange(_mechs, {})) view->removeMe();
    KrBaseScreen::removeMe();
}

/// All but one way are closed while the tutorial leads.
void KrScreenMainMenu::refreshButtonsForTutorial(uint32_t destination) {
    KrBasicButton* const buttons[]{&mcArenaButton,   &mcCampaignButton, &mcWorkshopButton, &mcShopButton,
                                   &mcUpgradeButton, &mcBaseButton,     &mcClanButton,     &mcRaidButton};
    const bool isLed = tutorialM->isTutorialActive() || destination > 0;
    _arrow->deactivateTutorialArrow();
    for (KrBasicButton* button : buttons) isLed ? button->disableMe() : button->enableMe();
    if (!isLed) return;
    if (destination == 0) destination = tutorialM->getTutorialDestination();
    const std::map<uint32_t, KrBasicButton*> ways{{KrTutorialManager::TUTORIAL_DESTINATION_MECH, &mcWorkshopButton},
                                                  {KrTutorialManager::TUTORIAL_DESTINATION_FUSION, &mcUpgradeButton},
                                                  {KrTutorialManager::TUTORIAL_DESTINATION_SHOP, &mcShopButton},
                                                  {KrTutorialManager::TUTORIAL_DESTINATION_MISSION, &mcCampaignButton},
                                                  {KrTutorialManager::TUTORIAL_DESTINATION_BASE, &mcBaseButton}};
    const auto way = ways.find(destination);
    if (way == ways.end()) return;
    way->second->enableMe();
    _arrow->activateTutorialArrow(*this, {way->second->x() + way->second->width() / 2, way->second->y()}, -90);
}

// The ways on.

void KrScreenMainMenu::arenaClicked() {
    trackButtonClick("Arena");
    screensM->screenTransitionsManager()->multiplayerLadderClicked(false, true);
}
void KrScreenMainMenu::workshopClicked() {
    trackButtonClick("Workshop");
    screensM->screenTransitionsManager()->hangerMechClicked();
}
void KrScreenMainMenu::shopClicked() {
    trackButtonClick("Shop");
    KrShopManager::gi()->showItemBoxes("MainMenu");
}
void KrScreenMainMenu::onCampaignButtonHitSub() {
    trackButtonClick("Campaign");
    screensM->screenTransitionsManager()->singlePlayerClicked();
}
void KrScreenMainMenu::upgradeClicked() {
    trackButtonClick("Upgrade");
    screensM->screenTransitionsManager()->upgrade();
}
void KrScreenMainMenu::baseClicked() { screensM->screenTransitionsManager()->baseBuildingClicked(); }
void KrScreenMainMenu::clanClicked() { screensM->screenTransitionsManager()->communityClanClicked(); }
void KrScreenMainMenu::raidClicked() { screensM->screenTransitionsManager()->raidMenuClicked(); }
void KrScreenMainMenu::backClicked() { screensM->screenTransitionsManager()->profileAccountsClicked(); } // where the log-out is

void KrScreenMainMenu::showQuestsScreen(int32_t tab, int32_t questID) {
    screensM->addScreen(SCR_QUESTS);
    screensM->tell(SCR_QUESTS, "doOpenAnim", tab, questID);
}

// The mechs.

void KrScreenMainMenu::activateSelectedMechTaunt() {
    if (!_mechs.empty()) _mechs.front()->teases->activateTease(2);
}
bool KrScreenMainMenu::selectMech(uint32_t, bool) { return unbuilt("KrScreenMainMenu.selectMech"); }
void KrScreenMainMenu::pointOnMech() {
    const Node& front = child("mcMech1");
    _arrow->activateTutorialArrow(*this, {front.x(), front.y() - 200}, -90);
}
void KrScreenMainMenu::removeShadowFromMech() { unbuilt("KrScreenMainMenu.removeShadowFromMech"); }

// Panels and counters.

void KrScreenMainMenu::onQuestsDataUpdated() { unbuilt("KrScreenMainMenu.onQuestsDataUpdated"); }
void KrScreenMainMenu::refreshStarterPackMechCounter() { unbuilt("KrScreenMainMenu.refreshStarterPackMechCounter"); }
