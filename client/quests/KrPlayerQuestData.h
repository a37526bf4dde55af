#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

/// A quest that the player has.
class KrPlayerQuestData final : public Object {
public:
    KrPlayerQuestData(int32_t playerQuestID, Value serverObject) : playerQuestID(playerQuestID), serverObject(std::move(serverObject)) {}
    int32_t playerQuestID;
    Value serverObject;
};
