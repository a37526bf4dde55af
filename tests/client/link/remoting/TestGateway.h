/*
 * Reads each request as a remoting packet, notes it as a line of text and answers from the tables
 * that a test fills. A method in neither table waits until answerWaiting, so the test picks the
 * moment of the answer.
 */
#pragma once

#include "runtime/net/HttpServer.h"
#include "runtime/net/RemotingPacket.h"
#include "runtime/time/Loop.h"

#include <map>

/// A gateway of remote services. It answers the methods that the test has given an answer for, and leaves the others waiting.
class TestGateway {
public:
    // The handler holds this, so a gateway must stay where it was built.
    explicit TestGateway(const TlsIdentity& tls = nullptr)
        : _server(make<HttpServer>([this](const Ref<IncomingRequest>& request) { take(request); }, 0, tls)) {}

    const std::string& address() const { return _server->address(); }
    std::map<std::string, Value> results; ///< by method
    std::map<std::string, Value> faults;
    std::vector<std::string> heard() { return std::exchange(_heard, {}); } ///< "method", "@seconds" when time has passed, and credentials
    Value arguments;                                                       ///< of the last call
    bool dropsLinks = false;                                               ///< instead of answering
    void answerWaiting(const Value& result) {
        // The list is emptied before answering, so no request is answered twice.
        for (const auto& request : std::exchange(_waiting, {})) answer(request, RemotingPacket::RESULT, result);
    }

private:
    void take(const Ref<IncomingRequest>& request) {
        const RemotingPacket packet = RemotingPacket::read(request->body);
        // One message per packet is expected; at() throws when there is none.
        const auto& [target, answerTo, value] = packet.messages.at(0);
        // "path.Service.slow" gives "slow". Without a dot npos + 1 is 0, and the whole target is
        // kept.
        const std::string method = target.substr(target.rfind('.') + 1);
        const double seconds = Loop::current().now() / 1000;
        // Seconds are cut to whole ones: 9500 ms is noted as "@9".
        _heard.push_back(method + (seconds > 0 ? "@" + std::to_string(int(seconds)) : ""));
        for (const auto& header : packet.headers)
            _heard.back() += " " + (header.value.isText() ? header.value.toText() : header.value["userid"].toText());
        arguments = value;
        // The request is noted by now, so tests can count the attempts that got no answer.
        if (dropsLinks) return;
        if (results.contains(method))
            answer(request, RemotingPacket::RESULT, results[method]);
        else if (faults.contains(method))
            answer(request, RemotingPacket::FAULT, faults[method]);
        else
            _waiting.push_back(request);
    }
    static void answer(const Ref<IncomingRequest>& request, std::string_view kind, const Value& value) {
        const RemotingPacket packet{.messages = {{.target = "/1" + std::string(kind), .value = value}}};
        request->answer({.type = "application/x-amf", .body = packet.write()});
    }

    Ref<HttpServer> _server;
    std::vector<Ref<IncomingRequest>> _waiting;
    std::vector<std::string> _heard;
};
