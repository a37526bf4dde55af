#pragma once

#include "client/common/KrClip.h"

/// One of the raid's tiers, in a row with the others.
class RaidDayTitle final : public KrClip {
public:
    static constexpr std::string_view FILL_CURRENT = "current", FILL_COMPLETED = "completed", FILL_LOCKED = "locked",
                                      FRAME_CURRENT = "current", FRAME_NOT_CURRENT = "notCurrent";
    void initialize(uint32_t tier, std::string_view frame, std::string_view fill);

private:
    TextField& txtDay = child("txtDay");
    Clip &mcFrame = child("mcFrame"), &mcFill = child("mcFill");
};
