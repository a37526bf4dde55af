/*
 * Carries one remote call through its attempts until an answer or a timeout ends it. execute sends
 * the first request and, if retries are set, starts a timer whose ticks send again. The first
 * usable answer from any attempt ends the call and goes to the result or fault handler.
 */
#include "client/remoting/RemotingCall.h"

#include "client/remoting/RemotingManager.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/RemotingPacket.h"
#include "runtime/time/Timer.h"

RemotingCall::RemotingCall(RemotingService& service, std::string_view method, const Value& args, RemotingReply result, RemotingReply fault)
    : _service(service), _method(method), _args(args), _result(std::move(result)), _fault(std::move(fault)) {}

RemotingCall::~RemotingCall() {
    // Earlier attempts may still be under way, so all of them are cancelled, not just the last.
    for (const auto& request : _requests) request->cancel();
}

void RemotingCall::execute() {
    const RemotingSettings& settings = _service.settings();
    if (settings.callTimeout > 0 && settings.maxRetries > 0) {
        // One tick more than there are retries: with maxRetries 2, two ticks send again and the
        // third is the timeout.
        _timer = make<Timer>(settings.callTimeout, settings.maxRetries + 1);
        _timer->on("timer", this, &RemotingCall::waited);
        _timer->start();
    }
    send();
}

void RemotingCall::send() {
    // Earlier requests are kept, so a slow answer to the first attempt still counts after a retry.
    _requests.push_back(_service.send(_method, _args));
    _requests.back()->on(HTTP_COMPLETE, this, &RemotingCall::answered);
    _service.report(CallEvent::REQUEST_SENT, _method, _args);
}

void RemotingCall::waited() {
    if (_timer->isRunning()) {
        _service.report(CallEvent::RETRY, _method, _args);
        return send();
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
        // An unreadable answer is reported with the gateway, and neither handler is called.
        return RemotingManager::gi()->dispatch(RemotingManager::FORMAT_ERROR + _service.gateway());
    }
    for (const auto& message : packet.messages) {
        const bool isResult = message.target.ends_with(RemotingPacket::RESULT);
        // Messages with other targets are passed over; the first result or fault decides.
        if (!isResult && !message.target.ends_with(RemotingPacket::FAULT)) continue;
        _service.callEnded(*this);
        return (isResult ? _result : _fault)(message.value);
    }
}
