#pragma once

#include "client/screens/KrBaseScreen.h"

class KeyEvent;
class KrButton;

/// Gives the player another name: the first time for free, then for more tokens each time.
class KrScreenChangeName final : public KrBaseScreen {
public:
    KrScreenChangeName();
    ~KrScreenChangeName() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< keeps what is typed
    void changeClicked();
    void backClicked() override;
    void nameChanged(); ///< the server has done it
    void typeOn();      ///< behind what is there, such as after a No

private:
    void createButtons();
    void setTexts() override;
    void showPrice();
    bool canPay() const;
    void validate();
    void keyPressed(const KeyEvent& event);

    TextField& txtTitle = child("txtTitle");
    TextField& txtInputName = child("txtInputName");
    TextField& txtCostTitle = child("txtCostTitle");
    TextField& txtCostValue = child("txtCostValue");
    TextField& txtFree = child("txtFree");
    Node& mcTokens = child("mcTokens");
    Container& mcTextHolder = child("mcTextHolder");
    Ref<KrButton> btnBack, btnChange, btnCancel;
    uint32_t _changeNameTokensPrice = 0; // 0 is free
};
