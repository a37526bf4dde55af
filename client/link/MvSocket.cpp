/*
 * Turns a TCP byte stream into whole objects and back. Arriving bytes pass from the socket into
 * _buffer, complete frames are cut from its front and decoded onto _dataStack, and takeObject
 * hands them out, the oldest first. DATA_AVAILABLE says only that something was added, so its
 * listener has to take objects until none is left. Every end that is reported goes through
 * reportEnd, and unreadable data closes the link as if the server had done so.
 */
#include "client/link/MvSocket.h"

#include "client/utils/OvLogger.h"
#include "runtime/net/Socket.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"

#include <algorithm>

namespace {
constexpr uint8_t MARKER = 'b';
constexpr size_t HEADER_SIZE = 5;
constexpr size_t COMPRESS_THRESHOLD = 1000;
constexpr uint32_t LONGEST_PAYLOAD = MOST_UNPACKED;

/// The length of the payload; nothing while the header isn't there as a whole. An error when no frame begins like this.
std::optional<uint32_t> payloadLength(std::span<const uint8_t> data) {
    if (data.size() < HEADER_SIZE) return {};
    ByteReader header(data);
    const uint8_t marker = header.byte();
    const uint32_t length = header.uint32();
    // Checked as soon as the five header bytes are there, so that a wrong start or an excessive
    // length is refused without waiting for its payload. receive catches this error.
    if (marker != MARKER || length > LONGEST_PAYLOAD) throw std::runtime_error("no frame begins like this");
    return length;
}

Value decode(std::span<const uint8_t> payload) {
    // The frame doesn't say whether its payload is packed, so unpacking is tried first and the
    // bytes are read as plain AMF3 when it yields nothing.
    if (const auto unpacked = zlibUnpack(payload)) return readAmf3(*unpacked);
    return readAmf3(payload);
}
}

MvSocket::MvSocket() : _socket(make<Socket>()) {
    _socket->on(SOCKET_CONNECTED, this, &MvSocket::connected);
    _socket->on(SOCKET_DATA, this, &MvSocket::receive);
    _socket->on(SOCKET_CLOSED, this, &MvSocket::closedByServer);
    _socket->on(SOCKET_FAILED, this, &MvSocket::failed);
    _socket->on(SOCKET_FORBIDDEN, this, &MvSocket::forbidden);
}

MvSocket::~MvSocket() = default;

bool MvSocket::isConnected() const { return _socket->isConnected(); }

void MvSocket::connect(const std::string& host, uint32_t port) {
    OvLogger::log("MvSocket :: connect(host:" + host + ", port:" + std::to_string(port) + ")");
    _lastObjectSent = {};
    // Half a frame left by the last link would otherwise be taken for the start of the new stream.
    // Decoded objects in _dataStack stay and can still be taken.
    _buffer.clear();
    dispatch(MvSocketEvent(MvSocketEvent::CONNECTING));
    try {
        _socket->connect(host, int(port));
    } catch (const std::invalid_argument& error) {
        _lastError = error.what();
        OvLogger::log(_lastError);
        // Arguments that the socket refuses are told to the status function alone: neither
        // IO_ERROR nor CLOSED follows.
        _statusFunction(DISCONNECTED_CONNECT_ERROR);
    }
}

void MvSocket::connected() {
    OvLogger::log("MvSocket :: connectHandler()");
    dispatch(MvSocketEvent(MvSocketEvent::CONNECTED));
}

void MvSocket::failed(const Event& event) {
    _lastError = event.data["text"].toText();
    OvLogger::log("MvSocket :: ioErrorHandler() " + event.data["number"].toText() + " " + _lastError);
    dispatch(MvSocketEvent(MvSocketEvent::IO_ERROR));
}

void MvSocket::forbidden(const Event& event) {
    _lastError = event.data["text"].toText();
    OvLogger::log("MvSocket :: securityError() - error: " + _lastError);
    dispatch(MvSocketEvent(MvSocketEvent::SECURITY_ERROR));
}

void MvSocket::sendObject(const Value& object) {
    _lastObjectSent = object;
    Value::Bytes payload = writeAmf3(object);
    // A payload of 1000 bytes goes out plain, one of 1001 is packed. The length written below is
    // that of the packed bytes.
    if (payload.size() > COMPRESS_THRESHOLD) payload = zlibPack(payload);
    ByteWriter frame;
    frame.byte(MARKER);
    frame.uint32(uint32_t(payload.size()));
    frame.raw(payload);
    _socket->write(frame.bytes());
}

void MvSocket::receive() {
    dispatch(MvSocketEvent(MvSocketEvent::DATA_RECEIVED));
    const Value::Bytes arrived = _socket->read();
    _buffer.insert(_buffer.end(), arrived.begin(), arrived.end());

    // Remembered so that objects decoded before a faulty frame are still announced, although the
    // error leaves decodeFrames early.
    const size_t before = _dataStack.size();
    bool isReadable = true;
    try {
        reportProgress();
        decodeFrames();
    } catch (const std::runtime_error& error) {
        OvLogger::log("error!", error.what());
        isReadable = false;
    }
    if (_dataStack.size() > before) dispatch(MvSocketEvent(MvSocketEvent::DATA_AVAILABLE));
    // A listener of the event above may have closed the link already, and its end must not be
    // reported twice.
    if (isReadable || !isConnected()) return;
    _socket->close();
    closedByServer();
}

void MvSocket::reportProgress() {
    if (const auto length = payloadLength(_buffer)) {
        // The buffer may reach beyond the first frame, hence the minimum: with a length of 300,
        // 105 buffered bytes give 100 of 300, and 400 give 300 of 300.
        const size_t loaded = std::min<size_t>(*length, _buffer.size() - HEADER_SIZE);
        dispatch(MvSocketEvent(MvSocketEvent::DATA_PROGRESS, uint32_t(loaded), *length));
    }
}

void MvSocket::decodeFrames() {
    std::span<const uint8_t> left = _buffer;
    while (const auto length = payloadLength(left)) {
        // With 12 bytes buffered and a length of 4, nine are consumed and three stay, too few for
        // a header, so the loop ends and they wait for more.
        if (left.size() - HEADER_SIZE < *length) break;
        _dataStack.push_front(decode(left.subspan(HEADER_SIZE, *length)));
        left = left.subspan(HEADER_SIZE + *length);
    }
    _buffer.erase(_buffer.begin(), _buffer.end() - ptrdiff_t(left.size()));
}

std::optional<Value> MvSocket::takeObject(const std::function<bool(const Value&)>& isWanted) {
    // New objects are pushed to the front, so searching in reverse finds the oldest first.
    const auto oldest = isWanted ? std::find_if(_dataStack.rbegin(), _dataStack.rend(), isWanted) : _dataStack.rbegin();
    if (oldest == _dataStack.rend()) return {};
    Value object = std::move(*oldest);
    // The base of a reverse iterator lies one place behind the element it refers to. Stepping on
    // once before taking it gives the element itself, which is what erase needs.
    _dataStack.erase(std::next(oldest).base());
    return object;
}

void MvSocket::close() {
    // Read before closing, because afterwards it would be false in every case.
    const bool wasConnected = isConnected();
    silentClose();
    if (wasConnected) reportEnd(DISCONNECTED_CLIENT, "Client");
}

void MvSocket::silentClose() { _socket->close(); }

void MvSocket::giveUp() {
    silentClose();
    reportEnd(DISCONNECTED_SILENCE, "Client");
}

void MvSocket::closedByServer() { reportEnd(DISCONNECTED_SERVER, "Server"); }

void MvSocket::reportEnd(std::string_view status, const char* side) {
    // The status function comes first, so that the reason is known by the time listeners of CLOSED
    // run.
    _statusFunction(status);
    OvLogger::log(std::string("MvSocket :: closeHandler() From ") + side);
    dispatch(MvSocketEvent(MvSocketEvent::CLOSED));
}
