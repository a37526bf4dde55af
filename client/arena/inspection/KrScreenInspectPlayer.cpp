/*
 * Holds the inspection screen together: the header, the walk along the ranking list and four tabs,
 * of which one is shown. inspect() writes who is looked at into the shared notes, refreshes header
 * and walk, then opens a tab. A tab fills the stage from the notes or calls waitForServer(), which
 * blocks the buttons until waitingEnded() or the time limit. Every change of tab goes through
 * showTab(), which first clears what the last one left: list, messages, timer and sand clock. Tabs
 * draw through the helpers here and keep no list of their own.
 */
#include "client/arena/inspection/KrScreenInspectPlayer.h"

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/inspection/InspectedAchievements.h"
#include "client/arena/inspection/InspectedClan.h"
#include "client/arena/inspection/InspectedMechs.h"
#include "client/arena/inspection/InspectedReplays.h"
#include "client/arena/inspection/InspectionHeader.h"
#include "client/arena/inspection/RankingWalk.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "runtime/display/Graphics.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Timer.h"

namespace {
using Screen = KrScreenInspectPlayer;
const ScreenClass<Screen> KR_SCREEN_INSPECT_PLAYER;

constexpr double LIST_WIDTH = 482, SECONDS_FOR_ANSWER = 15;
struct TabLook {
    std::string_view name, button, picture;
};
// This order is also that of _tabs, of the contents moved in by the constructor and of the
// captions in initialize(). enableNavigation() relies on it too, with replays at 1 and clan at 3.
constexpr TabLook TABS[]{{"mechs", "btnMechs", "interface_mech"},
                         {"replays", "btnReplays", "interface_replays"},
                         {"achievements", "btnAchievements", "interface_achievements"},
                         {"clan", "btnClan", "interface_clan"}};
}

InspectionTab::InspectionTab(KrScreenInspectPlayer& screen) : ScreenSubject(screen, "inspectPlayer"), inspection(screen) {}
InspectionNotes& InspectionTab::notes() const { return *dataM->inspectionNotes; }

// The tabs are first made under their own types, because the operations below need methods that
// InspectionTab doesn't have. Moving the pointers into _tabs at the end leaves the objects where
// they are, so the operations stay bound to them.
KrScreenInspectPlayer::KrScreenInspectPlayer()
    : header(std::make_unique<InspectionHeader>(*this)), walk(std::make_unique<RankingWalk>(*this)) {
    auto mechs = std::make_unique<InspectedMechs>(*this);
    auto replays = std::make_unique<InspectedReplays>(*this);
    auto achievements = std::make_unique<InspectedAchievements>(*this);
    auto clan = std::make_unique<InspectedClan>(*this);

    // These names must match the ones passed to createButton() in initialize().
    member("btnBack", btnBack);
    member("btnUp", btnUp);
    member("btnDown", btnDown);
    for (size_t i = 0; i < _tabs.size(); ++i) member(std::string(TABS[i].button), _tabs[i].button);
    member("btnPreviousMech", mechs->btnPreviousMech);
    member("btnNextMech", mechs->btnNextMech);

    // The two values belong to the last two parameters, tab and allowReplays. An empty tab leads
    // to the mechs.
    handler("refreshScreen", &Screen::inspect, {"", true});
    handler("refreshScreenWithLastData", &Screen::refreshScreenWithLastData);
    handler("backClicked", &Screen::backClicked);
    handler("mechsClicked", &Screen::mechsClicked);
    handler("replaysClicked", &Screen::replaysClicked);
    handler("achievementsClicked", &Screen::achievementsClicked);
    handler("clanClicked", &Screen::clanClicked);
    operation("upClicked", *walk, &RankingWalk::upClicked);
    operation("downClicked", *walk, &RankingWalk::downClicked);
    operation("playerMedalsTooltipMouseOverSub", *header, &InspectionHeader::explainMedals);
    operation("clanMedalsTooltipMouseOverSub", *clan, &InspectedClan::explainMedals);
    operation("previousMechClicked", *mechs, &InspectedMechs::previousMechClicked);
    operation("nextMechClicked", *mechs, &InspectedMechs::nextMechClicked);
    // From here on the names are called when answers come in, for instance by the message
    // handlers. A name changed here must be changed there as well.
    operation("mechsLoaded", *mechs, &InspectedMechs::mechsLoaded);
    operation("gotOnlinePlayerReplays", *replays, &InspectedReplays::gotOnlinePlayerReplays);
    operation("displayAchievements", *achievements, &InspectedAchievements::displayAchievements);
    operation("achievementsNotAvailable", *achievements, &InspectedAchievements::achievementsNotAvailable);
    operation("displayClan", *clan, &InspectedClan::displayClan);
    operation("clanNotAvailable", *clan, &InspectedClan::clanNotAvailable);
    operation("playerGeneralDataLoaded", *clan, &InspectedClan::playerGeneralDataLoaded);

    _tabs[0].content = std::move(mechs);
    _tabs[1].content = std::move(replays);
    _tabs[2].content = std::move(achievements);
    _tabs[3].content = std::move(clan);
}
KrScreenInspectPlayer::~KrScreenInspectPlayer() = default;

void KrScreenInspectPlayer::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("inspectPlayer");
    createButton("btnBack", "pictureE", {.colour = "red", .picture = "interface_cancel"});
    createButton("btnUp", "pictureE", {.picture = "interface_arrowUp"});
    createButton("btnDown", "pictureE", {.picture = "interface_arrowDown"});
    createButton("btnPreviousMech", "arrowLeft", {});
    createButton("btnNextMech", "arrowRight", {});
    // In the order of TABS, as both are read with the same index below.
    const std::string captions[]{getScreenText("mechs"), getSpecificText("menu_replays"), getSpecificText("menu_achievements"),
                                 getScreenText("clan")};
    for (size_t i = 0; i < _tabs.size(); ++i) {
        createButton(TABS[i].button, "overPlate", {.caption = captions[i], .picture = TABS[i].picture});
        handler(std::string(TABS[i].name) + "MouseOver", &Screen::explain, {captions[i]}); // buttons say it, too, where there is room
    }
    handler("previousMechButtonMouseOver", &Screen::explain, {getGeneralText("previousMech")});
    handler("nextMechButtonMouseOver", &Screen::explain, {getGeneralText("nextMech")});

    // Taps pass through the clock to what lies beneath it.
    mcSandClock.setTakesInput(false);
    // It starts without a list; showList() hands it the current one and clearStage() takes it away
    // again.
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, &mcFingerWheeling, {.click = {this, &Screen::rowTapped}});
}

void KrScreenInspectPlayer::inspect(uint32_t playerID, bool outsideRankingList, std::string name, uint32_t level, uint32_t ladderProgress,
                                    uint32_t clanID, std::string tab, bool allowReplays) {
    // What is known is forgotten first, so that the tab opened at the end finds nothing and asks
    // the server. The notes are then filled before header, walk and tab, which all read them.
    InspectionNotes& notes = *dataM->inspectionNotes;
    // One's own mechs and clan change, and one sees that they do.
    if (playerID == dataM->loginData->userID) notes.forgetFetched(playerID);
    // Compared by clan, not by player, so a fellow member's visit fetches the clan afresh too.
    if (clanID == dataM->myProfile()->clan->clanID) notes.forgetClan(clanID);
    // Another player must not inherit the choice of mech. ID 1 remains in force if he turns out to
    // have no complete mech.
    if (playerID != notes.inspectPlayer_playerID) {
        notes.inspectPlayer_activeMechIDs.clear();
        notes.inspectPlayer_currentMechSlot = 0;
        notes.inspectPlayer_currentMechID = 1;
    }
    notes.inspectPlayer_playerID = playerID;
    notes.inspectPlayer_outsideRankingList = outsideRankingList;
    notes.inspectPlayer_name = std::move(name);
    notes.inspectPlayer_level = level;
    notes.inspectPlayer_ladderProgress = ladderProgress;
    // Kept in the screen as well, where enableNavigation() decides by it whether the clan's tab
    // can be opened.
    notes.inspectPlayer_clanID = currentPlayerClanID = clanID;
    _allowViewReplays = allowReplays;
    dataM->createProfile(KrDataManager::INSPECT_PLAYER_ID, "", 0);
    header->refresh();
    walk->refresh();
    // Comes last, because it sets the up and down buttons from the walk just refreshed.
    showTab(tab.empty() ? "mechs" : tab);
}

// Opens the replays again for the player last looked at. The values are passed as copies, so
// inspect() can overwrite the very notes they come from.
void KrScreenInspectPlayer::refreshScreenWithLastData() {
    const InspectionNotes& notes = *dataM->inspectionNotes;
    inspect(notes.inspectPlayer_playerID, notes.inspectPlayer_outsideRankingList, notes.inspectPlayer_name, notes.inspectPlayer_level,
            notes.inspectPlayer_ladderProgress, notes.inspectPlayer_clanID, "replays");
}

/// What has come stays; what hasn't is asked for again.
void KrScreenInspectPlayer::newPlayerData() {
    // The flag is up while an answer is awaited and after the time limit has passed. The tab's
    // name is copied because showTab() replaces the note it is read from.
    if (_lacksAnswer) showTab(std::string(dataM->inspectionNotes->inspectPlayer_selectedTab));
}

void KrScreenInspectPlayer::onEnterFrameTrigger() {
    if (!isOnDisplay()) return;
    header->step();
    currentTab().content->step();
}

void KrScreenInspectPlayer::notifyRemoved() {
    // Also cancels the timer, so noAnswerCame() doesn't reach a screen that has gone.
    clearStage();
    _fingerWheeling->removeMouseListeners();
    KrBaseScreen::notifyRemoved();
}

// Tabs.

KrScreenInspectPlayer::Tab& KrScreenInspectPlayer::currentTab() {
    const auto tab = std::ranges::find(TABS, dataM->inspectionNotes->inspectPlayer_selectedTab, &TabLook::name);
    // A name that isn't in TABS, such as an empty one, falls back to the first tab.
    return _tabs.at(tab == std::end(TABS) ? 0 : size_t(tab - TABS));
}

// Answers can come after the player has moved on. The tabs ask this before they touch the stage,
// so that a late one doesn't draw over another tab or player.
bool KrScreenInspectPlayer::isShown(std::string_view tab, uint32_t playerID) const {
    const InspectionNotes& notes = *dataM->inspectionNotes;
    return isOnDisplay() && notes.inspectPlayer_selectedTab == tab && notes.inspectPlayer_playerID == playerID;
}

void KrScreenInspectPlayer::tabClicked(std::string_view name) {
    // A tap on the open tab does nothing; it neither rebuilds the list nor sends another request.
    if (name != dataM->inspectionNotes->inspectPlayer_selectedTab) showTab(name);
}

void KrScreenInspectPlayer::showTab(std::string_view name) {
    InspectionNotes& notes = *dataM->inspectionNotes;
    clearStage();
    // The new name must be noted before currentTab() is called, which looks the tab up by it.
    notes.inspectPlayer_lastTab = std::exchange(notes.inspectPlayer_selectedTab, name);
    Tab& tab = currentTab();
    mcButtonMarker.setPosition(tab.button->position());
    // Must come before show(): if the tab has to ask the server, it disables these buttons, and
    // enabling them afterwards would undo that.
    enableNavigation();
    tab.content->show();
}

void KrScreenInspectPlayer::clearStage() {
    // Every tab is hidden, not just the current one, so this doesn't depend on which tab the notes
    // name at the moment.
    for (const Tab& tab : _tabs) tab.content->hide();
    cancel(std::exchange(_endOfWaiting, 0));
    _lacksAnswer = false;
    // The wheeling lets go of the list before the list is removed.
    _fingerWheeling->resetTileList({});
    if (const auto list = std::exchange(generalTileList, nullptr)) list->removeMe();
    textBackground.stopAt("empty");
    mcSandClock.stopAt("animOff");
    for (const char* name : {"txtInfo", "txtClanMedals", "txtNoReplays"}) find(name)->setVisible(false);
}

void KrScreenInspectPlayer::write(TextField& field, std::string_view text) {
    // Plain text is escaped, so a name with a character like < is shown as written. showMessage()
    // and showInfo() take markup as it is; their callers must escape what players have typed.
    updateTextAndFormat(field, escapeMarkup(text), SIZE_KEEP_CURRENT, false, true);
}

void KrScreenInspectPlayer::writeName(TextField& field, std::string_view name) { updateTextInBox(field, escapeMarkup(name)); }

void KrScreenInspectPlayer::showMessage(std::string_view text) {
    updateTextAndFormat(txtNoReplays, text);
    txtNoReplays.setVisible(true);
}

void KrScreenInspectPlayer::showInfo(const char* sizer, std::string_view markup) {
    // The named sizer gives place and size, so tabs can put the one shared text field where they
    // need it.
    const Node& place = *find(sizer);
    TextField& txtInfo = child("txtInfo");
    txtInfo.setPosition(place.position());
    txtInfo.setSize(place.width(), place.height());
    updateTextAndFormat(txtInfo, markup, SIZE_KEEP_CURRENT, true, true);
    txtInfo.setVisible(true);
}

// Waiting.

void KrScreenInspectPlayer::waitForServer(bool withSandClock) {
    // No tab, neighbour or way back can be chosen while an answer is awaited. Whoever calls this
    // must be sure that the wait ends through waitingEnded(), clearStage() or the timer.
    for (const Tab& tab : _tabs) tab.button->disableMe();
    for (KrButton* button : {btnBack.get(), btnUp.get(), btnDown.get()}) button->disableMe();
    if (withSandClock) mcSandClock.stopAt("animOn");
    _lacksAnswer = true;
    // An earlier timer would otherwise cut the new wait short.
    cancel(_endOfWaiting);
    _endOfWaiting = after(SECONDS_FOR_ANSWER, this, &Screen::noAnswerCame);
}

// Called by a tab when its answer has come, before it shows itself again. Buttons are then allowed
// anew by the current rules, not simply all switched on.
void KrScreenInspectPlayer::waitingEnded() {
    cancel(std::exchange(_endOfWaiting, 0));
    _lacksAnswer = false;
    mcSandClock.stopAt("animOff");
    enableNavigation();
}

void KrScreenInspectPlayer::noAnswerCame() {
    waitingEnded();
    // waitingEnded() has just cleared the flag. It is raised again because the data is still
    // lacking, so newPlayerData() will ask once more.
    _lacksAnswer = true;
    showMessage(getScreenText("noData"));
}

void KrScreenInspectPlayer::enableNavigation() {
    btnBack->enableMe();
    for (const Tab& tab : _tabs) tab.button->enableMe();
    // All tabs were enabled just above; these two lines take back the ones that lead nowhere.
    if (!_allowViewReplays) _tabs[1].button->disableMe();
    // There is nothing to open for a player without a clan, and one's own clan isn't inspected
    // here.
    if (currentPlayerClanID == 0 || currentPlayerClanID == dataM->myProfile()->clan->clanID) _tabs[3].button->disableMe();
    // An ID of 0 means that the walk has no neighbour on that side.
    walk->getNextPlayerID() ? btnUp->enableMe() : btnUp->disableMe();
    walk->getPreviousPlayerID() ? btnDown->enableMe() : btnDown->disableMe();
}

// The list of the tab.

KrTileList::Item KrScreenInspectPlayer::rowOf(int64_t id, double height, std::function<Ref<Clip>()> makeRow) {
    // Everything is captured by value, because the list makes its cells after the caller's
    // arguments are gone.
    return {id, [=] {
                const auto frame = make<Clip>(); // what stands out of the row doesn't count
                frame->graphics().fill(0, 0).rect(0, 0, LIST_WIDTH, height);
                const auto item = make<KrItem>();
                // The item gets the frame while it is still a bare rectangle of the row's size;
                // the row is added only afterwards, so parts that stick out don't change that
                // size.
                item->initialize(id, LIST_WIDTH, height, frame);
                frame->addChild(makeRow());
                const auto cell = make<KrTileListItem>();
                cell->initialize(LIST_WIDTH, height, item);
                return cell;
            }};
}

void KrScreenInspectPlayer::showList(const KrTileList::Items& rows, const ListLook& look) {
    // A tab may call this without a clearStage() before it, and the old list would then stay
    // beneath the new one.
    if (generalTileList) generalTileList->removeMe();
    generalTileList = make<KrTileList>();
    generalTileList->activateExtendedMode(look.extraRow, true);
    generalTileList->initialize(rows, look.rows, 1, LIST_WIDTH, look.rowHeight,
                                {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = look.header});
    generalTileList->setPosition(mcSizer_tileList.x() + look.offset.x, mcSizer_tileList.y() + look.offset.y);
    // An empty list is neither shown nor wheeled, which leaves room for the tab's message.
    generalTileList->setVisible(!rows.empty());
    mcButtonsHolder.addChild(generalTileList);
    _fingerWheeling->resetTileList(rows.empty() ? nullptr : generalTileList);
}

void KrScreenInspectPlayer::rowTapped(int32_t tileID, int64_t id) {
    // A negative number stands for no row. The ID is the one given to rowOf(), and its meaning
    // depends on the tab: a replay for one, a player for another.
    if (tileID >= 0) currentTab().content->rowTapped(id);
}

// What a resting finger is told.

void KrScreenInspectPlayer::explain(std::string text) { tooltip->showToolTip("regularText", text); }
