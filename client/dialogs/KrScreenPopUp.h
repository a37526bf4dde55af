#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// Announces a new attack in the tutorial's battle: a banner opens, and a copy of the attack's button flies into its place.
class KrScreenPopUp final : public KrBaseScreen {
public:
    KrScreenPopUp();
    ~KrScreenPopUp() override;
    void initialize() override;
    void refreshScreen() override; ///< by the battle, which has hidden the button in its bottom bar
    void newPlayerData() override {}
    void OKClicked();

private:
    void backgroundOpened();
    void buttonArrived();
    void backgroundClosed();
    void showHints(std::string_view frame);
    Ref<Node> newButton() const;

    Clip& mcBackground = child("mcBackground");
    TextField& txtTitle = child("txtTitle");
    Clip& mcTutorialArrow_button = child("mcTutorialArrow_button");
    Clip& mcTutorialMarker_button = child("mcTutorialMarker_button");
    Ref<KrButton> btnOK;
};
