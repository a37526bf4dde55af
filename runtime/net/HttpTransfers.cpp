/*
 * Runs libcurl's multi interface inside the loop. libcurl asks through watchFile() and setTimer()
 * for the files and the time it waits for. The loop then calls goOn(), which lets libcurl work and
 * passes progress and results on to the requests. Cookies live in a share that transfers use
 * together; they are read from the store at the start and written back when a transfer stops.
 */
#include "runtime/net/HttpTransfers.h"

#include "runtime/base/Turn.h"
#include "runtime/net/LocalTraffic.h"
#include "runtime/time/Timer.h"

#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
std::shared_ptr<CURLSH> noCookies() {
    std::shared_ptr<CURLSH> cookies(curl_share_init(), curl_share_cleanup);
    curl_share_setopt(cookies.get(), CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
    return cookies;
}
}

HttpTransfers::HttpTransfers() : _transfers(curl_multi_init()), _cookies(noCookies()) {
    curl_multi_setopt(_transfers, CURLMOPT_SOCKETFUNCTION, watchFile);
    curl_multi_setopt(_transfers, CURLMOPT_SOCKETDATA, this);
    curl_multi_setopt(_transfers, CURLMOPT_TIMERFUNCTION, setTimer);
    curl_multi_setopt(_transfers, CURLMOPT_TIMERDATA, this);
    loadCookies();
}

HttpTransfers::~HttpTransfers() {
    while (!_running.empty()) stop(*_running.begin()->second.request);
    curl_multi_cleanup(_transfers);
    // Removing a transfer may set the timer once more, so it is cancelled after the last one is
    // gone.
    cancel(_timer);
}

void HttpTransfers::loadCookies() {
    // This handle never sends anything. It puts the stored cookies into the share, where they stay
    // when it is gone.
    CURL* loader = curl_easy_init();
    curl_easy_setopt(loader, CURLOPT_SHARE, _cookies.get());
    for (const Value& cookie : _store->data["cookies"].items()) curl_easy_setopt(loader, CURLOPT_COOKIELIST, cookie.toText().c_str());
    curl_easy_cleanup(loader);
}

void HttpTransfers::saveCookies(CURL* transfer) {
    curl_slist* first = nullptr;
    // These are all cookies of the share, not just those of this transfer, so the list can replace
    // the stored one.
    curl_easy_getinfo(transfer, CURLINFO_COOKIELIST, &first);
    Value cookies = Value::list();
    for (const curl_slist* cookie = first; cookie; cookie = cookie->next) cookies.add(cookie->data);
    curl_slist_free_all(first);
    keepCookies(cookies);
}

void HttpTransfers::keepCookies(const Value& cookies) {
    if (std::ranges::equal(cookies.items(), _store->data["cookies"].items())) return;
    _store->data.set("cookies", cookies);
    if (const auto problem = _store->flush()) reportError(std::make_exception_ptr("cookies: " + *problem));
}

void HttpTransfers::forgetCookies() {
    // A new share is made and the old one isn't emptied: transfers under way keep theirs, and
    // stop() tells by it that they mustn't save.
    _cookies = noCookies();
    keepCookies(Value::list());
}

void HttpTransfers::leaveCookies() {
    _cookies = noCookies();
    _store->leave();
}

void HttpTransfers::trust(const std::string& authority) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(authority.data(), int(authority.size())), BIO_free);
    // Only the first certificate in the text is read.
    X509* certificate = PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr);
    if (!certificate) throw std::invalid_argument("no certificate of an authority");
    _authorities.emplace_back(certificate, X509_free);
}

void HttpTransfers::start(HttpRequest& request) {
    CURL* transfer = request._transfer;
    curl_easy_setopt(transfer, CURLOPT_SHARE, _cookies.get());
    curl_easy_setopt(transfer, CURLOPT_COOKIEFILE, ""); // no file, but cookies count
    curl_easy_setopt(transfer, CURLOPT_OPENSOCKETFUNCTION, openFile);
    curl_easy_setopt(transfer, CURLOPT_CLOSESOCKETFUNCTION, closeFile);
    curl_easy_setopt(transfer, CURLOPT_SSL_CTX_FUNCTION, addAuthorities);
    curl_easy_setopt(transfer, CURLOPT_SSL_CTX_DATA, this);
    if (!_authorities.empty() && request._url.starts_with("https://localhost:")) // the system's own take longer to read than all the rest
        for (const auto file : {CURLOPT_CAINFO, CURLOPT_CAPATH}) curl_easy_setopt(transfer, file, nullptr);
    // The entry keeps the request alive though nobody else may hold it, and remembers the share
    // for stop() to compare.
    _running[transfer] = {&request, _cookies};
    curl_multi_add_handle(_transfers, transfer);
}

void HttpTransfers::stop(HttpRequest& request) {
    CURL* transfer = std::exchange(request._transfer, nullptr);
    if (_running.at(transfer).cookies == _cookies) saveCookies(transfer);
    curl_multi_remove_handle(_transfers, transfer);
    curl_easy_cleanup(transfer);
    // This comes last: the entry may hold the last reference to the request, and a share can't be
    // freed while a handle uses it.
    _running.erase(transfer);
}

int HttpTransfers::watchFile(CURL*, curl_socket_t file, int what, HttpTransfers* self, void*) {
    Loop& loop = Loop::current();
    if (what == CURL_POLL_REMOVE)
        loop.unwatch(file);
    else
        loop.watch(file, Loop::Ready(what), [=] { self->goOn(file); }); // both count reading as 1 and writing as 2
    return 0;
}

int HttpTransfers::setTimer(CURLM*, long milliseconds, HttpTransfers* self) {
    cancel(std::exchange(self->_timer, 0));
    // A time of -1 means no timer. Even 0 goes through the loop, since libcurl mustn't be entered
    // again from its own callback.
    if (milliseconds >= 0)
        self->_timer = Loop::current().callAt(Loop::current().now() + double(milliseconds), [self] { self->goOn(CURL_SOCKET_TIMEOUT); });
    return 0;
}

curl_socket_t HttpTransfers::openFile(void*, curlsocktype, curl_sockaddr* address) {
    const int file = socket(address->family, address->socktype | SOCK_CLOEXEC, address->protocol);
    if (file >= 0) Loop::current().part<LocalTraffic>().connects(file, address->addr);
    return file;
}

int HttpTransfers::closeFile(void*, curl_socket_t file) {
    // LocalTraffic asks the file for its port and state, so it has to hear of this while the file
    // is open.
    Loop::current().part<LocalTraffic>().closes(file);
    return close(file);
}

CURLcode HttpTransfers::addAuthorities(CURL*, void* context, HttpTransfers* self) {
    X509_STORE* store = SSL_CTX_get_cert_store(static_cast<SSL_CTX*>(context));
    for (const auto& authority : self->_authorities) X509_STORE_add_cert(store, authority.get());
    return CURLE_OK;
}

void HttpTransfers::goOn(curl_socket_t file) {
    int running = 0;
    // The 0 leaves it to libcurl to find out what the file is ready for.
    curl_multi_socket_action(_transfers, file, 0, &running);
    // This walks a copy, since what a notice sets off may stop requests and so change the map.
    for (const auto& [transfer, sent] : std::map(_running)) sent.request->reportProgress();
    for (int waiting = 0; const CURLMsg* message = curl_multi_info_read(_transfers, &waiting);) {
        const Ref<HttpRequest> request = _running.at(message->easy_handle).request;
        // end() removes the handle, and the message goes with it, so the result is read first, as
        // the argument.
        request->end(message->data.result == CURLE_OK ? "" : curl_easy_strerror(message->data.result));
    }
}
