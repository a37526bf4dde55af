/*
 * Keeps the players' accounts: their logins, names, tokens, items and sessions, and their records
 * on disk. Accounts reads the records once at the start and then searches the accounts in memory,
 * in the order of their IDs. Changes to an account stay in memory until write compares it with
 * what was written last, while sessions and the last ID are recorded at once. Passwords arrive
 * here hashed already; tokens and session secrets are hashed here, so none of them is stored as it
 * is.
 */
#include "localserver/Accounts.h"

#include "localserver/FuelAndLevels.h"
#include "localserver/Mechs.h"
#include "localserver/WorldClock.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/text/VisibleText.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/SecureRandom.h"

#include <set>
#include <sodium.h>

namespace {
constexpr uint32_t FIRST_ID = 1001;
constexpr std::string_view PLAYER = "player"; // begins the names of their records
constexpr const char *SESSIONS = "sessions", *LAST_ID = "lastID", *NAMED_SINCE = "hasNameSince";

/// For secrets that are long and random; passwords need more.
std::string hashOf(std::string_view secret) {
    Value::Bytes hash(crypto_generichash_BYTES);
    crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const uint8_t*>(secret.data()), secret.size(), nullptr, 0);
    return toBase64(hash);
}

/// One of a higher level has at least what has led there.
double powerFor(int32_t itemID, double power) { return std::max(power, itemOf(itemID)["minPowerToHave"].toReal(0)); }

/// Nobody sees blanks at an end, or how many there are, and phones begin a name with a capital, also "Иван" and "Álvaro".
bool isSameName(std::string_view own, std::string_view typed) {
    constexpr size_t LONGEST = 1000; // bytes; nobody has such a name, and comparing it takes time
    // Words are compared one by one with their letters made plain, so the blanks between them and
    // capitals make no difference.
    return typed.size() <= LONGEST && std::ranges::equal(words(own), words(typed), {}, plainLetters, plainLetters);
}
}

void Account::setHashedPassword(std::string_view hash) {
    _password = hash;
    dropDevicesLogin();
}

void Account::link(std::string_view service, std::string_view userID, std::string_view token) {
    // Only the hash of the token is kept, and hasToken compares hashes. Linking the same service
    // again replaces the earlier link.
    _logins.set(service, Value::object({{"id", userID}, {"token", hashOf(token)}}));
    dropDevicesLogin();
}

void Account::dropDevicesLogin() {
    // The device's own login stays only as long as it is the sole way in.
    if (hasOtherLoginThan(DEVICES_OWN)) _logins.remove(DEVICES_OWN);
}

void Account::unlink(std::string_view service) {
    _logins.remove(service);
    // The player's own account isn't in the list of logins but in these three fields, so they are
    // cleared instead.
    if (service == OWN_ACCOUNT) userName = email = _password = "";
}

void Account::takeLogin(std::string_view service, Account& from) {
    if (service == OWN_ACCOUNT) {
        userName = from.userName;
        email = from.email;
        _password = from._password;
    } else {
        _logins.set(service, from._logins[service]);
    }
    // This comes last because it clears what has just been copied. The other account must really
    // be another one, or it would lose the login here.
    from.unlink(service);
    dropDevicesLogin();
}

bool Account::isLinked(std::string_view service, std::string_view userID) const {
    // Without the first check, an empty userID could match an account that has no such login.
    return _logins.has(service) && linkedID(service) == userID;
}

bool Account::hasToken(std::string_view service, std::string_view token) const { return _logins[service]["token"].text() == hashOf(token); }

bool Account::hasOtherLoginThan(std::string_view service) const {
    // The password counts as a login too but stands apart from the list. With the device's login
    // and a password, asking about the device gives true; with the device's login alone, false.
    const size_t others = _logins.size() - (_logins.has(service) ? 1 : 0);
    return others > 0 || (!_password.empty() && service != OWN_ACCOUNT);
}

std::string shownName(std::string_view wanted) {
    constexpr int LONGEST = 30;
    std::string name(wanted);
    // These characters mean something in marked-up text, where names are shown.
    std::erase_if(name, [](char character) { return std::string_view("<>&").find(character) != std::string_view::npos; });
    name = visibleText(name);
    // The cut counts characters, not bytes, so none is split in half. Trimming comes after it, as
    // the cut may leave a blank at the end.
    return std::string(trimmed(std::string_view(name).substr(0, characterOffset(name, LONGEST))));
}

void Account::setName(const Value& wanted) {
    const std::string name = shownName(wanted.text());
    // A name of which nothing visible is left changes nothing.
    if (name.empty()) return;
    // The old name must still be there to compare with. Going from "Iron Fox" to "iron  fox" keeps
    // the time, which decides in loggingInAs who had a name first.
    if (!isSameName(profile()["name"].text(), name)) state.set(NAMED_SINCE, worldTime());
    profile().set("name", name);
}

bool Account::payTokens(int32_t price) {
    // Given tokens go first. With 30 given and 50 bought, a price of 40 leaves 0 and 40, and
    // tokensSpent grows by 10. A price above 80 is refused and nothing changes.
    const int32_t given = profile()["bonusTokens"].toInt(), bought = profile()["supporterTokens"].toInt();
    if (price > given + bought) return false;
    refuel(*this); // it comes faster for those who have spent what they bought, but not what came before
    profile().set("bonusTokens", std::max(given - price, 0));
    profile().set("supporterTokens", bought - std::max(price - given, 0));
    profile().set("tokensSpent", profile()["tokensSpent"].toInt() + std::max(price - given, 0)); // of those that were bought
    if (price > 0) did("spendTokens", price);
    return true;
}

uint32_t Account::addItem(int32_t itemID, double power) {
    std::set<uint32_t> inTeams; // some may be gone, and the new item isn't meant to stand in for them
    for (const Value& team : state["mechBuilds"]["builds"].items())
        for (const Value& mech : team["mechStructures"].items())
            for (const Value& copy : mech.items()) inTeams.insert(copy.toUint());
    Value& inventory = state.at("inventory");
    uint32_t playerItemID = 1;
    // One above the highest ID in the inventory, then past those that teams mention: with 1, 2 and
    // 5 owned and 6 in a team, the new item gets 7.
    for (const Value& item : inventory.items()) playerItemID = std::max(playerItemID, item["playerItemID"].toUint() + 1);
    while (inTeams.contains(playerItemID)) ++playerItemID;
    inventory.add(Value::object({{"playerItemID", playerItemID}, {"itemID", itemID}, {"power", powerFor(itemID, power)}}));
    return playerItemID;
}

std::string Account::recordName() const { return std::string(PLAYER) + std::to_string(id); }

bool Account::load() {
    const Value saved = _records[recordName()];
    // A record without a profile is put aside and the next one is tried, until one is good or none
    // is left.
    if (!saved["state"]["playerProfile"].isObject()) {
        if (saved.isAbsent()) return false;
        _records.putAside(recordName());
        return load(); // perhaps as it was a day ago
    }
    userName = saved["userName"].toText();
    email = saved["email"].toText();
    ban = saved["ban"].toText();
    _password = saved["password"].toText();
    _logins = saved["logins"];
    dropDevicesLogin();
    state = saved["state"];
    Value& inventory = state.at("inventory");
    // A power is set only where it differs, so the other items aren't touched.
    for (size_t i = 0; i < inventory.size(); ++i) { // some were given without
        const double power = powerFor(inventory[i]["itemID"].toInt(), inventory[i]["power"].toReal(0));
        if (power != inventory[i]["power"]) inventory.at(i).set("power", power);
    }
    mission = saved["mission"];
    // write leaves out an empty list, so a record without deeds is a normal one.
    if (saved["deeds"].isList()) deeds = saved["deeds"];
    // Taken after the corrections above, so these alone don't cause a new record; the next load
    // would make them again.
    _written = {userName, email, ban, _password, _logins, state, mission, deeds};
    _books.open(*this);
    return true;
}

/// Values that nobody has touched still share what they hold with those that were written, and are compared in a moment.
bool Account::isAsWritten() const {
    return userName == _written.userName && email == _written.email && ban == _written.ban && _password == _written.password &&
           _logins.isSame(_written.logins) && state.isSame(_written.state) && mission.isSame(_written.mission) &&
           deeds.isSame(_written.deeds);
}

/// Not before the request has done all that it does: changes are still being made in the same values.
void Account::write() {
    // The comparison has to come before the next lines, which replace what it compares with.
    const bool hasChanged = !isAsWritten();
    _written.state = state; // shared again, also where somebody has only looked
    _written.mission = mission;
    if (!hasChanged) return;
    _written = {userName, email, ban, _password, _logins, state, mission, deeds};
    Value record = Value::object({{"userName", userName}, {"email", email}, {"ban", ban}, {"password", _password}});
    record.set("logins", _logins);
    record.set("state", state);
    record.set("mission", mission);
    if (deeds.size() > 0) record.set("deeds", deeds);
    _records.set(recordName(), record);
    // The books get only accounts whose record has just been set.
    _books.enter(*this);
}

// Only deeds, state and mission go back; names, logins and the password stay as they are now.
void Account::takeBack(const Moment& before) {
    deeds = before.deeds;
    state = before.state;
    mission = before.mission;
}

Accounts::Accounts(Records& records, Books& books) : _records(records), _books(books), _sessions(records[SESSIONS]) {
    // The library has to be set up before hashes and session secrets are made; a negative result
    // means that it failed.
    if (sodium_init() < 0) throw std::runtime_error("no secure random numbers");
    for (const std::string& name : records.namesWith(PLAYER)) {
        // The rest of the name is the ID: "player1005" belongs to account 1005.
        const uint32_t id = Value(std::string_view(name).substr(PLAYER.size())).toUint();
        if (id < FIRST_ID) continue; // something else
        if (const auto account = make<Account>(id, records, books); account->load()) _accounts.push_back(account);
    }
    // Names sort as text, with "player10000" before "player9999", but newID needs the highest ID
    // at the end.
    std::ranges::sort(_accounts, {}, [](const Ref<Account>& account) { return account->id; });
}

/// One that a player has had is never given again, though the account may be lost: friends, clans and sessions know it.
uint32_t Accounts::newID() {
    const uint32_t last = _accounts.empty() ? 0 : _accounts.back()->id;
    // With no accounts and nothing recorded this is 1001. If the last account is 1007 but 1010 was
    // given once, it is 1011.
    const uint32_t id = std::max({FIRST_ID, last + 1, _records[LAST_ID].toUint() + 1});
    _records.set(LAST_ID, id);
    return id;
}

Ref<Account> Accounts::add(std::string_view userName, const Value& state) {
    const uint32_t id = newID();
    // The new ID is the highest, so adding at the end keeps the order.
    const auto account = _accounts.emplace_back(make<Account>(id, _records, _books));
    const std::string pilot = "Pilot" + std::to_string(id);
    account->userName = userName.empty() ? pilot : userName;
    account->state = state;
    // This name stands if the wanted one has nothing visible. It is also what setName compares
    // with, so a player who keeps it gets no time of naming.
    account->profile().set("name", pilot);
    account->setName(account->userName);
    return account;
}

void Accounts::write() {
    for (const Ref<Account>& account : _accounts) account->write();
}

Ref<Account> Accounts::find(const std::function<bool(const Account&)>& fits) const {
    const auto found = std::ranges::find_if(_accounts, [&](const Ref<Account>& account) { return fits(*account); });
    return found == _accounts.end() ? nullptr : *found;
}

Ref<Account> Accounts::withID(uint32_t id) const {
    return find([&](const Account& account) { return account.id == id; });
}

Ref<Account> Accounts::named(std::string_view userName) const {
    // An exact match goes first, so that of two names that differ only in capitals each finds its
    // own account.
    if (const Ref<Account> exact = find([&](const Account& account) { return account.userName == userName; })) return exact;
    return find([&](const Account& account) { return isSameName(account.userName, userName); });
}

Ref<Account> Accounts::loggingInAs(std::string_view name) const {
    if (const Ref<Account> account = named(name)) return account;
    Ref<Account> first; // who takes somebody's name, or his address for one, doesn't lock him out
    double since = INFINITY;
    for (const Ref<Account>& account : _accounts) {
        // Only accounts with an email can be found by their shown name or address.
        if (account->email.empty()) continue;
        const bool isNamedSo = isSameName(account->state["playerProfile"]["name"].text(), name);
        // The smallest value wins: an address counts as -1 and beats any name, a name counts from
        // when it was taken, or from 0 if no time is kept. Who matches neither stays at infinity
        // and is passed over.
        const double known = isSameName(account->email, name) ? -1 : isNamedSo ? account->state[NAMED_SINCE].toReal(0) : INFINITY;
        // On a tie the account that came first stays, which is the one with the lower ID.
        if (known >= since) continue;
        first = account;
        since = known;
    }
    return first;
}

Ref<Account> Accounts::linkedTo(std::string_view service, std::string_view userID, std::string_view token) const {
    // Where the service gives no userID, the token has to tell the accounts apart.
    return find(
        [&](const Account& account) { return account.isLinked(service, userID) && (!userID.empty() || account.hasToken(service, token)); });
}

std::string Accounts::startSession(const Account& account) {
    std::string secret = randomUuid();
    // The secret itself leaves only through the return value; the record knows its hash and the
    // account's ID.
    _sessions.set(hashOf(secret), account.id);
    _records.set(SESSIONS, _sessions);
    return secret;
}

void Accounts::endSession(std::string_view secret) {
    // Ending a session that isn't known writes nothing.
    if (_sessions.remove(hashOf(secret))) _records.set(SESSIONS, _sessions);
}

Ref<Account> Accounts::inSession(std::string_view secret) const {
    const Value& id = _sessions[hashOf(secret)];
    // A session may outlive its account; withID then gives null, as for an unknown secret.
    return id.isNothing() ? nullptr : withID(id.toUint());
}
