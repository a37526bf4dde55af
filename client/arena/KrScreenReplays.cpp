/*
 * Lists the player's replays, shows the mechs and the code of the selected one and plays it.
 * refreshScreen clears the selection, then either shows the replays at hand or asks the server and
 * waits for replaysLoadedSuccess; both ways end in refreshReplaysTileList, which builds the rows
 * and selects one. The selection is kept twice, as a tile for the row's background and as a replay
 * ID for playing, and select sets the two together. loadReplay changes the ID alone and then plays
 * like the button.
 */
#include "client/arena/KrScreenReplays.h"

#include "client/account/LoginData.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/ReplayMechs.h"
#include "client/battle/BattleState.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/TextRow.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/sound/KrSoundManager.h"

namespace {
using Screen = KrScreenReplays;
const ScreenClass<Screen> KR_SCREEN_REPLAYS;

constexpr int32_t ROWS = 11;
constexpr double ROW_WIDTH = 425, ROW_HEIGHT = 32, EXTRA_ROW = 0.35;
constexpr double MECH_SIZE = 0.45;

std::string_view stripe(int32_t tileID) { return tileID % 2 == 0 ? "regular1" : "regular2"; }
}

Screen::KrScreenReplays() : _mechs(make<ReplayMechs>(*find<Container>("mcMechsHolder"), MECH_SIZE)) {
    handler("replaysLoadedSuccess", &Screen::replaysLoadedSuccess);
    handler("loadReplay", &Screen::loadReplay);
    handler("playClicked", &Screen::playClicked);
    handler("backClicked", &Screen::backClicked);
}
Screen::~KrScreenReplays() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("replays");
}

// The selection is cleared before the list is refreshed, so that refreshReplaysTileList starts at
// the first row. Once replays_loaded is set the server isn't asked again; until then the play
// button stays shut behind the waiting dialog.
void Screen::refreshScreen() {
    if (!_fingerWheeling) setUp();
    languageUpdate();
    _mechs->remove();
    find<Clip>("mcStage")->stopAt(int(dataM->battleState->battle_backgroundID)); // where the next battle takes place
    updateTextAndFormat(child("txtReplayCodeTitle"), "");
    updateTextAndFormat(child("txtReplayCode"), "");
    _selectedReplayID = 0;
    _selectedTileID = -1;
    if (dataM->screenNotes->replays_loaded) return refreshReplaysTileList();
    btnPlay.disableMe();
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->players->lobby_getPlayerReplays(dataM->loginData->userID);
}

// With a row selected nothing happens, because refreshScreen would drop the player's choice.
void Screen::newPlayerData() {
    if (_selectedTileID < 0) refreshScreen();
}

void Screen::setUp() {
    btnPlay.on(HIT, this, &Screen::playClicked);
    btnBack.on(HIT, this, &Screen::backClicked);
    btnLoadReplayByCode.on(HIT, this, &Screen::loadByCodeClicked);
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::rowTapped}});
}

void Screen::setTexts() {
    TextField& title = child("txtTitle");
    updateTextAndFormat(title, getScreenText("title"));
    screensM->screenBitmaps->createTextBitmap("replays_title", title, " ", *this);
    updateTextAndFormat(txtNoReplays, getScreenText("noReplays"));
    btnLoadReplayByCode.setText(getScreenText("codeCaps"));
}

void Screen::replaysLoadedSuccess() {
    dataM->screenNotes->replays_loaded = true;
    screensM->removeScreen(SCR_CONFIRMATION);
    refreshReplaysTileList();
}

// The list.

void Screen::refreshReplaysTileList() {
    const auto& replays = dataM->replays->replaysDB_online;
    // Chosen before any row is made, as makeRow reads _selectedTileID to mark its background.
    if (!replays.isEmpty() && _selectedTileID < 0) _selectedTileID = 0;
    KrTileList::Items rows;
    for (const auto& [id, replay] : replays)
        rows.push_back({replay->replayID, [this, replay, number = int32_t(rows.size() + 1)] { return makeRow(*replay, number); }});
    if (replaysTileList) {
        _fingerWheeling->refreshCells(rows);
    } else {
        createList(rows);
    }
    txtNoReplays.setVisible(rows.empty());
    replaysTileList->setVisible(!rows.empty());
    // Going back to -1 lets newPlayerData refresh the screen again and a later list begin at its
    // first row.
    if (rows.empty()) {
        _selectedTileID = -1;
        return btnPlay.disableMe();
    }
    // The list may have become shorter: with tile 7 selected and 4 now the highest, 4 is taken.
    // select runs even when the tile is the same, since refreshScreen has removed the mechs and
    // blanked the code.
    const int32_t selected = std::min(_selectedTileID, replaysTileList->highestTileID());
    select(selected, uint32_t(replaysTileList->findTileListItemIDByTileID(selected)));
    btnPlay.enableMe();
}

void Screen::createList(const KrTileList::Items& rows) {
    const auto header = TextRow::make("mcReplayListHeader_mobile");
    for (const auto& [field, text] :
         {std::pair("txtDescription", "description"), {"txtTurns", "turns"}, {"txtType", "type"}, {"txtResult", "result"}})
        header->write(field, getScreenText(text));
    header->drawTexts("replays_header");
    replaysTileList = make<KrTileList>();
    replaysTileList->activateExtendedMode(EXTRA_ROW, true);
    replaysTileList->initialize(rows, ROWS, 1, ROW_WIDTH, ROW_HEIGHT,
                                {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header});
    replaysTileList->setPosition(find("mcSizer_tileList")->position());
    find<Container>("mcButtonsHolder")->addChild(replaysTileList);
    // From here on the finger wheeling handles this list, and later refreshes reach it through
    // refreshCells.
    _fingerWheeling->resetTileList(replaysTileList);
}

Ref<KrTileListItem> Screen::makeRow(const KrReplayData& replay, int32_t number) const {
    const auto row = TextRow::make("mcReplayListRow_mobile");
    row->writeName("txtDescription", std::to_string(number) + " - " + replay.whoFought(dataM->loginData->userID));
    row->write("txtTurns", std::to_string(replay.numberOfTurns));
    // Held between 1 and 3: a count of 0 reads 1V1, 2 reads 2V2 and 5 reads 3V3.
    const std::string mechs = std::to_string(std::clamp(replay.zelmoraPerPlayer, 1u, 3u));
    row->write("txtType", mechs + "V" + mechs);
    row->write("txtWinLoss", getScreenText(isLost(replay) ? "lose" : "win"));
    const int32_t tileID = number - 1;
    // number starts at 1 and tiles at 0. A row made after a selection gets its mark here; one that
    // exists already is changed by showGround.
    row->find<Clip>("mcBackground")->stopAt(tileID == _selectedTileID ? "selected" : stripe(tileID));
    if (replay.watched) row->addPicture("mcSizer_watched", externalAssetsM->getAsset("general", "interface_V"));
    return row->makeCell(replay.replayID, ROW_WIDTH, ROW_HEIGHT);
}

/// Whoever has left has lost.
bool Screen::isLost(const KrReplayData& replay) const {
    const uint32_t user = dataM->loginData->userID;
    // A known winner decides alone. For user 7, a win by 9 is a loss; without a winner it is a
    // loss if 7 is the one who quit.
    return replay.wonPlayerID > 0 ? replay.wonPlayerID != user : replay.quitPlayerID == user;
}

void Screen::rowTapped(int32_t tileID, int64_t replayID) {
    if (tileID < 0 || tileID == _selectedTileID) return;
    select(tileID, uint32_t(replayID));
    soundM->createSound("buttonClick");
}

// The old row gets its stripe back before the new one is marked. The other way round, selecting
// the same tile again would wipe out its mark. replayID must be in replaysDB_online, as its entry
// is used without a check.
void Screen::select(int32_t tileID, uint32_t replayID) {
    showGround(_selectedTileID, stripe(_selectedTileID));
    showGround(tileID, "selected");
    _selectedTileID = tileID;
    _selectedReplayID = replayID;
    _mechs->show(*dataM->replays->replaysDB_online[replayID], {find("mcMech1Pos")->position(), find("mcMech2Pos")->position()});
    updateTextAndFormat(child("txtReplayCodeTitle"), getScreenText("code"));
    updateTextAndFormat(child("txtReplayCode"), Replays::GetReplayIDHexCode(replayID));
}

void Screen::showGround(int32_t tileID, std::string_view label) const {
    // A tile without a cell is skipped, for instance the old selection after the list has become
    // shorter.
    if (const auto cell = replaysTileList->findTileListItemByTileID(tileID)) TextRow::of(*cell).find<Clip>("mcBackground")->stopAt(label);
}

// Buttons.

void Screen::playClicked() {
    const auto replay = dataM->replays->replaysDB_online[_selectedReplayID];
    if (!replay) return;
    // makeRow has already given watched replays this picture, so it is added just for one not
    // watched before, and the row needn't be built again.
    if (const auto cell = replaysTileList->findTileListItemByTileListItemID(_selectedReplayID); cell && !replay->watched)
        TextRow::of(*cell).addPicture("mcSizer_watched", externalAssetsM->getAsset("general", "interface_V"));
    dataM->replays->watch(_selectedReplayID, KrDataManager::GAME_SUB_TYPE_REPLAY_REGULAR);
}

// The marked row stays as it is. An ID that replaysDB_online doesn't hold plays nothing, because
// playClicked looks it up first.
void Screen::loadReplay(uint32_t replayID) {
    _selectedReplayID = replayID;
    playClicked();
}

void Screen::loadByCodeClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("loadReplayByCode"); }
void Screen::backClicked() { screensM->screenTransitionsManager()->multiplayerLadderClicked(); }

void Screen::removeMe() {
    // The mechs go, but the list stays for the next opening, when refreshReplaysTileList refreshes
    // its cells.
    _mechs->remove();
    KrBaseScreen::removeMe();
}
