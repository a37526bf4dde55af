#pragma once

#include "client/battle/BattleSubject.h"
#include "client/battle/flow/PhaseParameters.h"

#include <functional>

/// What a battle does one after another: every step is a phase with a name. Also the road of an action from the end of the one before to
/// its own start.
class BattlePhases final : public BattleSubject {
public:
    explicit BattlePhases(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    /// Runs the step of that name at once; one phase often leads to the next before it returns.
    void activateNextBattlePhase(std::string_view phase, const PhaseParameters& parameters = {});
    void activateNamedPhase(const std::string& phase, const Value& parameters) {
        activateNextBattlePhase(phase, PhaseParameters::of(parameters));
    }
    const std::string& battlePhase() const { return _battlePhase; } ///< the last one, or ""

    // From the end of an action's animation.
    void actionPerformed(bool delayNewAction);
    void delayNewActionHandler(); ///< every tick
    void actionPerformedSub();
    void actionPerformedSubEnding();
    void startNewAction();
    void startNewActionSub();

    void autopilotSwitchedOn();
    void releaseFromError(); ///< the server has refused an action
    void announceAfter(const std::function<void()>& step, const std::vector<std::string>& specialAbilities);
    bool willAnnounce() const { return _willAnnounce; } ///< as soon as the step that runs has ended

    std::string lastAction = "none";    ///< whose success has run last
    bool forceShutDown = false;         ///< the mech is too hot to act; computed here
    int32_t forcePlayerJumpToStep = -1; ///< where the user's mech begins a mission's next fight

private:
    int32_t delayAfterAction() const;
    void endBattle(bool isWon);
    void bringNextMech();
    void shutDownOverheated(int32_t AP);
    void jumpIntoPlace();

    std::string _battlePhase;
    bool _willAnnounce = false;
    bool _isDelaying = false;
    int32_t _delayTicks = 0;
    bool _opensGateWhenRisen = false;
};
