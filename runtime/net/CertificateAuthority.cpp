/*
 * Makes a certificate authority for this machine and, signed by it, certificates for a local
 * server. A new key and certificate are made first; the constructor with a file then replaces them
 * by saved ones or saves the new. Each certificate is created, extended and signed in that order,
 * as the signature covers all that was set before.
 */
#include "runtime/net/CertificateAuthority.h"

#include "runtime/store/SafeFile.h"

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

namespace {
constexpr long DAY = 86400;
constexpr long VALID_DAYS = 3650; // a clock may be set right while the game runs

using Key = std::shared_ptr<EVP_PKEY>;
using Certificate = std::shared_ptr<X509>;
using Text = std::unique_ptr<BIO, decltype(&BIO_free)>;

// For OpenSSL calls that answer null or 0 on failure. A negative answer would pass, which is why
// that of RAND_bytes is compared with 1 first.
template<class T> T require(T result) {
    if (result) return result;
    throw std::runtime_error(std::string("certificates: ") + ERR_error_string(ERR_get_error(), nullptr));
}

Key makeKey() { return {require(EVP_EC_gen("P-256")), EVP_PKEY_free}; }

void extend(const Certificate& certificate, int kind, const char* value) {
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> extension(
        require(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value)), X509_EXTENSION_free);
    // Adds a copy at the end, so the extension made here is still ours to free.
    require(X509_add_ext(certificate.get(), extension.get(), -1));
}

// The result has no issuer and no signature until `sign` is called.
Certificate makeCertificate(const Key& key, const std::string& name) {
    const Certificate certificate(require(X509_new()), X509_free);
    uint64_t number = 0;
    require(RAND_bytes(reinterpret_cast<uint8_t*>(&number), sizeof(number)) == 1);
    X509_set_version(certificate.get(), X509_VERSION_3);
    // The shift leaves 63 random bits, so the number fits into eight bytes with its sign bit
    // clear.
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number >> 1);
    // Valid from ten years back to ten ahead. The 315,360,000 seconds still fit into a `long` of
    // 32 bits.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -VALID_DAYS * DAY);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), VALID_DAYS * DAY);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* subject = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_UTF8, reinterpret_cast<const uint8_t*>(name.c_str()), -1, -1, 0);
    return certificate;
}

// `key` must be the issuer's. With the same certificate passed twice, it becomes self-signed.
void sign(const Certificate& certificate, const Certificate& issuer, const Key& key) {
    X509_set_issuer_name(certificate.get(), X509_get_subject_name(issuer.get()));
    require(X509_sign(certificate.get(), key.get(), EVP_sha256()));
}

std::string contentOf(const Text& text) {
    char* content = nullptr;
    // The bytes still belong to the BIO, hence the copy.
    const long size = BIO_get_mem_data(text.get(), &content);
    return {content, size_t(size)};
}
} // namespace

// `_key` has to be declared before `_certificate`, which is made from it.
CertificateAuthority::CertificateAuthority() : _key(makeKey()), _certificate(makeCertificate(_key, "Local games")) {
    // With a path length of 0 it can issue certificates for servers, but not for further
    // authorities.
    extend(_certificate, NID_basic_constraints, "critical,CA:TRUE,pathlen:0");
    extend(_certificate, NID_key_usage, "critical,keyCertSign");
    // The names that `identity` puts into its certificates have to stay within these, or clients
    // refuse them.
    extend(_certificate, NID_name_constraints, "critical,permitted;DNS:localhost,permitted;IP:127.0.0.0/255.0.0.0");
    sign(_certificate, _certificate, _key);
}

CertificateAuthority::CertificateAuthority(const std::filesystem::path& file) : CertificateAuthority() {
    const std::optional<Value::Bytes> saved = readFile(file);
    // A file that is absent, damaged or out of date is replaced. Clients that were given the
    // earlier certificate then need the new one.
    if (!saved || !load(*saved)) replaceFile(file, save());
}

std::string CertificateAuthority::certificate() const {
    const Text text(BIO_new(BIO_s_mem()), BIO_free);
    require(PEM_write_bio_X509(text.get(), _certificate.get()));
    return contentOf(text);
}

// Each call makes a new key and certificate. The context holds its own references to both, so the
// local ones may go.
TlsIdentity CertificateAuthority::identity() const {
    const Key key = makeKey();
    const Certificate server = makeCertificate(key, "localhost");
    extend(server, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    extend(server, NID_ext_key_usage, "serverAuth");
    sign(server, _certificate, _key);
    const TlsIdentity identity(require(SSL_CTX_new(TLS_server_method())), SSL_CTX_free);
    require(SSL_CTX_use_certificate(identity.get(), server.get()));
    // After the certificate, as OpenSSL then checks that the two belong together.
    require(SSL_CTX_use_PrivateKey(identity.get(), key.get()));
    return identity;
}

bool CertificateAuthority::load(const Value::Bytes& file) {
    const Text text(BIO_new_mem_buf(file.data(), int(file.size())), BIO_free);
    char noPassword[] = ""; // or it would be asked for on the terminal
    const Key key(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, noPassword), EVP_PKEY_free);
    const Certificate certificate(PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr), X509_free);
    // The members change only when both parts were read, match and are valid now. A time that
    // can't be read compares as 0 and fails both tests.
    const bool isValid = key && certificate && X509_check_private_key(certificate.get(), key.get()) == 1 &&
                         X509_cmp_current_time(X509_get0_notBefore(certificate.get())) < 0 && // or a clock that was ahead has made it
                         X509_cmp_current_time(X509_get0_notAfter(certificate.get())) > 0;
    if (isValid) _key = key, _certificate = certificate;
    return isValid;
}

Value::Bytes CertificateAuthority::save() const {
    const Text text(BIO_new(BIO_s_mem()), BIO_free);
    require(PEM_write_bio_PrivateKey(text.get(), _key.get(), nullptr, nullptr, 0, nullptr, nullptr));
    // The key comes first because `load` reads it first; looking for it would skip a certificate
    // in front.
    const std::string content = contentOf(text) + certificate();
    return {content.begin(), content.end()};
}
