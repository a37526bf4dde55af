#pragma once

#include "runtime/time/Clock.h"

#include <set>
#include <vector>

struct sockaddr;

/// Keeps virtual time still while something is under way between two TCP sockets of this process: bytes, a new link or the end of one.
/// One per loop. Whoever opens or closes a socket tells it; nothing is held for a socket that nobody reads.
class LocalTraffic {
public:
    LocalTraffic();
    ~LocalTraffic();

    void listens(int port);
    void stopsListening(int port);
    void connects(int file, const sockaddr& to);
    void accepted(int file, const sockaddr& from);
    void closes(int file); ///< to be told just before

private:
    struct End;
    bool isUnderWay(End& end);
    End* otherEnd(const End& end);

    std::set<int> _listening;
    std::vector<End> _ends;
    RealClock _clock;
};
