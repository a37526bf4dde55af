#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

class Value;

/// Packs of items that are unlocked one after another.
class KrContentPackResolver final : public Object {
public:
    void setRequirementData(const Value&) { unbuilt("KrContentPackResolver.setRequirementData"); }
    bool contentPacksEnabled() const { return unbuilt("KrContentPackResolver.contentPacksEnabled"); }
    void setLastStatusData() { unbuilt("KrContentPackResolver.setLastStatusData"); }
    /// The type of pack that items of a type belong to: "special" for the five special types, "none" for types without one.
    static std::string_view getPackTypeByItemType(std::string_view itemType);
};
