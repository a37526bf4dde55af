#include "client/screens/ScreenNotes.h"

#include "client/items/KrPlayerItemData.h"

ScreenNotes::ScreenNotes() = default;
ScreenNotes::~ScreenNotes() = default;
void ScreenNotes::forgetPlayer() { *this = ScreenNotes(); }
void ScreenNotes::newPlayerData() {
    newItemsCreated.clear(); // they are in the inventory by now
    replays_loaded = false;  // a battle may have ended without a link
}
