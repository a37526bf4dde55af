#include "client/battle/field/KrFlyingNumber.h"

#include "runtime/text/TextField.h"

namespace {
constexpr uint32_t TICKS = 50, TICKS_FADING = 15;
constexpr double SPEED = 1.6;
const std::map<std::string_view, Colour> COLOURS{
    {"red", 0xFF5A3C}, {"green", 0x7CE04A}, {"orange", 0xFF9A3C}, {"yellow", 0xFFD23F}, {"blue", 0x5AB8FF}};
}

void KrFlyingNumber::initialize(const Look& look) {
    const auto number = makeClip("flyingNumber");
    TextField& text = number->child("txtNumber");
    text.setText(look.text);
    if (const auto colour = COLOURS.find(look.colour); colour != COLOURS.end()) text.setFormat({.colour = colour->second});
    addChild(number);
    _delayTicks = look.delayTicks;
    _rise = look.direction == "down" ? SPEED : -SPEED;
    setVisible(_delayTicks == 0);
}

void KrFlyingNumber::runFrame() {
    if (_delayTicks > 0) return setVisible(--_delayTicks == 0);
    moveBy(0, _rise * scaleY());
    if (++_ticks > TICKS - TICKS_FADING) setAlpha(double(TICKS - _ticks) / TICKS_FADING);
    if (_ticks >= TICKS) end();
}
