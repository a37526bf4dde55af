/*
 * Slides a panel in from the right edge of the stage, shows the clan's boss on it and passes
 * clicks on to battle, clan or mech builds. refreshInterface rebuilds the content from the current
 * profile, at the start and after new player data, and chooses between missing tickets and hit
 * points; the latter adds a battle button while the boss lives. slideTo serves both directions and
 * sets the lock that wrapped click handlers respect. Two countdowns act on their own: one closes
 * the panel when the boss's time is up, the other reads the battles anew at the daily reset.
 */
#include "client/campaign/CampaignProgress.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/Countdown.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/RaidEnemyThumb.h"
#include "client/clans/boss/BossHitPoints.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/mech/PlayerMechs.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Tween.h"

/// The panel beside the world map that leads to the clan's boss. Players without a clan see it, too, and are led to the clans.
class KrScreenClanBossMissionDetails final : public KrBaseScreen {
public:
    KrScreenClanBossMissionDetails();
    void initialize() override;
    void newPlayerData() override;
    void open();
    void close();

private:
    static constexpr double WIDTH = 296, TOP = 25;
    static constexpr uint32_t NUM_MECHS = 1;

    void slideTo(double x, void (KrScreenClanBossMissionDetails::*arrived)());
    void arrived() { _isLocked = false; }
    // The handler is a template argument, so each wrapped button gets a plain member function to
    // connect, and the lock is tested at the time of the click.
    template<void (KrScreenClanBossMissionDetails::*clicked)()> void unlessLocked() {
        if (!_isLocked) (this->*clicked)();
    }

    void refreshInterface();
    void showHitPoints();
    void showMissingTickets(const KrClanBossData& boss);
    void showBattlesLeft();
    void bossLeaves();

    void battleClicked();
    void lockedClicked();
    void leaderboardClicked() { goToClan(); }
    void mechBuildsClicked();
    void goToClan();

    // Looked up on each call, so that nothing here holds on to an older profile. The object has to
    // exist even for a player without a clan, whom isInClan() tells apart.
    PlayerClan& clan() const { return *dataM->myProfile()->clan; }
    // False without a clan: such a player gets the hit points instead, and battleClicked asks
    // about joining one.
    bool lacksTickets() const { return clan().isInClan() && !clan().clanHasEnoughBossTickets(); }

    TextField &txtTitle = child("txtTitle"), &txtName = child("txtName"), &txtLevel = child("txtLevel"), &txtHP = child("txtHP"),
              &txtTickets = child("txtTickets"), &txtNotEnough = child("txtNotEnough");
    Node& mcTicketIcon = child("mcTicketIcon");
    KrBar& mcBar = child("mcBar");
    KrTimer &mcTimerRefill = child("mcTimerRefill"), &mcTimerActive = child("mcTimerActive");
    RaidEnemyThumb& mcThumb = child("mcThumb");
    KrBasicButton &btnClose = child("btnClose"), &btnBattle = child("btnBattle"), &btnBattleNone = child("btnBattleNone"),
                  &btnLocked = child("btnLocked"), &btnLeaderboard = child("btnLeaderboard"), &btnMechBuilds = child("btnMechBuilds");
    // Resting places, read before anything moves the two nodes. showMissingTickets starts from
    // them, so repeated refreshes don't add up. They must stay declared below the nodes, since
    // members are initialised in the order of declaration.
    const double _ticketsX = txtTickets.x(), _ticketIconX = mcTicketIcon.x();
    bool _isLocked = false; // while it slides
};

namespace {
using Screen = KrScreenClanBossMissionDetails;
using Task = KrScreensDirectorTask;
const ScreenClass<Screen> KR_SCREEN_CLAN_BOSS_MISSION_DETAILS;

constexpr double SLIDE = 0.3;
constexpr bool IN_DAYS = true;

}

Screen::KrScreenClanBossMissionDetails() {
    handler("open", &Screen::open);
    handler("close", &Screen::close);
    handler("battleNotStarted", &Screen::newPlayerData); // another member may have beaten the boss
    btnClose.on(HIT, this, &Screen::unlessLocked<&Screen::close>);
    btnBattle.on(HIT, this, &Screen::unlessLocked<&Screen::battleClicked>);
    btnBattleNone.on(HIT, this, &Screen::unlessLocked<&Screen::battleClicked>);
    btnLocked.on(HIT, this, &Screen::unlessLocked<&Screen::lockedClicked>);
    btnLeaderboard.on(HIT, this, &Screen::unlessLocked<&Screen::leaderboardClicked>);
    btnMechBuilds.on(HIT, this, &Screen::mechBuildsClicked);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanBoss");
    prepareHitPoints(mcBar, txtHP);
    mcTimerRefill.setChildrenTakeInput(false); // it lies on the button
    mcTimerRefill.setTakesInput(false);
    refreshInterface();
    // Waits just past the right edge; open() then brings it in by 296, its width.
    setPosition(STAGE_WIDTH, TOP);
    open();
}

/// The boss may have gone meanwhile, or the player's clan.
void Screen::newPlayerData() {
    const auto profile = dataM->myProfile();
    // A preview is enough to stay. With neither, the panel goes at once, without a slide, and
    // refreshInterface, which dereferences the boss data, isn't reached.
    profile->clan->hasClanBoss() || profile->hasClanBossPreview() ? refreshInterface() : removeMe();
}

// In and out.

void Screen::slideTo(double x, void (Screen::*end)()) {
    _isLocked = true;
    // A slide that is still running gives way, so that two tweens don't drive X towards different
    // ends.
    stopTween(*this, X);
    tween(*this, this).seconds(SLIDE).to(X, x).then(this, end);
}
void Screen::open() { slideTo(STAGE_WIDTH - WIDTH, &Screen::arrived); }
// The lock isn't released on this way, so wrapped clicks stay without effect until the panel is
// removed.
void Screen::close() { slideTo(STAGE_WIDTH, &Screen::removeMe); }

// What it shows.

void Screen::refreshInterface() {
    const KrClanBossData& boss = *clan().clanBossData;
    mcThumb.initialize_avatarThumb(boss.battleAvatar, boss.colorID, boss.themeID);
    updateTextAndFormat(txtTitle, getScreenText("title"));
    updateTextAndFormat(txtName, boss.name);
    updateTextAndFormat(txtLevel, std::to_string(boss.level));
    btnLocked.setText(getSpecificText("missionDifficulty_locked"));
    btnLeaderboard.setVisible(clan().isInClan());
    btnMechBuilds.setVisible(dataM->mechBuildsM->isEnabled());

    // The state before this refresh may have been another one, so all are hidden first. With
    // missing tickets or a beaten boss, neither battle button comes back.
    for (Node* hidden : {static_cast<Node*>(&mcTimerRefill), static_cast<Node*>(&btnBattle), static_cast<Node*>(&btnBattleNone),
                         static_cast<Node*>(&mcTimerActive)})
        hidden->setVisible(false);
    // Its end calls showBattlesLeft, which would bring back a battle button without asking whether
    // the boss is alive.
    mcTimerRefill.stop(); // who has been beaten isn't fought on the next day
    mcTimerActive.initialize(countdown(clan().clanBossActiveTimeLeft()), {this, &Screen::bossLeaves}, 0, IN_DAYS);
    lacksTickets() ? showMissingTickets(boss) : showHitPoints();
}

void Screen::showHitPoints() {
    updateTextAndFormat(txtTickets, "");
    updateTextAndFormat(txtNotEnough, "");
    mcTicketIcon.setVisible(false);
    btnLocked.setVisible(false);
    updateTextAndFormat(txtHP, fillHitPoints(mcBar, clan()));
    if (clan().isClanBossAlive()) showBattlesLeft();
}

void Screen::showBattlesLeft() {
    const std::string caption = getSpecificText("multiplayerLadder_battle") + " " + std::to_string(clan().clan_bossBattlesLeft()) + "/" +
                                std::to_string(dataM->clanSettings->clanBossBattlesMax);
    btnBattle.setText_withHTMLColoringForMobile(caption);
    btnBattleNone.setText_withHTMLColoringForMobile(caption);
    const bool hasBattles = clan().clan_bossBattlesLeft() > 0;
    btnBattle.setVisible(hasBattles);
    // Takes clicks although no battle is left: battleClicked then explains whether there will be
    // more.
    btnBattleNone.setVisible(!hasBattles);
    mcTimerRefill.setVisible(!hasBattles);
    // Set up even while hidden. At its end it calls this method again, which reads the count anew
    // and starts the countdown to the following reset.
    mcTimerRefill.initialize(countdown(dataM->questsManager->nextDailyReset() - dataM->currentTime()), {this, &Screen::showBattlesLeft}, 0,
                             IN_DAYS);
}

void Screen::showMissingTickets(const KrClanBossData& boss) {
    constexpr double NEARER = 5;
    updateTextAndFormat(txtHP, "");
    mcBar.setVisible(false);
    btnLocked.setVisible(true);
    mcTicketIcon.setVisible(true);
    updateTextAndFormat(txtTickets, TextUtils::getNumberWithComma(clan().clanBossTickets()) + " / " +
                                        TextUtils::getNumberWithComma(boss.ticketsRequired));
    updateTextAndFormat(txtNotEnough, getScreenText("notEnoughTickets"));
    // Half the unused width of the field, less 5: a field of 200 with a text of 120 gives 35, and
    // text and icon both shift by that much. The text has to be set before it is measured.
    const double free = (txtTickets.width() - txtTickets.textWidth()) / 2 - NEARER;
    txtTickets.setX(_ticketsX + free);
    mcTicketIcon.setX(_ticketIconX + free);
}

void Screen::bossLeaves() {
    close();
    screensM->tellIfOpened(SCR_MISSION_WORLD_MAP, "clanBossInactive");
}

// What can be done.

void Screen::battleClicked() {
    KrScreenConfirmation& box = *screensM->screenConfirmation();
    // The checks run from clan to mechs. The first that fails answers with its own message and
    // ends the click; the map is told to enter the battle only when none objects.
    if (!clan().isInClan()) {
        screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup8");
        // The answer holds a Ref to this panel, so goToClan can still run on it if the panel was
        // removed while the question was open.
        return screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
            ->displayYesNoPopup(
                getScreenText("mustJoinClan"), "", "", [self = Ref(this)] { self->goToClan(); }, {}, getSpecificText("rankingList_clans"),
                getGeneralText("cancel"), KrScreenYesNoPopup::SIGN_NONE);
    }
    if (const auto block = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(NUM_MECHS); !block.empty())
        return box.displayQuestionOrNotification(block);
    // On the boss's last day there is no tomorrow to wait for, hence the two texts.
    if (clan().clan_bossBattlesLeft() == 0)
        return box.displayCustomMessage(
            getScreenText(clan().isClanBossLastActiveDay() ? "noMoreBattlesLeft" : "comeBackTomorrowToBattleAgain"));
    if (!dataM->playerMechs->areMechsReadyForBattle(NUM_MECHS)) return box.displayQuestionOrNotification("mechIsNotReady");
    screensM->tell(SCR_MISSION_WORLD_MAP, "enterClanBossBattle");
}

void Screen::lockedClicked() {
    screensM->screenConfirmation()->displayCustomMessage(getScreenText("findMoreTickets"), [](bool) {
        constexpr CampaignProgress::MissionChoice FIRST_ONE{.storyID = 0, .slot = 3, .mode = 0};
        // Captures nothing and asks the singletons instead, so it doesn't depend on this panel. If
        // no mission is found, slot 3 in mode 0 is selected.
        const auto mission = KrDataManager::gi()
                                 ->singlePlayerM->getAvailableMissionWithMostClanBossTickets(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1)
                                 .value_or(FIRST_ONE);
        KrScreensManager::gi()->tellIfOpened(SCR_MISSION_WORLD_MAP, "manuallySelectMission", mission.slot, mission.mode);
    });
}

void Screen::goToClan() {
    // The order of the two tasks is the way to go: main menu first, then the clan with its boss
    // tab.
    screensM->screensDirector->addLocationTask(Task::LOCATION_MAIN_MENU);
    screensM->screensDirector->addLocationTask(Task::LOCATION_CLAN, Value::object({{"tab", KrScreenClanMenu::TAB_BOSS}}));
}

void Screen::mechBuildsClicked() {
    const auto hub = screensM->screenTransitionsManager();
    hub->mechBuildsClicked(NUM_MECHS);
    hub->cameFromWorldMapClanBoss = true;
}
