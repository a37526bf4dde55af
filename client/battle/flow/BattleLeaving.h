#pragma once

#include "client/battle/BattleSubject.h"
#include "runtime/value/Value.h"

/// Quitting, surrendering, and the one way out of every battle.
class BattleLeaving final : public BattleSubject {
public:
    explicit BattleLeaving(KrScreenBattle& screen) : BattleSubject(screen) {}

    void reset() override { _isDecided = false; }

    void quitClicked();
    void preventQuitting(); ///< once it is decided, also for whoever is being asked just then
    void resultArrived();   ///< from the server, before the last blow is seen
    bool isDecided() const { return _isDecided; }
    bool hasLeft() const; ///< a battle that is calculated here, and that nobody has to end
    void tryToQuitBattle();
    void quitBattleVSPlayerConfirmed();
    void quitBattleVSComputerConfirmed();
    void quitCancelled() {}
    void surrender();
    void surrenderSuccess();
    void opponentQuitBattle();
    bool allowWaitingForBattleResultPopup() const;

    void closeScreen() { closeScreenSuccess(); }
    void closeScreenSuccess();
    void cleanBattle(bool keepGameType = false);
    void applyDurabilityChangesAtTheEndOfBattle(const Value&) {} ///< items no longer wear

private:
    bool _isDecided = false;
    void lockButtons();
    void cleanBattleField();
    void returnFromTutorial();
    void returnFromBattle(uint32_t gameType);
    void returnFromReplay();
    void resetBattleState();
    void closeBars();
};
