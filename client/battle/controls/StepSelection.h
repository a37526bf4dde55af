#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenBattle;
class KrScreenBattleInterfaceBottom;

/// The player chooses a step of the field, for walking, jumping or a teleport. Those within reach are marked.
class StepSelection final : public ScreenSubject {
public:
    explicit StepSelection(KrScreenBattleInterfaceBottom& bar);
    bool isActive() const { return !_mode.empty(); }
    void start(std::string_view mode); ///< "walk", "walkAndJump" or "teleport"
    void end();
    void fieldClicked(); ///< a step within reach ends the choice, and the mech goes there

private:
    void showSteps() const;
    Ref<KrScreenBattle> battle() const;

    KrScreenBattleInterfaceBottom& bar;
    std::string _mode; // "" while nothing is chosen
};
