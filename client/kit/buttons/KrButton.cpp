/*
 * Builds a button from its design's parts and leaves the question of whether it can be used to a
 * KrButtonCore. Caption and picture are moved onto a common face, which sinks and fades as one
 * when the core reports a change of its overlays. In phone mode, caption, picture and background
 * are replaced by drawn pictures, so a change to one of them shows only after it is drawn again.
 * `initialize` creates the core and must come before enabling, disabling or setting sounds.
 */
#include "client/kit/buttons/KrButton.h"

#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/PictureNode.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrButton> KR_BUTTON;

constexpr Colour INK = 0x1A1317;
constexpr double PRESSED_DEPTH = 5; // as far as the designed plates sink
constexpr double DISABLED_ALPHA = .5;
constexpr double BORDER_REACH = 6;
constexpr double TEXT_MARGINS = 4;
}

// Moves the picture holder and the caption from the button to the face, the caption above the
// picture. The face is added last and so lies over the other children; it takes no input, which
// leaves the pointer to mouseHitArea.
KrButton::KrButton() {
    if (pictureHolder) _face->addChild(pictureHolder);
    if (txtButtonName) _face->addChild(txtButtonName);
    _face->setTakesInput(false);
    _face->setChildrenTakeInput(false);
    addChild(_face);
}

KrButton::~KrButton() = default;

void KrButton::initialize(std::string_view caption, std::string_view background, const Ref<Clip>& picture, Handler<> click,
                          bool runAsMobile) {
    _runAsMobile = runAsMobile;
    buttonCore = make<KrButtonCore>();
    // Must precede the effects below: the core refuses the selected and mouse-over effects until
    // it is initialised.
    buttonCore->initialize(&mouseHitArea, {.click = std::move(click)}, runAsMobile);
    // The core registers no listeners in phone mode, so the button follows rolling over and out
    // itself and hides the mouse-over effect at the start. Otherwise the core does both.
    if (runAsMobile) {
        showPointer(false);
        mouseHitArea.on(POINTER_ROLL_OVER, this, &KrButton::pointerOver);
        mouseHitArea.on(POINTER_ROLL_OUT, this, &KrButton::pointerOut);
    } else {
        buttonCore->setMouseOverEffect(&mouseOverEffect);
    }
    buttonCore->setSelectedEffect(&selectedEffect, {this, &KrButton::sinkFace});
    buttonCore->setDisabledEffect(&disabledEffect, {this, &KrButton::fadeFace});

    setButtonName(caption);
    if (!background.empty()) setBackground(background);
    if (picture && !pictureHolder) {
        OvLogger::log("KrButton error : cannot add a picture");
    } else if (picture) {
        // The border has to be set first, because replacePicture draws it into the picture in
        // phone mode.
        addPictureBlackBorder(false);
        replacePicture(picture);
    }
    // Comes last, once setBackground has chosen the frame to be drawn.
    if (_runAsMobile && mcBackground) drawBackground();
}

// Caption.

void KrButton::setButtonName(std::string_view caption) {
    if (!txtButtonName) return;
    updateTextAndFormat(*txtButtonName, caption, _fontSize);
    if (_runAsMobile) drawCaption();
}

/// The text itself stays, hidden, for the next caption.
void KrButton::drawCaption() {
    if (_captionBitmap) _captionBitmap->removeFromParent();
    // Undoes the hiding of the previous call, so that the text can be drawn.
    txtButtonName->setVisible(true);
    txtButtonName->setHeight(std::max(txtButtonName->height(), txtButtonName->textHeight() + TEXT_MARGINS)); // Arabic reaches lower
    _captionBitmap = ImageUtils::replaceByPicture({txtButtonName}, 0, 0, ImageUtils::sharpnessIn(*this));
    txtButtonName->setVisible(false);
    // Puts the hidden text back on the face, with the new picture above it.
    _face->addChild(txtButtonName);
    _face->addChild(_captionBitmap);
}

// A positive size is applied to the text at once; 0 or -1 is only stored and takes effect with the
// next setButtonName. In phone mode the picture of the caption, too, changes only then.
void KrButton::changeFontSize(int32_t size) {
    _fontSize = size;
    if (size <= 0 || !txtButtonName) return;
    txtButtonName->setDefaultFormat({.size = size});
    txtButtonName->setFormat({.size = size});
}

void KrButton::changeFontColor(Colour colour) {
    if (txtButtonName) txtButtonName->setFormat({.colour = colour});
}

// Background and picture.

void KrButton::setBackground(std::string_view label) {
    // The effects have frames for the colours as well. A plate without this label stays on its
    // present frame.
    for (Clip* plate : {mcBackground, &selectedEffect, &mouseOverEffect})
        if (plate && plate->hasLabel(label)) plate->stopAt(label);
}

void KrButton::drawBackground() {
    // Read before the background is replaced, so that its picture gets the same place in the
    // stacking order and doesn't cover what lies above.
    const int position = positionOf(mcBackground);
    addChildAt(ImageUtils::replaceByPicture({mcBackground}, 0, 0, ImageUtils::sharpnessIn(*this)), position);
}

/// As large as its place allows, which a wide button stretches, but in its own proportions.
void KrButton::replacePicture(const Ref<Clip>& picture) {
    if (_picture) _picture->removeFromParent();
    _picture = picture;
    // The smaller ratio makes both sides fit. A picture of 200 x 200 in a place of 100 x 50 gets
    // min(0.5, 0.25) = 0.25, so it becomes 50 x 50 and moves 25 to the right to stand in the
    // middle. The picture must have a width and a height above 0.
    const double scale = std::min(pictureSizer->width() / picture->width(), pictureSizer->height() / picture->height());
    const double width = picture->width() * scale, height = picture->height() * scale;
    _picture->setPosition(pictureSizer->x() + (pictureSizer->width() - width) / 2,
                          pictureSizer->y() + (pictureSizer->height() - height) / 2);
    _picture->setSize(width, height);
    pictureHolder->addChild(_picture);
    if (_runAsMobile) drawPicture();
}

/// The border is drawn with the picture; a later one has none.
void KrButton::drawPicture() {
    if (_pictureBitmap) _pictureBitmap->removeFromParent();
    // The effects pass from the holder to the picture, or the border would be drawn a second time
    // around the finished bitmap. For a border on the next picture, call addPictureBlackBorder
    // again before replacePicture.
    _picture->setEffects(pictureHolder->effects());
    pictureHolder->setEffects({});
    _pictureBitmap = ImageUtils::replaceByPicture({_picture.get()}, BORDER_REACH, BORDER_REACH, ImageUtils::sharpnessIn(*this));
    pictureHolder->addChild(_pictureBitmap);
}

void KrButton::replaceItem(const Ref<KrItem>& item) {
    if (_item) _item->removeMe();
    _item = item;
    // An item is placed with its origin in the middle of the sizer, a picture with its origin at a
    // corner. The item is neither drawn as a bitmap nor does it take away a picture that is
    // already there.
    _item->setPosition(pictureSizer->x() + pictureSizer->width() / 2, pictureSizer->y() + pictureSizer->height() / 2);
    _item->setSize(pictureSizer->width(), pictureSizer->height());
    pictureHolder->addChild(_item);
}

void KrButton::addPictureBlackBorder(bool strong) {
    pictureHolder->setEffects({.filters = {strong ? Filter::glow(INK, 1, 6, 6, 8) : Filter::glow(INK, 1, 4, 4, 5)}});
}

// States.

/// Also where touches are found by the touch dispatch: a mouse may be there. A button that it leaves isn't pressed any more.
void KrButton::showPointer(bool isOver) {
    // Asks only whether the button is enabled; a busy director or the tutorial doesn't hold back
    // this effect.
    mouseOverEffect.setVisible(isOver && buttonCore->isButtonEnabled());
    if (!isOver) buttonCore->removeSelectedEffect();
}

void KrButton::sinkFace(bool isPressed) { _face->setY(isPressed ? PRESSED_DEPTH : 0); }

void KrButton::fadeFace(bool isDisabled) { _face->setAlpha(isDisabled ? DISABLED_ALPHA : 1); }

void KrButton::enableMe() { buttonCore->enableMe(); }

void KrButton::disableMe() { buttonCore->disableMe(true); }

void KrButton::disableMe_noDisabledEffect() { buttonCore->disableMe(false); }

void KrButton::activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound) {
    buttonCore->activateSoundFunctions(std::move(clickSound), std::move(rolloverSound));
}
