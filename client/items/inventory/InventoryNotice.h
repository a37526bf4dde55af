#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

/// What the small screens about room in the inventory share. Their texts are set once and become pictures.
class InventoryNotice : public KrBaseScreen {
protected:
    void initialize() override;
    void backClicked() override { removeMe(); }
    void offerRoom();              ///< for tokens, with the button `btnBuy`
    void newPlayerData() override; ///< there may be room by now, or it has another price

    void write(std::string_view field, std::string text);
    std::string used(std::string_view textName, uint32_t items) const; ///< "70 / 100"
    uint32_t countedItems() const;                                     ///< against the limit
    std::string moreSlots() const;

    template<class Screen> void onHit(std::string_view button, void (Screen::*method)()) {
        KrBasicButton& pressed = child(button);
        pressed.on(HIT, static_cast<Screen*>(this), method);
    }

    InventoryNotice();

private:
    void buyClicked();
};
