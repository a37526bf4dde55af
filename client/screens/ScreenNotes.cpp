#include "client/screens/ScreenNotes.h"

#include "client/items/KrPlayerItemData.h"

ScreenNotes::ScreenNotes() = default;
ScreenNotes::~ScreenNotes() = default;
void ScreenNotes::forgetPlayer() { *this = ScreenNotes(); }
void ScreenNotes::newPlayerData() {
    replays_loaded = false; // a battle may have ended without a link
}
