/*
 * Keeps the transfers that libcurl has under way, with what they have in common: cookies, trusted
 * authorities and one timer. A transfer stands in `_running` from start() to stop(). The static
 * methods are callbacks for libcurl, and those that need the object get it as `self`.
 */
#pragma once

#include "runtime/net/HttpRequest.h"
#include "runtime/store/Store.h"

#include <curl/curl.h>

struct x509_st;

/// The HTTP requests that are under way: libcurl, driven by the loop. One per loop.
class HttpTransfers {
public:
    HttpTransfers();
    ~HttpTransfers();

    void trust(const std::string& authority);
    void start(HttpRequest& request);
    void stop(HttpRequest& request);
    void forgetCookies();
    void leaveCookies();

private:
    static int watchFile(CURL*, curl_socket_t file, int what, HttpTransfers* self, void*);
    static int setTimer(CURLM*, long milliseconds, HttpTransfers* self);
    static curl_socket_t openFile(void*, curlsocktype, curl_sockaddr* address);
    static int closeFile(void*, curl_socket_t file);
    static CURLcode addAuthorities(CURL*, void* context, HttpTransfers* self);
    void goOn(curl_socket_t file);
    void loadCookies();
    void saveCookies(CURL* transfer);
    void keepCookies(const Value& cookies);

    // The destructor frees it, after all transfers have been stopped.
    CURLM* _transfers;
    std::shared_ptr<CURLSH> _cookies;
    Ref<Store> _store = Store::openProtected("cookies");
    uint64_t _timer = 0;
    struct Running {
        Ref<HttpRequest> request;
        std::shared_ptr<CURLSH> cookies; // those that it has begun with
    };
    std::map<CURL*, Running> _running;
    // They are added to the TLS contexts that libcurl sets up.
    std::vector<std::shared_ptr<x509_st>> _authorities;
};
