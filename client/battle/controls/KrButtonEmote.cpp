/*
 * Sets up an emote button whose handlers receive its id, read when the event comes; a click is
 * passed on only while the click function is enabled, over and out without that check.
 */
#include "client/battle/controls/KrButtonEmote.h"

namespace {
const ClipClass<KrButtonEmote> KR_BUTTON_EMOTE;
}

void KrButtonEmote::initialize(std::string_view name, uint32_t id, Handler<uint32_t> click, Handler<uint32_t> over, Handler<uint32_t> out,
                               bool runAsMobile) {
    buttonID = id;
    const auto relay = [this](Handler<uint32_t> handler) { return Handler<>(this, [this, handler] { handler(buttonID); }); };
    const Handler<> clickRelay(this, [this, click] {
        if (_clickFunctionEnabled) click(buttonID);
    });
    initializeCore(name, {.click = clickRelay, .over = relay(over), .out = relay(out)}, runAsMobile);
}
