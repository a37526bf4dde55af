/*
 * Keeps the open invitations to private battles and brings each to an end by an answer, a
 * withdrawal, a departure or a timer. Whatever ends one first calls take(), which removes it and
 * stops its timer, and then tells those concerned with refuse() or withdraw(), or has the lobby
 * begin the battle. People answer through requests; made-up players answer when the timer runs
 * out. A second timer, which renews itself, lets made-up players invite somebody idle.
 */
#include "localserver/players/Invitations.h"

#include "localserver/ClientLink.h"
#include "localserver/LastOnes.h"
#include "localserver/LocalServer.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
// Seconds that somebody with an account has to answer.
constexpr double PATIENCE = 60;

double secondsBetweenInvitations() {
    static const double seconds = LocalServer::data("players.json")["secondsBetweenInvitations"].toReal();
    return seconds;
}
}

Invitations::Invitations(LocalServer& server, ArenaLobby& lobby) : _server(server), _lobby(lobby) {
    after(secondsBetweenInvitations(), this, &Invitations::inviteSomebody);
}

// What clients ask for.

void Invitations::create(ClientLink& client, uint32_t playerID, uint32_t mechsPerPlayer) {
    const WorldPlayer from = WorldPlayer::of(client.account);
    // The earlier invitation goes even if the new one fails below. This keeps a player to one
    // invitation of their own at a time.
    if (const auto earlier = take(from.id, {})) withdraw(*earlier);
    const std::optional<WorldPlayer> to = findPlayer(_server, playerID);
    if (!to) return client.send("KRV_LOBBY_BATTLE_INVITATION_CREATE", Value::object({{"status", false}}));
    // Being online has to be settled before the next line, which uses the link without asking
    // whether there is one.
    if (!isOnline(*to, _server)) return client.send("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_OFFLINE");
    if (to->account && !_server.linkOf(*to->account)->isInChat) return client.send("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT");
    const bool mayAnswer = to->account ? _lobby.isFree(*to) : _lobby.canFight(to->id, mechsPerPlayer); // people see which mech they lack
    if (from.id == to->id || !_lobby.canFight(from.id, mechsPerPlayer) || !mayAnswer)
        return client.send("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION");
    // Both may invite each other. If B has asked A for 2 mechs and A now asks B for 3, B hears
    // that A has declined, A's client drops the old invitation, and the one for 3 goes out. The
    // take() can't come back empty, as find() has just seen the same entry.
    if (const auto other = find(to->id, from.id); other != _invitations.end()) {
        if (other->mechsPerPlayer == mechsPerPlayer) return accept(client, to->id); // both want it
        const Invitation earlier = *take(to->id, from.id);                          // else the new one is the answer
        refuse(earlier);
        withdraw(earlier);
    }
    client.confirm("KRV_LOBBY_BATTLE_INVITATION_CREATE");
    add(from, *to, mechsPerPlayer);
}

/// Whoever has invited may have something else to do by now.
void Invitations::accept(ClientLink& client, uint32_t inviterID) {
    const uint32_t ownID = client.account->id;
    // Taken before anything is checked, so the invitation is used up even if the battle can't
    // begin. Then the inviter hears a refusal and the accepting client a cancellation. If the
    // invitation had already ended, just the accepting client is told.
    const auto invitation = take(inviterID, ownID);
    if (invitation && canMeet(inviterID, ownID, invitation->mechsPerPlayer))
        return _lobby.meetInPrivate(inviterID, ownID, invitation->mechsPerPlayer);
    if (invitation) refuse(*invitation);
    client.send("KRV_LOBBY_BATTLE_INVITATION_CANCELED", Value::object({{"status", true}, {"playerID", inviterID}}));
}

bool Invitations::canMeet(uint32_t oneID, uint32_t otherID, uint32_t mechsPerPlayer) const {
    // Asked again at the answer, because either player may have found another battle since the
    // invitation was made.
    return _lobby.canFight(oneID, mechsPerPlayer) && _lobby.canFight(otherID, mechsPerPlayer);
}

void Invitations::decline(ClientLink& client, uint32_t inviterID) {
    if (const auto invitation = take(inviterID, client.account->id)) refuse(*invitation);
}

void Invitations::cancel(ClientLink& client) {
    const auto invitation = take(client.account->id, {});
    if (invitation) withdraw(*invitation);
    // With nothing to cancel, the client still gets its answer, with its own number in it.
    client.send("KRV_LOBBY_BATTLE_INVITATION_CANCELED",
                Value::object({{"status", true}, {"playerID", invitation ? invitation->to.id : client.account->id}}));
}

void Invitations::withdrawOwn(uint32_t playerID) {
    while (const auto own = take(playerID, {})) withdraw(*own);
}

void Invitations::leave(uint32_t playerID) {
    withdrawOwn(playerID);
    // An empty first argument stands for any inviter, so this goes on until nobody's invitation to
    // this player is left.
    while (const auto other = take({}, playerID)) {
        if (other->from.account) _server.tell(*other->from.account, "KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_OFFLINE", Value::object());
        withdraw(*other); // whoever has begun another battle doesn't find it afterwards
    }
}

void Invitations::lostLink(uint32_t playerID) {
    constexpr double LONGEST_WAY_BACK = 5;
    // Their own invitations end at once. Those they have received wait five seconds, in case the
    // player comes back through a new link.
    withdrawOwn(playerID);
    if (find({}, playerID) == _invitations.end()) return;
    after(LONGEST_WAY_BACK, this, [this, playerID] {
        // Account and link are looked up afresh, since the link that was lost may have been
        // replaced meanwhile. Being connected isn't enough: who isn't in the chat by then has
        // left.
        const Ref<Account> account = _server.accounts().withID(playerID);
        const Ref<ClientLink> link = account ? _server.linkOf(*account) : nullptr;
        if (!link || !link->isInChat) leave(playerID);
    });
}

void Invitations::tellAgain(uint32_t playerID) {
    for (const Invitation& invitation : _invitations)
        if (invitation.to.id == playerID) tell(invitation, true);
}

// From the invitation to its answer.

void Invitations::add(const WorldPlayer& from, const WorldPlayer& to, uint32_t mechsPerPlayer) {
    constexpr double SHORTEST = 2, MORE = 5; // until a made-up player has thought about it
    // A made-up player takes 2 to 7 seconds: a chance of 0.4 makes 2 + 5 * 0.4 = 4.
    const double seconds = to.account ? PATIENCE : SHORTEST + MORE * chance();
    // Holds the two numbers and no reference to the entry, because entries move within the vector
    // when others come and go.
    const auto end = after(seconds, this, [this, from = from.id, to = to.id] {
        const auto invitation = take(from, to);
        if (!invitation) return;
        // With `accepts` at 0.7, about seven in ten invitations are accepted.
        if (!invitation->to.account) return answer(*invitation, chance() < invitation->to.habits.accepts);
        // The time is up for somebody with an account: the inviter hears a refusal, and the
        // invited client takes the invitation off.
        refuse(*invitation);
        withdraw(*invitation);
    });
    _invitations.push_back({from, to, mechsPerPlayer, end});
    tell(_invitations.back());
}

void Invitations::tell(const Invitation& invitation, bool isRepeated) {
    const WorldPlayer& from = invitation.from;
    if (!invitation.to.account) return;
    _server.tell(*invitation.to.account, "KRV_LOBBY_BATTLE_INVITATION_RECEIVED",
                 Value::object({{"status", true},
                                {"playerID", from.id},
                                {"playerName", from.name},
                                {"level", from.level},
                                {"clanID", _server.area<Clans>().idOf(from.id)},
                                {"ladderProgress", from.ladderProgress},
                                {"mechsPerPlayer", invitation.mechsPerPlayer},
                                {"isRepeated", isRepeated}}));
}

std::vector<Invitations::Invitation>::iterator Invitations::find(std::optional<uint32_t> fromID, std::optional<uint32_t> toID) {
    return std::ranges::find_if(_invitations, [&](const Invitation& invitation) {
        // An empty number matches everybody. New entries go to the end, so the oldest that fits is
        // found.
        return (!fromID || invitation.from.id == fromID) && (!toID || invitation.to.id == toID);
    });
}

std::optional<Invitations::Invitation> Invitations::take(std::optional<uint32_t> fromID, std::optional<uint32_t> toID) {
    // The timer has to be stopped along with the removal. Its callback looks for the same two
    // players, so one left running would end a later invitation between them too early. The entry
    // is copied before erase() destroys it.
    const auto found = find(fromID, toID);
    if (found == _invitations.end()) return {};
    ::cancel(found->end);
    Invitation invitation = *found;
    _invitations.erase(found);
    return invitation;
}

void Invitations::send(const WorldPlayer& to, std::string_view name, const WorldPlayer& about) {
    // Made-up players have no client, so messages to them are dropped here and callers needn't
    // ask.
    if (to.account) _server.tell(*to.account, name, Value::object({{"status", true}, {"playerID", about.id}}));
}

// Tells the inviter, while withdraw() tells the invited. Neither touches the list, so the
// invitation should have been taken out before.
void Invitations::refuse(const Invitation& invitation) { send(invitation.from, "KRV_LOBBY_BATTLE_INVITATION_DECLINED", invitation.to); }
void Invitations::withdraw(const Invitation& invitation) { send(invitation.to, "KRV_LOBBY_BATTLE_INVITATION_CANCELED", invitation.from); }

// Made-up players.

bool Invitations::answer(const WorldPlayer& player, bool isAccepted) {
    // Takes the oldest invitation to this player, whoever sent it.
    const auto invitation = take({}, player.id);
    if (invitation) answer(*invitation, isAccepted);
    return invitation.has_value();
}

void Invitations::answer(const Invitation& invitation, bool isAccepted) {
    if (isAccepted && canMeet(invitation.from.id, invitation.to.id, invitation.mechsPerPlayer))
        _lobby.meetInPrivate(invitation.from.id, invitation.to.id, invitation.mechsPerPlayer);
    else
        refuse(invitation);
}

bool Invitations::invite(const WorldPlayer& player, uint32_t mechsPerPlayer) {
    const auto invited = somebodyIdle();
    return invited && invite(player, *invited, mechsPerPlayer);
}

bool Invitations::invite(const WorldPlayer& player, const WorldPlayer& invited, uint32_t mechsPerPlayer) {
    // The loop below shrinks the battle until both can bring enough mechs: if 3 are wanted and one
    // of them has 2, it becomes 2. It stops at 1 without asking further.
    if (_lobby.isBusy(player.id)) return false;
    while (mechsPerPlayer > 1 && !(invited.canBring(mechsPerPlayer) && player.canBring(mechsPerPlayer))) --mechsPerPlayer;
    if (const auto earlier = take(player.id, {})) withdraw(*earlier);
    add(player, invited, mechsPerPlayer);
    return true;
}

/// Who is in the lobby, has nothing else to do, and could fight.
std::optional<WorldPlayer> Invitations::somebodyIdle() const {
    std::vector<Ref<Account>> idle;
    for (const Ref<ClientLink>& link : _server.links())
        if (link->account && link->isInChat && link->account->isInArena && _lobby.canFight(link->account->id, 1))
            idle.push_back(link->account);
    if (idle.empty()) return {};
    // The empty list has been dealt with above, so there is an index to draw.
    return WorldPlayer::of(idle[size_t(chance(int(idle.size())))]);
}

void Invitations::inviteSomebody() {
    // Set again before anything else, or the first return below would end these invitations for
    // good.
    after(secondsBetweenInvitations(), this, &Invitations::inviteSomebody);
    const auto invited = somebodyIdle();
    if (!invited) return;
    constexpr size_t MOST = 8; // as strong as the player's team, more or less
    // With three mechs ready, this gives 1, 2 or 3.
    const uint32_t mechsPerPlayer = 1 + uint32_t(chance(int(invited->readyMechs(uint32_t(invited->mechs.size())).size())));
    std::vector<const WorldPlayer*> willing = madeUpOpponents(*invited, mechsPerPlayer);
    std::erase_if(willing, [&](const WorldPlayer* player) {
        const Clan* clan = _server.area<Clans>().of(player->id);
        const bool isClanInviting = clan && clan->invitation(invited->id); // clients offer to join it instead
        return isClanInviting || !isOnline(*player, _server);
    });
    // Cut to the first eight before the recent inviters are dropped. Those further down the list
    // don't move up in their place, so it may end with nobody left.
    willing.resize(std::min(willing.size(), MOST));
    // A reference into the map, made on first use, so that noteLast() below changes the stored
    // list.
    Value& lastInviters = _lastInviters[invited->id]; // who may have read "no"
    std::erase_if(willing, [&](const WorldPlayer* player) { return std::ranges::count(lastInviters.items(), player->id) > 0; });
    double sum = 0;
    for (const WorldPlayer* player : willing) sum += player->habits.invites;
    // A draw weighted by `invites`. With weights 1 and 3 and a chance of 0.5, `chosen` starts at
    // 2; the first leaves 1, the second brings it to -2 and is picked. If the list is empty or all
    // weights are 0, it doesn't fall below 0 and nobody invites.
    double chosen = chance() * sum;
    for (const WorldPlayer* player : willing) {
        if ((chosen -= player->habits.invites) >= 0) continue;
        noteLast(lastInviters, player->id);
        return void(invite(*player, *invited, mechsPerPlayer));
    }
}
