#pragma once

#include "client/battle/controls/BattlePlayerPanel.h"
#include "client/battle/controls/DestroyMechBadges.h"
#include "client/battle/controls/KrBattleAnnouncer.h"
#include "client/battle/controls/KrBattleTimerDisplay.h"
#include "client/battle/controls/KrChatBubble.h"
#include "client/kit/widgets/KrBar.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;
class KrMechBattleData;

/// The upper bar of a battle: both sides' values, the clock, the buttons for everything but actions, and what is announced.
///
/// A slot is a player's; a side is 1 or 2. Bars that are told to animate move to their new fill, others jump.
class KrScreenBattleInterfaceTop final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceTop();
    ~KrScreenBattleInterfaceTop() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the battle goes on as it is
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
    void cleanTexts();
    void showOpponentInterface();
    void hideOpponentInterface();
    void displayOpponentModules();
    void clearOpponentModules();
    void toolTipAreaMouseOverSub(const std::string& areaName);

    // What a control does, while a finger rests on it.
    void zoomInMouseOver() { explain(getScreenText("zoomIn")); }
    void zoomOutMouseOver() { explain(getScreenText("zoomOut")); }
    void quitMouseOver() { explain(getScreenText("quit")); }
    void optionsMouseOver() { explain(getGeneralText("options")); }
    void emotesOpenMouseOver() { explain(getScreenText("emotesOpen")); }
    void emotesCloseMouseOver() { explain(getScreenText("emotesClose")); }
    void pauseReplayMouseOver() { explain(getScreenText("pauseReplay")); }
    void playReplayMouseOver() { explain(getScreenText("playReplay")); }

    // The clock.
    void activateClock(uint32_t turn);
    void clockTimerNotice(); ///< the time is up
    void disableTimer();
    void startClockDelay(); ///< seconds that the server takes are the next turn's
    void stopAndResetDelayTimer();

    // Buttons.
    void enableControls(bool enable); ///< all of them
    void openEmotesClicked();
    void closeEmotesClicked();
    void pauseReplayClicked();
    void playReplayClicked();
    void showReplayProgressBar();
    void hideReplayProgressBar();
    void setReplayProgress(double share);

    // What is announced.
    void showAnnouncerText(const std::string& text, uint32_t colour, double seconds = 2, double scale = 1, bool wiggle = true);
    bool isAnnouncing() const { return mcBattleAnnouncer.isShouting(); }
    bool isSpeaking(uint32_t playerID) const;               ///< in a bubble over its mech
    void activateTurnOwnerMessage(const std::string& kind); ///< "myTurn" or "opponentTurn"
    void deactivateTurnOwnerMessage();
    void activateDestroyMechBadge(uint32_t side);
    void resetDestroyMechBadges();
    void playFinishMoveTitle(); ///< leads to the choice of finishing moves
    void finishMoveTextAnimationDone();
    void sendMessageSuccess(const std::string& text, uint32_t battlePlayerID); ///< what a player has written
    void showTaunt(const std::string& text, uint32_t battlePlayerID);          ///< a text of our own
    void resetWaitingForBattleResult();

private:
    BattlePlayerPanel& panelOf(uint32_t playerID);
    Ref<KrMechBattleData> mechOf(uint32_t playerID) const;
    void setOpponentShown(bool shown);
    void showModules(std::string_view type, uint32_t most, double column);
    bool isBattleWithResult() const; ///< that the server answers
    void explain(const std::string& text);
    void createControls();

    // The clock.
    void secondPassed(uint32_t turn);
    void stopClock() { ++_clockTurn; }
    void awaitNextTurn();
    uint32_t _clockTurn = 0; // the seconds of an older one no longer count
    int32_t _clockSeconds = 0;
    double _clockEnd = 0;    // by the date
    double _delayStart = -1; // in the runtime's milliseconds, or less than 0

    BattlePlayerPanel _left{*this, 1}, _right{*this, 2};
    KrBattleTimerDisplay& mcClock = child("mcClock");
    Container& mcAvatarsHolder = child("mcAvatarsHolder");
    Container& mcPlayer2Panel = child("mcPlayer2Panel");
    Node& mcPlayer2AvatarFrame = child("mcPlayer2AvatarFrame");
    Clip& mcReplay = child("mcReplay");
    KrBar& replayBar = mcReplay.child("replayBar");
    TextField& txtReplayProgress = mcReplay.child("txtReplayProgress");
    Clip& mcTurnOwnerMessage = child("mcTurnOwnerMessage");
    KrBattleAnnouncer& mcBattleAnnouncer = child("mcBattleAnnouncer");
    Clip& mcFinishMove = child("mcFinishMove");
    KrChatBubble &mcPlayer1ChatBubble = child("mcPlayer1ChatBubble"), &mcPlayer2ChatBubble = child("mcPlayer2ChatBubble");
    DestroyMechBadges _badges{*this};
    std::vector<Ref<Node>> _opponentModules; // for staff
    bool _isOpponentShown = true;
    bool _isBuilt = false;
    bool _isWaitingForResult = false;
    uint32_t _ticksWaitedForResult = 0;
    Ref<KrButton> btnQuit, btnOptions, btnZoomIn, btnZoomOut, btnEmotesOpen, btnEmotesClose, btnPauseReplay, btnPlayReplay;
};
