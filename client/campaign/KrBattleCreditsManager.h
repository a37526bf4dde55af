#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/base/Event.h"

class Timer;

/// Battle credits, which players call fuel: they come back with time, up to a maximum.
class KrBattleCreditsManager final : public ManagerArea {
public:
    static constexpr double SECONDS_UNTIL_CREDIT_SHOWS = 5; ///< the server has it that long before

    KrBattleCreditsManager();
    ~KrBattleCreditsManager() override;
    void forgetPlayer() override;
    void newPlayerData() override { _changes->dispatch(CHANGED); }
    void activateMe();
    void deactivateMe();

    uint32_t battleCreditsMax() const;          ///< with what a skill adds
    uint32_t secondsForNewBattleCredit() const; ///< with what skills and sales take off
    double getSecondsLeftForBattleCreditAddon() const { return _secondsLeft; }
    void setBattleCredits(uint32_t amount);
    void catchUpWithServer();     ///< before it's heard how many are left there: those that came with time are among them
    void setBattleCreditsToMax(); ///< never takes any away
    void offerRefill() const;     ///< or says that there is room for no more

    /// The method hears of every change that is made here.
    template<class Owner, class Class> void addBattleCreditsChangeCallback(Owner* owner, void (Class::*method)()) {
        _changes->on(CHANGED, owner, method);
    }
    template<class Owner, class Class> void removeBattleCreditsChangeCallback(Owner* owner, void (Class::*method)()) {
        _changes->off(CHANGED, owner, method);
    }
    void clearBattleCreditsChangeCallbacks() { _changes = make<Changes>(); }

private:
    static constexpr const char* CHANGED = "changed";
    struct Changes final : EventSource {};

    double skillBonus(std::string_view type) const;
    void secondPassed();
    void addUntil(double time);

    Ref<Changes> _changes = make<Changes>();
    Ref<Timer> _timer;
    double _secondsLeft = 0;
};
