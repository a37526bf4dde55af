/*
 * Moves a number through its stages, one runFrame at a time: hidden delay, slowing flight, rest,
 * and shrinking until it is narrow enough to end. A speed of exactly 0 marks the end of the
 * flight. followView may come in between and refits size and distance to the camera's scale.
 */
#include "client/battle/field/KrFlyingNumber.h"

#include "runtime/text/TextField.h"

namespace {
constexpr double INITIAL_Y_SPEED = -8, Y_SPEED_REDUCE_RATIO = 0.9, Y_SPEED_MINIMUM = 0.5;
constexpr uint32_t DELAY_FRAMES_BEFORE_ALPHA_OUT = 18;
constexpr Colour INK = 0x1A1317;
constexpr double SHRINKING = 0.7, SMALLEST_WIDTH = 5;
const std::map<std::string_view, Colour> COLOURS{
    {"red", 0xFF5A3C}, {"green", 0x7CE04A}, {"orange", 0xFF9A3C}, {"yellow", 0xFFD23F}, {"blue", 0x5AB8FF}};
}

void KrFlyingNumber::initialize(const Look& look) {
    const auto number = makeClip("flyingNumber");
    TextField& text = number->child("txtNumber");
    text.setText(look.text);
    if (const auto colour = COLOURS.find(look.colour); colour != COLOURS.end()) text.setFormat({.colour = colour->second});
    number->changeEffects([](Effects& effects) { effects.filters = {Filter::glow(INK, 1, 5, 5, 12)}; }); // readable on fire, too
    addChild(number);
    _delayFrames = look.delayTicks;
    _viewScale = look.viewScale;
    _ySpeed = look.direction == "down" ? -INITIAL_Y_SPEED : INITIAL_Y_SPEED;
    setVisible(_delayFrames == 0);
}

void KrFlyingNumber::runFrame() {
    // With a delay of 3 it stays hidden for two ticks, appears on the third and starts to move on
    // the fourth.
    if (_delayFrames > 0) return setVisible(--_delayFrames == 0);
    if (_ySpeed != 0) {
        moveBy(0, _ySpeed / _viewScale);
        _risen += _ySpeed / _viewScale;
        _ySpeed *= Y_SPEED_REDUCE_RATIO;
        // Without this cut the speed would only come ever closer to 0 and the rest would not
        // begin. From 8 it takes 27 moves, about 75 units on the screen.
        if (std::abs(_ySpeed) < Y_SPEED_MINIMUM) _ySpeed = 0;
        return;
    }
    if (++_frameCounter <= DELAY_FRAMES_BEFORE_ALPHA_OUT) return;
    setScale(scaleX() * SHRINKING);
    if (width() < SMALLEST_WIDTH) end();
}

// Rescales the number and the way it has covered, while startY stays the same. When the scale goes
// from 1 to 2, a number that has risen 40 is halved in size and moved 20 back down. The scale must
// not be 0, as it is divided by.
void KrFlyingNumber::followView(double viewScale) {
    const double change = _viewScale / viewScale;
    setScale(scaleX() * change);
    moveBy(0, _risen * (change - 1));
    _risen *= change;
    _viewScale = viewScale;
}
