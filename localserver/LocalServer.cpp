/*
 * Runs the server: it accepts links, hands requests to their handlers and keeps what they change.
 * A request goes from answer() through carryOut() and act() to attempt(), which lets remember()
 * note the state first and restores it when the handler fails. Changes lead to keepSoon(), and
 * keep() writes the records before it flushes the links, so that clients don't hear of what could
 * still be lost; when writing fails, it drops the links instead. The areas share the accounts, the
 * world and the records through this object. Scripts steer it with command().
 */
#include "localserver/LocalServer.h"

#include "localserver/ClientLink.h"
#include "localserver/JsonFile.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/account/SessionService.h"
#include "localserver/missions/Mission.h"
#include "localserver/shop/PlayMoneyStore.h"
#include "runtime/base/Turn.h"
#include "runtime/base/Words.h"
#include "runtime/value/Json.h"

#include <iostream>

namespace {
// Relative, so the program has to be started in the folder that contains `localserver`.
const std::filesystem::path DATA_FOLDER = "localserver/data";
constexpr const char *RECORDS_FILE = "server.db", *AUTHORITY_FILE = "authority.pem";
constexpr std::string_view EVERYTHING = "*";
constexpr double QUIET_START = 10; // seconds, in which the game has enough to read

// What begins with a brace or a bracket must be valid JSON; anything else stays a text. `set
// raidEnabled 1` thus stores the text "1" and not a number.
Value valueIn(std::string_view text) { return text.starts_with('{') || text.starts_with('[') ? readJson(text) : Value(text); }
}

// The accounts and areas are there before the listeners, so that the first client finds everything
// ready.
LocalServer::LocalServer(const std::filesystem::path& folder, Ports ports)
    : _file(folder / RECORDS_FILE), _records(_file), _authority(folder / AUTHORITY_FILE) {
    act("prepared", [this] { addPreparedAccounts(); });
    // An area may have been made already because an earlier one asked for it; area() then finds it
    // and makes no second one.
    for (const auto& known : ServerAreas::all()) area(*known.type);
    try {
        listen(ports);
    } catch (const std::system_error& error) { // a second game on the same machine takes other ports
        if (ports == Ports::Free) throw;
        std::cerr << error.what() << std::endl;
        listen(Ports::Free);
    }
    // Registered only after the last listen(), which replaces both listeners when the first try
    // fails.
    _daemon->on(SOCKET_ACCEPTED, this, &LocalServer::accepted);
    _game->on(SOCKET_ACCEPTED, this, &LocalServer::accepted);
    keep();
    waitForNewDay();
    after(QUIET_START, this, &LocalServer::copyRecords);
}

// Makes all three services anew, also after a try in which only some of them got their ports. Port
// 0 leaves the choice to the system.
void LocalServer::listen(Ports ports) {
    const auto port = [&](std::string_view name) { return ports == Ports::Fixed ? _settings[name].toInt() : 0; };
    _sessionService = make<SessionService>(*this, port("webPort"), port("pagesPort"), _authority.identity());
    _daemon = make<Listener>(port("daemonPort"));
    _game = make<Listener>(port("gamePort"));
}

// Writes directly and not through keep(), which would also flush or drop links and could plan
// another try. The store is given back only when it is one for play money, since that was made
// with this server, which is about to end.
LocalServer::~LocalServer() {
    guarded([this] {
        write();
        _records.keep();
    });
    if (dynamic_cast<PlayMoneyStore*>(&MoneyStore::current())) MoneyStore::use(nullptr);
}

// A file is read once and then stays in the map until the program ends, so edits show only after a
// restart. A missing file is not remembered: each call for it throws.
Value LocalServer::data(std::string_view name) {
    static std::map<std::string, Value, std::less<>> known;
    if (const auto found = known.find(name); found != known.end()) return found->second;
    const Value content = readJsonFile(DATA_FOLDER / name);
    if (content.isAbsent()) throw std::runtime_error((DATA_FOLDER / name).string() + " is missing");
    return known.emplace(name, content).first->second;
}

const Value& LocalServer::general() {
    static const Value general = data("general.json")["general"];
    return general;
}

/// Most have the password that everybody knows. One that has got its own since then loses it.
void LocalServer::addPreparedAccounts() {
    const std::string_view known = _settings["hashedPasswordOfAccounts"].text();
    for (const Value& prepared : _settings["accounts"].items()) {
        const std::string_view password = prepared.has("hashedPassword") ? prepared["hashedPassword"].text() : known;
        if (const Ref<Account> account = _accounts.named(prepared["userName"].text())) {
            // Nothing to do when the settings give this account no password of its own, or when it
            // no longer has the shared one. A password that has changed since is thus not
            // overwritten.
            if (password == known || account->hashedPassword() != known) continue;
            account->setHashedPassword(password);
            continue;
        }
        // Only a new account gets its state from here; an existing one keeps what its player has
        // reached. The profile and `more` are set after the state from the file and so override
        // it.
        const Ref<Account> account = _accounts.add(prepared["userName"].text(), data(prepared["state"].text()));
        account->email = prepared["email"].toText();
        account->ban = prepared["ban"].toText();
        account->setHashedPassword(password);
        for (const auto& [name, value] : prepared["profile"].fields()) account->profile().set(name, value);
        for (const auto& [name, value] : prepared["more"].fields()) account->state.set(name, value);
        for (const Value& itemID : prepared["items"].items()) account->addItem(itemID.toInt(), 0);
        const Value& mission = prepared["mission"];
        if (mission.isObject())
            Mission(*account).begin(CampaignMission::find(mission["storyID"].toUint(), mission["slot"].toUint(), 0).value());
    }
}

// Cancels the earlier timer, so that one is pending at most, whoever calls. It plans the next
// midnight first and then looks whether the day differs from the noted one. On the first call it
// doesn't, unless midnight has passed during the start. A jump over several days begins just one
// new day.
void LocalServer::waitForNewDay() {
    cancel(_newDay);
    _newDay = after(secondsUntil((worldDay() + 1) * SECONDS_OF_A_DAY), this, &LocalServer::waitForNewDay);
    if (std::exchange(_day, worldDay()) == worldDay()) return;
    // An attempt for each area: when one fails, only its own changes are taken back, and the
    // others still begin their day.
    for (const auto& area : _areas) attempt([&] { area->beginDay(); });
    keepSoon();
}

/// The game goes on meanwhile, and also when there can be no copy. It looks often, since most play for an hour and not for a day.
void LocalServer::copyRecords() {
    constexpr double PAUSE = 3600;
    // Planned before the work, so that a failed copy doesn't end the hourly round.
    after(PAUSE, this, &LocalServer::copyRecords);
    const auto problem = std::make_shared<std::string>();
    // Runs in the background and therefore uses no member: it has its own copy of the path, and an
    // error reaches the loop only through the shared text.
    const auto copy = [=, file = _file] {
        try {
            Records::copyDaily(file);
        } catch (const std::runtime_error& error) {
            *problem = error.what();
        }
    };
    Loop::current().background(copy, [=] {
        if (!problem->empty()) log("there is no new copy of what it knows: " + *problem);
    });
}

void LocalServer::passUntil(std::string_view weekday, std::string_view time) {
    constexpr std::array WEEKDAYS{"Thursday", "Friday", "Saturday", "Sunday", "Monday", "Tuesday", "Wednesday"}; // 1970 began so
    const auto wanted = std::ranges::find(WEEKDAYS, weekday);
    if (wanted == WEEKDAYS.end()) throw std::invalid_argument("no such day: " + std::string(weekday));
    // Without a colon nothing is left for the minutes, which count as 0; the minimum keeps
    // substr() from starting behind the end. "23:59" gives 23 and 59, and "9" gives 9 and 0.
    const std::string_view hours = upTo(':', time.empty() ? "12" : time), minutes = time.substr(std::min(hours.size() + 1, time.size()));
    // Day 20000 has the remainder 1, a Friday. Monday has index 4, so it is 3 days ahead, on day
    // 20003. For Thursday the result is -1, and the week added below leads to day 20006.
    const int64_t days = wanted - WEEKDAYS.begin() - int64_t(worldDay()) % 7;
    double moment = (worldDay() + double(days)) * SECONDS_OF_A_DAY + 3600 * Value(hours).toReal(0) + 60 * Value(minutes).toReal(0);
    if (moment <= worldTime()) moment += 7 * SECONDS_OF_A_DAY;
    passWorldTime(moment - worldTime());
    // The pending timer was set by the time before the jump.
    waitForNewDay();
}

std::string LocalServer::webDomain() const { return _sessionService->address().substr(std::string_view("https://").size()); }

std::string LocalServer::pages() const { return _sessionService->pagesAddress(); }

void LocalServer::log(std::string_view line) { std::clog << "server: " << line << std::endl; }

ServerArea& LocalServer::area(const std::type_info& type) {
    for (const auto& area : _areas)
        if (typeid(*area) == type) return *area;
    // Areas that the new one asks for while it is made enter the list before it, and so have their
    // turn earlier in every round. Two areas must not ask for each other then, as neither can be
    // found until it is finished.
    const auto known = std::ranges::find_if(ServerAreas::all(), [&](const auto& entry) { return *entry.type == type; });
    if (known == ServerAreas::all().end()) throw std::logic_error(std::string("no constant brings in ") + type.name());
    const auto made = known->make(*this); // perhaps with others that it needs
    return *_areas.emplace_back(made);
}

// Links.

/// Whoever says nothing makes room for those who come later.
void LocalServer::accepted(const AcceptEvent& event) {
    constexpr ptrdiff_t MOST_WITHOUT_LOGIN = 100;
    if (_isCut) return;
    const auto isUnknown = [](const Ref<ClientLink>& link) { return !link->account; };
    // New links go to the end, so the first one without a login has waited longest. The additional
    // Ref keeps it alive while forget() takes it out of the list.
    if (std::ranges::count_if(_links, isUnknown) >= MOST_WITHOUT_LOGIN) forget(*Ref(*std::ranges::find_if(_links, isUnknown)));
    _links.push_back(make<ClientLink>(*this, event.socket));
}

/// An earlier client may hang, and its link take a while to end.
Ref<ClientLink> LocalServer::linkOf(const Account& player) const {
    const auto found =
        std::ranges::find_if(_links, [&](const Ref<ClientLink>& link) { return link->account == &player && !link->isClosing(); });
    return found == _links.end() ? nullptr : *found;
}

bool LocalServer::isOnline(const Account& player) const { return bool(linkOf(player)); }

void LocalServer::leave(ClientLink& client) {
    // Both loggedIn() and forget() can lead here for the same link, and the areas must not count
    // its end twice.
    if (std::exchange(client.hasLeft, true)) return;
    for (const auto& area : _areas) guarded([&] { area->leave(client); });
    keepSoon();
}

void LocalServer::forget(ClientLink& client) {
    leave(client);
    std::erase(_links, &client);
}

bool LocalServer::keep() {
    // Reset first, so that a change during the writing can ask for another round.
    _keepsSoon = false;
    const bool isKept = tryToKeep();
    // Goes through a copy, since links may leave the list meanwhile.
    for (const auto& link : std::vector(_links)) isKept ? link->flush() : link->drop();
    return isKept;
}

void LocalServer::write() {
    _accounts.write();
    for (const auto& area : _areas) area->write();
}

/// A full disk isn't tried again at once: those who have lost their links come back, and each would ask for it.
bool LocalServer::tryToKeep() {
    constexpr double PAUSE = 5;
    try {
        write();
        if (!_records.hasChanged()) return true;
        // Another try is already planned. Until then new changes count as not kept, and the links
        // are dropped without touching the disk.
        if (_nextTry) return false;
        // The clock goes along with other changes and is no reason to write by itself.
        _records.set("clock", _clock.kept());
        _records.keep();
    } catch (const std::runtime_error& error) {
        // Logged for the first failure only, until a write has succeeded again.
        if (!std::exchange(_isFailing, true)) log(std::string(error.what()) + "; players wait until it can be kept");
        _nextTry = after(PAUSE, this, [this] {
            // Must be cleared before keep(), which would otherwise give up at once because a try
            // still seems to be planned.
            _nextTry = 0;
            keep();
        });
        return false;
    }
    if (std::exchange(_isFailing, false)) log("all is kept again");
    return true;
}

void LocalServer::keepSoon() {
    // However many changes a turn brings, they share one call of keep().
    if (!std::exchange(_keepsSoon, true)) after(0, this, [this] { keep(); });
}

void LocalServer::answer(ClientLink& client, std::string_view name, const Value& request) {
    const auto found = RequestArea::all().find(name);
    if (!client.account && !RequestArea::isForAnybody(name)) return client.send("KRV_ERROR_NOT_LOGGED_IN");
    if (found != RequestArea::all().end()) return carryOut(client, *found, request);
    log(std::string(name) + " has no function yet");
    // A text names the message to send instead, while an object is the content of an answer under
    // the request's own name. Without either the client hears nothing.
    const Value neutral = data("answers.json")[name];
    if (neutral.isText()) client.send(neutral.text());
    if (neutral.isObject()) client.send(name, neutral);
}

// Covers all accounts and links and not just the client's, since a deed may change other players
// or send them something. Areas add what they hold themselves, or an empty function when there is
// nothing to restore.
std::function<void()> LocalServer::remember(ClientLink* client) {
    std::vector<std::pair<Ref<Account>, Account::Moment>> accounts;
    for (const auto& account : _accounts.all()) accounts.emplace_back(account, account->moment());
    std::vector<std::pair<Ref<ClientLink>, ClientLink::Sent>> links;
    for (const auto& link : _links) links.emplace_back(link, link->sent());
    std::vector<std::function<void()>> more;
    for (const auto& area : _areas)
        if (auto takeBack = area->remember(client)) more.push_back(std::move(takeBack));
    return [this, accounts, links, more, world = _world, changes = _records.changes()] {
        _records.takeBack(changes);
        _world = world;
        for (const auto& [account, moment] : accounts) account->takeBack(moment);
        for (const auto& [link, sent] : links) link->takeBack(sent);
        for (const auto& takeBack : more) takeBack();
    };
}

bool LocalServer::attempt(const std::function<void()>& deed, ClientLink* client) {
    // Must come before the deed. Attempts can be nested: when an area fails while the initial data
    // is put together, only its part is undone, and the request around it goes on.
    const auto takeBack = remember(client);
    const bool isDone = guarded(deed);
    if (!isDone) takeBack();
    return isDone;
}

/// Whose request fails begins anew. What has no answer is kept, too.
void LocalServer::carryOut(ClientLink& client, const RequestHandlers::value_type& handler, const Value& request) {
    act(handler.first, [&] {
        // The areas count within the same attempt, so that an error there takes back the answer as
        // well.
        const auto answerAndCount = [&] {
            handler.second(client, request);
            for (const auto& area : _areas) area->answered(client);
        };
        if (!attempt(answerAndCount, &client)) client.drop();
        keepSoon();
    });
}

void LocalServer::act(std::string_view reason, const std::function<void()>& deed) {
    _accounts.write(); // what has changed before has other reasons
    _books.reason = reason;
    deed();
    // Before the reason changes back, or these changes would be booked under the wrong one.
    _accounts.write();
    _books.reason = Books::TIME;
}

/// A dead link takes a while to end, and who comes back must be told what its end has cost.
void LocalServer::loggedIn(ClientLink& client) {
    for (const auto& link : std::vector(_links)) {
        if (link == &client || link->account != client.account) continue;
        link->send("KRV_ERROR_ALREADY_LOGGED_IN");
        link->close();
        // Runs after the current request, and the captured Ref keeps the link alive until then.
        // When the link really ends later, leave() finds that it has been done.
        after(0, this, [this, link] { leave(*link); });
    }
}

// Trouble.

Trouble LocalServer::troubleOf(std::string_view request) const {
    // Entries are not merged: after `delay * 5` and `garble HELLO`, HELLO is garbled but not
    // delayed.
    auto found = _troubles.find(request);
    if (found == _troubles.end()) found = _troubles.find(EVERYTHING);
    return found == _troubles.end() ? Trouble() : found->second;
}

void LocalServer::dropLinks() {
    for (const auto& link : std::vector(_links)) link->close();
}

void LocalServer::cutLinks() {
    // Set before the links close, so that clients who return at once are already turned away.
    _isCut = true;
    dropLinks();
}

// Ends only the cut and the troubles. Changed settings, passed time, damaged records and the store
// for play money stay as they are.
void LocalServer::heal() {
    _isCut = false;
    _troubles.clear();
}

void LocalServer::push(std::string_view name, const Value& message) {
    for (const auto& link : _links) {
        if (link->account) link->send(name, message);
    }
}

void LocalServer::tell(const Account& player, std::string_view name, const Value& message) {
    if (const Ref<ClientLink> link = linkOf(player)) link->send(name, message);
}

void LocalServer::sellForPlayMoney() { MoneyStore::use(make<PlayMoneyStore>(*this)); }

void LocalServer::command(std::string_view text) {
    // Comes first because the orders return in many places; the writing itself waits for the end
    // of the turn.
    keepSoon();
    const std::string_view verb = takeUpTo(' ', text);
    // Areas are asked before the server's own orders and get the whole rest of the line, so this
    // has to happen before the name is taken off. The first that knows the verb ends the search.
    if (std::ranges::any_of(_areas, [&](const auto& area) { return area->order(verb, text); })) return;
    const std::string_view name = takeUpTo(' ', text);
    // Orders that work without a name stand before the check for an empty one, the others after
    // it. `drop` alone closes all links, while `drop KRV_BUY_GOLD` loses that request.
    if (verb == "heal")
        heal();
    else if (verb == "drop" && name.empty())
        dropLinks();
    else if (verb == "sell")
        sellForPlayMoney();
    else if (verb == "cut")
        cutLinks();
    else if (name.empty())
        throw std::invalid_argument("the server doesn't know: " + std::string(verb));
    else if (verb == "until")
        passUntil(name, text);
    else if (verb == "damage") {
        // A name without an account is passed over silently.
        if (const Ref<Account> account = _accounts.named(name)) _records.damage(account->recordName());
    } else if (verb == "push")
        push(name, text.empty() ? Value::object() : readJson(text));
    else if (verb == "set") {
        // Changes the world, which is laid over `general.json` in the initial data; general()
        // still answers the figures of the file.
        _world.at("general").at("generalSettings").set(name, valueIn(text));
        keepWorld();
    } else if (verb == "delay")
        troubleWith(name).delay = Value(text).toReal(0);
    else if (verb == "refuse")
        troubleWith(name).refusal = valueIn(text);
    else if (verb == "drop")
        troubleWith(name).isLost = true;
    else if (verb == "garble")
        troubleWith(name).isGarbled = true;
    else if (verb == "spoil")
        troubleWith(name).spoiling = Value(text).toUint();
    else
        throw std::invalid_argument("the server doesn't know: " + std::string(verb));
}
