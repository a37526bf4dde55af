/*
 * Exchanges JSON messages, one per line, over a stream socket, and keeps the virtual clocks of
 * both ends in step. Arriving bytes gather in _input until a line is whole; a message with "now"
 * only updates the other's clock, while the others queue up for next(). The loop asks isAhead()
 * whether time has to stand, and the same call tells the other end our time.
 */
#include "robots/PlayersLine.h"

#include "runtime/time/Loop.h"
#include "runtime/value/Json.h"

#include <sys/socket.h>
#include <unistd.h>

namespace {
constexpr double SHORT_WHILE = 30;
}

PlayersLine::PlayersLine(int file, End end) : _file(file), _end(end) {
    Loop::current().watch(_file, Loop::Ready::Read, [this] { read(); });
    Loop::current().holdTimeWhile([this] { return isAhead(); });
}

PlayersLine::~PlayersLine() {
    if (Loop::exists()) Loop::current().unwatch(_file);
    close(_file);
}

void PlayersLine::send(const Value& message) {
    const std::string line = writeJson(message) + "\n";
    for (size_t sent = 0; sent < line.size();) {
        const ssize_t count = ::send(_file, line.data() + sent, line.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return; // reading finds out that the other has gone
        sent += size_t(count);
    }
}

void PlayersLine::read() {
    std::array<char, 4096> bytes;
    const ssize_t count = recv(_file, bytes.data(), bytes.size(), 0);
    if (count <= 0) {
        // With the other gone its clock stands still, so isAhead() must stop holding time, or
        // next() would never return.
        _isOver = true;
        return Loop::current().unwatch(_file);
    }
    _input.append(bytes.data(), size_t(count));
    // One recv may bring half a line or several; a rest without a line break stays for the next
    // call.
    for (size_t end = _input.find('\n'); end != _input.npos; end = _input.find('\n')) {
        const Value message = readJson(_input.substr(0, end));
        _input.erase(0, end + 1);
        if (message["now"].isNothing())
            _messages.push_back(message);
        else
            _other = message["now"].toReal(0);
    }
}

/// Both may stand at the same time; then the first one goes on.
bool PlayersLine::isAhead() {
    const double now = Loop::current().now();
    if (_isOver) return false;
    if (std::exchange(_told, now) != now) send(Value::object({{"now", now}}));
    // With both at 500, First finds 500 > 500 false and goes on, while Second finds 500 >= 500
    // true and holds.
    return _end == End::First ? now > _other : now >= _other;
}

Value PlayersLine::next() {
    while (_messages.empty()) {
        if (_isOver) return {};
        Loop::current().advance(SHORT_WHILE);
    }
    Value message = _messages.front();
    _messages.pop_front();
    return message;
}
