#pragma once

#include "client/common/KrBaseClass.h"

/// How much fuel the player has, with the way to more.
class KrBattleCreditsBar final : public KrBaseClass {
public:
    KrBattleCreditsBar();
    void refresh() { show(" / "); }

private:
    void changed() { show("/"); }
    void show(std::string_view parter);
    void plusClicked();
    void left();

    TextField& txtAmount = child("txtAmount");
    Node& mcPlusSizer = child("mcPlusSizer");
};
