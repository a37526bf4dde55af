#pragma once

#include "runtime/net/Tls.h"

#include <filesystem>

struct evp_pkey_st;
struct x509_st;

/// Vouches for servers on this machine, so that tests and the local game server speak TLS as the real ones do.
/// What it signs counts for localhost only, whoever may come by its key.
class CertificateAuthority {
public:
    CertificateAuthority(); ///< a new one, for as long as the program runs
    /// The one that the file holds. It is made, for this user only, when there is none or when its time is up or yet to come.
    explicit CertificateAuthority(const std::filesystem::path& file);

    std::string certificate() const; ///< in PEM form, for `HttpRequest::trust()`
    TlsIdentity identity() const;    ///< for a server at localhost

private:
    bool load(const Value::Bytes& file); ///< false when it is damaged or out of date
    Value::Bytes save() const;

    std::shared_ptr<evp_pkey_st> _key;
    std::shared_ptr<x509_st> _certificate;
};
