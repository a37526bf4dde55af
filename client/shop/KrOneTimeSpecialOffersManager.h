/*
 * A singleton entry point for offer data: parseData reads nothing of its argument and passes its
 * own name to unbuilt.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"

class Value;

/// Offers that a player sees once.
class KrOneTimeSpecialOffersManager final : public Object, public Singleton<KrOneTimeSpecialOffersManager>, protected ManagerAccess {
public:
    void parseData(const Value&) { unbuilt("KrOneTimeSpecialOffersManager.parseData"); }
};
