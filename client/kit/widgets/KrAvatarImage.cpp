/*
 * Reserves the picture's area, applies for the picture, and adds it at that size once
 * setAvatarImage is called. An empty address requests nothing and leaves the clip without a size.
 */
#include "client/kit/widgets/KrAvatarImage.h"

#include "client/game/KrDataManager.h"
#include "client/services/OutsideLinks.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"

void KrAvatarImage::initialize(uint32_t, std::string_view url, double width, double height) {
    if (url.empty()) return;
    _width = width;
    _height = height;
    graphics().fill(0, 0).rect(0, 0, width, height); // it has its size before the picture is there
    KrDataManager::gi()->outsideLinks->applyForNewAvatarImage(this, url);
}

void KrAvatarImage::setAvatarImage(const Ref<Picture>& picture) {
    // The answer can come after removeMe, and would otherwise fill a clip that has been emptied.
    if (_removed) return;
    const auto node = make<PictureNode>(picture);
    node->setSize(_width, _height);
    addChild(node);
}

void KrAvatarImage::removeMe() {
    _removed = true;
    removeChildren();
    graphics().clear();
}
