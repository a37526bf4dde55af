#pragma once

#include "runtime/value/Value.h"

/// Puts lists and objects together for whoever reads a message or a file. Objects with the same row of names share it; they are recognised
/// by where the names lie, so a reader keeps each name in one place.
class ValueBuilder {
public:
    void name(const Value& text) { _names.push_back(&text); } ///< of the next value
    void put(Value value) { _values.push_back(std::move(value)); }
    size_t mark() const { return _values.size(); }
    Value listSince(size_t mark);   ///< takes what was put since then
    Value objectSince(size_t mark); ///< takes what was named and put since then

private:
    using Row = std::vector<const Value*>;
    std::vector<Value> valuesSince(size_t mark);
    std::shared_ptr<FieldNames> sharedNames(std::span<const Value* const> row);

    Row _names;
    std::vector<Value> _values;
    std::vector<std::pair<Row, std::shared_ptr<FieldNames>>> _rows; // used last, first
};
