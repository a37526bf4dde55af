#pragma once

#include "client/account/session/ExternalSessionEvents.h"
#include "client/link/remoting/RemotingReply.h"
#include "runtime/base/Event.h"

#include <set>

struct CallEvent;

/// The client of the session service, which knows the accounts. Outcomes arrive as events.
class KrvSessionResponder final : public EventSource, public ExternalSessionEvents {
public:
    static constexpr const char* AUTH_SUCCESS = "AUTH_SUCCESS";   ///< before `userData` is replaced
    static constexpr const char* GOTUSER_EVENT = "GOTUSER_EVENT"; ///< and after
    static constexpr const char* AUTH_FAULT = "AUTH_FAULT";
    static constexpr const char* SESSION_PONG = "SESSION_PONG";          ///< whether there was an answer or not
    static constexpr const char* TIMEOUT_EVENT = "TimeoutEvent_timeout"; ///< the name of the call that was given up
    static constexpr const char* LOGOUT_SUCCESS = "logoutSuccess";
    static constexpr const char* LOGOUT_ERROR = "logoutError";

    /// The id is the service's in `RemotingManager`.
    KrvSessionResponder(std::string_view internalID, const std::string& baseAddress, const std::string& querySuffix = "");
    ~KrvSessionResponder() override;
    void useAddress(const std::string& baseAddress, const std::string& querySuffix = ""); ///< the service may move

    void authenticate(); ///< with the session that this device may already have
    void doLogin(std::string_view userName, std::string_view password);
    void doLogout();
    void sessionPing();
    void registerUser(const Value& arguments, RemotingReply result, RemotingReply fault); ///< name, e-mail and password
    void externalLogin(std::string_view service, std::string_view externalUserID, std::string_view token);
    void externalLogout(std::string_view service);
    /// Ends a conflict: that player's account is kept.
    void mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view externalUserID, std::string_view token);
    void doDisconnect();
    void giveUpLogin(); ///< one that is still unanswered mustn't come in the way of the next

    bool isConnected() const { return _isConnected; }
    Value userData = Value::object(); ///< as the service sent it last
    std::string lastLoginError;       ///< "" for none

private:
    void createServiceIfNeeded();
    void call(std::string_view method, const Value& arguments, RemotingReply result, RemotingReply fault);
    void giveUpLogout();
    void giveUp(std::initializer_list<const char*> methods);
    void authenticated(const Value& newUserData);
    void authenticationFailed(const Value& fault);
    void loginSucceeded(const CallEvent& event);
    void loginFailed(const CallEvent& event);
    void loggedOut();
    void logoutFailed();
    void externalLoginAnswered(const Value& result, const std::string& externalUserID, const std::string& token);
    void externalLoginFailed(const Value& fault);
    void merged(const Value& newUserData);
    void timedOut(const CallEvent& event);

    void log(std::string_view text) const;
    void logFault(std::string_view what, const Value& fault) const;
    void logRequest(const CallEvent& event);
    void logHalt();
    void logFormatError();

    std::string _internalID;
    std::string _gateway;
    std::set<std::string> _heardGateways; // whose events arrive here
    bool _isConnected = false;
    bool _isServiceCreated = false;
    uint32_t _currentPlayerID = 0;    // of the last conflict
    uint32_t _timeouts = 0;           // of the login that is under way
    std::string _userName, _password; // to repeat it; never stored
};
