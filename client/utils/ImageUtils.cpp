#include "client/utils/ImageUtils.h"

#include "runtime/display/Clip.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

namespace {
constexpr double SHARP = 2; // in large windows, too
}

Ref<PictureNode> ImageUtils::replaceByPicture(const std::vector<Node*>& nodes, double marginX, double marginY, double sharpness) {
    const auto together = make<Container>();
    for (Node* node : nodes) together->addChild(node);
    Rect box = together->ownBounds(); // things may be drawn left of their origin, or above it
    box = {box.x - marginX, box.y - marginY, box.width + 2 * marginX, box.height + 2 * marginY};

    const auto picture = make<Picture>(int(box.width * sharpness), int(box.height * sharpness));
    picture->draw(*together, {sharpness, 0, 0, sharpness, -box.x * sharpness, -box.y * sharpness});
    together->removeChildren();
    const auto shown = make<PictureNode>(picture);
    shown->setScale(1 / sharpness);
    shown->setPosition(box.x, box.y);
    return shown;
}

void ImageUtils::swapTextFieldWithBitMap(TextField& field, Clip& holder) {
    const std::string name = field.name() + "_picture";
    if (auto* older = holder.find(name)) older->removeFromParent();
    const auto picture = replaceByPicture({&field}, 0, 0, SHARP);
    picture->setName(name);
    picture->setTakesInput(field.takesInput());
    holder.addChild(picture);
}

Ref<Picture> ImageUtils::getClipAsBitmap(const Node& clip, const Ref<Picture>& into) {
    const Rect bounds = clip.ownBounds();
    const auto picture = into ? into : make<Picture>(int(bounds.width), int(bounds.height));
    const Matrix fill{.a = picture->width() / bounds.width, .d = picture->height() / bounds.height};
    picture->draw(clip, fill.after({.tx = -bounds.x, .ty = -bounds.y}));
    return picture;
}

std::vector<uint8_t> ImageUtils::getClipAsPNGBytes(const Clip& clip, const Ref<Picture>& into) {
    return getClipAsBitmap(clip, into)->png();
}
