#pragma once

#include "localserver/ServerArea.h"
#include "localserver/clans/Clan.h"
#include "runtime/time/Loop.h"

#include <map>
#include <set>

/// All clans, and what happens in them. Players go by their numbers, whether they are made up or not.
///
/// What a player does answers "" when it is done, or else the message that the client gets instead, and nothing has changed. Everybody else
/// whom it concerns is told; whoever has asked is answered by the request:
///
///     void kick(ClientLink& client, const Value& request) {
///         const std::string_view refusal = client.server.area<Clans>().kick(client.account->id, request["playerID"].toUint());
///         refusal.empty() ? … : client.send(refusal);
///     }
class Clans final : public ServerArea {
public:
    using Refusal = std::string_view;
    explicit Clans(LocalServer& server);

    const std::map<uint32_t, Clan>& all() const { return _clans; }
    const Clan* find(uint32_t clanID) const;
    const Clan* of(uint32_t playerID) const; ///< none for a player without one
    uint32_t idOf(uint32_t playerID) const;  ///< 0 for a player without one
    std::string flagOf(uint32_t playerID) const;
    const Clan* askedBy(uint32_t playerID) const; ///< whose answer the player waits for; none for one who hasn't asked

    // What players without a clan do.
    Refusal found(Account& founder, std::string_view name); ///< for its price in gold
    Refusal ask(uint32_t playerID, uint32_t clanID);        ///< to be let in; an open clan does at once. An earlier request is withdrawn
    void withdraw(uint32_t playerID);
    Refusal acceptInvitation(uint32_t playerID, uint32_t clanID);
    void declineInvitation(uint32_t playerID, uint32_t clanID);

    // What officers and the leader do, and what only the leader may do.
    Refusal accept(uint32_t officerID, uint32_t playerID);
    Refusal refuse(uint32_t officerID, uint32_t playerID);
    Refusal invite(uint32_t officerID, uint32_t playerID);
    void cancelInvitations(uint32_t officerID); ///< that this one has sent
    Refusal kick(uint32_t leaderID, uint32_t playerID);
    Refusal promote(uint32_t leaderID, uint32_t playerID); ///< a member to an officer, and an officer to the leader in place of this one
    Refusal set(uint32_t leaderID, const Clan::Settings& settings);

    Refusal leave(uint32_t playerID); ///< the next in rank leads then; a clan that nobody is in has gone
    void foughtBattle(uint32_t playerID, bool isWon);
    void tellNewName(uint32_t playerID);                    ///< to his clan
    void tellOfReward(Account& account, int32_t clanCoins); ///< to somebody who comes in, and is in no clan that would hand it over

    /// Whoever changes a clan takes it from here, within his turn; then it is kept with everything else.
    Clan& change(uint32_t clanID);

    void tellMembers(const Clan& clan, std::string_view name, const Value& message); ///< who are there

    void write() override;
    std::function<void()> remember(ClientLink* client) override;
    void welcome(Account& account) override;
    void addInitialData(ClientLink& client, Value& message) override;
    void greet(ClientLink& client) override; ///< who was invited and hasn't answered
    /// "clan Iron Choir invites ranger": its leader invites, accepts, refuses, kicks or promotes somebody, or "wins 10" battles.
    /// "member Nova asks Iron Choir": a player asks a clan, accepts or declines its invitation, or leaves the one where he is.
    bool order(std::string_view verb, std::string_view text) override;

private:
    Value numbers() const; // of all clans there are, and the last one given
    void load();
    void mend();
    void saveNumbers();
    Clan* clanOf(uint32_t playerID); // to be changed
    void join(Clan& clan, uint32_t playerID);
    void letIn(Clan& clan, uint32_t playerID);                                  // who has asked
    void endInvitation(Clan& clan, uint32_t playerID, std::string_view answer); // without a new member
    void handOver(const Clan& clan, uint32_t toID);
    void letWaitingIn(Clan& clan);
    void end(const Clan& clan);
    void tell(uint32_t playerID, std::string_view name, const Value& message = Value::object());
    void tellUpdate(const Clan& clan, uint32_t exceptID = 0);
    void tellMembership(const Clan& clan, uint32_t playerID); // who has come or gone
    void tellRequest(uint32_t officerID, uint32_t playerID);
    void tellRefused(const Clan& clan, uint32_t playerID);
    void explainRefusal(const Clan& clan, uint32_t playerID);
    void tellInvitation(const Clan& clan, uint32_t playerID);
    void letOthersAnswer(); // requests and invitations to players who are made up
    void answerForOthers();
    void answerInvitation(uint32_t playerID, uint32_t clanID, bool isAccepted);

    std::map<uint32_t, Clan> _clans;
    std::set<uint32_t> _changed; // since they were written
    uint32_t _last = 0;          // number that a clan got
    Loop::CallId _othersAnswer = 0;
};
