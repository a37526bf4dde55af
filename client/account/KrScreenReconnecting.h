#pragma once

#include "client/screens/KrBaseScreen.h"

/// Says that the game logs in again by itself. Nothing can be touched meanwhile.
class KrScreenReconnecting final : public KrBaseScreen {
public:
    void refreshScreen() override;

private:
    TextField& txtReconnecting = child("txtReconnecting");
};
