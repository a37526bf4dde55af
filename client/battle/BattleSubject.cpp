/*
 * Keeps references to the screen and its fight, so the screen must outlive the subject.
 */
#include "client/battle/BattleSubject.h"

#include "client/battle/KrScreenBattle.h"

BattleSubject::BattleSubject(KrScreenBattle& screen) : ScreenSubject(screen, "battle"), battle(screen), fight(screen.fight) {}
