/*
 * Fits a picture into a box and can flatten the result into a bitmap. Picture and background live
 * together in _imageHolder, which is scaled and centred as one, while overlays and addBg clips are
 * direct children stretched to the box. initialize comes first, because the box size it stores is
 * what the others use. removeMe ends the item's use: it takes the holder off too, and initialize
 * does not put it back.
 */
#include "client/items/KrItem.h"

#include "client/utils/ImageUtils.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr double TEXT_SHARPNESS = 1.4, SNAPSHOT_SHARPNESS = 1.5; // of enlarged pictures

// Measured in the parent's coordinates, so two nodes can be compared only under the same parent.
Point middleOf(const Node& node) {
    const Rect box = node.bounds(node.parent());
    return {box.x + box.width / 2, box.y + box.height / 2};
}

void moveMiddleTo(Node& node, Point target) {
    const Point middle = middleOf(node);
    node.moveBy(target.x - middle.x, target.y - middle.y);
}

/// Takes a margin from the longer side, and from the other in proportion.
void shrink(Node& node, double margin) {
    const double size = std::max(node.width(), node.height());
    if (size <= 0) return;
    const Point middle = middleOf(node);
    // The margin counts on both ends: 100 x 50 with margin 10 gives 1 - 20 / 100 = 0.8, thus 80 x
    // 40. A margin of -10 gives 1.2.
    const double ratio = 1 - 2 * margin / size;
    node.setScale(node.scaleX() * ratio, node.scaleY() * ratio);
    moveMiddleTo(node, middle);
}
}

KrItem::KrItem() : _imageHolder(make<Container>()) { addChild(_imageHolder); }
KrItem::~KrItem() = default;

void KrItem::initialize(int64_t ID, double width, double height, const Ref<Clip>& picture, const KrItemLook& look) {
    _ID = ID;
    _width = width;
    _height = height;
    _isCentred = look.centre;
    itemGrp = picture;
    backgroundMC = look.background;
    if (backgroundMC) {
        // The longer side, so an 80 x 50 picture gets an 80 x 80 background, added first to lie
        // behind it.
        const double size = std::max(picture->width(), picture->height());
        backgroundMC->setSize(size, size);
        _imageHolder->addChild(backgroundMC);
    }
    _imageHolder->addChild(picture);
    if (backgroundMC) moveMiddleTo(*picture, middleOf(*backgroundMC));
    placeHolder();
    if (look.padding != 0) shrink(*_imageHolder, look.padding);
    // Runs inside the scaled holder: at holder scale 0.5 a padding of 10 shows as 5.
    if (look.innerPadding > 0) shrink(*picture, look.innerPadding);
}

void KrItem::placeHolder() {
    const double width = _imageHolder->width(), height = _imageHolder->height();
    if (_width <= 0) return _imageHolder->setPosition(-width / 2, -height / 2);
    // The smaller ratio keeps the proportions: a 200 x 50 picture in a 100 x 100 box takes 0.5,
    // not 2, and becomes 100 x 25. An empty holder is left unscaled, as both divisions would be by
    // 0.
    if (width > 0 || height > 0) _imageHolder->setScale(std::min(_width / width, _height / height));
    moveMiddleTo(*_imageHolder, {corner().x + _width / 2, corner().y + _height / 2});
}

void KrItem::removeMe() {
    // It hangs on the target given to createAssetsBitmap, which need not be this item, so
    // removeChildren might miss it.
    if (_assetsBitmap) _assetsBitmap->removeFromParent();
    _assetsBitmap = _itemGlobalBitmap = nullptr;
    itemGrp = overItemGrp1 = overItemGrp2 = backgroundMC = nullptr;
    _imageHolder->removeChildren();
    removeChildren();
    removeFromParent();
}

void KrItem::stretch(Clip& clip) const {
    clip.setSize(_width, _height);
    if (_isCentred) clip.setPosition(corner());
}

void KrItem::addOverItemGrp1(const Ref<Clip>& clip) {
    overItemGrp1 = clip;
    stretch(*clip);
    addChild(clip);
}

void KrItem::addOverItemGrp2(const Ref<Clip>& clip) {
    overItemGrp2 = clip;
    stretch(*clip);
    addChild(clip);
}

void KrItem::addBg(const Ref<Clip>& clip) {
    stretch(*clip);
    addChildAt(clip, 0);
}

void KrItem::createAssetsBitmap(const std::vector<TextField*>& texts, const std::vector<Node*>& assets, Container& target, bool enlarge) {
    std::vector<Node*> all(texts.begin(), texts.end());
    all.insert(all.end(), assets.begin(), assets.end());
    _assetsBitmap = ImageUtils::replaceByPicture(all, 0, 0, enlarge ? std::min(ImageUtils::sharpnessIn(target), TEXT_SHARPNESS) : 1);
    target.addChild(_assetsBitmap);
}

void KrItem::convertMeIntoBitmap(bool enlarge) {
    const double sharpness = enlarge ? SNAPSHOT_SHARPNESS : 1;
    const auto picture = make<Picture>(int(std::ceil(_width * sharpness)), int(std::ceil(_height * sharpness)));
    // Shifts the box's corner to pixel 0: a centred box 100 wide has its corner at -50, which at
    // sharpness 1.5 moves by 75 into a picture 150 wide.
    picture->draw(*this, {sharpness, 0, 0, sharpness, -corner().x * sharpness, -corner().y * sharpness});
    _itemGlobalBitmap = make<PictureNode>(picture);
    _itemGlobalBitmap->setScale(1 / sharpness);
    _itemGlobalBitmap->setPosition(corner());
    addChild(_itemGlobalBitmap);
    // Only after drawing, or the snapshot would lack the picture. itemGrp must still be set here,
    // so an item is converted once.
    itemGrp->removeFromParent();
    itemGrp = nullptr;
}
