#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenMainMenu;

/// A subject of the main menu: `menu.turntable->selectMech(2)` reaches another.
class MenuSubject : public ScreenSubject {
protected:
    explicit MenuSubject(KrScreenMainMenu& screen);

    KrScreenMainMenu& menu;
};
