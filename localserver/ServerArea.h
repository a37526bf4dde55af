#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <functional>
#include <vector>

class Account;
class ClientLink;
class LocalServer;

/// What a feature of the server does beside its requests. The feature's own file says it, and a constant brings it in:
///
///     class Clans final : public ServerArea {
///     public:
///         using ServerArea::ServerArea;
///         void addInitialData(ClientLink& client, Value& message) override;
///         …
///     };
///     const ServerAreaClass<Clans> CLANS;
///
/// Every server makes one of each. Others reach it as `server.area<Clans>()`. It may have state, and what comes with time is a timer of its
/// own: `after(60, this, &Clans::fight)`. An error in `welcome`, `addInitialData`, `greet` or `beginDay` costs this area alone: players can
/// log in, and the day begins for the others.
class ServerArea : public Object {
public:
    explicit ServerArea(LocalServer& server) : _server(server) {}

    virtual void welcome(Account&) {}                   ///< a player comes in, who gets what waiting has brought
    virtual void addInitialData(ClientLink&, Value&) {} ///< to what all get, and what stands in the account's state
    virtual void greet(ClientLink&) {}                  ///< the player has the initial data, and may hear more
    virtual void beginDay() {}                          ///< while the server runs; whoever comes in later is welcomed
    virtual void answered(ClientLink&) {}               ///< a request of its has been carried out, and may yet fail
    /// Before each request, and before what comes with time, without a client: answers what takes back whatever it changes here, in case
    /// that it fails. Accounts, records and messages are taken back already.
    virtual std::function<void()> remember(ClientLink*) { return {}; }
    virtual void write() {}            ///< what has changed here since the last time, to the records, which are kept then
    virtual void leave(ClientLink&) {} ///< its link has gone
    /// What a script says after "server", such as "clan Iron Choir invites ranger": the first word, and the others. False for a word that
    /// isn't the area's; an error for what can't be done.
    virtual bool order(std::string_view, std::string_view) { return false; }

protected:
    LocalServer& _server;
};

class ServerAreas {
public:
    struct Entry {
        const std::type_info* type;
        Ref<ServerArea> (*make)(LocalServer& server);
    };
    static const std::vector<Entry>& all();

protected:
    explicit ServerAreas(const Entry& entry);
};
/// A constant of this type brings an area into all servers.
template<class Area> struct ServerAreaClass : ServerAreas {
    ServerAreaClass() : ServerAreas({&typeid(Area), [](LocalServer& server) { return Ref<ServerArea>(make<Area>(server)); }}) {}
};

/// A file of `localserver/data` that every client gets with the initial data, under the names that it has there. Those in "general" and
/// "generalSettings" come together from all files.
class InitialDataFile {
public:
    explicit InitialDataFile(const char* name);
    static const std::vector<const char*>& all();
};
void addPart(Value& message, const Value& part); ///< in the same way
