/*
 * Sends one remote call, and sends it again until an answer ends it or its time runs out. A timer
 * drives the repeats when the server is silent or in trouble; a failure without an HTTP status
 * drives them when there is no link. The service owns the call, and callEnded() takes it off the
 * service's list.
 */
#include "client/link/remoting/RemotingCall.h"

#include "client/link/remoting/RemotingManager.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/RemotingPacket.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double SECONDS_WITHOUT_LINK = 1;
}

RemotingCall::RemotingCall(RemotingService& service, std::string_view method, const Value& args, RemotingReply result, RemotingReply fault)
    : _service(service), _method(method), _args(args), _result(std::move(result)), _fault(std::move(fault)) {}

RemotingCall::~RemotingCall() {
    // Keeps late answers from reaching a call that is gone.
    for (const auto& request : _requests) request->cancel();
}

void RemotingCall::execute() {
    const RemotingSettings& settings = _service.settings();
    // With 9000 and 3 the timer ticks four times: repeats are due at 9, 18 and 27 seconds, and the
    // call is given up at 36.
    if (settings.callTimeout > 0 && settings.maxRetries > 0) {
        _timer = make<Timer>(settings.callTimeout, settings.maxRetries + 1);
        _timer->on("timer", this, &RemotingCall::waited);
        _timer->start();
    }
    send();
}

void RemotingCall::send() {
    _requests.push_back(_service.send(_method, _args));
    _requests.back()->on(HTTP_COMPLETE, this, &RemotingCall::answered);
    _requests.back()->on(HTTP_FAILED, this, &RemotingCall::failed);
    _service.report(CallEvent::REQUEST_SENT, _method, _args);
}

void RemotingCall::failed(const Event& event) {
    const bool gotThrough = dynamic_cast<HttpRequest&>(*event.target).status() != 0;
    if (gotThrough) return; // the server has trouble, and gets time
    std::erase(_requests, event.target);
    // A request that failed with a status stays listed, so waited() still sends the next one. Only
    // an empty list starts the one-second wait.
    if (_requests.empty()) after(SECONDS_WITHOUT_LINK, this, &RemotingCall::send);
}

void RemotingCall::waited() {
    if (_timer->isRunning()) {
        _service.report(CallEvent::RETRY, _method, _args);
        if (!_requests.empty()) send(); // without a link, the next attempt is coming anyway
        return;
    }
    _service.callEnded(*this);
    RemotingManager::gi()->countTimeout();
    _service.report(CallEvent::TIMEOUT, _method, _args);
}

void RemotingCall::answered(const Event& event) {
    RemotingPacket packet;
    try {
        packet = RemotingPacket::read(dynamic_cast<HttpRequest&>(*event.target).answer());
    } catch (const std::runtime_error&) {
        // The call is not ended here, so its timer can still send it again.
        return RemotingManager::gi()->dispatch(RemotingManager::FORMAT_ERROR + _service.gateway());
    }
    for (const auto& message : packet.messages) {
        const bool isResult = message.target.ends_with(RemotingPacket::RESULT);
        if (!isResult && !message.target.ends_with(RemotingPacket::FAULT)) continue;
        // Ended before the reply runs, so that the reply can make the same call again without the
        // limiter dropping it.
        _service.callEnded(*this);
        return (isResult ? _result : _fault)(message.value);
    }
}
