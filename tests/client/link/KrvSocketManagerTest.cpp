/*
 * Takes the manager through two connections to an echoing daemon, from the first connect to the
 * close. Events are gathered by a witness, and the loop has to settle before they can be read.
 */
#include "client/link/KrvSocketManager.h"
#include "client/common/Singleton.h"
#include "client/link/MvSocket.h"
#include "runtime/net/Listener.h"
#include "tests/runtime/Witness.h"

namespace {

/// The daemon: answers every command with the command itself, and closes after "BYE".
struct Daemon final : Object {
    Daemon() { listener->on(SOCKET_ACCEPTED, this, &Daemon::accepted); }
    void accepted(const AcceptEvent& event) {
        link = event.socket;
        link->on(SOCKET_DATA, this, &Daemon::answer);
    }
    void answer() {
        const Value::Bytes frame = link->read();
        link->write(frame);
        const std::string text(frame.begin(), frame.end());
        // The echo is written before the link is finished, so the client hears of data before it
        // hears of the close.
        if (text.find("BYE") != std::string::npos) link->finish();
    }
    Ref<Listener> listener = make<Listener>();
    Ref<Socket> link;
};

TEST(KrvSocketManager, asksOneConnectionAfterAnother) {
    Loop loop(Loop::Time::Virtual);
    const auto daemon = make<Daemon>();
    const auto witness = make<Witness>();
    const Ref<KrvSocketManager> manager = KrvSocketManager::gi();
    witness->listenTo(*manager, MvSocketEvent::CONNECTED, MvSocketEvent::DATA_AVAILABLE, MvSocketEvent::CLOSED);
    // Without arguments the manager goes back to its last place, and so far there is none.
    EXPECT_THROW(manager->connect(), std::invalid_argument);
    manager->connect("localhost", uint32_t(daemon->listener->port()));
    loop.settle();
    EXPECT_EQ(witness->heard(), "MvSocketEvent_connected");
    EXPECT_THROW(manager->connect(), std::logic_error);

    manager->sendCommand("HELLO", Value::object({{"version", 7610}}));
    loop.settle();
    // The command is put in front of the fields as "cmd".
    EXPECT_EQ(manager->mvSocket->takeObject(), Value::object({{"cmd", "HELLO"}, {"version", 7610}}));
    // A "cmd" among the fields replaces the command, so the daemon sees BYE and closes.
    manager->sendCommand("HELLO", Value::object({{"cmd", "BYE"}}));
    loop.settle();
    EXPECT_EQ(witness->heard(), "MvSocketEvent_dataAvailable MvSocketEvent_dataAvailable MvSocketEvent_closed");

    manager->connect(); // to the same place
    loop.settle();
    manager->close();
    EXPECT_EQ(witness->heard(), "MvSocketEvent_connected MvSocketEvent_closed");
    // The manager is shared through gi(); dropping it keeps the remembered place from later tests.
    forgetSingletons();
}

} // namespace
