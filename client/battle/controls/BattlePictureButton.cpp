/*
 * Fits a picture into a button and switches its background between up and down. Mouse reactions go
 * to a KrButtonCore, which initializeCore has to create before the enable, disable and sound
 * methods can use it. The picture's holder sinks together with the pressed background.
 */
#include "client/battle/controls/BattlePictureButton.h"

namespace {
constexpr double PRESSED_DEPTH = 4; // as far as the designed background sinks
}

void BattlePictureButton::initializeCore(std::string_view name, KrButtonCore::Handlers handlers, bool runAsMobile) {
    setName(name);
    buttonCore = make<KrButtonCore>();
    buttonCore->initialize(&mouseHitArea, std::move(handlers), runAsMobile);
    // On mobile the core never gets the mouse-over clip, so it has to be hidden here.
    if (runAsMobile)
        mouseOverEffect.setVisible(false);
    else
        buttonCore->setMouseOverEffect(&mouseOverEffect);
    buttonCore->setSelectedEffect(&selectedEffect);
    buttonCore->setDisabledEffect(&disabledEffect);
}

void BattlePictureButton::setPicture(const Ref<Clip>& picture, double margin) {
    if (_picture) _picture->removeFromParent();
    _picture = picture;

    const double roomWidth = pictureSizer.width(), roomHeight = pictureSizer.height();
    const double width = picture->width(), height = picture->height();
    // The longer side decides the scale. A 200 by 100 picture in a 50 by 50 room gets 0.25; a
    // margin of 5 multiplies that by 1 - 10 / 50, which leaves 40 by 20.
    double scale = width > height ? roomWidth / width : roomHeight / height;
    const double longer = std::max(width, height) * scale;
    if (margin > 0) scale *= 1 - 2 * margin / longer;
    picture->setSize(width * scale, height * scale);
    pictureHolder.addChild(picture);
    const Rect box = picture->bounds(&pictureHolder); // what is drawn needn't begin at the picture's origin
    picture->moveBy((roomWidth - box.width) / 2 - box.x, (roomHeight - box.height) / 2 - box.y);
}

void BattlePictureButton::showBackground(bool isPressed) {
    mcBackgroundUp.setVisible(!isPressed);
    mcBackgroundDown.setVisible(isPressed);
    pictureHolder.setY(pictureSizer.y() + (isPressed ? PRESSED_DEPTH : 0));
}

void BattlePictureButton::activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound) {
    buttonCore->activateSoundFunctions(std::move(clickSound), std::move(rolloverSound));
}
