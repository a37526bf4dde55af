#pragma once

#include "runtime/base/Object.h"

#include <unordered_map>

/// A map that doesn't keep its keys alive; an entry goes with its key.
template<class Key, class Entry> class WeakMap {
public:
    /// The entry, made empty where there was none.
    Entry& operator[](Key* key) {
        dropGone();
        auto& place = _entries[key];
        if (place.key.isDestroyed()) place = {key, Entry()};
        return place.entry;
    }
    Entry* find(const Key* key) {
        const auto found = _entries.find(key);
        return found != _entries.end() && !found->second.key.isDestroyed() ? &found->second.entry : nullptr;
    }
    const Entry* find(const Key* key) const { return const_cast<WeakMap*>(this)->find(key); }
    void erase(const Key* key) { _entries.erase(key); }
    size_t size() {
        dropGone();
        return _entries.size();
    }

private:
    struct Place {
        Weak<Key> key;
        Entry entry;
    };
    void dropGone() {
        std::erase_if(_entries, [](const auto& item) { return item.second.key.isDestroyed(); });
    }
    std::unordered_map<const Key*, Place> _entries;
};
