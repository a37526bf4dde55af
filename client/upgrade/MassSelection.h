#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/ScreenSubject.h"
#include "client/upgrade/KrMassSelectionData.h"

class KrScreenHangerUpgrade;

/// Chooses the materials of a boost by what they are, for players who have many: the buttons above the list, and what a choice does.
class MassSelection final : public ScreenSubject {
public:
    explicit MassSelection(KrScreenHangerUpgrade& screen);

    void initialize();
    bool useMassSelection() const;
    bool isWindowOpen() const;
    void hideMassSelectionWindow();
    void refreshItemDropdownAndMassSelectionInterface(); ///< either the buttons are there, or the types of items
    void itemRemovedFromBoostSource();                   ///< by the boost panel

    const Ref<KrMassSelectionData> massSelectionData;

private:
    void massSelectionClicked();
    void clearMassSelectionClicked();
    void handleMassSelectionChanged();

    KrScreenHangerUpgrade& upgrade;
    KrBasicButton& btnMassSelection;
    KrBasicButton& btnMassSelectionHighlighted; // while the window is open
    KrBasicButton& btnClearMassSelection;
    Node& mcMassSelectionPosition;
};
