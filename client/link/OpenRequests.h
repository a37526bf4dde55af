#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Value.h"

#include <list>

/// What the game server has been asked for and hasn't answered yet, reached as `remoteM->openRequests`.
///
/// A request that has an answer (`on.answer`, see MessageHandlers.h) is open until a message answers or refuses it, or until its link ends.
/// What its sender has put down lives exactly as long: ask `isOpen` in place of keeping a flag, take prices and places from the question
/// that the answer's handler gets, and show things again in `whenOver`. After 20 seconds without an answer the link ends, and the login
/// that follows brings the true state. So it does at once when an error leaves the answer's handler. A battle would be lost with the link,
/// so that what was asked for before it waits until it is over.
class OpenRequests final : public Object, protected ManagerAccess {
public:
    OpenRequests();

    // For senders.
    bool isOpen(std::string_view name) const { return count(name) > 0; }
    size_t count(std::string_view name) const;
    Value asked(std::string_view name) const; ///< with its fields; absent when it isn't open
    /// Calls once, in a turn of its own, when the last request of that name is over, however it has ended. One that isn't open, such as one
    /// that was sent without a link, is over already.
    void whenOver(std::string_view name, Object* owner, Loop::Work work);

    /// Who asks the player to wait does so in the turn of the request. The notice keeps the turn's number, and knows by it whether what it
    /// waits for is still open. What is answered by the message that is handled now isn't, nor what has just ended for `whenOver`.
    uint64_t turn();
    bool isAwaited(uint64_t turn) const;

    /// The same patience for a message that has to come without having been asked for, such as the one before those that are there.
    void await(std::string_view name);
    void arrived(std::string_view name);

    // For the link.
    static constexpr double LONGEST_WAIT = 20; ///< seconds
    /// Answers whether to send it now. One whose answer doesn't say what it answers waits until the one before it has been answered.
    bool open(const Value& request);
    void handle(const Value& message, const std::function<void()>& handler); ///< ends what the message answers
    const Value& question() const { return _question; }                      ///< what it answers; absent when nobody has asked
    void stillArriving();                                                    ///< an answer is on its way, and takes as long as it takes
    void linkEnded();

private:
    struct Request {
        Value fields;
        bool isSent;
        double since; // in the loop's milliseconds
        bool isOfBattle;
        uint64_t turn;
        std::vector<std::pair<Weak<Object>, Loop::Work>> whenOver;
        std::string_view name() const { return fields["cmd"].text(); }
        bool isAnsweredBy(const Value& message) const;
    };
    void end(const Request& request);
    void reopen(Request request);
    void sendNext(std::string_view name);
    void watch();

    std::list<Request> _open; // oldest first
    Value _question;
    uint64_t _turn = 0, _answeredTurn = 0; // none is 0
    Loop::CallId _endOfTurn = 0;
    Loop::CallId _watch = 0;
};
