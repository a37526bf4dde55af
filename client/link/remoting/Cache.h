#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <map>

class Timer;

/// Keeps values by key, for a while. Times are in milliseconds; -1 is for ever.
class Cache final : public Object {
public:
    explicit Cache(double purgeInterval = -1); ///< after which everything goes, again and again
    ~Cache() override;

    void cacheObject(std::string_view key, const Value& object, double timeout = -1, bool replace = false);
    bool isCached(std::string_view key) const;
    const Value& getCachedObject(std::string_view key) const; ///< an error for an unknown key
    void purgeItem(std::string_view key);
    void purgeAll() { _items.clear(); }

private:
    struct Item {
        Value value;
        double expiry;
    };
    std::map<std::string, Item, std::less<>> _items;
    Ref<Timer> _purgeTimer;
};
