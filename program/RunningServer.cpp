/*
 * Lets games that share a folder agree on one server by a lock on its address file. Whoever holds
 * the exclusive lock is the server; the rest poll the file until an address appears or the lock
 * falls free. An empty file means that the holder hasn't yet told its address.
 */
#include "program/RunningServer.h"

#include "runtime/store/SafeFile.h"
#include "runtime/value/Json.h"

#include <fcntl.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace {
constexpr const char* ADDRESS_FILE = "address.json";

int openIn(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    // Not truncated here, since another game's address may stand in it. O_CLOEXEC keeps programs
    // started by this one from holding the lock on.
    const int file = open((folder / ADDRESS_FILE).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) throw std::runtime_error("the server's folder can't be written: " + folder.string());
    return file;
}
}

RunningServer::RunningServer(const std::filesystem::path& folder) : _file(openIn(folder)) { takeOver(); }

bool RunningServer::takeOver() {
    _isOurs = flock(_file, LOCK_EX | LOCK_NB) == 0;
    // The address of a holder that is gone must not be read as ours.
    if (_isOurs && ftruncate(_file, 0) != 0) throw std::runtime_error("the server's folder can't be written");
    return _isOurs;
}

RunningServer::~RunningServer() {
    if (_isOurs) flock(_file, LOCK_UN);
    close(_file);
}

void RunningServer::setAddress(const Value& address) {
    const std::string text = writeJson(address);
    if (pwrite(_file, text.data(), text.size(), 0) != ssize_t(text.size()))
        throw std::runtime_error("the server's address can't be written");
}

/// A game that is just starting says it soon. One that has died keeps its place until the system has cleared it away, which may take
/// longer.
Value RunningServer::address() {
    constexpr auto PAUSE = std::chrono::milliseconds(50);
    // 1200 tries with pauses of 50 ms wait about a minute.
    constexpr int PATIENCE = 1200;
    for (int tries = 0; tries < PATIENCE; ++tries) {
        if (takeOver()) return {};
        std::string text(8192, '\0');
        const ssize_t size = pread(_file, text.data(), text.size(), 0);
        if (size > 0) return readJson(std::string_view(text).substr(0, size_t(size)));
        std::this_thread::sleep_for(PAUSE);
    }
    throw std::runtime_error("another game has the server, and doesn't say where");
}

Value RunningServer::addressIn(const std::filesystem::path& folder) {
    const int file = open((folder / ADDRESS_FILE).c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == EACCES) throw std::runtime_error(folder.string() + " belongs to another user of this computer");
    // A shared lock is refused only while somebody holds the exclusive one; if it is granted,
    // closing the file gives it back.
    const bool isRunning = file >= 0 && flock(file, LOCK_SH | LOCK_NB) != 0;
    if (file >= 0) close(file);
    const auto text = isRunning ? readFile(folder / ADDRESS_FILE) : std::nullopt;
    if (!text || text->empty()) return {};
    return readJson({reinterpret_cast<const char*>(text->data()), text->size()});
}
