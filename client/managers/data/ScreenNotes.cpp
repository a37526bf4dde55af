/*
 * Keeps the clans of inspected players for later lookup by clan ID, with newly added data
 * replacing the old.
 */
#include "client/managers/data/ScreenNotes.h"

#include "client/data/KrClanData.h"
#include "client/data/KrPlayerItemData.h"
#include "client/managers/singlePlayer/KrMissionMechStats.h"

ScreenNotes::ScreenNotes() = default;
ScreenNotes::~ScreenNotes() = default;

void ScreenNotes::AddInspectPlayersClanData(const Ref<KrClanData>& clan) {
    // The older entry has to go, as the lookup returns the first match and would keep finding it.
    std::erase_if(inspectPlayersClan, [&](const auto& known) { return known->clanID == clan->clanID; });
    inspectPlayersClan.push_back(clan);
}

Ref<KrClanData> ScreenNotes::GetInspectClanData(uint32_t clanID) const {
    const auto found = std::ranges::find_if(inspectPlayersClan, [=](const auto& clan) { return clan->clanID == clanID; });
    return found != inspectPlayersClan.end() ? *found : nullptr;
}
