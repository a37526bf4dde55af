/*
 * Creates and destroys replay data where the included types are complete.
 */
#include "client/battle/KrReplayData.h"

#include "client/battle/KrReplayAction.h"
#include "client/mech/KrMechStructure.h"

KrReplayData::KrReplayData() = default;
KrReplayData::~KrReplayData() = default;
