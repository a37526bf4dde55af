/*
 * Ties a subject to the main menu's screen and name.
 */
#include "client/menu/MenuSubject.h"

#include "client/menu/KrScreenMainMenu.h"

MenuSubject::MenuSubject(KrScreenMainMenu& screen) : ScreenSubject(screen, "mainMenu"), menu(screen) {}
