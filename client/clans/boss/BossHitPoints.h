#pragma once

#include <string>

class KrBar;
class PlayerClan;
class TextField;

// What is left of the clan's boss: a bar with its figures on it.

void prepareHitPoints(KrBar& bar, TextField& figures);
std::string fillHitPoints(KrBar& bar, const PlayerClan& clan); ///< answers the figures; a beaten boss has no bar
