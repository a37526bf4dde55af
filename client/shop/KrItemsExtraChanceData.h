#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

/// A time in which some items are found more often.
class KrItemsExtraChanceData final : public Object {
public:
    void setData(std::string_view) { unbuilt("KrItemsExtraChanceData.setData"); }
};
