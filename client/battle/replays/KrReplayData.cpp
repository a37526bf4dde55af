#include "client/battle/replays/KrReplayData.h"

#include "client/battle/replays/KrReplayAction.h"
#include "client/mech/KrMechStructure.h"

KrReplayData::KrReplayData() = default;
KrReplayData::~KrReplayData() = default;
