#pragma once

#include "localserver/battle/Battle.h"

#include <functional>

/// What a made-up player does next, whose turn it is. It hits as hard as its heat allows, and else goes where it can.
TurnAction chooseAction(const Battle& battle);

/// A battle of two whom the server plays, from where it is to its end, or as long as anybody would fight.
void fightOut(Battle& battle, const std::function<void(const Battle::Call&)>& happened = {});
