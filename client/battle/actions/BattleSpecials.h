#pragma once

#include "client/battle/BattleSubject.h"

class KrMechView;

/// What changes the distance between the mechs: teleport, charge, crash and harpoon.
class BattleSpecials final : public BattleSubject {
public:
    explicit BattleSpecials(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override { _teleportDamageHandler = false; }

    void teleportLocationClicked(int32_t targetStep);
    void teleportLocally(int32_t targetStep); ///< the server's step, as in the next ones
    void teleportLocallySub(int32_t targetStep);
    void teleportSuccess(int32_t targetStep);
    void teleportSuccessSub(int32_t targetStep);
    void teleportDamageHandler(); ///< every tick

    void chargeClicked();
    void chargeLocally();
    void chargeLocallySub();
    void chargeSuccess();

    void crashLocally();
    void crashLocallySub();
    void crashSuccess();

    void harpoonClicked();
    void harpoonLocally();
    void harpoonLocallySub();
    void harpoonSuccess();

private:
    double teleportSize(const KrMechView& view) const;
    double teleportScale() const;
    void runInto(std::string_view kind); // "charge" or "crash"
    void impact(std::string_view kind);
    void harpoonReachedTarget();
    void harpoonAnimationEnded();

    bool _teleportDamageHandler = false;
};
