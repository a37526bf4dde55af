/*
 * Sets up one libcurl transfer and keeps what becomes of it. get() and post() go through prepare()
 * and send(), which hands the transfer to the loop's HttpTransfers. From there bytes come in
 * through receive(), and reportProgress() tells of growth and puts off the timeout. A finished
 * transfer and an expired timer both lead to end(), which stops everything by cancel() before it
 * sends the last notice.
 */
#include "runtime/net/HttpRequest.h"

#include "runtime/net/HttpTransfers.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr size_t LARGEST_ANSWER = 256 << 20;
constexpr long MOST_REDIRECTS = 10;

HttpTransfers& transfers() { return Loop::current().part<HttpTransfers>(); }

/// Servers on this machine are never asked through a proxy.
std::string hostsWithoutProxy() {
    std::string hosts = "localhost,127.0.0.1";
    for (const char* name : {"no_proxy", "NO_PROXY"}) {
        if (const char* more = std::getenv(name)) hosts += std::string(",") + more;
    }
    return hosts;
}
} // namespace

void HttpRequest::trust(const std::string& authority) { transfers().trust(authority); }
void HttpRequest::forgetCookies() { transfers().forgetCookies(); }
void HttpRequest::leaveCookies() { transfers().leaveCookies(); }

HttpRequest::HttpRequest(std::string url) : _url(std::move(url)) {}

HttpRequest::~HttpRequest() { curl_slist_free_all(_headers); }

void HttpRequest::setHeader(const std::string& name, const std::string& value) {
    _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
}

void HttpRequest::get() { send(prepare()); }

void HttpRequest::post(Value::Bytes body, const std::string& type) {
    _body = std::move(body);
    setHeader("Content-Type", type);
    setHeader("Expect", ""); // or a large body would wait a second for a server's leave
    void* transfer = prepare();
    curl_easy_setopt(transfer, CURLOPT_POST, 1L);
    curl_easy_setopt(transfer, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_body.size()));
    // libcurl doesn't copy the body, so `_body` has to stay unchanged until the transfer is
    // stopped.
    curl_easy_setopt(transfer, CURLOPT_POSTFIELDS, _body.data());
    send(transfer);
}

void* HttpRequest::prepare() {
    if (_transfer || _status || !_problem.empty()) throw std::logic_error("a request is sent only once");
    CURL* transfer = curl_easy_init();
    curl_easy_setopt(transfer, CURLOPT_URL, _url.c_str());
    curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    curl_easy_setopt(transfer, CURLOPT_NOPROXY, hostsWithoutProxy().c_str());
    curl_easy_setopt(transfer, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(transfer, CURLOPT_HTTPHEADER, _headers);
    curl_easy_setopt(transfer, CURLOPT_QUICK_EXIT, 1L); // or giving up would wait for a slow name server
    curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(transfer, CURLOPT_WRITEDATA, this);
    return transfer;
}

void HttpRequest::send(void* transfer) {
    _transfer = transfer;
    transfers().start(*this);
    waitForAnswer();
}

void HttpRequest::waitForAnswer() {
    ::cancel(_expiry);
    // Each call starts the full time anew: with 60 seconds an answer may take hours, as long as it
    // keeps growing.
    if (_timeout > 0) _expiry = after(_timeout, this, &HttpRequest::expire);
}

void HttpRequest::expire() { end("no answer within " + numberText(_timeout) + " seconds"); }

size_t HttpRequest::receive(const char* bytes, size_t, size_t count, HttpRequest* request) {
    // Taking fewer bytes than were offered makes libcurl fail the transfer, so an answer may have
    // 268435456 bytes and not one more.
    if (request->_answer.size() + count > LARGEST_ANSWER) return 0;
    request->_answer.insert(request->_answer.end(), bytes, bytes + count);
    return count;
}

void HttpRequest::reportProgress() {
    // HttpTransfers::goOn() walks a copy of its map, where a request may stand that has been
    // stopped since.
    if (!_transfer) return;
    curl_off_t loaded = 0;
    curl_off_t total = 0;
    curl_easy_getinfo(_transfer, CURLINFO_SIZE_DOWNLOAD_T, &loaded);
    curl_easy_getinfo(_transfer, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    if (double(loaded) <= _loaded) return;
    _loaded = double(loaded);
    // libcurl tells -1 while the length is unknown.
    _total = double(std::max<curl_off_t>(total, 0));
    waitForAnswer();
    dispatch(HTTP_PROGRESS);
}

void HttpRequest::end(const std::string& problem) {
    // Stopping drops the reference that the running transfer held, perhaps the last one.
    const Ref<HttpRequest> self(this);
    long status = 0;
    // cancel() frees the handle, so the status has to be read before it.
    curl_easy_getinfo(_transfer, CURLINFO_RESPONSE_CODE, &status);
    cancel();
    _status = int(status);
    // A given problem wins over the status: a 404 that breaks off tells why it broke off, a whole
    // one tells "status 404".
    _problem = problem.empty() && status >= 400 ? "status " + std::to_string(status) : problem;
    dispatch(_problem.empty() ? HTTP_COMPLETE : HTTP_FAILED);
}

void HttpRequest::cancel() {
    ::cancel(_expiry);
    if (_transfer) transfers().stop(*this);
}
