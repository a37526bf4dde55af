#pragma once

#include "runtime/value/Value.h"

/// Settings that a guest's device tries out until there is an account.
class KrGuestABTestManager {
public:
    KrGuestABTestManager() = delete;
    static void fetchData(); ///< unless it is there already
    static bool hasData();
    static bool hasKey(std::string_view key);
    static Value getValue(std::string_view key);
    static int32_t getDefinitionID();
    static void clear();
};
