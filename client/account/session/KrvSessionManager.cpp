/*
 * Holds one responder for the session service and one alive timer, and keeps the timer in step
 * with the login: user data and player requests restart it, a failed login or a log-out stops it.
 * Logins and registrations fetch the responder through getSession(), which first brings its
 * address up to date.
 */
#include "client/account/session/KrvSessionManager.h"

#include "client/account/session/ClientIsAliveTimer.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/common/GlobalAccess.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Encoding.h"

namespace {
constexpr std::array<std::string_view, 2> REQUESTS_WITHOUT_PLAYER{"KRV_CHAT_TO_ALL", "KRV_LOBBY_CLIENT_IS_ALIVE"};

/// The session service hears which campaign led the player here.
std::string campaignQuery() {
    const std::string& campaign = GlobalAccess::gi()->mcamp_id;
    // Without a campaign, or with the text "null", the address gets no query; "42" gives
    // "?mcamp_id=42".
    return campaign.empty() || campaign == "null" ? "" : "?mcamp_id=" + percentEncoded(campaign);
}
}

KrvSessionManager::KrvSessionManager()
    : _session(make<KrvSessionResponder>(KrDomainResolver::getDomain(), KrDomainResolver::getHttpDomain(), campaignQuery())),
      _clientAliveTimer(make<ClientIsAliveTimer>(_session)) {
    OvLogger::log("KrvSessionManager :: setupServices() - url:" + KrDomainResolver::getHttpDomain() + " addVars=" + campaignQuery());
    _session->on(KrvSessionResponder::GOTUSER_EVENT, this, &KrvSessionManager::gotUserData);
    _session->on(KrvSessionResponder::AUTH_FAULT, this, &KrvSessionManager::authFailure);
}
KrvSessionManager::~KrvSessionManager() = default;

const Ref<KrvSessionResponder>& KrvSessionManager::getSession() {
    // Does nothing when the address is unchanged; a changed one replaces the service inside the
    // same responder, so references held elsewhere stay good.
    _session->useAddress(KrDomainResolver::getHttpDomain(), campaignQuery());
    return _session;
}

void KrvSessionManager::login(std::string_view userName, std::string_view password) {
    OvLogger::log("KrvSessionManager :: login()");
    getSession()->doLogin(userName, password);
}

void KrvSessionManager::logout() {
    OvLogger::log("KrvSessionManager :: logout()");
    // Skips getSession(): a changed address would dispose of the service whose session is to be
    // ended.
    _session->doLogout();
    _clientAliveTimer->disable();
}

void KrvSessionManager::registerUser(const Value& arguments, RemotingReply result, RemotingReply fault) {
    getSession()->registerUser(arguments, std::move(result), std::move(fault));
}

bool KrvSessionManager::isAlive() const { return _clientAliveTimer->isAlive(); }

void KrvSessionManager::pythonFunctionCalled(std::string_view name) {
    // Requests on the list don't restart the timer, so they can't keep an idle player's session
    // alive.
    if (std::ranges::find(REQUESTS_WITHOUT_PLAYER, name) == REQUESTS_WITHOUT_PLAYER.end()) _clientAliveTimer->reset();
}

void KrvSessionManager::gotUserData() {
    OvLogger::log("KrvSessionManager :: gotuserdata()");
    dispatch(KrvSessionResponder::GOTUSER_EVENT);
    _clientAliveTimer->reset();
}

void KrvSessionManager::authFailure() {
    OvLogger::log("KrvSessionManager :: authFailure()");
    dispatch(KrvSessionResponder::AUTH_FAULT);
    _clientAliveTimer->disable();
}
