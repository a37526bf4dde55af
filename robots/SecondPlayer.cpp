/*
 * Runs a second game in a forked process and steers it over a socket pair. The first message, from
 * join(), tells it the server's address; each later one is a command, answered with a problem that
 * is empty on success. begin() only sends and counts, and wait() collects as many answers as are
 * due.
 */
#include "robots/SecondPlayer.h"

#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"

#include <sys/socket.h>
#include <unistd.h>

namespace {
std::pair<int, int> makeLine() {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no line between the players");
    return {ends[0], ends[1]};
}

/// Until the first player has gone.
void play(int file, const std::filesystem::path& pictures, const std::filesystem::path& folder) {
    Store::useFolder(folder);
    seedChance(2);
    Loop loop(Loop::Time::Virtual);
    PlayersLine line(file, PlayersLine::End::Second);
    // Absent when the first player left before join(); then no game is started at all.
    const Value server = line.next();
    if (server.isAbsent()) return;
    Game::useServer(server);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, pictures);
    for (Value order = line.next(); !order.isAbsent(); order = line.next()) {
        // An error becomes the answer instead of ending the process, because wait() expects one
        // answer for each command.
        std::string problem;
        try {
            driver.run(std::array{ScriptLine{order["command"].toText(), "the second player"}});
        } catch (const std::exception& error) {
            problem = error.what();
        }
        line.send(Value::object({{"problem", problem}}));
    }
}
}

SecondPlayer::SecondPlayer(const std::filesystem::path& pictures, const std::filesystem::path& folder) {
    const auto [own, other] = makeLine();
    _process = startProcess([=] {
        // Each process keeps only its own end. A spare copy of the other's would hold the socket
        // open, and nobody would notice that the partner has gone.
        close(own);
        play(other, pictures, folder);
    });
    close(other);
    _file = own;
}

SecondPlayer::~SecondPlayer() {
    // Until join() the file belongs to this object; afterwards the line closes it.
    if (!_line) close(_file); // the first player's game didn't even begin
    // Has to come before the wait: closing the line ends the other's loop of orders, and in the
    // reverse order both would wait forever.
    _line.reset();
    hasEndedWell(_process);
}

void SecondPlayer::join(const LocalServer& server) {
    _line.emplace(_file, PlayersLine::End::First);
    _line->send(Game::addressOf(server));
}

void SecondPlayer::begin(const std::string& command) {
    _line->send(Value::object({{"command", command}}));
    ++_begun;
}

void SecondPlayer::wait() {
    for (; _begun > 0; --_begun) {
        const Value answer = _line->next();
        if (answer.isAbsent()) throw std::runtime_error("the second player has gone");
        if (!answer["problem"].text().empty()) throw std::runtime_error(answer["problem"].toText());
    }
}
