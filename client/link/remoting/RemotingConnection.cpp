/*
 * Packs one call into an AMF packet and posts it to the gateway, with the credentials as a packet
 * header once some have been set. The caller gets the request back and listens to it for the
 * answer.
 */
#include "client/link/remoting/RemotingConnection.h"

#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/RemotingPacket.h"

void RemotingConnection::setCredentials(std::string_view userid, std::string_view password) {
    _credentials = Value::object({{"userid", userid}, {"password", password}});
}

void RemotingConnection::clearCredentials() {
    // The header keeps going out after this, with the marker text in place of the user's data;
    // without earlier credentials there is still no header.
    if (!_credentials.isAbsent()) _credentials = "AMFPHP_CLEARED_CREDENTIALS";
}

Ref<HttpRequest> RemotingConnection::send(const std::string& target, const Value& args) const {
    // A packet holds a single message, so a fixed answer address is enough.
    RemotingPacket packet{.messages = {{.target = target, .answerTo = "/1", .value = args}}};
    if (!_credentials.isAbsent()) packet.headers = {{.name = "Credentials", .value = _credentials}};
    auto request = make<HttpRequest>(_gateway);
    request->setTimeout(0); // calls have a patience of their own
    request->setHeader("Accept-Language", std::string(KrLanguageManager::getLanguageCodeByID(KrDataManager::gi()->languageID)));
    request->post(packet.write(), "application/x-amf");
    return request;
}
