#include "client/battle/BattleSubject.h"

#include "client/battle/KrScreenBattle.h"

BattleSubject::BattleSubject(KrScreenBattle& screen) : battle(screen), fight(screen.fight), _screen(&screen) {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("battle");
}
BattleSubject::~BattleSubject() = default;
