#pragma once

#include "client/common/Handler.h"
#include "client/screens/KrBaseScreen.h"

class KrLanguageButton;

/// Flags to choose the language by. Whoever opens the panel puts it beside its own button. It closes at a tap beside it, and with the
/// screen that it belongs to.
class KrScreenLanguageSelection final : public KrBaseScreen {
public:
    KrScreenLanguageSelection();
    void refreshScreen(Handler<> chosen); ///< called before the panel closes, also when the language stays the same
    void languageClicked(uint32_t languageID);
    void backClicked() override;

private:
    static constexpr uint32_t NUM_OF_BUTTONS = 14;
    KrLanguageButton& button(uint32_t place) const; ///< from 1
    void outsideClicked();
    void screensChanged();
    void flagClicked(const Event& event);
    void fitBackground(uint32_t buttons);

    Clip& mcOutside = child("mcOutside");
    Clip& mcBackground = child("mcBackground");
    Clip& mcButtonMarker = child("mcButtonMarker");
    Handler<> _chosen;
};
