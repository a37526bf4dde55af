#pragma once

#include "runtime/value/Value.h"

/// The names of an object's fields in their order, shared by objects that were made alike. Each object uses the first names, as many as it
/// has fields; so one of them may add a name behind those without troubling the others.
class FieldNames {
public:
    size_t size() const { return _names.size(); }
    std::span<const Value> all() const { return _names; }
    std::string_view operator[](size_t position) const { return _names[position].text(); }
    size_t find(std::string_view name) const;               ///< its position, or NONE
    void add(Value name);                                   ///< one that isn't there
    void remove(size_t position) { _names[position] = {}; } ///< the others keep their positions
    bool isRemoved(size_t position) const { return !_names[position].isText(); }
    static constexpr size_t NONE = SIZE_MAX;

private:
    struct Slot {
        uint32_t hash;
        uint32_t position;
    };
    static constexpr uint32_t FREE = UINT32_MAX;

    bool isAt(size_t position, std::string_view name) const { return _names[position].isText() && _names[position].text() == name; }
    void index(size_t position);
    void indexAll();

    std::vector<Value> _names;
    std::vector<Slot> _slots; // found by hash, next free slot on collision; empty while there are few names
    size_t _usedSlots = 0;
};
