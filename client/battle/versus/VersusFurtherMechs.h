#pragma once

#include "client/battle/versus/VersusSubject.h"

class KrMechView;

/// Battles against the computer and replays with several mechs a side: the others look in behind the first ones.
class VersusFurtherMechs final : public VersusSubject {
public:
    explicit VersusFurtherMechs(KrScreenVS& screen) : VersusSubject(screen) {}
    void addInstantMultipleMechs();

private:
    void addInstantMech(uint32_t side, uint32_t slot, uint32_t place);
    void instantMechBuilt(KrMechView& view, uint32_t side, uint32_t place);
    void instantMechAnimInCompleted(KrMechView& view, uint32_t side, uint32_t place);
};
