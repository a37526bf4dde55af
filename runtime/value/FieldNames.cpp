/*
 * Finds names by comparing them one by one while there are few, and through a hash table with open
 * addressing after that.
 */
#include "runtime/value/FieldNames.h"

#include <bit>

namespace {

constexpr size_t FEW = 8; // up to here, comparing them all is faster than hashing

uint32_t hashOf(std::string_view name) { return uint32_t(std::hash<std::string_view>()(name)); }

} // namespace

size_t FieldNames::find(std::string_view name) const {
    if (_slots.empty()) {
        for (size_t i = 0; i < _names.size(); i++) {
            if (isAt(i, name)) return i;
        }
        return NONE;
    }
    uint32_t hash = hashOf(name);
    // The number of slots is a power of two, so the mask wraps around. Add keeps some slots free,
    // which ends the search.
    for (size_t i = hash;; i++) {
        const Slot& slot = _slots[i & (_slots.size() - 1)];
        if (slot.position == FREE) return NONE;
        if (slot.hash == hash && isAt(slot.position, name)) return slot.position;
    }
}

void FieldNames::add(Value name) {
    _names.push_back(std::move(name));
    // Without slots this is false, and indexAll decides whether to make some. The ninth name
    // brings 32 slots; once 24 are used, the next name rebuilds the table.
    if (_usedSlots * 4 < _slots.size() * 3) {
        index(_names.size() - 1);
    } else {
        indexAll();
    }
}

void FieldNames::index(size_t position) {
    uint32_t hash = hashOf((*this)[position]);
    size_t i = hash;
    while (_slots[i & (_slots.size() - 1)].position != FREE) i++;
    _slots[i & (_slots.size() - 1)] = {hash, uint32_t(position)};
    _usedSlots++;
}

void FieldNames::indexAll() {
    if (_names.size() <= FEW) return;
    _slots.assign(std::bit_ceil(_names.size() * 2), {0, FREE});
    _usedSlots = 0;
    for (size_t i = 0; i < _names.size(); i++) index(i);
}
