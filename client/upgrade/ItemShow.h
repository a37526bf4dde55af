#pragma once

#include "runtime/display/Container.h"

class KrItemData;

/// How an item is shown when it is more than a tile in a list.
struct ItemShow {
    double width = 0, height = 0;
    double padding = 0;
    uint32_t colorID = 0; ///< 0 leaves the picture as it was drawn
    Filter outline;
};

/// Its picture around its own middle. One that comes from the zip of extra assets appears when it is there.
Ref<Container> showItem(const KrItemData& item, const ItemShow& show);

/// As markup, light enough for dark grounds.
std::string inRarityColour(int32_t rarity, std::string_view text);

constexpr Filter INK_OUTLINE{.colour = 0, .alpha = 1, .blurX = 4, .blurY = 4, .strength = 7};
