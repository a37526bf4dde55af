/*
 * Kills a running server at random moments and checks that what it had answered is stored and that
 * no change is stored by half. The server runs in a forked process on a real loop; the test talks
 * to it over blocking sockets, counts only what was answered, and reads the store itself once the
 * process is gone. The rounds share one folder, so each start also has to cope with what the last
 * kill left behind. A second test, with the server in the test's own process, looks at two links
 * for one account.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"
#include "tests/localserver/Frame.h"

#include <gmock/gmock.h>

#include <csignal>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <random>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>

namespace {
/// A server in a process of its own, which may be ended at any moment.
class ServerProcess {
public:
    explicit ServerProcess(const std::filesystem::path& folder) {
        int ends[2];
        if (pipe(ends) != 0 || (_process = fork()) < 0) throw std::runtime_error("no process for the server");
        if (_process == 0) {
            Loop loop;
            const auto server = make<LocalServer>(folder);
            const int port = server->gamePort();
            if (write(ends[1], &port, sizeof(port)) > 0) loop.run();
            // Leaves without running the destructors and exit handlers that the fork has copied
            // from the test.
            _exit(1);
        }
        // The write end has to be closed before the read: if the child dies early, the read then
        // ends with 0 bytes and throws, where an open end would keep it waiting.
        close(ends[1]);
        if (read(ends[0], &port, sizeof(port)) != sizeof(port)) throw std::runtime_error("the server doesn't start");
        close(ends[0]);
    }
    ~ServerProcess() { end(); }
    // Works once: `exchange` clears the process id, so the destructor after the killer's call does
    // nothing. SIGKILL can't be caught, so the server gets no time to write anything more.
    void end() {
        if (_process == 0) return;
        kill(_process, SIGKILL);
        int status = 0;
        waitpid(std::exchange(_process, 0), &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status)) << "it has ended by itself";
    }
    int port = 0;

private:
    pid_t _process = 0;
};

/// A player's link that waits for its answers, until the server is gone.
class Player {
public:
    Player(int port, const std::string& session) : _file(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        const int atOnce = 1;
        setsockopt(_file, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof(atOnce));
        connect(_file, reinterpret_cast<sockaddr*>(&address), sizeof(address));
        send("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", session}}));
    }
    ~Player() { close(_file); }

    void send(std::string_view name, Value request = Value::object()) {
        request.set("cmd", name);
        // With MSG_NOSIGNAL a send to a dead server only fails, instead of ending the test by
        // SIGPIPE; the following `wait` notices it.
        const Value::Bytes frame = frameOf(request);
        ::send(_file, frame.data(), frame.size(), MSG_NOSIGNAL);
    }
    /// The first answer of that name; absent when the server has gone.
    Value wait(std::string_view name) {
        // Messages with other names are dropped on the way, so waits have to follow the order in
        // which the answers come.
        while (true) {
            Value::Bytes head(5);
            if (!receive(head)) return {};
            ByteReader in(head);
            in.byte();
            Value::Bytes payload(in.uint32());
            if (!receive(payload)) return {};
            const Value message = readAmf3(zlibUnpack(payload).value_or(payload))["data"];
            if (message["cmd"] == name) return message;
        }
    }

private:
    bool receive(Value::Bytes& bytes) { return recv(_file, bytes.data(), bytes.size(), MSG_WAITALL) == ssize_t(bytes.size()); }
    int _file;
};
}

TEST(SuddenEnd, whatWasAnsweredIsKeptAndNothingHasHappenedByHalf) {
    const TemporaryFolder folder;
    std::string sessions[2];
    uint32_t players[2];
    int32_t battles = 0, winsBefore = 0, gold = 0;
    {
        // This server has to be gone before the first process opens the folder. The sessions
        // started here serve through all the restarts.
        Loop loop(Loop::Time::Virtual);
        const auto server = make<LocalServer>(folder);
        for (size_t i = 0; i < 2; ++i) {
            Account& account = *server->accounts().named(i ? "patron" : "ranger");
            account.profile().set("bonusTokens", 1'000'000); // however much is bought until the end comes
            players[i] = account.id;
            sessions[i] = server->accounts().startSession(account);
            (i ? winsBefore : battles) = account.state["playerProfile"][i ? "onlineWins" : "onlineBattles"].toInt();
        }
    }
    std::mt19937 dice(7);
    const int32_t battlesBefore = battles;
    for (int round = 0; round < 8; ++round) {
        ServerProcess server(folder);
        Player one(server.port, sessions[0]), other(server.port, sessions[1]);
        // Declared after the server it uses, so it is joined before the server is destroyed.
        std::jthread killer;
        const auto start = std::chrono::steady_clock::now();
        const Value search = Value::object({{"mechsPerPlayer", 1}});
        while (true) {
            one.send("KRV_BUY_GOLD", Value::object({{"goldPackageID", 1}}));
            const Value bought = one.wait("KRV_BUY_GOLD");
            if (bought.isAbsent()) break;
            gold = bought["gold"].toInt();
            for (Player* player : {&one, &other}) player->send("KRV_LOBBY_SEARCH_FOR_BATTLE", search);
            if (one.wait("KRV_BATTLE_STARTING_BATTLE").isAbsent()) break;
            one.send("KRV_BATTLE_SURRENDER");
            if (one.wait("KRV_BATTLE_SURRENDER").isAbsent()) break;
            ++battles;
            if (killer.joinable()) continue;
            // The end comes within the next few battles, however long one takes here.
            const auto pause = (std::chrono::steady_clock::now() - start) * (dice() % 1000) / 300;
            // The pause is 0 to 3.33 times what it took up to the end of the round's first battle:
            // at 30 ms a throw of 600 gives 60 ms.
            killer = std::jthread([&server, pause] {
                std::this_thread::sleep_for(pause);
                server.end();
            });
        }
        ASSERT_TRUE(killer.joinable()) << "the server has ended by itself";
        killer.join();

        const Records records(folder / "server.db");
        const auto stateOf = [&](size_t player) { return records["player" + std::to_string(players[player])]["state"]; };
        const Value own = stateOf(0)["playerProfile"], opponent = stateOf(1)["playerProfile"];
        const int32_t fought = own["onlineBattles"].toInt();
        // The server may have stored a battle whose answer didn't come through before the kill.
        // One more than counted is therefore right, while one fewer would be the loss of something
        // answered.
        EXPECT_GE(fought, battles);
        EXPECT_LE(fought, battles + 1);
        EXPECT_EQ(opponent["onlineWins"].toInt() - winsBefore, fought - battlesBefore) << "one has lost what the other has won";
        battles = fought;
        EXPECT_GE(own["gold"].toInt(), gold);

        // The book has to explain the possessions: for each name the sum of changes equals what
        // the first player has, including the million tokens set directly at the start.
        std::map<uint32_t, std::map<std::string, int64_t, std::less<>>> sums;
        for (const Value& entry : records.bookEntries())
            for (const auto& [name, change] : entry["changes"].fields())
                sums[entry["player"].toUint()][std::string(name)] += int64_t(change.toReal());
        for (const char* name : {"gold", "bonusTokens", "XP", "items"}) {
            const int64_t has = name == std::string("items") ? int64_t(stateOf(0)["inventory"].size()) : own[name].toInt();
            EXPECT_EQ(sums[players[0]][name], has) << name;
        }
    }
    EXPECT_GT(battles, battlesBefore);
}

TEST(SuddenEnd, whoComesAgainTakesThePlaceOfAClientThatHangs) {
    const TemporaryFolder folder;
    Loop loop(Loop::Time::Virtual);
    const auto server = make<LocalServer>(folder / "server");
    const Ref<Account> account = server->accounts().named("ranger");
    const std::string session = server->accounts().startSession(*account);
    const Player hanging(server->gamePort(), session);
    loop.settle();
    const Player again(server->gamePort(), session);
    loop.settle();
    // `hanging` stays open to the end, so the server still has both links and must choose the
    // newer one for the account.
    ASSERT_EQ(server->links().size(), 2u);
    EXPECT_EQ(server->linkOf(*account), server->links().back());
}
