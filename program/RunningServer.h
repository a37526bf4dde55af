#pragma once

#include "runtime/value/Value.h"

#include <filesystem>

/// Of several games that one player has open, the first brings the server, and the others find its address here: two servers would forget
/// each other's changes.
class RunningServer {
public:
    explicit RunningServer(const std::filesystem::path& folder);
    ~RunningServer(); ///< the next game brings a server again
    RunningServer(const RunningServer&) = delete;

    bool isOurs() const { return _isOurs; }
    bool takeOver(); ///< false as long as the other game runs
    void setAddress(const Value& address);
    Value address(); ///< of another game's; absent when that has gone before it could say, and this one has taken over
    static Value addressIn(const std::filesystem::path& folder); ///< of anybody's game; absent when none runs there

private:
    int _file;
    bool _isOurs = false; // the system gives it back, however this program ends
};
