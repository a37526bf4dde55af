#pragma once

#include "localserver/campaign/Campaign.h"

/// What is behind the portals on the first campaign's map. Each opens for some days, again and again; then it is new to everybody.
struct Dungeon {
    static const Value& at(uint32_t slot); ///< as `localserver/data/worldMap.json` has it; absent where there is none
    static bool isOpen(uint32_t slot);
    static MissionMark mark(const Account& account, uint32_t slot, uint32_t mode);
    static void setMark(Account& account, uint32_t slot, uint32_t mode, MissionMark mark);
};
