/*
 * Fits a speech bubble to its text, holds it over an anchor point and closes it after a while.
 * showNewMessage lays it out and starts the countdown, onEnterFrameTrigger moves it and counts,
 * and closeMessage empties the text and lets the following ticks shrink the background until it is
 * hidden. An empty text without _isClosing means that no message is active.
 */
#include "client/battle/controls/KrChatBubble.h"

#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
const ClipClass<KrChatBubble> KR_CHAT_BUBBLE;

constexpr int MAX_ROWS = 5;
constexpr double ROW_HEIGHT = 19, MARGIN_X = 20, MARGIN_Y = 8, ARROW_INSIDE = 5;
constexpr int32_t TICKS = 120, TICKS_PER_ROW = 60;
constexpr double SHRINKING = 10, SMALLEST = 15;
}

void KrChatBubble::initialize() {
    txtMessage.setText("");
    mcArrow.stopAt(currentLabel());
}

void KrChatBubble::showNewMessage(std::string_view text) {
    if (!messageActive()) setY(-STAGE_HEIGHT); // out of sight until the next tick brings it over its mech
    _isClosing = false;
    // An empty text becomes a space, since messageActive takes an empty field for a closed bubble.
    updateTextAndFormat(txtMessage, text.empty() ? " " : text);
    txtMessage.setFormat({.colour = currentLabel() == "red" ? 0xFFF3D9 : 0x1A1317, .leading = 0});
    txtMessage.setFormat({.leading = ROW_HEIGHT - txtMessage.rowHeight(0)}); // the background grows by as much
    const int rows = std::clamp(txtMessage.rowCount(), 1, MAX_ROWS);
    setBackground(MARGIN_X + txtMessage.textWidth(), MARGIN_Y + ROW_HEIGHT * rows);
    txtMessage.setX((_width - txtMessage.width()) / 2);
    // One row stays for 120 ticks, three for 240, five or more for 360.
    _closesIn = TICKS + TICKS_PER_ROW * (rows - 1);
    setVisible(true);
}

void KrChatBubble::setBackground(double width, double height) {
    _width = width;
    _height = height;
    mcBackground.removeChildren();
    mcBackground.addChild(makeClip("bubble_" + std::string(currentLabel()), width, height));
    mcArrow.setPosition(width / 2, height - ARROW_INSIDE);
}

void KrChatBubble::onEnterFrameTrigger(Point anchor) {
    // The inner max keeps the bounds of clamp in order when the bubble is wider than the stage.
    setPosition(std::clamp(anchor.x - _width / 2, 0.0, std::max(0.0, STAGE_WIDTH - _width)), anchor.y - _height);
    // A bubble of one row is 27 high: it shrinks to 17, then to 7, and is hidden on the third
    // tick.
    if (_isClosing && _height > SMALLEST) {
        setBackground(_width, _height - SHRINKING);
    } else if (_isClosing) {
        _isClosing = false;
        setVisible(false);
    }
    if (_closesIn > 0 && --_closesIn == 0) closeMessage();
}

void KrChatBubble::closeMessage(bool immediately) {
    txtMessage.setText("");
    _closesIn = 0;
    _isClosing = !immediately && isVisible();
    if (immediately) setVisible(false);
}
