#include "client/arena/InspectionNotes.h"

#include "client/clans/KrClanData.h"
#include "client/items/KrPlayerItemData.h"

uint32_t AwaitedPlayers::take() {
    if (_ids.empty()) return 0;
    const uint32_t playerID = _ids.front();
    _ids.pop_front();
    return playerID;
}

InspectionNotes::InspectionNotes() = default;
InspectionNotes::~InspectionNotes() = default;
void InspectionNotes::forgetPlayer() { *this = InspectionNotes(); }

void InspectionNotes::AddInspectPlayersClanData(const Ref<KrClanData>& clan) {
    std::erase_if(inspectPlayersClan, [&](const auto& known) { return known->clanID == clan->clanID; });
    inspectPlayersClan.push_back(clan);
}

Ref<KrClanData> InspectionNotes::GetInspectClanData(uint32_t clanID) const {
    const auto found = std::ranges::find_if(inspectPlayersClan, [=](const auto& clan) { return clan->clanID == clanID; });
    return found != inspectPlayersClan.end() ? *found : nullptr;
}
