/*
 * Defaults the constructor and destructor out of line, below the includes for mech structures and
 * replay actions.
 */
#include "client/data/KrReplayData.h"

#include "client/data/KrMechStructure.h"
#include "client/managers/battle/KrReplayAction.h"

KrReplayData::KrReplayData() = default;
KrReplayData::~KrReplayData() = default;
