/*
 * Keeps the special members where KrMissionMechStats is complete; forgetting the player assigns
 * fresh defaults.
 */
#include "client/missions/MissionNotes.h"

#include "client/missions/KrMissionMechStats.h"

MissionNotes::MissionNotes() = default;
MissionNotes::~MissionNotes() = default;
void MissionNotes::forgetPlayer() { *this = MissionNotes(); }
