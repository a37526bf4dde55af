#pragma once

#include "client/common/ManagerAccess.h"

class Value;

/// Reads the lists of what the server sells: item boxes, and packages of tokens.
class ShopLists : protected virtual ManagerAccess {
public:
    void setGachaMachinesData(const Value& list);
    void setTokenPackages(const Value& list); ///< those of this platform; without a list the last ones stay
};
