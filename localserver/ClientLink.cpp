/*
 * Turns the bytes of a socket into requests and messages into frames. Input passes from
 * takeInput() through takeFrame() and take() to answer(), which lets the server reply or sends a
 * prepared refusal. Replies only gather in the output: send() asks the server to keep its data
 * soon, and flush() hands them to the socket afterwards. Until then takeBack() can cut them off
 * again, and drop() discards them all.
 */
#include "localserver/ClientLink.h"

#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/battle/LiveBattle.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"

namespace {
constexpr uint8_t FRAME_START = 'b';
// One byte for the letter and four for the size.
constexpr size_t HEAD_SIZE = 5;
constexpr size_t LARGEST_UNPACKED = 1000;
// 1,048,576 bytes, for the frame as it comes and again for what it unpacks to.
constexpr size_t LARGEST_REQUEST = 1 << 20;
constexpr size_t MOST_LEVELS = 32;     // accounts keep some of it, deeper in their own record, and it has to be read again
constexpr double FAREWELL = 5;         // seconds for the client to close
constexpr double LONGEST_SILENCE = 30; // and to say who it is

// The value itself is the first level, so one nested 32 deep passes and a 33rd level fails. The
// recursion ends there too, however deep the value goes.
bool hasTooManyLevels(const Value& value, size_t left = MOST_LEVELS) {
    if (left == 0) return true;
    for (const Value& item : value.items())
        if (hasTooManyLevels(item, left - 1)) return true;
    for (const auto& [name, field] : value.fields())
        if (hasTooManyLevels(field, left - 1)) return true;
    return false;
}
}

ClientLink::ClientLink(LocalServer& server, Ref<Socket> socket) : server(server), _socket(std::move(socket)) {
    _socket->on(SOCKET_DATA, this, &ClientLink::takeInput);
    _socket->on(SOCKET_CLOSED, this, &ClientLink::hungUp);
    after(LONGEST_SILENCE, this, [this] {
        if (!account) close();
    });
}

ClientLink::~ClientLink() = default;

void ClientLink::closed() { server.forget(*this); }

void ClientLink::close() {
    // Only marks the end: send() ignores further messages and takeFrame() further requests, while
    // flush() still delivers the waiting output before it finishes the socket.
    _isClosing = true;
    server.keepSoon();
}

void ClientLink::flush() {
    if (!_socket->isConnected()) return;
    if (!_output.empty()) _socket->write(std::exchange(_output, {}));
    if (!_isClosing) return;
    _socket->finish();
    after(FAREWELL, this, &ClientLink::closed);
}

void ClientLink::drop() {
    // Has to come before flush(), which would otherwise write it.
    _output.clear();
    _isClosing = true;
    flush();
}

void ClientLink::takeBack(Sent before) {
    // The output may have been flushed since the mark and be shorter now. Without the minimum,
    // resize() would fill it up with zero bytes, which would go out as part of the stream.
    _output.resize(std::min(_output.size(), before.bytes));
    _isClosing = before.isLast;
}

void ClientLink::send(std::string_view name, Value message) {
    if (isDead || (_trouble && _trouble->isLost) || !_socket->isConnected() || _isClosing) return;
    if (_trouble && _trouble->spoiling) message = spoiled(std::move(message), _trouble->spoiling);
    // Set after the spoiling, so that the message keeps its name whatever else is changed.
    message.set("cmd", name);
    Value::Bytes payload = writeAmf3(Value::object({{"data", message}}));
    if (payload.size() > LARGEST_UNPACKED) payload = zlibPack(payload);
    ByteWriter frame;
    frame.byte(FRAME_START);
    frame.uint32(uint32_t(payload.size()));
    frame.raw(payload);
    const Value::Bytes bytes = _trouble && _trouble->isGarbled ? garbled(frame.take()) : frame.take();
    _output.insert(_output.end(), bytes.begin(), bytes.end());
    server.keepSoon();
}

/// What was sent before that still counts.
void ClientLink::hungUp() {
    // Set first, so that takeInput() closes the link as soon as no whole frame is left.
    _hasEnded = true;
    takeInput();
}

/// One request a turn: whoever sends many keeps nobody else waiting, and gets no more answers at once than the link can take. Until they
/// are answered, the others stay in the socket, which holds the client back.
void ClientLink::takeInput() {
    if (_isBusy) return;
    try {
        // Frames that came together with the last one are used up before more is read. Answered
        // bytes are erased only then, all at once, instead of moving the rest forward for each
        // request.
        _isBusy = takeFrame();
        if (!_isBusy) {
            const Value::Bytes bytes = _socket->read();
            _input.erase(_input.begin(), _input.begin() + ptrdiff_t(std::exchange(_taken, 0)));
            _input.insert(_input.end(), bytes.begin(), bytes.end());
            _isBusy = takeFrame();
        }
        if (_isBusy)
            after(0, this, [this] {
                // Input that arrived meanwhile was passed over, so takeInput() has to be called
                // again here.
                _isBusy = false;
                takeInput();
            });
        else if (_hasEnded)
            closed();
    } catch (const std::runtime_error& error) {
        server.log("a client sends what can't be read: " + std::string(error.what()));
        _socket->close();
        closed();
    }
}

bool ClientLink::takeFrame() {
    if (_input.size() - _taken < HEAD_SIZE || _isClosing) return false;
    ByteReader in{std::span(_input).subspan(_taken)};
    if (in.byte() != FRAME_START) throw std::runtime_error("no frame");
    const uint32_t size = in.uint32();
    // Checked before waiting for the payload, or a huge announced size would let the input grow
    // without end.
    if (size > LARGEST_REQUEST) throw std::runtime_error("a frame of " + std::to_string(size) + " bytes");
    if (in.left() < size) return false;
    const auto payload = in.raw(size);
    const auto unpacked = zlibUnpack(payload, LARGEST_REQUEST);
    const Value request = readAmf3(unpacked ? std::span<const uint8_t>(*unpacked) : payload);
    if (hasTooManyLevels(request)) throw std::runtime_error("too many levels");
    // Counts the frame as used before it is answered: a payload of 20 bytes moves the position by
    // 25.
    _taken += HEAD_SIZE + size;
    take(request);
    return true;
}

void ClientLink::take(const Value& request) {
    if (server.onArrival) server.onArrival(request["cmd"].text());
    const Trouble trouble = server.troubleOf(request["cmd"].text());
    // The delayed call holds its own copies, as answer() takes references and this function is
    // long over by then. Later requests don't wait for it, so one without a delay can be answered
    // first.
    if (trouble.delay > 0)
        after(trouble.delay, this, [this, request, trouble] { answer(request, trouble); });
    else
        answer(request, trouble);
}

void ClientLink::answer(const Value& request, const Trouble& trouble) {
    const std::string name = request["cmd"].toText();
    // send() looks here while the request is answered. It points to an object of the caller, so it
    // must be empty again before this returns.
    _trouble = &trouble;
    guarded([&] {
        if (trouble.refusal.isObject())
            send(trouble.refusal["cmd"].toText(name), trouble.refusal);
        else if (trouble.refusal.isText())
            send(trouble.refusal.text());
        else
            server.answer(*this, name, request);
    });
    _trouble = nullptr;
}
