/*
 * Fills the middle of the versus screen: first the VS image, then the pick panel with its counter,
 * while the clock drops in from its hiding place above.
 */
#include "client/battle/versus/KrVSCenterInterface.h"

#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrVSCenterInterface> KR_VS_CENTER_INTERFACE;
constexpr double CLOCK_WAITS_ABOVE = 60;
constexpr double SECONDS = 0.4, TINY = 0.01;
}

KrVSCenterInterface::KrVSCenterInterface() {
    generateSingletonClassesPointers();
    // _clockInitialYPos was read by its member initialiser before this body runs, so it still
    // holds the designed height the clock comes back to.
    mcClock.moveBy(0, -CLOCK_WAITS_ABOVE);
    mcClock.setVisible(false); // it would look out from behind the frame
}

void KrVSCenterInterface::showPickMechInterface(uint32_t maxMechs) {
    tween(mcVSImage, this).seconds(SECONDS).to(SCALE, TINY).then([this] { mcVSImage.setVisible(false); });
    mcClock.setVisible(true);
    tween(mcClock, this).seconds(SECONDS).to(Y, _clockInitialYPos);
    mcPickPanel.setVisible(true);
    tween(mcPickPanel, this).seconds(SECONDS).from(ALPHA, 0).to(ALPHA, 1);
    updateTextAndFormat(txtPickMechs, getSpecificText("vs_pickMechs"));
    // Has to be set before the next call, which prints it: with 2 the text starts as "0 / 2".
    _maxMechs = maxMechs;
    updateMechsSelected(0);
}

void KrVSCenterInterface::updateMechsSelected(size_t count) {
    txtMechsSelected.setText(std::to_string(count) + " / " + std::to_string(_maxMechs));
}
