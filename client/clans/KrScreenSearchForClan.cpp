/*
 * Lists clans that a player without one may join, and sends the request to the server. The rows
 * come from one of two sources, chosen by _showsFound: the clans around the player's ladder
 * progress, which the data manager holds, or a search's results in _found. getRankingListSuccess
 * turns the source into _shown and gives the list cells that createRow builds when they are
 * needed. A tap goes to clanTapped, which checks the rank and asks the player; clanSelected sends
 * the request. The first refresh makes the buttons, and the list is made when clans first arrive.
 */
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/arena/RankingRows.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"

/// Where a player without a clan finds one, among those of players as good as oneself or by its name, and asks to be let in.
class KrScreenSearchForClan final : public KrBaseScreen {
public:
    KrScreenSearchForClan();
    ~KrScreenSearchForClan() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override;
    void notifyRemoved() override;

private:
    using Clan = KrClanRankingListData;
    /// A row of the list. A search may find thousands, so what it finds is read when it is seen.
    struct Row {
        // -1 for the clan that the player has asked, 0 for others found by a search, otherwise the
        // place in the ranking. The type is signed and wider than a rank, so -1 sorts before them
        // all.
        int64_t rank;
        uint32_t clanID;
        Ref<Clan> clan; // none for what was found
        Value found;
    };

    void setUp();
    void setTexts() override;
    void clansAroundMyLadderProgressLoaded();
    void searchForClansSuccess(const Value& clans);
    // Looks at the source, before full clans are left out: the list can be without rows although
    // this gives false.
    bool isEmpty() const { return _showsFound ? _found.empty() : dataM->ladderRanks->clansAroundMyLadderProgress.isEmpty(); }
    Ref<Clan> findClan(uint32_t clanID) const;

    // The reason is not used; whatever it says, the rows are built anew.
    void getRankingListSuccess(std::string_view reason = "");
    Ref<KrTileListItem> createRow(size_t place) const;
    void setBackground(uint32_t clanID, std::string_view label);
    bool isPending(uint32_t clanID) const { return clanID == dataM->myProfile()->clan->clan_tryingToJoinClanID; }

    void clanTapped(int32_t place, int64_t clanID);
    std::string getClanName(int64_t clanID) const;
    void clanSelected(int64_t clanID); ///< the player wants to join it
    // Building the rows reads clan_tryingToJoinClanID again. Nothing here clears it, so it has to
    // be up to date before this is called.
    void requestToJoinDeclined() { getRankingListSuccess(); }
    void removeClan(uint32_t clanID);

    void clanSearchClicked();
    void clanCreateClicked();
    void createClanNotEnoughGoldOKClicked();
    void leave(bool toClan);
    void btnBackClicked() { leave(false); }

    Ref<KrButton> btnClanSearch, btnClanCreate, btnBack;
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
    bool _showsFound = false;         // what a search has found, not the clans around the player
    std::map<uint32_t, Value> _found; // by clan
    std::vector<Row> _shown;          // those with room, as the list has them
};

namespace {
using Screen = KrScreenSearchForClan;
const ScreenClass<Screen> KR_SCREEN_SEARCH_FOR_CLAN;

constexpr int32_t ROWS = 6;
// Takes the place counted from 1: the first row gets REGULAR2, the second REGULAR1, and so on in
// turn.
std::string_view striped(uint32_t count) { return count % 2 == 0 ? ClanListRow::BACKGROUND_REGULAR1 : ClanListRow::BACKGROUND_REGULAR2; }
}

Screen::KrScreenSearchForClan() {
    member("btnClanSearch", btnClanSearch);
    member("btnClanCreate", btnClanCreate);
    member("btnBack", btnBack);
    // These names are how other code reaches the methods, so a name cannot be changed here alone.
    handler("clansAroundMyLadderProgressLoaded", &Screen::clansAroundMyLadderProgressLoaded);
    handler("getRankingListSuccess", &Screen::getRankingListSuccess, {""});
    handler("searchForClansSuccess", &Screen::searchForClansSuccess);
    handler("getClanName", &Screen::getClanName);
    handler("clanSelected", &Screen::clanSelected);
    handler("requestToJoinDeclined", &Screen::requestToJoinDeclined);
    handler("removeClan", &Screen::removeClan);
    handler("clanSearchClicked", &Screen::clanSearchClicked);
    handler("clanCreateClicked", &Screen::clanCreateClicked);
    handler("createClanNotEnoughGoldOKClicked", &Screen::createClanNotEnoughGoldOKClicked);
    handler("backClicked", &Screen::leave, {false});
}
Screen::~KrScreenSearchForClan() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("rankingList");
}

void Screen::refreshScreen() {
    // btnBack is empty until setUp has run, which marks the first refresh. setTexts uses the
    // buttons made there, so they have to exist before the texts are written.
    if (!btnBack) setUp();
    languageUpdate();
    // With no clans at hand a waiting notice is shown and the server is asked;
    // clansAroundMyLadderProgressLoaded goes on from there. Clans already held are shown at once.
    if (dataM->ladderRanks->clansAroundMyLadderProgress.isEmpty()) {
        screensM->screenConfirmation()->displayWaiting();
        remoteM->socketM->clans->clan_getClansAroundMyLadderProgress();
    } else {
        clansAroundMyLadderProgressLoaded();
    }
}

/// After a login, which may have brought a clan.
void Screen::newPlayerData() {
    if (dataM->myProfile()->clan->isInClan()) return leave(true);
    // With clans to show it is enough to build the rows anew: a search's results stay, and a
    // changed request is picked up. Otherwise the screen starts over with the clans around the
    // player.
    if (_list && !isEmpty()) return getRankingListSuccess();
    refreshScreen();
}

void Screen::setUp() {
    createButton("btnClanSearch", "regular", {.colour = "blue"});
    createButton("btnClanCreate", "regular", {.colour = "orange"});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &Screen::btnBackClicked}});
    _fingerWheeling = make<KrFingerWheeling>();
    // There is no list yet; getRankingListSuccess hands it over with resetTileList once it is
    // made.
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::clanTapped}});
}

void Screen::setTexts() {
    updateTextAndFormat(child("txtTitle"), getScreenText("clans"));
    btnClanSearch->setButtonName(getScreenText("clanSearch"));
    btnClanCreate->setButtonName(getScreenText("clanCreate"));
}

void Screen::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    dataM->inspectionNotes->playersGeneralData.clear();
    screensM->tellIfOpened(SCR_CLAN_CREATE, "backClicked"); // it lies over this one
}

// The clans.

void Screen::clansAroundMyLadderProgressLoaded() {
    // Has to be set before the rows are built, as getRankingListSuccess and findClan choose their
    // source by it.
    _showsFound = false;
    screensM->screenConfirmation()->displayQuestionOrNotification("createOrJoinAClan");
    getRankingListSuccess();
}

void Screen::searchForClansSuccess(const Value& clans) {
    // The search is asked for in the confirmation screen, see clanSearchClicked, so that one is
    // closed when the results come.
    screensM->removeScreen(SCR_CONFIRMATION);
    _showsFound = true;
    _found.clear();
    // A clan that comes twice is kept once, with its later entry.
    for (const Value& clan : clans.items()) _found[clan["clanID"].toUint()] = clan;
    getRankingListSuccess();
}

/// The clan that the player has asked comes first. Full ones take nobody.
void Screen::getRankingListSuccess(std::string_view) {
    _shown.clear();
    const uint32_t most = dataM->clanSettings->clanMaxMembers, pendingID = dataM->myProfile()->clan->clan_tryingToJoinClanID;
    // With a limit of 50, a clan of 49 is listed and one of 50 is not, even if it is the one the
    // player has asked.
    const auto add = [&](uint32_t clanID, uint32_t rank, uint32_t members, const Ref<Clan>& clan, const Value& found) {
        if (members < most) _shown.push_back({clanID == pendingID ? -1 : int64_t(rank), clanID, clan, found});
    };
    if (_showsFound) {
        for (const auto& [clanID, found] : _found) add(clanID, 0, found["members"].toUint(), {}, found);
    } else {
        for (const auto& [clanID, clan] : dataM->ladderRanks->clansAroundMyLadderProgress) add(clanID, clan->rank, clan->members, clan, {});
    }
    // Stable, so equal ranks keep the order in which they were added. Found clans share rank 0 and
    // thus stay in the order of their IDs, behind the asked one.
    std::ranges::stable_sort(_shown, {}, &Row::rank);
    KrTileList::Items rows;
    rows.reserve(_shown.size());
    // place is taken before the row is added, so it is the index of the same clan in _shown.
    // createRow looks there only later; _shown may therefore change only together with the cells,
    // as it does in this method.
    for (const Row& shown : _shown) rows.push_back({shown.clanID, [this, place = rows.size()] { return createRow(place); }});

    if (_list) {
        // The list itself is kept and only its cells are exchanged. It goes back to the top, where
        // the asked clan is.
        _fingerWheeling->replaceCells(rows);
        return _list->jumpToRow(0, false);
    }
    const auto header = TextRow::make("mcClanSearchHeader");
    header->write("txtName", getGeneralText("nameCaps"));
    header->write("txtMembers", getScreenText("members"));
    header->write("txtWins", getScreenText("wins"));
    header->write("txtArenaPoints", getGeneralText("arenaPointsCaps"));
    header->drawTexts("searchForClan_header");
    _list = make<KrTileList>();
    _list->initialize(rows, ROWS, 1, RANKING_ROW_WIDTH, CLAN_ROW_HEIGHT,
                      {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header});
    _list->setPosition(find("mcSizer_tileList")->position());
    find<Container>("mcMainHolder")->addChild(_list);
    _fingerWheeling->resetTileList(_list);
}

Ref<KrClanRankingListData> Screen::findClan(uint32_t clanID) const {
    if (!_showsFound) return dataM->ladderRanks->clansAroundMyLadderProgress[clanID];
    const auto found = _found.find(clanID);
    // A clan that is not among the results gives an empty Ref, which getClanName turns into an
    // empty name.
    if (found == _found.end()) return {};
    const auto clan = Clan::read(found->second);
    clan->rank = 0; // no place in the ranking
    return clan;
}

Ref<KrTileListItem> Screen::createRow(size_t place) const {
    const Row& shown = _shown[place];
    // A clan read from a search result belongs to nobody else, so this Ref keeps it alive while
    // clan refers to it.
    const Ref<Clan> held = shown.clan ? shown.clan : Clan::read(shown.found);
    const Clan& clan = *held;
    const auto row = TextRow::make("mcClanSearchRow");
    const bool isAsked = isPending(clan.clanID);
    // In the asked clan's row the numbers make way for the waiting text, and the clock takes the
    // arrow's place.
    const auto unlessAsked = [=](const std::string& text) { return isAsked ? "" : text; };
    row->writeName("txtName", clan.clanName);
    row->writeName("txtLeaderName",
                   clan.leaderName.empty() ? "" : TextChanges::replaceStringInText(getScreenText("clanLeader"), "%NAME%", clan.leaderName));
    row->write("txtWaitingForApproval", isAsked ? getScreenText("waitingForApproval") : "");
    row->write("txtMembers", unlessAsked(std::to_string(clan.members) + " / " + std::to_string(dataM->clanSettings->clanMaxMembers)));
    row->write("txtWins", unlessAsked(TextUtils::getNumberWithComma(clan.ladderWins)));
    row->write("txtArenaPoints", unlessAsked(TextUtils::getNumberWithComma(clan.arenaPoints)));
    row->find("mcArrow")->setVisible(!isAsked);
    row->find("mcClock")->setVisible(isAsked);
    row->addPicture("mcSizer_rank", makeLadderRankIcon(clan.ladderProgress));
    // clanTapped works out the stripe in the same way, from place + 1; the two must agree, or a
    // restored row would break the pattern.
    row->find<Clip>("mcBackground")->stopAt(isAsked ? ClanListRow::BACKGROUND_ONLINE : striped(uint32_t(place + 1)));
    return row->makeCell(clan.clanID, RANKING_ROW_WIDTH, CLAN_ROW_HEIGHT);
}

void Screen::setBackground(uint32_t clanID, std::string_view label) {
    // A row that has no cell at the moment is passed over; createRow picks its ground when it is
    // built.
    if (const auto cell = _list->findTileListItemByTileListItemID(clanID)) TextRow::of(*cell).find<Clip>("mcBackground")->stopAt(label);
}

// Asking to be let in.

void Screen::clanTapped(int32_t place, int64_t tapped) {
    if (place < 0) return;
    soundM->createSound("buttonClick");
    const auto clanID = uint32_t(tapped);
    const auto clan = findClan(clanID);
    const LadderRanks& ranks = *dataM->ladderRanks;
    // Rank 1 is the best, so a smaller number demands more: if 5 is required, a player of rank 8
    // is refused, and one of rank 5 or 3 may go on.
    if (clan->requiredRankToJoin < ranks.getLadderRankByProgress(dataM->myProfile()->ladderProgress))
        return screensM->screenConfirmation()->displayQuestionOrNotification("clanRequiredRankToJoinTooHigh", clan->requiredRankToJoin);
    const uint32_t pendingID = dataM->myProfile()->clan->clan_tryingToJoinClanID;
    // An ID of 0 means that no clan has been asked, and a negative place that it has no row. Place
    // 3 gives striped(4), which is REGULAR1, as in createRow.
    if (const int32_t pendingPlace = _list->findTileIDByTileListItemID(pendingID); pendingID > 0 && pendingPlace >= 0)
        setBackground(pendingID, striped(uint32_t(pendingPlace + 1)));
    // This clan has been asked already, so the question is not put again.
    if (clanID == pendingID) return;
    if (!ranks.clansRankingList.has(clanID)) dataM->ladderRanks->clansRankingList.set(clanID, clan); // where notices find its name
    // Nothing is sent yet: the request goes out in clanSelected.
    screensM->screenConfirmation()->displayQuestionOrNotification("doYouWantToJoinThisClan", clanID);
}

std::string Screen::getClanName(int64_t clanID) const {
    const auto clan = findClan(uint32_t(clanID));
    return clan ? clan->clanName : "";
}

void Screen::clanSelected(int64_t clanID) {
    remoteM->socketM->clans->clan_requestToJoin(uint32_t(clanID));
    // Only the ground changes here. The waiting text and the clock come when the rows are next
    // built with this clan in clan_tryingToJoinClanID.
    setBackground(uint32_t(clanID), ClanListRow::BACKGROUND_ONLINE);
}

void Screen::removeClan(uint32_t clanID) {
    // The clan may be in either source, so it is taken out of both; otherwise it would come back
    // when the list changes from one to the other.
    _found.erase(clanID);
    dataM->ladderRanks->clansAroundMyLadderProgress.remove(clanID);
    getRankingListSuccess();
}

// The ways on.

void Screen::clanSearchClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("clanSearch"); }
void Screen::clanCreateClicked() { screensM->openRefreshed(SCR_CLAN_CREATE); }

void Screen::createClanNotEnoughGoldOKClicked() {
    // The screen for creating a clan is told to go back, if it is open, before the gold packages
    // are shown.
    screensM->tellIfOpened(SCR_CLAN_CREATE, "backClicked");
    KrShopManager::gi()->showGoldPackages("clanCreate");
}

void Screen::leave(bool toClan) {
    const auto hub = screensM->screenTransitionsManager();
    // The back button and backClicked pass false and lead to the main menu; newPlayerData passes
    // true when the player turns out to be in a clan.
    toClan ? hub->communityClanClicked() : hub->mainMenu();
}
