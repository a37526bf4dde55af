/*
 * Draws nodes into pictures, either to replace them on the display or to be used as a bitmap or
 * PNG bytes. Replacements are drawn enlarged by a sharpness and shown reduced by the same factor,
 * so they gain detail but keep their size.
 */
#include "client/utils/ImageUtils.h"

#include "runtime/display/Clip.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

namespace {
constexpr double LARGE_WINDOW = 3;   // pixels for each unit of the stage
constexpr double MOST_FOR_LATER = 2; // what a window that grows may need
}

Ref<PictureNode> ImageUtils::replaceByPicture(const std::vector<Node*>& nodes, double marginX, double marginY, double sharpness) {
    const auto together = make<Container>();
    for (Node* node : nodes) together->addChild(node);
    Rect box = together->ownBounds(); // things may be drawn left of their origin, or above it
    box = {box.x - marginX, box.y - marginY, box.width + 2 * marginX, box.height + 2 * marginY};

    const auto picture = make<Picture>(int(std::ceil(box.width * sharpness)), int(std::ceil(box.height * sharpness)));
    // Moves the box's corner to the picture's origin: x -5 at sharpness 2 shifts by 10.
    picture->draw(*together, {sharpness, 0, 0, sharpness, -box.x * sharpness, -box.y * sharpness});
    together->removeChildren();
    const auto shown = make<PictureNode>(picture);
    shown->setScale(1 / sharpness);
    shown->setPosition(box.x, box.y);
    return shown;
}

double ImageUtils::sharpnessIn(const Node& holder) {
    const double shown = std::max(std::sqrt(std::abs(holder.scaleX() * holder.scaleY())), 1.0);
    // With a scale of 1, density 1 gives 2 and density 3 gives 1. A scale of 2.5 at density 1
    // stays 2.5.
    return std::max(shown, std::min(shown * LARGE_WINDOW / Picture::density(), MOST_FOR_LATER));
}

void ImageUtils::swapTextFieldWithBitMap(TextField& field, Clip& holder) {
    const std::string name = field.name() + "_picture";
    // The name comes from the field, so repeated calls replace the picture instead of stacking up.
    if (auto* older = holder.find(name)) older->removeFromParent();
    const auto picture = replaceByPicture({&field}, 0, 0, sharpnessIn(holder));
    picture->setName(name);
    picture->setTakesInput(field.takesInput());
    holder.addChild(picture);
}

Ref<Picture> ImageUtils::getClipAsBitmap(const Node& clip, const Ref<Picture>& into) {
    const Rect bounds = clip.ownBounds();
    const auto picture = into ? into : make<Picture>(int(bounds.width), int(bounds.height));
    // Each axis is fitted separately, after the shift: 50 by 20 into 100 by 100 scales by 2 and 5.
    const Matrix fill{.a = picture->width() / bounds.width, .d = picture->height() / bounds.height};
    picture->draw(clip, fill.after({.tx = -bounds.x, .ty = -bounds.y}));
    return picture;
}

std::vector<uint8_t> ImageUtils::getClipAsPNGBytes(const Clip& clip, const Ref<Picture>& into) {
    return getClipAsBitmap(clip, into)->png();
}
