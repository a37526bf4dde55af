#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <map>

/// Fragments of item boxes: enough of them make a box.
class KrBoxFragmentsManager final : public Object {
public:
    using Fragments = std::map<int32_t, uint32_t>; ///< by item box

    static Fragments parseFragmentAmountObject(const Value& object);
    static uint32_t getNumberOfFragments(const Fragments& fragments);

    void updateDB(const Value&) { unbuilt("KrBoxFragmentsManager.updateDB"); }
    void updateState(const Value&) { unbuilt("KrBoxFragmentsManager.updateState"); }
    void addFragmentAmounts(const Fragments&) { unbuilt("KrBoxFragmentsManager.addFragmentAmounts"); }
    void notifyFragmentBoxBought(int32_t) { unbuilt("KrBoxFragmentsManager.notifyFragmentBoxBought"); }
    uint32_t getNumberOfFragmentsOwned(int32_t) const { return unbuilt("KrBoxFragmentsManager.getNumberOfFragmentsOwned"); }
    uint32_t getFragmentsRequiredForBox(int32_t) const { return unbuilt("KrBoxFragmentsManager.getFragmentsRequiredForBox"); }
};
