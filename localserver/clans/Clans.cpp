/*
 * Keeps the clans in memory and carries out what players ask of them, from founding to leaving. An
 * action finds its clan through `clanOf` or `change`, which note its number in `_changed`; `write`
 * later stores those clans, whereas `saveNumbers` stores the list of clans at once. Actions that
 * can be refused make their checks, alter the clan and then tell whoever is concerned. Everybody
 * who comes in goes through `join`, which clears his open requests and invitations. Made-up
 * players have no account and get no messages; one shared timer answers in their place.
 */
#include "localserver/clans/Clans.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Texts.h"
#include "localserver/account/Notices.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/ClanLife.h"
#include "localserver/clans/ClanRewards.h"
#include "localserver/clans/ClanWars.h"
#include "localserver/clans/FirstClans.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Utf8.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr const char *NUMBERS = "clans", *CLAN = "clan";
constexpr size_t SHORTEST_NAME = 3;
constexpr size_t MOST_WAITING = 30; // requests, and invitations

// What clients are told instead.
using Refusal = Clans::Refusal;
// DONE is left empty, so `empty()` on a result tells that the action went through. FULL, DECLINED
// and HAS_CLAN are also sent to other players as messages of their own.
constexpr Refusal DONE, NOT_IN_CLAN = "KRV_CLAN_NOT_IN_CLAN", NOT_ALLOWED = "KRV_CLAN_NOT_LEADER", FULL = "KRV_CLAN_FULL",
                        NO_CLAN = "KRV_CLAN_CLAN_DOES_NOT_EXIST", NO_PLAYER = "KRV_CLAN_PLAYER_DOESNT_EXIST",
                        IS_AWAY = "KRV_CLAN_PLAYER_IS_NOT_IN_CHAT", NAME_TAKEN = "KRV_CLAN_NAME_UNAVAILABLE",
                        TOO_POOR = "KRV_CLAN_NOT_ENOUGH_GOLD", DECLINED = "KRV_CLAN_REQUEST_TO_JOIN_DECLINED",
                        NOT_ASKED = "KRV_CLAN_REQUEST_NO_LONGER_VALID", HAS_CLAN = "KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN";

// The size is unsigned and the setting signed. This compares their true values, where a plain >=
// could turn a setting of -1 into a huge number.
bool isFull(const Clan& clan) { return std::cmp_greater_equal(clan.members.size(), LocalServer::general()["clanMaxMembers"].toInt()); }

// A smaller rank is the better one. With a `worstRank` of 10, a player of rank 10 may come in and
// one of rank 11 may not.
bool demandsMoreThan(const WorldPlayer& player, const Clan& clan) {
    return std::cmp_greater(ladderRank(player.ladderProgress), clan.settings.worstRank);
}

std::string recordOf(uint32_t clanID) { return CLAN + std::to_string(clanID); }

Value about(uint32_t playerID) { return Value::object({{"playerID", playerID}}); }

const ServerAreaClass<Clans> CLANS;
}

Clans::Clans(LocalServer& server) : ServerArea(server) {
    // This has to come first: `mend` takes a listed clan that isn't in `_clans` for lost, and asks
    // `of` who belongs to a clan already. The last step takes up questions still open in the clans
    // just read.
    load();
    mend();
    letOthersAnswer();
}

/// A new world has the first ones. Where the list has got lost, the clans' own records tell which there are.
Value Clans::numbers() const {
    const Value kept = _server.records()[NUMBERS];
    if (kept["all"].isList()) return kept;
    std::set<uint32_t> all;
    for (const Clan& clan : firstClans()) all.insert(clan.id);
    // The number is turned back into a name and compared, so "clan12" counts but "clan012"
    // doesn't. The list's own record, "clans", begins with the same letters and is left out in
    // this way, too.
    for (const std::string& name : _server.records().namesWith(CLAN))
        if (const uint32_t id = Value(name.substr(std::string_view(CLAN).size())).toUint(); name == recordOf(id)) all.insert(id);
    // The set is ordered, so its last element is the highest number. With clans 1, 2 and 9, "last"
    // is 9 and the next clan founded gets 10.
    return Value::object({{"all", Value::list({all.begin(), all.end()})}, {"last", all.empty() ? 0 : *all.rbegin()}});
}

/// Without those whose record is damaged.
void Clans::load() {
    _clans.clear();
    const Value numbers = this->numbers();
    for (const Value& number : numbers["all"].items()) {
        Clan clan = Clan::read(_server.records()[recordOf(number.toUint())]);
        // A clan counts if its record gives back the number it is listed under and has at least
        // one member, as somebody must lead it.
        if (clan.id == 0 || clan.id != number || clan.members.empty()) continue;
        clan.findLeader();
        _clans[clan.id] = std::move(clan);
    }
    // Taken from the list and not from the clans just read, so that the number of one left out
    // above isn't given to a new clan.
    _last = numbers["last"].toUint();
}

/// Made-up players whose clan is missing found it anew, without those who have found another one meanwhile.
void Clans::mend() {
    const Value numbers = this->numbers();
    for (Clan clan : firstClans()) {
        // Listed but not in memory means that the record is lost. A first clan that has ended was
        // taken off the list by `end` and stays away. In a new world `numbers` lists them all, so
        // this same loop founds them.
        if (_clans.contains(clan.id) || !std::ranges::count(numbers["all"].items(), Value(clan.id))) continue;
        std::erase_if(clan.members, [this](const Clan::Member& member) { return of(member.playerID); });
        if (clan.members.empty()) continue;
        // The leader may be among those just taken out.
        clan.findLeader();
        _clans[clan.id] = clan;
        change(clan.id);
    }
    // Compared with the stored list, not with what `numbers` may have pieced together. If eight
    // are stored and one of them can't be read or founded anew, 7 differs from 8 and the list is
    // written again.
    if (_clans.size() != _server.records()[NUMBERS]["all"].size()) saveNumbers();
}

void Clans::saveNumbers() {
    Value all = Value::list();
    for (const auto& [id, clan] : _clans) all.add(id);
    _server.records().set(NUMBERS, Value::object({{"all", all}, {"last", _last}}));
}

// The way to alter a clan: without the mark, `write` would pass it over. The clan must exist,
// because `at` throws otherwise.
Clan& Clans::change(uint32_t clanID) {
    _changed.insert(clanID);
    return _clans.at(clanID);
}

// Marks the clan even if the caller then refuses, which costs no more than a needless write. For
// mere reading there is `of`.
Clan* Clans::clanOf(uint32_t playerID) {
    const Clan* clan = of(playerID);
    return clan ? &change(clan->id) : nullptr;
}

void Clans::write() {
    // The set is emptied before the loop starts, so marks aren't written twice. A clan that has
    // ended isn't found any more, and an empty value replaces its record.
    for (const uint32_t clanID : std::exchange(_changed, {})) {
        const Clan* clan = find(clanID);
        _server.records().set(recordOf(clanID), clan ? clan->record() : Value());
    }
}

// Stores the changes and returns a function that goes back to the records. That function drops the
// marks first, since they belong to a state that `load` replaces, and reads the records as they
// are at the time it is called.
std::function<void()> Clans::remember(ClientLink*) {
    write();
    return [this] {
        _changed.clear();
        load();
    };
}

// Who is where.

const Clan* Clans::find(uint32_t clanID) const {
    const auto found = _clans.find(clanID);
    return found == _clans.end() ? nullptr : &found->second;
}

// Goes through the clans and takes the first hit. That is enough as long as nobody is in two
// clans, which is why `of` is asked before `join`.
const Clan* Clans::of(uint32_t playerID) const {
    const auto found = std::ranges::find_if(_clans, [&](const auto& entry) { return entry.second.has(playerID); });
    return found == _clans.end() ? nullptr : &found->second;
}

uint32_t Clans::idOf(uint32_t playerID) const {
    const Clan* clan = of(playerID);
    return clan ? clan->id : 0;
}

std::string Clans::flagOf(uint32_t playerID) const {
    const Clan* clan = of(playerID);
    return clan ? clan->settings.flag : "";
}

// The first hit is enough here as well, because `ask` withdraws an earlier request before it adds
// a new one.
const Clan* Clans::askedBy(uint32_t playerID) const {
    const auto found = std::ranges::find_if(_clans, [&](const auto& entry) { return entry.second.isAsked(playerID); });
    return found == _clans.end() ? nullptr : &found->second;
}

// The way in.

Refusal Clans::found(Account& founder, std::string_view wanted) {
    const std::string name = shownName(wanted);
    const auto hasName = [&](const auto& entry) { return plainLetters(entry.second.name) == plainLetters(name); };
    if (of(founder.id)) return HAS_CLAN;
    if (name.size() < SHORTEST_NAME || std::ranges::any_of(_clans, hasName)) return NAME_TAKEN;
    // Nothing has been altered up to here. With 1000 gold and a price of 1200 the rest is -200,
    // and the founder is turned away with his gold untouched.
    const int32_t gold = founder.profile()["gold"].toInt() - LocalServer::general()["createClanCost"].toInt();
    if (gold < 0) return TOO_POOR;
    founder.profile().set("gold", gold);
    ++_last;
    // The entry has to be created before `change` is called, which throws for an unknown number.
    _clans[_last].id = _last;
    Clan& clan = change(_last);
    clan.name = name;
    // The mildest demand there is; `set` allows no higher number either.
    clan.settings.worstRank = uint32_t(ladderRank(1));
    saveNumbers();
    join(clan, founder.id);
    return DONE;
}

Refusal Clans::ask(uint32_t playerID, uint32_t clanID) {
    const auto player = findPlayer(_server, playerID);
    if (!find(clanID)) return NO_CLAN;
    if (!player || of(playerID)) return DECLINED;
    Clan& clan = change(clanID);
    // Comes before the look at rank, so an invited player gets in even if he falls short of what
    // the clan demands.
    if (clan.invitation(playerID)) return acceptInvitation(playerID, clanID);
    if (demandsMoreThan(*player, clan)) {
        explainRefusal(clan, playerID); // his list may be older
        return DECLINED;
    }
    if (isFull(clan)) return FULL;
    // Asking the same clan again changes nothing, and its officers aren't told twice.
    if (clan.isAsked(playerID)) return DONE;
    withdraw(playerID);
    if (clan.settings.joining == Clan::Joining::Open) {
        join(clan, playerID);
        tellMembership(clan, playerID);
        return DONE;
    }
    if (clan.requests.size() == MOST_WAITING) return FULL;
    clan.requests.push_back(playerID);
    // Ranks rise towards the leader, so he is reached along with the officers.
    for (const Clan::Member& member : clan.members)
        if (member.rank >= ClanRank::Officer) tellRequest(member.playerID, playerID);
    letOthersAnswer();
    return DONE;
}

void Clans::withdraw(uint32_t playerID) {
    for (const auto& [id, clan] : _clans) {
        if (!clan.isAsked(playerID)) continue;
        // `change` returns the very clan the loop is at. It adds nothing to `_clans` and removes
        // nothing, so the loop can go on.
        std::erase(change(id).requests, playerID);
        tellMembers(clan, "KRV_CLAN_PLAYER_CANCELLED_REQUEST_TO_JOIN", about(playerID));
    }
}

Refusal Clans::acceptInvitation(uint32_t playerID, uint32_t clanID) {
    if (!find(clanID)) return NO_CLAN;
    Clan& clan = change(clanID);
    const Clan::Invitation* invitation = clan.invitation(playerID);
    if (!invitation || of(playerID)) return NOT_ASKED;
    // The inviter is told first, then the same word goes back to the invited player. The
    // invitation is used up even though he didn't get in.
    if (isFull(clan)) return endInvitation(clan, playerID, FULL), FULL;
    // Must come before `join`, which erases the invitation that this pointer refers to.
    tell(invitation->byID, "KRV_CLAN_INVITATION_ACCEPTED");
    join(clan, playerID);
    tellMembership(clan, playerID);
    return DONE;
}

void Clans::declineInvitation(uint32_t playerID, uint32_t clanID) {
    const Clan* clan = find(clanID);
    if (clan && clan->invitation(playerID)) endInvitation(change(clanID), playerID, "KRV_CLAN_INVITED_PLAYER_DECLINED");
}

/// Whoever has sent it waits for the answer.
void Clans::endInvitation(Clan& clan, uint32_t playerID, std::string_view answer) {
    // There must be an invitation, for it is used unchecked, and its sender must be read before it
    // is erased.
    tell(clan.invitation(playerID)->byID, answer);
    std::erase_if(clan.invitations, [&](const Clan::Invitation& each) { return each.playerID == playerID; });
}

/// Who is in a clan asks for none, and is invited to none. Other clans' leaders don't wait for an answer any more.
void Clans::join(Clan& clan, uint32_t playerID) {
    // Whoever comes into an empty clan leads it, which is how a founder becomes leader. Callers
    // have checked that the player has no clan and that there is room; they also tell the members
    // afterwards.
    clan.members.push_back({playerID, clan.members.empty() ? ClanRank::Leader : ClanRank::Member, worldTime()});
    // If `withdraw` met this request, the members would hear that the player had cancelled it,
    // just as he comes in.
    std::erase(clan.requests, playerID); // which nobody has withdrawn
    withdraw(playerID);
    for (const auto& [id, other] : _clans) {
        const Clan::Invitation* invitation = other.invitation(playerID);
        if (!invitation) continue;
        // The inviter is told before the invitation is erased. One from the clan he joins goes
        // without a word here, because `acceptInvitation` has already answered it.
        if (id != clan.id) tell(invitation->byID, HAS_CLAN, Value::object({{"playerID", playerID}, {"clanID", clan.id}}));
        std::erase_if(change(id).invitations, [&](const Clan::Invitation& each) { return each.playerID == playerID; });
    }
    if (const Ref<Account> account = _server.accounts().withID(playerID)) account->did("joinOrCreateAClan");
    _server.area<ClanBosses>().refresh(clan);
    _server.area<ClanLife>().joined(clan, playerID);
}

/// He may have waited for days, and isn't there at that moment.
void Clans::letIn(Clan& clan, uint32_t playerID) {
    join(clan, playerID);
    tellMembership(clan, playerID);
    if (const Ref<Account> account = _server.accounts().withID(playerID); account && !_server.isOnline(*account))
        addNotice(*account, "letIntoClan", clan.name);
}

// What officers and the leader do.

Refusal Clans::accept(uint32_t officerID, uint32_t playerID) {
    Clan* clan = clanOf(officerID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(officerID, ClanRank::Officer)) return NOT_ALLOWED;
    if (!clan->isAsked(playerID)) return NOT_ASKED; // also when he has joined another one
    if (isFull(*clan)) return FULL;
    letIn(*clan, playerID);
    return DONE;
}

Refusal Clans::refuse(uint32_t officerID, uint32_t playerID) {
    Clan* clan = clanOf(officerID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(officerID, ClanRank::Officer)) return NOT_ALLOWED;
    // Nothing to erase means that the request has been answered or withdrawn meanwhile. That
    // counts as done, and the player isn't refused a second time.
    if (std::erase(clan->requests, playerID) == 0) return DONE;
    tellRefused(*clan, playerID);
    return DONE;
}

Refusal Clans::invite(uint32_t officerID, uint32_t playerID) {
    Clan* clan = clanOf(officerID);
    const auto player = findPlayer(_server, playerID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(officerID, ClanRank::Officer)) return NOT_ALLOWED;
    if (!player) return NO_PLAYER;
    if (of(playerID)) return HAS_CLAN;
    if (!isOnline(*player, _server)) return IS_AWAY;
    if (isFull(*clan) || clan->invitations.size() == MOST_WAITING) return FULL;
    // Inviting twice adds no second entry: the first inviter remains the one who gets the answer.
    if (!clan->invitation(playerID)) clan->invitations.push_back({playerID, officerID});
    if (!clan->isAsked(playerID)) tellInvitation(*clan, playerID); // else he has answered already
    letOthersAnswer();
    return DONE;
}

void Clans::cancelInvitations(uint32_t officerID) {
    Clan* clan = clanOf(officerID);
    if (!clan) return;
    // Those invited are told while the entries still exist. The clan is found by membership, so an
    // officer who leaves has to call this before he is taken out.
    for (const Clan::Invitation& invitation : clan->invitations)
        if (invitation.byID == officerID) tell(invitation.playerID, "KRV_CLAN_INVITATION_CANCELLED", Value::object({{"clanID", clan->id}}));
    std::erase_if(clan->invitations, [&](const Clan::Invitation& each) { return each.byID == officerID; });
}

Refusal Clans::kick(uint32_t leaderID, uint32_t playerID) {
    Clan* clan = clanOf(leaderID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(leaderID, ClanRank::Leader) || playerID == leaderID) return NOT_ALLOWED;
    if (std::erase_if(clan->members, [&](const Clan::Member& member) { return member.playerID == playerID; }) == 0) return NO_PLAYER;
    // He is no longer among the members, so the update below doesn't reach him and he needs a
    // message of his own.
    tell(playerID, "KRV_CLAN_YOU_WERE_KICKED");
    if (const Ref<Account> account = _server.accounts().withID(playerID); account && !_server.isOnline(*account))
        addNotice(*account, "kickedFromClan");
    tellMembership(*clan, playerID);
    return DONE;
}

Refusal Clans::promote(uint32_t leaderID, uint32_t playerID) {
    Clan* clan = clanOf(leaderID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(leaderID, ClanRank::Leader) || playerID == leaderID) return NOT_ALLOWED;
    Clan::Member* member = clan->member(playerID);
    if (!member) return NO_PLAYER;
    // Must come before the next line, after which the rank no longer shows what he was. If B is an
    // officer and leader A promotes him, A becomes officer and B leader; a plain member becomes
    // officer and A keeps his rank.
    if (member->rank == ClanRank::Officer) clan->member(leaderID)->rank = ClanRank::Officer;
    member->rank = member->rank == ClanRank::Officer ? ClanRank::Leader : ClanRank::Officer;
    tellUpdate(*clan);
    handOver(*clan, playerID);
    return DONE;
}

Refusal Clans::set(uint32_t leaderID, const Clan::Settings& settings) {
    Clan* clan = clanOf(leaderID);
    if (!clan) return NOT_IN_CLAN;
    if (!clan->may(leaderID, ClanRank::Leader)) return NOT_ALLOWED;
    // An unknown flag leaves the old one in place, while the other settings are still taken over.
    if (isClanFlag(settings.flag)) clan->settings.flag = settings.flag;
    clan->settings.joining = settings.joining;
    // Brings the demand into the range of ranks: 0 becomes 1, and anything beyond the rank of
    // progress 1 becomes that rank.
    clan->settings.worstRank = std::clamp(settings.worstRank, 1U, uint32_t(ladderRank(1)));
    tellUpdate(*clan, leaderID); // who knows it already
    if (settings.joining == Clan::Joining::Open) letWaitingIn(*clan);
    return DONE;
}

/// They would wait for an answer while everybody else comes in.
void Clans::letWaitingIn(Clan& clan) {
    // Goes through a copy, as `letIn` erases from the list itself. Room is checked anew for each
    // player: with two places and five suitable players waiting, the first two come in and the
    // others go on waiting.
    for (const uint32_t playerID : std::vector(clan.requests)) {
        const auto player = findPlayer(_server, playerID);
        if (player && !isFull(clan) && !demandsMoreThan(*player, clan)) letIn(clan, playerID);
    }
}

// The way out.

Refusal Clans::leave(uint32_t playerID) {
    Clan* clan = clanOf(playerID);
    if (!clan) return NOT_IN_CLAN;
    // Has to be asked before he is taken out of the members.
    const bool hasLed = clan->leader().playerID == playerID;
    cancelInvitations(playerID);
    std::erase_if(clan->members, [&](const Clan::Member& member) { return member.playerID == playerID; });
    if (clan->members.empty()) return end(*clan), DONE;
    // The new leader is found before anybody is told, so that the update is built with him in
    // place.
    if (hasLed) clan->findLeader();
    tellMembership(*clan, playerID);
    if (hasLed) handOver(*clan, clan->leader().playerID);
    return DONE;
}

/// Who decides from now on finds those who have asked before.
void Clans::handOver(const Clan& clan, uint32_t toID) {
    for (const uint32_t playerID : clan.requests) tellRequest(toID, playerID);
    // The new leader may be a made-up player, and then the waiting requests need the timer.
    letOthersAnswer();
}

void Clans::end(const Clan& clan) {
    _server.area<ClanBosses>().clanEnds(clan);
    // `clan` refers to the entry erased below, so the number is copied. Whatever still needs the
    // clan, such as the refusals with its name, comes before that.
    const uint32_t clanID = clan.id;
    for (const uint32_t playerID : clan.requests) tellRefused(clan, playerID);
    _server.area<ChatRoom>().forgetClan(clanID);
    _clans.erase(clanID);
    _changed.insert(clanID); // its record goes, too
    // Stores `_last` as well, so the number of the ended clan isn't given out again.
    saveNumbers();
}

void Clans::foughtBattle(uint32_t playerID, bool isWon) {
    Clan* clan = clanOf(playerID);
    if (!clan) return;
    ++clan->battles;
    clan->wins += isWon;
    tellUpdate(*clan);
    if (isWon) rewardClanWin(*clan, _server);
}

// What others hear.

void Clans::tell(uint32_t playerID, std::string_view name, const Value& message) {
    // Made-up players have no account and are passed over, so callers can go through all members
    // without telling them apart.
    if (const Ref<Account> account = _server.accounts().withID(playerID)) _server.tell(*account, name, message);
}

void Clans::tellOfReward(Account& account, int32_t clanCoins) {
    constexpr std::string_view COINS = "%COINS%";
    if (clanCoins <= 0) return;
    std::string text = textIn(account.state["language"].toText(), "A reward from your last clan:<BR>%COINS% clan coins");
    // Every translation must contain the marker. Without it `find` returns npos, and `replace`
    // throws.
    text.replace(text.find(COINS), COINS.size(), numberWithCommas(clanCoins));
    addNoticeInWords(account, text);
}

void Clans::tellMembers(const Clan& clan, std::string_view name, const Value& message) {
    for (const Clan::Member& member : clan.members) tell(member.playerID, name, message);
}

void Clans::tellRequest(uint32_t officerID, uint32_t playerID) {
    tell(officerID, "KRV_CLAN_PLAYER_REQUESTS_TO_JOIN", Value::object({{"playerData", clanMemberData(playerID, _server)}}));
}

// `ask` calls just the explanation, because there DECLINED already goes back as the result.
void Clans::tellRefused(const Clan& clan, uint32_t playerID) {
    tell(playerID, DECLINED);
    explainRefusal(clan, playerID);
}

/// Clients only take the mark off the clan.
void Clans::explainRefusal(const Clan& clan, uint32_t playerID) {
    constexpr std::string_view NAME = "%CLAN%";
    const Ref<Account> account = _server.accounts().withID(playerID);
    if (!account) return;
    std::string text = textIn(account->state["language"].toText(), "%CLAN% doesn't let you in.<BR>Ask another clan!");
    text.replace(text.find(NAME), NAME.size(), clan.name);
    _server.tell(*account, "KRV_LOBBY_NEW_NOTIFICATION", Value::object({{"notificationData", addNoticeInWords(*account, text)}}));
}

void Clans::tellUpdate(const Clan& clan, uint32_t exceptID) {
    // Built once, as everybody gets the same data.
    const Value message = Value::object({{"clanData", clanData(clan, _server)}});
    for (const Clan::Member& member : clan.members)
        if (member.playerID != exceptID) tell(member.playerID, "KRV_CLAN_UPDATE", message);
}

/// Somebody's team defends the clan in its next war, or doesn't any more.
void Clans::tellMembership(const Clan& clan, uint32_t playerID) {
    tellUpdate(clan);
    _server.area<ClanWars>().tellOthers(clan.id, playerID);
}

void Clans::tellNewName(uint32_t playerID) {
    constexpr uint32_t NOBODY = 0; // is left out: he reads it, too
    if (const Clan* clan = of(playerID)) tellMembership(*clan, NOBODY);
}

void Clans::tellInvitation(const Clan& clan, uint32_t playerID) {
    const auto leader = findPlayer(_server, clan.leader().playerID);
    tell(playerID, "KRV_CLAN_GOT_INVITATION",
         Value::object({{"status", true},
                        {"clanID", clan.id},
                        {"clanName", clan.name},
                        {"leaderID", clan.leader().playerID},
                        {"leaderName", leader ? leader->name : ""},
                        {"leaderLevel", leader ? leader->level : 1},
                        {"leaderLadderProgress", leader ? leader->ladderProgress : 1},
                        {"leaderGeo", leader ? leader->geo : ""}}));
}

/// Older servers kept a list beside the other notices.
void Clans::welcome(Account& account) {
    constexpr const char* NEWS = "clanNews";
    const Value news = account.state[NEWS];
    // Taken out of the account, so that the entries become notices just once.
    account.state.remove(NEWS);
    for (const Value& each : news.items())
        each["message"].has("text") ? addNoticeInWords(account, each["message"]["text"].toText()) : addNotice(account, "kickedFromClan");
}

void Clans::addInitialData(ClientLink& client, Value& message) {
    const uint32_t playerID = client.account->id;
    const Clan *clan = of(playerID), *asked = askedBy(playerID);
    message.at("playerProfile").set("clanID", clan ? clan->id : 0);
    // 0 stands for no clan, here and in the profile.
    message.set("requestedToJoinClanID", asked ? asked->id : 0);
    if (!clan) return;
    message.set("myClanData", clanData(*clan, _server));
    Value requests = Value::list();
    // Plain members get an empty list, since they can't answer requests.
    if (clan->may(playerID, ClanRank::Officer))
        for (const uint32_t id : clan->requests) requests.add(clanMemberData(id, _server));
    message.set("clanPlayerRequests", requests);
}

void Clans::greet(ClientLink& client) {
    // Tells a player again of the invitations still open to him, from however many clans.
    for (const auto& [id, clan] : _clans)
        if (clan.invitation(client.account->id)) tellInvitation(clan, client.account->id);
}

// Made-up players.

/// They take a moment. A leader decides for the clan, whoever else might.
void Clans::letOthersAnswer() {
    constexpr double SHORTEST = 3, MORE = 6;
    const auto isMadeUp = [this](uint32_t playerID) { return !_server.accounts().withID(playerID); };
    const bool isWaiting = std::ranges::any_of(_clans, [&](const auto& entry) {
        const Clan& clan = entry.second;
        // A request waits for the timer if the clan's leader is made up, an invitation if the
        // invited player is. Requests to a clan led by a real player are left to him and his
        // officers.
        return (!clan.requests.empty() && isMadeUp(clan.leader().playerID)) ||
               std::ranges::any_of(clan.invitations, isMadeUp, &Clan::Invitation::playerID);
    });
    // One timer serves all questions, and 0 means that none is running. With a chance of 0.5 the
    // delay is 3 + 6 * 0.5 = 6.
    if (isWaiting && _othersAnswer == 0) _othersAnswer = after(SHORTEST + MORE * chance(), this, &Clans::answerForOthers);
}

void Clans::answerForOthers() {
    // Cleared first, because answers can lead to `letOthersAnswer`, which must be able to start
    // the next timer.
    _othersAnswer = 0;
    struct Question {
        uint32_t clanID, playerID, deciderID;
    };
    // Gathered beforehand, since each answer may change the very lists that are read here.
    std::vector<Question> questions;
    for (const auto& [id, clan] : _clans) {
        for (const uint32_t playerID : clan.requests) questions.push_back({id, playerID, clan.leader().playerID});
        for (const Clan::Invitation& invitation : clan.invitations) questions.push_back({id, invitation.playerID, invitation.playerID});
    }
    for (const auto& [clanID, playerID, deciderID] : questions) {
        const auto decider = findPlayer(_server, deciderID);
        // Whoever has an account decides for himself, and his question stays open.
        if (!decider || decider->account) continue;
        // If `accepts` is 0.7, a draw of 0.4 means yes and one of 0.8 no. Equal numbers mark an
        // invitation, as a leader has no request waiting in his own clan.
        const bool isAccepted = chance() < decider->habits.accepts, isInvitation = deciderID == playerID;
        if (isInvitation)
            answerInvitation(playerID, clanID, isAccepted);
        else if (!isAccepted || !accept(deciderID, playerID).empty())
            refuse(deciderID, playerID);
    }
}

void Clans::answerInvitation(uint32_t playerID, uint32_t clanID, bool isAccepted) {
    // After a failed acceptance the invitation may be gone already; `declineInvitation` then does
    // nothing.
    if (!isAccepted || !acceptInvitation(playerID, clanID).empty()) declineInvitation(playerID, clanID);
}
