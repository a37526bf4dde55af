/*
 * Holds the three tabs of the raid and leads into its mission. selectTab opens one tab's screen
 * and removes the others, and those screens can call back through the handlers registered by name.
 * The countdown runs to the end of the day, after which quests and raid are reloaded by way of the
 * main menu. enterRaidClicked sends the request and waits; newMissionCreated then fades to black,
 * and enterNewMission closes the menu and enters the mission.
 */
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/Countdown.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/MissionRequests.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

/// The home of the raid: three tabs, each a screen of its own, and the way into today's mission.
class KrScreenRaidMenu final : public KrBaseScreen {
public:
    static constexpr uint32_t TAB_BATTLE = 1, TAB_LEADERBOARD = 2, TAB_RULES = 3;

    KrScreenRaidMenu();
    void initialize() override;
    void refreshScreen() override;
    void removeMe() override;

    void selectBattleTab();
    void selectLeaderboardTab() { selectTab(TAB_LEADERBOARD); }
    void selectRulesTab() { selectTab(TAB_RULES); }
    void closeClickedSub(); ///< to the main menu

    void enterRaidClicked();
    void newMissionCreated(); ///< the server has made it
    void missionRefused();

private:
    static constexpr uint32_t TABS = 3;
    void selectTab(uint32_t tab);
    void startTimer();
    Node& areaOf(uint32_t tab) const { return child("mcTab" + std::to_string(tab) + "HitArea"); }
    Clip& stripOf(uint32_t tab) const { return mcTabs.child("mcTab" + std::to_string(tab) + "Selected"); }
    void dayEnded();
    void enterNewMission();

    Clip& mcTabs = child("mcTabs");
    KrBasicButton& btnClose = child("btnClose");
    KrTimer& mcTimer = child("mcTimer");
    uint32_t _selectedTab = 0; // none yet
    // Tells the callback in enterRaidClicked whether the finished request has led to a mission.
    bool _isMissionCreated = false;
};

namespace {
using Menu = KrScreenRaidMenu;
using Task = KrScreensDirectorTask;
const ScreenClass<Menu> KR_SCREEN_RAID_MENU;
// Indexed by tab number, so the order must match the TAB_ constants. These start at 1, hence the
// empty first entry.
constexpr std::string_view SCREENS[]{"", SCR_RAID_BATTLE, SCR_RAID_LEADERBOARD, SCR_RAID_RULES};
}

Menu::KrScreenRaidMenu() {
    handler("selectBattleTab", &Menu::selectBattleTab);
    handler("selectLeaderboardTab", &Menu::selectLeaderboardTab);
    handler("selectRulesTab", &Menu::selectRulesTab);
    handler("enterRaidClicked", &Menu::enterRaidClicked);
    handler("newMissionCreated", &Menu::newMissionCreated);
    handler("missionRefused", &Menu::missionRefused);
    handler("closeClickedSub", &Menu::closeClickedSub);
    handler("backClicked", &Menu::closeClickedSub);
}

void Menu::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    btnClose.on(HIT, this, &Menu::closeClickedSub);
    // Each tab has a strip of its own that carries the captions of all three, so nine texts are
    // set. Whichever strip is visible then shows the full row.
    for (uint32_t lit = 1; lit <= TABS; ++lit)
        for (const auto& [caption, text] : {std::pair("txtTab1", "battle"), {"txtTab2", "leaderboard"}, {"txtTab3", "rules"}})
            updateTextInBox(stripOf(lit).child(caption), getScreenText(text));
    areaOf(TAB_BATTLE).on(POINTER_CLICK, this, &Menu::selectBattleTab);
    areaOf(TAB_LEADERBOARD).on(POINTER_CLICK, this, &Menu::selectLeaderboardTab);
    areaOf(TAB_RULES).on(POINTER_CLICK, this, &Menu::selectRulesTab);
}

/// Also after a login, which may have brought another day.
void Menu::refreshScreen() {
    const KrRaidData& raid = *dataM->raidData;
    const bool isOver = raid.raidDaysLeft() == 0;
    startTimer();
    // Picks a tab the first time, and leaves the battle tab when no raid days remain. Otherwise
    // the player's choice outlives the refresh.
    if (_selectedTab == 0 || (isOver && _selectedTab == TAB_BATTLE)) selectTab(isOver ? TAB_LEADERBOARD : TAB_BATTLE);
    // A refresh can come while the claim screen is still open, and it must not be added twice.
    if (raid.hasPendingReward()) screensM->addIfNotOpened(SCR_RAID_CLAIM_REWARD);
}

void Menu::removeMe() {
    // The tabs are screens of their own, so they don't vanish with the menu and are removed by
    // name, together with the claim and player screens that can be opened from here.
    for (const std::string_view screen : {SCR_RAID_BATTLE, SCR_RAID_LEADERBOARD, SCR_RAID_RULES, SCR_RAID_CLAIM_REWARD, SCR_INSPECT_PLAYER})
        screensM->removeScreen(screen);
    screensM->removeScreen(SCR_RAID_MENU);
}

void Menu::closeClickedSub() {
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT, KrDataManager::GAME_SUB_TYPE_NONE, "raidMenu closeClickedSub");
    screensM->screenTransitionsManager()->mainMenu();
}

// Tabs.

void Menu::selectBattleTab() {
    // The check sits here and not in selectTab, so it covers taps and calls by name. refreshScreen
    // makes its own check before it chooses the battle tab.
    if (dataM->raidData->raidDaysLeft() == 0)
        return screensM->screenConfirmation()->displayCustomMessage(getScreenText("nextRaidWillStartTomorrow"));
    selectTab(TAB_BATTLE);
}

void Menu::selectTab(uint32_t tab) {
    // A tap on the open tab must neither add its screen again nor restart the timer.
    if (tab == _selectedTab) return;
    _selectedTab = tab;
    for (uint32_t lit = 1; lit <= TABS; ++lit) stripOf(lit).setVisible(lit == tab);
    // Added before the others are removed, so there is no moment without a tab's screen.
    screensM->addScreen(SCREENS[tab]);
    for (uint32_t other = 1; other <= TABS; ++other)
        if (other != tab) screensM->removeScreen(SCREENS[other]);
    startTimer();
}

/// Anew with each tab, so that it ticks together with the battle tab's own.
void Menu::startTimer() { mcTimer.initialize(countdown(dataM->questsManager->dailyQuestsSecLeft()), {this, &Menu::dayEnded}); }

/// A new day is loaded by way of the main menu. Whoever is about to watch a replay comes back to it.
void Menu::dayEnded() {
    // An open confirmation or versus screen means that the day's end is passed over here. A prize
    // on show merely delays it: the method calls itself again until the prize is gone.
    if (screensM->isScreenOpened(SCR_CONFIRMATION) || screensM->isScreenOpened(SCR_VS)) return;
    if (screensM->screenNavigation->isPrizeShown()) return void(after(1, this, &Menu::dayEnded));
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    KrScreensDirector& director = *screensM->screensDirector;
    // The order matters: first away to the main menu, then both reloads, then back to the raid
    // menu. The "pleaseWait" message is closed last and so covers the whole trip.
    director.addSequenceTask(Task::SEQUENCE_WAIT, 2);
    director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addDataUpdateTask(Task::DATA_UPDATE_RELOAD_QUESTS_DATA);
    director.addDataUpdateTask(Task::DATA_UPDATE_RELOAD_RAID_DATA);
    director.addSequenceTask(Task::SEQUENCE_WAIT, 4);
    director.addLocationTask(Task::LOCATION_RAID_MENU);
    director.addSequenceTask(Task::SEQUENCE_CLOSE_CONFIRMATION_SCREEN);
}

// Into the mission.

/// The raid is in progress from here on, unless the mission doesn't come about.
void Menu::enterRaidClicked() {
    if (!dataM->playerMechs->areMechsReadyForBattle())
        return screensM->screenConfirmation()->displayQuestionOrNotification("mechIsNotReady");
    // An earlier attempt may have left this true, and the callback below would then keep a raid in
    // progress that was never created.
    _isMissionCreated = false;
    dataM->raidData->missionBegins();
    remoteM->socketM->missions->raid_create();
    // Relies on newMissionCreated having run by the time the request counts as over. If the flag
    // is still false then, missionBegins is taken back.
    remoteM->openRequests->whenOver("KRV_MISSION_CREATE", this, [this] {
        if (!_isMissionCreated) dataM->raidData->missionGivenUp();
    });
    screensM->screenConfirmation()->displayWaiting();
}

void Menu::missionRefused() { screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable"); }

void Menu::newMissionCreated() {
    _isMissionCreated = true;
    screensM->removeScreen(SCR_CONFIRMATION);
    // The lambda holds a Ref to the menu, which keeps it alive until the screen is black and also
    // through enterNewMission, whose first step removes the menu.
    screensM->screenBlack()->activateBlackScreen([self = Ref(this)] { self->enterNewMission(); }, dataM->gameOptions->useHiddenBaseMap());
}

void Menu::enterNewMission() {
    removeMe();
    // Set before enterMission, so that the raid is already the current story when the mission is
    // entered.
    dataM->myProfile()->campaign->currentStoryID = KrSinglePlayerManager::STORY_ID_RAID;
    screensM->screenTransitionsManager()->removeCurrentScreen();
    screensM->screenNavigation->enterMission();
}
