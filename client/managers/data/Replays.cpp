/*
 * Chooses the table of replays by battle subtype: regular replays use `replaysDB_online`, any
 * other subtype uses `replaysDB_inspect`.
 */
#include "client/managers/data/Replays.h"

#include "client/data/KrReplayData.h"
#include "client/managers/data/KrDataManager.h"

Replays::Replays() = default;
Replays::~Replays() = default;

const Replays::Table& Replays::replaysDB() const {
    return dataM->gameSubType == KrDataManager::GAME_SUB_TYPE_REPLAY_REGULAR ? replaysDB_online : replaysDB_inspect;
}
