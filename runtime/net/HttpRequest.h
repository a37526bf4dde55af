#pragma once

#include "runtime/base/Event.h"

struct curl_slist;

constexpr const char* HTTP_PROGRESS = "httpProgress";
constexpr const char* HTTP_COMPLETE = "httpComplete";
constexpr const char* HTTP_FAILED = "httpFailed"; ///< no answer, or one with a status from 400 on; `problem()` tells

/// One request over HTTP or HTTPS, sent once. Its notices come in later turns. Once sent it goes on, though nobody may hold it.
///
/// Cookies last from one request to the next, and from one run to the next.
class HttpRequest final : public EventSource {
public:
    explicit HttpRequest(std::string url);
    ~HttpRequest() override;

    void setHeader(const std::string& name, const std::string& value);
    void setTimeout(double seconds) { _timeout = seconds; } ///< it fails when no byte has come for so long; 0 waits for ever
    void get();
    void post(Value::Bytes body, const std::string& type);
    void cancel(); ///< nothing more is heard of it

    double loaded() const { return _loaded; } ///< bytes of the answer
    double total() const { return _total; }   ///< 0 while that is unknown
    int status() const { return _status; }    ///< 0 without an answer
    const Value::Bytes& answer() const { return _answer; }
    const std::string& problem() const { return _problem; }

    /// Trusts servers that this authority (in PEM form) vouches for, besides those that the machine trusts.
    static void trust(const std::string& authority);
    /// What is under way still goes with them, but brings none back.
    static void forgetCookies();
    static void leaveCookies(); ///< forgets them in this run only

private:
    friend class HttpTransfers;
    void* prepare();
    void send(void* transfer);
    void waitForAnswer();
    void expire();
    void reportProgress();
    void end(const std::string& problem);
    static size_t receive(const char* bytes, size_t, size_t count, HttpRequest* request);

    std::string _url;
    curl_slist* _headers = nullptr;
    Value::Bytes _body;
    double _timeout = 60;
    uint64_t _expiry = 0;
    void* _transfer = nullptr; // while it is under way
    double _loaded = 0;
    double _total = 0;
    int _status = 0;
    Value::Bytes _answer;
    std::string _problem;
};
