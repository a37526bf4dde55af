/*
 * Checks the socket's framing, packing and life cycle against a peer in the same process. Bytes go
 * out through the peer's link, the virtual loop settles, and the events and statuses that the
 * owner has gathered are compared as one ordered list. Reading that list empties it, so a check
 * sees what happened since the one before.
 */
#include "client/link/MvSocket.h"
#include "tests/client/link/TestPeer.h"

namespace {
using testing::ElementsAre;

/// A socket that is connected to a server of its own. Notes the events it hears, with how much of a frame has arrived.
struct MvSocketTest : testing::Test {
    struct Owner final : Object {
        void hear(const MvSocketEvent& event) {
            // Keeps what follows the underscore: "MvSocketEvent_closed" becomes "closed".
            heard.push_back(event.type.substr(event.type.find('_') + 1));
            if (event.type == MvSocketEvent::DATA_PROGRESS)
                heard.back() += " " + std::to_string(event.bytesLoaded) + "/" + std::to_string(event.bytesTotal);
        }
        // Statuses go into the same list as events, which lets the tests check that a status comes
        // before its event.
        void takeStatus(std::string_view status) { heard.emplace_back(status); }
        std::vector<std::string> heard;
    };

    MvSocketTest() {
        for (const char* type : {MvSocketEvent::CONNECTED, MvSocketEvent::CLOSED, MvSocketEvent::IO_ERROR, MvSocketEvent::DATA_PROGRESS,
                                 MvSocketEvent::DATA_AVAILABLE})
            socket->on(type, owner.get(), &Owner::hear);
        socket->addStatusFunction({owner.get(), &Owner::takeStatus});
        // Every test therefore starts with a live link and an empty list.
        EXPECT_THAT(heardAfterConnecting(), ElementsAre("connected"));
    }
    std::vector<std::string> heard() { return std::exchange(owner->heard, {}); }
    std::vector<std::string> heardAfterConnecting() {
        socket->connect("localhost", port);
        loop.settle();
        return heard();
    }
    std::vector<std::string> heardAfter(std::span<const uint8_t> bytes) {
        server->link->write(bytes);
        loop.settle();
        return heard();
    }
    Value::Bytes sent(const Value& object) {
        socket->sendObject(object);
        loop.settle();
        return server->link->read();
    }

    // Declared first, so that it is destroyed after the sockets.
    Loop loop{Loop::Time::Virtual};
    Ref<TestPeer> server = make<TestPeer>();
    // A copy, because one test still needs the number when the server is gone.
    uint32_t port = server->port();
    Ref<Owner> owner = make<Owner>();
    Ref<MvSocket> socket = make<MvSocket>();
};

TEST_F(MvSocketTest, writesWhatServersExpect) {
    // Spelled out in bytes instead of built with frame(), so that a mistake made in both frame()
    // and the socket would still be noticed.
    EXPECT_THAT(sent(Value::object({{"cmd", "KRV_GOODBYE"}})),
                testing::ElementsAreArray({0x62, 0x00, 0x00, 0x00, 0x15, 0x0A, 0x0B, 0x01, 0x07, 0x63, 0x6D, 0x64, 0x06,
                                           0x17, 0x4B, 0x52, 0x56, 0x5F, 0x47, 0x4F, 0x4F, 0x44, 0x42, 0x59, 0x45, 0x01}));
}

TEST_F(MvSocketTest, packsWhatIsLong) {
    // The encoding adds nine bytes around a string of this length: 991 characters make 1000 bytes.
    // Much shorter or longer strings need another number of length bytes, which is why the size is
    // asserted below.
    const auto object = [](size_t encodedSize) { return Value::object({{"a", std::string(encodedSize - 9, 'x')}}); };
    ASSERT_EQ(writeAmf3(object(1000)).size(), 1000u);
    EXPECT_EQ(sent(object(1000)), frame(object(1000)));
    // One byte over 1000 is where packing begins.
    EXPECT_EQ(sent(object(1001)), frame(zlibPack(writeAmf3(object(1001)))));
}

TEST_F(MvSocketTest, readsFramesHoweverTheyArrive) {
    Value::Bytes bytes;
    for (int number : {1, 2, 3}) {
        const auto next = number == 2 ? frame(zlibPack(writeAmf3(Value(number)))) : frame(Value(number));
        bytes.insert(bytes.end(), next.begin(), next.end());
    }
    const std::span<const uint8_t> all = bytes;
    // A small integer takes two bytes, and the frame adds five in front.
    const size_t thirdFrame = all.size() - 7;
    EXPECT_THAT(heardAfter(all.first(4)), ElementsAre());
    // These bytes finish the first frame, hold the whole second one and end three bytes into the
    // third. Two frames are complete, yet one pair of events is heard, so a listener has to take
    // objects until none is left.
    EXPECT_THAT(heardAfter(all.subspan(4, thirdFrame - 1)), ElementsAre("dataProgress 2/2", "dataAvailable"));
    EXPECT_THAT(heardAfter(all.subspan(thirdFrame + 3)), ElementsAre("dataProgress 2/2", "dataAvailable"));
    for (int number : {1, 2, 3}) EXPECT_EQ(socket->takeObject(), Value(number));
    EXPECT_EQ(socket->takeObject(), std::nullopt);

    const Value::Bytes large = frame(Value(std::string(5000, 'x')));
    // Five of the 1005 bytes are the frame's head, and progress counts the payload alone.
    EXPECT_THAT(heardAfter(std::span(large).first(1005)), ElementsAre("dataProgress 1000/5003"));
    EXPECT_THAT(heardAfter(std::span(large).subspan(1005)), ElementsAre("dataProgress 5003/5003", "dataAvailable"));
}

TEST_F(MvSocketTest, takesNonsenseForTheEnd) {
    // Goes out in the same write as the nonsense, to show that what came before is still
    // delivered.
    const Value::Bytes good = frame(Value(1));
    for (const Value::Bytes& nonsense : std::vector<Value::Bytes>{
             {'x', 0, 0, 0, 0},                      // no frame
             {'b', 0xFF, 0xFF, 0xFF, 0xFF},          // more than anybody sends
             frame(Value::Bytes{0x0A}),              // an object without an end
             frame(zlibPack(Value::Bytes(65 << 20))) // a little that becomes too much
         }) {
        Value::Bytes bytes = good;
        bytes.insert(bytes.end(), nonsense.begin(), nonsense.end());
        EXPECT_THAT(heardAfter(bytes), ElementsAre("dataProgress 2/2", "dataAvailable", "ServerDisconnected", "closed"));
        EXPECT_FALSE(socket->isConnected());
        // The nonsense has cost the link, and the next round needs a new one.
        heardAfterConnecting();
    }
}

TEST_F(MvSocketTest, tellsHowTheLinkEnded) {
    socket->sendObject(1);
    socket->close();
    // Closing twice tells of one end.
    socket->close();
    EXPECT_THAT(heard(), ElementsAre("ClientDisconnected", "closed"));

    EXPECT_THAT(heardAfterConnecting(), ElementsAre("connected"));
    // What was sent over the old link is forgotten with the new one.
    EXPECT_TRUE(socket->lastObjectSent().isAbsent());
    socket->silentClose();
    EXPECT_THAT(heard(), ElementsAre());

    socket->connect("localhost", port);
    socket->close();
    loop.settle();
    EXPECT_THAT(heard(), ElementsAre()); // no link came about

    heardAfterConnecting();
    server->link->close();
    loop.settle();
    EXPECT_THAT(heard(), ElementsAre("ServerDisconnected", "closed"));

    // With the peer gone the connection fails with an event, whereas port 0 below is reported as a
    // status.
    server = nullptr;
    EXPECT_THAT(heardAfterConnecting(), ElementsAre("ioError"));
    port = 0;
    EXPECT_THAT(heardAfterConnecting(), ElementsAre("ConnectError"));
    EXPECT_NE(socket->lastError(), "");
}

} // namespace
