/*
 * Switches the frame between its "focus" and "empty" labels on the focus events of the input given
 * to follow.
 */
#include "client/kit/widgets/KrInputFrame.h"

#include "runtime/text/TextField.h"

namespace {
const ClipClass<KrInputFrame> KR_INPUT_FRAME;
}

void KrInputFrame::follow(TextField& input) {
    input.on(FOCUS_GAINED, this, &KrInputFrame::glow);
    input.on(FOCUS_LOST, this, &KrInputFrame::fade);
}
