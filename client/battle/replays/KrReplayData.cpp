/*
 * Words a replay's title for a given reader, and defines the record's constructor and destructor
 * here, where the mech and action types are complete.
 */
#include "client/battle/replays/KrReplayData.h"

#include "client/battle/replays/KrReplayAction.h"
#include "client/mech/KrMechStructure.h"
#include "client/texts/TextChanges.h"

KrReplayData::KrReplayData() = default;
KrReplayData::~KrReplayData() = default;

std::string KrReplayData::whoFought(uint32_t reader) const {
    const std::string first = TextChanges::getCensoredString(playerName1), second = TextChanges::getCensoredString(playerName2);
    return reader == playerID1 ? "VS " + second : reader == playerID2 ? "VS " + first : first + " VS " + second;
}
