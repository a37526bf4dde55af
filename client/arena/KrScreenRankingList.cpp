/*
 * Shows the arena's rankings in one scrolling list: the week's players, those online, or the
 * clans. refreshRankings asks the server for the lists when the cooldown allows it, then select
 * stores the tab and has showList build rows from whatever dataM->ladderRanks holds by then. The
 * answer arrives in getRankingListSuccess, which shows the rows again. A click on a row opens the
 * inspection screen, for a clan by way of its leader's data. The current tab and the permission to
 * ask are kept in dataM->screenNotes, outside the screen.
 */
#include "client/arena/KrScreenRankingList.h"

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/RankingRows.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/TextRow.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
using Screen = KrScreenRankingList;
const ScreenClass<Screen> KR_SCREEN_RANKING_LIST;

constexpr std::string_view WEEKLY = "playersWeekly", ONLINE = "playersOnline", CLANS = "clans";
constexpr double RANKING_LIST_CALL_COOLDOWN = 600; // seconds
constexpr int32_t PLAYER_ROWS = 9, CLAN_ROWS = 6;
constexpr double EXTRA_ROW = 0.44;
constexpr int32_t ROWS_ABOVE_OWN_CLAN = 4, ROWS_ABOVE_INSPECTED = 5;
constexpr uint32_t HUNGARIAN = 10;
}

Screen::KrScreenRankingList() : _rankingType(WEEKLY) {
    member("btnPlayers", btnPlayers);
    member("btnClans", btnClans);
    member("btnBack", btnBack);
    handler("refreshScreen", &Screen::refreshRankings, {false});
    handler("playersClicked", &Screen::playersClicked);
    handler("clansClicked", &Screen::clansClicked);
    handler("showOnlineClickedSub", &Screen::showOnlineClickedSub);
    handler("onlineClicked", &Screen::onlineClicked);
    handler("getRankingListSuccess", &Screen::getRankingListSuccess);
    handler("playerGeneralDataLoaded", &Screen::playerGeneralDataLoaded);
    handler("getRankingType", &Screen::getRankingType);
    handler("jumpToPlayer", &Screen::jumpToPlayer);
    handler("backClicked", &Screen::backClicked);
}
Screen::~KrScreenRankingList() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("rankingList");
    btnPrizeList.on(POINTER_CLICK, this, &Screen::prizeListClicked);
    btnPrizeList.setChildrenTakeInput(false);                         // a finger may slide onto its cup
    child("txtPrizeList").operator TextField&().setTakesInput(false); // it lies over the button
}

// The order counts. setUp makes the buttons that the rest uses, a wanted reset must end the
// cooldown before requestLists looks at it, and select must have made the list before jumpToPlayer
// can move it. Both notes are cleared as they are read, so each works for a single call.
void Screen::refreshRankings(bool showClans) {
    if (!btnBack) setUp();
    languageUpdate();
    if (std::exchange(dataM->screenNotes->resetRankingListTimer, false)) endCooldown();
    const bool isWaiting = requestLists();
    const bool isAfterReplay = std::exchange(dataM->screenNotes->rankingList_gettingBackToRankingListFromAReplay, false);
    select(isAfterReplay ? dataM->screenNotes->rankingList_type : showClans ? CLANS : WEEKLY);
    const InspectionNotes& notes = *dataM->inspectionNotes;
    // The rows of the clans tab are keyed by clan, so there a clan ID goes into the parameter
    // called playerID.
    if (isAfterReplay) jumpToPlayer(showsClans() ? notes.inspectPlayer_clanID : notes.inspectPlayer_playerID);
    // This has to follow select, whose showList stops the sand clock and enables both buttons.
    // They stay shut until getRankingListSuccess opens them.
    if (isWaiting && dataM->ladderRanks->rankingList_weekly.isEmpty()) {
        mcSandClock.setVisible(true);
        mcSandClock.stopAt("animOn");
        btnPlayers->disableMe();
        btnClans->disableMe();
    }
}

// Runs while btnBack is empty. Raising the flag lets a new screen ask at once, even if an earlier
// cooldown is still on.
void Screen::setUp() {
    createButton("btnPlayers", "regular", {.colour = "blue"});
    createButton("btnClans", "regular", {.colour = "blue"});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &Screen::backClicked}});
    dataM->screenNotes->callingRankingListEnabled = true;
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::rankingListItemClicked}});
}

void Screen::setTexts() {
    for (const auto& [button, text] : {std::pair(btnPlayers, "playersWeekly"), {btnClans, "clans"}}) {
        button->changeFontSize(dataM->languageID == HUNGARIAN ? 29 : 34);
        button->setButtonName(getScreenText(text));
    }
    updateTextAndFormat(child("txtPrizeList"), getScreenText("prizeList"));
    TextField& label = mcShowOnline.child("txtShowOnline");
    updateTextAndFormat(label, getScreenText("showOnline"));
    screensM->screenBitmaps->createTextBitmap("rankingList_showOnline", label, " ", mcShowOnline);
}

// The server's lists.

bool Screen::requestLists() {
    // A reference, so that lowering it changes the shared note and not a copy. Without a socket
    // the flag stays up, and the next call may try again.
    bool& isAllowed = dataM->screenNotes->callingRankingListEnabled;
    if (!isAllowed || !remoteM->useSocket()) return false;
    isAllowed = false;
    remoteM->players->lobby_rankingList();
    // It goes on when the screen has gone.
    _cooldown =
        after(RANKING_LIST_CALL_COOLDOWN, dataM.get(), [data = dataM.get()] { data->screenNotes->callingRankingListEnabled = true; });
    return true;
}

// Raising the flag isn't enough. After a request at 0 s, an early end at 300 s and a new request
// right then, the old call would raise the flag at 600 s, half way through the new cooldown.
void Screen::endCooldown() {
    cancel(std::exchange(_cooldown, 0));
    dataM->screenNotes->callingRankingListEnabled = true;
}

void Screen::newPlayerData() {
    endCooldown();
    requestLists();
}

// Tabs.

bool Screen::showsClans() const { return _rankingType == CLANS; }

// Does nothing while players are shown, so it doesn't lead from the online list back to the weekly
// one; showOnlineClickedSub does.
void Screen::playersClicked() {
    if (showsClans()) select(WEEKLY);
}

void Screen::clansClicked() {
    if (!showsClans()) select(CLANS);
}

void Screen::onlineClicked() { select(ONLINE); }

void Screen::showOnlineClickedSub() {
    select(_rankingType == ONLINE ? WEEKLY : ONLINE);
    soundM->createSound("buttonClick");
}

// The type is stored first, since showsClans and showList go by it. Those online share the marker
// and title of the weekly players, and mcV tells the two apart.
void Screen::select(std::string_view type) {
    _rankingType = type;
    dataM->screenNotes->rankingList_type = type;
    mcButtonMarker.setPosition((showsClans() ? btnClans : btnPlayers)->position());
    TextField& title = child("txtTitle");
    updateTextAndFormat(title, getScreenText(showsClans() ? "titleClans" : "titleWeekly"));
    screensM->screenBitmaps->createTextBitmap("rankingList_title", title, " ", *this);
    // showList restarts the countdown too, but not for the online list, which depends on this
    // call.
    restartCountdown();
    showList(false);
    mcShowOnline.setVisible(!showsClans());
    mcShowOnline.find("mcV")->setVisible(type == ONLINE);
}

// The list.

/// Whoever has scrolled stays where he reads.
void Screen::getRankingListSuccess(std::string_view) {
    // Scrolled means that the row differs from the one showList noted last. Noted at 40 and now at
    // 47, the cells are refreshed in place; still at 40, the list is laid out anew.
    showList(_list && _list->getCurrentRow() != _ownRow);
    btnPlayers->enableMe(); // also when only those online have been waited for
    btnClans->enableMe();
}

// Rows are refreshed in place, exchanged within the list, or put into a new list when there is
// none or it holds the other kind. Weekly and online rows are of one kind. The rows are built
// first because clanRows also finds _ownClanRow, which the other two ways need.
void Screen::showList(bool staysInPlace) {
    const auto rows = showsClans() ? clanRows() : playerRows();
    if (staysInPlace)
        _fingerWheeling->refreshCells(rows);
    else if (_list && _listsClans == showsClans())
        replaceRows(rows);
    else
        createList(rows);
    if (_rankingType != ONLINE) {
        btnPlayers->enableMe();
        btnClans->enableMe();
        restartCountdown();
    }
    // For clans, createList and replaceRows have already dealt with the position. The row is noted
    // after the scrolling; noted before, it would make the next answer think that the player had
    // scrolled.
    if (!staysInPlace) {
        if (!showsClans()) _list->scrollToID(dataM->loginData->userID, "center", KrTileList::By::TileListItemID);
        _ownRow = _list->getCurrentRow();
    }
    mcSandClock.stopAt("animOff");
}

KrTileList::Items Screen::playerRows() const {
    const auto& list = _rankingType == ONLINE ? dataM->ladderRanks->rankingList_online : dataM->ladderRanks->rankingList_weekly;
    std::vector<Ref<KrPlayerRankingListData>> players;
    for (const auto& [id, player] : list) players.push_back(player);
    std::ranges::stable_sort(players, {}, &KrPlayerRankingListData::overallRank);
    KrTileList::Items rows;
    // count is the place in this list, not the rank: online players ranked 3, 8 and 20 get 1, 2
    // and 3. Both values are copied into the lambda, which may run after this function has ended.
    for (const auto& player : players)
        rows.push_back({player->playerID, [player, count = uint32_t(rows.size() + 1)] { return makePlayerRow(*player, count); }});
    return rows;
}

/// The clan that the player has asked to join comes first.
KrTileList::Items Screen::clanRows() {
    const PlayerClan& own = *dataM->myProfile()->clan;
    std::vector<Ref<KrClanRankingListData>> clans;
    for (const auto& [id, clan] : dataM->ladderRanks->clansRankingList)
        if (clan->rank > 0) clans.push_back(clan);
    // Ranks start at 1 here, so the key 0 comes before all of them. With ranks 1, 2 and 7 and a
    // request to the last clan, the order is 7, 1, 2.
    std::ranges::stable_sort(clans, {}, [&](const auto& clan) { return clan->clanID == own.clan_tryingToJoinClanID ? 0 : clan->rank; });
    KrTileList::Items rows;
    _ownClanRow = 0;
    for (const auto& clan : clans) {
        const auto count = uint32_t(rows.size() + 1);
        rows.push_back({clan->clanID, [clan, count] { return makeClanRow(*clan, count); }});
        // Counted in the sorted order: in 7, 1, 2 an own clan of rank 2 gets row 3.
        if (own.clanID > 0 && clan->clanID == own.clanID) _ownClanRow = int32_t(count);
    }
    return rows;
}

void Screen::createList(const KrTileList::Items& rows) {
    if (_list) _list->removeMe();
    _listsClans = showsClans();
    const auto header = TextRow::make(_listsClans ? "mcRankingListHeader_clanRankings_mobile" : "mcRankingListHeader_solo_mobile");
    header->write("txtPosition", getScreenText("position"));
    header->write("txtName", getGeneralText("nameCaps"));
    if (_listsClans)
        header->write("txtMembers", getScreenText("members"));
    else
        header->write("txtLevel", getGeneralText("levelCaps"));
    header->write("txtArenaPoints", getGeneralText("arenaPointsCaps"));
    header->drawTexts(_listsClans ? "rankingList_clans_header" : "rankingList_header");

    _list = make<KrTileList>();
    _list->activateExtendedMode(EXTRA_ROW, true);
    // An own clan in row 10 makes the list start at 10 - 4 = 6. Players start at 0, and showList
    // scrolls to the user afterwards.
    _list->initialize(rows, _listsClans ? CLAN_ROWS : PLAYER_ROWS, 1, RANKING_ROW_WIDTH, _listsClans ? CLAN_ROW_HEIGHT : PLAYER_ROW_HEIGHT,
                      {.scrollerContent = makeClip("Grp_scrollerContent"),
                       .listHeader = header,
                       .startRow = _listsClans ? _ownClanRow - ROWS_ABOVE_OWN_CLAN : 0});
    _list->setPosition(child("mcSizer_rankingTileList").operator Node&().position());
    find<Container>("mcMainHolder")->addChild(_list);
    // The finger wheeling outlives the lists, and showList sends cells through it, so it must be
    // given the new one.
    _fingerWheeling->resetTileList(_list);
}

void Screen::replaceRows(const KrTileList::Items& rows) {
    _fingerWheeling->replaceCells(rows, true);
    if (_listsClans && _ownClanRow > 0) _list->jumpToRow(_ownClanRow - ROWS_ABOVE_OWN_CLAN, true);
}

void Screen::jumpToPlayer(uint32_t playerID) {
    // Tile 12 gives row 7; tile 3 would give -2 and is held at 0. Before the first list nothing
    // happens.
    if (_list) _list->jumpToRow(std::max(0, _list->findTileIDByTileListItemID(playerID) - ROWS_ABOVE_INSPECTED), true);
}

// The time until the ranking begins anew.

void Screen::restartCountdown() {
    _countdown = nullptr;
    if (dataM->ladderRanks->nextWeeklyReset.empty()) return showCountdown("");
    _countdown = make<Timer>(1000);
    _countdown->on("timer", this, &Screen::refreshCountdown);
    _countdown->start();
    // The timer's first tick is a second away, so the text is written now.
    refreshCountdown();
}

void Screen::refreshCountdown() {
    // A text that is no number counts as 0. With exactly 0 seconds left the timer still runs; it
    // stops once the end has passed.
    const double end = std::trunc(parseNumber(dataM->ladderRanks->nextWeeklyReset).value_or(0)), left = end - dataM->currentTime();
    if (left < 0) _countdown->stop();
    showCountdown(left < 0 ? getScreenText("resetComplete") : timeLeft(int64_t(left)));
}

void Screen::showCountdown(const std::string& text) {
    // The timer ticks each second, but a text in days and hours changes once an hour, so equal
    // texts skip the drawing. The optional starts empty, and so even a first "" is written.
    if (text == _countdownText) return;
    _countdownText = text;
    TextField& field = child("txtCountdown");
    updateTextAndFormat(field, text);
    screensM->screenBitmaps->createTextBitmap("rankingList_countdown", field, " ", *this);
}

std::string Screen::timeLeft(int64_t seconds) const {
    // 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds, of which the first form uses the
    // day and the hours.
    const int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    if (days >= 1)
        return TextChanges::fillText(getScreenText("resetDays"), {{"%DAYS%", std::to_string(days)},
                                                                  {"%HOURS%", std::to_string(hours)},
                                                                  {"%DAYNAME%", getScreenText(days > 1 ? "days" : "day")},
                                                                  {"%HOURNAME%", getScreenText(hours > 1 ? "hours" : "hour")}});
    // 10800 seconds give 3 hours here, while 10799 go on to the clock below as 02:59:59.
    if (hours >= 3) return TextChanges::fillText(getScreenText("resetHours"), {{"%HOURS%", std::to_string(hours)}});
    const auto twoDigits = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    return TextChanges::fillText(getScreenText("resetMinutesSeconds"),
                                 {{"%TIME%", twoDigits(hours) + ":" + twoDigits(minutes) + ":" + twoDigits(seconds % 60)}});
}

// Looking at somebody.

void Screen::rankingListItemClicked(int32_t tileID, int64_t tileListItemID) {
    if (tileID < 0) return;
    soundM->createSound("buttonClick");
    const auto id = uint32_t(tileListItemID);
    if (_listsClans) return inspectClan(id);
    const LadderRanks& ranks = *dataM->ladderRanks;
    // An ID that has left the list since its row was made finds nothing, and no screen opens.
    const auto player = (_rankingType == ONLINE ? ranks.rankingList_online : ranks.rankingList_weekly)[id];
    constexpr bool IS_OUTSIDE_RANKING_LIST = false;
    if (player) screensM->openRefreshed(SCR_INSPECT_PLAYER, id, IS_OUTSIDE_RANKING_LIST, "", 0, 0, player->clanID);
}

/// A clan is shown with its leader, whom the server has to tell about.
void Screen::inspectClan(uint32_t clanID) {
    const auto clan = dataM->ladderRanks->clansRankingList[clanID];
    if (!clan) return;
    // A leader already fetched during this visit opens at once. Otherwise the waiting dialog stays
    // until playerGeneralDataLoaded removes it and goes on.
    if (dataM->inspectionNotes->playersGeneralData.contains(clan->leaderID)) return inspectFromGeneralData(clan->leaderID);
    remoteM->socketM->players->lobby_getPlayerGeneralData(clan->leaderID);
    screensM->screenConfirmation()->displayWaiting();
}

void Screen::playerGeneralDataLoaded(uint32_t playerID) {
    screensM->removeScreen(SCR_CONFIRMATION);
    inspectFromGeneralData(playerID);
}

void Screen::inspectFromGeneralData(uint32_t playerID) {
    // The entry must exist: inspectClan checks for it, and playerGeneralDataLoaded counts on the
    // data being stored before it is called.
    const auto& player = dataM->inspectionNotes->playersGeneralData.at(playerID);
    constexpr bool IS_OUTSIDE_RANKING_LIST = true;
    const std::string_view tab = showsClans() ? "clan" : "";
    screensM->openRefreshed(SCR_INSPECT_PLAYER, playerID, IS_OUTSIDE_RANKING_LIST, player.name, player.level, player.ladderProgress,
                            player.clanID, tab);
}

void Screen::prizeListClicked() { screensM->addScreen(SCR_LADDER_SEASON_INFO); }

// Leaving.

void Screen::backClicked() {
    const auto hub = screensM->screenTransitionsManager();
    // The player may have come from the clan and belong to none by now; then the way leads to the
    // ladder.
    const bool leadsToClan = hub->cameFromClan && dataM->myProfile()->clan->clanID > 0;
    leadsToClan ? hub->communityClanClicked() : hub->multiplayerLadderClicked();
}

void Screen::removeMe() {
    // Leaders are asked for anew on the next visit. The next select starts another countdown,
    // while the cooldown runs on.
    dataM->inspectionNotes->playersGeneralData.clear();
    _countdown = nullptr;
    KrBaseScreen::removeMe();
}
