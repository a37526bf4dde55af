/*
 * Shows the boss of the player's clan with a countdown and a list of what each member has done.
 * initialize() sets up the parts that stay, then it and newPlayerData() both refresh the panel and
 * the list from the clan's present state. showPanel() chooses between three views: no boss,
 * tickets still to be collected, or hit points. The buttons and the end of the countdown queue
 * tasks with the screens' director, which leads to other screens and, after a reload, back to this
 * tab.
 */
#include "client/account/KrLoginManager.h"
#include "client/arena/LadderRanks.h"
#include "client/campaign/CampaignProgress.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/Countdown.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/RaidEnemyThumb.h"
#include "client/clans/boss/BossHitPoints.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/widgets/KrBar.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Timer.h"

/// The boss that the clan fights now, what is still to be done, and who has done how much of it.
class KrScreenClanBoss final : public KrBaseScreen {
public:
    KrScreenClanBoss();
    ~KrScreenClanBoss() override;
    void initialize() override;
    void newPlayerData() override;

private:
    void showPanel();
    void showNoBoss();
    void showHitPoints();
    void showTickets(const KrClanBossData& boss);
    void addAndRefreshBossLeaderboardTileList();
    Ref<KrTileListItem> createCell(const KrClanMemberData& member, int32_t place) const;
    // The days are over and hit points are left. A beaten boss has none, so its days may end
    // without this turning true.
    bool hasEscaped() const { return !clan().isClanBossActive() && clan().clan_bossHP > 0; }
    uint32_t prizeOf(const KrClanMemberData& member) const;
    void battleClicked();
    void getTicketsClicked();
    void timeIsUp();
    void goToWorldMap(uint32_t storyID);

    // Asked for at each use, not kept, so the screen reads the profile's present clan.
    const PlayerClan& clan() const { return *dataM->myProfile()->clan; }

    // Has to stand before the members below, which find their children in mcPanel while they are
    // initialized.
    Clip &mcPanel = child("mcPanel"), &mcInactive = child("mcInactive");
    TextField &txtName = mcPanel.child("txtName"), &txtHP = mcPanel.child("txtHP"), &txtTickets = mcPanel.child("txtTickets"),
              &txtTimeTitle = mcPanel.child("txtTimeTitle"), &txtLevel = mcPanel.child("txtLevel");
    KrBar& mcBar = mcPanel.child("mcBar");
    KrTimer& mcTimer = mcPanel.child("mcTimer");
    RaidEnemyThumb& mcThumb = mcPanel.child("mcThumb");
    KrBasicButton &btnBattle = mcPanel.child("btnBattle"), &btnGetTickets = mcPanel.child("btnGetTickets");
    // Null until the first filling, which is how addAndRefreshBossLeaderboardTileList() knows that
    // it has to build the list.
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
};

namespace {
using Screen = KrScreenClanBoss;
using Task = KrScreensDirectorTask;
const ScreenClass<Screen> KR_SCREEN_CLAN_BOSS;

constexpr int32_t ROWS = 6;
constexpr double ROW_WIDTH = 743, ROW_HEIGHT = 33, EXTRA_ROW = 0.35;
constexpr bool IN_DAYS = true;

std::string withCommas(uint32_t number) { return TextUtils::getNumberWithComma(number); }
}

Screen::KrScreenClanBoss() {
    handler("addAndRefreshBossLeaderboardTileList", &Screen::addAndRefreshBossLeaderboardTileList);
    btnBattle.on(HIT, this, &Screen::battleClicked);
    btnGetTickets.on(HIT, this, &Screen::getTicketsClicked);
}
Screen::~KrScreenClanBoss() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanBoss");
    prepareHitPoints(mcBar, txtHP);
    // Needed before the list is filled, because the new list is handed to it.
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {});
    showPanel();
    addAndRefreshBossLeaderboardTileList();
}

void Screen::newPlayerData() {
    if (!clan().isInClan()) return; // the menu leads out
    showPanel();
    addAndRefreshBossLeaderboardTileList();
}

// The boss.

void Screen::showPanel() {
    // Both go first; showHitPoints() or showTickets() then brings back the one that fits, and
    // without a boss neither shows.
    btnBattle.setVisible(false);
    btnGetTickets.setVisible(false);
    btnBattle.setText(getSpecificText("missionDifficulty_battle") + " " + std::to_string(clan().clan_bossBattlesLeft()) + "/" +
                      std::to_string(dataM->clanSettings->clanBossBattlesMax));
    btnGetTickets.setText(getScreenText("getTickets"));
    const bool hasBoss = clan().hasClanBoss();
    mcPanel.setVisible(hasBoss);
    mcInactive.setVisible(!hasBoss);
    // Leaves before clanBossData is read, which may be null here. Past this line there is a clan
    // and a boss, so clanHasEnoughBossTickets() below doesn't throw.
    if (!hasBoss) return showNoBoss();

    const KrClanBossData& boss = *clan().clanBossData;
    updateTextAndFormat(txtName, boss.name);
    updateTextAndFormat(txtLevel, std::to_string(boss.level));
    clan().clanHasEnoughBossTickets() ? showHitPoints() : showTickets(boss);
    // After a victory the same countdown runs on to the end of the active days, under another
    // title.
    const bool isBeaten = !clan().isClanBossAlive() && clan().isClanBossActive();
    updateTextAndFormat(txtTimeTitle, isBeaten ? getScreenText("collectRewardsIn") : getSpecificText("raid_timeLeft"));
    mcTimer.initialize(countdown(clan().clanBossTimeLeft()), {this, &Screen::timeIsUp}, 0, IN_DAYS);
    mcThumb.initialize_avatarThumb(boss.battleAvatar, boss.colorID, boss.themeID);
}

/// One may have come or gone while the player was in the main menu; that is loaded now. No time may be left otherwise, too: a boss has come
/// for others only, and a new look at the same data would bring nothing.
void Screen::showNoBoss() {
    updateTextAndFormat(mcInactive.child("txtTitle"), getScreenText("nextBossWillArriveIn"));
    const bool isOutdated = loginM->settingsUpdateRequired && loginM->isConnected();
    // Outdated data gives 0 with a handler, so the reload starts at once. With 3600 seconds left
    // it starts after an hour. With 0 and current data there is no handler, otherwise the screen
    // would reload over and over.
    const uint32_t left = isOutdated ? 0 : clan().clanBossInactiveTimeLeft();
    // The child converts to the type that is asked for. No variable names that type here, so the
    // conversion is called outright.
    mcInactive.child("mcTimer").operator KrTimer&().initialize(
        countdown(left), left > 0 || isOutdated ? Handler<>(this, &Screen::timeIsUp) : Handler<>(), 0, IN_DAYS);
}

void Screen::showHitPoints() {
    // The panel is used again when the clan's state changes, so this clears what showTickets() may
    // have left, as that one clears the hit points.
    updateTextAndFormat(txtTickets, "");
    // Shows the bar again, too, if the boss is alive; showTickets() hides it.
    updateTextAndFormat(txtHP, fillHitPoints(mcBar, clan()));
    btnBattle.setVisible(true);
    clan().isClanBossAlive() ? btnBattle.enableMe() : btnBattle.disableMe();
}

void Screen::showTickets(const KrClanBossData& boss) {
    updateTextAndFormat(txtHP, "");
    mcBar.setVisible(false);
    // Filled in two rounds, one for each placeholder: 1200 tickets of 5000 appear as 1,200 and
    // 5,000.
    const std::string status =
        TextChanges::replaceStringInText(getScreenText("ticketsStatus"), "%AVAILABLE%", withCommas(clan().clanBossTickets()));
    updateTextAndFormat(txtTickets, TextChanges::replaceStringInText(status, "%REQUIRED%", withCommas(boss.ticketsRequired)));
    btnGetTickets.setVisible(true);
}

/// The days of bosses have changed: everything is loaded again.
void Screen::timeIsUp() {
    constexpr double SECONDS_FOR_THE_SERVER = 3;
    // Doesn't pull the player away from a prize that is being shown, but asks again a little
    // later.
    if (screensM->screenNavigation->isPrizeShown()) return void(after(1, this, &Screen::timeIsUp));
    // Must be set before the main menu is reached, as the reload there depends on it.
    loginM->settingsUpdateRequired = true;
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    KrScreensDirector& director = *screensM->screensDirector;
    // The tasks run in the order in which they are added: the server gets time to change the day,
    // the main menu loads, the clan menu opens at the boss's tab, and the waiting message closes
    // last.
    director.addSequenceTask(Task::SEQUENCE_WAIT, SECONDS_FOR_THE_SERVER);
    director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addLocationTask(Task::LOCATION_CLAN, Value::object({{"tab", KrScreenClanMenu::TAB_BOSS}}));
    director.addSequenceTask(Task::SEQUENCE_CLOSE_CONFIRMATION_SCREEN);
}

// The ways to it.

void Screen::goToWorldMap(uint32_t storyID) {
    // Only queues the way. Callers add their own task afterwards, so that the mission is selected
    // once the map is open.
    KrScreensDirector& director = *screensM->screensDirector;
    director.addLocationTask(Task::LOCATION_MAIN_MENU);
    director.addSequenceTask(Task::SEQUENCE_WAIT, 0.3);
    director.addLocationTask(Task::LOCATION_CAMPAIGN_WORLD, Value::object({{"storyID", storyID}}));
    director.addSequenceTask(Task::SEQUENCE_WAIT, 0.1);
}

void Screen::battleClicked() {
    goToWorldMap(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1);
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_WORLD_MAP_SELECT_CLAN_BOSS_MISSION);
}

void Screen::getTicketsClicked() {
    constexpr CampaignProgress::MissionChoice FIRST_ONE{.storyID = 0, .slot = 3, .mode = 0};
    // If no available mission offers tickets, the way leads to slot 3 of story 0 in mode 0.
    const auto mission = dataM->singlePlayerM->getAvailableMissionWithMostClanBossTickets().value_or(FIRST_ONE);
    goToWorldMap(mission.storyID);
    screensM->screensDirector->addSequenceTask(Task::SEQUENCE_WORLD_MAP_SELECT_MISSION, 0.3,
                                               Value::object({{"missionSlot", mission.slot}, {"missionMode", mission.mode}}));
}

// Who has done how much.

/// What a victory brings, as the header says, until it is too late for one.
uint32_t Screen::prizeOf(const KrClanMemberData& member) const {
    return hasEscaped() ? member.clanPointsLosePrize : member.clanPointsWinPrize;
}

void Screen::addAndRefreshBossLeaderboardTileList() {
    std::vector<Ref<KrClanMemberData>> members;
    // A copy, so that sorting leaves the order in the clan's data alone. Without a clan the list
    // is empty.
    if (clan().isInClan() && clan().clanData) members = clan().clanData->members;
    // By prize, then by damage, both falling: 30 coins with 100 damage come before 20 with 900,
    // and those before 20 with 500. Equal members keep the clan's order.
    std::ranges::stable_sort(members, std::greater(), [&](const auto& member) { return std::pair(prizeOf(*member), member->bossDamage); });
    KrTileList::Items cells;
    // Cells are made by a callback, which may run later, so it holds the member itself. The place
    // is the count of cells before this one and starts at 0.
    for (const auto& member : members)
        cells.push_back({member->playerID, [this, member, place = int32_t(cells.size())] { return createCell(*member, place); }});
    // From the second time on the cells are exchanged, while the list, its header and its position
    // stay as they were made.
    if (_list) return _fingerWheeling->refreshCells(cells);
    // The same condition as for hideTickets in createCell(); the two have to agree, or the header
    // and the rows wouldn't match.
    const bool hasTickets = clan().clanBossData && clan().clanBossData->ticketsRequired > 0;
    const auto header = makeClanListRow<ClanBossLeaderboardListHeader>(
        getGeneralText("levelCaps"), getGeneralText("nameCaps"), hasTickets ? getScreenText("tickets") : "", getScreenText("damage"),
        hasEscaped() ? getSpecificText("raid_prizeCaps") : getScreenText("winPrize"));
    header->drawTexts("clanBoss_header");
    _list = make<KrTileList>();
    _list->activateExtendedMode(EXTRA_ROW, true);
    _list->initialize(cells, ROWS, 1, ROW_WIDTH, ROW_HEIGHT, {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header});
    _list->setPosition(find("mcSizer_tileList")->position());
    find<Container>("mcListHolder")->addChild(_list);
    _fingerWheeling->resetTileList(_list);
}

Ref<KrTileListItem> Screen::createCell(const KrClanMemberData& member, int32_t place) const {
    // A missing setting reads as 0, and then no gold is set.
    const double goldPerCoin = dataM->getGeneralSetting("clanBossCoinsToGoldRewardMultiplier", "0").toReal();
    ClanListRowDataForBossLeaderboard data;
    data.level = member.level;
    data.name = member.name;
    data.rankIconNumber = dataM->ladderRanks->rankIconOf(member.ladderProgress);
    data.tickets = member.bossTickets;
    data.damage = member.bossDamage;
    data.prize_clanCoins = prizeOf(member);
    // Rounded up, so that a small prize still brings gold: 7 coins at 0.5 make 3.5 and give 4.
    if (goldPerCoin > 0) data.prize_gold = toInt32(std::ceil(prizeOf(member) * goldPerCoin));
    data.hideTickets = !clan().clanBossData || clan().clanBossData->ticketsRequired == 0;
    const auto row = makeClanListRow<ClanBossLeaderboardListRow>(data);
    row->setBackground(KrScreenClanMenu::getMemberRowBackground(-1, false, member.playerID, place));
    // Takes the size that the list was initialized with, so both must change together.
    return row->makeCell(member.playerID, ROW_WIDTH, ROW_HEIGHT);
}
