/*
 * Replaces text fields and other nodes by pictures drawn from them. Text pictures are remembered
 * by key, so that a new one drives out the old; the map refers to them weakly, and the holder's
 * display list keeps them alive. Pictures of assets have no key and are the caller's to manage.
 */
#include "client/screens/ScreenBitmaps.h"

#include "client/utils/ImageUtils.h"
#include "runtime/display/Container.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

namespace {
constexpr std::string_view NO_GLOW = " ";
}

ScreenBitmaps::ScreenBitmaps() = default;
ScreenBitmaps::~ScreenBitmaps() = default;

void ScreenBitmaps::createTextBitmap(std::string_view key, TextField& field, std::string_view glow, Container& holder) {
    createMultipleTextsBitmap(key, {&field}, glow, holder);
}

void ScreenBitmaps::createMultipleTextsBitmap(std::string_view key, const std::vector<TextField*>& fields, std::string_view glow,
                                              Container& holder) {
    removeMultipleTextsBitmap(key);
    std::vector<TextField*> outlined;
    // Fields with effects of their own are left out, since the steps below would overwrite these.
    if (glow != NO_GLOW)
        std::ranges::copy_if(fields, std::back_inserter(outlined), [](TextField* field) { return field->effects() == Effects(); });
    // The outline is worn only while the picture is drawn. Clearing it afterwards restores the
    // fields exactly, because just those without effects were chosen.
    for (TextField* field : outlined) field->setEffects({.filters = {Filter::glow(0x000000, 1, 2, 2, 10, 3)}});
    const auto picture = ImageUtils::replaceByPicture({fields.begin(), fields.end()});
    for (TextField* field : outlined) field->setEffects({});
    _texts.insert_or_assign(std::string(key), Weak<PictureNode>(picture));
    holder.addChild(picture);
}

void ScreenBitmaps::removeMultipleTextsBitmap(std::string_view key) {
    const auto found = _texts.find(key);
    if (found == _texts.end()) return;
    // The picture may have gone with its screen; then only the entry is left to erase.
    if (const Ref<PictureNode> picture = found->second.get()) picture->removeFromParent();
    _texts.erase(found);
}

Ref<PictureNode> ScreenBitmaps::createAssetsBitmap(const std::vector<Node*>& front, const std::vector<Node*>& back, double marginX,
                                                   double marginY) {
    // The back nodes come first in the list, followed by the front ones.
    std::vector<Node*> all = back;
    all.insert(all.end(), front.begin(), front.end());
    // With nothing to draw, the caller still gets a picture, an empty one, rather than an empty
    // reference.
    return all.empty() ? make<PictureNode>() : ImageUtils::replaceByPicture(all, marginX, marginY);
}
