/*
 * Shows one place for a mech and reports presses on it. The two buttons and the hit area share one
 * method, which hands the slot and its present state to the handler. A press changes nothing here
 * by itself: the look follows when setSelected is called.
 */
#include "client/battle/versus/KrVSPickMechInterface.h"

#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrVSPickMechInterface> KR_VS_PICK_MECH_INTERFACE;
}

KrVSPickMechInterface::KrVSPickMechInterface() {
    btnSelect.on(HIT, this, &KrVSPickMechInterface::pressed);
    btnDeselect.on(HIT, this, &KrVSPickMechInterface::pressed);
    mcHitArea.on(POINTER_CLICK, this, &KrVSPickMechInterface::pressed);
    on("removed", this, &KrVSPickMechInterface::disableMe);
}

void KrVSPickMechInterface::initialize(uint32_t ID, bool showButtons, bool selected, const Handler<uint32_t, bool>& onSelectionUpdate) {
    _showButtons = showButtons;
    mcOpponentSelectionStatus.setVisible(!showButtons);
    if (!showButtons) {
        constexpr double TO_THE_LEFT = -1;
        mcMechHolder.setScaleX(TO_THE_LEFT);
        mcMechBackground.stopAt("opponent");
        for (KrBasicButton* button : {&btnSelect, &btnDeselect}) button->setVisible(false);
        return;
    }
    _ID = ID;
    _selectionUpdateOutput = onSelectionUpdate;
    setSelected(selected);
}

void KrVSPickMechInterface::setSelected(bool selected) {
    _selected = selected;
    // Enabling here takes back what disableMe did to the buttons, so a caller that wants a final
    // state sets it first and disables afterwards.
    btnSelect.enableMe();
    btnDeselect.enableMe();
    btnSelect.setVisible(_showButtons && !selected);
    btnDeselect.setVisible(_showButtons && selected);
    // An opponent's status goes to "picked" and has no way back: false leaves it at the frame it
    // shows.
    if (_showButtons)
        mcMechBackground.stopAt(selected ? "picked" : "own");
    else if (selected)
        mcOpponentSelectionStatus.stopAt("picked");
}

void KrVSPickMechInterface::disableMe() {
    btnSelect.disableMe();
    btnDeselect.disableMe();
    mcHitArea.off(POINTER_CLICK, this, &KrVSPickMechInterface::pressed);
}

void KrVSPickMechInterface::pressed() { _selectionUpdateOutput(_ID, _selected); }
