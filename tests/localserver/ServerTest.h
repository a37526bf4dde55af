/*
 * Lets a test play against a server in its own process, over the HTTPS requests and socket frames
 * a client would use, while it can also read and change the accounts behind them. Both ends run on
 * one loop with virtual time, so an answer can be read only after the loop has settled or
 * advanced. A player comes in by `login`, whose session id goes into the first message on a
 * `Link`; from then on `ask` sends a command and keeps what came back in `answers`.
 */
#pragma once

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleItem.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/RemotingPacket.h"
#include "runtime/net/Socket.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"
#include "tests/localserver/Frame.h"

#include <gmock/gmock.h>

/// A server with a folder of its own, and a client that knows only the wire.
struct ServerTest : testing::Test {
    ServerTest() {
        Store::useFolder(folder / "client");
        HttpRequest::trust(server->certificate());
    }
    // A link that a derived fixture holds is already gone here, as its members go first. The
    // server is dropped next, while its loop and folder still exist.
    ~ServerTest() override {
        Store::useFolder(folder / "client");
        server = nullptr;
    }

    Ref<HttpRequest> get(const std::string& path) {
        auto request = make<HttpRequest>("https://" + server->webDomain() + path);
        request->get();
        loop.settle();
        return request;
    }
    std::string language = "us";
    /// What a method of the session service answers, or the code of its fault; absent without an answer.
    Value call(const std::string& method, const Value& arguments = Value::list(), const Value& credentials = {}) {
        // The answer's target repeats `answerTo`: "/1/onResult" marks a result, and with another
        // target the value is taken for a fault and only its `code` is returned.
        RemotingPacket packet{.messages = {{.target = "SessionControl." + method, .answerTo = "/1", .value = arguments}}};
        if (credentials.isObject()) packet.headers = {{.name = "Credentials", .value = credentials}};
        auto request = make<HttpRequest>("https://" + server->webDomain() + "/services/amfphp/gateway.php");
        request->setHeader("Accept-Language", language);
        request->post(packet.write(), "application/x-amf");
        loop.settle();
        if (request->answer().empty()) return {};
        const RemotingPacket answer = RemotingPacket::read(request->answer());
        return answer.messages.at(0).target == "/1/onResult" ? answer.messages[0].value : answer.messages.at(0).value["code"];
    }
    Value login(std::string_view userName, std::string_view password) {
        return call("login", Value::list(), Value::object({{"userid", userName}, {"password", password}}));
    }

    /// By far, as after a while of playing.
    static void weakenFriendsOfFirstMech(Account& account) {
        // An `equipped` above 1 means a mech other than the first. Items without a chain stay as
        // they are; the others become the first of their chain and keep their slot, as only
        // `itemID` changes.
        Value& inventory = account.state.at("inventory");
        for (size_t i = 0; i < inventory.size(); ++i) {
            const BattleItem* item = BattleItem::find(inventory[i]["itemID"].toInt());
            if (inventory[i]["equipped"].toInt() > 1 && item->chain > 0)
                inventory.at(i).set("itemID", BattleItem::ofChain(item->chain, 1)->id);
        }
    }

    /// A link to the daemon or to the game server.
    struct Link {
        Link(Loop& loop, int port) : loop(loop) {
            socket->connect("127.0.0.1", port);
            loop.settle();
        }
        void send(const Value& request) { socket->write(frameOf(request)); }
        /// The messages that have come since the last time.
        std::vector<Value> received() {
            loop.settle();
            const Value::Bytes bytes = socket->read();
            std::vector<Value> messages;
            // Each frame is a 'b', a 32-bit length and that many bytes, packed or plain: what
            // can't be unpacked is taken as it stands.
            for (ByteReader in(bytes); in.left() > 0;) {
                EXPECT_EQ(in.byte(), 'b');
                const auto payload = in.raw(in.uint32());
                messages.push_back(readAmf3(zlibUnpack(payload).value_or(Value::Bytes(payload.begin(), payload.end())))["data"]);
            }
            return messages;
        }
        /// Without what quests have to say about it.
        std::vector<std::string> ask(std::string_view name, Value request = Value::object()) {
            request.set("cmd", name);
            send(request);
            std::vector<std::string> names;
            // This also takes in what came unasked since the last read. Empty the link with
            // `received()` first if the names have to match exactly.
            answers = received();
            std::erase_if(answers, [](const Value& message) {
                const std::string_view cmd = message["cmd"].text();
                return cmd == "KRV_QUEST_PROGRESS_CHANGED" || cmd.ends_with("_QUEST_COMPLETED");
            });
            for (const Value& message : answers) names.push_back(message["cmd"].toText());
            return names;
        }
        Loop& loop;
        const Ref<Socket> socket = make<Socket>();
        std::vector<Value> answers; ///< to the last request
    };

    void enter(Link& game, std::string_view userName) {
        const std::string_view password = userName == "warden" ? "watchtower" : "torvane"; // the staff has its own
        game.ask("KRV_GET_INITIAL_DATA", Value::object({{"sessionID", login(userName, password)["session"]["sid"]}}));
    }

    /// What has come by itself, or comes within that time.
    std::vector<std::string> heard(Link& link, double seconds = 0) {
        // Quest messages stay in here, unlike in `ask`.
        loop.advance(1000 * seconds);
        std::vector<std::string> names;
        for (const Value& message : link.answers = link.received()) names.push_back(message["cmd"].toText());
        return names;
    }
    Account& account(std::string_view name) { return *server->accounts().named(name); }

    // The server is built from the folder, so it has to stand below it; it also goes first when
    // the members are destroyed.
    const TemporaryFolder folder;
    Loop loop{Loop::Time::Virtual};
    Ref<LocalServer> server = make<LocalServer>(folder / "server");
};
