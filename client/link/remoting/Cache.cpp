/*
 * Stores values with a time of expiry and checks that time on reading. An expired entry counts as
 * missing but stays in the map until it is replaced or purged; the optional timer empties the
 * whole map at each interval.
 */
#include "client/link/remoting/Cache.h"

#include "runtime/time/Timer.h"

Cache::Cache(double purgeInterval) {
    if (purgeInterval < 0) return;
    _purgeTimer = make<Timer>(purgeInterval);
    _purgeTimer->on("timer", this, &Cache::purgeAll);
    _purgeTimer->start();
}

Cache::~Cache() = default;

void Cache::cacheObject(std::string_view key, const Value& object, double timeout, bool replace) {
    if (key.empty()) throw std::invalid_argument("Key cannot be null");
    if (object.isNothing()) throw std::invalid_argument("The object to store cannot be null");
    // Without `replace`, an entry that is still good keeps both its value and its expiry.
    if (isCached(key) && !replace) return;
    // Stored at 5000 with a timeout of 2000, an entry is good until just before 7000.
    const double expiry = timeout < 0 ? std::numeric_limits<double>::infinity() : Loop::current().now() + timeout;
    _items.insert_or_assign(std::string(key), Item{object, expiry});
}

bool Cache::isCached(std::string_view key) const {
    const auto found = _items.find(key);
    return found != _items.end() && Loop::current().now() < found->second.expiry;
}

const Value& Cache::getCachedObject(std::string_view key) const {
    if (!isCached(key)) throw std::out_of_range("No cached item existed for " + std::string(key));
    return _items.find(key)->second.value;
}

void Cache::purgeItem(std::string_view key) {
    if (const auto found = _items.find(key); found != _items.end()) _items.erase(found);
}
