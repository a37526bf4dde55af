#pragma once

#include "client/common/KrvClientLaunchConsts.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>

/// How the program was started: parameters with their defaults. Those that nobody knows are kept as texts.
class KrvClientLaunchVars final : public Object {
public:
    using Parameters = std::map<std::string, std::string, std::less<>>;
    KrvClientLaunchVars() : KrvClientLaunchVars(programParameters) {}
    explicit KrvClientLaunchVars(const Parameters& parameters);

    static inline Parameters programParameters;                               ///< what this run of the program was given
    static Parameters parseArguments(std::span<const char* const> arguments); ///< "port=9010", … as on a command line

    std::string soName = "KrvSessionSO"; ///< the local store of the session
    std::string clientPath = "krvClient";
    std::string mcamp_id;
    std::string gift_key;
    std::string version = "4";
    bool disableFB = true;
    std::string clientType = "AND";
    std::string resourceURL;
    std::string generalLibraryPath = "generalLibrary";
    std::string generalLibraryExtensionPath = "generalLibraryExt";
    std::string itemsLibrary1Path = "itemsLibrary1", itemsLibrary2Path = "itemsLibrary2", itemsLibrary3Path = "itemsLibrary3";
    std::string soundsLibraryPath = "soundsLibrary_sound";
    uint32_t port = 9010; ///< of the game server
    uint32_t authServicePort = KrvClientLaunchConsts::usedAuthPort;
    Parameters others;

    Value record() const; ///< all of them by name, as the authentication daemon is told
};
