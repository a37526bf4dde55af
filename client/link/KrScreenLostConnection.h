#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// Says that the link to the server is lost, and leads back to the login. Each `refreshScreen` is a loss of its own; after several in a
/// short time it offers help.
class KrScreenLostConnection final : public KrBaseScreen {
public:
    KrScreenLostConnection();
    ~KrScreenLostConnection() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the login closes it
    void backClicked() override;
    void contactSupportClickedSub();

private:
    void createButtons();

    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    Node& mcContactSupportHitArea = child("mcContactSupportHitArea");
    Ref<KrButton> btnBack, btnRefresh;
};
