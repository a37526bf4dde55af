#pragma once

#include "client/workshop/WorkshopSubject.h"
#include "runtime/base/Answer.h"

class KrMechView;

/// The picture of the mech, and its weight below it.
class WorkshopMech final : public WorkshopSubject {
public:
    static constexpr uint32_t WEIGHT_EMPHASIZE_VAL = 900;

    explicit WorkshopMech(KrScreenWorkshop& screen);
    ~WorkshopMech() override;
    void refreshMechView();
    void removeMe();
    void onEnterFrameTrigger();
    const Ref<KrMechView>& view() const { return _mechView; }
    bool hasTorso() const; ///< as it was built last

    void activateGlow(Answer<> then); ///< the mech glows and shows off

private:
    void refreshWeight(uint32_t weight);
    void refreshMechNumber();
    void glow();

    Ref<KrMechView> _mechView;
    uint32_t _perk = 0;
    int32_t _glowTick = -1; // none runs
    Answer<> _afterGlow;
};
