#pragma once

#include "runtime/value/Value.h"

/// Puts lists and objects together for whoever reads a message or a file. Objects with the same row of names share it.
class ValueBuilder {
public:
    void name(Value text) { _names.push_back(std::move(text)); } ///< of the next value
    void put(Value value) { _values.push_back(std::move(value)); }
    size_t mark() const { return _values.size(); }
    Value listSince(size_t mark);   ///< takes what was put since then
    Value objectSince(size_t mark); ///< takes what was named and put since then

private:
    std::vector<Value> valuesSince(size_t mark);
    std::shared_ptr<FieldNames> sharedNames(std::span<const Value> row);

    std::vector<Value> _names;
    std::vector<Value> _values;
    std::vector<std::shared_ptr<FieldNames>> _rows; // used last, first
};
