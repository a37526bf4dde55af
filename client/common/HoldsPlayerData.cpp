#include "client/common/HoldsPlayerData.h"

#include "runtime/base/Turn.h"

#include <algorithm>
#include <vector>

namespace {
auto& holders = *new std::vector<HoldsPlayerData*>; // the last ones go when the program has ended
}

HoldsPlayerData::HoldsPlayerData() { holders.push_back(this); }
HoldsPlayerData::~HoldsPlayerData() { std::erase(holders, this); }

void HoldsPlayerData::tellAll(void (HoldsPlayerData::*notice)()) {
    for (HoldsPlayerData* const holder : std::vector(holders))
        if (std::ranges::find(holders, holder) != holders.end()) guarded([&] { (holder->*notice)(); });
}
