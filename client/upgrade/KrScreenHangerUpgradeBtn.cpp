/*
 * Moves the two halves of the shutter apart or together, and only when the state really changes,
 * so repeated calls to open or close start no new tweens.
 */
#include "client/upgrade/KrScreenHangerUpgradeBtn.h"

#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrScreenHangerUpgradeBtn> KR_SCREEN_HANGER_UPGRADE_BTN;
constexpr double MIDDLE = 41, LEAF = 56;
}

void KrScreenHangerUpgradeBtn::setCost(int32_t gold) { updateTextInBox(txtCost, TextUtils::getNumberWithComma(gold)); }

Point KrScreenHangerUpgradeBtn::middleOfTop() const { return {x() + shutterTop.x(), y()}; }

void KrScreenHangerUpgradeBtn::slideShutter(bool open) {
    if (std::exchange(_isOpen, open) == open) return;
    tween(shutterTop, this).seconds(.25).to(Y, open ? -LEAF : 0);
    // Open, the lower half stands at 41 + 56 = 97.
    tween(shutterBottom, this).seconds(.25).to(Y, MIDDLE + (open ? LEAF : 0));
}
