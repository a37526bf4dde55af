#pragma once

#include "client/battle/BattleSubject.h"
#include "runtime/value/Value.h"

/// Quitting, surrendering, and the one way out of every battle.
class BattleLeaving final : public BattleSubject {
public:
    explicit BattleLeaving(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override { _durabilityChanges = Value::list(); }

    void quitClicked();
    void tryToQuitBattle();
    void quitBattleVSPlayerConfirmed();
    void quitBattleVSComputerConfirmed();
    void quitCancelled() {}
    void surrender();
    void surrenderSuccess();
    void opponentQuitBattle();
    bool allowWaitingForBattleResultPopup() const;

    void closeScreen();
    void closeScreenSuccess();
    void cleanBattle(bool keepGameType = false);
    void applyDurabilityChangesAtTheEndOfBattle(const Value& changes) { _durabilityChanges = changes; }

private:
    void cleanBattleField();
    Value _durabilityChanges = Value::list();
};
