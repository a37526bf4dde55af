#pragma once

#include "localserver/battle/ArenaBattle.h"

#include <functional>

/// What a made-up player does next, whose turn it is. It hits as hard as its heat allows, and else goes where it can.
ArenaAction chooseArenaAction(const ArenaBattle& battle);

/// A battle of two whom the server plays, from where it is to its end, or as long as anybody would fight.
void fightOut(ArenaBattle& battle, const std::function<void(const ArenaBattle::Call&)>& happened = {});
