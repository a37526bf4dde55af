#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// The upper bar of a battle: both sides' values, the clock, the buttons for everything but actions, and what is announced.
///
/// A slot is a player's; a side is 1 or 2. Bars that are told to animate move to their new fill, others jump.
class KrScreenBattleInterfaceTop final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceTop();
    ~KrScreenBattleInterfaceTop() override;
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;

    // Both sides.
    void refreshHP(uint32_t playerID, bool animate);
    void refreshEnergy(uint32_t playerID, bool animate);
    void refreshHeat(uint32_t playerID, bool animate);
    void refreshBullets(uint32_t playerID, bool animate);
    void refreshRockets(uint32_t playerID, bool animate);
    void refreshResistance(uint32_t playerID, int32_t damageType, bool animate);
    void blinkResistance(uint32_t playerID, int32_t damageType);
    void refreshAP(uint32_t playerID);
    void refreshLevelAndRank(uint32_t playerID);
    void refreshOpponentBars(bool animate);
    void setNameAndFlag(uint32_t playerID, const std::string& countryCode);
    void showAvatarImage(bool profilePicture, uint32_t side);
    void removeAvatarImage(uint32_t side);
    void removeAvatarItem(uint32_t side);
    void createTextsBitmapForMobile(uint32_t side); ///< after its texts have changed
    void cleanTexts();
    void showOpponentInterface();
    void hideOpponentInterface();
    void displayOpponentModules();
    void clearOpponentModules();
    void toolTipAreaMouseOverSub(const std::string& areaName);

    // The clock.
    void activateClock(uint32_t turn);
    void clockTimerNotice(); ///< the time is up
    void disableTimer();
    void startClockDelay(); ///< seconds that the server takes are the next turn's
    void stopAndResetDelayTimer();

    // Buttons.
    void openEmotesClicked();
    void closeEmotesClicked();
    void pauseReplayClicked();
    void playReplayClicked();
    void showReplayProgressBar();
    void hideReplayProgressBar();

    // What is announced.
    void showAnnouncerText(const std::string& text, uint32_t colour, double seconds = 2, double scale = 1, bool wiggle = true);
    void activateTurnOwnerMessage(const std::string& kind); ///< "myTurn" or "opponentTurn"
    void deactivateTurnOwnerMessage();
    void activateDestroyMechBadge(uint32_t side);
    void resetDestroyMechBadges();
    void finishMoveTextAnimationDone();
    void sendMessageSuccess(const std::string& text, uint32_t battlePlayerID);
    void resetWaitingForBattleResult();

private:
    Ref<KrButton> btnQuit, btnOptions, btnZoomIn, btnZoomOut, btnEmotesOpen, btnEmotesClose, btnPauseReplay, btnPlayReplay;
};
