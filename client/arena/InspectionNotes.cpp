/*
 * Looks up and forgets what was fetched about inspected players and clans; adding a clan drops its
 * older record first, so the lookup finds the newest.
 */
#include "client/arena/InspectionNotes.h"

#include "client/clans/KrClanData.h"
#include "client/items/KrPlayerItemData.h"

InspectionNotes::InspectionNotes() = default;
InspectionNotes::~InspectionNotes() = default;
void InspectionNotes::forgetPlayer() { *this = InspectionNotes(); }

// playersGeneralData and the clans stay as they are.
void InspectionNotes::forgetFetched(uint32_t playerID) {
    inspectPlayerData.erase(playerID);
    inspectPlayersStatistics.erase(playerID);
    replayInspectedPlayerIDs.erase(playerID);
}

void InspectionNotes::forgetClan(uint32_t clanID) {
    std::erase_if(inspectPlayersClan, [=](const auto& known) { return known->clanID == clanID; });
}

void InspectionNotes::AddInspectPlayersClanData(const Ref<KrClanData>& clan) {
    forgetClan(clan->clanID);
    inspectPlayersClan.push_back(clan);
}

// Answers null for a clan that has not been added.
Ref<KrClanData> InspectionNotes::GetInspectClanData(uint32_t clanID) const {
    const auto found = std::ranges::find_if(inspectPlayersClan, [=](const auto& clan) { return clan->clanID == clanID; });
    return found != inspectPlayersClan.end() ? *found : nullptr;
}
