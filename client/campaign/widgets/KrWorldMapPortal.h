#pragma once

#include "client/common/KrBaseClass.h"

class KrWorldMapLocationData;
class Timer;

/// The way into a dungeon, with the time until it closes.
class KrWorldMapPortal final : public KrBaseClass {
public:
    explicit KrWorldMapPortal(const KrWorldMapLocationData& location);
    ~KrWorldMapPortal() override;
    Node& ring() { return mcSwirl; } ///< without the time, which an outline would cover

private:
    void refreshTimer();

    Clip& mcSwirl = child("mcSwirl");
    Container& mcInner = mcSwirl.child("mcInner");
    Container& mcGlow = child("mcGlow");
    TextField& txtTimer = child("txtTimer");
    double _endDate; // in the server's seconds
    Ref<Timer> _timer;
};
