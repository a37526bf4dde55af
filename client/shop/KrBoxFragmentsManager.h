#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

#include <map>
#include <vector>

/// Fragments of item boxes: enough of them make a box.
class KrBoxFragmentsManager final : public ManagerArea {
public:
    void forgetPlayer() override { updateState({}); }

    using Fragments = std::map<int32_t, uint32_t>; ///< by item box

    static Fragments parseFragmentAmountObject(const Value& object);
    static uint32_t getNumberOfFragments(const Fragments& fragments);

    void updateDB(const Value& required);
    void updateState(const Value& owned);
    void addFragmentAmounts(const Fragments& fragments);

    const std::vector<int32_t>& getBoxesWithFragments() const { return _boxesWithFragments; } ///< in the order in which they came
    uint32_t getNumberOfFragmentsOwned(int32_t gachaMachineID) const;
    uint32_t getFragmentsRequiredForBox(int32_t gachaMachineID) const; ///< 0 for one that fragments don't make
    uint32_t getNumberOfClaimsAvailableForBox(int32_t gachaMachineID) const;
    uint32_t getNumberOfBoxesReadyToBeClaimed() const;

    void tryToClaimFragmentBox(int32_t gachaMachineID); ///< without a notice
    void notifyFragmentBoxBought(int32_t gachaMachineID);

private:
    Fragments _costDict, _fragmentAmounts;
    std::vector<int32_t> _boxesWithFragments;
};
