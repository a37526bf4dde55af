/*
 * Lists the battles of the inspected player and starts the one that is tapped. show() asks the
 * server unless this player's replays have come already; gotOnlinePlayerReplays() then leads back
 * to it. Rows are picked from one store of replays and handed to the screen, which owns the list
 * and reports taps by replay ID. Starting a replay also notes which screen the inspection was
 * opened over.
 */
#include "client/arena/inspection/InspectedReplays.h"

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

namespace {
using Game = KrDataManager;

void markAsWatched(Clip& row) {
    const Node& sizer = *row.find("mcSizer_watched");
    const auto mark = KrExternalAssetsManager::gi()->getAsset("general", "interface_V", sizer.width(), sizer.height());
    mark->setPosition(sizer.position());
    row.addChild(mark);
}
}

void InspectedReplays::show() {
    const uint32_t playerID = notes().inspectPlayer_playerID;
    // This set, not the number of replays found, tells whether an answer has come. A player
    // without battles therefore gets the message below instead of another request.
    if (!notes().replayInspectedPlayerIDs.contains(playerID)) {
        inspection.waitForServer(true);
        return remoteM->players->lobby_getPlayerReplays(playerID);
    }
    constexpr double ROW_HEIGHT = 53;
    KrTileList::Items rows;
    for (const auto& [replayID, replay] : dataM->replays->replaysDB_inspect) {
        // The store can hold battles of other players looked at before, so both sides are
        // compared.
        const bool isOwn = replay->playerID1 == playerID || replay->playerID2 == playerID;
        // A battle that someone quit within the first turn is left out: with a quitter, 1 turn is
        // skipped and 2 turns are listed. Without a quitter the number of turns doesn't matter.
        const bool wasFought = replay->quitPlayerID == 0 || replay->numberOfTurns > 1;
        if (!isOwn || !wasFought) continue;
        // The number is fixed when the row is added, so skipped replays leave no gap in the
        // numbering. The row itself is made later, when the list calls for it.
        rows.push_back(
            inspection.rowOf(replayID, ROW_HEIGHT, [this, replay, number = rows.size() + 1] { return createRow(*replay, number); }));
    }
    const auto header = makeClip("mcReplayList2Header_mobile");
    for (const auto& [field, text] : std::initializer_list<std::pair<const char*, const char*>>{{"txtDescription", "replays_description"},
                                                                                                {"txtTurns", "replays_turns"},
                                                                                                {"txtType", "replays_type"},
                                                                                                {"txtResult", "replays_result"},
                                                                                                {"txtCode", "replays_codeCaps"}})
        inspection.write(header->child(field), getSpecificText(text));
    inspection.showList(rows, {.rows = 5, .rowHeight = ROW_HEIGHT, .extraRow = 0.75, .header = header});
    // showList() hides a list without rows, header included, so the message stands alone.
    if (rows.empty()) inspection.showMessage(getSpecificText("replays_noReplays"));
}

void InspectedReplays::gotOnlinePlayerReplays() {
    const uint32_t playerID = notes().inspectPlayer_playerID;
    // The answer names no player here, so the set is checked too. Without that check, news about
    // someone else would make show() send its request again.
    if (!inspection.isShown("replays", playerID) || !notes().replayInspectedPlayerIDs.contains(playerID)) return;
    inspection.waitingEnded();
    show();
}

Ref<Clip> InspectedReplays::createRow(const KrReplayData& replay, size_t number) const {
    const auto row = makeClip("mcReplayList2Row_mobile");
    const uint32_t mechs = replay.zelmoraPerPlayer;
    const uint32_t reader = dataM->loginData->specialUser ? 0 : notes().inspectPlayer_playerID; // staff read both names
    inspection.writeName(row->child("txtDescription"), std::to_string(number) + " - " + replay.whoFought(reader));
    inspection.write(row->child("txtTurns"), std::to_string(replay.numberOfTurns));
    // A count other than 2 or 3 reads as 1V1.
    inspection.write(row->child("txtType"), mechs == 2 ? "2V2" : mechs == 3 ? "3V3" : "1V1");
    inspection.write(row->child("txtCode"), Replays::GetReplayIDHexCode(replay.replayID));
    inspection.write(row->child("txtWinLoss"), getSpecificText(hasWon(replay) ? "replays_win" : "replays_lose"));
    // Every second row gets the other background; odd ones keep the frame they were made with.
    if (number % 2 == 0) row->child("mcBackground").operator Clip&().stopAt("regular2");
    if (replay.watched) markAsWatched(*row);
    return row;
}

bool InspectedReplays::hasWon(const KrReplayData& replay) const {
    const uint32_t playerID = notes().inspectPlayer_playerID;
    // If no winner is recorded, the one who quit has lost: with winner 0 and quitter 7, player 7
    // sees a defeat and his opponent a win.
    return replay.wonPlayerID > 0 ? replay.wonPlayerID == playerID : replay.quitPlayerID != playerID;
}

// Playing one.

/// Says where the player comes back to.
uint32_t InspectedReplays::replaySubType() const {
    // Several of these screens can be open at once; the first in this order decides, and the last
    // value is for when none of them is.
    if (screensM->isScreenOpened(SCR_RAID_LEADERBOARD)) return Game::GAME_SUB_TYPE_REPLAY_RAID_LEADERBOARD_INSPECT;
    if (screensM->isScreenOpened(SCR_RANKING_LIST)) return Game::GAME_SUB_TYPE_REPLAY_RANKING_LIST_INSPECT;
    if (screensM->isScreenOpened(SCR_CLAN_MENU)) return Game::GAME_SUB_TYPE_REPLAY_CLAN_INSPECT;
    return Game::GAME_SUB_TYPE_REPLAY_MENU_CHAT_INSPECT;
}

void InspectedReplays::rowTapped(int64_t replayID) {
    soundM->createSound("buttonClick");
    dataM->replays->watch(uint32_t(replayID), replaySubType());
    // The game type is read after watch(), because only then does it show whether the replay got
    // going. If not, the inspection stays open.
    if (dataM->gameType != Game::GAME_TYPE_REPLAY) return; // it can't be played
    screensM->tellIfOpened(SCR_MENU_MULTIPLAYER_INSPECT, "removeMe");
    inspection.backClicked();
}
