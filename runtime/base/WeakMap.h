#pragma once

#include "runtime/base/Object.h"

#include <unordered_map>

/// A map that doesn't keep its keys alive; an entry goes with its key.
template<class Key, class Entry> class WeakMap {
public:
    /// The entry, made empty where there was none.
    Entry& operator[](Key* key) {
        dropDead();
        auto& place = _entries[key];
        if (!place.key) place = {key, Entry()};
        return place.entry;
    }
    Entry* find(const Key* key) {
        const auto found = _entries.find(key);
        return found != _entries.end() && found->second.key ? &found->second.entry : nullptr;
    }
    const Entry* find(const Key* key) const { return const_cast<WeakMap*>(this)->find(key); }
    void erase(const Key* key) { _entries.erase(key); }
    size_t size() {
        dropDead();
        return _entries.size();
    }

private:
    struct Place {
        Weak<Key> key;
        Entry entry;
    };
    void dropDead() {
        std::erase_if(_entries, [](const auto& item) { return !item.second.key; });
    }
    std::unordered_map<const Key*, Place> _entries;
};
