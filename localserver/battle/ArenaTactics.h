#pragma once

#include "localserver/battle/ArenaBattle.h"

/// What a made-up player does next, whose turn it is. It hits as hard as its heat allows, and else goes where it can.
ArenaAction chooseArenaAction(const ArenaBattle& battle);
