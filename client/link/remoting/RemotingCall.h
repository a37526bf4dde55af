#pragma once

#include "client/link/remoting/RemotingReply.h"

#include <vector>

class Event;
class HttpRequest;
class RemotingService;
class Timer;

/// One call of a remote service: sent again while no answer comes, and given up in the end. The first answer counts. While there is no
/// link, it tries every second to get through.
class RemotingCall final : public Object {
public:
    RemotingCall(RemotingService& service, std::string_view method, const Value& args, RemotingReply result, RemotingReply fault);
    ~RemotingCall() override;

    void execute();
    const std::string& method() const { return _method; }
    bool isFor(std::string_view method, const Value& args) const { return _method == method && _args.isSame(args); }

private:
    void send();
    void failed(const Event& event);
    void waited();
    void answered(const Event& event);

    RemotingService& _service; // owns the call while it is under way
    std::string _method;
    Value _args;
    RemotingReply _result, _fault;
    Ref<Timer> _timer;
    std::vector<Ref<HttpRequest>> _requests;
};
