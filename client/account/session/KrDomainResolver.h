#pragma once

#include <string>

/// Where the servers are. The addresses are settings; unless the program is told others, they are those of this machine.
class KrDomainResolver {
public:
    KrDomainResolver() = delete;
    static inline std::string gameServerHost = "localhost"; ///< also of the authentication daemon
    static inline std::string webDomain = "localhost";      ///< of the session service, with its port when that isn't the usual one

    static const std::string& getDomain(bool ofGameServer = false) { return ofGameServer ? gameServerHost : webDomain; }
    static std::string getHttpDomain() { return "https://" + getDomain(); }
};
