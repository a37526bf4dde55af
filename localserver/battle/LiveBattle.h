#pragma once

#include "localserver/battle/Battle.h"
#include "runtime/base/Object.h"
#include "runtime/time/Loop.h"

#include <functional>
#include <optional>

class ClientLink;

/// A battle that the server leads while clients show it. Everything that happens on the field goes to them, with a number. Sides without a
/// client are the computer's, and act by themselves in their time. Whoever leaves it, or begins another, has lost.
class LiveBattle : public Object {
public:
    bool isOver() const { return _isOver; }
    bool has(const ClientLink& client) const;

    // What clients ask for.
    void act(ClientLink& client, const TurnAction& action);
    void surrender(ClientLink& client); ///< also when its link is gone
    void callOff();                     ///< the server stops, which is nobody's fault

    std::function<void()> remember(); ///< answers what takes back whatever happens from now on, so that it can still end

protected:
    static constexpr size_t NOBODY = 2;
    struct Pace {
        double opening = 0;                   ///< seconds until clients show the first action
        double turn = 0, moreInFirstTurn = 0; ///< seconds; a turn without any has no end
        double patience = 1;                  ///< how much of a picture the computer waits for before it goes on
    };

    explicit LiveBattle(std::array<Weak<ClientLink>, 2> clients);
    void prepare(Battle battle);
    void play(Pace pace); ///< once the clients know their battle
    void finish(size_t winner, size_t quitter = NOBODY);
    /// Until the end of what clients show on a clock, which replaces the one before.
    void countDown(double seconds, Loop::Work work);

    bool hasBattle() const { return _battle.has_value(); }
    const Battle& battle() const { return _battle.value(); }
    size_t sideOf(const ClientLink& client) const;
    Ref<ClientLink> client(size_t side) const { return _clients.at(side).get(); }
    void send(size_t side, std::string_view name, Value message);
    void sendNumbered(size_t side, std::string_view name, Value message); ///< what is shown when everything before it has been

    virtual void happened(const Battle::Call&) {}
    virtual bool isComputerAwake() { return true; } ///< or it lets the time of its turn run out
    virtual void ended(size_t winner, size_t quitter) = 0;
    virtual void calledOff() {} ///< as if it hadn't begun

private:
    void goOn();
    void waitForCurrent();
    void actForComputer();
    void timeIsUp();
    void end(const std::function<void()>& tell);

    std::array<Weak<ClientLink>, 2> _clients; // the first one begins
    std::array<bool, 2> _isComputer;
    std::array<uint32_t, 2> _calls{};
    std::optional<Battle> _battle;
    Pace _pace{};
    double _shownUntil = 0; // how far the clients' pictures are behind, on the loop's clock
    int32_t _turn = 0;
    Loop::CallId _computer = 0, _clock = 0;
    bool _isOver = false;
};
