#pragma once

#include "client/screens/ScreenSubject.h"

class Fight;
class KrScreenBattle;

/// A subject of the battle screen: `battle.turns->startNewTurn()` reaches another.
class BattleSubject : public ScreenSubject {
protected:
    explicit BattleSubject(KrScreenBattle& screen);

    KrScreenBattle& battle;
    Fight& fight;
};
