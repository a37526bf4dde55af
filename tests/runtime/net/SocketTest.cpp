/*
 * Connects real sockets over the loopback address while the loop runs on virtual time, and checks
 * what each side reads and which events it hears. A connection is only begun by connected(); the
 * loop has to settle before the host holds its end. Both sides note their events in a witness, and
 * those of the host begin with "server:". Asking a witness what it heard also empties it, so a
 * test can drop what came before the part that matters.
 */
#include "runtime/net/Listener.h"
#include "tests/runtime/Witness.h"

#include <csignal>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
/// A listener on virtual time that keeps the links it gets.
struct Sockets : testing::Test {
    // Keeps a reference to each accepted socket, in the order of acceptance, so that links[0]
    // belongs to the client that was taken first.
    struct Host final : Object {
        explicit Host(Listener& listener) { listener.on(SOCKET_ACCEPTED, this, &Host::accepted); }
        void accepted(const AcceptEvent& event) {
            links.push_back(event.socket);
            witness->listenTo(*event.socket, SOCKET_DATA, SOCKET_CLOSED);
        }
        std::vector<Ref<Socket>> links;
        Ref<Witness> witness = make<Witness>("server:");
    };

    // The witness listens before connect() is called, so that no event can be missed. The socket
    // that comes back isn't connected yet.
    Ref<Socket> connected() {
        auto socket = make<Socket>();
        witness->listenTo(*socket, SOCKET_CONNECTED, SOCKET_DATA, SOCKET_CLOSED, SOCKET_FAILED);
        socket->connect("127.0.0.1", listener->port());
        return socket;
    }

    // The loop is declared first, so it is there before the listener and the sockets and goes
    // after them.
    Loop loop{Loop::Time::Virtual};
    Ref<Listener> listener = make<Listener>();
    Ref<Host> host = make<Host>(*listener);
    Ref<Witness> witness = make<Witness>();
};

Value::Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }

TEST_F(Sockets, talkWithoutVirtualTimePassing) {
    auto client = connected();
    loop.settle();
    EXPECT_EQ(witness->heard(), "socketConnected");
    ASSERT_EQ(host->links.size(), 1u);

    const Value::Bytes much(5'000'000, 7);
    client->write(much);
    host->links[0]->write(bytes("one"));
    host->links[0]->write(bytes("two"));
    // All 5,000,000 bytes have to cross while the virtual clock moves by no more than 0.01. The
    // two short writes come out of one read as "onetwo", as a stream has no borders between
    // writes.
    loop.advance(0.01);
    EXPECT_EQ(host->links[0]->read(), much);
    EXPECT_EQ(client->read(), bytes("onetwo"));
}

/// Whoever may become another user tries it out.
TEST_F(Sockets, knowWhetherTheOtherSideIsTheSameUsers) {
    auto own = connected();
    loop.settle();
    EXPECT_TRUE(host->links.at(0)->isOfThisUser());
    // Only root may change its user, so for others the test ends here.
    if (getuid() != 0) GTEST_SKIP();
    const pid_t stranger = fork();
    // The child must never go back into the test framework: it waits until it is killed, or leaves
    // by _exit, which runs none of the exit handlers it shares with its parent.
    if (stranger == 0) {
        constexpr uid_t NOBODY = 65534;
        const sockaddr_in address{
            .sin_family = AF_INET, .sin_port = htons(uint16_t(listener->port())), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        // The user is changed before the socket is made, so that the connection belongs to the
        // other user from the start.
        if (setuid(NOBODY) == 0 &&
            connect(socket(AF_INET, SOCK_STREAM, 0), reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0)
            pause();
        _exit(1);
    }
    // The child needs real time, which the virtual clock doesn't give it. 1000 tries of 10 ms make
    // about ten seconds at most.
    for (int tries = 0; tries < 1000 && host->links.size() < 2; ++tries) {
        usleep(10'000);
        loop.settle();
    }
    ASSERT_EQ(host->links.size(), 2u);
    EXPECT_FALSE(host->links[1]->isOfThisUser());
    kill(stranger, SIGKILL);
    waitpid(stranger, nullptr, 0);
}

TEST_F(Sockets, tellOfAnEndMadeByTheOtherSideOnly) {
    auto client = connected();
    auto second = connected();
    loop.settle();
    witness->heard();

    host->links[0]->write(bytes("last words"));
    host->links[0]->close();
    second->close();
    loop.settle();
    // One witness hears both clients. The first is told that the host has ended its link; the
    // second closed its own and hears nothing, but the host hears of that one. What had arrived
    // can still be read after the end.
    EXPECT_EQ(witness->heard(), "socketData socketClosed");
    EXPECT_EQ(host->witness->heard(), "server:socketClosed");
    EXPECT_EQ(client->read(), bytes("last words"));
    EXPECT_FALSE(client->isConnected());
    EXPECT_THROW(client->write(bytes("too late")), std::logic_error);
}

TEST_F(Sockets, areRefused) {
    auto socket = make<Socket>();
    EXPECT_THROW(socket->connect("127.0.0.1", 0), std::invalid_argument);
    EXPECT_THROW(socket->connect("", 80), std::invalid_argument);

    // The port is asked for while the listener still exists; afterwards nobody listens there.
    const int port = listener->port();
    listener = nullptr;
    witness->listenTo(*socket, SOCKET_CONNECTED, SOCKET_CLOSED, SOCKET_FAILED);
    socket->connect("localhost", port);
    // A failure is told when the loop runs, not from within connect().
    EXPECT_EQ(witness->heard(), "");
    loop.settle();
    EXPECT_EQ(witness->heard(), "socketFailed");
}

/// Says one thing and leaves before anybody can have taken its link.
struct Passer final : Object {
    // The parameter hides the member and has been moved from, so the member needs "this->".
    explicit Passer(Ref<Socket> socket) : socket(std::move(socket)) { this->socket->on(SOCKET_CONNECTED, this, &Passer::pass); }
    void pass() {
        socket->write(bytes("hello"));
        socket->close();
    }
    Ref<Socket> socket;
};

TEST_F(Sockets, areHeardThoughTheyLeaveAtOnce) {
    connected()->close(); // before its host was found: nobody hears of it
    // Whether the link is taken before or after the client has left is a matter of chance, hence
    // many rounds. Each has to bring the data first and the end second.
    for (int round = 0; round < 100; ++round) {
        auto passer = make<Passer>(connected());
        loop.settle();
        ASSERT_EQ(host->witness->heard(), "server:socketData server:socketClosed") << round;
    }
}

TEST_F(Sockets, dontHoldTimeForBytesThatNobodyReads) {
    auto client = connected();
    loop.settle();
    // 40,000,000 bytes are more than the other side takes in unread. It stops below 17 * 1,048,576
    // = 17,825,792, and advance() must come back although the rest is still waiting.
    for (int i = 0; i < 40; ++i) client->write(Value::Bytes(1'000'000));
    loop.advance(1000);
    EXPECT_LT(host->links[0]->read().size(), 17u << 20);
    loop.advance(1000);
    loop.advance(1000);
    EXPECT_GT(host->links[0]->read().size(), 1u << 20) << "it went on when there was room again";

    witness->heard();
    // Another 100,000,000 bytes that nobody fetches make the client's own link end.
    for (int i = 0; i < 100; ++i) client->write(Value::Bytes(1'000'000));
    loop.settle();
    EXPECT_THAT(witness->heard(), testing::StartsWith("socketClosed")) << "more than anybody can want to send";
}
} // namespace
