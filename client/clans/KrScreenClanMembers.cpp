/*
 * Lists the members of the clan and, while there is room, the players who ask to join, and lets
 * one be chosen and acted upon. collectRows() takes a snapshot of the profile into _rows,
 * addAndRefreshMembersTileList() turns it into cells, and a tap goes through rowTapped() to
 * select(), which repaints two rows and sets the buttons. The choice is kept as a player's ID and
 * looked up in _rows, so it survives a reordered list. Accepting and declining change the
 * profile's list of requests at once and then rebuild the rows; kicking and leaving are first put
 * to the confirmation screen.
 */
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/time/Loop.h"

/// Who is in the clan, and below them who asks to join. One can be chosen; the buttons are about that player.
class KrScreenClanMembers final : public KrBaseScreen {
public:
    KrScreenClanMembers();
    ~KrScreenClanMembers() override;
    void initialize() override;
    void newPlayerData() override { addAndRefreshMembersTileList(); }

private:
    // Holds a reference to the player, so a row copied into a cell's maker stays valid after _rows
    // has been replaced.
    struct Row {
        Ref<KrClanMemberData> player;
        bool isRequest;
    };
    std::vector<Row> collectRows() const;
    void addAndRefreshMembersTileList();
    Ref<KrTileListItem> createCell(const Row& row, int32_t place) const;
    std::string lastOnlineText(const KrClanMemberData& player) const;

    // Who is chosen. A player, not a place: the list changes while one thinks.
    void rowTapped(int32_t place, int64_t playerID);
    void select(uint32_t playerID);
    std::string_view backgroundOf(const Row& row, int32_t place) const;
    void refreshBackground(uint32_t playerID);
    // Points into _rows, so the result is good until the next addAndRefreshMembersTileList(). Null
    // for 0 and for players who aren't listed.
    const Row* rowOf(uint32_t playerID) const;
    void refreshButtons();
    void resetSelectedMemberSlot() { select(0); }
    void membersUpdate();
    void removePlayerFromTileList(uint32_t playerID);

    void acceptRequestClicked();
    void declineRequestClicked();
    void kickMemberClicked();
    void leaveClanClicked();
    void inspectClicked();
    void explain(std::string text);
    void explainInspect();

    bool isLeader() const { return dataM->myProfile()->clan->clanLeaderID() == dataM->loginData->userID; }

    Ref<KrButton> btnAcceptRequest, btnDeclineRequest, btnKickMember, btnLeaveClan, btnInspect;
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
    // What the list showed at its last refresh; the profile may have moved on since.
    std::vector<Row> _rows;
    uint32_t _selectedPlayerID = 0; // 0 for none
};

namespace {
using Screen = KrScreenClanMembers;
const ScreenClass<Screen> KR_SCREEN_CLAN_MEMBERS;

constexpr int32_t MEMBERS_ROWS_MOBILE = 8;
constexpr double MEMBERS_ITEM_WIDTH_MOBILE = 743, MEMBERS_ITEM_HEIGHT_MOBILE = 33, EXTRA_ROW = 0.35;

constexpr std::string_view COLOR_ONLINE = "8FE04A"; // that of friends in the chat, light enough for the chosen row

struct Look {
    std::string_view name, kind, colour, picture, tooltip;
};
// The names build both the button's name and its operations, so they must match the members and
// handlers in the constructor. Inspect has no tooltip here because its text depends on the chosen
// row; explainInspect() picks it.
constexpr Look BUTTONS[]{{"AcceptRequest", "pictureD", "green", "interface_V", "acceptNewMember"},
                         {"DeclineRequest", "pictureC", "red", "interface_cancel", "declineRequest"},
                         {"KickMember", "pictureC", "red", "interface_clanKick", "kickMember"},
                         {"LeaveClan", "pictureC", "red", "interface_clanLeave", "leaveClan"},
                         {"Inspect", "pictureE", "", "interface_inspect", ""}};

// Makes the name of an operation from that of a button: "KickMember" and "MouseOver" give
// "kickMemberMouseOver".
std::string operationFor(std::string_view button, std::string_view end) {
    std::string name = std::string(button) + std::string(end);
    name.front() = char(std::tolower(name.front()));
    return name;
}
}

Screen::KrScreenClanMembers() {
    member("btnAcceptRequest", btnAcceptRequest);
    member("btnDeclineRequest", btnDeclineRequest);
    member("btnKickMember", btnKickMember);
    member("btnLeaveClan", btnLeaveClan);
    member("btnInspect", btnInspect);
    handler("acceptRequestClicked", &Screen::acceptRequestClicked);
    handler("declineRequestClicked", &Screen::declineRequestClicked);
    handler("kickMemberClicked", &Screen::kickMemberClicked);
    handler("leaveClanClicked", &Screen::leaveClanClicked);
    handler("inspectClicked", &Screen::inspectClicked);
    handler("inspectMouseOver", &Screen::explainInspect);
    handler("addAndRefreshMembersTileList", &Screen::addAndRefreshMembersTileList);
    handler("removePlayerFromTileList", &Screen::removePlayerFromTileList);
    handler("resetSelectedMemberSlot", &Screen::resetSelectedMemberSlot);
    handler("membersUpdate", &Screen::membersUpdate);
}
Screen::~KrScreenClanMembers() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clan");
    for (const Look& look : BUTTONS) {
        createButton("btn" + std::string(look.name), look.kind, {.colour = look.colour, .picture = look.picture});
        if (!look.tooltip.empty()) handler(operationFor(look.name, "MouseOver"), &Screen::explain, {getScreenText(look.tooltip)});
    }
    // Must exist before the list is filled, since addAndRefreshMembersTileList() hands the new
    // list to it. The buttons come earlier still, because refreshButtons() uses them without a
    // null check.
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::rowTapped}});
    refreshButtons();
    addAndRefreshMembersTileList();
}

// The list.

/// A full clan lets nobody in, and shows nobody who asks.
std::vector<Screen::Row> Screen::collectRows() const {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    std::vector<Row> rows;
    // In no clan, or before the clan's data has come, the list is simply empty.
    if (!clan.isInClan() || !clan.clanData) return rows;
    for (const auto& player : clan.clanData->members) rows.push_back({player, false});
    // With a maximum of 30, the requests are left out at 30 members and follow at 29.
    if (rows.size() >= dataM->clanSettings->clanMaxMembers) return rows;
    for (const auto& player : clan.clan_playersRequestedToJoin) {
        // A player who has just been let in may still be among the requests. Checking all rows so
        // far shows such a player once, as a member, and also drops a request that occurs twice.
        const auto isSame = [&](const Row& row) { return row.player->playerID == player->playerID; };
        if (std::ranges::none_of(rows, isSame)) rows.push_back({player, true});
    }
    return rows;
}

void Screen::addAndRefreshMembersTileList() {
    _rows = collectRows();
    // A chosen player who has left the list is forgotten before the cells are made, as their
    // backgrounds and the buttons depend on the choice.
    if (!rowOf(_selectedPlayerID)) _selectedPlayerID = 0;
    KrTileList::Items cells;
    // The place is the number of cells before this one is added, so it counts from 0 across
    // members and requests alike. The row is captured by value because _rows is replaced at the
    // next refresh.
    for (const Row& row : _rows)
        cells.push_back({row.player->playerID, [this, row, place = int32_t(cells.size())] { return createCell(row, place); }});
    // The list and its header are built once; later calls exchange just the cells.
    if (_list) {
        _fingerWheeling->refreshCells(cells);
    } else {
        const auto header = makeClanListRow<ClanMemberListHeader>(getGeneralText("levelCaps"), getGeneralText("nameCaps"),
                                                                  getGeneralText("arenaPointsCaps"), getSpecificText("rankingList_wins"),
                                                                  getGeneralText("lastOnlineCaps"));
        header->drawTexts("clanMembers_header");
        _list = make<KrTileList>();
        _list->activateExtendedMode(EXTRA_ROW, true);
        _list->initialize(cells, MEMBERS_ROWS_MOBILE, 1, MEMBERS_ITEM_WIDTH_MOBILE, MEMBERS_ITEM_HEIGHT_MOBILE,
                          {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header});
        _list->setPosition(find("mcSizer_tileList")->position());
        find<Container>("mcButtonsHolder")->addChild(_list);
        _fingerWheeling->resetTileList(_list);
    }
    refreshButtons();
}

// Runs when the list calls a cell's maker, so it reads the choice of that moment and not the one
// at the refresh. A cell made after a tap thus comes out marked correctly.
Ref<KrTileListItem> Screen::createCell(const Row& row, int32_t place) const {
    const KrClanMemberData& player = *row.player;
    ClanListRowDataForMembers data;
    data.level = player.level;
    data.name = player.name;
    data.rankIconNumber = dataM->ladderRanks->rankIconOf(player.ladderProgress);
    data.flag = player.geo;
    data.arenaPoints = player.rankedValue;
    data.wins = player.ladderWins;
    data.lastOnline = lastOnlineText(player);
    const auto shown = makeClanListRow<ClanMemberListRow>(data);
    shown->setBackground(backgroundOf(row, place));
    return shown->makeCell(player.playerID, MEMBERS_ITEM_WIDTH_MOBILE, MEMBERS_ITEM_HEIGHT_MOBILE);
}

std::string Screen::lastOnlineText(const KrClanMemberData& player) const {
    // Empty for the player's own row, and below also for somebody whose last login isn't known.
    if (player.playerID == dataM->loginData->userID) return "";
    if (player.isOnline) return coloured(COLOR_ONLINE, getSpecificText("inspectPlayer_online"));
    if (player.lastLogin.empty()) return "";
    constexpr double MINUTE = 60, HOUR = 3600, DAY = 86400;
    // The parsed date is in milliseconds; everything from here on is in seconds.
    const double login = std::floor(dataM->convertStringIntoDate(player.lastLogin) / 1000);
    const double age = Loop::current().date() / 1000 - login - dataM->serverTimeDifferece; // the device's clock may be wrong
    // Takes the largest unit that fits: 7500 seconds are under a day, so hours are used,
    // floor(7500 / 3600) = 2, and the text is "hoursAgo" with 2. Ages under a minute, and negative
    // ones from clocks that disagree, are raised to 1 and read as "minuteAgo".
    const auto [unit, name] = age < HOUR ? std::pair(MINUTE, "minute") : age < DAY ? std::pair(HOUR, "hour") : std::pair(DAY, "day");
    const auto count = int64_t(std::max(1.0, std::floor(age / unit)));
    return TextChanges::fillText(getGeneralText(name + std::string(count == 1 ? "Ago" : "sAgo")), {{"%VALUE%", std::to_string(count)}});
}

// Who is chosen.

const Screen::Row* Screen::rowOf(uint32_t playerID) const {
    const auto found = std::ranges::find_if(_rows, [=](const Row& row) { return row.player->playerID == playerID; });
    // 0 stands for nobody, so it is refused even if a row should carry it.
    return playerID > 0 && found != _rows.end() ? &*found : nullptr;
}

// The place is ignored on purpose, as it can change with the list. An ID that isn't positive
// clears the choice.
void Screen::rowTapped(int32_t, int64_t playerID) { select(playerID > 0 ? uint32_t(playerID) : 0); }

void Screen::select(uint32_t playerID) {
    // A second tap on the chosen row changes nothing; it doesn't clear the choice.
    if (playerID == _selectedPlayerID) return;
    // The new choice is stored before the repainting because backgroundOf() reads it: the former
    // row then gets its ordinary colour and the new one the mark.
    const uint32_t before = std::exchange(_selectedPlayerID, playerID);
    refreshBackground(before);
    refreshBackground(playerID);
    refreshButtons();
}

/// The chosen one is marked, whoever it is.
std::string_view Screen::backgroundOf(const Row& row, int32_t place) const {
    const uint32_t playerID = row.player->playerID;
    if (playerID == _selectedPlayerID) return ClanListRow::BACKGROUND_SELF;
    // With -1 as the selected row the menu's own test for it can't match, since places start at 0.
    // The choice was dealt with above, by ID.
    return KrScreenClanMenu::getMemberRowBackground(-1, row.isRequest, playerID, place);
}

void Screen::refreshBackground(uint32_t playerID) {
    const Row* row = rowOf(playerID);
    const auto cell = row ? _list->findTileListItemByTileListItemID(playerID) : nullptr;
    // Uses the cell's own number as its place, so the alternating colours stay as they were.
    if (cell) dynamic_cast<ClanListRow&>(TextRow::of(*cell)).setBackground(backgroundOf(*row, cell->tileID));
}

void Screen::refreshButtons() {
    const Row* row = rowOf(_selectedPlayerID);
    // Just the leader decides, and just about somebody chosen. Requests can be accepted or
    // declined, members can be kicked, and the leader's own row offers neither. Inspecting is open
    // to everyone once a row is chosen.
    const bool isDecider = row && isLeader();
    btnAcceptRequest->setVisible(isDecider && row->isRequest);
    btnDeclineRequest->setVisible(isDecider && row->isRequest);
    btnKickMember->setVisible(isDecider && !row->isRequest && _selectedPlayerID != dataM->loginData->userID);
    btnInspect->setVisible(row);
}

// Clears the choice even if the player is still listed, unlike a plain refresh.
void Screen::membersUpdate() {
    _selectedPlayerID = 0;
    addAndRefreshMembersTileList();
}

// Takes the player from the view alone: the rows are collected from the profile again, so whoever
// still stands there comes back.
void Screen::removePlayerFromTileList(uint32_t playerID) {
    if (playerID == _selectedPlayerID) select(0);
    addAndRefreshMembersTileList();
}

// What can be done.

void Screen::acceptRequestClicked() {
    // Copied first, because removePlayerFromTileList() resets _selectedPlayerID; the request sent
    // afterwards would otherwise carry 0.
    const uint32_t playerID = _selectedPlayerID;
    // The request vanishes without waiting for the answer. The player isn't added to the members
    // here, so until new data comes the row is gone altogether.
    std::erase_if(dataM->myProfile()->clan->clan_playersRequestedToJoin, [=](const auto& player) { return player->playerID == playerID; });
    removePlayerFromTileList(playerID);
    remoteM->socketM->clans->clan_acceptNewMember(playerID);
    screensM->screenConfirmation()->displayWaiting();
}

void Screen::declineRequestClicked() {
    const uint32_t playerID = _selectedPlayerID;
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->clans->clan_declineRequest(playerID);
    // As with accepting, the profile is changed before the list is rebuilt, or the request would
    // show again.
    std::erase_if(dataM->myProfile()->clan->clan_playersRequestedToJoin, [=](const auto& player) { return player->playerID == playerID; });
    removePlayerFromTileList(playerID);
}

void Screen::kickMemberClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("tryToKickMember", _selectedPlayerID); }
void Screen::leaveClanClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("tryToLeaveClan"); }
// The menu looks the player up among both members and requests and opens the screen.
void Screen::inspectClicked() { screensM->tell(SCR_CLAN_MENU, "inspectPlayer", _selectedPlayerID); }

void Screen::explain(std::string text) { tooltip->showToolTip("regularText", text); }
void Screen::explainInspect() {
    // Falls back to the text for members when nobody is chosen.
    const Row* row = rowOf(_selectedPlayerID);
    explain(getScreenText(row && row->isRequest ? "inspectPlayer" : "inspectMember"));
}
