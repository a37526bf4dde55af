/*
 * Binds a subject to its screen and that screen's grid by reference, so the screen must outlive
 * it.
 */
#include "client/missions/MapSubject.h"

#include "client/missions/KrScreenMissionBaseMap.h"

MapSubject::MapSubject(KrScreenMissionBaseMap& screen) : ScreenSubject(screen, "missionBaseMap"), map(screen), grid(screen.grid) {}
