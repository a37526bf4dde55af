#pragma once

#include "runtime/value/Value.h"

/// What the two sides of AMF remoting send each other over HTTP: headers that go along with every call, and calls or their answers.
struct RemotingPacket {
    struct Header {
        std::string name;
        bool mustUnderstand = false;
        Value value;
    };
    struct Message {
        std::string target; ///< "path.of.Service.method", or where an answer belongs: the call's `answerTo` with RESULT or FAULT behind it
        std::string answerTo; ///< "/1"
        Value value;          ///< a list of arguments, or the answer
    };
    static constexpr std::string_view RESULT = "/onResult", FAULT = "/onStatus";

    bool usesAmf3 = true; ///< else AMF0
    std::vector<Header> headers;
    std::vector<Message> messages;

    static RemotingPacket read(std::span<const uint8_t> data); ///< throws a runtime_error
    Value::Bytes write() const;
};
