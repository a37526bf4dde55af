#pragma once

#include "client/kit/lists/KrTileListItem.h"

/// A cell that shows an item in the frame of its rarity.
class KrInventoryTileListItem final : public KrTileListItem {
public:
    Ref<Clip> mcBg; ///< the frame; some have none
    void setSelected(bool selected) { mcBg->stopAt(selected ? 2 : 1); }
};
