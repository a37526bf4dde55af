/*
 * Runs the HTTP client against servers in the same process, over local sockets but in virtual
 * time. A test starts a server, sends requests, lets the loop settle or advance, and then compares
 * what the witness has heard, with times in milliseconds. Cookies and certificates lie in a
 * temporary folder, which stays when restart() replaces the loop, so a second run of the program
 * can be played. Some tests speak through bare sockets, to send what a proper client or server
 * would not.
 */
#include "runtime/base/Turn.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/HttpServer.h"
#include "runtime/store/SafeFile.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Timer.h"
#include "tests/runtime/Witness.h"

#include <chrono>
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <openssl/pem.h>

namespace {
using testing::HasSubstr;
using testing::Not;

Value::Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }
std::string text(const Value::Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

/// What the program remembers lies in a folder of the test's own.
struct OwnFolder {
    OwnFolder() { Store::useFolder(path); }
    // Runs before the members are destroyed, so the folder still exists here.
    ~OwnFolder() { Store::useFolder(path); }
    TemporaryFolder path;
};

struct Http : testing::Test {
    Ref<HttpServer> serve(HttpServer::Handler handler, const TlsIdentity& tls = nullptr) {
        // Port 0 lets the system choose a free one, so tests must ask the server for its address.
        return make<HttpServer>(std::move(handler), 0, tls);
    }
    // Only prepares the request, so that a test can still set headers or a timeout before sending
    // it.
    Ref<HttpRequest> request(const std::string& url) {
        auto request = make<HttpRequest>(url);
        witness->listenTo(*request, HTTP_COMPLETE, HTTP_FAILED);
        return request;
    }
    // Sends and waits: the answer or the failure is there on return.
    Ref<HttpRequest> get(const std::string& url) {
        auto sent = request(url);
        sent->get();
        loop->settle();
        return sent;
    }
    // Plays the end of the program and a new start. The old loop goes first, then the store is
    // opened again on the same folder, and the new loop counts time from 0.
    void restart() {
        loop.reset();
        Store::useFolder(folder.path);
        loop.emplace(Loop::Time::Virtual);
    }

    // Declared first and so destroyed last, after the loop and all that may still write into the
    // folder.
    OwnFolder folder;
    std::optional<Loop> loop{Loop::Time::Virtual};
    Ref<Witness> witness = make<Witness>();
};

/// Takes links and says nothing.
struct Keeper final : Object {
    explicit Keeper(Listener& listener) { listener.on(SOCKET_ACCEPTED, this, &Keeper::accepted); }
    // Holding on to the socket keeps the link open; the other side sees neither an answer nor an
    // end.
    void accepted(const AcceptEvent& event) { links.push_back(event.socket); }
    std::vector<Ref<Socket>> links;
};

TEST_F(Http, asksAndAnswers) {
    auto server = serve([](const Ref<IncomingRequest>& request) {
        if (request->target == "/lost") return request->answer({.status = 404, .body = bytes("nothing here")});
        if (request->target == "/broken") throw std::runtime_error("broken");
        // Puts all that arrived into one text. The header is looked up in small letters though it
        // is sent as "X-More", and the blanks around its value are gone: "more".
        request->answer({.body = bytes(request->method + request->target + request->headers["x-more"] + text(request->body))});
    });
    EXPECT_EQ(text(get(server->address() + "/a?b=1")->answer()), "GET/a?b=1");

    auto post = request(server->address() + "/gateway");
    post->setHeader("X-More", " more ");
    // Far too big for one read or write, so both sides have to put it together from parts.
    post->post(Value::Bytes(3'000'000, 'x'), "application/x-amf");
    loop->settle();
    EXPECT_EQ(text(post->answer()), "POST/gatewaymore" + std::string(3'000'000, 'x'));
    EXPECT_EQ(witness->heard(), "httpComplete httpComplete");

    // A status of 404 counts as failed, but status and body can still be read.
    auto lost = get(server->address() + "/lost");
    EXPECT_EQ(lost->status(), 404);
    EXPECT_EQ(text(lost->answer()), "nothing here");
    // The handler throws on purpose. The hook swallows that error, and the client sees a status of
    // 500.
    setErrorHook([](std::exception_ptr) {});
    EXPECT_EQ(get(server->address() + "/broken")->status(), 500);
    setErrorHook(nullptr);
    EXPECT_EQ(witness->heard(), "httpFailed httpFailed");
}

TEST_F(Http, givesUpOnSilentServersInVirtualTime) {
    // Keeps the requests alive, so that the server cannot close them for want of an owner.
    std::vector<Ref<IncomingRequest>> unanswered;
    auto server = serve([&](const Ref<IncomingRequest>& request) { unanswered.push_back(request); });
    auto deaf = make<Listener>();
    auto keeper = make<Keeper>(*deaf);
    std::vector<Ref<HttpRequest>> requests;
    // The second goes to a listener that accepts but does not take part in the TLS handshake, so
    // the timeout must cover connecting too. The third is cancelled a millisecond before its time
    // and must stay silent.
    for (const std::string& url : {server->address(), "https://127.0.0.1:" + std::to_string(deaf->port()), server->address()}) {
        requests.push_back(request(url));
        requests.back()->setTimeout(30);
        requests.back()->get();
    }
    // Measured on the real clock, to show that 30 virtual seconds pass without waiting.
    const auto start = std::chrono::steady_clock::now();
    loop->advance(29'999);
    EXPECT_EQ(witness->heard(), "");
    requests[2]->cancel();
    loop->advance(1);
    EXPECT_EQ(witness->heard(), "httpFailed@30000 httpFailed@30000");
    EXPECT_EQ(requests[1]->problem(), "no answer within 30 seconds");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(25)) << "it has really waited";
}

// The cookie with Max-Age=0 is over as it arrives, so only "id" is sent back. After a restart it
// must come from the folder, and the file there must not show its value in the clear.
TEST_F(Http, keepsCookiesFromOneRunToTheNext) {
    const HttpServer::Handler handler = [](const Ref<IncomingRequest>& request) {
        if (request->target == "/login")
            return request->answer({.headers = {"Set-Cookie: id=s3cr3t; Path=/", "Set-Cookie: gone=1; Max-Age=0"}});
        request->answer({.body = bytes(request->headers["cookie"])});
    };
    auto server = serve(handler);
    get(server->address() + "/login");
    EXPECT_EQ(text(get(server->address())->answer()), "id=s3cr3t");

    // The server belongs to the old loop, so it goes before that does. The new one may get another
    // port, which makes no difference to cookies.
    server = nullptr;
    restart();
    server = serve(handler);
    EXPECT_EQ(text(get(server->address())->answer()), "id=s3cr3t");
    EXPECT_THAT(text(*readFile(folder.path / "cookies.store")), Not(HasSubstr("s3cr3t")));
}

TEST_F(Http, forgetsCookiesButNotThoseOfWhatIsUnderWay) {
    std::string heard;
    const auto server = serve([&](const Ref<IncomingRequest>& request) {
        heard += request->target + request->headers["cookie"] + " ";
        request->answer({.headers = {"Set-Cookie: id=s3cr3t; Path=/"}});
    });
    get(server->address() + "/login");
    const auto logout = request(server->address() + "/logout");
    logout->get();
    // Comes after get() but before the loop has run. The logout must still carry its cookie, yet
    // the one set by its answer must not be kept, or "/late" would send it.
    HttpRequest::forgetCookies();
    loop->settle();
    get(server->address() + "/late");
    EXPECT_EQ(heard, "/login /logoutid=s3cr3t /late ");
}

TEST_F(Http, trustsWhomItIsTold) {
    const std::filesystem::path file = folder.path / "authority";
    std::ofstream(file) << "damaged";
    // A damaged file is replaced by a new authority, which only the owner may read or write.
    HttpRequest::trust(CertificateAuthority(file).certificate());
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // Reads the authority just saved, so servers with its identity are trusted. The other has no
    // file and is a stranger to the client.
    const CertificateAuthority ours(file);
    const CertificateAuthority foreign;
    const auto answer = [](const Ref<IncomingRequest>& request) { request->answer({.body = bytes("secret")}); };
    auto good = serve(answer, ours.identity());
    auto bad = serve(answer, foreign.identity());
    EXPECT_EQ(text(get(good->address())->answer()), "secret");
    EXPECT_EQ(text(get(good->address())->answer()), "secret");
    EXPECT_EQ(witness->heard(), "httpComplete httpComplete");
    // No part of the answer may come through when the certificate is refused.
    EXPECT_EQ(get(bad->address())->answer(), bytes(""));
    EXPECT_EQ(witness->heard(), "httpFailed");
}

/// Puts an authority's validity elsewhere, as if the machine's clock had been wrong when it was made.
void moveValidity(const std::filesystem::path& file, long beginDays, long endDays) {
    constexpr long DAY = 86400;
    // The file holds the private key first and then the certificate. Each read goes on where the
    // last one stopped, so both reading and writing keep this order.
    const Value::Bytes saved = *readFile(file);
    const std::unique_ptr<BIO, decltype(&BIO_free)> in(BIO_new_mem_buf(saved.data(), int(saved.size())), BIO_free),
        out(BIO_new(BIO_s_mem()), BIO_free);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(PEM_read_bio_PrivateKey(in.get(), nullptr, nullptr, nullptr),
                                                                  EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(PEM_read_bio_X509(in.get(), nullptr, nullptr, nullptr), X509_free);
    // Sets the time to now plus the given seconds; negative days lie in the past.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), beginDays * DAY);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), endDays * DAY);
    // The validity is part of what is signed, so without a new signature the certificate would no
    // longer be valid at all.
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    PEM_write_bio_PrivateKey(out.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(out.get(), certificate.get());
    char* content = nullptr;
    // Yields a pointer into the memory of "out", which has to live until the file is written.
    const long size = BIO_get_mem_data(out.get(), &content);
    replaceFile(file, {reinterpret_cast<const uint8_t*>(content), size_t(size)});
}

TEST_F(Http, anAuthorityLastsUntilItsTimeIsUpOrYetToCome) {
    const struct {
        long begin, end;
        bool lasts;
    } cases[]{{-10, 10, true}, {-10, -1, false}, {10, 3650, false}};
    const std::filesystem::path file = folder.path / "authority";
    for (const auto& [begin, end, lasts] : cases) {
        const CertificateAuthority first(file);
        moveValidity(file, begin, end);
        const Value::Bytes moved = *readFile(file);
        // Opening an authority whose time is wrong replaces the file, so equal bytes show that the
        // old one was kept.
        const CertificateAuthority second(file);
        EXPECT_EQ(*readFile(file) == moved, lasts) << begin << " to " << end;
    }
}

/// Sends the same to everybody who connects, a piece every second, and then closes.
struct Piecemeal final : Object {
    explicit Piecemeal(std::vector<std::string> pieces) : pieces(std::move(pieces)) {
        listener->on(SOCKET_ACCEPTED, this, &Piecemeal::accepted);
    }
    void accepted(const AcceptEvent& event) {
        socket = event.socket;
        // Piece 0 goes out at once and piece i after i seconds. Each timer has its own copy of i,
        // as the loop is long over when it fires.
        for (size_t i = 0; i < pieces.size(); ++i) after(double(i), this, [this, i] { socket->write(bytes(pieces[i])); });
        // With three pieces the link closes at second 3.
        after(double(pieces.size()), this, [this] { socket->close(); });
    }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(listener->port()); }
    std::vector<std::string> pieces;
    Ref<Listener> listener = make<Listener>();
    Ref<Socket> socket;
};

// With a length of 4, "ab" and "cd" complete the answer at 2000, before the link closes. Without a
// length the close is what completes it, and the total stays 0. A close after 2 of 4 bytes is a
// failure, as is a redirect to a local file.
TEST_F(Http, hearsOfPiecesAndEarlyEnds) {
    struct {
        std::vector<std::string> pieces;
        std::string heard;
        double total;
    } cases[] = {
        {{"HTTP/1.1 200 \r\nContent-Length: 4\r\n\r\n", "ab", "cd"}, "httpProgress@1000 httpProgress@2000 httpComplete@2000", 4},
        {{"HTTP/1.1 200 \r\n\r\n", "ab"}, "httpProgress@1000 httpComplete@2000", 0},
        {{"HTTP/1.1 200 \r\nContent-Length: 4\r\n\r\n", "ab"}, "httpProgress@1000 httpFailed@2000", 4},
        {{"HTTP/1.1 302 \r\nLocation: file:///etc/hosts\r\nContent-Length: 0\r\n\r\n"}, "httpFailed", 0},
        {{"garbage"}, "httpFailed", 0},
        {{}, "httpFailed", 0},
    };
    for (const auto& [pieces, heard, total] : cases) {
        // Starts the clock at 0 again, so the times in each case count from its own start.
        restart();
        auto server = make<Piecemeal>(pieces);
        auto sent = request(server->address());
        witness->listenTo(*sent, HTTP_PROGRESS);
        sent->get();
        loop->advance(5000);
        EXPECT_EQ(witness->heard(), heard) << sent->problem();
        EXPECT_EQ(sent->total(), total);
    }
}

TEST_F(Http, refusesWhatItCantTake) {
    auto server = serve([](const Ref<IncomingRequest>& request) { request->answer({.body = bytes(request->target + "\n")}); });
    const int port = std::stoi(server->address().substr(server->address().rfind(':') + 1));
    // The first case sends three requests at once, which must be answered in order; the link stays
    // open after HTTP/1.1 and closes after HTTP/1.0. The length of twenty nines does not fit into
    // 64 bits, and the last request goes on for 70,000 characters without an end of line.
    struct {
        std::string sent;
        std::string received;
    } cases[] = {
        {"GET /1 HTTP/1.1\r\n\r\nPOST /2 HTTP/1.1\r\nContent-Length: 2\r\n\r\nabGET /3 HTTP/1.0\r\n\r\n", "200 /1 200 /2 200 /3 closed"},
        {"GET /\r\n\r\n", "400 closed"},
        {"POST / HTTP/1.1\r\nContent-Length: -1\r\n\r\n", "400 closed"},
        {"POST / HTTP/1.1\r\nContent-Length: 99999999999999999999\r\n\r\n", "413 closed"},
        {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n", "501 closed"},
        {"GET /" + std::string(70'000, 'x'), "431 closed"},
    };
    for (const auto& [sent, received] : cases) {
        auto socket = make<Socket>();
        socket->connect("127.0.0.1", port);
        loop->settle();
        socket->write(bytes(sent));
        loop->settle();
        std::string heard;
        std::istringstream lines(text(socket->read()));
        for (std::string line; std::getline(lines, line);) {
            // "HTTP/1.1 " is nine characters long, so this takes the status and the blank after
            // it, as in "200 ".
            if (line.starts_with("HTTP/1.1 ")) heard += line.substr(9, 4);
            // The server answers with the target and a line break, so each body is a line of its
            // own that starts with a slash.
            if (line.starts_with("/")) heard += line + " ";
        }
        EXPECT_EQ(heard + (socket->isConnected() ? "open" : "closed"), received);
    }
}
} // namespace
