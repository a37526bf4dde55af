#include "client/managers/data/BattleState.h"

#include "client/data/KrMechStructure.h"
#include "client/data/KrReplayData.h"
#include "client/utils/SyncRandom.h"

struct BattleState::PendingStart {};

BattleState::BattleState() = default;
BattleState::~BattleState() = default;
