#include "client/managers/data/Replays.h"

#include "client/data/KrReplayData.h"

Replays::Replays() = default;
Replays::~Replays() = default;
