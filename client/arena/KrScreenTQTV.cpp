/*
 * Runs the television on the lobby, which alternates between the video guide and a replay once one
 * has been found. The search goes in steps: refreshWatchReplay asks for the ranking list if it is
 * empty, then for the replays of a top player, and gotOnlinePlayerReplays picks one or skips that
 * player and starts again. The _watchReplay fields carry the search from one answer to the next
 * and are not reset between visits. A tap acts on whichever picture is showing.
 */
#include "client/arena/KrScreenTQTV.h"

#include "client/account/LoginData.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/ReplayMechs.h"
#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/battle/BattleState.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

namespace {
using Screen = KrScreenTQTV;
const ScreenClass<Screen> KR_SCREEN_TQTV;

constexpr int TV_SCREEN_FRAMES = 150, MOST_ATTEMPTS = 4;
constexpr uint32_t WORST_RANK = 6, FEWEST_TURNS = 10;
constexpr double MECH_SIZE = 0.4;
constexpr std::string_view LOBBY = "multiplayerLadder", VIDEO_GUIDE = "youtube", REPLAY = "vsBattles";

// Needs at least ten turns, nobody who quit and no earlier viewing; a battle of nine turns is left
// out.
bool isWorthWatching(const KrReplayData& replay) {
    return replay.numberOfTurns >= FEWEST_TURNS && replay.quitPlayerID == 0 && !replay.watched;
}
}

Screen::KrScreenTQTV() {
    member("mcTQTV", mcTQTV);
    handler("addMe", &Screen::addMe);
    handler("showTQTV", &Screen::showTQTV);
    handler("refreshWatchReplay", &Screen::refreshWatchReplay);
    // The arrival of the ranking list takes up the search where it had to stop for want of
    // players.
    handler("getRankingListSuccess", &Screen::refreshWatchReplay);
    handler("gotOnlinePlayerReplays", &Screen::gotOnlinePlayerReplays, {""});
    handler("moveToNextTVScreen", &Screen::moveToNextTVScreen);
    handler("TQTVClickedSub", &Screen::TQTVClickedSub);
}
Screen::~KrScreenTQTV() = default;

// On the lobby.

void Screen::addMe(std::string_view host) {
    if (!mcTQTV) {
        mcTQTV = makeClip("newInterfaceTQTV2");
        fitInto(child("mcSizer_TQTV"));
        mcTQTV->find("mcMouseEffect")->setAlpha(0);
        mcTQTVHolder.addChild(mcTQTV);
        txtTQTVLink.setTakesInput(false);
    }
    _type = host;
    // Each visit may ask for the ranking list once more, but players already skipped stay skipped.
    _hasAskedForPlayers = false;
    screensM->addScreen(SCR_TQTV);
    // With any other host the television keeps its default place, and neither the change of
    // pictures nor taps work.
    if (_type != LOBBY) return;
    const auto lobby = screensM->getScreen(SCR_MULTIPLAYER_LADDER);
    if (const Node* place = lobby ? lobby->find("mcSizer_TQTV") : nullptr) fitInto(*place);
    moveToNextTVScreen();
}

/// What lies behind the glass may be larger.
void Screen::fitInto(const Node& place) {
    // Only the hit area is measured: if it is 400 wide and the place 200, the whole clip is scaled
    // by 0.5. Width and height are scaled separately, so the proportions follow the place.
    const Node& front = mcTQTV->child("mcHitAreaGeneral");
    mcTQTV->setScaleX(place.width() / front.width());
    mcTQTV->setScaleY(place.height() / front.height());
    mcTQTVHolder.setPosition(place.position());
}

void Screen::showTQTV() { setVisible(true); }

void Screen::onEnterFrameTrigger() {
    // The counter comes last in the condition, so frames count only while the television is
    // visible on the lobby. At the 150th the picture changes, and moveToNextTVScreen starts the
    // count again.
    if (_type != LOBBY || !isVisible() || ++_TVScreensFrameCounter != TV_SCREEN_FRAMES) return;
    moveToNextTVScreen();
    mcTQTV->find<Clip>("mcScreens")->find<Clip>("mcBlackScreen")->playFrom("animOn");
}

void Screen::moveToNextTVScreen() {
    _TVScreensFrameCounter = 0;
    txtTQTVLink.setVisible(false);
    // The replay gets its turn only after the guide and only if one was found; otherwise the guide
    // stays. As the field starts with the replay's name, the first call shows the guide.
    _TVScreensCurrentFrame = _TVScreensCurrentFrame == VIDEO_GUIDE && _watchReplayReplayID > 0 ? REPLAY : VIDEO_GUIDE;
    mcTQTV->find<Clip>("mcScreens")->stopAt(_TVScreensCurrentFrame);
}

// Which replay.

void Screen::refreshWatchReplay() {
    showTQTV();
    if (dataM->ladderRanks->rankingList_allTime.isEmpty()) {
        // The flag is set before asking, because the answer leads back here and an empty list
        // would otherwise be requested over and over.
        if (!std::exchange(_hasAskedForPlayers, true)) remoteM->players->lobby_rankingList(); // there may be none yet
        return;
    }
    // Four players without a suitable replay end the search.
    if (_watchReplaySearchAttemps >= MOST_ATTEMPTS) return;
    _watchReplayPlayerID = findTopPlayer();
    if (_watchReplayPlayerID == 0) return;
    // With a list at hand the choice is made anew, as the replay chosen before may have been
    // watched by now.
    if (_watchReplayGotList)
        gotOnlinePlayerReplays("refresh");
    else
        remoteM->players->lobby_getPlayerReplays(_watchReplayPlayerID);
}

uint32_t Screen::findTopPlayer() const {
    for (const auto& [id, player] : dataM->ladderRanks->rankingList_allTime) {
        // Better ranks have lower numbers, so this lets through ranks 6 to 1.
        const bool isTop = dataM->ladderRanks->getLadderRankByProgress(player->ladderProgress) <= WORST_RANK;
        if (isTop && id != dataM->loginData->userID && !_watchReplaySkipPlayerIDs.contains(id)) return id;
    }
    return 0;
}

void Screen::gotOnlinePlayerReplays(std::string_view) {
    _watchReplayGotList = true;
    // Cleared first, so that a failed search leaves no old replay to be shown or watched.
    _watchReplayReplayID = 0;
    const auto& replays = dataM->replays->replaysDB_inspect;
    const auto found = std::ranges::find_if(replays, [](const auto& entry) { return isWorthWatching(*entry.second); });
    if (found != replays.end()) {
        _watchReplayReplayID = found->first;
        return createReplayMechs(replays);
    }
    _watchReplaySkipPlayerIDs.insert(_watchReplayPlayerID);
    _watchReplayPlayerID = 0;
    _watchReplayGotList = false;
    ++_watchReplaySearchAttemps;
    // With _watchReplayGotList now false, this asks for the next player's replays instead of
    // coming straight back here, and it stops by itself after the last attempt.
    refreshWatchReplay();
}

void Screen::createReplayMechs(const Replays::Table& replays, int64_t replayID) {
    // A negative ID, the default, stands for the replay that the search has chosen.
    const auto replay = replays[replayID < 0 ? _watchReplayReplayID : uint32_t(replayID)];
    if (!replay) return;
    if (!_mechs) _mechs = make<ReplayMechs>(*mcTQTV->find<Container>("mcMechsHolder"), MECH_SIZE);
    _mechs->show(*replay, {mcTQTV->find("mcMech1Pos")->position(), mcTQTV->find("mcMech2Pos")->position()});
    mcTQTV->find<Clip>("mcBackgrounds")->stopAt(int(dataM->battleState->battle_backgroundID));
}

// A tap.

void Screen::TQTVClickedSub() {
    if (_type != LOBBY) return;
    if (_TVScreensCurrentFrame == VIDEO_GUIDE) return screensM->openRefreshed(SCR_YOUTUBE_VIDS_GUID);
    // A further tap while the screen is going black would start the same replay again.
    if (screensM->screenBlack()->isActive()) return;
    const auto lobby = screensM->getScreen<KrScreenMultiPlayerLadder>(SCR_MULTIPLAYER_LADDER);
    if (lobby && lobby->searchingForBattleInProgress)
        return screensM->screenConfirmation()->displayQuestionOrNotification("mustExitSearchForBattle");
    screensM->screenBlack()->activateBlackScreen({this, &Screen::watch});
}

void Screen::watch() {
    // Checked again, since a new list of replays may have arrived and cleared the choice since the
    // tap.
    if (_watchReplayReplayID > 0) dataM->replays->watch(_watchReplayReplayID, KrDataManager::GAME_SUB_TYPE_REPLAY_TQTV);
}

void Screen::removeMe() {
    if (_mechs) _mechs->remove();
    KrBaseScreen::removeMe();
}
