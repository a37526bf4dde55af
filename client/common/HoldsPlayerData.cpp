/*
 * Keeps the living holders in a list, in the order in which they were constructed, and sends each
 * notice to a copy of it.
 */
#include "client/common/HoldsPlayerData.h"

#include "runtime/base/Turn.h"

#include <algorithm>
#include <vector>

namespace {
auto& holders = *new std::vector<HoldsPlayerData*>; // the last ones go when the program has ended

void tell(const std::vector<HoldsPlayerData*> told, void (HoldsPlayerData::*notice)()) {
    // A notice may destroy other holders, so each one is looked up again before it is called.
    for (HoldsPlayerData* const holder : told)
        if (std::ranges::find(holders, holder) != holders.end()) guarded([&] { (holder->*notice)(); });
}
}

HoldsPlayerData::HoldsPlayerData() { holders.push_back(this); }
HoldsPlayerData::~HoldsPlayerData() { std::erase(holders, this); }

void HoldsPlayerData::tellOfLogout() {
    auto told = holders;
    std::ranges::reverse(told);
    tell(told, &HoldsPlayerData::forgetPlayer);
}
void HoldsPlayerData::tellOfNewData() { tell(holders, &HoldsPlayerData::newPlayerData); }
