/*
 * Stores the selection at once; a disabled button shows it when enabled.
 */
#include "client/kit/buttons/KrBasicSelectable.h"

namespace {
const ClipClass<KrBasicSelectable> KR_BASIC_SELECTABLE;
}

void KrBasicSelectable::setSelected(bool selected) {
    _selected = selected;
    if (isEnabled()) goToState(restingState());
}
