#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// Shows which login services the account is linked to, links it to others, and logs out.
class KrScreenProfileAccounts final : public KrBaseScreen {
public:
    KrScreenProfileAccounts();
    ~KrScreenProfileAccounts() override;
    void initialize() override;
    void refreshScreen() override;
    void refreshButtonsAndStatus(); ///< after an account was linked or unlinked
    void newPlayerData() override { refreshScreen(); }

    void torvaneClicked();
    void googlePlayClicked();
    void itunesClicked();
    void facebookClicked();
    void logoutClicked();
    void backClicked() override;

private:
    /// The row of a service in the design.
    struct Row {
        std::string_view service;
        TextField &txtName, &txtStatus;
        Node* icon;
        Ref<KrButton> btnConnect, btnDisconnect;
    };
    void createButtons();
    void setTexts() override;
    void toggle(std::string_view service);

    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    Container& mcTextHolder = child("mcTextHolder");
    std::vector<Row> _rows;
    Ref<KrButton> btnLogout, btnBack;
};
