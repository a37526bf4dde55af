#pragma once

#include "localserver/ServerArea.h"
#include "localserver/battle/ArenaMatch.h"
#include "localserver/players/BotMatches.h"
#include "localserver/players/Invitations.h"

#include <map>

/// Who searches for an opponent, and who fights. Two who wait meet; whoever waits too long meets a made-up player, or the computer when
/// none who is as strong has time.
class ArenaLobby final : public ServerArea {
public:
    explicit ArenaLobby(LocalServer& server) : ServerArea(server), invitations(make<Invitations>(server, *this)) {}
    const Ref<Invitations> invitations;
    BotMatches botMatches;

    void search(ClientLink& client, uint32_t mechsPerPlayer); ///< answers whether it may
    bool cancelSearch(const ClientLink& client);              ///< false when an opponent has been found meanwhile
    void meetInPrivate(uint32_t inviterID, uint32_t invitedID, uint32_t mechsPerPlayer);
    Ref<ArenaMatch> matchOf(const ClientLink& client) const; ///< the one that it fights now
    bool canFight(uint32_t playerID, uint32_t mechsPerPlayer) const;
    bool isFree(const WorldPlayer& player) const; ///< whatever its mechs lack
    bool isBusy(uint32_t playerID) const;         ///< it fights, or searches
    void leave(ClientLink& client) override;

    /// Made-up players fight each other all the time while somebody is there to hear of it, and to watch the replays.
    void letOthersFight();

    /// What a script says of somebody: "player Nova accepts", "player Ms Crane leaves". Made-up players can be told that they accept (an
    /// invitation, or to meet who searches), decline, invite, taunt, wait (until their time is up) and leave; players with a client only
    /// leave, which cuts their link, or "hearsNothing", as over a dead one. "player computer accepts" has it meet who searches.
    bool order(std::string_view verb, std::string_view text) override;

private:
    struct Search {
        Weak<ClientLink> link;
        uint32_t mechsPerPlayer;
        Loop::CallId patience; ///< until nobody has come
    };
    Ref<ClientLink> takeWaiting(uint32_t mechsPerPlayer); ///< none when nobody searches for such a battle
    bool endSearch(ClientLink& client);
    std::vector<Search>::iterator searchOf(const ClientLink& client);
    void endWait(const Weak<ClientLink>& link);
    void meet(ClientLink& client, const WorldPlayer* madeUp);                         ///< who searches; without one it's the computer
    const WorldPlayer* findOpponent(const WorldPlayer& player, uint32_t mechs) const; ///< none when all who are as strong are away
    bool meetSearching(const WorldPlayer* madeUp);                                    ///< the same; false when nobody searches
    ArenaMatch::Contestant contestant(uint32_t playerID) const;
    void begin(ArenaMatch::Contestant one, ArenaMatch::Contestant other, ArenaMatch::Terms terms);
    void fightOfOthers();
    void orderMadeUp(const WorldPlayer& player, std::string_view deed);

    std::vector<Search> _searches;
    std::vector<Ref<ArenaMatch>> _matches;
    std::map<uint32_t, Value> _lastOpponents; // by player
    Loop::CallId _othersFight = 0;
};
