#pragma once

#include "client/common/ManagerArea.h"

class Value;

/// Reads the lists of what the server sells: item boxes, and packages of tokens.
class ShopLists final : public ManagerArea {
public:
    void setGachaMachinesData(const Value& list);
    void setTokenPackages(const Value& list); ///< those of this platform; without a list the last ones stay

    bool areBoxesOutdated() const; ///< each day they cost what they did at first, and after a sale or a discount

private:
    double _boxesTime = 0; ///< when their list came
};
