#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Effects.h"

#include <optional>

class Clip;

/// Pictures of items that glow in the colour of their rarity.
class KrItemShadowImage {
public:
    KrItemShadowImage() = delete;
    /// A clip that holds the item's picture, as a silhouette when a tint is given.
    static Ref<Clip> createItemShadowImage(const Ref<Clip>& item, std::optional<Colour> tint, Colour glowColour, bool centre = false);
};
