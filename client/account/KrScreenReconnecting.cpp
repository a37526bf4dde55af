/*
 * Writes the translated reconnecting text into its single field at each refresh.
 */
#include "client/account/KrScreenReconnecting.h"

#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenReconnecting> KR_SCREEN_RECONNECTING;
}

void KrScreenReconnecting::refreshScreen() { updateTextAndFormat(txtReconnecting, getGeneralText("reconnectingCaps")); }
