#pragma once

#include "localserver/Accounts.h"
#include "localserver/Books.h"
#include "localserver/Records.h"
#include "localserver/Requests.h"
#include "localserver/Trouble.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/Listener.h"
#include "runtime/time/Loop.h"

#include <filesystem>

class ClientLink;
class ServerArea;
class SessionService;

/// Plays the session service, the authentication daemon and the game server on the program's own loop, so that the game can be played and
/// tested on one machine. What it knows lies in `localserver/data`, what players do in a folder of its own.
class LocalServer final : public Object {
public:
    enum class Ports { Free, Fixed }; ///< for tests, or as the settings say unless others have taken them
    explicit LocalServer(const std::filesystem::path& folder, Ports ports = Ports::Free);
    ~LocalServer() override;

    // Where the client finds it.
    std::string webDomain() const; ///< "localhost:8443"
    std::string pages() const;     ///< "http://localhost:8080", for browsers
    int daemonPort() const { return _daemon->port(); }
    int gamePort() const { return _game->port(); }
    std::string certificate() const { return _authority.certificate(); } ///< for `HttpRequest::trust()`

    // Trouble on purpose. Requests go by their names, whichever service they are for: "login", "HELLO", "KRV_GET_INITIAL_DATA", and
    // files by theirs: "generalLibraryExt.zip". "*" stands for all that have no trouble of their own.
    Trouble& troubleWith(std::string_view request) { return _troubles[std::string(request)]; }
    void heal();
    void dropLinks(); ///< of all players, who may come back at once
    void cutLinks();  ///< nobody comes back until heal()
    bool isCut() const { return _isCut; }
    void push(std::string_view name, const Value& message = Value::object()); ///< to all players
    void sellForPlayMoney();                                                  ///< what the platform's store would sell, from now on
    /// The same for scripts; an error for what it doesn't know. Features add orders of their own, which stand with
    /// them (see `ServerArea::order`).
    ///
    ///     delay KRV_BUY_GOLD 5               refuse login You have been banned       drop KRV_BUY_GOLD
    ///     push KRV_SERVER_MESSAGE {"text": "Hello"}     garble HELLO     drop (all links)     cut (all links)     heal
    ///     spoil KRV_GET_INITIAL_DATA 7 (variant 7 of odd and missing parts)           sell (for play money)
    ///     damage ranger (what is kept of that player)
    ///     set raidEnabled 1 (a general setting, for whoever logs in from now on)
    ///     until Monday 23:59 (of the next one; noon without a time. Players have to come back to hear of it)
    void command(std::string_view text);

    std::function<void(std::string_view request)> onArrival; ///< for whoever watches: before it has its trouble and its answer

    // For the services and their requests.
    Trouble troubleOf(std::string_view request) const;
    Accounts& accounts() { return _accounts; }
    const Value& newPlayer() const { return _newPlayer; } ///< what every account begins with
    static Value data(std::string_view name);             ///< a file of `localserver/data`, as it was at first
    static const Value& general();                        ///< the game's figures, from `general.json`
    Value& world() { return _world; }                     ///< what has changed for all players, under the names of the initial data
    void keepWorld() { _records.set("world", _world); }
    Records& records() { return _records; }
    /// What a feature has beside its requests: `server.area<Seasons>()`.
    template<class Area> Area& area() { return static_cast<Area&>(area(typeid(Area))); }
    const std::vector<Ref<ServerArea>>& areas() const { return _areas; }
    const std::vector<Ref<ClientLink>>& links() const { return _links; }
    Ref<ClientLink> linkOf(const Account& player) const; ///< none when it isn't there
    bool isOnline(const Account& player) const;
    void answer(ClientLink& client, std::string_view name, const Value& request);
    void act(std::string_view reason, const std::function<void()>& deed); ///< what it changes has that reason in the books
    /// False after an error, which has then changed nothing, of nobody, and nobody has heard of it. A client is named whose battle the deed
    /// may concern.
    bool attempt(const std::function<void()>& deed, ClientLink* client = nullptr);
    bool keep();                       ///< what has changed; then players hear of it. False when it can't be kept: they have to begin anew.
    void keepSoon();                   ///< when this turn is over
    void loggedIn(ClientLink& client); ///< ends the player's earlier link
    void tell(const Account& player, std::string_view name, const Value& message); ///< when the player is there
    void forget(ClientLink& client);
    static void log(std::string_view line);

private:
    void leave(ClientLink& client);               ///< its player is gone; the areas hear of it once
    ServerArea& area(const std::type_info& type); // made when it is first needed
    void listen(Ports ports);
    void accepted(const AcceptEvent& event);
    void addPreparedAccounts();
    void waitForNewDay();
    void passUntil(std::string_view weekday, std::string_view time);
    void copyRecords();
    void write(); // what has changed, to the records
    bool tryToKeep();
    std::function<void()> remember(ClientLink* client); // answers what takes everything back that happens from now on
    void carryOut(ClientLink& client, const RequestHandlers::value_type& handler, const Value& request);

    const std::filesystem::path _file; // of the records
    const Value _settings = data("settings.json"), _newPlayer = data("newPlayer.json");
    Records _records;
    WorldClock _clock{_records["clock"]}; // before those who ask for the time
    Books _books{_records};
    Accounts _accounts{_records, _books};
    Value _world = _records["world"];
    const WorldSettings _worldSettings{_world};
    double _day = worldDay();
    CertificateAuthority _authority;
    std::vector<Ref<ClientLink>> _links; // before those below, who may have something to tell as soon as they are there
    Troubles _troubles;
    bool _isCut = false, _keepsSoon = false, _isFailing = false;
    Loop::CallId _newDay = 0;
    uint64_t _nextTry = 0; // to keep what couldn't be kept
    std::vector<Ref<ServerArea>> _areas;
    Ref<SessionService> _sessionService;
    Ref<Listener> _daemon, _game;
};
