#pragma once

#include "runtime/display/Picture.h"

class Clip;
class TextField;

/// Pictures made of clips and texts.
class ImageUtils {
public:
    ImageUtils() = delete;
    /// Takes the nodes off the display, and gives a picture of them to be shown where they were, with a margin around it. What will be
    /// shown larger needs more sharpness than 1.
    static Ref<PictureNode> replaceByPicture(const std::vector<Node*>& nodes, double marginX = 0, double marginY = 0, double sharpness = 1);
    /// Of a picture that the holder shows in its own size. In a small window it is more than can be seen, since the window may grow; in a
    /// large one, more would only take its time.
    static double sharpnessIn(const Node& holder);
    /// The same for a text whose picture goes into the holder, in the place of an older one of the same field.
    static void swapTextFieldWithBitMap(TextField& field, Clip& holder);

    static Ref<Picture> getClipAsBitmap(const Node& clip, const Ref<Picture>& into = {}); ///< it fills the picture
    static std::vector<uint8_t> getClipAsPNGBytes(const Clip& clip, const Ref<Picture>& into = {});
};
