#pragma once

#include "runtime/net/Listener.h"

#include <functional>
#include <map>

class HttpLink;

/// A request that an `HttpServer` has received. It may be answered at once or later, while the other side waits.
/// When everybody lets go of it unanswered, its link closes.
class IncomingRequest final : public Object {
public:
    struct Answer {
        int status = 200;
        std::string type = "text/plain";
        Value::Bytes body = {};
        std::vector<std::string> headers = {}; ///< further ones, as "Name: value"
    };

    ~IncomingRequest() override;
    void answer(const Answer& answer); ///< the first counts
    bool isOfThisUser() const;         ///< see Socket.h

    std::string method;                                      ///< "GET" or "POST"
    std::string target;                                      ///< path and query
    std::map<std::string, std::string, std::less<>> headers; ///< names in lower case
    Value::Bytes body;

private:
    friend class HttpLink;
    Weak<HttpLink> _link; // that waits for the answer
};

/// A small server over HTTP or HTTPS, for programs on this machine.
class HttpServer final : public Object {
public:
    using Handler = std::function<void(const Ref<IncomingRequest>& request)>; ///< an error that leaves it is answered with status 500

    explicit HttpServer(Handler handler, int port = 0, const TlsIdentity& tls = nullptr); ///< port 0 is any free one
    ~HttpServer() override;
    const std::string& address() const { return _address; } ///< "https://localhost:1234"

private:
    friend class HttpLink;
    void accepted(const AcceptEvent& event);

    Handler _handler;
    Ref<Listener> _listener;
    std::string _address;
    std::vector<Ref<HttpLink>> _links;
};
