#pragma once

#include "client/screens/KrBaseScreen.h"
#include "client/texts/KrLanguageButton.h"
#include "runtime/base/Answer.h"

/// The scene behind the login screens. It starts the login, and once the player's data is there it leads on to the first screen of the
/// game, through the gifts and news of the day.
class KrScreenWelcomeBackground final : public KrBaseScreen {
public:
    KrScreenWelcomeBackground();
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< it leads the login itself
    void onEnterFrameTrigger() override;
    void removeMe() override;

    void showInitialLoginScreen(std::string_view loginError = "", bool removeSavedPassword = false);
    void newLanguageSelected();
    void refreshVersionText(std::string_view text = ""); ///< the client's version when there is none

    // The way to the first screen.
    void showWelcomeBack();
    void welcomeBackHandlerSub(); ///< goes on, also when one of the gifts has been taken
    void resetWelcomeBack();
    void playingAsGuest();

    // The server has answered.
    void gotOnlineMissionData();
    void newOnlineMissionCreated() { gotOnlineMissionData(); }
    void getOnlineMissionDataFailed();

    // The general library's second part, without which there is no first screen.
    void onGeneralExtensionLoadingOnEnterFrame(double bytesLoaded, double bytesTotal);
    void onGeneralExtensionLoadingComplete();

private:
    static constexpr uint32_t WELCOME_BACK_FRAMES = 45;

    void setTexts() override;
    void languagesClicked();
    void updateLanguageFlagIcon();
    void showChampions();
    void loadGeneralLibraryExtension();
    void welcomeBackHandler();

    void moveToNextScreen();
    void goTo(std::string_view location);
    void goToRunningMission();
    void underCover(void (KrScreenWelcomeBackground::*proceed)());
    Answer<> whileOpen(void (KrScreenWelcomeBackground::*proceed)());
    void proceedToMainMenu();
    void proceedToStarterPack();
    void proceedToWorldMapRecomendedMission();
    void proceedToOnlineTutorial();
    void proceedToOnlineMissionBaseMap();
    void openBaseMap(bool isGuest);

    void proceedToGuestMode();
    void startOpeningSequence();
    void goToGuestWorkshop();

    void staffAreaClicked(const Event& event);
    void onVersionTextClick();
    void serverInfoLoaded(const Event& event);
    void serverInfoFailed(const Event& event);

    Clip& mcChampions = child("mcChampions");
    TextField& txtVersion = child("txtVersion");
    Clip& mcClientVersionHitArea = child("mcClientVersionHitArea");
    Clip &mcStaffArea1 = child("mcStaffArea1"), &mcStaffArea2 = child("mcStaffArea2");
    KrLanguageButton& btnLanguages = child("btnLanguages");
    TextField& txtConnectingToServer = child("txtConnectingToServer");
    TextField& txtWelcomeBack = child("txtWelcomeBack");
    Clip& mcLoadingBackground = child("mcLoadingBackground");
    Clip& mcTextsHolder = child("mcTextsHolder");
    Clip& mcAvailableOnTheAppStore = child("mcAvailableOnTheAppStore");
    Clip& mcAvailableOnGooglePlay = child("mcAvailableOnGooglePlay");

    std::string _staffTaps;
    uint32_t _welcomeBackCountdown = 0; // ticks until the greeting gives way; 0 when there is none
    bool _isWaitingForMissionData = false;
    void (KrScreenWelcomeBackground::*_goOnWithExtension)() = nullptr; // when it is there
    bool _isWaitingForGeneralLibraryExtensionFirstTrigger = true;
    int32_t _generalLibraryExtensionLastProgress = -1;
};
