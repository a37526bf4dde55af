/*
 * Shows the ranking of the current or the last raid as a scrolling list. select asks the server if
 * KrRaidData has no such board; gotData stores the answer and calls select again, which now finds
 * the board and rebuilds the list. The selected board therefore also decides where an answer is
 * stored. A rebuild of the same board keeps the reader's place, while a change of board goes to
 * the player's own row.
 */
#include "client/account/LoginData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/raid/RaidLeaderboardList.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/MissionRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"

/// The boards of the running raid and of the one before. Each is asked for when it is first looked at.
class KrScreenRaidLeaderboard final : public KrBaseScreen {
public:
    static constexpr uint32_t LEADERBOARD_CURRENT_RAID = 1, LEADERBOARD_LAST_RAID = 2;

    KrScreenRaidLeaderboard();
    ~KrScreenRaidLeaderboard() override;
    void initialize() override;
    void newPlayerData() override;
    void gotData(const Value& rows);

private:
    const std::optional<KrRaidData::Leaderboard>& board() const;
    void showDaysLeft();
    // forced runs the whole selection again for a board that is already selected, which is needed
    // when its data has changed.
    void select(uint32_t leaderboard, bool forced = false);
    void currentRaidClicked() { select(LEADERBOARD_CURRENT_RAID); }
    void lastRaidClicked() { select(LEADERBOARD_LAST_RAID); }
    void rebuildList();
    Ref<KrTileListItem> createCell(const RaidLeaderboardData& player, int32_t place) const;
    void rowTapped(int32_t place, int64_t playerID);

    KrBasicButton &btnCurrentRaid = child("btnCurrentRaid"), &btnLastRaid = child("btnLastRaid");
    Node& mcSelectedButtonMarker = child("mcSelectedButtonMarker");
    TextField& txtNoRaidBefore = child("txtNoRaidBefore");
    Ref<KrTileList> leaderboardTileList;
    Ref<KrFingerWheeling> _fingerWheeling;
    // The selected one changes with the tap, the listed one when its list is built. They differ
    // while an answer is awaited.
    uint32_t _selectedLeaderboard = 0, _listedLeaderboard = 0; // none yet
    int32_t _ownRow = 0;                                       // where the list was scrolled to for the player, who may have scrolled on
};

namespace {
using Screen = KrScreenRaidLeaderboard;
const ScreenClass<Screen> KR_SCREEN_RAID_LEADERBOARD;

constexpr double ITEM_WIDTH_MOBILE = 755, ITEM_HEIGHT_MOBILE = 30, EXTRA_ROW = 0.44;
constexpr int32_t ROWS = 9, ROWS_ABOVE_OWN = 4;
}

Screen::KrScreenRaidLeaderboard() {
    handler("gotData", &Screen::gotData);
    btnCurrentRaid.on(HIT, this, &Screen::currentRaidClicked);
    btnLastRaid.on(HIT, this, &Screen::lastRaidClicked);
}
Screen::~KrScreenRaidLeaderboard() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::rowTapped}});
    btnLastRaid.setText(getScreenText("lastRaid"));
    btnCurrentRaid.setText(getScreenText("currentRaid"));
    showDaysLeft();
    // Has to come before select, which sends a request only when the board is missing.
    dataM->raidData->resetCurrentWeekLeaderboardData();
    select(LEADERBOARD_CURRENT_RAID);
}

/// The boards are those of the server again, and an answer that was awaited won't come. It may be another day, too.
void Screen::newPlayerData() {
    showDaysLeft();
    select(_selectedLeaderboard, true);
}

void Screen::showDaysLeft() {
    const uint32_t days = dataM->raidData->raidDaysLeft();
    btnCurrentRaid.setSubText(days > 0 ? TextChanges::replaceStringInText(getScreenText("daysLeft"), "%DAYS%", std::to_string(days))
                                       : getScreenText("raidOver"));
}

const std::optional<KrRaidData::Leaderboard>& Screen::board() const {
    // Whatever isn't the last raid counts as the current one, also the 0 of a screen where nothing
    // has been selected.
    return _selectedLeaderboard == LEADERBOARD_LAST_RAID ? dataM->raidData->lastWeekLeaderboard : dataM->raidData->currentWeekLeaderboard;
}

void Screen::select(uint32_t leaderboard, bool forced) {
    if (leaderboard == _selectedLeaderboard && !forced) return;
    _selectedLeaderboard = leaderboard;
    // The return leaves marker and list on the previous board until the answer arrives and gotData
    // comes back here. The argument of the request is true for the current raid.
    if (!board()) {
        remoteM->socketM->missions->raid_getLeaderboard(leaderboard != LEADERBOARD_LAST_RAID);
        return screensM->screenConfirmation()->displayWaiting();
    }
    const Node& selected = leaderboard == LEADERBOARD_LAST_RAID ? btnLastRaid : btnCurrentRaid;
    mcSelectedButtonMarker.setPosition(selected.x(), selected.y());
    rebuildList();
}

void Screen::gotData(const Value& rows) {
    screensM->screenConfirmation()->endWaiting();
    dataM->raidData->setLeaderboardData(rows, _selectedLeaderboard != LEADERBOARD_LAST_RAID);
    // The selection itself hasn't changed, so without forced this call would return at once and
    // the list would never appear.
    select(_selectedLeaderboard, true);
}

// The list.

/// Whoever has scrolled stays where he reads.
void Screen::rebuildList() {
    // Notes the new board and compares with the one listed before. The first time that is 0, so
    // isSame is false and the list, which doesn't exist yet, isn't asked for its row.
    const bool isSame = std::exchange(_listedLeaderboard, _selectedLeaderboard) == _selectedLeaderboard;
    // Read before the old list is removed. For another board it is set to _ownRow, which makes the
    // comparison near the end come out equal, so that the new list stays at the player's own row.
    const int32_t row = isSame ? leaderboardTileList->getCurrentRow() : _ownRow;
    if (leaderboardTileList) leaderboardTileList->removeMe();
    KrTileList::Items cells;
    int32_t ownPlace = -1;
    for (const RaidLeaderboardData& player : *board()) {
        if (player.playerID == dataM->loginData->userID) ownPlace = int32_t(cells.size());
        // place is taken before the cell is added and so counts from 0, like ownPlace. The player
        // is copied into the lambda, so a row that is created later doesn't depend on a board that
        // may have been replaced.
        cells.push_back({player.playerID, [this, player, place = int32_t(cells.size())] { return createCell(player, place); }});
    }
    const Ref<Clip> clip = makeClip("mcRaidLeaderboardHeader_mobile");
    auto& header = dynamic_cast<RaidLeaderboardListHeader&>(*clip);
    header.initialize(getSpecificText("rankingList_position"), getScreenText("scoreCaps"), getScreenText("tierCaps"),
                      getGeneralText("nameCaps"), getScreenText("prizeCaps"));
    header.drawTexts("raidLeaderboard_header");
    leaderboardTileList = make<KrTileList>();
    leaderboardTileList->activateExtendedMode(EXTRA_ROW, true);
    leaderboardTileList->initialize(cells, ROWS, 1, ITEM_WIDTH_MOBILE, ITEM_HEIGHT_MOBILE,
                                    {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = clip});
    leaderboardTileList->setPosition(find("mcTileListPosition")->position());
    const std::string whyEmpty = getScreenText(_selectedLeaderboard == LEADERBOARD_LAST_RAID ? "noRaidBefore" : "nobodyYet");
    updateTextAndFormat(txtNoRaidBefore, cells.empty() ? whyEmpty : "");
    find<Container>("mcTileListHolder")->addChild(leaderboardTileList);
    // Puts four of the nine rows above the player: place 20 asks for row 16. Near the top the
    // number is negative, and a player who isn't listed gives -1 - 4 = -5, so the row actually
    // reached is read back below.
    leaderboardTileList->jumpToRow(ownPlace - ROWS_ABOVE_OWN, false);
    const int32_t ownRow = leaderboardTileList->getCurrentRow();
    // A reader who was still at the old own row follows the player, anyone else gets his row back.
    // If the list had been put to row 16 and the player's new row is 26, a reader at 16 ends at
    // 26, but one who had scrolled to 3 returns to 3.
    if (row != std::exchange(_ownRow, ownRow)) leaderboardTileList->jumpToRow(row, false);
    // The wheeling has to be given the new list, as the one it had is removed.
    _fingerWheeling->resetTileList(leaderboardTileList);
}

Ref<KrTileListItem> Screen::createCell(const RaidLeaderboardData& player, int32_t place) const {
    constexpr uint32_t TOP = 10;
    using Row = RaidLeaderboardListRow;
    const Ref<Clip> clip = makeClip("mcRaidLeaderboardRow_mobile");
    auto& row = dynamic_cast<Row&>(*clip);
    row.initialize(player);
    const bool isOwn = player.playerID == dataM->loginData->userID;
    // The top ten go by rank, the alternating backgrounds by place in the list. The player's own
    // row has its own background in both cases and takes no part in the alternation.
    if (player.rank <= TOP)
        row.setBackground(isOwn ? Row::BACKGROUND_TOP10_SELF : Row::BACKGROUND_TOP10);
    else
        row.setBackground(isOwn ? Row::BACKGROUND_SELF : place % 2 == 0 ? Row::BACKGROUND_REGULAR2 : Row::BACKGROUND_REGULAR1);
    return row.makeCell(player.playerID, ITEM_WIDTH_MOBILE, ITEM_HEIGHT_MOBILE);
}

void Screen::rowTapped(int32_t, int64_t playerID) {
    constexpr bool IS_OUTSIDE_RANKING_LIST = true;
    constexpr uint32_t LEVEL_UNKNOWN = 0;
    // The tap brings just an ID, and the board may have been reset since the list was built. So
    // the player is looked up afresh, and nothing opens if the board or the player is gone or the
    // ID isn't positive.
    if (!board()) return;
    const auto player = std::ranges::find(*board(), playerID, &RaidLeaderboardData::playerID);
    if (playerID <= 0 || player == board()->end()) return;
    screensM->openRefreshed(SCR_INSPECT_PLAYER, player->playerID, IS_OUTSIDE_RANKING_LIST, player->name, LEVEL_UNKNOWN,
                            player->ladderProgress, player->clanID);
}
