#pragma once

#include "client/battle/BattleSubject.h"

/// Turns, their clocks, and when the player may touch the buttons.
class BattleTurns final : public BattleSubject {
public:
    explicit BattleTurns(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void tryToStartFirstTurn(); ///< by whatever it has waited for
    void startNewTurn();
    void endTurnSuccess(bool delayEndTurn, bool swapPlayersOnly);
    void endTurnDelayHandler(); ///< every tick
    void refreshMechsDepth();   ///< whose turn it is stands in front

    // Clocks: the server's in its battles, the top bar's against bots.
    void timerNotice();
    void timerEnded();
    void clientSideTimerEnded();
    void notMyTurn();

    // The buttons. The reason for disabling decides whether they also slide away.
    void enableInterface();
    void disableInterface(std::string_view reason);
    void showInterface();
    void hideInterface(bool moveOut = false, bool forceHide = false);
    bool interfaceEnabled = true; ///< walks and jumps are taken
    bool skipStartNewActionEnbaleInterface = false;

private:
    void enableTopInterfaceButtons();
    bool isOpponentLeft() const;
    bool isTooLate() const;

    bool _timerNotice = false;
    bool _endTurnDelayHandler = false;
    int32_t _endTurnFrameCounter = 0;
};
