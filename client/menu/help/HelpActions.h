#pragma once

#include "client/battle/KrMechBattleData.h"
#include "client/screens/ScreenSubject.h"

#include <array>

class KrScreenHelp;
struct ShotCallbacks;

/// The two mechs on the help's stage, and what they can do there. It looks as in a battle, and nothing is computed.
///
/// Mech 1 shows something to mech 2. What was begun before the mechs were changed is never heard of again.
class HelpActions final : public ScreenSubject {
public:
    explicit HelpActions(KrScreenHelp& screen);
    using Ended = std::function<void()>;

    void addMechs(Ended built); ///< their pictures may still be on the way
    void reset() override;
    void step(); ///< every tick
    KrMechBattleData& mech(uint32_t number) const { return *_mechs.at(number - 1); }

    void fire(uint32_t attacker, std::string_view slotKind, uint32_t slotNumber, Ended ended); ///< at the other mech
    void charge();
    void teleport(int32_t step);
    void launchHarpoon();
    void activateDrone();
    void activateShield();
    void absorbHit();
    void shutDown();
    void walk(int32_t step);

private:
    struct Shot;
    void addMech(uint32_t number);
    void mechBuilt(uint32_t number);
    Answer<> inScene(Ended function);
    ShotCallbacks callbacks(const Shot& shot);
    void showShot(const Shot& shot);
    void fireBeams(const Shot& shot);
    void recoil(const Shot& shot, std::string_view direction, std::string_view sound);
    void hit(uint32_t number, std::string_view direction, bool withExplosion);
    void explode(Point at);
    Point torsoOf(uint32_t number) const;
    void look(double x, double delay = 0);
    void chargeArrived();
    bool isFast() const;

    KrScreenHelp& _screen;
    Clip &mcMechsHolder, &mcDroneHolder, &mcEffectsHolder;
    std::array<Ref<KrMechBattleData>, 2> _mechs;
    int _scene = 0;
    int _unbuilt = 0; // mechs
    Ended _built;
    struct {
        int ticks = 0;
        double perTick = 0;
    } _walk;
};
