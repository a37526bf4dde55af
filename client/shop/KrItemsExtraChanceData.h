#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

/// An event in which some item boxes give some items more often. One period follows another; each has items of its own.
class KrItemsExtraChanceData final : public Object {
public:
    void setData(std::string_view json); ///< "" for no event
    bool isAvailable() const;
    double endDate(); ///< of this period, in the server's seconds
    double timeLeft();

private:
    uint32_t startDate();
    uint32_t duration() const { return _data["duration"].toUint(); }
    Value _data;
};
