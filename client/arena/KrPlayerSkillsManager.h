#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

class Value;

/// The arena skills that can be bought.
class KrPlayerSkillsManager final : public Object {
public:
    void parseData(const Value&) { unbuilt("KrPlayerSkillsManager.parseData"); }
};
