#pragma once

#include "client/common/KrBaseClass.h"
#include "runtime/time/Tween.h"

/// What the arena shouts over the field. A newer shout cuts the one before short.
class KrBattleAnnouncer final : public KrBaseClass {
public:
    struct Shout {
        uint32_t colour = 0xFFFFFF;
        double seconds = 2;
        double scale = 1;
        bool wiggles = true;
    };
    void shout(const std::string& text, const Shout& shout);
    bool isShouting() const { return _running.isRunning(); }

private:
    void rest();

    Clip& mcShout = child("mcShout");
    Container& mcBanner = mcShout.child("mcBanner");
    TextField& txtAnnouncer = mcShout.child("txtAnnouncer");
    Tween _running;
};
