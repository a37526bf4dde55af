#pragma once

#include "client/screens/KrBaseScreen.h"

class KrBasicButton;

/// Stands in for a screen that has no class yet: its name and a button that closes it. Whatever operation is called, a function among its
/// arguments is the way on, which the button calls; without one it leads to what lies beneath, or to the main menu, and from there to the
/// accounts.
class KrScreenPlain final : public KrBaseScreen {
public:
    KrScreenPlain();
    void initialize() override;
    void backClicked() override;
    Argument call(std::string_view operation, Operations::Arguments arguments) override;

private:
    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    KrBasicButton& mcButton;
    std::function<void()> _wayOn;
};
