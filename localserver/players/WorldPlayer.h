#pragma once

#include "localserver/battle/Battle.h"
#include "runtime/base/Object.h"

#include <cmath>

class Account;
class LocalServer;

int32_t ladderRank(int32_t ladderProgress);            ///< 1 is the best
bool isSlotOpen(std::string_view slot, int32_t level); ///< to carry an item

/// How a made-up player is among others: how likely each thing is when there is an occasion, from 0 to 1.
struct Habits {
    double accepts = 0; ///< an invitation
    double invites = 0; ///< beside the others; 2 is twice as often as 1
    double taunts = 0, answers = 0;
    double dawdles = 0; ///< lets the time of a turn run out
    double leaves = 0;  ///< a battle that is nearly lost
};

/// Whom others meet in battles, rankings and the chat: an account, or a player whom the server makes up.
struct WorldPlayer {
    uint32_t id = 0;
    std::string name, geo;
    int32_t level = 1, ladderProgress = 1;
    uint32_t battles = 0, wins = 0;
    std::array<std::vector<Value>, 3> mechs; ///< mounted items, as an inventory has them
    Ref<Account> account;                    ///< none for one who is made up
    Habits habits;
    double toClimb = 0; ///< what it lacks of its usual progress in this season, as a share of it

    BattleMech::Items items(uint32_t mech) const; ///< by slot; mechs count from 1
    BattleMech fighter(uint32_t mech) const;      ///< the mech as it goes into a battle, with the player's skills
    bool isReady(uint32_t mech) const;            ///< it can stand, and shoot
    std::vector<uint32_t> readyMechs(uint32_t most) const;
    bool canBring(uint32_t count) const; ///< so many mechs, the first ones
    /// How good the items of the first ones are, their bodies and weapons above all. None counts for more than that many times its torso.
    int32_t strength(uint32_t ofMechs = 1, double mostOfTorso = INFINITY) const;
    int32_t teamStrength(uint32_t mechs) const; ///< for the arena: the first one decides more than its friends, and streaks count
    Value skillLevels() const;                  ///< of the arena, in their order
    uint32_t arenaPoints() const;               ///< what rankings go by
    std::string lastDevice() const;

    // For clients.
    Value record(LocalServer& server) const; ///< who it is
    Value inventory() const;                 ///< everything that is mounted, by mech
    Value pictures() const;                  ///< what its mechs look like, one after the other
    static WorldPlayer of(const Ref<Account>& account);
};

/// Those who are played by the server, of every level. Their names and mechs stand in `data/players.json`; the items are as good as a level
/// allows.
const std::vector<WorldPlayer>& madeUpPlayers();
Value winNotice(std::string_view winner, std::string_view loser);                               ///< as everybody in the arena reads it
std::vector<const WorldPlayer*> madeUpOpponents(const WorldPlayer& player, uint32_t mechs = 1); ///< whose teams are as strong first
const WorldPlayer& findMadeUpOpponent(const WorldPlayer& player, uint32_t mechs = 1);           ///< one of those who fit best
