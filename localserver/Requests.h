#pragma once

#include "runtime/value/Value.h"

#include <map>

class ClientLink;

/// What the server does when a client asks for something: a function for each request, with the name of its message. Every feature adds
/// its own, in its own room, such as `clans/ClanRequests.cpp`:
///
///     void leaveClan(ClientLink& client, const Value& request) { … client.send("KRV_CLAN_LEAVE"); }
///     const RequestArea CLAN({{"KRV_CLAN_LEAVE", leaveClan}, …});
using RequestHandler = void (*)(ClientLink& client, const Value& request);
using RequestHandlers = std::map<std::string_view, RequestHandler>;

/// A constant of this type brings a feature's requests into the server.
class RequestArea {
public:
    enum class Who { Players, Anybody }; ///< who may ask: mostly only those who have logged in
    explicit RequestArea(const RequestHandlers& handlers, Who who = Who::Players);
    static const RequestHandlers& all();
    static bool isForAnybody(std::string_view name);
};
