#pragma once

#include "client/common/Handler.h"
#include "client/kit/buttons/KrBasicButton.h"

/// A mech to pick, or one of the opponent's. What a press means is decided by whoever listens.
class KrVSPickMechInterface final : public Clip {
public:
    KrVSPickMechInterface();
    /// The opponent's shows no buttons and hears no presses. The handler gets the slot, and whether it is selected now.
    void initialize(uint32_t ID = 0, bool showButtons = false, bool selected = false,
                    const Handler<uint32_t, bool>& onSelectionUpdate = {});
    void setSelected(bool selected);
    bool isSelected() const { return _selected; }
    void disableMe(); ///< for good

    Container& mcMechHolder = child("mcMechHolder");

private:
    void pressed();

    KrBasicButton& btnSelect = child("btnSelect");
    KrBasicButton& btnDeselect = child("btnDeselect");
    Clip& mcMechBackground = child("mcMechBackground");
    Clip& mcOpponentSelectionStatus = child("mcOpponentSelectionStatus");
    Clip& mcHitArea = child("mcHitArea");
    uint32_t _ID = 0;
    bool _selected = false;
    bool _showButtons = false;
    Handler<uint32_t, bool> _selectionUpdateOutput;
};
