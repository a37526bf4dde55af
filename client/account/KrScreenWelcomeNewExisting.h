#pragma once

#include "client/account/InstallationData.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrBaseScreen.h"
#include "client/texts/KrSwitchToSpecificLanguagePanel.h"

#include <array>

class KrButton;

/// The first choice of all: a new player, or one with an account. Two mechs drop in and tease each other meanwhile, and the device's
/// language is proposed when it isn't the current one.
class KrScreenWelcomeNewExisting final : public KrBaseScreen {
public:
    KrScreenWelcomeNewExisting();
    void refreshScreen() override;
    void newPlayerData() override {}
    void onEnterFrameTrigger() override;
    void removeMe() override;
    void removeMechs();
    void removeSwitchToSpecificLanguagePanel(); ///< the player looks for a language elsewhere
    void refreshExistingPlayerButton() {}       ///< the button stays hidden, whatever becomes of the login

    void newPlayerClicked();
    void existingPlayerClicked() { alreadyHasAccountClicked(); }
    void alreadyHasAccountClicked();

private:
    /// One of the two mechs.
    struct Actor {
        Ref<KrMechView> view;
        uint32_t activateBreathingInXFrames = 0; // 0 when nothing is pending
    };

    void createButtons();
    void setTexts() override;
    void askWhoPlays(std::vector<InstallationData::Guest> guests);
    void playOnAs(const std::string& deviceId);
    void newPlayerClickedSub();

    void initSwitchToSpecificLanguagePanel();
    void switchToDetectedLanguageClicked(uint32_t languageID);
    void switchToDetectedLanguageAnimCompleted();

    void tryToActivateMechs(bool force = false);
    void activateMechs();
    void mechBuilt(size_t number);
    bool hasMechs() const { return bool(_mechs.front().view); }
    void moveMechs();
    void enter(size_t number);
    void animateMechs();

    TextField& txtAlreadyHasAccount = child("txtAlreadyHasAccount");
    TextField& txtGuestDetails = child("txtGuestDetails");
    KrSwitchToSpecificLanguagePanel& mcSwitchToSpecificLanguagePanel = child("mcSwitchToSpecificLanguagePanel");
    Clip& mcMechsHolder = child("mcMechsHolder");
    Ref<KrButton> btnNewPlayer, btnExistingPlayer, btnAlreadyHasAccount;

    std::array<Actor, 2> _mechs;
    uint32_t _moveMechsCountdown = 0;
    uint32_t _mechsTeaseFrameCounter = 0;
    size_t _mechsTeaseCurrentMech = 0;
    bool _firstRefresh = true;
};
