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
    /// To be called in a copy of this process: links between two of its sockets are its own from then on, and the original's stay as they
    /// are.
    void separate();

private:
    struct End;
    bool isUnderWay(End& end);
    static void replaceLink(End& one, End& other);
    End* otherEnd(const End& end);

    std::set<int> _listening;
    std::vector<End> _ends;
    RealClock _clock;
};
