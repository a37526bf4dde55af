#pragma once

#include "runtime/display/Effects.h"
#include "runtime/display/Picture.h"

class Clip;
class PictureNode;
class TextField;

/// Pictures made of clips and texts.
class ImageUtils {
public:
    ImageUtils() = delete;
    static void swapTextFieldWithBitMap(TextField& field, Clip& holder); ///< a newer picture of the same field replaces the older one
    static Ref<Picture> getClipAsBitmap(const Clip& clip, const Ref<Picture>& into = {});
    static std::vector<uint8_t> getClipAsPNGBytes(const Clip& clip, const Ref<Picture>& into = {});
    static void resize(Clip& clip, double size); ///< the longer side, in proportion

    /// A clip that holds an item's picture with a glow, tinted when a colour is given.
    static Ref<Clip> createItemShadowImage(const Clip& item, uint32_t size, bool tint, Colour tintColour, Colour glowColour,
                                           bool centre = false, bool mobile = false);
};
