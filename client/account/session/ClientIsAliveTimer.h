#pragma once

#include "runtime/base/Object.h"

class KrvSessionResponder;
class Timer;

/// Tells the game server and the session service once a minute that the client is there, at most 60 times in a row.
class ClientIsAliveTimer final : public Object {
public:
    explicit ClientIsAliveTimer(Ref<KrvSessionResponder> session);
    ~ClientIsAliveTimer() override;

    void reset(); ///< starts, or starts again from the first minute
    void disable();
    bool isAlive() const;

private:
    void ping();
    void complete();
    void appDeactivated();
    void appActivated();

    Ref<KrvSessionResponder> _session;
    Ref<Timer> _pingTimer;
    bool _wasOn = false; // when the program went to the background
};
