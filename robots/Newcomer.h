#pragma once

#include "localserver/ClientLink.h"
#include "localserver/missions/Mission.h"
#include "robots/Outfitter.h"

/// Somebody who has just finished the tutorial and plays on, without a picture. He plays missions while the fuel lasts, spends what they
/// bring, and comes back some hours later for what the game gives then, and for two battles in the arena. The server's own requests and
/// prices hold for him; the client's autopilot fights.
class Newcomer {
public:
    Newcomer(LocalServer& server, const Account& beginner); ///< who begins where that one is

    bool play(const CampaignMission& place); ///< once; answers whether it was won
    void improve() { _outfitter.spend(); }   ///< with what the last missions have brought
    void leave();                            ///< until there is fuel again, and everything else that comes with time

    const Account& account() const { return *_client->account; }
    int32_t level() const { return account().state["playerProfile"]["level"].toInt(); }
    double strength() const; ///< the mean level of what the first mech carries
    uint32_t mechs() const;  ///< that can fight
    int32_t news() const { return _outfitter.news() + level(); }
    double hours() const; ///< since the tutorial

    struct Evening {
        int missions = 0;
        double minutes = 0;
    } firstEvening; ///< until the fuel was gone
    struct Arena {
        int battles = 0, wins = 0;
    } arena;

private:
    void ask(std::string_view request, const Value& message = Value::object());
    bool fight(Mission& mission, int32_t position);
    void repair(Mission& mission) const;
    bool revive();
    void takeWhatWaits();
    void meetInArena();

    const Ref<ClientLink> _client; // nobody is at its other end
    Outfitter _outfitter{*_client};
    const double _start;
    int _missions = 0, _evenings = 0, _lostInARow = 0;
};
