#include "client/managers/data/ScreenNotes.h"

#include "client/data/KrClanData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/managers/singlePlayer/KrMissionMechStats.h"

ScreenNotes::ScreenNotes() = default;
ScreenNotes::~ScreenNotes() = default;
