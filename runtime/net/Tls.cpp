/*
 * Runs OpenSSL between two memory buffers, so it never touches a socket: wire bytes go in through
 * `receive()`, and whatever it or the other calls produce waits until `takeOutput()` fetches it.
 */
#include "runtime/net/Tls.h"

#include <openssl/err.h>
#include <openssl/ssl.h>

namespace {
constexpr size_t RECORD = 16384;
}

TlsLink::TlsLink(const TlsIdentity& identity) : _ssl(SSL_new(identity.get()), SSL_free) {
    // The SSL object owns both buffers from here and frees them with itself.
    SSL_set_bio(_ssl.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
    SSL_set_accept_state(_ssl.get());
}

bool TlsLink::receive(std::span<const uint8_t> wire, Value::Bytes& plain) {
    // SSL_get_error looks at the thread's error queue, where an old entry would pass for a failure
    // of this link.
    ERR_clear_error();
    BIO_write(SSL_get_rbio(_ssl.get()), wire.data(), int(wire.size()));
    while (true) {
        const size_t before = plain.size();
        plain.resize(before + RECORD);
        const int taken = SSL_read(_ssl.get(), plain.data() + before, RECORD);
        plain.resize(before + size_t(std::max(taken, 0)));
        if (taken > 0) continue;
        // SSL_read also carries the handshake on, so it may have just finished here.
        if (!_early.empty() && SSL_is_init_finished(_ssl.get())) send(std::exchange(_early, {}));
        const int reason = SSL_get_error(_ssl.get(), taken);
        return reason == SSL_ERROR_WANT_READ || reason == SSL_ERROR_ZERO_RETURN;
    }
}

void TlsLink::send(std::span<const uint8_t> plain) {
    if (!SSL_is_init_finished(_ssl.get()))
        _early.insert(_early.end(), plain.begin(), plain.end());
    else if (!plain.empty())
        SSL_write(_ssl.get(), plain.data(), int(plain.size()));
}

void TlsLink::end() {
    // OpenSSL refuses a shutdown in mid-handshake.
    if (SSL_is_init_finished(_ssl.get())) SSL_shutdown(_ssl.get());
}

Value::Bytes TlsLink::takeOutput() {
    Value::Bytes output(BIO_ctrl_pending(SSL_get_wbio(_ssl.get())));
    if (!output.empty()) BIO_read(SSL_get_wbio(_ssl.get()), output.data(), int(output.size()));
    return output;
}
