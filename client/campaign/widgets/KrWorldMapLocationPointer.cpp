/*
 * Shows a marker that grows in and shrinks away, with a thumbnail and a counter as options.
 * initialize has to come first: it stores the handler for taps, sets the state to shown and hides
 * thumbnail and counter until their setters are called. showMe and hideMe animate the scale, while
 * a tap hides the marker at once and then calls the handler.
 */
#include "client/campaign/widgets/KrWorldMapLocationPointer.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrWorldMapLocationPointer> KR_WORLD_MAP_LOCATION_POINTER;
constexpr double SECONDS = 0.13;
constexpr uint32_t THEMES = 9;
}

KrWorldMapLocationPointer::KrWorldMapLocationPointer() {
    generateSingletonClassesPointers();
    on("removed", this, &KrWorldMapLocationPointer::leftDisplay);
}

void KrWorldMapLocationPointer::initialize(Handler<> clicked) {
    mcHitArea.on(POINTER_CLICK, this, &KrWorldMapLocationPointer::tapped);
    _clicked = std::move(clicked);
    _isShowing = true;
    _isHiding = false;
    setVisible(true);
    setScale(1);
    mcEnemyThumb.setVisible(false);
    mcCounter.setVisible(false);
}

void KrWorldMapLocationPointer::setCounter(uint32_t count) {
    mcCounter.setVisible(true);
    mcCounter.setText(std::to_string(count));
}

void KrWorldMapLocationPointer::setEnemyAvatar(std::string_view avatar, uint32_t colorID, uint32_t themeID) {
    Clip& background = mcEnemyThumb.child("mcMissionBackground");
    // The frames are numbered from 1, so a themeID of 0 gives theme1 and 12 gives theme9.
    background.stopAt("theme" + std::to_string(std::clamp(themeID, 1u, THEMES)));
    Container& holder = mcEnemyThumb.child("mcMechHolder");
    const Node& sizer = mcEnemyThumb.child("mcSizer");
    const auto picture = externalAssetsM->getAssetAtOnce("items1", std::string(avatar) + "_thumb", sizer.width(), sizer.height());
    dataM->itemPictures->colorItemGrp(*picture, colorID);
    holder.removeChildren();
    holder.addChild(picture);
    mcEnemyThumb.setVisible(true);
}

void KrWorldMapLocationPointer::setDirection(std::string_view direction) {
    if (mcBackground.currentLabel() != direction) mcBackground.stopAt(direction);
}

void KrWorldMapLocationPointer::showMe() {
    if (_isShowing) return;
    _isShowing = true;
    _isHiding = false;
    setVisible(true);
    // A hiding tween may still be running, and both would pull at the same scale.
    stopTweens(*this);
    tween(*this, this).seconds(SECONDS).to(SCALE, 1);
}

void KrWorldMapLocationPointer::hideMe() {
    if (_isHiding) return;
    _isHiding = true;
    _isShowing = false;
    stopTweens(*this);
    tween(*this, this).seconds(SECONDS).to(SCALE, HIDE_TARGET_SCALE).then([this] { setVisible(false); });
}

void KrWorldMapLocationPointer::tapped() {
    if (_isHiding) return;
    stopTweens(*this);
    // The state is settled before the handler is called, so a showMe from within it takes effect,
    // and a second tap is ignored.
    _isHiding = true;
    _isShowing = false;
    setScale(HIDE_TARGET_SCALE);
    setVisible(false);
    _clicked();
}

void KrWorldMapLocationPointer::leftDisplay() {
    stopTweens(*this);
    // Only initialize adds this listener, so it has to run again if the marker is to be tapped
    // after it was removed.
    mcHitArea.removeListenersOf(this);
}
