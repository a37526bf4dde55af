#pragma once

struct Clan;
class LocalServer;

/// What its members get for a victory of the clan: gold now and then, and a box at each of the numbers that their bar shows.
void rewardClanWin(const Clan& clan, LocalServer& server);
