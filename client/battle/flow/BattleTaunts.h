#pragma once

#include "client/battle/BattleSubject.h"

class KrMechView;

/// What the sides say to each other, above their mechs.
class BattleTaunts final : public BattleSubject {
public:
    explicit BattleTaunts(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void tauntClicked(uint32_t tauntID);
    void activateTaunt(uint32_t battlePlayerID, uint32_t tauntID);   ///< the side as the server counts it
    void chatBubblesHandler();                                       ///< every tick
    static Point headOf(const KrMechView& view, const Node& inside); ///< where its bubble ends

private:
    void tease(uint32_t playerID, uint32_t number);

    bool _waitingForTaunt = false;
    std::array<Point, 2> _heads; // above the mechs; above the place of one that has fallen, until the next one comes
};
