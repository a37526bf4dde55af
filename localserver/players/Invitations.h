#pragma once

#include "localserver/players/WorldPlayer.h"
#include "runtime/time/Loop.h"

#include <map>

class ArenaLobby;
class ClientLink;
class LocalServer;

/// Who has invited whom to a battle in which nothing is won or lost. An invitation ends with its answer, when somebody leaves, or after a
/// while. Made-up players answer in their time, and now and then invite somebody who is in the lobby.
class Invitations final : public Object {
public:
    Invitations(LocalServer& server, ArenaLobby& lobby);

    // What clients ask for.
    void create(ClientLink& client, uint32_t playerID, uint32_t mechsPerPlayer);
    void accept(ClientLink& client, uint32_t inviterID);
    void decline(ClientLink& client, uint32_t inviterID);
    void cancel(ClientLink& client);
    void leave(uint32_t playerID);     ///< who has gone, or fights with somebody else
    void lostLink(uint32_t playerID);  ///< who may be on the way into the lobby, to answer there
    void tellAgain(uint32_t playerID); ///< who is in the chat with a new link

    // What made-up players do on order; false when there is no occasion.
    bool answer(const WorldPlayer& player, bool isAccepted);
    bool invite(const WorldPlayer& player, uint32_t mechsPerPlayer); ///< or to a smaller battle, where one of them has fewer

private:
    struct Invitation {
        WorldPlayer from, to;
        uint32_t mechsPerPlayer;
        Loop::CallId end;
    };
    bool canMeet(uint32_t oneID, uint32_t otherID, uint32_t mechsPerPlayer) const;
    void add(const WorldPlayer& from, const WorldPlayer& to, uint32_t mechsPerPlayer);
    std::vector<Invitation>::iterator find(std::optional<uint32_t> fromID, std::optional<uint32_t> toID); ///< without a number: of anybody
    std::optional<Invitation> take(std::optional<uint32_t> fromID, std::optional<uint32_t> toID);
    void withdrawOwn(uint32_t playerID);
    void tell(const Invitation& invitation, bool isRepeated = false);
    void answer(const Invitation& invitation, bool isAccepted);
    void refuse(const Invitation& invitation);
    void withdraw(const Invitation& invitation);
    void send(const WorldPlayer& to, std::string_view name, const WorldPlayer& about);
    bool invite(const WorldPlayer& player, const WorldPlayer& invited, uint32_t mechsPerPlayer);
    std::optional<WorldPlayer> somebodyIdle() const;
    void inviteSomebody();

    LocalServer& _server;
    ArenaLobby& _lobby;
    std::vector<Invitation> _invitations;
    std::map<uint32_t, Value> _lastInviters; // of their own accord, by whom they have invited
};
